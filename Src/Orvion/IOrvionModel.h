// How the host drives the player: it gets the one model from the module, creates the window, shows it, plays and closes.
// Hosts call and implement these interfaces by position: the order of the operations never changes.
#pragma once

#include "Src/Include/Services/IOrvionHost.h"
#include "Windows/Com.h"

// What the model tells the host.
enum OrvionEvent : DISPID {
    ORVION_SHOWHOME = 1,      // the client's main window should come; with whether the player was closed
    ORVION_NOTIFYOBJECT = 2,  // an object of the play control, for the host
};

// Which control bars the player shows.
enum ControlBarType : LONG { BARS_NONE = 0, BARS_MINIMODE = 1, BARS_WINDOW = 2, BARS_FULLSCREEN = 3 };

// Without a created window every operation succeeds and does nothing, and every question gives 0. A null out-pointer is
// answered with E_INVALIDARG.
struct IOrvionModel : IDispatch {
    static constexpr const wchar_t* Library = L"Orvion.dll";
    static constexpr IID Iid = "{923EFE82-7D64-4A0B-B364-933773931357}"_guid;
    static constexpr CLSID ClassId = "{33843254-A7E2-49F2-829E-4376FF6D4E9B}"_guid;
    static constexpr IID EventIid = "{46F3B305-EEEF-4E66-89A4-61C2EF550868}"_guid;

    // The rectangle (screen pixels) may be null. A second call changes nothing until Destroy.
    virtual HRESULT Create(LONG unused, BOOL miniModeOnShow, const RECT* miniRect, BOOL delayShow) = 0;
    virtual HRESULT InitCorePlayer() = 0;               // else the first play does it
    virtual HRESULT SetHostObject(IUnknown* host) = 0;  // an IOrvionHost
    virtual HRESULT Destroy() = 0;
    virtual HRESULT SetMiniModeOnShow(BOOL on) = 0;
    virtual HRESULT Show(BOOL show) = 0;
    virtual HRESULT SetHostHidden(BOOL hidden) = 0;
    virtual HRESULT SetPlayerHidden(BOOL hidden) = 0;
    virtual HRESULT HoldPlayback(BOOL hold) = 0;  // pauses; the release plays on when it did
    // Offers a message of the host's loop to the player's keys and wheel. S_OK: taken.
    virtual HRESULT PreTranslateMessage(UINT message, WPARAM wParam, LPARAM lParam) = 0;
    virtual HRESULT ShowSingleWndModeTips(BOOL show) = 0;
    virtual HRESULT OpenSSO(BSTR command) = 0;  // opens something in the player
    virtual HRESULT PlayVideo(BSTR launchText) = 0;
    virtual HRESULT OnSwitchDisplayOfZelvanPlayerDlg(BOOL show) = 0;  // with all that belongs to the window; the play goes on
    virtual HRESULT IsCreated(BOOL* created) = 0;
    virtual HRESULT IsWindow(BOOL* exists) = 0;
    virtual HRESULT IsPlayerHidden(BOOL* hidden) = 0;
    virtual HRESULT PreLogout(LONG first, LONG second) = 0;  // both are for the media control
    virtual HRESULT Close() = 0;                             // as the user does: the player stops and hides
    virtual HRESULT IsFullScreen(BOOL* on) = 0;
    virtual HRESULT GetPlayState(LONG* state) = 0;  // 0 stopped, 1 playing, 2 paused
    virtual HRESULT ExitFullWindow() = 0;
    virtual HRESULT SetClosedByButton(BOOL byButton) = 0;
    virtual HRESULT HasPlayed(BOOL* played) = 0;
    virtual HRESULT IsPaymaskShown(BOOL* shown) = 0;
    virtual HRESULT FocusToTop() = 0;
    virtual HRESULT IsEndRecommendShown(BOOL* shown) = 0;
    virtual HRESULT GetPaymaskHwnd(HWND* window) = 0;
    virtual HRESULT GetHwnd(HWND* window) = 0;
    virtual HRESULT GetPlayCtrlValue(LONG* value) = 0;
    virtual HRESULT IsCorePlayerCreated(BOOL* created) = 0;
    virtual HRESULT RequestUserClose() = 0;  // closes as the user does, once
    virtual HRESULT GetControlBarType(LONG* type) = 0;
    virtual HRESULT IsSmallSizeMode(BOOL* on) = 0;
    // The upper edge of a page bar's progress slider. 0: the page gave no number; else 1, also when there is none to ask.
    virtual HRESULT GetProgressTop(LONG* top) = 0;
};
