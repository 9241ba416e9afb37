/*
 * Gets one picture onto the disk and tells the owner when it is there or has failed. Download sets
 * the addresses, Fetch asks the shared IPictureData, and the answer comes either at once or later
 * through OnGetPicDataFinished. Both ways lead to End, the one place that tells the owner. A
 * picture that failed is asked for again when the network comes back.
 */
#include "Src/Include/Downloads/PicDownloadMgr.h"

#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

CPicDownloadMgr::CPicDownloadMgr(IPicDownloadMgrCallback* owner) : m_owner(owner) {
    Advise(GetCommuInst());
}

CPicDownloadMgr::~CPicDownloadMgr() {
    if (m_pictures) m_pictures->StopCallbacks(this);
}

PicDownloadState CPicDownloadMgr::Download(const CString& url, const CString& fallbackUrl) {
    // Neither the state nor a running download changes here, and the owner is not told.
    if (url.IsEmpty() && fallbackUrl.IsEmpty()) return PicDownloadState::Failed;
    if (!url.IsEmpty() && url == m_url) {
        // The owner may start another download from this call, so the state is read again below.
        if (m_state == PicDownloadState::Done) End(m_state);
        if (m_state == PicDownloadState::Done || m_state == PicDownloadState::Downloading) return m_state;
    }
    m_url = url.IsEmpty() ? fallbackUrl : url;
    // m_url holds the first address to try: with only a fallback b, m_url is b and m_fallbackUrl
    // is empty.
    m_fallbackUrl = url.IsEmpty() || fallbackUrl == url ? CString() : fallbackUrl;
    m_file.Empty();
    Fetch(m_url);
    return m_state;
}

void CPicDownloadMgr::Fetch(const CString& url) {
    if (!m_pictures) m_pictures = GetSharedSibling<IPictureData>();
    // Without m_pictures the state stays None, and PictureSlot::Load relies on that.
    if (!m_pictures || url.IsEmpty()) return;

    int status = 0;
    CComBSTR file;
    m_pictures->FetchPicture(0, url, this, &status, &file, 0, 0);
    if (status == IPictureData::kFetching) {
        m_state = PicDownloadState::Downloading;
    } else if (!file.IsEmpty()) {
        m_file = file;
        End(PicDownloadState::Done);
    } else if (!m_fallbackUrl.IsEmpty() && url != m_fallbackUrl) {
        Fetch(m_fallbackUrl);  // without a network it may be on disk
    } else {
        End(PicDownloadState::Failed);
    }
}

void CPicDownloadMgr::OnGetPicDataFinished(int, const wchar_t* address, const wchar_t* path, int) {
    const CString url = address, file = path;
    if (url != m_url && url != m_fallbackUrl) return;  // the owner wants another picture by now
    if (!file.IsEmpty() && base::CheckFileExist(file)) {
        m_file = file;
        End(PicDownloadState::Done);
    } else if (url == m_url && !m_fallbackUrl.IsEmpty()) {
        Fetch(m_fallbackUrl);
    } else {
        LogInfo(L"图片下载失败,strUrl={},strImageName={}", UtilLQ::Network::GetLoggedUrl(ToUtf8(url.Str())), file);
        End(PicDownloadState::Failed);
    }
}

void CPicDownloadMgr::OnNetConnectionChanged(bool connected) {
    if (!connected || m_state != PicDownloadState::Failed) return;
    LogInfo(L"{}：恢复网络后，重新下载图片", UtilLQ::Network::GetLoggedUrl(ToUtf8(m_url.Str())));
    Fetch(m_url);
}

void CPicDownloadMgr::End(PicDownloadState state) {
    // Set first, since the owner reads it and may call Download from within the callback.
    m_state = state;
    if (m_owner) m_owner->OnPicDownloadFinished(this);
}
