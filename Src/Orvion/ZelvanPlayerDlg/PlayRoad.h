// The road from a request to a playing video.
#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Src/Include/SSOParam.h"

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
    explicit PlayRoad(CZelvanPlayerDlg& player);
    ~PlayRoad();

    void PlayVideo(const wchar_t* command);
    void InitCorePlayer();
    HRESULT OpenSSO(const CString& text);  // 1: nobody answers it
    void OpenLocalFile();                  // asks the user for one
    bool PlayFile(const wchar_t* path, const wchar_t* extra = L"");

    PlayProgram& Program() { return m_program; }
    const CComPtr<IPlayerCtrl>& GetPlayCtrl() const { return m_playCtrl; }
    IQKZVPYWContainer* GetContainer() const { return m_container; }
    int GetRequestCount() const { return m_requestCount; }
    void UpdateBarModesForKind();
    void OnVideoReady() { m_reopenedAfterClose = false; }
    void OnUserClose();      // the next request opens the player anew
    void OnWindowDestroyed();  // lets go of the play control

private:
    CZelvanPlayerDlg& m_player;
    PlayProgram m_program;
    CComPtr<IPlayerCtrl> m_playCtrl;
    CComPtr<IQKZVPYWContainer> m_container;
    int m_requestCount = 0;
    bool m_reopenedAfterClose = true;
};
