// The control that plays the stream in a window of its own, and the live-media plug-in beside it.
#pragma once

#include "Client/Answers.h"
#include "Client/YW/Interfaces.h"

enum PlayStateCode : LONG { PLAYSTATE_STOPPED = 0, PLAYSTATE_PLAYING = 1, PLAYSTATE_PAUSED = 2 };

// What OnMsg reports.
enum PlayerMessage : LONG {
    PLAYER_PLAYS = 1,  // also after a pause
    PLAYER_PAUSED = 2,
    PLAYER_STOPPED = 3,
    PLAYER_FULLSCREEN = 6,  // with the new state
    PLAYER_MOUSEMOVE = 9,
    PLAYER_MOUSELEAVE = 11,
    PLAYER_CLICKED = 12,
    PLAYER_VIDEOREADY = 15,  // the size of the video is known
    PLAYER_SCALECHANGED = 17,
    PLAYER_PLAYSAGAIN = 31,  // after buffering
    PLAYER_LOADINGAD = 54,
    PLAYER_LOADINGADOVER = 55,
};

// What the control reports. Its window takes one WM_COMMAND, PLAYER_COMMAND_CAPTURE: hand the present picture as a PNG file to
// the quote editor. That is the framework window that the editor's sub-window has as its property "DIALOGUEEDIT_DLG_IYWWIN".
enum class PlayerEvent : DISPID {
    Progress = 1,
    Message = 2,  // a PlayerMessage
    Loading = 9,
    MouseMove = 10,
    MouseLeave = 11,
    Object = 12,
    Rate = 13,
};

constexpr WPARAM PLAYER_COMMAND_CAPTURE = 522;

struct IProgramInfo : virtual IUnknown {
    static constexpr IID Iid = "{7B1D54E2-93C8-4F16-A0D7-5E2C68B4F931}"_guid;
    virtual LONG GetType() = 0;  // a PlayType
    virtual HRESULT GetVid(BSTR* vid) = 0;
    virtual HRESULT GetCid(BSTR* cid) = 0;
    virtual HRESULT GetPid(BSTR* pid) = 0;
    virtual HRESULT GetSid(BSTR* sid) = 0;
};

struct IPlayerCtrl : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Streamhost.dll";
    static constexpr IID Iid = "{675FDFC8-3499-4ED5-9AC0-729C46254E90}"_guid;
    static constexpr CLSID ClassId = "{11F2A418-94B2-4E16-9B0C-B00C0435F903}"_guid;

    // The window: hidden at first, placed by its container.
    virtual HRESULT CreateAsChild(HWND parent) = 0;
    virtual HRESULT CreateInFrame(IYWFrame* frame) = 0;  // draws into the frame, without a window
    virtual HRESULT DestroyPlayerWindow() = 0;           // harmless the second time
    virtual HRESULT GetHwnd(HWND* window) = 0;
    virtual HRESULT ShowPlayerWindow(LONG showCommand) = 0;

    virtual HRESULT Play(const wchar_t* launchText) = 0;
    virtual HRESULT Stop() = 0;
    virtual HRESULT GetPlayState(LONG* state) = 0;  // a PlayStateCode
    virtual HRESULT SetSingleLoop(LONG on) = 0;     // this play only
    virtual HRESULT IsFullScreen(VARIANT_BOOL* on) = 0;
    virtual HRESULT GetVideoWidth(LONG* pixels) = 0;
    virtual HRESULT GetVideoHeight(LONG* pixels) = 0;
    virtual HRESULT GetVideoScaleMode(LONG* mode) = 0;
    virtual HRESULT GetPlayRate(float* rate) = 0;
    virtual HRESULT GetProgramInfo(IProgramInfo** info) = 0;  // null while nothing is loaded
    // What is shown while a video loads: rows of width x 4 bytes from the top; copied.
    virtual HRESULT SetLoadingFrame(const void* pixels, LONG width, LONG height) = 0;
    virtual HRESULT SaveResumeToken(LONG* token) = 0;
    virtual HRESULT RestoreResumeToken(LONG token) = 0;
    virtual HRESULT GetPlayCtrlValue(LONG* value) = 0;  // for the host

    // What the player tells it.
    HRESULT SetOption65(BOOL on) { return Standin::Keep(L"SetOption65", {on}); }
    HRESULT SetMonitor(HMONITOR monitor) { return Standin::Keep(L"SetMonitor", {monitor}); }
    HRESULT OnWindowMoved() { return Standin::Keep(L"OnWindowMoved"); }
    HRESULT SetBottomBarShown(LONG shown) { return Standin::Keep(L"SetBottomBarShown", {shown}); }
    HRESULT SetEndRecommendShown(LONG shown) { return Standin::Keep(L"SetEndRecommendShown", {shown}); }
    HRESULT SkipAdWithoutPayMask() { return Standin::Keep(L"SkipAdWithoutPayMask"); }
    HRESULT RefreshLiveLoading() { return Standin::Keep(L"RefreshLiveLoading"); }
    HRESULT NotifyPlayerClosed() { return Standin::Keep(L"NotifyPlayerClosed"); }
};

struct ILiveMediaInfo : virtual IUnknown {
    static constexpr IID Iid = "{2C8F6A17-4D3B-4E95-B6A1-90D7E3C5F248}"_guid;
    virtual HRESULT GetDanmuKey(BSTR* key) = 0;  // may be empty
};

struct ILiveMedia : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Streamhost.dll";
    static constexpr IID Iid = "{DD9D31E9-B1A6-41EB-A4E5-C690EB0F7314}"_guid;
    static constexpr CLSID ClassId = "{83DA2EFC-DB6F-4519-8713-51494D3093B7}"_guid;

    virtual HRESULT GetLiveMediaInfo(ILiveMediaInfo** info) = 0;
    // TRUE: messages of the host may reach the player.
    HRESULT GetActiveFlag(BOOL* active) { return Standin::GiveAnswer(L"GetActiveFlag", active); }
    HRESULT ShowPluginYWWnd(BOOL show) { return Standin::Keep(L"ShowPluginYWWnd", {show}); }
    HRESULT SetPlayerHidden(BOOL hidden) { return Standin::Keep(L"SetPlayerHidden", {hidden}); }
    HRESULT UpdatePluginLayout() { return Standin::Keep(L"UpdatePluginLayout"); }
};
