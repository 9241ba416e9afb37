// What tests and the host program control of the player: the videos that it knows, and reports that nobody else causes.
#pragma once

#include "Client/Viduvade/MediaControl.h"

#include <initializer_list>
#include <string>
#include <vector>

namespace Standin {

struct VideoRecord {
    std::wstring vid{}, cid{}, pid{};  // a pid makes it a live
    std::wstring sid{}, chid{};        // the stream and the camera of a live
    std::wstring title{};
    int duration = 600;  // seconds
    SIZE size{1280, 720};
    std::vector<std::wstring> definitions{L"sd", L"hd", L"shd", L"fhd"};  // the best last
    bool running = true;                                                  // lives that do not run only load
};
// Launch texts that name other ids play a default video.
void AddVideo(VideoRecord video);
// What "next" plays after the present video; empty: there is none.
void SetNextVideo(const std::wstring& launchText);

// From the media control and from the play control.
void FireCtrlEvent(DISPID event, std::initializer_list<CComVariant> arguments = {});
void FirePlayerEvent(DISPID event, std::initializer_list<CComVariant> arguments = {});

}  // namespace Standin
