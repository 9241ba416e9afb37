/*
 * Registers one scene that right-clicks the video, then hovers the speed entry inside the modal
 * menu until its 1.0X item appears.
 */
#include "Host/Examples/Stage.h"

namespace {

const AddScenes scenes{
    {"context-menu", "the menu of a right click on the video",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.OpenModal([&] { stage.RightClick(stage.VideoPoint()); },
                         [&] {
                             stage.Hover(L"IDS_MULTI_SPEED");
                             stage.WaitFor(L"IDS_MULTI_SPEED_1P0X");
                         });
     }},
};

}  // namespace
