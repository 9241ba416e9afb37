#include "Src/Include/Player/DesktopPendant.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/VideoInfoHelper.h"

bool CanPlayInDesktopPendant(IPlayerWindow& player) {
    LONG webOnly = 0;
    if (ICtrl* media = player.GetMediaCtrl()) media->GetForceWebFlag(&webOnly);
    return !webOnly && VideoInfoHelper::GetCurrentVideoType() == PLAYTYPE_VOD && base::GetOnLine();
}

bool IsMiniModeJumpToPendant(IPlayerWindow& player) {
    ICtrl* const media = player.GetMediaCtrl();
    if (!media || !CanPlayInDesktopPendant(player)) return false;
    CComBSTR cid, vid;
    media->GetCid(&cid);
    media->GetVid(&vid);
    return (!cid.IsEmpty() || !vid.IsEmpty()) && business::IsZelvanPlayerMiniModeJumpDesktopPendant();
}

void PlayVideoInDesktopPendant(IPlayerWindow& player) {
    ICtrl* const media = player.GetMediaCtrl();
    if (!media) return;
    CComBSTR cid, vid;
    LONG position = 0;
    media->GetCid(&cid);
    media->GetVid(&vid);
    media->GetKloopInfo(nullptr, nullptr, &position);
    Json::Value video;
    video["cid"] = ToUtf8(cid.Text());
    video["vid"] = ToUtf8(vid.Text());
    video["title"] = ToUtf8(base::UrlEncode(player.GetProgram().title).Str());
    video["cut_start_time"] = Json::Int64{position} * 1000;
    video["controlType"] = 1;
    const std::wstring json = FromUtf8(business::GetStringFromJsonNode(video));
    OpenZelvan(L"zelvan://desktopPendant?openlongvideo=1&videojson=" + base::UrlEncode(json.c_str()));
}
