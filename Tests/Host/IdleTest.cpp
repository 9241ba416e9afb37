// A paused player costs nothing.
#include "Client/Viduvade/MediaControl.h"
#include "Host/Examples/Stage.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/Desktop.h"

#include <gmock/gmock.h>

namespace {

class IdleTest : public DesktopTest, public testing::WithParamInterface<bool> {
protected:
    // Half a minute lets tips go and bars hide. It ends before the clock of the full screen shows its next minute.
    void ExpectRestWhilePaused(const char* where, WindowMode mode = WindowMode::Normal) {
        SCOPED_TRACE(where);
        Advance(3000);
        ASSERT_EQ(FindPlayerWindow()->GetView().mode, mode);
        Standin::SetUnixTimeMs(1'700'000'040'000);
        Press(VK_SPACE);
        Standin::ComposeDesktop();  // a picture is decoded only after it was first painted
        Advance(30'000);
        Standin::ComposeDesktop();
        Standin::TakeChangedRect();

        Advance(20'000);
        Standin::ComposeDesktop();
        EXPECT_EQ(Standin::TakeChangedRect(), RECT());
        EXPECT_THAT(Standin::GetTimerPeriods(), testing::Each(testing::Ge(1000)));
        Press(VK_SPACE);
    }
};

TEST_P(IdleTest, APausedPlayerPaintsNothingAndRunsNoFastTimer) {
    Stage stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam() ? L"1" : L"0"}});
    stage.Play(kFirstEpisode);
    ExpectRestWhilePaused("as it starts");

    Hover(stage.VideoPoint());
    ExpectRestWhilePaused("with the pointer on the video");

    DoubleClick(stage.VideoPoint());
    ExpectRestWhilePaused("in full screen", WindowMode::FullScreen);
    Press(VK_ESCAPE);

    ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::EnterMiniMode);
    ExpectRestWhilePaused("in the small window", GetParam() ? WindowMode::Tiny : WindowMode::Mini);
}

INSTANTIATE_TEST_SUITE_P(Variants, IdleTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "HighQuality" : "Classic"; });

}  // namespace
