#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Setupkit/Settings.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerTimers.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

#include <cstdlib>

namespace {

// Sent by other modules.
enum FrameCommand : UINT { FRAME_TOGGLETOPMOST = 116, FRAME_ENTERMINIMODE = 435, FRAME_LEAVEMINIMODE = 436 };

constexpr LONG kLeastMouseWay = 6;
constexpr DWORD kBarColor = 0xFF2E2E36, kSolid = 0xFF000000, kClear = 0x00000000;
constexpr WPARAM kSystemCommandMask = 0xFFF0;

void SetGradient(IYWElement* element, DWORD top, DWORD bottom) {
    const auto color = Util::YW::Make<IYWColor>();
    if (!element || !color) return;
    color->SetColor(top);
    color->SetGradient(top != bottom, top, bottom);
    element->SetBackground(color);
}

}  // namespace

bool WindowMessages::PreMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id != YWM_MOUSEWHEEL || !IsWindowEnabled(m_player.GetHwnd()) || m_player.State().GetPhase() == PlayPhase::Stopped)
        return false;
    POINT point{static_cast<LONG>(message.arg[0]), static_cast<LONG>(message.arg[1])};
    Util::YW::DPI::ScalePOINT(point);
    const RECT panel = m_player.Frames().rightPanel.GetRect();
    if (m_player.IsRightPanelFrameShown() && PtInRect(&panel, point)) return false;
    const auto& media = m_player.GetMediaCtrl();
    const WPARAM wheel = static_cast<WORD>(message.arg[3]) | static_cast<WPARAM>(static_cast<WORD>(message.arg[2])) << 16;
    const LPARAM place = static_cast<LPARAM>(static_cast<WORD>(point.x)) | static_cast<LPARAM>(static_cast<WORD>(point.y)) << 16;
    return media && media->ForwardMessage(WM_MOUSEWHEEL, wheel, place) == 0;
}

bool WindowMessages::OnMessage(IYWElement* source, const tagBaseArg& message) {
    const bool ownWindow = source == static_cast<IYWElement*>(m_player.GetFrameworkWindow());
    switch (message.id) {
        case YWM_MOUSEMOVE: OnMouseMove({static_cast<LONG>(message.arg[0]), static_cast<LONG>(message.arg[1])}); return false;
        case YWM_LBUTTONDBLCLK:
            if (source != static_cast<IYWElement*>(m_player.Frames().liveLoading.Get()) || !m_player.GetMediaCtrl()) return false;
            m_player.GetMediaCtrl()->ExecuteCommand(CommandId::FullScreen);
            return true;
        case YWM_CAPTIONDBLCLK:
            if (const auto& media = m_player.GetMediaCtrl())
                media->ExecuteCommand(m_player.IsNearlyMaximizedState() || IsZoomed(m_player.GetHwnd()) ? CommandId::Restore
                                                                                                        : CommandId::Maximize);
            return true;
        case YWM_SIZECHANGED:
            if (source == static_cast<IYWElement*>(m_player.Frames().playerMainContainer.Get())) m_player.State().SendSizeEvent();
            return false;
        case YWM_COMMAND: return OnFrameCommand(static_cast<UINT>(message.arg[0]));
        default: break;
    }
    if (!ownWindow) return false;
    switch (message.id) {
        case YWM_SIZED: OnSized(message.arg[0] == 1); break;
        case YWM_MOVED: OnMoved(); break;
        case YWM_USERSIZED: m_player.Modes().RememberRect(); break;
        case YWM_SHOWNORHIDDEN: OnShown(message.arg[0] != 0); break;
        case YWM_ACTIVATED: OnActivated(message.arg[0] != 0); break;
        case YWM_SYSCOMMAND: return OnSystemCommand(static_cast<UINT>(message.arg[0] & kSystemCommandMask));
        case YWM_PAINTENDED:
            if (static const bool collects = business::GetRemoteConfigBoolean(L"pc_collect_zelvan_player_dlg_fps", false);
                collects)
                business::CollectZelvanPlayerDlgDrawFrame();
            break;
        default: break;
    }
    return false;
}

bool WindowMessages::OnFrameCommand(UINT command) {
    switch (command) {
        case FRAME_TOGGLETOPMOST: m_player.Modes().ToggleTopMost(); return true;
        case FRAME_ENTERMINIMODE:
            if (m_player.Media().IsMiniModeJumpToPendant()) {
                m_player.Modes().JumpToDesktopPendant();
                m_player.Close();
            } else {
                m_player.Modes().SetMiniMode();
            }
            return true;
        case FRAME_LEAVEMINIMODE: m_player.Modes().ExitMiniMode(false); return true;
        default: return false;
    }
}

// In mini mode the bars come with the mouse.
void WindowMessages::OnMouseMove(POINT point) {
    if (!m_player.IsMiniMode()) return;
    if (std::abs(point.x - m_lastMouse.x) < kLeastMouseWay && std::abs(point.y - m_lastMouse.y) < kLeastMouseWay) return;
    m_lastMouse = point;
    m_player.Geometry().ShowControlBars(true);
}

void WindowMessages::OnSized(bool minimized) {
    if (minimized) return;
    m_player.StartSizeReport();
    LONG border = 0;  // what of a maximised window lies outside the screen
    if (!m_player.IsFullScreen() && m_player.Geometry().IsNearlyMaximized())
        border = Util::YW::DPI::UnscaleX(GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME));
    m_player.Frames().wrapper.SetMargin({border, border, border, border});
    m_player.TopBar().Relayout();
    m_player.BottomBar().Relayout();
    m_player.Geometry().Relayout();
    m_player.Geometry().PlaceSatellites();
}

void WindowMessages::OnMoved() {
    if (IsIconic(m_player.GetHwnd())) return;
    m_player.BottomBar().Relayout();
    m_player.TopBar().OnPlayerMoveOrSize();
    m_player.Geometry().PlaceSatellites();
    m_player.Notify(L"PlayerDlgMoveOrSizeChange");
}

void WindowMessages::OnActivated(bool active) {
    if (active && business::GetZelvanTopWindow() != m_player.GetHwnd()) {
        business::SetZelvanTopWindow(m_player.GetHwnd());
        m_player.Notify(L"OnMainProcessTopWindowChange", L"player");
    }
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>()) coordinator->SetActivation(active ? 0 : 1);
}

void WindowMessages::OnShown(bool shown) {
    WhitelistUploadLogMgr::GetInstance().CheckUploadLog(shown ? UploadLogEvent::PlayerShown : UploadLogEvent::PlayerHidden);
    if (shown) {
        m_player.HoldPlayback(false);
        OnActivated(true);
        m_player.BottomBar().ShowSliderBarProgressWnd(!m_player.IsMiniMode() && !m_player.IsFullScreen());
    } else {
        m_player.BottomBar().HideAllPopups();
        m_player.BottomBar().HideFormatTips();
    }
}

void WindowMessages::OnFullScreen() {
    if (m_restore == Restore::Maximized) m_restore = Restore::ToNormalPlace;
}

bool WindowMessages::OnSystemCommand(UINT command) {
    switch (command) {
        case SC_MINIMIZE:
            Minimize();
            if (m_restore == Restore::ToNormalPlace) m_restore = Restore::ToNormalPlaceLater;
            return true;
        case SC_MAXIMIZE:
            m_restore = Restore::Maximized;
            m_normalPlace = m_player.GetWindowRect();
            m_player.Geometry().SetNearlyMaximizedState(true);
            ReportClickExposure(L"player", L"", L"", L"player_maxmode", kExposureEvent, L"");
            return false;
        case SC_RESTORE:
            m_player.Geometry().SetNearlyMaximizedState(false);
            if (m_restore == Restore::ToNormalPlace && m_normalPlace) {
                const WINDOWPLACEMENT placement{.showCmd = SW_SHOWNORMAL, .rcNormalPosition = *m_normalPlace};
                SetWindowPlacement(m_player.GetHwnd(), &placement);
            }
            m_restore = m_restore == Restore::ToNormalPlaceLater ? Restore::ToNormalPlace : Restore::None;
            m_player.SetTimeout(TIMER_SHOW_BARS, kShowBarsMs);
            if (std::exchange(m_pausedByMinimize, false) && m_player.State().GetPlayState() == 2 && PausesWhenMinimized())
                m_player.GetMediaCtrl()->ExecuteCommand(CommandId::PlayPause);
            m_player.Notify(L"OnWindowRestored", L"player");
            return false;
        default: return false;
    }
}

bool WindowMessages::PausesWhenMinimized() {
    int pauses = 0;
    if (ISettings* settings = GetSharedSibling<ISettings>())
        settings->GetConfigInt(L"Player", L"enablePauseWhenMinimize", &pauses);
    return pauses == 1;
}

void WindowMessages::Minimize() {
    m_player.BottomBar().ShowSliderBarProgressWnd(false);
    m_player.BottomBar().ShowBar(false);
    m_player.TopBar().UpdateDanmuTop(false);
    if (m_player.State().GetPlayState() == 1 && PausesWhenMinimized()) {
        m_player.GetMediaCtrl()->ExecuteCommand(CommandId::PlayPause);
        m_pausedByMinimize = true;
    }
    m_player.ShowWindow(SW_MINIMIZE);
    if (const HWND mainWindow = business::GetZelvanDlgHwnd(); ::IsWindowVisible(mainWindow)) SetFocus(mainWindow);
    const auto host = QueryFor<IOrvionHost>(GetModelHostObject());
    if (host && m_player.State().GetPhase() != PlayPhase::Stopped && !std::exchange(m_hostKnowsMinimize, true))
        host->SetMinimized(TRUE);
    m_player.Notify(L"OnWindowMinimized", L"player");
}

void WindowMessages::UpdateBarBackgrounds() {
    const bool floating = m_player.IsMiniMode() || m_player.Media().IsFullScreenView();
    SetGradient(m_player.TopBar().GetToolbarRoot(), floating ? kSolid : kBarColor, floating ? kClear : kBarColor);
    SetGradient(m_player.BottomBar().GetBarRoot(), floating ? kClear : kBarColor, floating ? kSolid : kBarColor);
}
