// Normal window, full screen and mini mode; topmost and hidden.
#pragma once

#include "Windows/Types.h"

#include <optional>

class CZelvanPlayerDlg;

constexpr SIZE kNormalMinSize{720, 415}, kMiniMinSize{420, 236};

class WindowModes {
public:
    explicit WindowModes(CZelvanPlayerDlg& player) : m_player(player) {}

    bool IsMiniMode() const { return m_miniMode; }
    // Without a rectangle (layout units) the window stands where the user had it in mini mode, else in the middle of the
    // screen with this size.
    void SetMiniMode(const RECT* rect = nullptr, SIZE size = kMiniMinSize);
    void ExitMiniMode(bool byUserClose);
    void JumpToDesktopPendant();  // plays on in the client's small window on the desktop

    void OnPlayerFullScreen(bool fullScreen);  // the play control has changed over
    void ExitFullWindow();
    void SetWindowStyle(bool fullScreen);

    RECT GetNormalRect() const;  // layout units; outside of mini mode and full screen
    void RememberRect();                // the user has moved or sized the window

    bool IsTopMost() const { return m_topMost; }
    void ToggleTopMost();
    void SetHostHidden(bool hidden);
    void SetPlayerHidden(bool hidden);
    bool IsPlayerHidden() const { return m_playerHidden; }

private:
    void EnterFullScreen();
    void LeaveFullScreen();
    void ApplyMiniMode(bool on);
    void UpdateHiddenState();
    RECT GetDefaultNormalRect() const;

    CZelvanPlayerDlg& m_player;
    bool m_miniMode = false, m_wasMini = false;
    bool m_rightPanelWasShown = false;
    bool m_topMost = false;
    bool m_hostHidden = false, m_playerHidden = false, m_hidden = false;
    // Layout units.
    std::optional<RECT> m_normalRect, m_miniRect;
    RECT m_rectBeforeFullScreen;
};
