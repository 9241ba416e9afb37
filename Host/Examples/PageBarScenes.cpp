// The high-quality player, and the bars that script pages draw.
#include "Client/Answers.h"
#include "Host/Examples/Stage.h"

namespace {

// The classic player has these bars in mini mode.
void PlayWithPageBars(Stage& stage) {
    // This has to be set before Play, so that the player starts with the answer in place.
    Standin::SetAnswer(L"UseMiniPlayerAsLongVideoPlayer", true);
    stage.Play(kFirstEpisode);
    stage.Hover(stage.VideoPoint());
    // Mini mode is entered only if the bars are not there yet, which lets one function serve both
    // players.
    if (stage.IsAbsent(L"TopBarPage")) stage.Click(L"Btn_MiniMode");
    stage.WaitFor(L"BottomBarPage");
}

const AddScenes scenes{
    {"high-quality", "the second player, whose bars float over the video", PlayWithPageBars, Variants::HighQuality},
    {"page-bottom-bar", "the bottom bar as a script page, with the pointer on its seek slider",
     [](Stage& stage) {
         PlayWithPageBars(stage);
         const RECT slider = stage.RectOf(L"NewPlayerProgressSliderBar");
         // A third along the slider and halfway down: with a left edge of 100 and a width of 300,
         // x is 200.
         stage.Click(POINT{slider.left + Width(slider) / 3, (slider.top + slider.bottom) / 2});
         stage.Advance(300);
         stage.Hover(L"NewPlayerProgressSliderBar");
         stage.WaitFor(L"ZelvanCtrlWndProgressTips");
     }},
    {"page-top-bar", "the title bar as a script page, with the player on top of all windows",
     [](Stage& stage) {
         PlayWithPageBars(stage);
         stage.Click(L"Btn_Topmost");
         // Both conditions must hold at the same moment, so a pin that is set while the bar is
         // hidden does not end the wait.
         stage.WaitUntil("the pin", [&] { return stage.IsShown(L"TopBarPage") && stage.IsChecked(L"Btn_Topmost"); });
     }},
};

}  // namespace
