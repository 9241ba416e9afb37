// The client's media control: plays videos by their launch texts, runs the player's commands and reports every state.
//
// There is one of each kind, however a caller gets it. What a command changes is reported before the call returns; what
// takes time comes later from the main loop. When an event arrives, every query gives the new value already.
#pragma once

#include "Client/Answers.h"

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
    // The speed while the forward key is held.
    LongPress125 = 12008,
    LongPress150 = 12009,
    LongPress200 = 12010,
    LongPress225 = 12011,
    LongPress300 = 12012,

    PayLink = 10001,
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
    Connected = 12000,
    HoldPlayback = 12003,  // the first call pauses and remembers, the second plays on when it did
};

// What other modules ask of the player's window, and the last three of its quote editor: a YWM_COMMAND with up to two values.
enum class FrameCommand : UINT {
    ToggleTopmost = 116,
    EnterMiniMode = 435,
    LeaveMiniMode = 436,
    FavouriteChanged = 437,  // 1: added
    StopLocalFile = 439,     // the second value is 1 when the play goes on
    SetSingleLoop = 440,
    RefreshNextFile = 442,
    ShowContextMenu = 444,
    ShowCameras = 445,  // 0: hide them
    PreloadRecommendations = 447,
    ReportReceived = 448,
    ChasingChanged = 449,  // 1: ended
    RefreshLiveLoading = 10552,

    TakePicture = 522,     // an IQKBuffer, the answer to PLAYER_COMMAND_CAPTURE
    ShowGenerating = 523,  // while a picture is made
    TakeRawPicture = 530,  // an IYWBitmap
};

// What the media control reports.
enum class MediaEvent : DISPID {
    CommandEnabled = 1,
    CommandChecked = 2,
    CommandText = 3,
    CommandValue = 4,
    CommandVisible = 5,
    BarState = 7,
    ViewState = 8,
    LayoutChanged = 12,
    PlaySession = 13,
    LiveDetail = 14,
    VideoInfo = 15,
    Status = 17,
    FanBoardId = 20,
    CommandExecuted = 22,
    PlayPhase = 23,
    ShowTips = 27,
    AdBegin = 29,
    AdEnd = 30,
    RangesShown = 32,
    RangeAdded = 33,
    RangesReset = 34,
    StarGroupSelected = 35,
    StarGroupsChanged = 36,
    Rocket = 37,
    FanBoardInfo = 40,
    PayPageAfterLogout = 42,
    VideoType = 43,
    EnhancementDisabled = 44,
    Enhancement = 45,
    DownloadSpeed = 47,
    ButtonImage = 48,
    Speed = 49,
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

enum PlayType : LONG {
    PLAYTYPE_NONE = 0,
    PLAYTYPE_VOD = 1,
    PLAYTYPE_LIVE = 2,
    PLAYTYPE_KIT_LOCAL = 3,  // a local file in the kit's description of its video
    PLAYTYPE_LOCAL = 10
};

enum VideoScaleMode : LONG { VIDEOSCALE_SOURCE = 1, VIDEOSCALE_FILL = 2, VIDEOSCALE_16X9 = 3, VIDEOSCALE_4X3 = 4 };

enum DragState : LONG { DRAGSTATE_NONE = 0, DRAGSTATE_DRAGGING = -1 };

// The media control tells no more of the last two than that the danmu stop for them.
enum AdType : LONG { ADTYPE_BEFORE_VIDEO = 1, ADTYPE_FULL_VIDEO = 8, ADTYPE_16 = 16, ADTYPE_32 = 32 };

// What QueryVideoType finds out.
enum VideoType : LONG { VIDEOTYPE_FREE_AFTER_LOGIN = 2, VIDEOTYPE_CREATOR_COVER = 4 };

// What it asks of floating bars.
enum BarRequest : ULONG { BARS_SHOW = 1, BARS_HIDE = 2, BARS_SHOW_FOR_A_WHILE = 3 };

enum WindowHint : LONG { WINDOWHINT_CAMERAS = 1, WINDOWHINT_CLOSING = 2, WINDOWHINT_QUOTE_EDITOR = 2 };

constexpr LONG CAPABILITY_SPEED = 2;  // the speed can change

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

    virtual HRESULT Pause() = 0;
    virtual HRESULT Play() = 0;                          // goes on after a pause
    virtual HRESULT IsNotPlaying(BOOL* notPlaying) = 0;  // paused or stopped
    virtual HRESULT GetPlayRate(float* rate) = 0;        // 1 is normal
    virtual HRESULT GetCapabilities(LONG* flags) = 0;    // fails while nothing is loaded
    virtual HRESULT RefreshLocalPlayNext() = 0;          // takes over what SetLocalPlayNext named

    virtual HRESULT GetPlayerKey(BSTR* key) = 0;  // names this player to the detail-page manager
    virtual HRESULT SetLaunchText(const wchar_t* text) = 0;
    virtual HRESULT GetLaunchText(BSTR* text) = 0;  // the last one, also after a stop
    virtual HRESULT GetPlayType(LONG* type) = 0;
    virtual HRESULT GetPlayStatus(LONG* status) = 0;  // a PlayStateCode
    virtual HRESULT GetCid(BSTR* cid) = 0;
    virtual HRESULT GetVid(BSTR* vid) = 0;
    virtual HRESULT GetPid(BSTR* pid) = 0;
    virtual HRESULT GetKloopInfo(BSTR* text, LONG* kind, LONG* positionSeconds) = 0;
    virtual HRESULT QueryCid(const wchar_t* cid, BOOL* hasEpisodes) = 0;  // it is the present programme and has several
    virtual HRESULT GetAdObject(IUnknown** object) = 0;                   // answers IAdInfo
    virtual LONG IsViewerCountOff() = 0;

    virtual HRESULT ShowCameraButton(BOOL show) = 0;
    virtual HRESULT PlayCamera(const wchar_t* sid, const wchar_t* chid, LONG value = 0) = 0;
    virtual HRESULT SelectOnlySeeHimGroup(LONG index, LONG value = 1) = 0;  // -1: the whole video

    virtual HRESULT GetDuration(double* seconds) = 0;
    virtual HRESULT GetCurrentPlayTime(LONG* milliseconds) = 0;
    virtual HRESULT Seek(double percent) = 0;
    virtual HRESULT SeekToTime(LONG milliseconds) = 0;
    // During a drag a seek only shows where the play would go; it moves once, at the end.
    virtual HRESULT SetDragState(LONG state, LONG value = 0) = 0;

    virtual HRESULT GetVolume(LONG* volume) = 0;  // 0 to 1000; 100 is full, above is amplified
    virtual HRESULT SetVolume(LONG volume) = 0;
    virtual HRESULT GetMute(BOOL* muted) = 0;
    virtual HRESULT SetMute(BOOL muted) = 0;
    virtual HRESULT GetVideoScaleMode(LONG* mode) = 0;
    virtual HRESULT SetVideoScaleMode(LONG mode) = 0;
    virtual HRESULT GetDefinition(LONG* enhancement, BSTR* name) = 0;
    virtual HRESULT SetDefinition(const wchar_t* name, LONG enhancement, LONG byUser) = 0;
    // Asks for the kind of a video; the answer comes as an event.
    virtual HRESULT QueryVideoType(const wchar_t* firstId, const wchar_t* secondId) = 0;

    virtual HRESULT IsFullScreen(VARIANT_BOOL* on) = 0;
    virtual HRESULT RequestBars(LONG request) = 0;  // a BarRequest
    virtual HRESULT NotifyMouseActivity() = 0;
    virtual HRESULT HidePicture(BOOL hide) = 0;  // the sound goes on
    virtual HRESULT ShowTip(LONG type, const wchar_t* text, const VARIANT& first, const VARIANT& second) = 0;

    // clang-format off
    HRESULT GetTipsBlocked(LONG* blocked) { return Standin::GiveAnswer(L"GetTipsBlocked", blocked); }
    HRESULT GetForceWebFlag(LONG* flag) { return Standin::GiveAnswer(L"GetForceWebFlag", flag); }  // no recommendations at the end
    HRESULT GetAllHiddenVideosOff(LONG* off) { return Standin::GiveAnswer(L"GetAllHiddenVideosOff", off); }
    HRESULT GetValue48(LONG* value) { return Standin::GiveAnswer(L"GetValue48", value); }  // asked before each context menu
    HRESULT GetValue50(LONG* value) { return Standin::GiveAnswer(L"GetValue50", value); }  // likewise

    // What the player tells it.
    HRESULT SubscribeCommand(CommandId command, BOOL on) { return Standin::Keep(L"SubscribeCommand", {command, on}); }
    HRESULT SetCommandState(CommandId command, LONG value) { return Standin::Keep(L"SetCommandState", {command, value}); }
    HRESULT BeforePlay(BOOL on) { return Standin::Keep(L"BeforePlay", {on}); }
    HRESULT BeforeDetailPage() { return Standin::Keep(L"BeforeDetailPage"); }
    HRESULT PreLogout(LONG first, LONG second) { return Standin::Keep(L"PreLogout", {first, second}); }
    HRESULT SetBarHeights(LONG top, LONG bottom) { return Standin::Keep(L"SetBarHeights", {top, bottom}); }  // layout units, 0 when hidden
    HRESULT SetPopupState(const wchar_t* name, LONG value) { return Standin::Keep(L"SetPopupState", {name, value}); }  // 1 open or inside
    HRESULT SetWindowHint(LONG hint) { return Standin::Keep(L"SetWindowHint", {hint}); }
    HRESULT SetOverlayPageShown(BOOL shown) { return Standin::Keep(L"SetOverlayPageShown", {shown}); }
    HRESULT SetHiddenVideosListShown(BOOL shown) { return Standin::Keep(L"SetHiddenVideosListShown", {shown}); }
    HRESULT SetVoiceValue104(LONG value) { return Standin::Keep(L"SetVoiceValue104", {value}); }
    HRESULT SetVoiceValue105(LONG value) { return Standin::Keep(L"SetVoiceValue105", {value}); }
    HRESULT SetVoiceValue106(LONG value) { return Standin::Keep(L"SetVoiceValue106", {value}); }
    HRESULT NotifyUserCloseStopped() { return Standin::Keep(L"NotifyUserCloseStopped"); }
    HRESULT NotifyUserCloseEnd() { return Standin::Keep(L"NotifyUserCloseEnd"); }
    HRESULT NotifyAdUnderPayMask() { return Standin::Keep(L"NotifyAdUnderPayMask"); }
    HRESULT NotifyPayMaskCreated() { return Standin::Keep(L"NotifyPayMaskCreated"); }
    HRESULT NotifyPayMaskDestroyed() { return Standin::Keep(L"NotifyPayMaskDestroyed"); }
    // clang-format on
};

// The advertiser of the present video.
struct IAdInfo : virtual IUnknown {
    static constexpr IID Iid = "{E9A71B4C-208F-4BE8-8B98-FAD76160DE67}"_guid;
    virtual HRESULT GetAdLogoPath(LONG value, BSTR* path) = 0;  // a picture file; empty: none
    HRESULT NotifyAdLogoShown(LONG value) { return Standin::Keep(L"NotifyAdLogoShown", {value}); }
};

// The movie theater's media control, with a state of its own.
struct IMovieTheaterCtrl : virtual ICtrl {
    static constexpr IID Iid = "{4A62006C-7448-4CE2-9053-EB548C34C55E}"_guid;
    static constexpr CLSID ClassId = "{9ABD2F19-DACC-4518-9BE1-333CFCF24786}"_guid;
};

// The main player's media control; empty while its library is missing.
CComPtr<ICtrl> ZV_GetMainMediaCtrl();
CComPtr<IMovieTheaterCtrl> ZV_GetMovieTheaterMediaCtrl();
