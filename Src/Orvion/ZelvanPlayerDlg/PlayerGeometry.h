// Where the frames of the player, its bars and the windows over the video stand.
#pragma once

#include "Windows/Types.h"

class CZelvanPlayerDlg;

class PlayerGeometry {
public:
    explicit PlayerGeometry(CZelvanPlayerDlg& player) : m_player(player) {}

    void Relayout();
    // In a normal window the bars are part of it, else they float over the video.
    void ShowControlBars(bool show);
    void UpdateRightPanelFrame(bool show);  // the docked panel; stays hidden in full screen and mini mode
    void ToggleRightPanel();

    // A maximised window hangs over the work area with its border.
    bool IsNearlyMaximized() const;
    bool IsNearlyMaximizedState() const { return m_nearlyMaximized; }
    void SetNearlyMaximizedState(bool on);

    void PlaceSatellites();  // windows that float over the video follow it
    void UpdateTipsPosition(bool aboveBar);

private:
    CZelvanPlayerDlg& m_player;
    bool m_nearlyMaximized = false;
};
