// The client's main module: what the player's windows are to the client's own.
#pragma once

#include "Client/Answers.h"
#include "Client/YW/Interfaces.h"

#include <array>

struct IMouseMessageCheckCallBack : virtual IUnknown {
    static constexpr IID Iid = "{FA9699B2-0DEA-402E-AE29-2712A8A64D01}"_guid;
    virtual HRESULT CheckMouseMessage(int x, int y, BOOL* drags) = 0;  // whether a press there moves the window
};

struct IMainModuleService : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{46F12286-E08A-4AD4-832A-5CB6241C57FC}"_guid;
    static constexpr CLSID ClassId = "{A04682A5-D0B3-4765-984D-9171D44F53D0}"_guid;

    virtual HRESULT GetLocalFileLaunchText(const wchar_t* path, BSTR* text) = 0;  // plays that file
    virtual HRESULT RegisterMouseCheck(HWND bar, HWND player, IMouseMessageCheckCallBack* callback) = 0;
    virtual HRESULT UnregisterMouseCheck(HWND bar) = 0;

    // A window that belongs to the frame of its owner, such as a shadow or a bar.
    HRESULT RegisterBorderWindow(HWND window, HWND owner, RECT margins, const std::array<int, 8>& sizes) {
        const auto [a, b, c, d, e, f, g, h] = sizes;
        return Standin::Keep(L"RegisterBorderWindow",
                             {window, owner, margins.left, margins.top, margins.right, margins.bottom, a, b, c, d, e, f, g, h});
    }
    HRESULT UnregisterBorderWindow(HWND window) { return Standin::Keep(L"UnregisterBorderWindow", {window}); }
    HRESULT ForgetPlayerWindow(HWND window) { return Standin::Keep(L"ForgetPlayerWindow", {window}); }
    HRESULT SetTitle(const wchar_t* title) { return Standin::Keep(L"SetTitle", {title}); }  // of the video
    HRESULT OpenHintBrowser(const wchar_t* text) { return Standin::Keep(L"OpenHintBrowser", {text}); }
    HRESULT IsVoiceStateWanted(LONG* wanted) { return Standin::GiveAnswer(L"IsVoiceStateWanted", wanted); }
};

struct IWindowCoordinator : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{5FF5D50E-506B-4026-B95D-0323F467BADC}"_guid;
    static constexpr CLSID ClassId = "{81D2E972-D24F-41D2-BDC5-1970A75A3D06}"_guid;

    HRESULT HandOverWindow(IYWWnd*) { return Standin::Keep(L"HandOverWindow"); }           // the player gives way to it
    HRESULT OnWindowChanged() { return Standin::Keep(L"OnWindowChanged"); }                // place or size
    HRESULT SetActivation(int state) { return Standin::Keep(L"SetActivation", {state}); }  // 0 active, 1 inactive, 2 shown
    // After the player was shown; the first only with a docked right panel.
    HRESULT SetOption7(IYWWnd*, int value) { return Standin::Keep(L"SetOption7", {value}); }
    HRESULT SetOption11() { return Standin::Keep(L"SetOption11"); }
};

// Shows where to find the switch that hides the user.
struct IInvisibilityGuide : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{0DD3CC42-4049-4044-89C4-331A287ADA72}"_guid;
    static constexpr CLSID ClassId = "{515E20F4-E13E-47BC-B82A-58C85D5FE548}"_guid;

    HRESULT ShowGuide(const wchar_t* text, int x, int y, int width, int height) {  // screen pixels
        return Standin::Keep(L"ShowGuide", {text, x, y, width, height});
    }
    HRESULT HideGuide() { return Standin::Keep(L"HideGuide"); }
};
