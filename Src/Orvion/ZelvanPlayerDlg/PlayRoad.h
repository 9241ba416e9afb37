// The road from a request to a playing video.
#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Src/Include/Services/SSOParam.h"

#include <optional>

class CZelvanPlayerDlg;

// What plays, as the request named it and the video's information corrected it.
struct PlayProgram {
    OpenType kind = OpenType::None;
    CString programId;  // a live's pid, else the vid
    CString cid, sid;
    CString definition, topicId, localFile;
    int format = 0;
};

class PlayRoad {
public:
    explicit PlayRoad(CZelvanPlayerDlg& player) : m_player(player) {}

    void PlayVideo(const wchar_t* command);
    bool PlayFile(const wchar_t* path, const wchar_t* extra = L"");  // false: not a file that can be played
    void OpenLocalFile();                                            // asks the user for one
    void InitCorePlayer();

    PlayProgram& Program() { return m_program; }
    const CComPtr<IPlayerCtrl>& GetPlayCtrl() const { return m_playCtrl; }
    CQKZVPYWContainer* GetContainer() const { return m_container; }
    // The present request's time in milliseconds; nothing when the detail page was loaded for another one.
    std::optional<DWORD> GetTimeSinceRequest(const CString& request) const;
    void UpdateBarModesForKind();

    void OnVideoReady() { m_reopenedAfterClose = false; }
    void OnUserClose();        // the next request opens the player anew
    void OnWindowDestroyed();  // lets go of the play control

private:
    HRESULT CreatePlayCtrl();
    CString MakeLocalCommand(const CString& command) const;
    void PrepareNewPlay();
    void StopIfOtherProgram(const SSOParam& request);
    void TakeProgram(const SSOParam& request);
    bool EnterRequestedMiniMode(const SSOParam& request);
    CString RewritePlayStatistic(const CString& command) const;

    CZelvanPlayerDlg& m_player;
    PlayProgram m_program;
    CComPtr<IPlayerCtrl> m_playCtrl;
    CComPtr<CQKZVPYWContainer> m_container;
    int m_requestCount = 0;  // names the request for the detail page
    DWORD m_requestTime = 0;
    bool m_programChanged = false;
    bool m_firstSpeedSent = false;
    bool m_reopenedAfterClose = true, m_showHomeOnClose = true;
};
