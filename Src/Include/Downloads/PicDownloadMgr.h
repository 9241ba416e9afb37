// Fetches one picture for the window that owns it.
#pragma once

#include "Client/Larder/PictureData.h"
#include "Src/Include/Events/ClientEvents.h"

class CPicDownloadMgr;

struct IPicDownloadMgrCallback {
    // The picture is there or has failed. This may come during Download.
    virtual void OnPicDownloadFinished(CPicDownloadMgr* manager) = 0;

protected:
    ~IPicDownloadMgrCallback() = default;
};

enum class PicDownloadState { None, Downloading, Done, Failed };

class CPicDownloadMgr final : private IPicDataCallback, private CZelvanCommandEvent {
public:
    explicit CPicDownloadMgr(IPicDownloadMgrCallback* owner);
    ~CPicDownloadMgr();

    // The fallback is tried when the picture cannot be had. The same address again only tells the picture that is there.
    PicDownloadState Download(const CString& url, const CString& fallbackUrl = {});

    PicDownloadState GetDownloadState() const { return m_state; }
    const CString& GetLocalPicPath() const { return m_file; }
    const CString& GetPicUrl() const { return m_url; }

private:
    void OnGetPicDataFinished(int a, const wchar_t* url, const wchar_t* file, int b) override;
    void OnNetConnectionChanged(bool connected) override;

    void Fetch(const CString& url);
    void End(PicDownloadState state);

    IPicDownloadMgrCallback* const m_owner;
    CComPtr<IPictureData> m_pictures;
    CString m_url, m_fallbackUrl, m_file;
    PicDownloadState m_state = PicDownloadState::None;
};
