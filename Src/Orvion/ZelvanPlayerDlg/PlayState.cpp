/*
 * Follows the play through the control's messages and passes it on as JSON events, hub notes and
 * frames shown or hidden in the window. OnMsg moves m_phase, while OnProgress keeps the position
 * and duration that GetPositionJson puts into the events. Timers set on the window finish what a
 * message began: the loading animation, the late hiding of the container and the repeated size
 * event. A lost connection or a corrected vid can start the play again from here.
 */
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerTimers.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

#include <json/json.h>

namespace {

constexpr int kLoadingFrames = 45;
constexpr UINT kLoadingFrameMs = 20, kStoppedMs = 500, kSizeEventMs = 100;
// Lower areas are reported with this height by SendSizeEvent.
constexpr LONG kProgressKind = 2, kLeastRendererHeight = 246;

}  // namespace

// The library is given a plain pointer to this object, so the destructor has to take it back.
PlayState::PlayState(CZelvanPlayerDlg& player) : m_player(player) { dossier::AddEvent(this); }

PlayState::~PlayState() { dossier::RemoveEvent(this); }

LONG PlayState::GetPlayState() const {
    LONG state = 0;
    // Without a play control the state stays 0.
    if (const auto& player = m_player.GetPlayCtrl()) player->GetPlayState(&state);
    return state;
}

std::string PlayState::GetPositionJson() const {
    Json::Value position;
    // Both values are scaled by 1000: a position of 12.5 goes out as 12500.
    position["cur_pos"] = m_position * 1000;
    position["total_len"] = m_duration * 1000;
    return business::GetStringFromJsonNode(position);
}

void PlayState::AdviseCommandEvent() {
    // A set m_command means the events are connected. If no instance is available yet, it stays
    // null and a later call tries again.
    if (m_command) return;
    m_command = GetCommuInst();
    if (!m_command) return;
    CZelvanCommandEvent::Advise(m_command);
    CheckAdvise(L"CZelvanPlayerDlg::CZelvanCommandEvent");
}

void PlayState::OnWindowDestroyed() {
    if (!m_command) return;
    // Needs the pointer, so it comes before Release. Release clears the member, and a second call
    // then does nothing.
    CZelvanCommandEvent::Unadvise(m_command);
    CheckUnadvise(L"CZelvanPlayerDlg::CZelvanCommandEvent");
    m_command.Release();
}

void PlayState::OnMsg(PlayerMessage message, bool on) {
    switch (message) {
        case PLAYER_PLAYS: OnPlays(); break;
        case PLAYER_PLAYSAGAIN: m_phase = PlayPhase::Playing; break;
        case PLAYER_PAUSED:
            business::SendPlayerPauseEvent(GetPositionJson());
            // Kept so that OnPlays can tell a resumed play from a new one.
            m_phase = PlayPhase::Paused;
            break;
        case PLAYER_STOPPED: OnStopped(); break;
        case PLAYER_FULLSCREEN:
            // The bars go before the window modes change, whichever way the switch goes.
            m_player.Geometry().ShowControlBars(false);
            m_player.Modes().OnPlayerFullScreen(on);
            break;
        case PLAYER_CLICKED:
            SetActiveWindow(m_player.GetHwnd());
            // A click counts as mouse activity too.
            OnVideoMouseMove();
            break;
        case PLAYER_VIDEOREADY: OnVideoReady(); break;
        case PLAYER_LOADINGAD:
            m_player.Frames().playerBackground.SetHidden(true);
            // The login tip is held back while an ad loads and allowed again by
            // PLAYER_LOADINGADOVER.
            m_player.Media().SetLoginTipReady(false);
            break;
        case PLAYER_LOADINGADOVER: m_player.Media().SetLoginTipReady(true); break;
        default: break;
    }
}

void PlayState::OnPlays() {
    // The old phase decides which events go out, so it must be read before it is set below. A play
    // after a pause sends a resume event; any other sends its size and, unless the switch
    // suppresses it, a play event.
    if (m_phase == PlayPhase::Paused) {
        business::SendPlayerResumeEvent(GetPositionJson());
    } else {
        if (!business::IsDanmuSwitchOptimizeEnable()) business::SendPlayerPlayEvent(GetPositionJson());
        SendSizeEvent();
        business::NotifyCocosUpdateLoginInfo();
    }
    m_phase = PlayPhase::Playing;
    // Cancels the hiding that OnStopped has planned, or the container would vanish under the new
    // play.
    m_player.KillTimer(TIMER_STOPPED);
    const CString& cid = m_player.Road().Program().cid;
    m_player.Notify(L"OrvionStartPlay", cid.Find(L"cid=") < 0 ? (L"cid=" + cid).GetString() : cid.GetString());
}

void PlayState::OnStopped() {
    business::SendResetSharedHandleEvent();
    // Goes out with the last position, which OnProgress has left in place.
    business::SendPlayerStopEvent(GetPositionJson());
    SetPlayed(false);
    m_phase = PlayPhase::Stopped;

    PlayerFrames& frames = m_player.Frames();
    // A local file ends on a panel with the list of local videos; any other kind ends on the
    // player background with a fresh layout.
    const bool isLocal = m_player.Road().Program().kind == OpenType::LocalFile;
    frames.endPanel.SetHidden(!isLocal);
    frames.playerBackground.SetHidden(isLocal);
    if (isLocal) {
        constexpr LONG kSecondButton = 135, kOnlyButton = 75;
        const bool online = base::GetOnLine();
        frames.playerMainContainer.SetHidden(true);
        frames.goHome.SetHidden(!online);
        // Online, the home button stands beside the list and the list takes the second place at
        // 135. Offline the button is hidden and the list moves up to its place at 75.
        frames.localVideoList.SetMargin({0, online ? kSecondButton : kOnlyButton, 0, 0});
        frames.localVideoList.SetHidden(false);
    } else {
        m_player.Geometry().Relayout();
    }
    // The container stays for another 500 ms. A play or session that begins in that time kills the
    // timer.
    m_player.SetTimeout(TIMER_STOPPED, kStoppedMs);
}

void PlayState::OnStoppedTimer() {
    if (CQKZVPYWContainer* container = m_player.Road().GetContainer()) container->SetHidden(TRUE);
}

// Undoes what OnStopped did to the frames: the end panel and background go, the main container and
// the video come back.
void PlayState::OnStartPlaySession(const CString& playGuid) {
    LogInfo(L"play_guid=%s", playGuid);
    PlayerFrames& frames = m_player.Frames();
    frames.endPanel.SetHidden(true);
    frames.playerBackground.SetHidden(true);
    frames.playerMainContainer.SetHidden(false);
    if (CQKZVPYWContainer* container = m_player.Road().GetContainer()) container->SetHidden(FALSE);
    m_player.KillTimer(TIMER_STOPPED);
    m_phase = PlayPhase::Playing;
    SetPlayed(true);
}

void PlayState::SetPlayed(bool played) {
    m_played = played;
    // Notifies on each call, even if the value hasn't changed.
    m_player.Notify(played ? L"OrvionPlayed" : L"OrvionStoped");
}

void PlayState::OnVideoReady() {
    business::SendPlayerVidChangeEvent(GetPositionJson());
    business::LaunchCocosSubProcess();
    m_player.BottomBar().HideFormatTips();
    m_player.TopBar().EnableMiniModeBtn();
    m_player.Road().OnVideoReady();
    m_player.Frames().playerBackground.SetHidden(true);
}

void PlayState::OnProgress(LONG kind, double position, double total) {
    if (kind != kProgressKind) return;
    // Compared before the new position is stored. Going from 12.2 to 12.9 sends nothing, while
    // 13.1 sends an event; so the event comes at most once for each whole second reached.
    const bool newSecond = static_cast<int>(position) != static_cast<int>(m_position);
    m_position = position;
    m_duration = total;
    if (newSecond) business::SendPlayerTimeChangeEvent(GetPositionJson());
}

void PlayState::OnLoading(bool on) {
    // Stops a running animation in both cases, so a repeated start begins again at frame 0.
    m_player.KillTimer(TIMER_LOADING);
    m_loadingFrame = 0;
    if (on) m_player.SetInterval(TIMER_LOADING, kLoadingFrameMs);
}

// The play control's window covers the layout, so it gets the animation as a picture.
void PlayState::OnLoadingTimer() {
    PlayerFrames& frames = m_player.Frames();
    // Without an image or a play control the frame number stands still.
    if (!frames.loadingImage.Get() || !m_player.GetPlayCtrl()) return;
    frames.loadingImage.Get()->SetText(FormatText(L"platformres:player_loading\\playerloading_%d.png", m_loadingFrame).c_str());
    // Runs from 0 to 44 and back to 0; at 20 ms a frame one round takes 900 ms.
    m_loadingFrame = (m_loadingFrame + 1) % kLoadingFrames;
    const HGTEXTURE picture = Util::YW::PrintFrame(frames.loading.Get());
    TextureLock pixels;
    // The pixels can be read only between lock and unlock, so they are handed over inside. The
    // texture is released below even if locking fails.
    if (LockTextureBitsEx(picture, &pixels, 0)) {
        m_player.GetPlayCtrl()->SetLoadingFrame(pixels.bmBits, pixels.bmWidth, pixels.bmHeight);
        UnlockTextureBits(picture, 0, 0);
    }
    ReleaseTexture(picture);
}

void PlayState::OnVideoMouseMove() {
    if (const auto& media = m_player.GetMediaCtrl()) media->NotifyMouseActivity();
}

void PlayState::OnObject(IUnknown* object) {
    if (ZelvanPlayerCallback* callback = m_player.GetCallback()) callback->NotifyObject(object);
}

void PlayState::SendSizeEvent() {
    const RECT area = m_player.Frames().playerMainContainer.GetRect();
    Json::Value size;
    size["width"] = Width(area);
    // An area of 400 by 200 is reported as 400 by 246.
    size["height"] = std::max(Height(area), kLeastRendererHeight);
    m_size = business::GetStringFromJsonNode(size);
    business::SendPlayerSizeChangeEvent(m_size);
    // The same text is sent again after 100 ms. It is kept in m_size and not measured anew, so a
    // change of the area in between doesn't show in the repeat.
    m_player.SetTimeout(TIMER_SIZE_EVENT, kSizeEventMs);
}

void PlayState::OnSizeEventTimer() { business::SendPlayerSizeChangeEvent(m_size); }

void PlayState::OnNetConnectionChanged(bool connected) {
    // Remembers the loss and gives back whether there was one before. Only a return after a loss
    // goes on to the replay, and only while playing and with the remote setting on, which is off
    // by default.
    const bool wasLost = std::exchange(m_networkLost, !connected);
    if (!connected || !wasLost || m_phase != PlayPhase::Playing || !business::GetRemoteConfigBoolean(L"pc_net_connect_replay", false)) return;
    const CComPtr<ICtrl> media = m_player.GetMediaCtrl();
    CComBSTR launchText;
    if (media) media->GetLaunchText(&launchText);
    // Leaves before Stop, so a play without a launch text isn't lost. The text is also empty if
    // there is no media control, so media is not null below this line.
    if (launchText.IsEmpty()) return;
    media->ExecuteCommand(CommandId::Stop);
    OpenZelvan(launchText);
}

// The detail library may know a better vid for what plays.
void PlayState::OnPlayVideo(const dossier::DetailRequest& request) {
    const PlayProgram& program = m_player.Road().Program();
    // A request without a vid or with the one already recorded is dropped, so the correction
    // doesn't repeat once programId holds the new vid.
    if (!dossier::UseNewVideoDetail() || request.vid.IsEmpty() || request.vid == program.programId) return;
    LogInfo(L"播放器 vid 重定向，从 %s 到 %s", program.programId, request.vid);
    if (m_player.GetPlayCtrl()) m_player.GetPlayCtrl()->Stop();
    m_player.RedrawPlayer();
    // Goes back in as an ordinary launch text with the corrected ids. The old video has been
    // stopped above, so it doesn't run on meanwhile.
    m_player.Road().PlayVideo(
        FormatText(L"zelvan://sso/cid=%s&vid=%s&videoDetailTask=correcting", request.cid, request.vid).c_str());
}
