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

using namespace Util::YW;
using ViewChange = CZelvanPlayerDlg::ViewChange;

namespace {

constexpr SIZE kMiniSize{420, 236}, kTinySize = PlayerGeometry::kHighQualityMinSize;
constexpr const wchar_t* kFullScreenNotice = L"已切换至全屏，按ESC退出全屏";

// A drag of the window, its border or a slider ends where it is, before the ground changes under the pointer.
class ModeChange : public ViewChange {
public:
    explicit ModeChange(CZelvanPlayerDlg& player) : ViewChange(player) { ReleaseCapture(); }
};

// The plug-in's window would stay behind at the old place.
void MoveWithoutPlugin(CZelvanPlayerDlg& player, const RECT& rect) {
    ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>();
    if (liveMedia) liveMedia->ShowPluginYWWnd(FALSE);
    player.SetRect(rect);
    if (liveMedia) liveMedia->UpdatePluginLayout();
}

}  // namespace

void WindowModes::Describe(PlayerView& view) const {
    view.hidden = m_hidden;
    view.topmost = m_topMost;
    view.shopMode = m_shopMode;
}

bool WindowModes::IsIn(WindowMode mode) const {
    return m_geometry.GetMode() == mode;
}

void WindowModes::Announce(const wchar_t* text) {
    if (IPlayerTips* tips = m_player.Find<IPlayerTips>()) tips->ShowNotice(NoticePlace::LowerLeft, text);
}

void WindowModes::SetWindowStyle(bool fullScreen) {
    constexpr DWORD kStyle = WS_POPUP | WS_CLIPCHILDREN | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    SetWindowLongW(m_player.GetHwnd(), GWL_STYLE, kStyle | (fullScreen || base::GetOsVersion() < 5 ? 0 : WS_CAPTION));
}

void WindowModes::BecomeNormalWindow() {
    const HWND window = m_player.GetHwnd();
    if (IsIconic(window)) m_player.ShowWindow(SW_SHOWNOACTIVATE);
    ExitFullWindow();
    if (IsZoomed(window)) SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0);
    m_geometry.Relayout();  // the caller goes on from the panels of the normal window
}

// Mini mode and tiny mode.

void WindowModes::EnterSmallMode() {
    if (!m_geometry.IsHighQuality())
        SetMiniMode({}, kMiniSize, false);
    else if (!m_geometry.IsSmallSize())
        EnterTinyMode();
}

void WindowModes::LeaveSmallMode() {
    if (!m_geometry.IsSmallSize() && !IsIn(WindowMode::Mini)) return;
    if (IsIconic(m_player.GetHwnd())) m_player.ShowWindow(SW_SHOWNOACTIVATE);  // else it would not take its size
    if (m_geometry.IsSmallSize())
        ExitTinyMode();
    else
        ExitMiniMode(false);
}

// Without a rectangle the window stands where the user had it in mini mode, else in the middle of the screen.
void WindowModes::SetMiniMode(const std::optional<RECT>& rect, SIZE size, bool quiet) {
    if (m_geometry.IsHighQuality()) {
        LogInfo(L"品质感播放器不能进入精简模式");
        if (!rect) return;
        const ModeChange change(m_player);
        BecomeNormalWindow();
        m_player.SetRect(*rect);
        return;
    }
    {
        const ModeChange change(m_player);
        LogInfo(L"设置为精简模式");
        BecomeNormalWindow();
        if (IsIn(WindowMode::Normal)) {
            RememberNormalRect();
            m_panelBeforeSmall = quiet || m_geometry.IsRightPanelFrameShown();  // quietly opened, it has had no panel yet
        }
        m_geometry.SetMode(WindowMode::Mini);
        m_geometry.HandOverWindow();
        if (!rect && (!m_miniRect || m_miniRect->left < 0 || m_miniRect->top < 0))
            m_miniRect = base::ResizeRect(m_geometry.GetWorkArea(), size);
        MoveWithoutPlugin(m_player, rect ? *rect : PlayerGeometry::ReturnToPlace(*m_miniRect));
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
        m_miniRect = m_player.GetRect();
        m_geometry.SetMode(WindowMode::Normal);
        if (byUserClose) {  // it stays where it is, as far as a normal window has room there
            RECT pixels = m_player.GetRect();
            m_player.SetRect(PlayerGeometry::BringIntoWorkArea(DPI::ScaleRECT(pixels)));
            return;
        }
        MoveWithoutPlugin(m_player, PlayerGeometry::ReturnToPlace(GetNormalRect()));
        m_geometry.UpdateRightPanelFrame(m_panelBeforeSmall);
    }
    ReportExposure(L"player_normalmode");
    Announce(L"已切换至标准模式");
}

void WindowModes::EnterTinyMode() {
    const ModeChange change(m_player);
    BecomeNormalWindow();
    m_panelBeforeSmall = m_geometry.IsRightPanelFrameShown();
    if (m_panelBeforeSmall) m_player.ToggleRightPanel(/*byUser=*/false);
    RECT rect = m_player.GetRect();
    rect.bottom -= m_geometry.GetAddedHeight();
    m_sizeBeforeTiny = {Width(rect), Height(rect)};
    m_player.SetRect(base::ResizeRect(rect, kTinySize));
    RecordUserWndSize();
}

void WindowModes::ExitTinyMode() {
    const ModeChange change(m_player);
    if (PlayerGeometry::IsSmall(m_sizeBeforeTiny)) {  // the user has dragged it small
        const RECT normal = GetDefaultNormalRect();
        m_panelBeforeSmall = m_geometry.HasScreenRoomForRightPanel();
        m_sizeBeforeTiny = {std::max(Width(normal) - (m_panelBeforeSmall ? PlayerGeometry::kWidePanel : 0), kTinySize.cx),
                            std::max(Height(normal), kTinySize.cy)};
    }
    m_player.SetRect(base::ResizeRect(m_player.GetRect(), m_sizeBeforeTiny));
    RecordUserWndSize();
    if (m_panelBeforeSmall && !m_geometry.IsRightPanelFrameShown()) m_player.ToggleRightPanel(/*byUser=*/false);
    // Grown around its middle, a window from a corner would lose its title bar.
    RECT pixels = m_player.GetWindowRect();
    m_player.SetRect(PlayerGeometry::BringIntoWorkArea(pixels));
}

// Full screen.

void WindowModes::ExitFullWindow() {
    if (!IsIn(WindowMode::FullScreen)) return;
    if (IPlayerTips* tips = m_player.Find<IPlayerTips>()) tips->Close();
    m_player.Execute(CommandId::LeaveFullScreen);
    OnPlayerFullScreen(false);  // nobody has said so when the media control is missing
}

void WindowModes::OnPlayerFullScreen(bool fullScreen) {
    const CComPtr<IYWWnd> window = m_player.GetFrameworkWindow();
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
    if (IsZoomed(window)) m_player.ShowWindow(SW_RESTORE);
    m_geometry.Relayout();
    m_rectBeforeFullScreen = m_player.GetRect();
    m_panelBeforeFullScreen = m_geometry.IsRightPanelFrameShown();
    m_wasMini = IsIn(WindowMode::Mini);
    if (ICtrl* media = m_player.GetMediaCtrl(); media && m_wasMini) media->SetPopupState(L"RightPanel", 0);
    m_geometry.SetMode(WindowMode::FullScreen);
    CoverMonitor();
    if (m_restore == Restore::Maximized) m_restore = Restore::ToNormalPlace;
}

void WindowModes::CoverMonitor() {
    const HWND window = m_player.GetHwnd();
    const RECT monitor = base::GetFullScreenRect(window);
    const LONG strip = m_shopMode ? DPI::ScaleX(m_geometry.GetRightPanelWidth()) : 0;
    SetWindowStyle(true);
    SetWindowPos(window, HWND_TOPMOST, monitor.left, monitor.top, Width(monitor) - strip, Height(monitor),
                 SWP_SHOWWINDOW | SWP_NOSENDCHANGING);
    SwitchToThisWindow(window, TRUE);
    SetForegroundWindow(window);
    BringWindowToTop(window);
    SetFocus(window);
    UpdateWindow(window);
}

void WindowModes::LeaveFullScreen() {
    m_shopMode = false;
    SetWindowStyle(false);
    SIZE screen{GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
    DPI::UnscaleSIZE(screen);
    RECT rect = m_rectBeforeFullScreen;
    if (IsRectEmpty(&rect) || Width(rect) > screen.cx * 3 / 2 || Height(rect) > screen.cy * 3 / 2) rect = GetDefaultNormalRect();
    m_geometry.SetMode(m_wasMini ? WindowMode::Mini : WindowMode::Normal);
    m_geometry.DockRightPanel(m_panelBeforeFullScreen);
    rect = PlayerGeometry::ReturnToPlace(rect);
    m_geometry.LoseWidth(Width(m_rectBeforeFullScreen) - Width(rect));
    DPI::ScaleRECT(rect);
    SetWindowPos(m_player.GetHwnd(), m_topMost ? HWND_TOPMOST : HWND_NOTOPMOST, rect.left, rect.top, Width(rect), Height(rect),
                 SWP_NOSENDCHANGING);
}

void WindowModes::SetShopMode(bool on) {
    if (on == m_shopMode) return;
    {
        const ModeChange change(m_player);
        if (on && !IsIn(WindowMode::FullScreen)) m_player.Execute(CommandId::FullScreen);
        if (!IsIn(WindowMode::FullScreen)) return;
        m_shopMode = on;
        CoverMonitor();
    }
    Announce(kFullScreenNotice);
}

// The system's commands.

void WindowModes::OnMinimized() {
    if (m_restore == Restore::ToNormalPlace) m_restore = Restore::ToNormalPlaceLater;
}

void WindowModes::BeforeMaximize() {
    ReleaseCapture();
    ExitFullWindow();
    if (IsZoomed(m_player.GetHwnd())) return;
    m_restore = Restore::Maximized;
    m_placeBeforeMaximize = m_player.GetWindowRect();
    m_panelBeforeMaximize = m_geometry.IsRightPanelFrameShown();
}

void WindowModes::BeforeRestore() {
    const ModeChange change(m_player);
    const HWND window = m_player.GetHwnd();
    // The high-quality window's normal place has room for the panel only if it had it then.
    if (m_geometry.IsHighQuality() && IsZoomed(window) && m_geometry.IsRightPanelFrameShown() != m_panelBeforeMaximize)
        m_player.ToggleRightPanel(/*byUser=*/false);
    if (m_restore == Restore::ToNormalPlace && IsIn(WindowMode::Normal)) {
        const WINDOWPLACEMENT placement{.showCmd = SW_SHOWNORMAL, .rcNormalPosition = m_placeBeforeMaximize};
        SetWindowPlacement(window, &placement);
    }
    // A window that merely has the work area's size counts as maximised, but the system knows no smaller place for it.
    if (m_geometry.IsMaximized() && !IsZoomed(window) && !IsIconic(window)) m_player.SetRect(GetDefaultNormalRect());
    m_restore = m_restore == Restore::ToNormalPlaceLater ? Restore::ToNormalPlace : Restore::None;
}

// Topmost and hidden.

void WindowModes::ToggleTopMost() {
    const ViewChange change(m_player);
    const HWND window = m_player.GetHwnd();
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
    m_hostHidden = m_playerHidden = m_comesBack = false;
    UpdateHiddenState();
}

void WindowModes::Hide() {
    m_comesBack = false;
    m_player.ShowWindow(SW_HIDE);
}

// Two may ask for it; the player hides while one of them does.
void WindowModes::UpdateHiddenState() {
    const bool hidden = m_hostHidden || m_playerHidden;
    if (!m_player.GetHwnd() || std::exchange(m_hidden, hidden) == hidden) return;
    if (hidden) m_comesBack = m_player.IsWindowVisible();
    const bool shows = !hidden && m_comesBack;
    {
        const ModeChange change(m_player);
        if (hidden || shows) m_player.ShowWindow(hidden ? SW_HIDE : SW_SHOW);
    }
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->SetPlayerHidden(hidden);
    if (ICtrl* media = m_player.GetMediaCtrl(); media && !hidden) media->HidePicture(FALSE);  // a page hides both
    if (!shows) return;
    BringWindowToTop(m_player.GetHwnd());
    SetForegroundWindow(m_player.GetHwnd());
}
