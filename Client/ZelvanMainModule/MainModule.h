// The client's main module: what the player's windows are to the client's own.
#pragma once

#include "Client/YW/Interfaces.h"

struct IMouseMessageCheckCallBack : virtual IUnknown {
    static constexpr IID Iid = "{FA9699B2-0DEA-402E-AE29-2712A8A64D01}"_guid;
    virtual HRESULT CheckMouseMessage(int x, int y, BOOL* drags) = 0;  // whether a press there moves the window
};

struct IMainModuleService : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{46F12286-E08A-4AD4-832A-5CB6241C57FC}"_guid;
    static constexpr CLSID ClassId = "{A04682A5-D0B3-4765-984D-9171D44F53D0}"_guid;

    virtual HRESULT GetLocalFileLaunchText(const wchar_t* path, BSTR* text) = 0;  // plays that file
    virtual HRESULT SetTitle(const wchar_t* title) = 0;                           // of the video
    virtual HRESULT RegisterMouseCheck(HWND bar, IMouseMessageCheckCallBack* callback) = 0;
    virtual HRESULT UnregisterMouseCheck(HWND bar) = 0;
    virtual HRESULT ForgetPlayerWindow(HWND window) = 0;
};

struct IWindowCoordinator : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{5FF5D50E-506B-4026-B95D-0323F467BADC}"_guid;
    static constexpr CLSID ClassId = "{81D2E972-D24F-41D2-BDC5-1970A75A3D06}"_guid;

    virtual HRESULT HandOverWindow(IYWWnd* window) = 0;  // the player gives way to it
    virtual HRESULT OnWindowChanged() = 0;               // place or size
    virtual HRESULT SetActivation(int state) = 0;        // 0 active, 1 inactive, 2 shown
};

// Shows where to find the switch that hides the user.
struct IInvisibilityGuide : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanMainModule.dll";
    static constexpr IID Iid = "{0DD3CC42-4049-4044-89C4-331A287ADA72}"_guid;
    static constexpr CLSID ClassId = "{515E20F4-E13E-47BC-B82A-58C85D5FE548}"_guid;

    virtual HRESULT ShowGuide(const wchar_t* text, int x, int y, int width, int height) = 0;  // screen pixels
    virtual HRESULT HideGuide() = 0;
};
