// The tip that logging in gives a better definition: whether it may still come.
#pragma once

#include "Windows/Com.h"

struct ILoginTip : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{EE897BD0-6076-42EC-AB91-2448B1C4E316}"_guid;
    static constexpr CLSID ClassId = "{5E8CABD2-6263-4AB0-8B4C-F1275145D651}"_guid;

    virtual HRESULT CanShowLoginTip(BOOL* can) = 0;
    virtual HRESULT NoteLoginTipClosed() = 0;  // by the user, for good
};
