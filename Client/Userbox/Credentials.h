// The secrets of a login, from the object that holds the user's data. Only a hash of them may leave the module.
#pragma once

#include "Windows/Com.h"

// The answers of these names; empty while nobody is logged in.
struct IUserCredentials : virtual IUnknown {
    static constexpr IID Iid = "{7B0E3F5D-52C4-4D19-8A67-3C9E1B64D2A8}"_guid;

    virtual HRESULT GetFirstCredential(BSTR* text) = 0;
    virtual HRESULT GetSecondCredential(BSTR* text) = 0;
};
