/*
 * Registers one live with five cameras and two scenes that play it. The setup builds the camera
 * list first, takes the video's own stream from camera 0, and then hands the list over under the
 * key "summit", which the video, the live detail and the launch text share. Both scenes begin with
 * PlayAfterIntroduction and then work the strip of cameras.
 */
#include "Host/Examples/Cameras.h"

#include "Client/Larder/LiveCameras.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

namespace {

// The engine writes the id of the camera into its picture, so the names serve as ids.
const AddToWorld world([] {
    LiveCameraInfo info{.refreshInterval = 30};
    for (const wchar_t* name : {L"主峰", L"大本营", L"北坡", L"冰湖", L"航拍"}) {
        // Read before the insertion below, so the indices run from 0 to 4; camera 1 gets "stream1"
        // and a cornerState of 1.
        const int index = static_cast<int>(info.cameras.size());
        info.cameras[index] = {.name = name,
                               .pictureUrl = CoverUrl(name),
                               .sid = FormatText(L"stream%d", index),
                               .chid = name,
                               .cornerPictureUrl = BadgeUrl(L"独家"),
                               .cornerState = index % 2};
    }
    // Refers into info, so the video has to be added before info is moved away.
    const LiveCameraRecord& first = info.cameras[0];
    Standin::AddVideo({.pid = L"summit",
                       .sid = first.sid.Str(),
                       .chid = first.chid.Str(),
                       .title = L"登顶日 直播",
                       .info = {.liveDataKey = L"summit"}});
    Standin::SetLiveCameras(L"summit", std::move(info));
    Standin::SetLiveDetail(L"summit", {.pageUrl = L"https://pages.zelvan.example/detail/live?pid=summit"});
});

void PlayAfterIntroduction(Stage& stage) {
    stage.Play(kLiveWithCameras);
    stage.Advance(2500);
}

const AddScenes scenes{
    {"multi-camera", "the cameras of a live; the picture follows the chosen one",
     [](Stage& stage) {
         PlayAfterIntroduction(stage);
         if (business::UseHighQualityPlayer()) {
             stage.Hover(stage.VideoPoint());
             if (!stage.IsShown(L"btnMultiCamera")) stage.Click(L"btnFullScreen");  // a tiny player has no such button
             stage.WaitFor(L"btnMultiCamera");
             stage.Hover(L"btnMultiCamera");
         }
         stage.WaitFor(L"frm_2");
         stage.Click(L"frm_2");
         // frm_2 stands for index 1, whose chid is its name; the strip must also still be there,
         // or the picture would lack it.
         stage.WaitUntil("the second camera", [&] { return !stage.IsAbsent(L"frm_2") && business::ZV_CheckChid(L"大本营"); });
     }},
    {"multi-camera-tip", "where the closed strip of cameras has gone",
     [](Stage& stage) {
         PlayAfterIntroduction(stage);
         stage.Click(L"MultiCameraExit");
         stage.WaitFor(L"btnMultiCameraTipsExit");
     },
     Variants::Classic},
};

}  // namespace
