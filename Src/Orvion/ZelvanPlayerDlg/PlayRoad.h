// The player's play: the road from a request to a playing video, and what the two controls report of it.
#pragma once

#include "Client/Dossier/Dossier.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/Player/PlayerView.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Src/InternalInclude/Helpers/Timer.h"

class CQKZVPYWContainer;
class CZelvanPlayerDlg;
class WindowModes;
struct PlayRequest;
struct SSOParam;

// Owns the present play: which program it is, its status and the controls that run it. It listens
// to both controls, the client's commands, the login and the detail library, updates m_program and
// m_status from them, and passes the news on to the window's features. The creator must call End
// before the window goes; the destructor doesn't disconnect the controls.
class PlayRoad final : public CCtrlEvent,
                       public CPlayerEvent,
                       public CZelvanCommandEvent,
                       public CZelvanAppLoginEvent,
                       private dossier::IEvent {
public:
    PlayRoad(CZelvanPlayerDlg& player, WindowModes& modes);
    ~PlayRoad();

    const PlayProgram& GetProgram() const { return m_program; }
    const PlayStatus& GetStatus() const { return m_status; }
    ICtrl* GetMediaCtrl();  // takes it, and its events, once there is one
    // Asks without taking, unlike GetMediaCtrl, which may fetch the control and connect its
    // events.
    bool HoldsMediaCtrl() const { return m_mediaCtrl != nullptr; }
    // Null until InitCorePlayer has succeeded, and again after End.
    IPlayerCtrl* GetPlayCtrl() const { return m_playCtrl; }
    void AdviseFeatures();

    void InitCorePlayer();
    void PlayVideo(const CString& launchText);
    void HoldPlayback(bool hold);
    // Resumes a play that is paused by a hold, then releases the hold.
    void OnWindowShown();
    void OnVideoMouseMove() override;

    // The steps of the user's close.
    void BeginUserClose() { m_status.userClosed = m_status.closing = true; }
    void StopForUserClose();
    bool ShowsHomeOnClose() const { return m_showHomeOnClose; }
    // Clears only the closing mark. The userClosed mark lasts until PlayVideo accepts the next
    // request.
    void EndUserClose() { m_status.closing = false; }
    void End();  // with the window

private:
    HRESULT CreateZelvanPlayCtrl();
    void Play(const PlayRequest& request, const CString& launchText);  // as the host gave it
    void StopIfOtherProgram(const SSOParam& request);
    void TakeProgram(const SSOParam& request);
    void AdviseClientEvents();
    void BeginHold();
    // Restores the saved token first, whereas EndHold just drops the hold.
    void ReleaseHold();
    void EndHold();

    // The play control.
    void OnProgress(LONG kind, double position, double total) override;
    void OnMsg(PlayerMessage message, const CComVariant& value) override;
    void OnLoading(bool on) override;
    void OnVideoMouseLeave() override;
    void OnObject(IUnknown* object) override;
    void OnRate(float rate) override;
    void OnPlays();
    void OnStopped();
    void BeginStart();
    void ShowVideo();
    void OnFullScreen();
    void TakeFullScreen();

    // The media control and the client.
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnCommandExecuted(CommandId command, LONG value) override;
    void OnZelvanPlayerStartPlaySession(const CString& playGuid) override;
    void OnZelvanPlayerGetVInfo() override;
    void OnAdBegin(LONG adType) override;
    void OnAdEnd(LONG adType) override;
    void OnNetConnectionChanged(bool connected) override;
    void OnLoginApp(ULONG status) override;
    void OnOpenDetail(const dossier::DetailRequest& request) override;
    void OnPlayVideo(const dossier::DetailRequest& request) override;
    bool IsForPresentPlay(const dossier::DetailRequest& request);

    // Both references must outlive this object, since its timers and events use them.
    CZelvanPlayerDlg& m_player;
    WindowModes& m_modes;
    CComPtr<ICtrl> m_mediaCtrl;
    CComPtr<IPlayerCtrl> m_playCtrl;
    CComPtr<CQKZVPYWContainer> m_container;
    CComPtr<IZelvanCommand> m_command;
    Helpers::Timer m_hideVideo, m_smallTips;
    // Keeps the counterpart to the AddEvent call in the constructor.
    const ClientEntry m_detailListener{[this] { dossier::RemoveEvent(this); }};

    PlayProgram m_program;
    PlayStatus m_status;
    // Valid only between BeginHold and ReleaseHold.
    LONG m_resumeToken = 0;
    // None of these goes back to false: the control is tried once, the speed is reset once, and an
    // end is final.
    bool m_triedPlayCtrl = false, m_firstSpeedSent = false, m_ended = false;
    bool m_starting = false;  // until the session of a play, for which a hold waits
    // True from the start, so the first play is treated like one after a close: it shows the right
    // panel and decides by its activeHome what a close shows.
    bool m_reopenedAfterClose = true, m_showHomeOnClose = true;
};
