/*
 * Runs the bottom bar, which consists of a native frame and a page bar that is made on first need.
 * FollowView takes in each change of the view, OnModeChanged moves the seek slider between the bar
 * and a window of its own, and Relayout sizes the bar window and the frame. Changes of commands
 * are passed on to the page bar, and the media control, the play control and the player learn how
 * much room the bar takes.
 */
#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"

#include "Client/YW/Framework.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Windows/Desktop.h"

namespace {

// Heights of the window, not those that GetBarSize reports: a PageWindow is 96 high but reports
// 70.
constexpr LONG kBarHeight = 60, kMiniPageHeight = 96, kHighQualityPageHeight = 135;

}  // namespace

// clang-format off
const CCtrlWndController::Twin CCtrlWndBottomController::kTwin{
    .side = BarSide::Bottom,
    .window = {.kind = Kind::Popup, .name = L"CtrlWndBottomWindow", .size = {1000, kBarHeight},
               .text = L"ZelvanPlayerDlg_CtrlWndBottomWnd", .transparent = true},
    .highQualityWindow = {.kind = Kind::Popup, .name = L"ZelvanHighQualityBottomWindow", .size = {300, 148}, .transparent = true,
                          .children = {{.name = L"BottomCtrlContainer", .fillParent = true}}},
    .registration = {PlayerSubWindow::BottomBar, {5, 5, 0, 5}, {0, 0, 0, 0, 10, 10, 10, 10}},
    .container = L"BottomCtrlContainer",
    .area = L"Bottom",
    .sinkName = L"CCtrlWndBottom::CCtrlEvent"};
// clang-format on

CCtrlWndBottomController::CCtrlWndBottomController(IPlayerWindow& player, BarPopups& popups)
    : CCtrlWndController(kTwin, player, popups), BarCompanion(popups), m_progressWindow(player) {
    if (m_frame.Create()) SetBarRoot(m_frame.GetRootFrame());
}

void CCtrlWndBottomController::FollowView(const PlayerView& view, const PlayerView& before) {
    CCtrlWndController::FollowView(view, before);
    // Coming onto the screen can give the slider its own window without any change of mode, so its
    // place is settled again here.
    if (m_root && view.onScreen && !before.onScreen) OnModeChanged();
    if (m_page && view.highQuality && !view.IsFullScreen() && view.window != before.window)
        m_page->SetIsNewSelect(!view.maximized);
}

CCtrlWndPXBottomController* CCtrlWndBottomController::EnsurePageBar() {
    // Without a bar window there is no page bar and the result is null, so callers have to test
    // it. m_page is set before Create runs, so GetPageBar already finds it during that call.
    if (!m_page && EnsureBarWindow()) {
        m_page = std::make_unique<CCtrlWndPXBottomController>(m_player, m_popups, static_cast<IPageBarOwner&>(*this));
        m_page->Create();
    }
    return m_page.get();
}

void CCtrlWndBottomController::OnSetExtendWndHeight(LONG height) {
    m_extendHeight = height;
    Relayout();
}

// In the player's window the seek slider stands over the video, which has a native window; over the video it is part of
// the bar.
void CCtrlWndBottomController::OnModeChanged() {
    // A docked bar of a player that is off the screen keeps the slider inside the bar until
    // FollowView sees it come back.
    const bool hasOwnWindow = !IsFloating() && m_player.GetView().onScreen;
    CQJYWFrame(m_frame.GetRootFrame(), L"SliderReach").SetHidden(hasOwnWindow);
    if (hasOwnWindow) return m_progressWindow.HostSlider(m_frame.GetProgressFrame());
    if (const auto container = QueryFor<IYWFrame>(m_frame.GetProgressContainer()))
        container->AddChild(m_frame.GetProgressFrame(), 0);
}

void CCtrlWndBottomController::Relayout() {
    const bool hasMiniPage = m_mode == CtrlBarMode::PageWindow;
    // With an extension of 40, PageInDialog gets 135 + 40 = 175; the other modes ignore the
    // extension.
    PlaceBarWindow(m_mode == CtrlBarMode::PageInDialog ? kHighQualityPageHeight + m_extendHeight
                   : hasMiniPage                       ? kMiniPageHeight
                                                       : kBarHeight,
                   kBarHeight);
    using Place = COrvionCtrlFrame::Place;
    // The frame wants the width without display scaling: at 150 percent a video 1500 pixels wide
    // counts as 1000.
    m_frame.Relayout(Util::YW::DPI::UnscaleX(Width(m_player.GetView().video)), m_fullScreen   ? Place::FullScreen
                                                                               : IsFloating() ? Place::OverVideo
                                                                                              : Place::Docked);
}

// The height is what the media control and the tips have to keep free.
SIZE CCtrlWndBottomController::GetBarSize() const {
    // The first match wins, so full screen reports 40 even for a PageWindow. A mode without a
    // branch keeps the height from the base.
    SIZE size = CCtrlWndController::GetBarSize();
    if (m_mode == CtrlBarMode::PageInDialog)
        size.cy = 120;
    else if (m_fullScreen)
        size.cy = 40;
    else if (m_mode == CtrlBarMode::PageWindow)
        size.cy = 70;
    else if (m_mode == CtrlBarMode::FrameInDialog)
        size.cy = m_window ? m_window->GetSize().cy : 0;
    return size;
}

void CCtrlWndBottomController::OnBarShown() {
    const bool shown = IsBarShown();
    // The test for the play control comes first, so without one m_toldShown stays unchanged and
    // the news is told on a later call.
    if (IPlayerCtrl* playCtrl = m_player.GetPlayCtrl(); playCtrl && std::exchange(m_toldShown, shown) != shown)
        playCtrl->SetBottomBarShown(shown);
    // A docked bar covers no video and counts as 0.
    m_player.SetBarOverVideo(shown && IsFloating() ? GetBarSize().cy : 0);
}

void CCtrlWndBottomController::OnBarPopupsHidden(BarSide side) {
    if (side != BarSide::Bottom) return;
    m_frame.HideProgressTips();
    m_frame.HideDanmuPopups();
    if (m_page) m_page->HideTips();
}

void CCtrlWndBottomController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    if (command == CommandId::FanDanmuSwitch) m_frame.SetBottomSkin(enabled);
    UpdatePageButtons();
}

void CCtrlWndBottomController::OnTextChanged(CommandId command, const CString&) {
    if (command == CommandId::Definition) UpdatePageButtons();
}

void CCtrlWndBottomController::UpdatePageButtons() {
    if (m_page) m_page->UpdateButtons();
}

void CCtrlWndBottomController::OnCommandValueChanged(CommandId command, LONG code, double value) {
    const char* const function = CCtrlWndPXBottomController::FindValueFunction(command, code);
    // The name is looked up first, so a value that the page has no function for does not create a
    // page bar.
    if (function && EnsurePageBar()) m_page->UpdateValue(function, value);
}
