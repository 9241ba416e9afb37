// The user's close, which stops the play and hides the player.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Messages.h"

namespace {

// Answers whether this player was the active one.
bool GiveUpActivePlayer() {
    // Another player may have become active since; its entry is left alone.
    const bool wasActive = business::GetActivePlayerType() == business::kOrvionActivePlayer;
    if (wasActive) business::SetActivePlayerType(business::kNoActivePlayer);
    return wasActive;
}

}  // namespace

void CZelvanPlayerDlg::Close() {
    // The features hear of it before the base class closes the window, while they can still use
    // it.
    Tell(&PlayerFeature::OnHostClose);
    NotifyHub(L"CloseDialogueWebWnd");
    GiveUpActivePlayer();
    CQJYWWindow::Close();
}

// Ends in hiding the player, not in Close, so the window can be shown again.
bool CZelvanPlayerDlg::OnUserClose() {
    CloseByUser();
    return false;
}

void CZelvanPlayerDlg::RequestUserClose() {
    // A second request does nothing once the play is closed, unless the window has been shown
    // again since.
    if (!GetPlayStatus().userClosed || m_shownAfterClose) CloseByUser();
}

void CZelvanPlayerDlg::CloseByUser() {
    // The steps below call out to features, the hub and the client. The closing state keeps a
    // request that comes back from one of them from starting a second close inside the first.
    if (!m_pWnd || GetPlayStatus().closing) return;
    LogInfo(L"用户主动停止播放");
    m_road->BeginUserClose();
    m_shownAfterClose = false;
    m_geometry->HandOverWindow();
    NotifyHub(L"CloseZelvanPlayerDlgWnd");
    NotifyHub(L"CloseDialogueWebWnd");
    // The answer has to be kept from here: the call gives up the active role, so TellDaemon's
    // condition could not find it out later.
    const bool wasActive = WithdrawFromClient();

    m_modes->HideForClose();
    if (const auto host = GetModelHostObject()) host->SetMinimized(FALSE);
    m_road->StopForUserClose();
    SetCover(&Covers::advertisement, false);
    SetTitle(L"Zelvan播放器");
    Tell(&PlayerFeature::OnUserClose);

    if (m_callback && m_road->ShowsHomeOnClose()) m_callback->NotifyShowHome(true);
    if (ICtrl* media = GetMediaCtrl()) media->NotifyUserCloseEnd();
    NotifyHub(L"OnWindowClose", L"player");
    if (wasActive && m_closedByButton) TellDaemon();
    if (IPlayerCtrl* control = GetPlayCtrl()) control->NotifyPlayerClosed();
    // The second round for the features. OnUserClose came right after the play was stopped; this
    // one comes when the client and the control have been told too.
    Tell(&PlayerFeature::OnClosed);
    m_road->EndUserClose();
}

// What the client keeps for this player and its play. Answers whether it was the active one.
bool CZelvanPlayerDlg::WithdrawFromClient() {
    SetLastOpenOrvionSource(0);
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->ShowPluginYWWnd(FALSE);
    const bool wasActive = GiveUpActivePlayer();
    // If this player was active, the type has just been cleared and the code goes on. If neither
    // this nor another player was, the shared values are still reset, but the answer is false.
    if (business::GetActivePlayerType() != business::kNoActivePlayer) return false;  // what follows belongs to that one
    business::SendExitCocosProcessEvent("");
    business::SetCommonInfo(L"change_language_tip", L"0");
    business::SetCommonInfo(L"player_language", L"");
    return wasActive;
}

// A client whose only window was the player ends with it when the user wants that.
void CZelvanPlayerDlg::TellDaemon() const {
    constexpr WPARAM kPlayerClosed = 111;
    // Both settings are needed, and their defaults, 0 and 1, post nothing. The message is posted
    // and not sent, so the close runs to its end without waiting for the daemon.
    if (GetConfigInt(L"Player", L"enableSingle", 0) && GetConfigInt(L"Setup", L"close_mode", 1) == 0)
        PostMessageW(business::GetZelvanDaemonWnd(), WM_COMMAND, kPlayerClosed, 0);
}

void CZelvanPlayerDlg::GoHome() {
    Tell(&PlayerFeature::OnGoHome);
    // A topmost player would stay above an ordinary home window, so it gives that up before home
    // is shown.
    if (GetWindowLongW(m_hWnd, GWL_EXSTYLE) & WS_EX_TOPMOST) Execute(CommandId::CancelTopmost);
    if (m_callback) m_callback->NotifyShowHome(false);
}
