// Both bars where they float over the video: when they come and go, and what the client hears of it.
#include "Client/Corva/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

// Starts its tests from a playing video with the pointer at rest, and tells which bars are up by
// looking for one button of each.
class FloatingBarsTest : public BarTest {
protected:
    // The pointer is put on the video and left there for 20 seconds of test time. That outlasts
    // the hide times of 3 and 5 seconds used below, so bars that came with the start have had time
    // to go.
    void PlayInFullScreen() {
        Play(kVideo);
        m_media->ExecuteCommand(CommandId::FullScreen);
        Hover(kVideoPoint);
        Advance(20'000);
    }
    // Gives "topbottom", "top", "bottom" or an empty string, so that one comparison covers both
    // bars and a failure names the one that is wrong.
    std::string ShownBars() { return std::string(IsShown(L"Btn_Close") ? "top" : "") + (IsShown(L"Btn_Play") ? "bottom" : ""); }
};

TEST_IN_BOTH_PLAYERS(FloatingBarsTest, FollowTheMediaControlsRequests) {
    // The two players hide their bars after different times. Stopping one millisecond short and
    // then adding it pins the exact moment, at 2999 and 3000 or at 4999 and 5000.
    const uint32_t hideMs = business::UseHighQualityPlayer() ? 5000 : 3000;
    PlayInFullScreen();
    for (const BarRequest request : {BARS_SHOW, BARS_SHOW_FOR_A_WHILE}) {
        m_media->RequestBars(request);
        Advance(hideMs - 1);
        EXPECT_EQ(ShownBars(), "topbottom");
        EXPECT_EQ(business::GetCommonInfo(L"UpdateDanmuTop"), business::UseHighQualityPlayer() ? L"" : L"40");
        Advance(1);
        EXPECT_EQ(ShownBars(), "");
    }
    EXPECT_THAT(TakeRecords(L"SetBarHeights"), Contains(business::UseHighQualityPlayer() ? L"40|120" : L"40|40"));

    // The second request finds the bars already up. That cancels the countdown in the ordinary
    // player, whereas in the high quality one they are gone after 20 seconds all the same.
    m_media->RequestBars(BARS_SHOW);
    m_media->RequestBars(BARS_SHOW);
    Advance(20'000);
    EXPECT_EQ(ShownBars(), business::UseHighQualityPlayer() ? "" : "topbottom")
        << "bars that are asked for while they show stay, but a page keeps its own time";
    m_media->RequestBars(BARS_SHOW);
    // No time passes before the check, so a request to hide must work at once, even right after
    // one to show.
    m_media->RequestBars(BARS_HIDE);
    EXPECT_EQ(ShownBars(), "");
}

TEST_IN_BOTH_PLAYERS(FloatingBarsTest, StayWhileTheUserIsInEitherOrInAPopup) {
    PlayInFullScreen();
    MoveOverVideo();
    Hover(L"btnVolume");
    // One place in the volume popup, one in the bottom bar and one in the top bar. Hovering the
    // volume button first opens the popup, without which the slider could not be hovered.
    for (const wchar_t* place : {L"sliderVolume", L"Btn_Play", L"Btn_Close"}) {
        Hover(place);
        // This request would run out well within the 20 seconds, so it must not start a countdown
        // that ignores where the pointer is.
        m_media->RequestBars(BARS_SHOW_FOR_A_WHILE);
        Advance(20'000);
        EXPECT_EQ(ShownBars(), "topbottom") << ToUtf8(place);
    }
    EXPECT_THAT(TakeRecords(L"SetPopupState"), IsSupersetOf({L"Top|1", L"Top|0", L"Bottom|1", L"Bottom|0"}));
    MoveOverVideo();
    Advance(20'000);
    EXPECT_EQ(ShownBars(), "");
}

TEST_IN_BOTH_PLAYERS(FloatingBarsTest, StayWhileThePointerMovesOverTheVideo) {
    const auto expectThemToStay = [this] {
        const POINT middle = CenterOf(L"PlayerContainer");
        // 30 steps of 200 ms make 6 seconds, longer than either player's hide time. The remainder
        // keeps the pointer within 10 pixels of the middle, yet each step still differs from the
        // one before (9 is followed by 0), so it counts as a movement.
        for (LONG step = 0; step < 30; ++step) {
            Hover(POINT{middle.x + step % 10, middle.y});
            Advance(200);
            ASSERT_EQ(ShownBars(), "topbottom") << step;
        }
    };
    BuildExampleWorld();
    for (const bool hasPages : {false, true}) {
        SCOPED_TRACE(hasPages);
        Standin::SetAnswer(L"UseMiniPlayerAsLongVideoPlayer", hasPages);
        Play(kFirstEpisode);
        m_media->ExecuteCommand(CommandId::FullScreen);
        expectThemToStay();
        m_media->ExecuteCommand(CommandId::LeaveFullScreen);
        m_media->ExecuteCommand(CommandId::EnterMiniMode);
        expectThemToStay();
        // With the pointer away from the middle and at rest, 6 seconds are enough for both players
        // to hide their bars.
        Hover(POINT{1, 1});
        Advance(6000);
        EXPECT_EQ(ShownBars(), "");
        m_media->ExecuteCommand(CommandId::LeaveMiniMode);
    }
}

TEST_F(FloatingBarsTest, StayWhileADanmuIsWritten) {
    PlayInFullScreen();
    MoveOverVideo();
    Click(L"btnShowBulletEdit");
    // Text in the edit field holds the bars against the pointer's rest and also against an
    // explicit BARS_HIDE.
    Type(L"a");
    MoveOverVideo();
    Advance(20'000);
    m_media->RequestBars(BARS_HIDE);
    EXPECT_EQ(ShownBars(), "topbottom");
    Click(CenterOf(L"PlayerContainer"));  // the keys are the player's again
    Advance(3000);
    EXPECT_EQ(ShownBars(), "");
}

TEST_IN_HIGH_QUALITY(FloatingBarsTest, LieOnTheVideosEdgesAndComeWithThePointer) {
    Play(kVideo);
    for (const LONG width : {1400, 1000}) {
        Resize(width);
        const RECT video = FindPlayerWindow()->GetView().video;
        // Both windows span the video's full width and follow it when the player is resized. The
        // top one is 48 high, the bottom one 135, of which the view counts 120 as bar over the
        // video.
        EXPECT_EQ(RectOf(L"ZelvanHighQualityTopWindow"), (RECT{video.left, video.top, video.right, video.top + 48}));
        EXPECT_EQ(RectOf(L"ZelvanHighQualityBottomWindow"), (RECT{video.left, video.bottom - 135, video.right, video.bottom}));
    }
    EXPECT_TRUE(IsAbsent(L"SliderBarProgressWnd"));
    EXPECT_EQ(FindPlayerWindow()->GetView().barOverVideo, 120);
    // Drops the records so far, so that the exact list below holds just the hiding and the coming
    // back.
    TakeRecords(L"SetBottomBarShown");
    Advance(5000);
    EXPECT_EQ(ShownBars(), "");
    EXPECT_EQ(FindPlayerWindow()->GetView().barOverVideo, 0);
    MoveOverVideo();
    EXPECT_EQ(ShownBars(), "topbottom");
    EXPECT_TRUE(IsShown(L"NewPlayerProgressSliderBar"));
    EXPECT_THAT(TakeRecords(L"SetBottomBarShown"), ElementsAre(L"0", L"1"));

    // Under this cover a request brings the top bar alone.
    FindPlayerWindow()->SetCover(&Covers::payMask, true);
    m_media->RequestBars(BARS_SHOW);
    EXPECT_EQ(ShownBars(), "top") << "the window can still be closed";
}

TEST_IN_BOTH_PLAYERS(FloatingBarsTest, LeaveThePlayerItsBorder) {
    Play(kVideo);
    Click(L"Btn_MiniMode");
    // The window now spans 300 to 800 across and 300 to 580 down, from which the rectangles below
    // follow.
    SetWindowPos(PlayerWindow(), nullptr, 300, 300, 500, 280, SWP_NOZORDER);
    MoveOverVideo();
    // The press lands one pixel inside the upper edge, where the top bar lies too. It must resize:
    // the top goes from 300 to 290 and the bottom stays at 580.
    Drag(POINT{500, 301}, POINT{500, 291});
    EXPECT_EQ(PlayerRect(), (RECT{300, 290, 800, 580}));
    MoveOverVideo();
    Drag(POINT{500, 578}, POINT{500, 588});
    EXPECT_EQ(PlayerRect(), (RECT{300, 290, 800, 590}));
    MoveOverVideo();
    const POINT title = CenterOf(L"ctrl_program_name");
    // A drag by the title moves the whole window instead, so left and right both grow by 20 and
    // the size stays.
    Drag(title, POINT{title.x + 20, title.y});
    EXPECT_EQ(PlayerRect(), (RECT{320, 290, 820, 590}));
}

TEST_F(FloatingBarsTest, TheirWindowsAreKnownToTheClientAsLongAsTheyLive) {
    PlayInFullScreen();
    // The handles are fetched before the model is destroyed, because afterwards the lookup gives
    // null and the unregistered windows could not be named.
    const HWND top = ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar), bottom = ZV_GetPlayerSubWindow(PlayerSubWindow::BottomBar);
    EXPECT_THAT(TakeRecords(L"RegisterBorderWindow"),
                IsSupersetOf({FormatText(L"{}|{}|5|5|5|0|5|5|5|5|0|0|0|0", top, PlayerWindow()),
                              FormatText(L"{}|{}|5|5|0|5|0|0|0|0|10|10|10|10", bottom, PlayerWindow())}));
    m_client.model->Destroy();
    EXPECT_THAT(TakeRecords(L"UnregisterBorderWindow"), IsSupersetOf({FormatText(L"{}", top), FormatText(L"{}", bottom)}));
    EXPECT_EQ(ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar), nullptr);
    EXPECT_EQ(Standin::GetOpenAdvises(), 1) << "only the log uploader, which lives as long as the process";
}

}  // namespace
