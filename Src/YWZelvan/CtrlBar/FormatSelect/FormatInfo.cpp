#include "Src/YWZelvan/CtrlBar/FormatSelect/FormatInfo.h"

#include "Client/Mercato/Mercato.h"
#include "Client/QpxPlayer/GlobalSettings.h"
#include "Client/Scribo/Log.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace {

using Definitions = std::vector<VideoDefinition>;

bool IsHdrSupported() {
    const auto getSettings = FindExport<GetQpxGlobalSettingMgrExport>(L"QpxPlayer.dll", "GetQpxGlobalSettingMgr");
    IQpxGlobalSettingMgr* const settings = getSettings ? getSettings() : nullptr;
    return settings && settings->IsHdrSupported();
}

Definitions GetCurrentLiveFormatInfo() {
    const auto video = business::GetCurrentVideo();
    Definitions list;
    if (video && video->playType == PLAYTYPE_LIVE) list.assign(video->definitions.rbegin(), video->definitions.rend());
    if (list.empty()) LogError(L"vecLiveFormatInfo live empty");
    if (business::IsOrvionEnableMxpPlayer())  // the kit knows only the stream that plays
        for (VideoDefinition& definition : list) definition.streamId = video->sid;
    return list;
}

Definitions GetCurrentVodFormatInfo() {
    Definitions list = VideoInfoHelper::GetFormatInfo();
    if (list.empty()) LogError(L"vecLiveFormatInfo vod empty");
    const bool lacksRights = business::GetCommonInfo(L"nocopyright_" + business::ZV_GetIDFromIAllVideoInfo(L"cid")) == L"true";
    std::erase_if(list, [&](const VideoDefinition& definition) {
        return lacksRights && (definition.name == L"uhd" || (definition.name == L"hdr10" && !IsHdrSupported()));
    });
    return list;
}

Json::Value Describe(const VideoDefinition& definition, LONG playType) {
    const bool isLive = playType == PLAYTYPE_LIVE;
    Json::Value entry;
    entry["playType"] = playType;
    entry["name"] = ToJson(definition.name);
    entry["vipFormatFlag"] = int{!isLive && definition.vip};
    entry["superResolutionStatus"] = isLive ? 0 : definition.superResolutionStatus;
    entry["vip"] = isLive && definition.vip;
    entry["streamId"] = ToJson(isLive ? definition.streamId : CString());
    entry["formatDefnrate"] = ToJson(isLive ? definition.bitrateText : CString());
    Json::Value& titles = entry["titleInfo"];
    titles["resolutionTitle"] = ToJson(business::GetVFormatChineseName(definition.name));
    titles["rateTitle"] = ToJson(business::GetVFormatBitrateName(definition.name));
    titles["vipTag"] = ToJson(business::GetRemoteConfig(L"pc_video_format_vip_tag_text", L"VIP专属"));
    return entry;
}

}  // namespace

Json::Value GetCurrentFormatInfo() {
    LONG playType = PLAYTYPE_NONE;
    if (const auto media = ZV_GetMainMediaCtrl()) media->GetPlayType(&playType);
    Json::Value entries(Json::arrayValue);
    if (playType != PLAYTYPE_LIVE && playType != PLAYTYPE_VOD) return entries;
    for (const VideoDefinition& definition : playType == PLAYTYPE_LIVE ? GetCurrentLiveFormatInfo() : GetCurrentVodFormatInfo())
        entries.append(Describe(definition, playType));
    return entries;
}
