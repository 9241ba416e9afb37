// Data of the user who is logged in; empty texts and zeros when nobody is. They may be credentials: never log them.
#pragma once

#include "Windows/Com.h"

struct IUserData : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Userbox.dll";
    static constexpr IID Iid = "{434B217A-8F93-4814-A5B1-C65C0D4F941D}"_guid;
    static constexpr CLSID ClassId = "{CA04979D-9ADA-4159-B5BE-7CD7449C50FE}"_guid;

    virtual HRESULT GetVuid(BSTR* vuid) = 0;
    virtual HRESULT GetLoginType(BSTR* type) = 0;      // "cz", "xj", "phone"
    virtual HRESULT GetIdentityType(BSTR* type) = 0;   // "2" = member of a family account
    virtual HRESULT GetRequestHeader(BSTR* line) = 0;  // tells the client's servers who asks
    virtual HRESULT GetOpenId(BSTR* id) = 0;
    virtual HRESULT GetMyData(BSTR* text) = 0;    // only for pages of the white list
    virtual HRESULT GetVipState(int* state) = 0;  // above 0 = VIP
    virtual HRESULT GetVipLevel(int* level) = 0;
    virtual HRESULT GetUserInfoValue(LONG* value) = 0;  // not 0 for a VIP: no pay mask
};
