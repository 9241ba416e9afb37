// The login service. All its objects share one state.
#pragma once

#include "Windows/Com.h"

// Tells whether a user is logged in, as 3 or 0. Changes are announced through the event interface,
// so clients need not keep asking for the state.
struct ILogin : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Keyway.dll";
    static constexpr IID Iid = "{3831D418-A9DE-499E-BFF5-075C4C96A9A4}"_guid;
    static constexpr CLSID ClassId = "{E037D7E4-AC9A-4471-B03D-896E5A9E870B}"_guid;
    static constexpr IID EventIid = "{A33837D8-0AFD-411A-9F35-3CB156D98FA5}"_guid;

    static constexpr int kLoggedOut = 0, kLoggedIn = 3;
    virtual HRESULT GetLoginState(int* state) = 0;
};
