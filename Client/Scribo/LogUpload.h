// Sends the log to the makers, with a code for the cause.
#pragma once

#include "Windows/Com.h"

struct ILogUpload : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Scribo.dll";
    static constexpr IID Iid = "{0C561939-8090-40A2-8C7E-4A6CA829DF68}"_guid;
    static constexpr CLSID ClassId = "{CCCCF8AC-486F-4697-8E88-504D6F1D7EB0}"_guid;

    virtual HRESULT Upload(int code) = 0;
};
