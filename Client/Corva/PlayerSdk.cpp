/*
 * Answers how long a local file plays, from the known videos and a trouble that can be set for
 * each path. The result reaches the callback through a dispatched task, not within the call.
 */
#include "Client/Corva/PlayerSdk.h"

#include "Client/LQ/Dispatch.h"
#include "Client/Viduvade/Videos.h"
#include "Client/ZelvanBase/ZelvanBase.h"

using Standin::MediaInfoTrouble;

HRESULT ZVPlayer::GlobalService::BeginGetMediaInfo(const wchar_t* path, const MediaParams& params, MediaInfoCallback done, LONG) {
    if (!base::CheckFileExist(path)) return E_FAIL;
    Standin::Record(L"BeginGetMediaInfo", {path, params.size()});
    const auto trouble = Standin::GetAnswer(std::wstring(L"MediaInfoTrouble/") + path, MediaInfoTrouble::None);
    // The caller sees a successful start, but its callback is dropped without being called.
    if (trouble == MediaInfoTrouble::NeverAnswers) return S_OK;
    std::optional<int64_t> milliseconds;
    // Widening before multiplying keeps long durations from overflowing: 240 seconds give 240000.
    // With Fails, the value stays empty.
    if (trouble == MediaInfoTrouble::None) milliseconds = FindLocalVideo(path).duration * int64_t{1000};
    LQ_WorkThread_Dispatch([done = std::move(done), milliseconds] { done(milliseconds); });
    return S_OK;
}

ZVPlayer::GlobalService* GetPlayerSdkService() {
    static ZVPlayer::GlobalService service;
    return Standin::GetAnswer(L"GetPlayerSdkService", true) ? &service : nullptr;
}

void Standin::SetMediaInfoTrouble(const CString& path, MediaInfoTrouble trouble) {
    SetAnswer(L"MediaInfoTrouble/" + path.Str(), trouble);
}
