// What the play control and the media control report of the play.
#include "Client/Keyway/Login.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

// PlayRoad::OnStopped waits this long before it hides the container, which gives a following video
// time to call ShowVideo.
constexpr UINT kHideVideoMs = 500;
constexpr LONG kProgressKind = 2;

// Zero, negative and NaN input gives 0, because the comparison fails for them. Larger values are
// capped at INT32_MAX before the cast, which would otherwise be undefined. 12.9 becomes 12.
int WholeSeconds(double seconds) {
    return seconds > 0 ? static_cast<int>(std::min<double>(seconds, INT32_MAX)) : 0;
}

// Maps a message that reports a play state to that state, so OnMsg can compare it with the
// control's own answer. Both kinds of playing give PLAYSTATE_PLAYING. A message without a state
// gives nullopt and is not compared.
std::optional<LONG> FindToldState(PlayerMessage message) {
    switch (message) {
        case PLAYER_PLAYS:
        case PLAYER_PLAYSAGAIN: return PLAYSTATE_PLAYING;
        case PLAYER_PAUSED: return PLAYSTATE_PAUSED;
        case PLAYER_STOPPED: return PLAYSTATE_STOPPED;
        default: return std::nullopt;
    }
}

}  // namespace

void PlayRoad::OnMsg(PlayerMessage message, const CComVariant&) {
    // A PLAYER_PAUSED handled while the control already says PLAYSTATE_PLAYING would leave the
    // phase wrong, so it is dropped. Messages that tell no state pass unchecked.
    if (const auto told = FindToldState(message); told && told != m_player.GetPlayState()) return;  // it comes late
    switch (message) {
        case PLAYER_PLAYS: OnPlays(); break;
        case PLAYER_PLAYSAGAIN: m_status.phase = PlayPhase::Playing; break;
        case PLAYER_PAUSED:
            m_status.phase = PlayPhase::Paused;
            m_player.Tell(&PlayerFeature::OnPaused);
            break;
        case PLAYER_STOPPED: OnStopped(); break;
        case PLAYER_FULLSCREEN: OnFullScreen(); break;
        case PLAYER_MOUSEMOVE: OnVideoMouseMove(); break;
        case PLAYER_MOUSELEAVE:
            // A leave reported while the cursor is still inside the video rectangle is ignored, so
            // the features don't take the mouse as gone.
            if (!IsCursorIn(m_player.GetView().video)) OnVideoMouseLeave();
            break;
        case PLAYER_CLICKED:
            SetActiveWindow(m_player.GetHwnd());
            m_player.Tell(&PlayerFeature::OnVideoClicked);
            break;
        case PLAYER_VIDEOREADY:
            // The flag is true at first and again after StopForUserClose. While it is set,
            // PlayVideo takes activeHome from the request and Play shows the right panel; a ready
            // video ends that.
            m_reopenedAfterClose = false;
            m_player.Tell(&PlayerFeature::OnVideoReady);
            break;
        case PLAYER_LOADINGAD:
        case PLAYER_LOADINGADOVER: m_player.Tell(&PlayerFeature::OnLoadingAd, message == PLAYER_LOADINGAD); break;
        default: break;
    }
}

void PlayRoad::OnPlays() {
    // The exchange writes the new phase and hands back the old one in one step. Only a change from
    // Paused counts as resumed; from Stopped, or when the session event has already set Playing,
    // it is a plain start.
    const bool resumed = std::exchange(m_status.phase, PlayPhase::Playing) == PlayPhase::Paused;
    if (resumed) ReleaseHold();  // whoever plays on ends it
    ShowVideo();
    m_player.Tell(&PlayerFeature::OnPlays, resumed);
    // The hub gets the cid in key form: "abc" goes out as "cid=abc", while a text that already
    // contains "cid=" is sent as it is.
    NotifyHub(L"OrvionStartPlay", m_program.cid.Find(L"cid=") < 0 ? L"cid=" + m_program.cid : m_program.cid);
}

void PlayRoad::OnStopped() {
    m_status.phase = PlayPhase::Stopped;
    m_status.played = false;
    // During a start the hold is kept: it has only been noted in m_status.held, and
    // OnZelvanPlayerStartPlaySession still has to carry it out.
    if (!m_starting) EndHold();
    m_hideVideo.Start(kHideVideoMs, [this] { m_container->SetHidden(TRUE); });  // unless the next video follows
    m_player.Tell(&PlayerFeature::OnStopped);
    NotifyHub(L"OrvionStoped");
}

// Opens the span between the wish to play and the session, in which HoldPlayback only notes a
// hold. Play calls it, and so does OnLoading for a play that didn't come through Play.
void PlayRoad::BeginStart() {
    m_starting = true;
    m_status.fullVideoAd = false;  // that of the play before, whose end may be missing
    m_player.SetCover(&Covers::advertisement, false);
}

void PlayRoad::ShowVideo() {
    // Without this, a hide still pending from OnStopped would cover the new video up to 500 ms
    // after the stop.
    m_hideVideo.Stop();
    if (m_container) m_container->SetHidden(FALSE);
}

void PlayRoad::OnFullScreen() {
    // The features hear true before the window modes change and false afterwards, so they can tell
    // what happens during the switch from what follows it.
    m_player.Tell(&PlayerFeature::OnFullScreenSwitch, true);
    TakeFullScreen();
    m_player.Tell(&PlayerFeature::OnFullScreenSwitch, false);
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
        coordinator->HandOverWindow(m_player.GetFrameworkWindow());
}

void PlayRoad::OnProgress(LONG kind, double position, double total) {
    if (kind != kProgressKind) return;
    // Stores the new position and gets the old one back, so the features receive both as whole
    // seconds. Going from 12.9 to 13.1 tells 13 and 12, a new second; from 13.1 to 13.6 both are
    // 13.
    const int before = WholeSeconds(std::exchange(m_status.position, position));
    m_status.duration = total;
    m_player.Tell(&PlayerFeature::OnProgress, WholeSeconds(position), before);
}

void PlayRoad::OnLoading(bool on) {
    // Loading in the phases Playing or Paused is no new start. m_starting stays as it is there,
    // and so does the advertisement cover.
    if (on && m_status.phase == PlayPhase::Stopped) BeginStart();  // also when the media control plays it again
    m_player.Tell(&PlayerFeature::OnLoading, on);
}

void PlayRoad::OnRate(float rate) {
    m_player.Tell(&PlayerFeature::OnPlayRate, rate);
}

void PlayRoad::OnNetConnectionChanged(bool connected) {
    m_player.Tell(&PlayerFeature::OnNetworkChanged, connected);
}

void PlayRoad::OnLoginApp(ULONG status) {
    // Other login states are passed over; just a finished login or logout changes the user for the
    // features.
    if (status == ILogin::kLoggedOut || status == ILogin::kLoggedIn) m_player.Tell(&PlayerFeature::OnUserChanged);
}

void PlayRoad::OnOpenDetail(const dossier::DetailRequest& request) {
    if (IsForPresentPlay(request)) m_player.Tell(&PlayerFeature::OnOpenDetail, request);
}

void PlayRoad::OnPlayVideo(const dossier::DetailRequest& request) {
    if (IsForPresentPlay(request)) m_player.Tell(&PlayerFeature::OnPlayVideo, request);
}

// The library may know better ids, so what was asked for is compared.
bool PlayRoad::IsForPresentPlay(const dossier::DetailRequest& request) {
    CComBSTR present;
    // GetMediaCtrl may take the control at this point. If there is none, the present text stays
    // empty and is parsed as such.
    if (ICtrl* media = GetMediaCtrl()) media->GetLaunchText(&present);
    const SSOParam asked = SSOParam::Parse(request.text), plays = SSOParam::Parse(CString(present));
    // A request without text names no ids to compare and counts as meant for the present play.
    // Otherwise cid and vid must both agree, so the same cid with another vid is refused.
    return request.text.IsEmpty() || (asked.cid == plays.cid && asked.vid == plays.vid);
}

void PlayRoad::OnVideoMouseMove() {
    m_player.Tell(&PlayerFeature::OnVideoMouseMove);
    // During a full video ad in a small window the media control is not told of the movement. The
    // features hear of it in either case.
    const bool hasNoRoomForBars = m_status.fullVideoAd && m_player.GetView().sizeClass == SizeClass::Small;
    if (!hasNoRoomForBars && GetMediaCtrl()) m_mediaCtrl->NotifyMouseActivity();
}

void PlayRoad::OnVideoMouseLeave() {
    m_player.Tell(&PlayerFeature::OnVideoMouseLeave);
}

void PlayRoad::OnObject(IUnknown* object) {
    if (ZelvanPlayerCallback* callback = m_player.GetCallback()) callback->NotifyObject(object);
}

void PlayRoad::OnTextChanged(CommandId command, const CString& text) {
    if (command != CommandId::TitleText) return;
    // An empty text leaves the stored title as it was, while the window falls back to the plain
    // name and the main module still gets the empty text.
    if (!text.IsEmpty()) m_program.title = text;
    m_player.SetTitle(text.IsEmpty() ? L"Zelvan" : text.GetString());
    LogInfo(L"更新标题：%s", text);
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->SetTitle(text);
}

void PlayRoad::OnCommandExecuted(CommandId command, LONG value) {
    // Arrives because GetMediaCtrl subscribes to PlayPause. A nonzero value while the client
    // counts as offline makes it check its online status again.
    if (command == CommandId::PlayPause && value != 0 && !base::GetOnLine()) business::RefreshOnlineStatus();
}

void PlayRoad::OnZelvanPlayerStartPlaySession(const CString& playGuid) {
    LogInfo(L"play_guid=%s", playGuid);
    ShowVideo();
    m_status.phase = PlayPhase::Playing;
    m_status.played = true;
    // Ends the start. A hold asked for meanwhile is carried out now that there is a session to
    // hold. m_starting must be false by then, since ReleaseHold and EndHold skip their undoing
    // while it is set. A second session event without a new start doesn't begin the hold again.
    if (std::exchange(m_starting, false) && m_status.held) BeginHold();
    NotifyHub(L"OrvionPlayed");
}

// Replaces the ids from the request with those of the video that really plays; StopIfOtherProgram
// compares the next request with them. For live just the sid is taken. If there is no current
// video, an empty one is used and the ids are reset.
void PlayRoad::OnZelvanPlayerGetVInfo() {
    const auto current = business::GetCurrentVideo();
    const CurrentVideo video = current ? *current : CurrentVideo{};
    if (GetCurrentPlayType() == PLAYTYPE_LIVE) {
        m_program.sid = video.sid;
        return;
    }
    m_program.programId = video.vid;
    m_program.cid = video.cid;
    // The projection compares each definition's current flag with true, so this finds the first
    // one marked current. If none is marked, the format becomes 0.
    const auto definition = std::ranges::find(video.definitions, true, &VideoDefinition::current);
    m_program.format = definition == video.definitions.end() ? 0 : definition->id;
}

// The cover is shown for each type of ad, but only the full video type sets the flag that
// OnVideoMouseMove reads. BeginStart clears both in case no OnAdEnd arrives.
void PlayRoad::OnAdBegin(LONG adType) {
    LogInfo(L"adType=%d", adType);
    if (adType == ADTYPE_FULL_VIDEO) m_status.fullVideoAd = true;
    m_player.SetCover(&Covers::advertisement, true);
}

void PlayRoad::OnAdEnd(LONG adType) {
    if (adType == ADTYPE_FULL_VIDEO) m_status.fullVideoAd = false;
    m_player.SetCover(&Covers::advertisement, false);
}
