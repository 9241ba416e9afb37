// The user's close, which stops the play and hides the player, and what else takes it off the screen.
#pragma once

class CZelvanPlayerDlg;

class PlayerClosing {
public:
    explicit PlayerClosing(CZelvanPlayerDlg& player) : m_player(player) {}

    void CloseByUser();               // the host may end the player inside
    void RequestUserClose();          // the same, unless the user has closed it already
    void OnSwitchDisplay(bool show);  // the host hides or shows the player with all its windows; the play goes on
    void GoHome();

    void OnNewPlay(bool showHomeOnClose);
    void SetClosedByButton(bool byButton) { m_closedByButton = byButton; }

private:
    void HideWindow();
    void TellDaemon();

    CZelvanPlayerDlg& m_player;
    bool m_userClosed = false;
    bool m_closedByButton = true, m_showHomeOnClose = true;
};
