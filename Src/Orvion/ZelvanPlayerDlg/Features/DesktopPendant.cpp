/*
 * Decides whether the mini mode should go to the desktop pendant, and hands the current video over
 * to it through a client link.
 */
#include "Src/Orvion/ZelvanPlayerDlg/Features/DesktopPendant.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/VideoInfoHelper.h"

// Demands an on-demand video, a connection, no web-only flag, at least one of the two ids, and the
// client's consent.
bool IsMiniModeJumpToPendant(IPlayerWindow& player) {
    ICtrl* const media = player.GetMediaCtrl();
    if (!media || VideoInfoHelper::GetCurrentVideoType() != PLAYTYPE_VOD || !base::GetOnLine()) return false;
    LONG webOnly = 0;
    CComBSTR cid, vid;
    media->GetForceWebFlag(&webOnly);
    media->GetCid(&cid);
    media->GetVid(&vid);
    return !webOnly && (!cid.IsEmpty() || !vid.IsEmpty()) && business::IsZelvanPlayerMiniModeJumpDesktopPendant();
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
    // The title is encoded here and once more with the whole JSON text below.
    video["title"] = ToUtf8(base::UrlEncode(player.GetProgram().title).Str());
    // Widened before multiplying: 5400 becomes 5400000, but a 32-bit LONG would overflow from
    // 2147484 on.
    video["cut_start_time"] = Json::Int64{position} * 1000;
    video["controlType"] = 1;
    const std::wstring json = FromUtf8(business::GetStringFromJsonNode(video));
    OpenZelvan(L"zelvan://desktopPendant?openlongvideo=1&videojson=" + base::UrlEncode(json.c_str()));
}
