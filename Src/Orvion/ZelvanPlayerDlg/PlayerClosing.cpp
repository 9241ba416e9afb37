/*
 * Takes the player off the screen in three ways: a user's close that ends the play, a hide by the
 * host that leaves the play running, and a step to the home view that only drops topmost. The
 * close runs from outside in: the active-player mark and the window modes go first, then the
 * window disappears, then the play stops, and the host's callback comes last. OnNewPlay must run
 * for each play, since it clears the closed flag that RequestUserClose tests and sets whether the
 * close leads to the home view.
 */
#include "Src/Orvion/ZelvanPlayerDlg/PlayerClosing.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Messages.h"

void PlayerClosing::CloseByUser() {
    LogInfo(L"用户主动停止播放");
    // Set before any outside call, so that a RequestUserClose arriving from one of them returns at
    // once instead of running the close again.
    m_userClosed = true;
    business::SendExitCocosProcessEvent();
    SetLastOpenOrvionSource(0);
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
        coordinator->HandOverWindow(m_player.GetFrameworkWindow());
    m_player.Notify(L"CloseZelvanPlayerDlgWnd");
    m_player.Notify(L"CloseDialogueWebWnd");
    // Kept in a local because the mark is cleared on the next line, while the decision about
    // TellDaemon comes at the end. Another player's mark stays untouched.
    const bool wasActive = business::GetActivePlayerType() == business::kOrvionActivePlayer;
    if (wasActive) business::SetActivePlayerType(business::kNoActivePlayer);

    // Must come before HideWindow, whose RememberRect would otherwise run while the window still
    // fills the screen.
    m_player.Modes().ExitFullWindow();
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->ShowPluginYWWnd(FALSE);
    m_player.BottomBar().ShowSliderBarProgressWnd(false);
    HideWindow();
    if (const auto host = QueryFor<IOrvionHost>(GetModelHostObject())) host->SetMinimized(FALSE);
    // Left only once the window is hidden, so the change of mode isn't seen.
    if (m_player.IsMiniMode()) m_player.Modes().ExitMiniMode(true);

    m_player.Road().OnUserClose();
    m_player.StopPlay();
    // The next play thus finds the background showing, not the end panel of this one.
    m_player.Frames().playerBackground.SetHidden(false);
    m_player.Frames().endPanel.SetHidden(true);
    m_player.Notify(L"OnWindowClose", L"player");
    business::SetCommonInfo(L"change_language_tip", L"0");
    business::SetCommonInfo(L"player_language", L"");
    if (wasActive && m_closedByButton) TellDaemon();
    ZelvanPlayerCallback* const callback = m_player.GetCallback();
    // Stays the last step, as the host may end the player inside it; no member may be touched
    // afterwards.
    if (callback && m_showHomeOnClose) callback->NotifyShowHome(true);
}

// The window is restored unseen first, so that the next play finds it neither minimised nor maximised.
void PlayerClosing::HideWindow() {
    const HWND window = m_player.GetHwnd();
    const LONG_PTR style = GetWindowLongW(window, GWL_EXSTYLE);
    SetWindowLongW(window, GWL_EXSTYLE, style | WS_EX_LAYERED);
    SetLayeredWindowAttributes(window, 0, 0, LWA_ALPHA);
    if (IsIconic(window)) m_player.ShowWindow(SW_RESTORE);
    // Tested again after the first restore: a window minimised from the maximised state comes back
    // maximised and needs a second SW_RESTORE to reach its normal size.
    if (IsZoomed(window)) m_player.ShowWindow(SW_RESTORE);
    m_player.Modes().RememberRect();
    m_player.ShowWindow(SW_HIDE);
    // Opacity goes back to 255 before the old style does. If the window was layered already, it
    // keeps that style and would otherwise stay invisible at the next show.
    SetLayeredWindowAttributes(window, 0, 255, LWA_ALPHA);
    SetWindowLongW(window, GWL_EXSTYLE, style);
}

// A client whose only window was the player ends with it when the user wants that.
void PlayerClosing::TellDaemon() {
    constexpr WPARAM kPlayerClosed = 111;
    // Both settings must be changed from their defaults, enableSingle to nonzero and close_mode to
    // 0; with neither stored, nothing is posted.
    if (GetConfigInt(L"Player", L"enableSingle", 0) && GetConfigInt(L"Setup", L"close_mode", 1) == 0)
        PostMessageW(business::GetZelvanDaemonWnd(), WM_COMMAND, kPlayerClosed, 0);
}

void PlayerClosing::RequestUserClose() {
    if (!m_userClosed) CloseByUser();
}

void PlayerClosing::OnNewPlay(bool showHomeOnClose) {
    m_userClosed = false;
    m_showHomeOnClose = showHomeOnClose;
}

void PlayerClosing::OnSwitchDisplay(bool show) {
    // A stopped player isn't brought back, nor is the live media window; hiding works in every
    // phase.
    if (show && m_player.State().GetPhase() == PlayPhase::Stopped) return;
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->ShowPluginYWWnd(show);
    if (show) {
        // Shown without activation, so the host's switch doesn't take the focus from the window in
        // use.
        m_player.ShowWindow(SW_SHOWNOACTIVATE);
        if (!m_player.Modes().IsPlayerHidden()) m_player.Geometry().ShowControlBars(true);
    } else {
        if (m_player.IsMiniMode()) m_player.Geometry().ShowControlBars(false);
        m_player.BottomBar().ShowSliderBarProgressWnd(false);
        m_player.ShowWindow(SW_MINIMIZE);
        m_player.ShowWindow(SW_HIDE);
    }
}

void PlayerClosing::GoHome() {
    // Asks the window itself whether it is topmost. A topmost player would stay above the home
    // view, so that is cancelled before the callback.
    if (GetWindowLongW(m_player.GetHwnd(), GWL_EXSTYLE) & WS_EX_TOPMOST) {
        m_player.TopBar().SetTopmostBtnCheck(false);
        if (const auto& media = m_player.GetMediaCtrl()) media->ExecuteCommand(CommandId::CancelTopmost);
    }
    if (ZelvanPlayerCallback* callback = m_player.GetCallback()) callback->NotifyShowHome(false);
}
