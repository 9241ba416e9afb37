// Where the frames of the player, its bars and the windows over the video stand.
#pragma once

#include "Windows/Types.h"

class CZelvanPlayerDlg;

class PlayerGeometry {
public:
    explicit PlayerGeometry(CZelvanPlayerDlg& player) : m_player(player) {}

    void Relayout();
    void ShowControlBars(bool show, bool delayed = false);
    void UpdateRightPanelFrame(bool show);  // the docked panel; stays hidden in full screen and mini mode
    void ToggleRightPanel();

    // The size and place of a maximised window whose border hangs outside the work area.
    bool IsNearlyMaximized() const;
    bool IsNearlyMaximizedState() const { return m_nearlyMaximized; }
    void SetNearlyMaximizedState(bool on) { m_nearlyMaximized = on; }

    // Windows that float over the video follow it.
    void PlaceSatellites();
    void UpdateTipsPosition(bool aboveBar);

private:
    CZelvanPlayerDlg& m_player;
    bool m_nearlyMaximized = false;
    int m_tipsBottomOffset = 0;
};
