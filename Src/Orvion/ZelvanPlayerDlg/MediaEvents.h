// What the media control reports of the play: title, video information, advertisements, the end, full screen.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/PlayStat/VodPlayStat.h"

class CZelvanPlayerDlg;

class MediaEvents final : public CCtrlEvent {
public:
    explicit MediaEvents(CZelvanPlayerDlg& player) : m_player(player) {}

    const CComPtr<ICtrl>& GetMediaCtrl();  // advises the events when it gets hold of it
    const CString& GetTitle() const { return m_title; }
    bool IsFullScreenView() const { return m_fullScreenView; }
    void SetLoginTipReady(bool ready);  // an advertisement at the start would cover the tip
    bool IsMiniModeJumpToPendant();
    void ShowLiveCorner(const CString& pid);  // the live's picture beside the title

    void OnNewPlay() { m_login = {}; }
    void OnWindowDestroyed();

private:
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnCommandExecuted(CommandId command, LONG value) override;
    void OnControlBarState(ULONG request) override;
    void OnViewStateChanged(bool fullScreen) override;
    void OnZelvanPlayerStartPlaySession(const CString& playGuid) override;
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override { ShowLiveCorner(pid); }
    void OnZelvanPlayerGetVInfo() override;
    void OnZelvanPlayerStatus(LONG status) override;
    void OnAdBegin(LONG adType) override;
    void OnAdEnd(LONG adType) override;
    void OnGetKloopInfo() override;
    void OnVideoTypeResult(const CString& firstId, const CString& secondId, LONG type) override;
    void OnDownloadSpeed(const CString& kiloBytesPerSecond) override;

    void CheckLoginFormatTip(int mode);
    void ApplyLoginFormatPolicy(int mode);
    bool MayLoginUnlock(int mode) const;

    CZelvanPlayerDlg& m_player;
    CComPtr<ICtrl> m_mediaCtrl;
    CVodPlayStat m_playStat;
    CString m_title;
    bool m_fullScreenView = false;

    // Logging in may unlock the best definition. The tip that says so comes once for each play, when all is known.
    struct {
        bool hasType = false, hasKloop = false, isReady = false, isShown = false;
    } m_login;
};
