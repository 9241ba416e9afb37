#include "Src/Include/Services/VideoInfoHelper.h"

#include "Client/Mercato/Mercato.h"

namespace VideoInfoHelper {

CString GetCurrentVid() {
    const auto video = business::GetCurrentVideo();
    return video ? video->vid : CString();
}

int GetCurrentVideoType() {
    const auto video = business::GetCurrentVideo();
    return video ? video->playType : 0;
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
    return type == 3 ? 10 : type == 1 || type == 2 ? type : 0;
}
