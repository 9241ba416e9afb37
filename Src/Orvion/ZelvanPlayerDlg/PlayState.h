// What the play control reports: playing, paused, stopped, progress, loading.
#pragma once

#include "Src/Include/ClientEvents.h"
#include "Src/Include/PlayerEvents.h"

class CZelvanPlayerDlg;

enum class PlayPhase { None, Playing, Stopped, Paused };

class PlayState final : public CPlayerEvent, public CZelvanCommandEvent {
public:
    explicit PlayState(CZelvanPlayerDlg& player);
    ~PlayState();

    PlayPhase GetPhase() const { return m_phase; }
    bool HasPlayed() const { return m_played; }
    void OnStartPlaySession(const CString& playGuid);
    void OnLoadingTimer();  // the next picture of the loading animation
    void OnStopTimer();     // nothing has played since the stop: hides the video
    void OnWindowDestroyed();

private:
    CZelvanPlayerDlg& m_player;
    PlayPhase m_phase = PlayPhase::None;
    bool m_played = false;
};
