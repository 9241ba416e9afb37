// The small labels and cards over the video.
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

namespace {

const AddScenes scenes{
    {"viewer-count", "how many watch a live",
     [](Stage& stage) {
         stage.Play(kLive);
         stage.Notify(L"UpdateLiveRotationPeopleCnt", L"12345");
         stage.WaitFor(L"LiveRotationPeopleText");
     }},
    {"creator-card", "the creator of a short video, to be followed",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Notify(L"ShowRightPanel", L"0");  // the card needs a wide video
         stage.Notify(L"SetShortVideoUserInfo", FormatText(LR"(["9000001","山野摄影师",12345,"%s"])", PortraitUrl(L"山野")));
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"frmSubscribe");
     }},
};

}  // namespace
