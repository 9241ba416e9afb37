// The player window itself.
#include "Client/Answers.h"
#include "Client/Corva/Corva.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Stage.h"

namespace {

// Each entry has a name, a description and a function that leads the player to a state and ends by
// waiting for a sign that it was reached.
const AddScenes scenes{
    {"player", "an episode of a series",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"Btn_Play");
     }},
    {"idle", "the player before its first video",
     [](Stage& stage) {
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"playerBG");
     }},
    {"loading", "a video that is slow to come",
     [](Stage& stage) {
         // Set before Play, so that it already holds when this video begins to load.
         Standin::SetAnswer(L"LoadingMs", 20'000);
         stage.Play(kFirstEpisode);
         stage.WaitUntil("the download speed", [&] { return stage.TextOf(L"LoadingText") != L"0KB/s"; });
     }},
    {"live", "a live programme",
     [](Stage& stage) {
         stage.Play(kLive);
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"Btn_Play");
     }},
    {"full-screen", "the video on the whole screen, with the bars over it",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.DoubleClick(stage.VideoPoint());
         // The double click gives the video another place, so VideoPoint is asked again, and the
         // pointer there brings up the bars the wait looks for.
         stage.Hover(stage.VideoPoint());
         stage.WaitUntil("full screen", [&] {
             // Starts as FALSE, so a call that does not set it counts as not yet full screen.
             BOOL on = FALSE;
             stage.Model().IsFullScreen(&on);
             return on && stage.IsShown(L"Btn_Play");
         });
     }},
    {"mini-mode", "the small window without a frame",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         stage.Click(L"Btn_MiniMode");
         stage.Hover(stage.VideoPoint());
         stage.WaitUntil("mini mode", [&] { return stage.IsShown(L"Btn_MiniMode") && stage.IsChecked(L"Btn_MiniMode"); });
     }},
    {"volume", "the volume popup",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         stage.Hover(L"btnVolume");
         stage.WaitFor(L"sliderVolume");
     }},
    {"volume-tip", "the number beside the pointer while the wheel turns the volume",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         stage.Hover(L"btnVolume");
         stage.WaitFor(L"sliderVolume");
         // The wheel needs the slider on the screen, hence the wait for the popup before it.
         stage.Wheel(L"sliderVolume", 1);
         stage.WaitFor(L"TipWindow");
     }},
    {"fan-community", "the classic bottom bar in the fan community's look",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // Reports the command as enabled, with the value 1, before it is executed below.
         Standin::FireCtrlEvent(MediaEvent::CommandEnabled, {static_cast<ULONG>(CommandId::FanDanmuSwitch), LONG{1}});
         if (const auto media = ZV_GetMainMediaCtrl()) media->ExecuteCommand(CommandId::FanDanmuSwitch);
         stage.Hover(stage.VideoPoint());
         stage.Hover(L"btnVolume");
         stage.WaitFor(L"sliderVolume");
     }},
    {"message-box", "the message about a file that is not there",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // The message is modal and may hold up the Play that opens it, so the wait is handed over
         // as a second function to run meanwhile.
         stage.OpenModal([&] { stage.Play(L"zelvan://playlocal/file=D:\\假期\\海边.mp4"); },
                         [&] { stage.WaitFor(L"staticContent"); });
     }},
};

}  // namespace
