#include "Client/Larder/DetailPage.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"
#include "Windows/Events.h"

namespace {

constexpr DISPID kNextPlayInfo = 1;

class DetailPageInfo final : public EventSource, public IUnknownImpl<IPlayerPageDetailInfoMgr> {
public:
    DetailPageInfo() : EventSource(EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IPlayerPageDetailInfoMgr, IConnectionPointContainer>(this, iid, out);
    }

    HRESULT SetNextVideo(const wchar_t* playerKey, const wchar_t* cid, const wchar_t* vid, const wchar_t* title,
                         const wchar_t* pictureUrl, const wchar_t* task) override {
        Keep(L"SetNextVideo", {playerKey, cid, vid, title, pictureUrl, task});
        return FireEvent(kNextPlayInfo, {playerKey, cid, vid, title, pictureUrl, task});
    }
    HRESULT SetPureVersion(const wchar_t* playerKey, const wchar_t* vid, int pure) override {
        return Keep(L"SetPureVersion", {playerKey, vid, pure});
    }
    HRESULT SetPlayerTitle(const wchar_t* title) override { return Keep(L"SetPlayerTitle", {title}); }
    HRESULT SetVideoDetailTitle(const wchar_t* title) override { return Keep(L"SetVideoDetailTitle", {title}); }
    HRESULT UseBackupPlayerTitle() override { return Keep(L"UseBackupPlayerTitle", {}); }

private:
    static HRESULT Keep(const wchar_t* operation, std::initializer_list<FormatArgument> values) {
        Standin::Record(operation, values);
        return S_OK;
    }
};

const bool registered = (Standin::RegisterModule(IPlayerPageDetailInfoMgr::Library, {},
                                                 {{IPlayerPageDetailInfoMgr::ClassId, GiveSharedObject<DetailPageInfo>}}),
                         true);

}  // namespace
