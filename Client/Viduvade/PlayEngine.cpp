/*
 * Takes a launch text from loading through an optional ad to playback, and keeps the clock that
 * tells the position. Play posts Start, which loads the video and arms a timer for Announce; this
 * leads to BeginPlaying directly or after the ad, and from then on a periodic tick reports
 * progress and detects the end. Events run handlers that may stop or replace the play, so m_start
 * numbers the plays and a step carrying an older number gives up. The position is a stored base
 * plus the time since it was stored, so it must be settled through MoveTo before the state, the
 * rate or the loading flag changes.
 */
#include "Client/Viduvade/PlayEngine.h"

#include "Client/Corva/Corva.h"
#include "Client/Dossier/Dossier.h"
#include "Client/Keyway/Control.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Larder/WatchRecord.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Streamhost/VideoView.h"
#include "Client/Viduvade/TestPicture.h"
#include "Client/Viduvade/Videos.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <cmath>

namespace {

constexpr IID kMainEvents = "{B97AAF53-0587-4C85-B98B-C14C2BC35769}"_guid;
constexpr IID kTheaterEvents = "{E5A00938-C4E0-40B9-96E6-65A1D589FD0F}"_guid;
constexpr IID kPlayerEvents = "{35DC65E9-0DC6-4C94-A47E-569D9250B3A5}"_guid;

// A frame every 40 ms repaints 25 times a second; progress is reported twice a second.
constexpr UINT kLoadingMs = 200, kProgressMs = 500, kFrameMs = 40;

ConnectionPoint& MakeEvents(REFIID iid) {
    // Detach leaves the reference count held, so the object outlives the temporary pointer and the
    // returned reference stays valid.
    return *MakeCounted<ConnectionPoint>(iid).Detach();
}

void EndTimer(UINT_PTR& timer) {
    // The id is zeroed before the timer is killed, so ending a timer twice does nothing.
    if (timer) KillTimer(nullptr, std::exchange(timer, 0));
}

bool SkipsOpeningAndClosing() {
    return GetConfigInt(L"Setup", L"skiptype", 1) == 1;
}

}  // namespace

void Standin::SetNextVideo(const std::wstring& launchText) {
    PlayEngine::Main().SetNext(&PlayEngine::Next::otherwise, launchText);
}
void Standin::StallPlay(UINT ms) {
    PlayEngine::Main().Stall(ms);
}
void Standin::FireCtrlEvent(MediaEvent event, std::initializer_list<CComVariant> arguments) {
    PlayEngine::Main().Fire(event, arguments);
}
void Standin::FirePlayerEvent(PlayerEvent event, std::initializer_list<CComVariant> arguments) {
    PlayEngine::Main().Fire(event, arguments);
}

PlayEngine& PlayEngine::Main() {
    static PlayEngine engine(kMainEvents, L"main");
    return engine;
}

PlayEngine& PlayEngine::MovieTheater() {
    static PlayEngine engine(kTheaterEvents, L"theater");
    return engine;
}

PlayEngine& PlayEngine::OfKey(const wchar_t* playerKey) {
    // Any key other than the theater's leads to the main player.
    return CString(playerKey) == MovieTheater().playerKey ? MovieTheater() : Main();
}

PlayEngine::PlayEngine(REFIID mediaEventIid, const wchar_t* key)
    : playerKey(key), m_mediaEvents(MakeEvents(mediaEventIid)), m_playerEvents(MakeEvents(kPlayerEvents)) {
    InitCommands();
}

void PlayEngine::NotifyHub(const wchar_t* name, const std::wstring& value) {
    if (const auto hub = CreateSibling<INotificationHub>()) hub->NotifyObservers(name, value.c_str());
}

bool PlayEngine::Play(const std::wstring& text) {
    if (text.empty()) return false;
    const std::wstring wanted = text;  // a handler of the stop may set another launch text
    // Noted before the stop, since a missing view means failure only if the stop made it vanish.
    const bool hadView = VideoView::Get().Exists();
    // During an ad the state is still Stopped, so the ad needs its own test for its end to be
    // reported.
    if (m_state != State::Stopped || m_inAd) Stop();
    if (hadView && !VideoView::Get().Exists()) return false;  // a handler of the stop has ended the player
    // A play that is still loading has not gone through Stop above; its timer ends here, and the
    // new number below makes its queued Start give up.
    EndTimer(m_waitTimer);
    m_playText = wanted;
    m_startsOver = false;
    m_loading = true;
    // Posted, so Play returns before the first event of the new video.
    Standin::PostTask([this, start = ++m_start] { Start(start); });
    return true;
}

bool PlayEngine::PlayAgain(const std::wstring& text) {
    // Play clears the flag, so it is set afterwards. That is still in time, because Start runs
    // later from the posted task.
    return m_startsOver = Play(text);
}

void PlayEngine::Wait(UINT ms, std::function<void()> then) {
    // Loading, the ad and a stall share this one timer, so a new wait cancels the one before.
    EndTimer(m_waitTimer);
    m_waitTimer = SetTimer(nullptr, 0, ms, [this, then = std::move(then)](UINT_PTR) {
        // The step is copied out because ending the timer may free the callback that holds it. The
        // timer ends before the step runs, as the step may arm the next wait, which would
        // otherwise be killed.
        const auto step = then;
        EndTimer(m_waitTimer);
        step();
    });
}

void PlayEngine::Start(unsigned start) {
    if (start != m_start) return;
    Load();
    if (start != m_start) return;
    VideoView::Get().Show(true);  // for the loading picture
    FollowFanSupport(m_playType == PLAYTYPE_LIVE);
    // Armed before the events, so that a handler which stops the play also ends this wait.
    Wait(Standin::GetAnswer(L"LoadingMs", kLoadingMs), [this, start] { Announce(start); });
    Fire(PlayerEvent::Loading, {true});
    Fire(MediaEvent::DownloadSpeed, {L"512"});
    if (start == m_start && m_playType == PLAYTYPE_LIVE) Fire(MediaEvent::LiveDetail, {m_video.pid.c_str()});
}

void PlayEngine::Load() {
    auto [type, video] = FindLaunchedVideo(m_playText);
    const bool isOther = video.vid != m_video.vid;
    if (isOther) m_previousVid = m_video.vid;
    // A title set from outside survives when the same on-demand video is started again.
    if (isOther || type != PLAYTYPE_VOD) m_title.clear();
    m_playType = type;
    m_video = std::move(video);
    m_announced = false;
    m_offered.clear();
    // No real second is -1, so second 0 counts as new.
    m_lastSecond = -1;

    const int opening = SkipsOpeningAndClosing() ? m_video.info.headDuration : 0;
    const int wanted = m_startsOver ? 0 : TextToInt(ReadLaunchValue(m_playText, {L"start=", L"startpos="}).c_str());
    // With an opening of 60 and a duration of 100, start=90 begins at 90, start=500 at 100, and no
    // start at 60. A play that starts over also skips the opening. The inner max keeps the upper
    // bound from falling below the lower one, which clamp does not allow.
    m_position = std::clamp(wanted > 0 ? wanted : opening, 0, std::max(m_video.duration, 0));
    // The chosen definition is kept if this video has it; otherwise the last in its list is taken.
    if (!std::ranges::count(m_video.definitions, definition))
        definition = m_video.definitions.empty() ? L"" : m_video.definitions.back();
    // Depends on the definition, so it follows the choice above.
    Enhance(enhancement);

    if (!isOther) return;
    if (const auto detailPage = CreateSibling<IPlayerPageDetailInfoMgr>(); detailPage && !m_next.video.empty())
        detailPage->SetNextVideo(playerKey, L"", L"", L"", L"", L"");
    if (m_starGroup != IOnlySeeHimMgr::kNone) SelectStarGroup(IOnlySeeHimMgr::kNone);
}

// Only what the video offers in this definition.
void PlayEngine::Enhance(LONG wanted) {
    // An enhancement that the current definition lacks becomes 0.
    enhancement = std::ranges::count(m_video.enhancedDefinitions, definition) ? wanted : 0;
}

// The order of the reports is what the player's windows rely on.
void PlayEngine::Announce(unsigned start) {
    // A live that is not running gets its commands and the end of loading, but no session, no ad
    // and no playing state.
    if (m_playType == PLAYTYPE_LIVE && !m_video.running) {
        StartCommands();
        if (start == m_start && std::exchange(m_loading, false)) Fire(PlayerEvent::Loading, {false});
        return;
    }
    Fire(MediaEvent::PlaySession, {FormatText(L"play-%d", start).c_str()});
    if (start != m_start) return;
    // Published before the event, so handlers that look the video up find the new one.
    PublishVideo(m_video, m_playType, definition);
    Fire(MediaEvent::VideoInfo, {L""});
    if (start != m_start) return;
    StartCommands();
    business::SetCommonInfo(L"player_language", m_video.languages.c_str());
    if (!m_video.fanBoardId.empty()) Fire(MediaEvent::FanBoardId, {m_video.fanBoardId.c_str()});
    Fire(MediaEvent::FanBoardInfo);
    if (start != m_start) return;

    // No ad seconds, a VIP user or SkipAD=1 in the launch text each suffice to go straight to
    // playing.
    if (m_video.adSeconds <= 0 || Standin::GetUser().vipState > 0 || ReadLaunchValue(m_playText, {L"SkipAD="}) == L"1")
        return BeginPlaying(start);
    Fire(PLAYER_LOADINGAD);
    if (start != m_start) return;
    m_inAd = true;
    VideoView::Get().Show(true);
    Wait(static_cast<UINT>(m_video.adSeconds) * 1000, [this, start] {
        EndAd();
        // A handler of the ad's end may have begun another play.
        if (start == m_start) BeginPlaying(start);
    });
    Fire(MediaEvent::AdBegin, {LONG{ADTYPE_BEFORE_VIDEO}});
}

void PlayEngine::EndAd() {
    // The exchange lets the end be reported once, whether the timer or Stop comes first.
    if (std::exchange(m_inAd, false)) Fire(MediaEvent::AdEnd, {LONG{ADTYPE_BEFORE_VIDEO}});
}

void PlayEngine::BeginPlaying(unsigned start) {
    Fire(PLAYER_LOADINGADOVER);
    if (start != m_start) return;
    // The clock stands still while this is set, so it is cleared before playing begins.
    m_loading = false;
    VideoView::Get().Show(true);  // the player hides it for the details of a live
    Fire(PlayerEvent::Loading, {false});
    Fire(PLAYER_VIDEOREADY);
    business::SetCommonInfo(L"change_language_tip", L"0");
    if (start != m_start) return;
    if (m_playType == PLAYTYPE_VOD) dossier::ShowDetail({.text = m_playText, .cid = m_video.cid, .vid = m_video.vid});
    if (start != m_start) return;

    SetState(State::Playing);
    if (start != m_start) return;
    Fire(MediaEvent::Status, {LONG{PLAYSTATE_PLAYING}});
    if (start != m_start) return;
    AnnounceExtras();
    ReportProgress();
    // A hold requested while the video was loading takes effect now, and its release will resume
    // the play.
    if (start == m_start && m_commands[CommandId::HoldPlayback].checked) Hold();  // since the start
}

void PlayEngine::SetState(State state) {
    // Settles the position under the old state. Without it a pause would fall back to the last
    // stored base, because GetPosition stops adding time once the state is no longer Playing.
    MoveTo(GetPosition());
    m_state = state;
    m_commands[CommandId::PlayPause].checked = state == State::Playing;
    EndTimer(m_progressTimer);
    EndTimer(m_frameTimer);
    if (state == State::Playing) {
        m_progressTimer = SetTimer(nullptr, 0, kProgressMs, [this](UINT_PTR) { OnTick(); });
        m_frameTimer = SetTimer(nullptr, 0, kFrameMs, [](UINT_PTR) { Standin::RepaintVideo(); });
    }
    Fire(state == State::Playing ? PLAYER_PLAYS : state == State::Paused ? PLAYER_PAUSED : PLAYER_STOPPED);
    if (state == State::Stopped) Fire(MediaEvent::Status, {LONG{PLAYSTATE_STOPPED}});
    // Uses the member, since a handler of the events above may have changed the state again.
    SetChecked(CommandId::PlayPause, m_state == State::Playing);
    const bool canSeek = m_state != State::Stopped && m_playType != PLAYTYPE_LIVE;
    if (std::exchange(m_commands[CommandId::ProgressSlider].enabled, canSeek) != canSeek)
        Report(MediaEvent::CommandEnabled, CommandId::ProgressSlider, LONG{canSeek});
}

void PlayEngine::Stop() {
    // Comes first, so that steps already queued or waiting are outdated before any handler runs.
    ++m_start;
    EndTimer(m_waitTimer);
    EndTimer(m_progressTimer);
    FollowFanSupport(false);
    Standin::RepaintVideo();
    // Before the test of the state, because an ad runs while the state is Stopped.
    EndAd();
    if (std::exchange(m_loading, false)) Fire(PlayerEvent::Loading, {false});
    if (m_state == State::Stopped) return;
    SetRate(1);
    m_dragging = false;
    m_dragPosition = -1;
    MoveTo(0);
    SetState(State::Stopped);
}

void PlayEngine::Stall(UINT ms) {
    if (m_state == State::Stopped) return;
    // Must precede the loading flag, after which the time played since the last base would be
    // lost.
    MoveTo(GetPosition());
    Wait(ms, [this] {
        // Restarts the clock from the same place, so the stall is not counted: held at 30 for two
        // seconds, playback goes on from 30, not 32.
        MoveTo(m_position);
        m_loading = false;
        Fire(PlayerEvent::Loading, {false});
        Fire(PLAYER_PLAYSAGAIN);
    });
    if (!std::exchange(m_loading, true)) Fire(PlayerEvent::Loading, {true});
}

void PlayEngine::ForgetWindow() {
    // Runs while the video and its type are still known, as the events of the stop depend on them.
    Stop();
    fullScreen = m_heldPlaying = pictureHidden = false;
    m_commands[CommandId::FullScreen].checked = m_commands[CommandId::HoldPlayback].checked = false;
    WithdrawCommands();
    launchText.clear();
    m_title.clear();
    m_next.video.clear();
    m_next.file.clear();
    m_video = {};
    m_playType = PLAYTYPE_NONE;
    m_extras = {};
    m_starGroup = IOnlySeeHimMgr::kNone;
}

void PlayEngine::Hold() {
    // A player that was already paused is remembered as not playing, so the release leaves it
    // paused.
    m_heldPlaying = m_state == State::Playing;
    if (m_heldPlaying) TogglePause();
}

void PlayEngine::TogglePause() {
    if (m_state == State::Stopped) return;
    const bool pauses = m_state == State::Playing;
    SetState(pauses ? State::Paused : State::Playing);
    if (pauses) ReportProgress();  // the last report is up to half a second old
}

double PlayEngine::GetPosition() const {
    if (m_state != State::Playing || m_loading) return m_position;
    // A base of 10 and 3000 ms at rate 1.5 give 14.5. A live has no end to be capped at.
    const double now = m_position + static_cast<double>(GetTickCount64() - m_since) / 1000 * rate;
    return m_playType == PLAYTYPE_LIVE ? now : std::min<double>(now, m_video.duration);
}

void PlayEngine::MoveTo(double seconds) {
    m_position = seconds;
    m_since = GetTickCount64();
    Standin::RepaintVideo();
}

void PlayEngine::Seek(double seconds) {
    // NaN would pass through the clamp below unchanged and spoil the position.
    if (m_state == State::Stopped || m_playType == PLAYTYPE_LIVE || std::isnan(seconds)) return;
    seconds = std::clamp<double>(seconds, 0, m_video.duration);
    // During a drag the slider and the time text follow, while playback stays put until EndDrag.
    if (m_dragging) {
        m_dragPosition = seconds;
        return ReportPosition(seconds);
    }
    MoveTo(seconds);
    ReportProgress();
}

void PlayEngine::EndDrag() {
    // The flag is cleared first, or Seek would take this for more dragging. A position of -1 means
    // that the drag chose none.
    if (std::exchange(m_dragging, false) && m_dragPosition >= 0) Seek(std::exchange(m_dragPosition, -1));
}

void PlayEngine::ReportPosition(double position) {
    if (m_video.duration <= 0) return;
    // The slider counts in percent: 30 of 120 seconds is 25.
    ReportValue(CommandId::ProgressSlider, SLIDER_POSITION, position * 100 / m_video.duration);
    Report(MediaEvent::CommandText, CommandId::TimeText,
           (FormatPlayTime(position) + L"/" + FormatPlayTime(m_video.duration)).c_str());
}

void PlayEngine::ReportProgress() {
    if (m_state == State::Stopped) return;
    const double position = GetPosition();
    const int second = static_cast<int>(position);
    if (m_playType == PLAYTYPE_VOD) Standin::SetWatchRecord(m_video.cid, {m_video.vid, second});
    Fire(PlayerEvent::Progress, {LONG{2}, position, static_cast<double>(m_video.duration)});
    if (m_video.duration <= 0) return;
    // Shown as ten points ahead of the position and capped at 100; at 30 of 120 seconds that is
    // 35.
    ReportValue(CommandId::ProgressSlider, SLIDER_BUFFERED, std::min(100.0, position * 100 / m_video.duration + 10));
    ReportPosition(position);
    // Two ticks fall into one second, and the exchange lets the work for that second run once.
    if (std::exchange(m_lastSecond, second) != second) OnSecond(second);
}

void PlayEngine::OnTick() {
    if (m_dragging || m_loading) return;
    SkipToStars();
    ReportProgress();
    // With a duration of 1500 and a closing of 90 the end is at 1410 when skipping is on.
    const int end = m_video.duration - (SkipsOpeningAndClosing() ? m_video.info.tailDuration : 0);
    // The state is tested again because a handler of the progress report may have paused or
    // stopped the play.
    if (m_state == State::Playing && m_playType != PLAYTYPE_LIVE && GetPosition() >= end) EndNaturally();
}

void PlayEngine::EndNaturally() {
    if (singleLoop || !m_commands[CommandId::SingleLoop].checked) return MoveTo(0);
    const unsigned start = m_start;
    Fire(MediaEvent::PlayPhase, {LONG{1}});
    NotifyHub(L"OnRightPanelVideoEnd");
    if (start != m_start) return;
    Stop();
    // Stop raises the number by exactly one, so any other value means that a handler has started
    // or stopped a play meanwhile.
    if (start + 1 != m_start) return;  // a handler has started something else
    const std::wstring next = GetNext();
    // A loop asked for in the launch text goes before the next video.
    if (ReadLaunchValue(m_playText, {L"loop="}) == L"1" || ReadLaunchValue(m_playText, {L"cidloop="}) == L"1") {
        PlayAgain(m_playText);
    } else if (!next.empty() && GetConfigInt(L"Setup", L"AutoNext", 1, ConfigStore::Delivered)) {
        NotifyHub(L"AutoNext");
        OpenZelvan((next + L"&active=0").c_str());  // nobody asked for the window or the keyboard
    }
}

void PlayEngine::SetVolume(LONG newVolume) {
    newVolume = std::clamp<LONG>(newVolume, 0, 1000);
    if (std::exchange(volume, newVolume) == newVolume) return;
    ReportValue(CommandId::Volume, 0, volume);
    // The volume is already stored, so the unmute is reported after it. A change to 0 leaves the
    // mute alone.
    if (IsMuted() && newVolume > 0) Execute(CommandId::Mute);  // a change is made to be heard
}

void PlayEngine::SetDefinition(const std::wstring& name, LONG newEnhancement) {
    definition = name;
    // Checks against the definition just set, so the order matters.
    Enhance(newEnhancement);
    // Before that, nothing needs publishing here, because Announce publishes the video with the
    // definition then in force.
    if (m_announced) PublishVideo(m_video, m_playType, definition);
    Standin::RepaintVideo();
    ReportDefinition();
}

void PlayEngine::ReportDefinition() {
    Report(MediaEvent::CommandText, CommandId::Definition, business::GetFormatBtnText(definition.c_str()).GetString());
    Fire(MediaEvent::Enhancement, {definition.c_str(), enhancement != 0});
}

void PlayEngine::SetScaleMode(LONG mode) {
    if (std::exchange(scaleMode, mode) == mode) return;
    Standin::RepaintVideo();
    Fire(PLAYER_SCALECHANGED);
}

void PlayEngine::SetTitle(const std::wstring& title) {
    // The title is stored even before the announcement, and ReportCommands delivers it then. An
    // empty one brings back the video's own.
    if (std::exchange(m_title, title) != title && m_announced)
        Report(MediaEvent::CommandText, CommandId::TitleText, (title.empty() ? m_video.title : title).c_str());
}

void PlayEngine::PlayCamera(const std::wstring& sid, const std::wstring& chid) {
    // Once a live is announced, a camera change swaps the ids and publishes again, without a new
    // play or number.
    if (m_playType != PLAYTYPE_LIVE || !m_announced) return;
    m_video.sid = sid;
    m_video.chid = chid;
    PublishVideo(m_video, m_playType, definition);
    Standin::RepaintVideo();
    Fire(MediaEvent::VideoInfo, {L""});
}
