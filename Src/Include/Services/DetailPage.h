// What detail pages read of the current video, and what they tell the client about it.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Windows/Text.h"

namespace zv::detailpage {

// Empty, 0 and false while nothing was played. Times are seconds.
CString GetCurrentCid();
CString GetCurrentPid();
CString GetCurrentSid();
CString GetCurrentExtraId();
CString GetCurrentTitle();
int GetVideoDuration();
int GetHeadDuration();
int GetTailDuration();
int GetPreviewDuration();
int GetPreviewReason();
bool NeedPay();
bool NeedPreview();
bool IsUserPay();
bool IsZvv();
bool HasAdJson();
CString GetAdJson();

// Only the old player knows these.
int GetVideoTypeCode();
CString GetVInfoJson();
bool IsHls();

// Of the whole programme.
CString GetCurrentColumnId();
CString GetDetailTitle();
CString GetLiveDataKey();
int GetBulletStatus();
int GetPlayingState();
int GetKloopPayStatus();

// They do nothing while the data library is missing.
void SetDetailPageNextCidVid(const wchar_t* playerKey, const wchar_t* cid, const wchar_t* vid, const wchar_t* title,
                             const wchar_t* url, const wchar_t* task);
void SetDetailPagePureVersion(const wchar_t* playerKey, const wchar_t* vid, bool pure);
void SetPlayerTitle(const wchar_t* title);
void SetVideoDetailTitle(const wchar_t* title);
void UseBackupPlayerTitle();

CString GetPlayerKey();  // names the main player in those calls

}  // namespace zv::detailpage

// Whether what plays now is the media control's live programme.
bool IsPlayingLiveProgram();
