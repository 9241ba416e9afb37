#include "Client/Viduvade/PlayEngine.h"

#include "Client/Answers.h"
#include "Client/Corva/Corva.h"
#include "Client/Dossier/Dossier.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr IID kMainEvents = "{B97AAF53-0587-4C85-B98B-C14C2BC35769}"_guid;
constexpr IID kTheaterEvents = "{E5A00938-C4E0-40B9-96E6-65A1D589FD0F}"_guid;
constexpr IID kPlayerEvents = "{35DC65E9-0DC6-4C94-A47E-569D9250B3A5}"_guid;

constexpr UINT kLoadingMs = 200, kProgressMs = 500;

enum : uint8_t { E = 1, V = 2, EV = 3 };  // enabled, visible

// What a new video makes of each command: on demand, live, a local file. The fan-community switch comes first, because
// it hides the same button that the danmu switch shows.
struct StartRow {
    CommandId command;
    uint8_t onDemand, live, local;
};
// clang-format off
constexpr StartRow kStartRows[] = {
    {CommandId::FanDanmuSwitch, 0, 0, 0},
    {CommandId::ProgressSlider, E, 0, E},     {CommandId::TitleText, V, V, V},
    {CommandId::Favourite, EV, 0, 0},         {CommandId::MultiCamera, 0, 0, 0},
    {CommandId::DanmuSwitch, EV, EV, 0},      {CommandId::Settings, EV, EV, EV},
    {CommandId::Episodes, EV, 0, 0},          {CommandId::Coupon, 0, 0, 0},
    {CommandId::SpeedMenu, E, 0, E},          {CommandId::OnlySeeHim, 0, 0, 0},
    {CommandId::QuoteEditor, EV, 0, 0},       {CommandId::Chasing, EV, 0, 0},
    {CommandId::SingleLoop, EV, 0, EV},       {CommandId::PlayPause, EV, EV, EV},
    {CommandId::Stop, E, E, E},               {CommandId::Next, EV, 0, EV},
    {CommandId::Mute, E, E, E},               {CommandId::Download, EV, 0, 0},
    {CommandId::Share, V, V, 0},              {CommandId::More, V, V, 0},
    {CommandId::PhoneWatch, V, 0, 0},         {CommandId::Definition, EV, EV, 0},
    {CommandId::Gift, 0, 0, 0},               {CommandId::GiftEffect, 0, 0, 0},
    {CommandId::Refresh, 0, 0, 0},            {CommandId::FullScreen, EV, EV, EV},
    {CommandId::LeaveFullScreen, EV, EV, EV},
};

constexpr struct { CommandId command; float rate; } kSpeeds[] = {
    {CommandId::Speed050, 0.5f},  {CommandId::Speed075, 0.75f}, {CommandId::Speed100, 1.0f},  {CommandId::Speed125, 1.25f},
    {CommandId::Speed150, 1.5f},  {CommandId::Speed175, 1.75f}, {CommandId::Speed200, 2.0f},  {CommandId::Speed225, 2.25f},
    {CommandId::Speed250, 2.5f},  {CommandId::Speed300, 3.0f},
};
// clang-format on

// Commands that the player's window carries out, as frame commands.
constexpr UINT kFrameToggleTopmost = 116, kFrameEnterMiniMode = 435, kFrameLeaveMiniMode = 436;

std::vector<Standin::VideoRecord>& KnownVideos() {
    static std::vector<Standin::VideoRecord> videos;
    return videos;
}

std::wstring& NextVideo() {
    static std::wstring text;
    return text;
}

std::wstring ValueOf(const std::wstring& text, std::initializer_list<const wchar_t*> keys) {
    CString value;
    for (const wchar_t* key : keys)
        if (base::GetKeyValue(text.c_str(), key, value, L'&') && !value.IsEmpty()) break;
    return value.Str();
}

std::wstring FormatSeconds(double seconds) {
    const int whole = static_cast<int>(seconds);
    return FormatText(L"%02d:%02d:%02d", whole / 3600, whole / 60 % 60, whole % 60);
}

bool IsLoggedIn() {
    int state = ILogin::kLoggedOut;
    if (const auto login = CreateSibling<ILogin>()) login->GetLoginState(&state);
    return state == ILogin::kLoggedIn;
}

ConnectionPoint& MakeEvents(REFIID iid) {
    return *MakeCounted<ConnectionPoint>(iid).Detach();
}

}  // namespace

void Standin::AddVideo(VideoRecord video) {
    KnownVideos().push_back(std::move(video));
}
void Standin::SetNextVideo(const std::wstring& launchText) {
    NextVideo() = launchText;
}
void Standin::FireCtrlEvent(DISPID event, std::initializer_list<CComVariant> arguments) {
    PlayEngine::Main().FireMedia(event, arguments);
}
void Standin::FirePlayerEvent(DISPID event, std::initializer_list<CComVariant> arguments) {
    PlayEngine::Main().FirePlayer(event, arguments);
}

PlayEngine& PlayEngine::Main() {
    static PlayEngine engine(kMainEvents, L"main");
    return engine;
}

PlayEngine& PlayEngine::MovieTheater() {
    static PlayEngine engine(kTheaterEvents, L"theater");
    return engine;
}

PlayEngine::PlayEngine(REFIID mediaEventIid, const wchar_t* key)
    : playerKey(key), m_mediaEvents(MakeEvents(mediaEventIid)), m_playerEvents(MakeEvents(kPlayerEvents)) {
    for (const StartRow& row : kStartRows) m_commands[row.command];
    for (const CommandId command :
         {CommandId::Minimize, CommandId::Maximize, CommandId::Restore, CommandId::ClosePlayer, CommandId::EnterMiniMode,
          CommandId::LeaveMiniMode, CommandId::SetTopmost, CommandId::CancelTopmost, CommandId::TopmostState})
        m_commands[command].enabled = true;
    m_commands[CommandId::DanmuSwitch].checked = true;
    m_commands[CommandId::SingleLoop].checked = true;  // no loop
}

bool PlayEngine::Play(const std::wstring& text) {
    if (text.empty()) return false;
    if (m_state != State::Stopped) Stop();
    m_playText = text;
    Standin::PostTask([this, start = ++m_start] { Start(start); });
    return true;
}

void PlayEngine::Load(const std::wstring& text) {
    const std::wstring pid = ValueOf(text, {L"pid="}), vid = ValueOf(text, {L"vid=", L"videoid="}),
                       cid = ValueOf(text, {L"cid=", L"kloopid="});
    std::wstring file = ValueOf(text, {L"localvideo=", L"localfile="});
    if (ValueOf(text, {L"pathencoded="}) == L"1") file = base::UrlDecode(file.c_str()).Str();

    m_playType = !file.empty() ? PLAYTYPE_LOCAL : !pid.empty() ? PLAYTYPE_LIVE : PLAYTYPE_VOD;
    const std::wstring& id = m_playType == PLAYTYPE_LOCAL ? file : m_playType == PLAYTYPE_LIVE ? pid : !vid.empty() ? vid : cid;
    const auto known = std::find_if(KnownVideos().begin(), KnownVideos().end(), [&](const Standin::VideoRecord& video) {
        return id == (m_playType == PLAYTYPE_LIVE                 ? video.pid
                      : m_playType == PLAYTYPE_VOD && vid.empty() ? video.cid
                                                                  : video.vid);
    });
    if (known != KnownVideos().end()) {
        m_video = *known;
    } else {
        m_video = {.vid = m_playType == PLAYTYPE_VOD && vid.empty() ? cid + L"1" : vid, .cid = cid, .pid = pid};
        m_video.title = m_playType == PLAYTYPE_LIVE ? pid : m_video.vid;
    }
    if (m_playType == PLAYTYPE_LOCAL) {
        m_video.title = file.substr(file.find_last_of(L"\\/") + 1);
        m_video.vid = m_video.cid = L"";
    }
    if (m_playType == PLAYTYPE_LIVE) m_video.duration = 0;
    m_position = std::clamp(TextToInt(ValueOf(text, {L"start=", L"startpos="}).c_str()), 0, m_video.duration);
    if (std::find(m_video.definitions.begin(), m_video.definitions.end(), definition) == m_video.definitions.end())
        definition = m_video.definitions.empty() ? L"" : m_video.definitions.back();
}

void PlayEngine::Start(unsigned start) {
    if (start != m_start) return;
    m_loading = true;
    FirePlayer(9, {true});
    FireMedia(47, {L"512"});
    if (const std::wstring pid = ValueOf(m_playText, {L"pid="}); !pid.empty()) FireMedia(14, {pid.c_str()});
    SetTimer(nullptr, 0, kLoadingMs, [this, start](UINT_PTR timer) {
        KillTimer(nullptr, timer);
        if (start != m_start) return;
        Load(m_playText);
        if (m_playType == PLAYTYPE_LIVE && !m_video.running) {
            m_loading = false;
            FirePlayer(9, {false});
            return;
        }
        StartPlaying();
    });
}

// The order of the reports is what the player's windows rely on.
void PlayEngine::StartPlaying() {
    const unsigned start = m_start;
    const auto overtaken = [&] { return start != m_start; };
    m_hasVideo = true;
    FireMedia(13, {FormatText(L"play-%d", start).c_str()});

    CurrentVideo current{.cid = m_video.cid,
                         .vid = m_video.vid,
                         .pid = m_video.pid,
                         .title = m_video.title,
                         .playType = m_playType,
                         .kind = m_playType};
    for (size_t i = 0; i < m_video.definitions.size(); ++i)
        current.definitions.push_back(
            {.name = m_video.definitions[i], .id = static_cast<int>(i) + 1, .current = m_video.definitions[i] == definition});
    SetCurrentVideo(PlayerStack::Old, current);
    FireMedia(15, {L""});
    ReportCommands();
    FireMedia(40);
    FirePlayer(2, {static_cast<LONG>(PLAYER_LOADINGADOVER), CComVariant()});
    if (overtaken()) return;

    m_loading = false;
    FirePlayer(9, {false});
    FirePlayer(2, {static_cast<LONG>(PLAYER_VIDEOREADY), CComVariant()});
    business::SetCommonInfo(L"change_language_tip", L"0");
    if (m_playType == PLAYTYPE_VOD) dossier::ShowDetail({.text = m_playText, .cid = m_video.cid, .vid = m_video.vid});
    if (overtaken()) return;

    SetState(State::Playing);
    FireMedia(17, {LONG{1}});
    if (!m_timer) m_timer = SetTimer(nullptr, 0, kProgressMs, [this](UINT_PTR) { OnTick(); });
    ReportProgress();
}

void PlayEngine::SetState(State state) {
    m_position = GetPosition();
    m_since = GetTickCount64();
    m_state = state;
    m_commands[CommandId::PlayPause].checked = state == State::Playing;
    const LONG messages[] = {PLAYER_STOPPED, PLAYER_PLAYS, PLAYER_PAUSED};
    FirePlayer(2, {messages[static_cast<int>(state)], CComVariant()});
    if (state == State::Stopped) FireMedia(17, {LONG{0}});
    SetChecked(CommandId::PlayPause, state == State::Playing);
}

void PlayEngine::Stop() {
    ++m_start;
    if (std::exchange(m_loading, false)) FirePlayer(9, {false});
    if (m_state == State::Stopped) return;
    KillTimer(nullptr, std::exchange(m_timer, 0));
    rate = 1;
    m_dragging = false;
    SetState(State::Stopped);
    m_position = 0;
}

void PlayEngine::TogglePause() {
    if (m_state == State::Stopped) return;
    SetState(m_state == State::Playing ? State::Paused : State::Playing);
}

double PlayEngine::GetPosition() const {
    if (m_state != State::Playing) return m_position;
    const double now = m_position + static_cast<double>(GetTickCount64() - m_since) / 1000 * rate;
    return m_playType == PLAYTYPE_LIVE ? now : std::min<double>(now, m_video.duration);
}

void PlayEngine::Seek(double seconds) {
    if (m_state == State::Stopped || m_playType == PLAYTYPE_LIVE) return;
    seconds = std::clamp<double>(seconds, 0, m_video.duration);
    if (m_dragging) {
        m_dragPosition = seconds;
        ReportPosition(seconds);
        return;
    }
    m_position = seconds;
    m_since = GetTickCount64();
    ReportProgress();
}

void PlayEngine::EndDrag() {
    if (!std::exchange(m_dragging, false)) return;
    if (m_dragPosition >= 0) Seek(std::exchange(m_dragPosition, -1));
}

void PlayEngine::ReportPosition(double position) {
    if (m_video.duration <= 0) return;
    FireMedia(4, {static_cast<ULONG>(CommandId::ProgressSlider), static_cast<LONG>(SLIDER_POSITION),
                  position * 100 / m_video.duration});
    FireMedia(
        3, {static_cast<ULONG>(CommandId::TimeText), (FormatSeconds(position) + L"/" + FormatSeconds(m_video.duration)).c_str()});
}

void PlayEngine::ReportProgress() {
    const double position = GetPosition();
    FirePlayer(1, {LONG{2}, position, static_cast<double>(m_video.duration)});
    if (m_video.duration <= 0) return;
    const double buffered = std::min(100.0, position * 100 / m_video.duration + 10);
    FireMedia(4, {static_cast<ULONG>(CommandId::ProgressSlider), static_cast<LONG>(SLIDER_BUFFERED), buffered});
    ReportPosition(position);
}

void PlayEngine::OnTick() {
    if (m_state != State::Playing || m_dragging) return;
    ReportProgress();
    if (m_state == State::Playing && m_playType != PLAYTYPE_LIVE && GetPosition() >= m_video.duration) EndNaturally();
}

void PlayEngine::EndNaturally() {
    if (singleLoop || !m_commands[CommandId::SingleLoop].checked) {
        m_position = 0;
        m_since = GetTickCount64();
        return;
    }
    const bool again = ValueOf(m_playText, {L"loop=", L"cidloop="}) == L"1";
    FireMedia(23, {LONG{1}});
    if (const auto hub = CreateSibling<INotificationHub>()) hub->NotifyObservers(L"OnRightPanelVideoEnd", L"");
    Stop();
    if (again) Play(m_playText);
}

void PlayEngine::SetVolume(LONG newVolume) {
    newVolume = std::clamp<LONG>(newVolume, 0, 1000);
    if (std::exchange(volume, newVolume) == newVolume) return;
    FireMedia(4, {static_cast<ULONG>(CommandId::Volume), LONG{0}, static_cast<double>(volume)});
}

void PlayEngine::SetDefinition(const std::wstring& name, LONG newEnhancement) {
    definition = name;
    enhancement = newEnhancement;
    FireMedia(3, {static_cast<ULONG>(CommandId::Definition), business::GetFormatBtnText(name.c_str()).GetString()});
    FireMedia(45, {name.c_str(), newEnhancement != 0});
}

void PlayEngine::SetFullScreen(bool on) {
    if (std::exchange(fullScreen, on) == on) return;
    FirePlayer(2, {static_cast<LONG>(PLAYER_FULLSCREEN), on});
    FireMedia(8, {static_cast<LONG>(on)});
    SetChecked(CommandId::FullScreen, on);
}

void PlayEngine::SetRate(float newRate) {
    if (m_state == State::Playing) {
        m_position = GetPosition();
        m_since = GetTickCount64();
    }
    if (std::exchange(rate, newRate) == newRate) return;
    FireMedia(49, {newRate});
    FirePlayer(13, {newRate});
}

void PlayEngine::SetChecked(CommandId command, bool checked) {
    m_commands[command].checked = checked;
    FireMedia(2, {static_cast<ULONG>(command), static_cast<LONG>(checked)});
}

CommandState* PlayEngine::FindCommand(CommandId command) {
    const auto found = m_commands.find(command);
    return found == m_commands.end() ? nullptr : &found->second;
}

void PlayEngine::Offer(CommandId command, bool on) {
    CommandState& state = m_commands[command];
    if (std::exchange(state.enabled, on) != on) FireMedia(1, {static_cast<ULONG>(command), static_cast<LONG>(on)});
    if (std::exchange(state.visible, on) != on) FireMedia(5, {static_cast<ULONG>(command), static_cast<LONG>(on)});
}

void PlayEngine::PlayCamera(const std::wstring& sid, const std::wstring& chid) {
    if (GetPlayType() != PLAYTYPE_LIVE) return;
    m_video.sid = sid;
    m_video.chid = chid;
    Standin::SetAnswer(L"PlayingChid", chid);
    FireMedia(15, {L""});
}

void PlayEngine::SelectStarGroup(unsigned index) {
    FireMedia(35, {static_cast<ULONG>(index)});
}

bool PlayEngine::HasEpisodes(const std::wstring& cid) const {
    return m_hasVideo && !cid.empty() && cid == m_video.cid &&
           std::ranges::count(KnownVideos(), cid, &Standin::VideoRecord::cid) > 1;
}

void PlayEngine::ReportCommands() {
    if (!m_hasVideo) return;
    const uint8_t StartRow::*kind = m_playType == PLAYTYPE_LIVE    ? &StartRow::live
                                    : m_playType == PLAYTYPE_LOCAL ? &StartRow::local
                                                                   : &StartRow::onDemand;
    for (const StartRow& row : kStartRows) {
        m_commands[row.command].enabled = row.*kind & E;
        m_commands[row.command].visible = row.*kind & V;
    }
    for (const StartRow& row : kStartRows) {
        const CommandState state = m_commands[row.command];
        const auto command = static_cast<ULONG>(row.command);
        FireMedia(1, {command, static_cast<LONG>(state.enabled)});
        FireMedia(5, {command, static_cast<LONG>(state.visible)});
        FireMedia(2, {command, static_cast<LONG>(state.checked)});
    }
    FireMedia(3, {static_cast<ULONG>(CommandId::TitleText), m_video.title.c_str()});
    FireMedia(3, {static_cast<ULONG>(CommandId::Episodes), L"选集"});
    FireMedia(3, {static_cast<ULONG>(CommandId::Definition), business::GetFormatBtnText(definition.c_str()).GetString()});
    const auto slider = static_cast<ULONG>(CommandId::ProgressSlider);
    FireMedia(4, {slider, static_cast<LONG>(m_playType == PLAYTYPE_LIVE ? SLIDER_SHOWS_CLOCK : SLIDER_SHOWS_POSITION), 0.0});
    FireMedia(4, {slider, static_cast<LONG>(SLIDER_DURATION), static_cast<double>(m_video.duration)});
    FireMedia(4, {static_cast<ULONG>(CommandId::Volume), LONG{0}, static_cast<double>(volume)});
}

LONG PlayEngine::ExecuteWindowCommand(CommandId command) {
    const HWND window = business::GetZelvanPlayerDlgHwnd();
    if (!IsWindow(window)) return 1;
    const auto frameCommand = [&](UINT id) {
        if (const CComPtr<IYWWnd> frame = Util::YW::WindowFromHandle(window)) {
            tagBaseArg message{.id = YWM_COMMAND, .arg = {static_cast<INT_PTR>(id)}};
            Util::YW::DispatchFrameMsg(frame, &message);
        }
        return 0;
    };
    const bool isTopmost = GetWindowLongW(window, GWL_EXSTYLE) & WS_EX_TOPMOST;
    switch (command) {
        case CommandId::Minimize: SendMessageW(window, WM_SYSCOMMAND, SC_MINIMIZE, 0); return 0;
        case CommandId::Maximize: SendMessageW(window, WM_SYSCOMMAND, SC_MAXIMIZE, 0); return 0;
        case CommandId::Restore: SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0); return 0;
        case CommandId::ClosePlayer:
            if (IsWindowVisible(window)) PostMessageW(window, WM_CLOSE, 0, 0);
            return 0;
        case CommandId::EnterMiniMode: return frameCommand(kFrameEnterMiniMode);
        case CommandId::LeaveMiniMode: return frameCommand(kFrameLeaveMiniMode);
        case CommandId::SetTopmost: return isTopmost ? 0 : frameCommand(kFrameToggleTopmost);
        case CommandId::CancelTopmost: return isTopmost ? frameCommand(kFrameToggleTopmost) : 0;
        default: return 1;
    }
}

LONG PlayEngine::Execute(CommandId command) {
    LONG value = 0;
    const auto toggle = [&] {
        SetChecked(command, !m_commands[command].checked);
        return m_commands[command].checked;
    };
    const auto speed =
        std::find_if(std::begin(kSpeeds), std::end(kSpeeds), [&](const auto& row) { return row.command == command; });
    if (speed != std::end(kSpeeds)) {
        SetRate(speed->rate);
    } else {
        switch (command) {
            case CommandId::PlayPause:
                if (m_state == State::Stopped) {
                    if (!Play(launchText)) return 1;
                } else {
                    TogglePause();
                }
                value = m_state == State::Playing;
                break;
            case CommandId::Stop: Stop(); break;
            case CommandId::Next:
                if (NextVideo().empty()) return 1;
                OpenZelvan(NextVideo().c_str());
                break;
            case CommandId::Refresh:
                if (!Play(launchText)) return 1;
                break;
            case CommandId::FullScreen: SetFullScreen(!fullScreen); break;
            case CommandId::LeaveFullScreen: SetFullScreen(false); break;
            case CommandId::HoldPlayback:
                // The second call plays on only what the first one paused.
                if (toggle()) {
                    m_heldPlaying = m_state == State::Playing;
                    if (m_heldPlaying) TogglePause();
                } else if (std::exchange(m_heldPlaying, false) && m_state == State::Paused) {
                    TogglePause();
                }
                break;
            case CommandId::SingleLoop:
                value = toggle();
                Standin::SetAnswer(L"Player/LoopMode", value == 0);
                break;
            case CommandId::Favourite:
            case CommandId::Chasing:
                if (!IsLoggedIn()) return 1;
                value = toggle();
                break;
            case CommandId::DanmuSwitch:
            case CommandId::FanDanmuSwitch:
            case CommandId::Mute: value = toggle(); break;
            case CommandId::Download:
            case CommandId::QuoteEditorOpened:
            case CommandId::QuoteEditorClosed: break;
            default:
                if (ExecuteWindowCommand(command) != 0) return 1;
        }
    }
    FireMedia(22, {static_cast<ULONG>(command), value, CComVariant()});
    return 0;
}
