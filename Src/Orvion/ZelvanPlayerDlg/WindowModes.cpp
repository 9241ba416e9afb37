/*
 * Switches the player's window between normal, mini, tiny and full screen, and keeps its topmost
 * and hidden states. The geometry holds the chosen mode and the place that goes with it; the code
 * here orders the steps around it: leave the old state, set the mode, then place or lay out the
 * window. Full screen is led by the play control: commands go out through the player, and the
 * window follows in OnPlayerFullScreen. Most changes run inside a ModeChange whose block ends
 * before the user is told. Hiding is worked out from two separate wishes, the host's and the
 * player's.
 */
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"

using namespace Util::YW;
using ViewChange = CZelvanPlayerDlg::ViewChange;

namespace {

constexpr SIZE kMiniSize{420, 236};
constexpr const wchar_t* kFullScreenNotice = L"已切换至全屏，按ESC退出全屏";

// A drag of the window, its border or a slider ends where it is, before the ground changes under the pointer.
class ModeChange : public ViewChange {
public:
    // The base is constructed first, so whatever the end of the drag sets off already falls within
    // the change.
    explicit ModeChange(CZelvanPlayerDlg& player) : ViewChange(player) { ReleaseCapture(); }
};

// The plug-in's window would stay behind at the old place.
void MoveWithoutPlugin(PlayerGeometry& geometry) {
    ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>();
    if (liveMedia) liveMedia->ShowPluginYWWnd(FALSE);
    geometry.Relayout();
    if (liveMedia) liveMedia->UpdatePluginLayout();
}

}  // namespace

void WindowModes::Describe(PlayerView& view) const {
    // The combined state, not the single wishes of host and player.
    view.hidden = m_hidden;
    view.topmost = m_topMost;
}

bool WindowModes::IsIn(WindowMode mode) const {
    return m_geometry.GetChosenMode() == mode;
}

void WindowModes::Announce(const wchar_t* text) {
    if (IPlayerTips* tips = m_player.Find<IPlayerTips>()) tips->ShowNotice(NoticePlace::LowerLeft, text);
}

void WindowModes::SetWindowStyle(bool fullScreen) {
    constexpr DWORD kStyle = WS_POPUP | WS_CLIPCHILDREN | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    // This replaces the whole style instead of adding to it, so whatever is not in kStyle goes.
    // The caption is left out in full screen and on systems with a version below 5.
    SetWindowLongW(m_player.GetHwnd(), GWL_STYLE, kStyle | (fullScreen || base::GetOsVersion() < 5 ? 0 : WS_CAPTION));
}

// Brings the window out of the minimised, full-screen and maximised states, in this order. A
// minimised window can come back maximised, so IsZoomed is asked last.
void WindowModes::BecomeNormalWindow() {
    const HWND window = m_player.GetHwnd();
    if (IsIconic(window)) m_player.ShowWindow(SW_SHOWNOACTIVATE);
    ExitFullWindow();
    if (IsZoomed(window)) SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0);
}

// Mini mode and tiny mode.

void WindowModes::EnterSmallMode() {
    // The high-quality player has no mini mode and goes to tiny mode instead; when it is small
    // already nothing happens.
    if (!m_geometry.IsHighQuality())
        SetMiniMode({}, kMiniSize, false);
    else if (!m_geometry.IsSmallSize())
        EnterTinyMode();
}

void WindowModes::LeaveSmallMode() {
    if (!m_geometry.IsSmallSize() && !IsIn(WindowMode::Mini)) return;
    if (IsIconic(m_player.GetHwnd())) m_player.ShowWindow(SW_SHOWNOACTIVATE);
    if (m_geometry.IsSmallSize())
        ExitTinyMode();
    else
        ExitMiniMode(false);
}

// Without a rectangle the window stands where the user had it in mini mode, else in the middle of the screen.
void WindowModes::SetMiniMode(const std::optional<RECT>& rect, SIZE size, bool quiet) {
    // The high-quality player refuses mini mode, but a given rectangle is still honoured: the
    // window takes it as a normal window with the right panel undocked. Without one nothing
    // changes.
    if (m_geometry.IsHighQuality()) {
        LogInfo(L"品质感播放器不能进入精简模式");
        if (!rect) return;
        const ModeChange change(m_player);
        BecomeNormalWindow();
        m_geometry.SetMode(WindowMode::Normal);
        m_geometry.DockRightPanel(false);
        m_geometry.SetPlace(*rect);
        return;
    }
    {
        const ModeChange change(m_player);
        LogInfo(L"设置为精简模式");
        BecomeNormalWindow();
        // The mode is set before the place is read below, since GetPlace answers for the chosen
        // mode. Asked earlier, it would give the normal window's place and the mini size would not
        // be applied.
        m_geometry.SetMode(WindowMode::Mini);
        m_geometry.HandOverWindow();
        if (rect)
            m_geometry.SetPlace(*rect);
        else if (IsRectEmpty(&m_geometry.GetPlace()))
            m_geometry.SetPlace(base::ResizeRect(base::GetWindowWorkArea(m_player.GetHwnd()), PlayerGeometry::ToPixels(size)));
        MoveWithoutPlugin(m_geometry);
    }
    if (!quiet) Announce(L"已切换至精简模式");
    zv_async::PostTask([] { ReportExposure(L"player_minimode"); });
    business::StoreDesktopPendantTipWndNeverShow();
}

void WindowModes::ExitMiniMode(bool byUserClose) {
    if (!IsIn(WindowMode::Mini)) return;
    {
        const ModeChange change(m_player);
        LogInfo(L"用户主动关闭:%d,退出精简模式", byUserClose);
        if (IsZoomed(m_player.GetHwnd())) m_player.ShowWindow(SW_RESTORE);
        m_geometry.SetMode(WindowMode::Normal);
        // When the user closes the window, only the mode is put back; a new layout, the report and
        // the notice would be for a window that is going away.
        if (byUserClose) return;
        MoveWithoutPlugin(m_geometry);
    }
    ReportExposure(L"player_normalmode");
    Announce(L"已切换至标准模式");
}

void WindowModes::EnterTinyMode() {
    const ModeChange change(m_player);
    BecomeNormalWindow();
    // Asked only after BecomeNormalWindow, because leaving full screen puts back the mode from
    // before it. A window that went from tiny to full screen is tiny again here and needs no
    // second entry.
    if (IsIn(WindowMode::Tiny)) return;
    // Read before the mode changes, as afterwards GetPlace no longer speaks of the normal window.
    const RECT normal = m_geometry.GetPlace();
    m_geometry.SetMode(WindowMode::Tiny);
    m_geometry.HandOverWindow();
    const SIZE size = PlayerGeometry::ToPixels(PlayerGeometry::kHighQualityMinSize);
    // The small window is derived from the normal one and then moved into the working area of the
    // screen where that one stood.
    m_geometry.SetPlace(MoveInto(base::ResizeRect(normal, size), base::GetWorkingAreaFromRect(normal)));
    RecordUserWndSize();
}

void WindowModes::ExitTinyMode() {
    const ModeChange change(m_player);
    m_geometry.SetMode(WindowMode::Normal);
    m_geometry.HandOverWindow();
    // With the mode set back this is the normal window's place. If its video is tiny as well,
    // leaving tiny mode would change nothing to the eye, so the default size is used.
    const RECT normal = m_geometry.GetPlace();
    // The user has dragged it small.
    if (PlayerGeometry::IsTinyVideo(normal)) PlaceAround(normal, GetDefaultSize(/*asRecorded=*/false), true);
    RecordUserWndSize();
}

// Full screen.

void WindowModes::ExitFullWindow() {
    if (!IsIn(WindowMode::FullScreen)) return;
    if (IPlayerTips* tips = m_player.Find<IPlayerTips>()) tips->Close();
    m_player.Execute(CommandId::LeaveFullScreen);
    // If the play control has already reported the change, the mode is no longer full screen and
    // this call returns at once.
    OnPlayerFullScreen(false);  // nobody has said so when the media control is missing
}

void WindowModes::OnPlayerFullScreen(bool fullScreen) {
    const CComPtr<IYWWnd> window = m_player.GetFrameworkWindow();
    // A report that matches the present mode is ignored, so the same change can be told twice
    // without harm to the remembered mode.
    if (!window || fullScreen == IsIn(WindowMode::FullScreen)) return;
    {
        const ModeChange change(m_player);
        LogInfo(fullScreen ? L"开始全屏" : L"退出全屏");
        fullScreen ? EnterFullScreen() : LeaveFullScreen();
    }
    Announce(fullScreen ? kFullScreenNotice : L"已退出全屏");
}

void WindowModes::EnterFullScreen() {
    const HWND window = m_player.GetHwnd();
    if (IsIconic(window)) m_player.ShowWindow(SW_RESTORE);
    // Not an else: a window that was maximised before it was minimised comes back maximised from
    // the first restore and needs the second.
    if (IsZoomed(window)) m_player.ShowWindow(SW_RESTORE);
    // LeaveFullScreen goes back to this mode, so it has to be noted before SetMode overwrites it.
    // The test for mini mode in the next line depends on that order too.
    m_modeBeforeFullScreen = m_geometry.GetChosenMode();
    if (ICtrl* media = m_player.GetMediaCtrl(); media && IsIn(WindowMode::Mini)) media->SetPopupState(L"RightPanel", 0);
    m_geometry.SetMode(WindowMode::FullScreen);
    CoverMonitor();
}

void WindowModes::CoverMonitor() {
    const HWND window = m_player.GetHwnd();
    SetWindowStyle(true);
    m_geometry.Relayout();
    // Full screen is topmost whatever the user chose. m_topMost stays as it is, and
    // LeaveFullScreen puts the window back according to it.
    SetWindowPos(window, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_SHOWWINDOW | SWP_NOSENDCHANGING);
    SwitchToThisWindow(window, TRUE);
    SetForegroundWindow(window);
    BringWindowToTop(window);
    SetFocus(window);
    UpdateWindow(window);
}

void WindowModes::LeaveFullScreen() {
    // Shop mode exists only within full screen, so it ends before the earlier mode returns.
    m_geometry.SetShopMode(false);
    SetWindowStyle(false);
    m_geometry.SetMode(m_modeBeforeFullScreen);
    SetWindowPos(m_player.GetHwnd(), m_topMost ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOSENDCHANGING);
}

void WindowModes::SetShopMode(bool on) {
    if (on == m_geometry.IsInShopMode()) return;
    {
        const ModeChange change(m_player);
        if (on && !IsIn(WindowMode::FullScreen)) m_player.Execute(CommandId::FullScreen);
        // The command above takes effect through OnPlayerFullScreen. If the window is still not in
        // full screen, shop mode is not entered.
        if (!IsIn(WindowMode::FullScreen)) return;
        m_geometry.SetShopMode(on);
        // Switching shop mode off does not leave full screen; the window is laid out over the
        // monitor again.
        CoverMonitor();
    }
    Announce(kFullScreenNotice);
}

// The system's commands.

void WindowModes::BeforeMaximize() {
    ReleaseCapture();
    ExitFullWindow();
    // A window that is already maximised keeps the state noted earlier, otherwise a repeated
    // command would overwrite what BeforeRestore needs.
    if (!IsZoomed(m_player.GetHwnd())) m_panelBeforeMaximize = m_geometry.IsPanelDocked();
}

void WindowModes::BeforeRestore() {
    const ModeChange change(m_player);
    const HWND window = m_player.GetHwnd();
    // The panel goes back to how it was before maximising. If it was docked then and has been
    // closed since, it is toggled open, but not counted as the user's doing.
    if (m_geometry.IsHighQuality() && IsZoomed(window) && m_geometry.IsPanelDocked() != m_panelBeforeMaximize)
        m_player.ToggleRightPanel(/*byUser=*/false);
    // A window that merely has the work area's size counts as maximised, but there is no smaller place for it.
    if (!m_geometry.IsMaximized() || IsZoomed(window) || IsIconic(window)) return;
    if (IsIn(WindowMode::Mini))
        ExitMiniMode(false);
    else
        PlaceAround(base::GetWindowWorkArea(window), GetDefaultSize(/*asRecorded=*/false), m_geometry.IsPanelDocked());
}

// Topmost and hidden.

void WindowModes::ToggleTopMost() {
    const ViewChange change(m_player);
    const HWND window = m_player.GetHwnd();
    // Goes by the window's real style and not by m_topMost, as CoverMonitor makes the window
    // topmost without touching the member.
    m_topMost = !(GetWindowLongW(window, GWL_EXSTYLE) & WS_EX_TOPMOST);
    if (m_topMost && GetFocus() != window) SetFocus(window);
    LogInfo(L"是否置顶：%d", m_topMost);
    SetWindowPos(window, m_topMost ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void WindowModes::SetHostHidden(bool hidden) {
    m_hostHidden = hidden;
    UpdateHiddenState();
}

void WindowModes::SetPlayerHidden(bool hidden) {
    m_playerHidden = hidden;
    UpdateHiddenState();
}

// Whatever shows the player ends the wishes to hide it, so that the next one counts.
void WindowModes::OnShown() {
    // Clearing m_comesBack as well keeps the update from showing a window that has just been
    // shown.
    m_hostHidden = m_playerHidden = m_comesBack = false;
    UpdateHiddenState();
}

void WindowModes::Hide() {
    // The window now stays hidden even when a wish to hide it ends later.
    m_comesBack = false;
    m_player.ShowWindow(SW_HIDE);
}

// Two may ask for it; the player hides while one of them does.
void WindowModes::UpdateHiddenState() {
    // If the host hides a visible player and the player then asks too, the second wish changes
    // nothing. When the host gives way the window stays hidden, and only when the player's wish
    // ends as well does it come back.
    const bool hidden = m_hostHidden || m_playerHidden;
    if (!m_player.GetHwnd() || std::exchange(m_hidden, hidden) == hidden) return;
    // Asked before the window is hidden below: one that was not visible anyway must not appear
    // when the wishes end.
    if (hidden) m_comesBack = m_player.IsWindowVisible();
    // Fixed before ShowWindow, because showing the window can lead to OnShown, which clears
    // m_comesBack. That inner call finds m_hidden already up to date and stops there.
    const bool shows = !hidden && m_comesBack;
    {
        const ModeChange change(m_player);
        if (hidden || shows) m_player.ShowWindow(hidden ? SW_HIDE : SW_SHOW);
    }
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->SetPlayerHidden(hidden);
    if (ICtrl* media = m_player.GetMediaCtrl(); media && !hidden) media->HidePicture(FALSE);  // a page hides both
    if (!shows) return;
    // Brought forward only when it was shown here, after the change has ended.
    BringWindowToTop(m_player.GetHwnd());
    SetForegroundWindow(m_player.GetHwnd());
}
