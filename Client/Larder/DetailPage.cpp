#include "Client/Larder/DetailPage.h"

#include "Client/SharedObject.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/ZelvanBase/ZelvanBase.h"

namespace {

using Standin::Keep;

constexpr DISPID kNextPlayInfo = 1;

std::wstring MakeLaunchText(const CString& cid, const CString& vid, const CString& task) {
    if (cid.IsEmpty() && vid.IsEmpty()) return {};
    const CString text = L"zelvan://sso/cid=" + base::UrlEncode(cid) + L"&vid=" + base::UrlEncode(vid);
    return (task.IsEmpty() ? text : text + L"&videoDetailTask=" + base::UrlEncode(task)).Str();
}

class DetailPageInfo final : public EventSource, public IUnknownImpl<IPlayerPageDetailInfoMgr> {
public:
    DetailPageInfo() : EventSource(EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IPlayerPageDetailInfoMgr, IConnectionPointContainer>(this, iid, out);
    }

    HRESULT SetNextVideo(const wchar_t* playerKey, const wchar_t* cid, const wchar_t* vid, const wchar_t* title,
                         const wchar_t* pictureUrl, const wchar_t* task) override {
        Keep(L"SetNextVideo", {playerKey, cid, vid, title, pictureUrl, task});
        PlayEngine::OfKey(playerKey).SetNext(&PlayEngine::Next::video, MakeLaunchText(cid, vid, task));
        return FireEvent(kNextPlayInfo, {playerKey, cid, vid, title, pictureUrl, task});
    }
    HRESULT GetPreviousVid(const wchar_t* playerKey, BSTR* vid) override {
        return GiveText(PlayEngine::OfKey(playerKey).GetPreviousVid().c_str(), vid);
    }
    HRESULT SetLoadingTime(const wchar_t* playerKey, int milliseconds) override {
        return Keep(L"SetLoadingTime", {playerKey, milliseconds});
    }
    HRESULT SetVideoDetail(const wchar_t* json) override { return Keep(L"SetVideoDetail", {json}); }
    HRESULT SetPureVersion(const wchar_t* playerKey, const wchar_t* vid, int pure) override {
        return Keep(L"SetPureVersion", {playerKey, vid, pure});
    }
    HRESULT SetPlayerTitle(const wchar_t* title) override { return ShowTitle(L"SetPlayerTitle", title); }
    HRESULT SetVideoDetailTitle(const wchar_t* title) override { return ShowTitle(L"SetVideoDetailTitle", title); }
    HRESULT UseBackupPlayerTitle() override { return ShowTitle(L"UseBackupPlayerTitle", L""); }

private:
    static HRESULT ShowTitle(const wchar_t* operation, const CString& title) {
        PlayEngine::Main().SetTitle(title.Str());
        return Keep(operation, {title});
    }
};

const bool registered = (Standin::RegisterModule(IPlayerPageDetailInfoMgr::Library, {},
                                                 {{IPlayerPageDetailInfoMgr::ClassId, GiveSharedObject<DetailPageInfo>}}),
                         true);

}  // namespace
