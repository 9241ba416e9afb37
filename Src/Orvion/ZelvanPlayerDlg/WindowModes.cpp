#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Messages.h"

#include <json/json.h>

namespace {

// The largest size for which screen and main window of the client have room.
constexpr SIZE kNormalSizes[] = {{1360, 750}, {1024, 565}, {860, 474}};

SIZE SizeOf(const RECT& rect) {
    return {Width(rect), Height(rect)};
}
bool HasRoom(SIZE room, SIZE size) {
    return room.cx >= size.cx && room.cy >= size.cy;
}

RECT GetWorkArea(HWND window) {
    RECT area = base::GetWindowWorkArea(window);
    return Util::YW::DPI::UnscaleRECT(area);
}

}  // namespace

void WindowModes::SetWindowStyle(bool fullScreen) {
    constexpr DWORD kStyle = WS_POPUP | WS_CLIPCHILDREN | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    SetWindowLongW(m_player.GetHwnd(), GWL_STYLE, kStyle | (fullScreen ? 0 : WS_CAPTION));
}

RECT WindowModes::GetDefaultNormalRect() const {
    const RECT area = GetWorkArea(m_player.GetHwnd());
    std::optional<SIZE> client;
    const HWND mainWindow = business::GetZelvanDlgHwnd();
    if (RECT rect; IsWindow(mainWindow) && !IsIconic(mainWindow) && GetWindowRect(mainWindow, &rect) && !IsRectEmpty(&rect))
        client = SizeOf(Util::YW::DPI::UnscaleRECT(rect));
    for (const SIZE size : kNormalSizes)
        if (HasRoom(SizeOf(area), size) && (!client || HasRoom(*client, size))) return base::ResizeRect(area, size);
    const SIZE least = kNormalSizes[std::size(kNormalSizes) - 1];
    return base::ResizeRect(area, {std::min(least.cx, Width(area)), std::min(least.cy, Height(area))});
}

RECT WindowModes::GetNormalRect() const {
    const RECT rect = m_normalRect.value_or(GetDefaultNormalRect());
    if (HasRoom(SizeOf(rect), kNormalMinSize)) return rect;
    return base::ResizeRect(rect, {std::max(Width(rect), kNormalMinSize.cx), std::max(Height(rect), kNormalMinSize.cy)});
}

void WindowModes::RememberRect() {
    if (m_player.IsFullScreen() || IsIconic(m_player.GetHwnd())) return;
    (m_miniMode ? m_miniRect : m_normalRect) = m_player.GetRect();
}

// What holds in mini mode, whatever the size of the window.
void WindowModes::ApplyMiniMode(bool on) {
    m_miniMode = on;
    SetMiniModeGStatus(on);
    const SIZE least = on ? kMiniMinSize : kNormalMinSize;
    m_player.SetMinSize(least.cx, least.cy);
    m_player.TopBar().SetMiniModeBtnCheck(on);
}

void WindowModes::SetMiniMode(const RECT* rect, SIZE size) {
    LogInfo(L"设置为精简模式");
    ExitFullWindow();
    if (m_player.IsNearlyMaximizedState()) SendMessageW(m_player.GetHwnd(), WM_SYSCOMMAND, SC_RESTORE, 0);
    if (!m_miniMode) m_normalRect = m_player.GetRect();
    m_player.Geometry().ShowControlBars(false);
    ApplyMiniMode(true);
    m_player.Geometry().UpdateRightPanelFrame(false);
    const bool onPage = business::UseMiniPlayerAsLongVideoPlayer() && m_player.Road().Program().kind != OpenType::LiveProgram &&
                        m_player.Road().Program().kind != OpenType::LocalFile;
    const CtrlBarMode mode = onPage ? CtrlBarMode::PageWindow : CtrlBarMode::FrameWindow;
    m_player.TopBar().SetBarMode(mode);
    m_player.BottomBar().SetBarMode(mode);

    if (rect) m_miniRect = *rect;
    if (!m_miniRect) m_miniRect = base::ResizeRect(GetWorkArea(m_player.GetHwnd()), size);
    m_player.SetRect(*m_miniRect);
    m_player.Messages().UpdateBarBackgrounds();
    m_player.Geometry().Relayout();
    ReportClickExposure(L"player", L"", L"", L"player_minimode", kExposureEvent, L"");
}

void WindowModes::ExitMiniMode(bool byUserClose) {
    if (!m_miniMode) return;
    if (IsZoomed(m_player.GetHwnd())) m_player.ShowWindow(SW_RESTORE);
    m_miniRect = m_player.GetRect();
    m_player.Geometry().ShowControlBars(false);
    m_player.TopBar().SetBarMode(CtrlBarMode::FrameInDialog);
    m_player.BottomBar().SetBarMode(CtrlBarMode::FrameInDialog);
    ApplyMiniMode(false);
    m_player.Messages().UpdateBarBackgrounds();
    if (!byUserClose) {
        m_player.SetRect(GetNormalRect());
        m_player.Geometry().ShowControlBars(true);
        m_player.Geometry().UpdateRightPanelFrame(true);
        ReportClickExposure(L"player", L"", L"", L"player_normalmode", kExposureEvent, L"");
    }
    m_player.Geometry().Relayout();
}

void WindowModes::JumpToDesktopPendant() {
    const CComPtr<ICtrl> media = m_player.GetMediaCtrl();
    if (!media) return;
    CComBSTR cid, vid;
    LONG position = 0;
    media->GetCid(&cid);
    media->GetVid(&vid);
    media->GetKloopInfo(nullptr, nullptr, &position);
    Json::Value video;
    video["cid"] = ToUtf8(cid.Text());
    video["vid"] = ToUtf8(vid.Text());
    video["title"] = ToUtf8(base::UrlEncode(m_player.Media().GetTitle()).Str());
    video["cut_start_time"] = Json::Int64{position} * 1000;
    video["controlType"] = 1;
    const std::wstring json = FromUtf8(business::GetStringFromJsonNode(video));
    OpenZelvan((L"zelvan://desktopPendant?openlongvideo=1&videojson=" + base::UrlEncode(json.c_str())).GetString());
}

void WindowModes::ExitFullWindow() {
    if (m_player.IsFullScreen()) m_player.GetMediaCtrl()->ExecuteCommand(CommandId::LeaveFullScreen);
}

void WindowModes::OnPlayerFullScreen(bool fullScreen) {
    IYWWnd* window = m_player.GetFrameworkWindow();
    if (!window) return;
    window->BeginUpdate();
    fullScreen ? EnterFullScreen() : LeaveFullScreen();
    window->EndUpdate();
    m_player.BottomBar().HideAllPopups();
    m_player.Geometry().PlaceSatellites();
}

void WindowModes::EnterFullScreen() {
    const HWND window = m_player.GetHwnd();
    if (IsZoomed(window)) m_player.ShowWindow(SW_RESTORE);
    m_rectBeforeFullScreen = m_player.GetRect();
    m_rightPanelWasShown = m_player.IsRightPanelFrameShown();
    m_wasMini = m_miniMode;
    if (m_miniMode) ApplyMiniMode(false);
    m_player.Frames().topBar.SetHidden(true);
    m_player.Frames().bottomBar.SetHidden(true);
    m_player.TopBar().EnterFullScreenBarMode();
    m_player.BottomBar().EnterFullScreenBarMode();
    m_player.Geometry().UpdateRightPanelFrame(false);

    LogInfo(L"开始全屏");
    const RECT monitor = base::GetFullScreenRect(window);
    SetWindowStyle(true);
    SetWindowPos(window, HWND_TOPMOST, monitor.left, monitor.top, Width(monitor), Height(monitor),
                 SWP_SHOWWINDOW | SWP_NOSENDCHANGING);
    SwitchToThisWindow(window, TRUE);
    SetFocus(window);
    m_player.Messages().OnFullScreen();
    m_player.Geometry().ShowControlBars(false);
    m_player.TopBar().OnFullScreenChanged(true);
}

void WindowModes::LeaveFullScreen() {
    const HWND window = m_player.GetHwnd();
    SetWindowStyle(false);
    m_player.TopBar().LeaveFullScreenBarMode();
    m_player.BottomBar().LeaveFullScreenBarMode();
    m_player.BottomBar().ShowBar(false);
    m_player.TopBar().UpdateDanmuTop(false);
    m_player.Road().UpdateBarModesForKind();

    LogInfo(L"退出全屏");
    SIZE screen{GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
    Util::YW::DPI::UnscaleSIZE(screen);
    const SIZE most{screen.cx * 3 / 2, screen.cy * 3 / 2};
    if (IsRectEmpty(&m_rectBeforeFullScreen) || !HasRoom(most, SizeOf(m_rectBeforeFullScreen)))
        m_rectBeforeFullScreen = GetDefaultNormalRect();
    RECT rect = m_rectBeforeFullScreen;
    Util::YW::DPI::ScaleRECT(rect);
    SetWindowPos(window, m_topMost ? HWND_TOPMOST : HWND_NOTOPMOST, rect.left, rect.top, Width(rect), Height(rect),
                 SWP_SHOWWINDOW | SWP_NOSENDCHANGING);
    m_player.TopBar().OnFullScreenChanged(false);
    if (std::exchange(m_wasMini, false)) ApplyMiniMode(true);
    m_player.Geometry().UpdateRightPanelFrame(m_rightPanelWasShown);
    m_player.Geometry().ShowControlBars(!m_miniMode);
}

void WindowModes::ToggleTopMost() {
    const HWND window = m_player.GetHwnd();
    m_topMost = !(GetWindowLongW(window, GWL_EXSTYLE) & WS_EX_TOPMOST);
    if (m_topMost && GetFocus() != window) SetFocus(window);
    LogInfo(L"是否置顶：%d", m_topMost);
    SetWindowPos(window, m_topMost ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    m_player.TopBar().SetTopmostBtnCheck(m_topMost);
}

void WindowModes::SetHostHidden(bool hidden) {
    m_hostHidden = hidden;
    UpdateHiddenState();
}

void WindowModes::SetPlayerHidden(bool hidden) {
    m_playerHidden = hidden;
    UpdateHiddenState();
}

// Two may ask for it; the player hides while one of them does.
void WindowModes::UpdateHiddenState() {
    const bool hidden = m_hostHidden || m_playerHidden;
    if (std::exchange(m_hidden, hidden) == hidden) return;
    m_player.ShowWindow(hidden ? SW_HIDE : SW_SHOW);
    m_player.Geometry().ShowControlBars(!hidden);
    if (ILiveMedia* live = GetSharedSibling<ILiveMedia>()) live->SetPlayerHidden(hidden);
    if (hidden) {
        m_player.BottomBar().ShowSliderBarProgressWnd(false);
        m_player.BottomBar().HideFormatTips();
    } else {
        BringWindowToTop(m_player.GetHwnd());
        SetForegroundWindow(m_player.GetHwnd());
    }
}
