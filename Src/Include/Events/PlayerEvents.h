// What the media control and the play control report. A window derives from a sink, overrides the handlers that it needs
// and advises the sink on the control; events that no sink names are ignored.
#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/Events/ClientSink.h"
#include "Windows/Text.h"

// The handlers name their arguments for those who override them.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

class CCtrlEvent : public ClientSink<CCtrlEvent> {
public:
    static constexpr IID EventIid = "{B97AAF53-0587-4C85-B98B-C14C2BC35769}"_guid;

    // The state of one command's control.
    virtual void OnCommandEnabledChanged(CommandId command, bool enabled) {}
    virtual void OnCommandCheckChanged(CommandId command, bool checked) {}
    virtual void OnCommandVisibleChanged(CommandId command, bool visible) {}
    virtual void OnTextChanged(CommandId command, const CString& text) {}
    virtual void OnCommandValueChanged(CommandId command, LONG code, double value) {}
    virtual void OnCommandExecuted(CommandId command, LONG value) {}

    // The play.
    virtual void OnZelvanPlayerStartPlaySession(const CString& playGuid) {}
    virtual void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) {}
    virtual void OnZelvanPlayerGetVInfo() {}           // the video information is new
    virtual void OnZelvanPlayerStatus(LONG status) {}  // a PlayStateCode: stopped or playing
    virtual void OnPlayPhaseChanged(LONG phase) {}     // 1: the video has come to its end
    virtual void OnPlaySpeedChanged(float rate) {}
    virtual void OnDownloadSpeed(const CString& kiloBytesPerSecond) {}
    virtual void OnAdBegin(LONG adType) {}
    virtual void OnAdEnd(LONG adType) {}
    virtual void OnGetKloopInfo() {}
    virtual void OnKloopId(const CString& fanBoardId) {}
    virtual void OnVideoTypeResult(const CString& firstId, const CString& secondId, LONG type) {}
    virtual void OnSuperResolutionDisabled() {}
    virtual void OnSuperResolutionChanged(const CString& definition, bool on) {}

    // The window and its bars.
    virtual void OnControlBarState(ULONG request) {}  // 1 show, 2 hide, 3 show for a while
    virtual void OnViewStateChanged(bool fullScreen) {}
    virtual void OnLayoutChanged() {}
    virtual void OnShowTips(LONG type, const CString& text, const CComVariant& first, const CComVariant& second) {}
    virtual void OnShowPayPageWhenLogout() {}
    virtual void OnUpdateButtonImage(CommandId command, const CString& url) {}

    // Marked ranges on the seek slider, as fractions of the duration.
    virtual void OnProgressRangesReset() {}
    virtual void OnProgressRangeAdded(double start, double end) {}
    virtual void OnProgressRangesShown(bool shown) {}
    virtual void OnOnlySeeHimListChanged() {}
    virtual void OnOnlySeeHimSelected(ULONG index) {}
    virtual void OnOnlySeeHimRocket(bool shown, double start, double end) {}

    static constexpr auto Events() {
        return std::array{
            On<&CCtrlEvent::OnCommandEnabledChanged>(1),
            On<&CCtrlEvent::OnCommandCheckChanged>(2),
            On<&CCtrlEvent::OnTextChanged>(3),
            On<&CCtrlEvent::OnCommandValueChanged>(4),
            On<&CCtrlEvent::OnCommandVisibleChanged>(5),
            On<&CCtrlEvent::OnControlBarState>(7),
            On<&CCtrlEvent::OnViewStateChanged>(8),
            On<&CCtrlEvent::OnLayoutChanged>(12),
            On<&CCtrlEvent::OnZelvanPlayerStartPlaySession>(13),
            On<&CCtrlEvent::OnZelvanPlayerGetLiveDetailInfo>(14),
            On<&CCtrlEvent::OnZelvanPlayerGetVInfo>(15),
            On<&CCtrlEvent::OnZelvanPlayerStatus>(17),
            On<&CCtrlEvent::OnKloopId>(20),
            On<&CCtrlEvent::OnCommandExecuted>(22),
            On<&CCtrlEvent::OnPlayPhaseChanged>(23),
            On<&CCtrlEvent::OnShowTips>(27),
            On<&CCtrlEvent::OnAdBegin>(29),
            On<&CCtrlEvent::OnAdEnd>(30),
            On<&CCtrlEvent::OnProgressRangesShown>(32),
            On<&CCtrlEvent::OnProgressRangeAdded>(33),
            On<&CCtrlEvent::OnProgressRangesReset>(34),
            On<&CCtrlEvent::OnOnlySeeHimSelected>(35),
            On<&CCtrlEvent::OnOnlySeeHimListChanged>(36),
            On<&CCtrlEvent::OnOnlySeeHimRocket>(37),
            On<&CCtrlEvent::OnGetKloopInfo>(40),
            On<&CCtrlEvent::OnShowPayPageWhenLogout>(42),
            On<&CCtrlEvent::OnVideoTypeResult>(43),
            On<&CCtrlEvent::OnSuperResolutionDisabled>(44),
            On<&CCtrlEvent::OnSuperResolutionChanged>(45),
            On<&CCtrlEvent::OnDownloadSpeed>(47),
            On<&CCtrlEvent::OnUpdateButtonImage>(48),
            On<&CCtrlEvent::OnPlaySpeedChanged>(49),
        };
    }
};

// The movie theater's media control; its events mean the same.
class CMovieTheaterCtrlEvent : public ClientSink<CMovieTheaterCtrlEvent> {
public:
    static constexpr IID EventIid = "{E5A00938-C4E0-40B9-96E6-65A1D589FD0F}"_guid;

    virtual void OnCommandEnabledChanged(CommandId command, bool enabled) {}
    virtual void OnCommandCheckChanged(CommandId command, bool checked) {}
    virtual void OnCommandVisibleChanged(CommandId command, bool visible) {}
    virtual void OnCommandValueChanged(CommandId command, LONG code, double value) {}
    virtual void OnZelvanPlayerGetVInfo() {}
    virtual void OnZelvanPlayerStatus(LONG status) {}  // a PlayStateCode: stopped or playing
    virtual void OnSuperResolutionDisabled() {}
    virtual void OnSuperResolutionChanged(const CString& definition, bool on) {}

    static constexpr auto Events() {
        return std::array{
            On<&CMovieTheaterCtrlEvent::OnCommandEnabledChanged>(1),    On<&CMovieTheaterCtrlEvent::OnCommandCheckChanged>(2),
            On<&CMovieTheaterCtrlEvent::OnCommandValueChanged>(4),      On<&CMovieTheaterCtrlEvent::OnCommandVisibleChanged>(5),
            On<&CMovieTheaterCtrlEvent::OnZelvanPlayerGetVInfo>(15),    On<&CMovieTheaterCtrlEvent::OnZelvanPlayerStatus>(17),
            On<&CMovieTheaterCtrlEvent::OnSuperResolutionDisabled>(44), On<&CMovieTheaterCtrlEvent::OnSuperResolutionChanged>(45),
        };
    }
};

class CPlayerEvent : public ClientSink<CPlayerEvent> {
public:
    static constexpr IID EventIid = "{35DC65E9-0DC6-4C94-A47E-569D9250B3A5}"_guid;

    virtual void OnProgress(LONG kind, double position, double total) {}    // seconds
    virtual void OnMsg(PlayerMessage message, const CComVariant& value) {}  // only PLAYER_FULLSCREEN has a value
    virtual void OnLoading(bool on) {}
    virtual void OnVideoMouseMove() {}
    virtual void OnVideoMouseLeave() {}
    virtual void OnObject(IUnknown* object) {}  // for the host
    virtual void OnRate(float rate) {}

    static constexpr auto Events() {
        return std::array{
            On<&CPlayerEvent::OnProgress>(1),
            On<&CPlayerEvent::OnMsg>(2),
            On<&CPlayerEvent::OnLoading>(9),
            On<&CPlayerEvent::OnVideoMouseMove>(10),
            On<&CPlayerEvent::OnVideoMouseLeave>(11),
            On<&CPlayerEvent::OnObject>(12),
            On<&CPlayerEvent::OnRate>(13),
        };
    }
};

class COrvionVoiceControlEvent : public ClientSink<COrvionVoiceControlEvent> {
public:
    static constexpr IID EventIid = "{948D5B7D-C537-4E36-ADEB-A0B2873F32E4}"_guid;

    virtual void OnVoiceControlEvent(int event, void* value) {}  // the event says what the value points to

    static constexpr auto Events() { return std::array{On<&COrvionVoiceControlEvent::OnVoiceControlEvent>(1)}; }
};

#pragma GCC diagnostic pop
