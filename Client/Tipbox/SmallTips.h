// The small-tips component, which follows a play control.
#pragma once

#include "Windows/Com.h"

struct ISmallTips : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Tipbox.dll";
    static constexpr IID Iid = "{C4E6631E-F512-47A6-97E2-192A7F9FBB02}"_guid;
    static constexpr CLSID ClassId = "{43B00348-D5E5-4F91-B188-FF7D8F7196B8}"_guid;

    virtual HRESULT SetPlayCtrl(IUnknown* player) = 0;  // takes no reference
};
