#include "Src/Include/Services/DetailPage.h"

#include "Client/Larder/DetailPage.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace zv::detailpage {
namespace {

template <class Value>
Value Read(Value CurrentVideo::* field) {
    const auto video = business::GetCurrentVideo();
    return video ? *video.*field : Value();
}

template <class Value>
Value ReadOfOldPlayer(Value CurrentVideo::* field) {
    return business::IsOrvionEnableMxpPlayer() ? Value() : Read(field);
}

IPlayerPageDetailInfoMgr* Manager() {
    return GetSharedSibling<IPlayerPageDetailInfoMgr>();
}

}  // namespace

// clang-format off
CString GetCurrentCid() { return Read(&CurrentVideo::cid); }
CString GetCurrentPid() { return Read(&CurrentVideo::pid); }
CString GetCurrentSid() { return Read(&CurrentVideo::sid); }
CString GetCurrentExtraId() { return Read(&CurrentVideo::extraId); }
CString GetCurrentTitle() { return Read(&CurrentVideo::title); }
int GetVideoDuration() { return Read(&CurrentVideo::duration); }
int GetHeadDuration() { return Read(&CurrentVideo::headDuration); }
int GetTailDuration() { return Read(&CurrentVideo::tailDuration); }
int GetPreviewDuration() { return Read(&CurrentVideo::previewDuration); }
int GetPreviewReason() { return Read(&CurrentVideo::previewReason); }
bool NeedPay() { return Read(&CurrentVideo::needsPay); }
bool NeedPreview() { return Read(&CurrentVideo::needsPreview); }
bool IsUserPay() { return Read(&CurrentVideo::userPaid); }
bool IsZvv() { return Read(&CurrentVideo::isZvv); }
bool HasAdJson() { return !GetAdJson().IsEmpty(); }
CString GetAdJson() { return Read(&CurrentVideo::adJson); }

int GetVideoTypeCode() { return ReadOfOldPlayer(&CurrentVideo::typeCode); }
CString GetVInfoJson() { return ReadOfOldPlayer(&CurrentVideo::infoJson); }
bool IsHls() { return ReadOfOldPlayer(&CurrentVideo::isHls); }

CString GetCurrentColumnId() { return Read(&CurrentVideo::columnId); }
CString GetDetailTitle() { return Read(&CurrentVideo::detailTitle); }
CString GetLiveDataKey() { return Read(&CurrentVideo::liveDataKey); }
int GetBulletStatus() { return Read(&CurrentVideo::bulletStatus); }
int GetPlayingState() { return Read(&CurrentVideo::playingState); }
int GetKloopPayStatus() { return Read(&CurrentVideo::kloopPayStatus); }
// clang-format on

void SetDetailPageNextCidVid(const wchar_t* playerKey, const wchar_t* cid, const wchar_t* vid, const wchar_t* title,
                             const wchar_t* url, const wchar_t* task) {
    LogInfo(L"nextCid={}, nextVid={}", cid, vid);
    if (Manager()) Manager()->SetNextVideo(playerKey, cid, vid, title, url, task);
}

void SetDetailPagePureVersion(const wchar_t* playerKey, const wchar_t* vid, bool pure) {
    LogInfo(L"vid={}, pure={}", vid, pure);
    if (Manager()) Manager()->SetPureVersion(playerKey, vid, pure);
}

void SetPlayerTitle(const wchar_t* title) {
    LogInfo(L"player title={}", title);
    if (Manager()) Manager()->SetPlayerTitle(title);
}

void SetVideoDetailTitle(const wchar_t* title) {
    LogInfo(L"video detail title={}", title);
    if (Manager()) Manager()->SetVideoDetailTitle(title);
}

void UseBackupPlayerTitle() {
    LogInfo(L"backup player title");
    if (Manager()) Manager()->UseBackupPlayerTitle();
}

CString GetPlayerKey() {
    CComBSTR key;
    if (const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl()) media->GetPlayerKey(&key);
    return key;
}

}  // namespace zv::detailpage

bool IsPlayingLiveProgram() {
    ICtrl* control = GetSharedSibling<ICtrl>();
    if (!control) return false;
    CComBSTR pid, cid, vid;
    control->GetPid(&pid);
    const auto record = QueryLiveDetail(pid);
    if (!record || (record->kind != 1 && record->kind != 3)) return false;
    control->GetCid(&cid);
    control->GetVid(&vid);
    const size_t first = record->kind == 1 ? 0 : 2;
    const CString &ownCid = record->ids[first], &ownVid = record->ids[first + 1];
    return ownCid.IsEmpty() ? !ownVid.IsEmpty() && ownVid == vid.Text() : ownCid == cid.Text();
}
