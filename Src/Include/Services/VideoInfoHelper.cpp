#include "Src/Include/Services/VideoInfoHelper.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/MediaControl.h"

namespace VideoInfoHelper {

CString GetCurrentVid() {
    const auto video = business::GetCurrentVideo();
    return video ? video->vid : CString();
}

int GetCurrentVideoType() {
    const auto video = business::GetCurrentVideo();
    return video ? video->playType : PLAYTYPE_NONE;
}

int GetCurrentVideoKind() {
    const auto video = business::GetCurrentVideo();
    return video ? video->kind : 0;
}

std::vector<VideoDefinition> GetFormatInfo() {
    const auto video = business::GetCurrentVideo();
    if (!video) return {};
    std::vector<VideoDefinition> definitions(video->definitions.rbegin(), video->definitions.rend());
    if (business::IsOrvionEnableMxpPlayer() && !business::IsMainMXPPlayerSubProcessEnable())
        std::erase_if(definitions, [](const VideoDefinition& definition) { return definition.name == L"uhd"; });
    return definitions;
}

}  // namespace VideoInfoHelper

int GetCurrentPlayType() {
    const int type = VideoInfoHelper::GetCurrentVideoType();
    if (!business::IsOrvionEnableMxpPlayer()) return type;
    if (type == PLAYTYPE_KIT_LOCAL) return PLAYTYPE_LOCAL;
    return type == PLAYTYPE_VOD || type == PLAYTYPE_LIVE ? type : PLAYTYPE_NONE;
}
