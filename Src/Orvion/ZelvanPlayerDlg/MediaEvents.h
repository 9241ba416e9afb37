// What the media control reports of the play: title, video information, advertisements, the end, full screen.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/PlayerEvents.h"

class CZelvanPlayerDlg;

class MediaEvents final : public CCtrlEvent {
public:
    explicit MediaEvents(CZelvanPlayerDlg& player);
    ~MediaEvents();

    const CComPtr<ICtrl>& GetMediaCtrl();  // advises the events when it gets hold of it
    bool IsHeld() const { return m_mediaCtrl != nullptr; }
    const CString& GetTitle() const { return m_title; }
    bool IsFullScreenView() const { return m_fullScreenView; }
    bool IsAdPlaying() const { return m_adPlaying; }
    void OnNewPlay();
    void OnUserClose();
    void OnWindowDestroyed();

    // Invites the user to log in for a better definition, or falls back to one that he may see.
    void CheckLoginFormatTip(int mode);
    bool IsMiniModeJumpToPendant();

private:
    CZelvanPlayerDlg& m_player;
    CComPtr<ICtrl> m_mediaCtrl;
    CString m_title;
    bool m_fullScreenView = false;
    bool m_adPlaying = false;
};
