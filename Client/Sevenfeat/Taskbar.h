// The player's button in the taskbar.
#pragma once

#include "Client/Answers.h"

struct ITaskbar : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Sevenfeat.dll";
    static constexpr IID Iid = "{81F0406A-CBAC-4BCB-8349-70CEA7A5BF61}"_guid;
    static constexpr CLSID ClassId = "{2658B6B6-7209-4492-B598-C7B1BAA45F53}"_guid;

    HRESULT AttachWindow(HWND window, int value = 1) { return Standin::Keep(L"AttachWindow", {window, value}); }
    HRESULT FlashButton() { return Standin::Keep(L"FlashButton"); }
    HRESULT SetOption9() { return Standin::Keep(L"SetOption9"); }  // once the object has lived for a while
    // The window was shown during a play.
    HRESULT SetOption12(HWND window, int value = 1) { return Standin::Keep(L"SetOption12", {window, value}); }
};
