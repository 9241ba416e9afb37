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

// The controls' messages may come late. What differs from what their sender says now is dropped.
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
    virtual void OnControlBarState(ULONG request) {}  // a BarRequest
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
            On<&CCtrlEvent::OnCommandEnabledChanged>(MediaEvent::CommandEnabled),
            On<&CCtrlEvent::OnCommandCheckChanged>(MediaEvent::CommandChecked),
            On<&CCtrlEvent::OnTextChanged>(MediaEvent::CommandText),
            On<&CCtrlEvent::OnCommandValueChanged>(MediaEvent::CommandValue),
            On<&CCtrlEvent::OnCommandVisibleChanged>(MediaEvent::CommandVisible),
            On<&CCtrlEvent::OnControlBarState>(MediaEvent::BarState),
            On<&CCtrlEvent::TakeViewState>(MediaEvent::ViewState),
            On<&CCtrlEvent::OnLayoutChanged>(MediaEvent::LayoutChanged),
            On<&CCtrlEvent::OnZelvanPlayerStartPlaySession>(MediaEvent::PlaySession),
            On<&CCtrlEvent::TakeLiveDetail>(MediaEvent::LiveDetail),
            On<&CCtrlEvent::OnZelvanPlayerGetVInfo>(MediaEvent::VideoInfo),
            On<&CCtrlEvent::TakeStatus>(MediaEvent::Status),
            On<&CCtrlEvent::OnKloopId>(MediaEvent::FanBoardId),
            On<&CCtrlEvent::OnCommandExecuted>(MediaEvent::CommandExecuted),
            On<&CCtrlEvent::OnPlayPhaseChanged>(MediaEvent::PlayPhase),
            On<&CCtrlEvent::OnShowTips>(MediaEvent::ShowTips),
            On<&CCtrlEvent::OnAdBegin>(MediaEvent::AdBegin),
            On<&CCtrlEvent::OnAdEnd>(MediaEvent::AdEnd),
            On<&CCtrlEvent::OnProgressRangesShown>(MediaEvent::RangesShown),
            On<&CCtrlEvent::OnProgressRangeAdded>(MediaEvent::RangeAdded),
            On<&CCtrlEvent::OnProgressRangesReset>(MediaEvent::RangesReset),
            On<&CCtrlEvent::OnOnlySeeHimSelected>(MediaEvent::StarGroupSelected),
            On<&CCtrlEvent::OnOnlySeeHimListChanged>(MediaEvent::StarGroupsChanged),
            On<&CCtrlEvent::OnOnlySeeHimRocket>(MediaEvent::Rocket),
            On<&CCtrlEvent::OnGetKloopInfo>(MediaEvent::FanBoardInfo),
            On<&CCtrlEvent::OnShowPayPageWhenLogout>(MediaEvent::PayPageAfterLogout),
            On<&CCtrlEvent::OnVideoTypeResult>(MediaEvent::VideoType),
            On<&CCtrlEvent::OnSuperResolutionDisabled>(MediaEvent::EnhancementDisabled),
            On<&CCtrlEvent::OnSuperResolutionChanged>(MediaEvent::Enhancement),
            On<&CCtrlEvent::OnDownloadSpeed>(MediaEvent::DownloadSpeed),
            On<&CCtrlEvent::OnUpdateButtonImage>(MediaEvent::ButtonImage),
            On<&CCtrlEvent::TakeSpeed>(MediaEvent::Speed),
        };
    }

protected:
    void TakeLiveDetail(const CString& pid);

private:
    void TakeViewState(bool fullScreen);
    void TakeStatus(LONG status);
    void TakeSpeed(float rate);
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
            On<&CMovieTheaterCtrlEvent::OnCommandEnabledChanged>(MediaEvent::CommandEnabled),
            On<&CMovieTheaterCtrlEvent::OnCommandCheckChanged>(MediaEvent::CommandChecked),
            On<&CMovieTheaterCtrlEvent::OnCommandValueChanged>(MediaEvent::CommandValue),
            On<&CMovieTheaterCtrlEvent::OnCommandVisibleChanged>(MediaEvent::CommandVisible),
            On<&CMovieTheaterCtrlEvent::OnZelvanPlayerGetVInfo>(MediaEvent::VideoInfo),
            On<&CMovieTheaterCtrlEvent::OnZelvanPlayerStatus>(MediaEvent::Status),
            On<&CMovieTheaterCtrlEvent::OnSuperResolutionDisabled>(MediaEvent::EnhancementDisabled),
            On<&CMovieTheaterCtrlEvent::OnSuperResolutionChanged>(MediaEvent::Enhancement),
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
            On<&CPlayerEvent::OnProgress>(PlayerEvent::Progress),
            On<&CPlayerEvent::OnMsg>(PlayerEvent::Message),
            On<&CPlayerEvent::OnLoading>(PlayerEvent::Loading),
            On<&CPlayerEvent::OnVideoMouseMove>(PlayerEvent::MouseMove),
            On<&CPlayerEvent::OnVideoMouseLeave>(PlayerEvent::MouseLeave),
            On<&CPlayerEvent::OnObject>(PlayerEvent::Object),
            On<&CPlayerEvent::OnRate>(PlayerEvent::Rate),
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
