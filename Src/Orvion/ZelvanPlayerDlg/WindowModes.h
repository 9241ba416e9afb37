// Normal window, full screen and mini mode; topmost and hidden.
#pragma once

#include "Windows/Types.h"

#include <optional>

class CZelvanPlayerDlg;

class WindowModes {
public:
    explicit WindowModes(CZelvanPlayerDlg& player) : m_player(player) {}

    bool IsMiniMode() const { return m_miniMode; }
    // A null rectangle (layout units): where the user had it, else the size in the corner that fits.
    void SetMiniMode(const RECT* rect, const SIZE* size, bool quiet);
    void ExitMiniMode(bool byUserClose);

    void OnPlayerFullScreen(bool fullScreen);  // the play control has changed over
    void ExitFullWindow();
    void SetWindowStyle();

    RECT GetDefaultNormalRect() const;  // layout units
    void RememberNormalRect();
    void RememberMiniRect();

    bool IsTopMost() const { return m_topMost; }
    void ToggleTopMost();
    void SetHostHidden(bool hidden);
    void SetPlayerHidden(bool hidden);
    bool IsPlayerHidden() const { return m_playerHidden; }

private:
    CZelvanPlayerDlg& m_player;
    bool m_miniMode = false;
    bool m_topMost = false;
    bool m_hostHidden = false, m_playerHidden = false;
};
