// The commands of the media control: their states, and what they do.
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/VideoView.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/TestPicture.h"
#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

// The values are bits, so EV is both at once, and StartCommands tests them one by one. A row with
// E alone gives a command that can be run but has no button on show.
enum : uint8_t { E = 1, V = 2, EV = 3 };  // enabled, visible

// What a new video makes of each command: on demand, live, a local file, and a live that does not run. The fan-community
// switch comes first, because it hides the same button that the danmu switch shows. The slider waits for the play.
struct StartRow {
    CommandId command;
    // A row with three numbers leaves offAir at 0, which takes the command away from a live that
    // does not run.
    uint8_t onDemand, live, local, offAir = 0;
};
// clang-format off
constexpr StartRow kStartRows[] = {
    {CommandId::FanDanmuSwitch, 0, 0, 0},
    {CommandId::ProgressSlider, 0, 0, 0},     {CommandId::TitleText, V, V, V, V},
    {CommandId::Favourite, EV, 0, 0},         {CommandId::MultiCamera, 0, 0, 0},
    {CommandId::DanmuSwitch, EV, EV, 0},      {CommandId::Settings, EV, EV, EV},
    {CommandId::Episodes, EV, 0, 0},          {CommandId::Coupon, 0, 0, 0},
    {CommandId::SpeedMenu, E, 0, E},          {CommandId::OnlySeeHim, 0, 0, 0},
    {CommandId::QuoteEditor, EV, 0, 0},       {CommandId::Chasing, EV, 0, 0},
    {CommandId::SingleLoop, EV, 0, EV},       {CommandId::PlayPause, EV, EV, EV, V},
    {CommandId::Stop, E, E, E},               {CommandId::Next, EV, 0, EV},
    {CommandId::Mute, E, E, E, E},            {CommandId::Download, EV, 0, 0},
    {CommandId::Share, V, V, 0},              {CommandId::More, V, V, 0},
    {CommandId::PhoneWatch, V, 0, 0},         {CommandId::Definition, EV, EV, 0},
    {CommandId::Gift, 0, 0, 0},               {CommandId::GiftEffect, 0, 0, 0},
    {CommandId::Refresh, 0, 0, 0},            {CommandId::FullScreen, EV, EV, EV, EV},
    {CommandId::LeaveFullScreen, EV, EV, EV, EV},
};

// Run looks in this map before its switch, so a new speed needs a row here and no case there.
const std::map<CommandId, float> kSpeeds{
    {CommandId::Speed050, 0.5f},  {CommandId::Speed075, 0.75f}, {CommandId::Speed100, 1.0f},  {CommandId::Speed125, 1.25f},
    {CommandId::Speed150, 1.5f},  {CommandId::Speed175, 1.75f}, {CommandId::Speed200, 2.0f},  {CommandId::Speed225, 2.25f},
    {CommandId::Speed250, 2.5f},  {CommandId::Speed300, 3.0f},
};

// The text is what Run stores and what GetLongPressSpeed compares letter by letter, so a changed
// spelling here orphans the choices already stored.
const std::map<CommandId, const wchar_t*> kLongPressSpeeds{
    {CommandId::LongPress125, L"1.25"}, {CommandId::LongPress150, L"1.5"}, {CommandId::LongPress200, L"2.0"},
    {CommandId::LongPress225, L"2.25"}, {CommandId::LongPress300, L"3.0"},
};
// clang-format on

bool IsLoggedIn() {
    // Without a login component the state stays as set here, and the user counts as logged out.
    int state = ILogin::kLoggedOut;
    if (const auto login = CreateSibling<ILogin>()) login->GetLoginState(&state);
    return state == ILogin::kLoggedIn;
}

bool IsPlayerTopmost() {
    return GetWindowLongW(business::GetZelvanPlayerDlgHwnd(), GWL_EXSTYLE) & WS_EX_TOPMOST;
}

bool RunWindowCommand(CommandId command) {
    const HWND window = business::GetZelvanPlayerDlgHwnd();
    // False makes Execute return 1 and report no executed command.
    if (!IsWindow(window)) return false;
    switch (command) {
        case CommandId::Minimize: SendMessageW(window, WM_SYSCOMMAND, SC_MINIMIZE, 0); break;
        case CommandId::Maximize: SendMessageW(window, WM_SYSCOMMAND, SC_MAXIMIZE, 0); break;
        case CommandId::Restore: SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0); break;
        case CommandId::ClosePlayer:
            // The close is posted, not sent, so the window handles it after this command has
            // returned and Execute has reported it. A hidden window is left alone, yet the command
            // still counts as done.
            if (IsWindowVisible(window)) PostMessageW(window, WM_CLOSE, 0, 0);
            break;
        case CommandId::EnterMiniMode: SendFrameCommand(FrameCommand::EnterMiniMode); break;
        case CommandId::LeaveMiniMode: SendFrameCommand(FrameCommand::LeaveMiniMode); break;
        case CommandId::SetTopmost:
        case CommandId::CancelTopmost:
            // The frame knows just a toggle, so it is sent when the present state is the opposite
            // of the wanted one. SetTopmost on a window already on top compares true with false
            // and sends nothing.
            if (IsPlayerTopmost() == (command == CommandId::CancelTopmost)) SendFrameCommand(FrameCommand::ToggleTopmost);
            break;
        default: return false;
    }
    return true;
}

}  // namespace

void SendFrameCommand(FrameCommand command, INT_PTR value) {
    // The second argument carries the value, such as the new mark of a favourite. If no framework
    // window belongs to the handle, the message is dropped silently.
    tagBaseArg message{.id = YWM_COMMAND, .arg = {static_cast<INT_PTR>(command), value}};
    if (const auto window = Util::YW::WindowFromHandle(business::GetZelvanPlayerDlgHwnd()))
        Util::YW::DispatchFrameMsg(window, &message);
}

void PlayEngine::InitCommands() {
    // Indexing creates the entry with its default state. FindCommand answers nothing for a command
    // that has no entry, so this decides what can be asked for before the first video.
    for (const StartRow& row : kStartRows) m_commands[row.command];
    for (const CommandId command :
         {CommandId::Minimize, CommandId::Maximize, CommandId::Restore, CommandId::ClosePlayer, CommandId::EnterMiniMode,
          CommandId::LeaveMiniMode, CommandId::SetTopmost, CommandId::CancelTopmost, CommandId::TopmostState})
        m_commands[command].enabled = true;
    // StartCommands leaves this check mark alone, so what the user chose for the danmu lasts from
    // one video to the next.
    m_commands[CommandId::DanmuSwitch].checked = true;
    // Checked means that LoopMode is not 1. EndNaturally repeats the video when the command is
    // unchecked.
    m_commands[CommandId::SingleLoop].checked = GetConfigInt(L"Player", L"LoopMode", 0) != 1;
}

void PlayEngine::StartCommands() {
    // Offers must be in the set before the rows are walked, because an offer turns on both enabled
    // and visible whatever the row says. Load empties the set for each play.
    if (!m_video.fanBoardId.empty()) m_offered.insert(CommandId::Coupon);
    if (!m_video.starGroups.empty()) m_offered.insert(CommandId::OnlySeeHim);
    for (const StartRow& row : kStartRows) {
        // The order of the tests matters: a type that is neither local nor live takes the
        // on-demand column, and only a live asks whether it is running.
        const uint8_t usual = m_playType == PLAYTYPE_LOCAL  ? row.local
                              : m_playType != PLAYTYPE_LIVE ? row.onDemand
                              : m_video.running             ? row.live
                                                            : row.offAir;
        // The bit test binds tighter than the or. A row of V (2) gives 2 & E = 0, so the command
        // is visible but disabled unless it was offered.
        m_commands[row.command].enabled = usual & E || m_offered.contains(row.command);
        m_commands[row.command].visible = usual & V || m_offered.contains(row.command);
    }
    // This can take the button away but not grant it: in a live the row has already disabled Next,
    // and a known next video does not change that.
    m_commands[CommandId::Next].enabled &= HasNext();
    for (const CommandId command : {CommandId::Favourite, CommandId::Chasing})
        m_commands[command].checked = m_marks.contains(GetMarkName(command));
    m_commands[CommandId::SingleLoop].checked = GetConfigInt(L"Player", L"LoopMode", 0) != 1;
    // Must come before the report, which returns at once while nothing is announced.
    m_announced = true;
    ReportCommands();
}

void PlayEngine::WithdrawCommands() {
    // The check marks stay, and no events are fired for the withdrawal.
    for (const StartRow& row : kStartRows) m_commands[row.command].enabled = m_commands[row.command].visible = false;
    m_announced = false;
}

void PlayEngine::ReportCommands() {
    // Between Load and StartCommands the states still belong to the previous video, so they are
    // held back.
    if (!m_announced) return;
    for (const StartRow& row : kStartRows) {
        const CommandState& state = m_commands[row.command];
        Report(MediaEvent::CommandEnabled, row.command, LONG{state.enabled});
        Report(MediaEvent::CommandVisible, row.command, LONG{state.visible});
        Report(MediaEvent::CommandChecked, row.command, LONG{state.checked});
    }
    // A title set from outside wins over the video's own.
    Report(MediaEvent::CommandText, CommandId::TitleText, (m_title.empty() ? m_video.title : m_title).c_str());
    Report(MediaEvent::CommandText, CommandId::Episodes, L"选集");
    ReportDefinition();
    ReportValue(CommandId::ProgressSlider, m_playType == PLAYTYPE_LIVE ? SLIDER_SHOWS_CLOCK : SLIDER_SHOWS_POSITION, 0);
    ReportValue(CommandId::ProgressSlider, SLIDER_DURATION, m_video.duration);
    ReportValue(CommandId::Volume, 0, volume);
}

void PlayEngine::ReportValue(CommandId command, LONG code, double value) {
    Fire(MediaEvent::CommandValue, {static_cast<ULONG>(command), code, value});
}

std::optional<CommandState> PlayEngine::FindCommand(CommandId command) const {
    const auto found = m_commands.find(command);
    if (found == m_commands.end()) return std::nullopt;
    // The window itself is asked for the topmost state, since the stored entry is not kept up to
    // date. The entry must still exist, or the search above ends the call.
    return command == CommandId::TopmostState ? CommandState{.enabled = true, .checked = IsPlayerTopmost()} : found->second;
}

void PlayEngine::Offer(CommandId command, bool on) {
    // The set remembers the offer, so a later StartCommands for the same play does not fall back
    // to the row.
    if (on)
        m_offered.insert(command);
    else
        m_offered.erase(command);
    CommandState& state = m_commands[command];
    // The new state is built from the old check mark before the exchange overwrites it. The old
    // state then tells which of the two reports are due.
    const CommandState before = std::exchange(state, {.enabled = on, .checked = state.checked, .visible = on});
    if (before.enabled != on) Report(MediaEvent::CommandEnabled, command, LONG{on});
    if (before.visible != on) Report(MediaEvent::CommandVisible, command, LONG{on});
}

// The button rests where nothing follows.
void PlayEngine::SetNext(std::wstring Next::* source, const std::wstring& text) {
    // The pointer to member picks which source of a next video is replaced; the others stay, so
    // the button may remain enabled after one is emptied.
    m_next.*source = text;
    const bool enabled = HasNext();
    // While the button is hidden the exchange is not even reached, which keeps Next disabled in a
    // live. StartCommands works it out again when the next video starts.
    if (m_commands[CommandId::Next].visible && std::exchange(m_commands[CommandId::Next].enabled, enabled) != enabled)
        Report(MediaEvent::CommandEnabled, CommandId::Next, LONG{enabled});
}

void PlayEngine::SetChecked(CommandId command, bool checked) {
    m_commands[command].checked = checked;
    // Reported even without a change, so handlers must bear repeated values.
    Report(MediaEvent::CommandChecked, command, LONG{checked});
}

void PlayEngine::AnnounceDanmuSwitch(CommandId command) {
    NotifyHub(L"NewDanmuSwithOpen", m_commands[command].checked ? L"1" : L"0");
}

bool PlayEngine::Toggle(CommandId command) {
    const bool checked = !m_commands[command].checked;
    SetChecked(command, checked);
    return checked;
}

// A video is a favourite; a series is followed.
std::wstring PlayEngine::GetMarkName(CommandId command) const {
    // The prefixes keep the two kinds apart in the one set of marks, even if a video and a series
    // had the same number.
    return command == CommandId::Favourite ? L"vid=" + m_video.vid : L"cid=" + m_video.cid;
}

void PlayEngine::SetRate(float newRate) {
    // Settles the time played so far at the old rate. From position 10, four seconds at rate 1
    // make 14; without this line a change to rate 2 would count them double and jump to 18.
    MoveTo(GetPosition());
    if (std::exchange(rate, newRate) == newRate) return;
    Fire(MediaEvent::Speed, {newRate});
    Fire(PlayerEvent::Rate, {newRate});
}

float PlayEngine::GetLongPressSpeed() const {
    const CString chosen = GetConfigString(L"HotKeyPlaySpeed", L"user_hotkeyplayspeed" + GetUserGuid(), L"");
    const bool isOffered = std::ranges::any_of(kLongPressSpeeds, [&](const auto& row) { return chosen == row.second; });
    // Zero means that no long-press speed applies. The match is by text: a stored "2.0" gives 2,
    // while "2" is not in the map and gives 0.
    return isOffered && m_state == State::Playing && m_playType != PLAYTYPE_LIVE ? static_cast<float>(TextToDouble(chosen)) : 0;
}

void PlayEngine::SetFullScreen(bool on) {
    if (std::exchange(fullScreen, on) == on) return;
    // Set before the events, so a handler that asks for the command already sees the new state.
    m_commands[CommandId::FullScreen].checked = on;
    Fire(PLAYER_FULLSCREEN, on);
    // From here on the member is read, not the argument, because a handler of the event above may
    // have switched again.
    Fire(MediaEvent::ViewState, {LONG{fullScreen}});
    SetChecked(CommandId::FullScreen, fullScreen);
}

// Returns 0 when the command was carried out and 1 when it was not.
LONG PlayEngine::Execute(CommandId command) {
    if (!Run(command)) return 1;
    // Read after Run, so the event carries the state the command has left behind. Commands without
    // an entry, such as the speeds, are reported as unchecked.
    const LONG checked = FindCommand(command).value_or(CommandState()).checked;
    Fire(MediaEvent::CommandExecuted, {static_cast<ULONG>(command), checked, CComVariant()});
    return 0;
}

bool PlayEngine::Run(CommandId command) {
    if (kSpeeds.contains(command)) {
        SetRate(kSpeeds.at(command));
        return true;
    }
    if (kLongPressSpeeds.contains(command)) {
        WriteConfigString(L"HotKeyPlaySpeed", L"user_hotkeyplayspeed" + GetUserGuid(), kLongPressSpeeds.at(command));
        return true;
    }
    switch (command) {
        case CommandId::PlayPause:
            // While a video is still loading the press is accepted and changes nothing. Otherwise
            // a stopped player starts its launch text over, provided its view still exists.
            if (m_state == State::Stopped) return m_loading || (VideoView::Get().Exists() && PlayAgain(launchText));
            TogglePause();
            break;
        case CommandId::Stop: Stop(); break;
        case CommandId::Refresh: return VideoView::Get().Exists() && PlayAgain(launchText);
        case CommandId::Next: {
            // The fallback counts only when GetNext finds nothing; with both empty the command
            // fails.
            const std::wstring next = GetNext().empty() ? m_next.otherwise : GetNext();
            return !next.empty() && OpenZelvan(next.c_str());
        }
        case CommandId::FullScreen: SetFullScreen(!fullScreen); break;
        case CommandId::LeaveFullScreen: SetFullScreen(false); break;
        case CommandId::HoldPlayback:
            // The second call plays on only what the first one paused.
            if (Toggle(command))
                Hold();
            else if (std::exchange(m_heldPlaying, false) && m_state == State::Paused)
                TogglePause();
            break;
        case CommandId::SingleLoop:
            // Written before the toggle, so the old check mark becomes the new mode: pressed while
            // checked, it stores 1 and unchecks, which is how a later start reads 1 back.
            WriteConfigInt(L"Player", L"LoopMode", m_commands[command].checked);
            Toggle(command);
            break;
        case CommandId::Favourite:
        case CommandId::Chasing: {
            if (!m_commands[command].enabled || !IsLoggedIn()) return false;
            // Erasing tells whether the mark was there, and if not it is added. StartCommands has
            // matched the check mark to this set, so the toggle below keeps the two in step.
            if (!m_marks.erase(GetMarkName(command))) m_marks.insert(GetMarkName(command));
            const bool marked = Toggle(command);
            if (command == CommandId::Favourite)
                SendFrameCommand(FrameCommand::FavouriteChanged, marked);
            else
                SendFrameCommand(FrameCommand::ChasingChanged, !marked);
            break;
        }
        case CommandId::Mute:
            Toggle(command);
            Standin::RepaintVideo();
            break;
        case CommandId::DanmuSwitch:
        case CommandId::FanDanmuSwitch:
            Toggle(command);
            // Reads the check mark, so it has to follow the toggle.
            AnnounceDanmuSwitch(command);
            break;
        case CommandId::PayLink:
            // Whether or not a page was opened, the command goes on to be recorded like those
            // below.
            if (const auto text = Standin::FindAnswer(L"PayLinkLaunchText")) OpenZelvan(text->c_str());
            [[fallthrough]];
        case CommandId::Download:
        case CommandId::QuoteEditorOpened:
        case CommandId::QuoteEditorClosed: Standin::Record(L"ExecuteCommand", {command}); break;
        default: return RunWindowCommand(command);
    }
    return true;
}
