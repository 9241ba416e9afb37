// The player's button in the taskbar.
#pragma once

#include "Windows/Com.h"

struct ITaskbar : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Sevenfeat.dll";
    static constexpr IID Iid = "{81F0406A-CBAC-4BCB-8349-70CEA7A5BF61}"_guid;
    static constexpr CLSID ClassId = "{2658B6B6-7209-4492-B598-C7B1BAA45F53}"_guid;

    virtual HRESULT AttachWindow(HWND window) = 0;
    virtual HRESULT FlashButton() = 0;
};
