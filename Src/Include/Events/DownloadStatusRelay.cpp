#include "Src/Include/Events/DownloadStatusRelay.h"

#include "Client/Corva/Corva.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

DownloadStatusRelay::DownloadStatusRelay(const CString& ownerName, Handler handler) : m_handler(std::move(handler)) {
    const CLSID working = business::GetWorkingDownloadManagerClsid();
    FileCoCreateInstance(IVideoDownloadManager::Library, working, nullptr, CLSCTX_ALL, IVideoDownloadManager::Iid,
                         m_manager.Out());
    if (working == IVideoDownloadManager::OldClassId)
        CDownloadMgrEvent::DispEventAdvise(m_manager, ownerName + L"::CDownloadMgrEvent");
    if (working == IVideoDownloadManager::NewClassId)
        CDownloadMgrEvent2::DispEventAdvise(m_manager, ownerName + L"::CDownloadMgrEvent2");
}

const char* DownloadStatusRelay::GetStatus(const CString& taskId) const {
    constexpr const char* kByCode[] = {"none",        "paused",    "queued", "downloading", "queued",
                                       "downloading", "completed", "error",  "queued",      "queued"};
    int code = 0;
    if (m_manager) m_manager->GetStatus(taskId, &code);
    return kByCode[code > 0 && code < std::ssize(kByCode) ? code : 0];
}

void DownloadStatusRelay::OnDownloadTaskChanged(IDispatch* object) {
    zv_async::PostTask(m_alive.Guard([this, task = CComPtr(static_cast<IVideoDownloadTask*>(object))] {
        CComBSTR id;
        if (task) task->GetId(&id);
        const Handler handler = m_handler;  // it may end its owner
        if (!id.IsEmpty()) handler(id, GetStatus(id));
    }));
}
