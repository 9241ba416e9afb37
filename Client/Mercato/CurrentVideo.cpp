#include "Client/Mercato/CurrentVideo.h"

#include "Client/Mercato/Mercato.h"

namespace {

std::shared_ptr<const CurrentVideo>& VideoOf(PlayerStack player) {
    static std::shared_ptr<const CurrentVideo> videos[2];
    return videos[static_cast<size_t>(player)];
}

}  // namespace

void SetCurrentVideo(PlayerStack player, CurrentVideo video) {
    VideoOf(player) = std::make_shared<const CurrentVideo>(std::move(video));
}

namespace business {

std::shared_ptr<const CurrentVideo> GetCurrentVideo() {
    return VideoOf(IsOrvionEnableMxpPlayer() ? PlayerStack::Kit : PlayerStack::Old);
}

CString ZV_GetIDFromIAllVideoInfo(const wchar_t* kind) {
    const auto video = GetCurrentVideo();
    const std::wstring_view wanted = kind ? kind : L"";
    if (!video) return {};
    if (wanted == L"cid") return video->cid;
    if (wanted == L"vid") return video->vid;
    if (wanted == L"pid") return video->pid;
    return wanted == L"sid" ? video->sid : CString();
}

}  // namespace business
