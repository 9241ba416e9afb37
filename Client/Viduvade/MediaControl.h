// The client's media control: plays videos by their launch texts, runs the player's commands and reports every state.
//
// There is one of each kind, however a caller gets it. What a command changes is reported before the call returns; what
// takes time comes later from the main loop. When an event arrives, every query gives the new value already.
#pragma once

#include "Windows/Com.h"

struct IPlayerCtrl;

enum class CommandId : ULONG {
    Volume = 1106,          // events only: value = volume
    ProgressSlider = 1108,  // events only: see SliderValue
    TimeText = 1112,        // events only
    TitleText = 1113,       // events only

    Speed050 = 10003,
    Speed075 = 10007,
    Speed100 = 11316,
    Speed125 = 10004,
    Speed150 = 10005,
    Speed175 = 12004,
    Speed200 = 10006,
    Speed225 = 12005,
    Speed250 = 12006,
    Speed300 = 12007,

    Favourite = 10009,
    MultiCamera = 10010,
    DanmuSwitch = 10011,
    Settings = 10012,
    Episodes = 10013,
    DanmuLoading = 10018,  // events only: checked while the switch works
    Coupon = 10020,
    SpeedMenu = 10022,
    FanDanmuSwitch = 10023,  // the danmu switch of the fan-community look
    OnlySeeHim = 10024,
    QuoteEditor = 10026,
    Chasing = 10030,

    Minimize = 11200,
    Maximize = 11201,
    Restore = 11202,
    ClosePlayer = 11203,

    SingleLoop = 11250,  // reported unchecked while the loop is on
    PlayPause = 11251,
    Stop = 11252,
    Next = 11254,
    Mute = 11257,
    LeaveMiniMode = 11259,
    EnterMiniMode = 11260,
    SetTopmost = 11263,
    CancelTopmost = 11264,
    Download = 11275,
    Share = 11276,
    More = 11277,
    PhoneWatch = 11278,
    Definition = 11289,
    QuoteEditorClosed = 11291,
    QuoteEditorOpened = 11292,
    Gift = 11293,
    GiftEffect = 11294,
    Refresh = 11298,
    TopmostState = 11301,
    FullScreen = 11302,
    LeaveFullScreen = 11303,
    HoldPlayback = 12003,  // the first call pauses and remembers, the second plays on when it did
};

// What a value event of the progress slider carries.
enum SliderValue : LONG {
    SLIDER_BUFFERED = 1,  // per cent
    SLIDER_POSITION = 2,  // per cent
    SLIDER_DURATION = 3,  // seconds
    SLIDER_SHOWS_POSITION = 1001,
    SLIDER_SHOWS_CLOCK = 1002,
    SLIDER_SHOWS_DATE = 1003,
};

enum PlayType : LONG { PLAYTYPE_NONE = 0, PLAYTYPE_VOD = 1, PLAYTYPE_LIVE = 2, PLAYTYPE_LOCAL = 10 };

struct CommandState {
    bool enabled = false, checked = false, visible = false;
};

struct ICtrl : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Viduvade.dll";
    static constexpr IID Iid = "{20B5C6BC-04CA-4EC6-ADD1-D061A6EFDCE2}"_guid;
    static constexpr CLSID ClassId = "{1579C869-5AD6-43BA-81AD-F7D2167E9648}"_guid;

    virtual HRESULT ConnectPlayCtrl(IPlayerCtrl* player) = 0;  // keeps no reference
    // Brings a sink that has just been advised up to date.
    virtual HRESULT StartUp() = 0;

    // 0: done, 1: not carried out.
    virtual LONG ExecuteCommand(CommandId command) = 0;
    virtual bool QueryCommandState(CommandId command, CommandState* state) = 0;  // false: unknown, nothing written
    // Keys and the wheel; 0: taken.
    virtual LONG ForwardMessage(UINT message, WPARAM wParam, LPARAM lParam) = 0;

    virtual HRESULT SetLaunchText(const wchar_t* text) = 0;
    virtual HRESULT GetLaunchText(BSTR* text) = 0;  // the last one, also after a stop
    virtual HRESULT GetPlayType(LONG* type) = 0;
    virtual HRESULT GetPlayStatus(LONG* status) = 0;  // 0 stopped, 1 playing, 2 paused
    virtual HRESULT GetCid(BSTR* cid) = 0;
    virtual HRESULT GetVid(BSTR* vid) = 0;
    virtual HRESULT GetPid(BSTR* pid) = 0;
    virtual HRESULT GetKloopInfo(BSTR* text, LONG* kind, LONG* positionSeconds) = 0;

    virtual HRESULT GetDuration(double* seconds) = 0;
    virtual HRESULT GetCurrentPlayTime(LONG* milliseconds) = 0;
    virtual HRESULT Seek(double percent) = 0;
    // Between -1 and 0 a seek only shows where the play would go; it moves once, at 0.
    virtual HRESULT SetDragState(LONG state) = 0;

    virtual HRESULT GetVolume(LONG* volume) = 0;  // 0 to 1000; 100 is full, above is amplified
    virtual HRESULT SetVolume(LONG volume) = 0;
    virtual HRESULT GetDefinition(LONG* enhancement, BSTR* name) = 0;
    virtual HRESULT SetDefinition(const wchar_t* name, LONG enhancement, LONG byUser) = 0;
    // Asks for the kind of a video; the answer comes as an event.
    virtual HRESULT QueryVideoType(const wchar_t* firstId, const wchar_t* secondId) = 0;

    virtual HRESULT IsFullScreen(VARIANT_BOOL* on) = 0;
    virtual HRESULT RequestBars(LONG request) = 0;  // 1 show, 2 hide, 3 show for a while
    virtual HRESULT NotifyMouseActivity() = 0;
    virtual HRESULT SetBarHeights(LONG top, LONG bottom) = 0;  // layout units, 0 when hidden
    virtual HRESULT SetPopupState(const wchar_t* name, LONG value) = 0;  // 1 open or inside, 0 closed or outside
    virtual HRESULT GetTipsBlocked(LONG* blocked) = 0;
    virtual HRESULT GetForceWebFlag(LONG* flag) = 0;  // non-zero: no recommendations at the end
    virtual HRESULT HidePicture(BOOL hide) = 0;       // the sound goes on
    virtual HRESULT ShowTip(LONG type, const wchar_t* text, const VARIANT& first, const VARIANT& second) = 0;
};

// The movie theater's media control, with a state of its own.
struct IMovieTheaterCtrl : virtual ICtrl {
    static constexpr IID Iid = "{4A62006C-7448-4CE2-9053-EB548C34C55E}"_guid;
    static constexpr CLSID ClassId = "{9ABD2F19-DACC-4518-9BE1-333CFCF24786}"_guid;
};

// The main player's media control; empty while its library is missing.
CComPtr<ICtrl> ZV_GetMainMediaCtrl();
CComPtr<IMovieTheaterCtrl> ZV_GetMovieTheaterMediaCtrl();
