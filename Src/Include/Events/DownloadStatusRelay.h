// Follows the user's video downloads for a page: tells the status of each one that has changed, from the main loop.
#pragma once

#include "Client/ZelvanDownload/VideoDownloads.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

#include <functional>

class DownloadStatusRelay final : private ZVDownload::CommonDownloadEvent {
public:
    // "paused", "queued", "downloading", "completed", "error" or "none".
    using Handler = std::function<void(const CString& taskId, const char* status)>;

    DownloadStatusRelay(const CString& ownerName, Handler handler);

    const char* GetStatus(const CString& taskId) const;  // "none" while the download library is missing

private:
    void OnDownloadTaskChanged(IDispatch* task) override;

    const Handler m_handler;
    CComPtr<IVideoDownloadManager> m_manager;
    AliveToken m_alive;
};
