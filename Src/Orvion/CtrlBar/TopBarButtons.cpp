/*
 * Drives the top bar from one table: each row ties a button's name to its command, its reports,
 * its rank when space runs short and the look that hides it. Attach binds the rows to the elements
 * and hands them to the width manager, after which user clicks arrive at Click. The media
 * control's reports come in through SetVisible, SetEnabled and SetChecked. Visibility is worked
 * out from the set of invisible commands and the current look together, and Arrange then sets the
 * look and the margins, so it has to follow such changes.
 */
#include "Src/Orvion/CtrlBar/TopBarButtons.h"

#include "Client/Mercato/Mercato.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#include <algorithm>

namespace {

constexpr UINT kClockMs = 60'000;
constexpr LONG kNarrowBelow = 832, kBeforePanel = 118;

// Each part is optional: an empty command runs nothing, and a zero id or a null report sends
// nothing.
struct Action {
    CommandId command{};
    DWORD actionId = 0;
    const wchar_t* report = nullptr;
    const wchar_t* subPage = L"player";
};

struct Sides {
    LONG left, right;
};

struct ButtonRow {
    const wchar_t* name;
    int priority = 0;                          // the highest goes first when the bar gets narrow; 0 stays
    CommandId state{};                         // whose state it shows
    TopBarLook hiddenIn = TopBarLook::Normal;  // that one hides none
    Action click{}, clickChecked{};            // by its state at the click
    bool reportsWithoutMediaCtrl = false;
    const wchar_t *title = nullptr, *status = L"";  // for the data report
    const wchar_t* style = nullptr;                 // has a smaller twin for the compact look
};

using enum TopBarLook;

// clang-format off
constexpr Action kCancelTopmost{CommandId::CancelTopmost, 135, L"取消置顶"};
// A row without a clickChecked command, such as Btn_Chasing, uses its click action in both states.
// Rows with no click at all, such as Btn_Share, run and report nothing in Click. The names must
// match those in the layout.
constexpr ButtonRow kButtons[] = {
    {.name = L"Btn_Close", .click = {{}, 391, L"关闭"}},
    {.name = L"Btn_Max", .hiddenIn = FullScreen, .click = {CommandId::Maximize, 392, L"最大化"}, .clickChecked = {CommandId::Restore, 392, L"最大化"}},
    {.name = L"Btn_Min", .click = {CommandId::Minimize, 323, L"最小化"}},
    {.name = L"Btn_Topmost", .hiddenIn = FullScreen, .click = {CommandId::SetTopmost, 133, L"置顶"}, .clickChecked = kCancelTopmost,
     .reportsWithoutMediaCtrl = true, .title = L"top"},
    {.name = L"Btn_Awaken", .hiddenIn = FullScreen, .click = {{}, 383, L"片库按钮"}, .reportsWithoutMediaCtrl = true, .title = L"open_main"},
    {.name = L"Btn_MiniMode", .click = {CommandId::EnterMiniMode, 384, L"精简模式", L"player_normalmode"},
     .clickChecked = {CommandId::LeaveMiniMode, 385, L"普通模式", L"player_minimode"},
     .reportsWithoutMediaCtrl = true, .title = L"change_mode", .status = L"1"},
    {.name = L"Btn_Share", .state = CommandId::Share, .hiddenIn = Compact, .title = L"share"},
    {.name = L"Btn_More", .state = CommandId::More, .hiddenIn = Compact},
    {.name = L"Btn_Download", .priority = 10, .state = CommandId::Download, .click = {CommandId::Download, 324, L"下载"},
     .reportsWithoutMediaCtrl = true, .title = L"download", .style = L"normaldownloadbutton"},
    {.name = L"Btn_Favorite", .priority = 22, .state = CommandId::Favourite, .click = {CommandId::Favourite, 322, L"收藏"},
     .clickChecked = {CommandId::Favourite, 322, L"取消收藏"}, .style = L"normalfavoritebutton"},
    {.name = L"Btn_Chasing", .priority = 23, .state = CommandId::Chasing, .click = {CommandId::Chasing}, .style = L"normal_chasing_button"},
    {.name = L"Btn_PhoneWatch", .priority = 24, .state = CommandId::PhoneWatch, .hiddenIn = Compact, .style = L"normal_phone_watch_button"},
    {.name = L"Btn_GiveCoupon", .priority = 30, .state = CommandId::Coupon, .hiddenIn = Compact},
    {.name = L"btnRefresh", .priority = 40, .state = CommandId::Refresh, .click = {CommandId::Refresh}},
};

// The window's buttons close up in a narrow or compact bar.
constexpr struct {
    const wchar_t* name;
    Sides wide, narrow, compact;
} kWindowButtons[] = {
    {L"Btn_MiniMode", {2, 2}, {0, 0}, {2, 0}},
    {L"Btn_Topmost",  {2, 2}, {0, 0}, {0, 0}},
    {L"Btn_Min",      {4, 4}, {0, 0}, {0, 0}},
    {L"Btn_Max",      {0, 4}, {0, 0}, {0, 0}},
    {L"Btn_Close",    {0, 12}, {0, 2}, {0, 2}},
};
// clang-format on

const ButtonRow* FindRow(CommandId state) {
    const auto row = std::ranges::find(kButtons, state, &ButtonRow::state);
    // Rows such as Btn_Close have no state, so an empty command would match the first of them and
    // has to be refused.
    return row == std::end(kButtons) || state == CommandId{} ? nullptr : row;
}

bool IsKeptOrFollowed(CommandId command) {
    return command == CommandId::Favourite || command == CommandId::Chasing;
}

void Report(const Action& action) {
    if (action.actionId) ReportActionId(action.actionId);
    if (action.report) ReportClickExposure(L"player", action.subPage, L"top_ctrl", action.report, kClickEvent, action.subPage);
}

}  // namespace

void TopBarButtons::Attach(IYWElement* bar) {
    for (const ButtonRow& row : kButtons) {
        // The map keeps views, not copies, of the names; the literals in the table outlive it. The
        // row captured below is static as well.
        CQJYWButton& button = m_buttons[row.name];
        button.Attach(bar, row.name, [this, &row] { Click(row.name); });
        m_widths.AddManagedObject(button.Get(), row.priority);
        if (row.title) TagButtonExposure(button.Get(), row.title, row.status);
    }
    m_clock.Attach(bar, L"system_time");
    m_widths.AddManagedObject(m_clock.Get(), 0);
    m_leftPanel.Attach(bar, L"LeftPanel");
    ApplyHidden();
}

// The mode and maximise buttons show the player's view, which follows the command; the others are switched here.
void TopBarButtons::Click(std::wstring_view name) {
    const ButtonRow& row = *std::ranges::find(kButtons, name, &ButtonRow::name);
    CQJYWButton& button = m_buttons[row.name];
    // The state is read once, before anything runs, because the command may change it. Everything
    // further down works from this value.
    const bool wasChecked = button.GetCheck(), toggles = row.clickChecked.command != CommandId{};
    const Action& action = wasChecked && toggles ? row.clickChecked : row.click;
    const CComPtr<ICtrl> mediaCtrl = ZV_GetMainMediaCtrl();
    // Btn_Close is not marked to work without a media control, so its branch below can use the
    // pointer unchecked.
    if (!mediaCtrl && !row.reportsWithoutMediaCtrl) return;
    // With no media control no command runs that could change the player's view, so the button is
    // flipped here.
    if (!mediaCtrl && toggles) button.SetCheck(!wasChecked);

    // Closing, going home or running a command can destroy this object. The token tells afterwards
    // whether members may still be touched; the row and its action are static and can be reported
    // either way.
    const std::weak_ptr<void> alive = m_alive.Watch();
    if (name == L"Btn_Close") {
        mediaCtrl->SetWindowHint(WINDOWHINT_CLOSING);
        m_player.SetClosedByButton(true);
        // Posted rather than sent, so the window is not closed in the middle of this click.
        PostMessageW(m_player.GetHwnd(), WM_CLOSE, 0, 0);
    } else if (name == L"Btn_Awaken") {
        m_player.GoHome();
    } else if (mediaCtrl && action.command != CommandId{}) {
        if (action.command == CommandId::Download) ::SetFocus(m_player.GetHwnd());
        // For these two a result of 1 ends the click here: no report is sent and the check stays
        // as it was.
        if (mediaCtrl->ExecuteCommand(action.command) == 1 && IsKeptOrFollowed(action.command)) return;
    }
    Report(action);
    if (action.command == CommandId::EnterMiniMode) business::StoreDesktopPendantTipWndNeverShow();
    if (alive.expired()) return;
    // Sets the opposite of the state before the click, so it does not undo the flip made above
    // when there is no media control.
    if (IsKeptOrFollowed(action.command) || name == L"Btn_Topmost") button.SetCheck(!wasChecked);
    if (action.command == CommandId::Favourite) TagFavorite();
    if (name == L"Btn_MiniMode") TagButtonExposure(button.Get(), row.title, L"", wasChecked ? L"1" : L"2");
}

bool TopBarButtons::CancelTopmost() {
    // Updates the button and reports as a click would, but runs no command.
    CQJYWButton& button = m_buttons[L"Btn_Topmost"];
    if (!button.GetCheck()) return false;
    button.SetCheck(false);
    Report(kCancelTopmost);
    return true;
}

void TopBarButtons::TagFavorite() {
    const CQJYWButton& button = m_buttons[L"Btn_Favorite"];
    TagButtonExposure(button.Get(), L"collect", button.GetCheck() ? L"1" : L"0");
}

bool TopBarButtons::SetVisible(CommandId command, bool visible) {
    // Also keeps the empty command out of the invisible set, where it would hide each row that has
    // no state.
    if (!FindRow(command)) return false;
    if (visible)
        m_invisible.erase(command);
    else
        m_invisible.insert(command);
    ApplyHidden();
    if (command == CommandId::Favourite) TagFavorite();
    return true;
}

void TopBarButtons::SetEnabled(CommandId command, bool enabled) {
    if (!IsKeptOrFollowed(command) && command != CommandId::Download) return;
    IHideHighlight303Mgr* const hiddenVideos = GetHideHighlight303Mgr();
    // While this holds, the button stays disabled whatever the caller asks for, and the share
    // button follows along with the favourite and chasing ones.
    const bool playsHiddenVideo = hiddenVideos && hiddenVideos->MustDisableButtons();
    if (command == CommandId::Download) {
        // The videos that stand in before and after a live are not the programme.
        const CString source = business::GetCommonInfo(L"stag");
        enabled &= source != L"liveBeforeVideo" && source != L"liveEndVideo";
    } else {
        m_buttons[L"Btn_Share"].Enable(!playsHiddenVideo);
    }
    // The commands let through above all have a row, so the result needs no check. One without a
    // row would dereference null here.
    m_buttons[FindRow(command)->name].Enable(enabled && !playsHiddenVideo);
}

void TopBarButtons::SetChecked(CommandId command, bool checked) {
    if (IsKeptOrFollowed(command)) m_buttons[FindRow(command)->name].SetCheck(checked);
}

void TopBarButtons::SetLook(TopBarLook look) {
    const TopBarLook before = std::exchange(m_look, look);
    if (look == before) return;
    for (const ButtonRow& row : kButtons) {
        // Styles change only on entering or leaving the compact look: normalfavoritebutton becomes
        // normalfavoritebutton_mini and back.
        if (row.style && (look == Compact || before == Compact))
            m_buttons[row.name].SetStyleName((std::wstring(row.style) + (look == Compact ? L"_mini" : L"")).c_str());
    }
    ApplyHidden();
    if (look == FullScreen) {
        // The first tick is a minute away, so the time is set at once.
        UpdateClock();
        m_clockTimer.Repeat(kClockMs, [this] { UpdateClock(); });
    } else {
        m_clockTimer.Stop();
    }
}

void TopBarButtons::ApplyHidden() {
    for (const ButtonRow& row : kButtons) {
        // Normal is the default of hiddenIn, so it needs the extra test; otherwise most rows would
        // vanish in the normal look.
        const bool hidden = m_invisible.contains(row.state) || (m_look != Normal && row.hiddenIn == m_look);
        m_widths.SetObjectHidden(m_buttons[row.name].Get(), hidden);
    }
    m_widths.SetObjectHidden(m_clock.Get(), m_look != FullScreen);
}

void TopBarButtons::Arrange(const TopBarShape& shape) {
    SetLook(shape.look);
    const bool spansPanel = shape.panelWidth > 0;
    const auto setSides = [this](const wchar_t* name, Sides sides) {
        m_buttons[name].SetMargin({sides.left, 0, sides.right, 0});
    };
    // Any look but the normal one counts as over the video, and so does the mini mode. The
    // distances below differ for the two cases.
    const bool isOverVideo = m_look != Normal || GetMiniModeGStatus();
    // In the normal look a bar 800 wide takes the narrow margins, but keeps the wide ones if it
    // also spans a panel. Compact goes before both.
    for (const auto& [name, wide, narrow, compact] : kWindowButtons)
        setSides(name, m_look == Compact                                               ? compact
                       : m_look == Normal && shape.width < kNarrowBelow && !spansPanel ? narrow
                                                                                       : wide);

    // Knows nothing of buttons that the width manager has dropped for lack of space.
    const auto isWanted = [this](CommandId command) { return m_look != Compact && !m_invisible.contains(command); };
    // On the docked bar the download button keeps 12 on its right when none of these is wanted,
    // and 10 otherwise.
    const bool downloadIsAlone = std::ranges::none_of(
        std::array{CommandId::More, CommandId::Share, CommandId::PhoneWatch, CommandId::Favourite, CommandId::Chasing}, isWanted);
    setSides(L"Btn_More", isOverVideo ? Sides{4, 4} : Sides{0, 12});
    setSides(L"Btn_Share", {0, isOverVideo ? 4 : 10});
    setSides(L"Btn_PhoneWatch", {0, 10});
    setSides(L"Btn_Download", isOverVideo ? Sides{isWanted(CommandId::Share) ? 0 : 4, 4} : Sides{0, downloadIsAlone ? 12 : 10});
    if (spansPanel) {  // the video's buttons end where the video does
        // The order is that of the right panel in the layout, read from right to left. The first
        // wanted button gets the wide gap: without More it is Share that gets 118. This must come
        // after the margins above, which it overrides.
        constexpr CommandId kFromRight[] = {CommandId::More, CommandId::Share, CommandId::PhoneWatch, CommandId::Download};
        if (const auto last = std::ranges::find_if(kFromRight, isWanted); last != std::end(kFromRight))
            setSides(FindRow(*last)->name, {0, kBeforePanel});
    }
    m_leftPanel.SetMargin({0, 0, 0, isOverVideo ? 10 : 7});
}

// The full screen hides the desktop's clock.
void TopBarButtons::UpdateClock() {
    SYSTEMTIME now;
    GetLocalTime(&now);
    m_clock.SetText(FormatText(L"%02d:%02d", now.wHour, now.wMinute).c_str());
}
