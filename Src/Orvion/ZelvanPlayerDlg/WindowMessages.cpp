// What the player does on the messages of its own window.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Setupkit/Settings.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

// Windows uses the low four bits of a system command for itself. A double click on the caption can
// send 0xF032, which only after masking equals SC_MAXIMIZE, 0xF030.
constexpr WPARAM kSystemCommandMask = 0xFFF0;

// Only the value 1 switches this on; without the settings service the playback goes on.
bool PausesWhenMinimized() {
    int pauses = 0;
    if (ISettings* settings = GetSharedSibling<ISettings>())
        settings->GetConfigInt(L"Player", L"enablePauseWhenMinimize", &pauses, ConfigStore::User);
    return pauses == 1;
}

}  // namespace

// The features merely watch mouse moves and button releases here. Only a wheel message can be
// swallowed, and only when the media control took it.
bool CZelvanPlayerDlg::PreMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id == YWM_MOUSEMOVE || message.id == YWM_LBUTTONUP) Tell(&PlayerFeature::OnWindowMouse, message);
    return message.id == YWM_MOUSEWHEEL && ForwardWheel(message);
}

// Over a panel the wheel scrolls it.
bool CZelvanPlayerDlg::ForwardWheel(const tagBaseArg& message) {
    POINT point = GetMessagePoint(message);
    // The point is scaled in place, so the panel test and the forwarded message below work with
    // the same scaled coordinates.
    Util::YW::DPI::ScalePOINT(point);
    const CComPtr<ICtrl> media = GetMediaCtrl();
    if (!media || !IsWindowEnabled(m_hWnd) || GetPlayStatus().phase == PlayPhase::Stopped || m_geometry->IsOverPanel(point))
        return false;
    // Rebuilds the wParam of WM_MOUSEWHEEL, with the key flags in the low word and the signed
    // distance in the high one. The casts cut each to 16 bits: a distance of -120 becomes 0xFF88
    // and, without keys, gives 0xFF880000.
    const WPARAM wheel = static_cast<WORD>(message.arg[3]) | static_cast<WPARAM>(static_cast<WORD>(message.arg[2])) << 16;
    return media->ForwardMessage(WM_MOUSEWHEEL, wheel, MakePointParam(point.x, point.y)) == 0;
}

// The features hear of each message first. The first switch then deals with messages from whatever
// element, the second only with those of the window itself. True keeps the framework from going on
// with the message.
bool CZelvanPlayerDlg::OnMessage(IYWElement* source, const tagBaseArg& message) {
    Tell(&PlayerFeature::OnWindowMessage, source, message);
    switch (message.id) {
        case YWM_MOUSEMOVE:
        case YWM_MOUSELEAVE: FollowMouse(source, message); return false;
        case YWM_CAPTIONDBLCLK: Execute(m_view.maximized ? CommandId::Restore : CommandId::Maximize); return true;
        case YWM_COMMAND:
            Tell(&PlayerFeature::OnFrameCommand, FrameCommand{static_cast<UINT>(message.arg[0])}, message.arg[1], message.arg[2]);
            return true;
        case YWM_SIZECHANGED:
            if (m_geometry->IsVideoArea(source)) PublishView();
            return false;
        default: break;
    }
    // Child elements send messages of these kinds too; without this check their moves and sizes
    // would pass for the window's.
    if (source != static_cast<IYWElement*>(m_pWnd.Get())) return false;
    switch (message.id) {
        case YWM_SIZED:
            if (message.arg[0] == SIZE_MINIMIZED)
                m_geometry->HandOverWindow();
            else
                m_pausedByMinimize = false;  // back by whatever way
            PublishView();
            break;
        case YWM_MOVED: PublishView(); break;
        case YWM_ACTIVATED:
            // Only gaining the activation counts, not losing it.
            if (message.arg[0]) FollowWriterSoon();
            break;
        case YWM_SIZINGSTARTED:
        case YWM_SIZINGENDED:
            m_geometry->SetDragged(message.id == YWM_SIZINGSTARTED);
            PublishView();
            break;
        case YWM_USERSIZED: m_modes->RecordUserWndSize(); break;
        case YWM_SHOWNORHIDDEN:
            if (message.arg[0] && !m_minimizing && !GetPlayStatus().closing) {  // those show it on its way out
                m_shownAfterClose = true;
                m_modes->OnShown();
                m_road->OnWindowShown();
            }
            PublishView();
            break;
        case YWM_SYSCOMMAND: return OnSystemCommand(static_cast<UINT>(message.arg[0] & kSystemCommandMask));
        default: break;
    }
    return false;
}

// The video's own window tells of the pointer while it shows; this is for all that lies in its place at other times.
void CZelvanPlayerDlg::FollowMouse(IYWElement* source, const tagBaseArg& message) {
    if (message.id == YWM_MOUSELEAVE) {
        if (m_geometry->IsVideoArea(source)) Tell(&PlayerFeature::OnVideoMouseLeave);
        return;
    }
    // One copy stays unscaled for the comparison with the last position, the other is scaled for
    // the video's rectangle.
    POINT point = GetMessagePoint(message), pixel = point;
    // Worked out ahead of the condition, so that the comparison also runs for moves over the
    // video, where the || below would skip it.
    const bool wentFar = HasMovedFar(point, m_lastMouse);
    if (PtInRect(&m_view.video, Util::YW::DPI::ScalePOINT(pixel)) || (m_view.highQuality && wentFar)) m_road->OnVideoMouseMove();
}

// The framework maximises and restores afterwards.
bool CZelvanPlayerDlg::OnSystemCommand(UINT command) {
    switch (command) {
        case SC_MINIMIZE: Minimize(); return true;
        case SC_MAXIMIZE:
            // Has to run before the framework acts, because it notes the panel's state of the
            // window that is not yet maximised.
            m_modes->BeforeMaximize();
            if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>(); liveMedia && !GetProgram().IsLocal())
                liveMedia->UpdatePluginLayout();
            ReportExposure(L"player_maxmode");
            return false;
        case SC_RESTORE:
            m_modes->BeforeRestore();
            // The exchange stands first so that the mark is cleared whatever the other checks say.
            // PlayPause is a toggle: if the user has already resumed the playback, sending it
            // would pause it again, hence the check for the paused state.
            if (std::exchange(m_pausedByMinimize, false) && !GetProgram().IsLive() && GetPlayState() == PLAYSTATE_PAUSED &&
                PausesWhenMinimized())
                Execute(CommandId::PlayPause);
            NotifyHub(L"OnWindowRestored", L"player");
            return false;
        case SC_CLOSE:
            // Without a media control nobody could carry out the command, so closing is left to
            // the framework.
            if (!GetMediaCtrl()) return false;
            Execute(CommandId::ClosePlayer);
            return true;
        default: return false;
    }
}

void CZelvanPlayerDlg::Minimize() {
    if (!IsWindowVisible()) return;  // it would come back to the taskbar
    // Decided before anything changes. Only a running playback that is not live is paused, as the
    // toggle would start a paused one.
    const bool pauses = !GetProgram().IsLive() && GetPlayState() == PLAYSTATE_PLAYING && PausesWhenMinimized();
    if (pauses) Execute(CommandId::PlayPause);
    MinimizeWindow();
    // Or-ing keeps an earlier mark: a second minimise finds the playback paused already, gives
    // false here and must not forget who paused it.
    m_pausedByMinimize |= pauses;
    if (const HWND mainWindow = business::GetZelvanDlgHwnd(); ::IsWindowVisible(mainWindow)) SetFocus(mainWindow);
    const auto host = GetModelHostObject();
    LONG wanted = 0;
    if (host) host->IsMinimizeNoticeWanted(&wanted);
    // The exchange comes last, so the host counts as told only when it really is, and it is told
    // once. Without a host, wanted stays 0 and the call is not reached.
    if (wanted && GetPlayStatus().phase != PlayPhase::Stopped && !std::exchange(m_hostWasToldOfMinimize, true))
        host->SetMinimized(TRUE);
    NotifyHub(L"OnWindowMinimized", L"player");
    m_geometry->HandOverWindow();
}
