// What the play control reports: playing, paused, stopped, progress, loading; and the network, which plays depend on.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Dossier/Dossier.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Events/PlayerEvents.h"

class CZelvanPlayerDlg;

enum class PlayPhase { None, Playing, Stopped, Paused };

class PlayState final : public CPlayerEvent, public CZelvanCommandEvent, private dossier::IEvent {
public:
    explicit PlayState(CZelvanPlayerDlg& player);
    ~PlayState();

    PlayPhase GetPhase() const { return m_phase; }
    bool HasPlayed() const { return m_played; }
    LONG GetPlayState() const;  // as the play control says it: 0 stopped, 1 playing, 2 paused
    std::string GetPositionJson() const;

    void AdviseCommandEvent();
    void OnStartPlaySession(const CString& playGuid);
    void OnLoadingTimer();    // the next picture of the loading animation
    void OnStoppedTimer();    // nothing has played since the stop: hides the video
    void OnSizeEventTimer();  // tells the danmu renderer the size once more
    void SendSizeEvent();
    void OnWindowDestroyed();

private:
    void OnProgress(LONG kind, double position, double total) override;
    void OnMsg(PlayerMessage message, bool on) override;
    void OnLoading(bool on) override;
    void OnVideoMouseMove() override;
    void OnObject(IUnknown* object) override;
    void OnNetConnectionChanged(bool connected) override;
    void OnOpenDetail(const dossier::DetailRequest&) override {}
    void OnPlayVideo(const dossier::DetailRequest& request) override;

    void OnPlays();
    void OnStopped();
    void OnVideoReady();
    void SetPlayed(bool played);

    CZelvanPlayerDlg& m_player;
    CComPtr<IZelvanCommand> m_command;
    PlayPhase m_phase = PlayPhase::None;
    bool m_played = false, m_networkLost = false;
    double m_position = 0, m_duration = 0;  // seconds
    int m_loadingFrame = 0;
    std::string m_size;
};
