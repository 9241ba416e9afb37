// The user's close, which stops the play and hides the player, and the end of its window.
#pragma once

#include "Windows/Types.h"

class CZelvanPlayerDlg;

class PlayerClosing {
public:
    explicit PlayerClosing(CZelvanPlayerDlg& player) : m_player(player) {}

    void CloseByUser();         // hides the player
    void RequestUserClose();    // the same, unless the user has closed it already
    void OnWindowDestroyed();
    void OnSwitchDisplay(bool show);  // the host hides or shows the player with all its windows
    void GoHome();

    void OnNewPlay(bool showHomeOnClose);
    void SetClosedByButton(bool byButton) { m_closedByButton = byButton; }
    bool IsExiting() const { return m_exiting; }
    bool IsUserClosed() const { return m_userClosed; }

private:
    CZelvanPlayerDlg& m_player;
    bool m_exiting = false, m_userClosed = false;
    bool m_closedByButton = true, m_showHomeOnClose = true;
};
