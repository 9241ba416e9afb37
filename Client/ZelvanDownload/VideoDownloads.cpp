/*
 * Publishes video download states through two managers, an old and a new one, and tells their
 * listeners about changes. A status is stored as an answer under the task's id, and both managers
 * read it from there, so they report the same code. The event carries a task object with the id;
 * the code itself is fetched through GetStatus.
 */
#include "Client/ZelvanDownload/VideoDownloads.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"
#include "Windows/Events.h"

namespace {

constexpr DISPID kTaskChanged = 1;

class Task final : public IUnknownImpl<IDispatchImpl<IVideoDownloadTask>> {
public:
    explicit Task(CString id) : m_id(std::move(id)) {}
    HRESULT GetId(BSTR* id) override { return GiveText(m_id, id); }

private:
    CString m_id;
};

class Manager : public EventSource, public IUnknownImpl<IVideoDownloadManager> {
public:
    using EventSource::EventSource;
    HRESULT QueryInterface(REFIID iid, void** out) override {
        // Names the connection point container beside the manager interface, so that a listener
        // can get from one to the other.
        return FindInterface<IVideoDownloadManager, IConnectionPointContainer>(this, iid, out);
    }
    HRESULT GetStatus(const wchar_t* taskId, int* code) override {
        return Standin::GiveAnswer(L"VideoDownload/" + CString(taskId), code);
    }
};

// Separate types give SharedObject one manager for each class id, each with its own event
// interface.
struct OldManager final : Manager {
    OldManager() : Manager("{798DED3D-0EAB-4AA2-A6BA-32E82DF6BA8E}"_guid) {}
};
struct NewManager final : Manager {
    NewManager() : Manager("{421202A5-9A87-4D4D-9CEE-3445E06E3EB3}"_guid) {}
};

const bool registered = (Standin::RegisterModule(IVideoDownloadManager::Library, {},
                                                 {{IVideoDownloadManager::OldClassId, GiveSharedObject<OldManager>},
                                                  {IVideoDownloadManager::NewClassId, GiveSharedObject<NewManager>}}),
                         true);

}  // namespace

CLSID business::GetWorkingDownloadManagerClsid() {
    // The answer is read at each call and defaults to the old manager.
    return Standin::GetAnswer(L"UseNewDownloadManager", false) ? IVideoDownloadManager::NewClassId
                                                               : IVideoDownloadManager::OldClassId;
}

void Standin::SetVideoDownloadStatus(const CString& taskId, int code) {
    // The code must be stored before the events fire, or a handler that calls GetStatus would read
    // the previous one.
    SetAnswer(L"VideoDownload/" + taskId.Str(), code);
    const auto task = MakeCounted<Task>(taskId);
    const CComVariant argument(static_cast<IDispatch*>(task));
    // Both managers fire, so a listener hears of the change whichever class id it used.
    SharedObject<OldManager>().FireEvent(kTaskChanged, {argument});
    SharedObject<NewManager>().FireEvent(kTaskChanged, {argument});
}
