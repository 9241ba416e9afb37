// What tests and the host program control of the player: the videos that it knows, and reports that nobody else causes.
//
// Answers: "LoadingMs" (200), "KloopInfoKind" and "VideoTypeResult" (0), "GetAdLogoPath".
#pragma once

#include "Client/Mercato/CurrentVideo.h"
#include "Client/Streamhost/HiddenVideos.h"
#include "Client/Streamhost/Highlights.h"
#include "Client/Streamhost/OnlySeeHim.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"

#include <functional>

#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

namespace Standin {

// The controls and the managers beside them tell all of this by themselves when the video plays. Times are seconds.
struct VideoRecord {
    std::wstring vid{}, cid{}, pid{};  // a pid makes it a live; a file is known by its path as the vid
    std::wstring sid{}, chid{};        // the stream and the camera of a live
    std::wstring title{};
    int duration = 600;
    SIZE size{1280, 720};
    std::vector<std::wstring> definitions{L"sd", L"hd", L"shd", L"fhd"};  // the best last
    bool running = true;                                                  // lives that do not run only load
    std::vector<std::wstring> vipDefinitions{}, enhancedDefinitions{};
    int adSeconds = 0;          // an advertisement before it, except for VIPs and with "SkipAD=1"
    int viewers = 0;            // of a live
    std::wstring fanBoardId{};  // brings the coupon button
    std::wstring languages{};   // for the common information "player_language"
    std::vector<Highlight> highlights{};
    std::vector<HiddenVideo> hiddenVideos{};
    std::vector<OnlySeeHimStarGroup> starGroups{};
    CurrentVideo info{};  // the rest of its description, such as the preview pictures or the key of its cameras
};
// Replaces a video with the same ids. Launch texts that name unknown ids play a default video.
void AddVideo(VideoRecord video);
std::vector<VideoRecord> FindVideos(const std::function<bool(const VideoRecord&)>& wanted);  // any thread
// What the next button plays while neither the detail page nor the local list has named a video; empty: there is none. Nothing
// follows by itself from here.
void SetNextVideo(const std::wstring& launchText);

// The play waits for data that long.
void StallPlay(UINT ms);

// From the media control and from the play control.
void FireCtrlEvent(MediaEvent event, std::initializer_list<CComVariant> arguments = {});
void FirePlayerEvent(PlayerEvent event, std::initializer_list<CComVariant> arguments = {});

}  // namespace Standin
