/*
 * Opens a score page over the live video by a command and checks how it shares the player with the
 * video. In an ordinary window the command returns and the page covers the paused video; in full
 * screen and mini mode the command runs until something ends the page. There the checks are handed
 * over as a function that acts while the page is open and then takes a way out.
 */
#include "Tests/Orvion/paymask/PagesOverPlayerTest.h"

namespace {

constexpr const wchar_t* kScore =
    L"zelvan://openMatchScoreLiveDlg/match_score_live_url=https%3A%2F%2Fsport.example%2Fscore&match_score_live_type=1";

using MatchScoreTest = PagesOverPlayerTest;

TEST_IN_BOTH_PLAYERS(MatchScoreTest, CoversThePausedLiveAndDragsThePlayer) {
    Play(kLive);
    Command(L"zelvan://openMatchScoreLiveDlg/match_score_live_url=https://evil.test/");
    EXPECT_TRUE(IsAbsent(L"MatchScoreLive"));
    Command(kScore);
    const HWND first = ZV_GetPlayerSubWindow(PlayerSubWindow::MatchScore);
    Command(kScore);
    // The same command again replaces the page, so the handle of the first window is dead.
    EXPECT_FALSE(IsWindow(first));
    EXPECT_FALSE(IsPlaying());

    const RECT before = PlayerRect();
    const POINT grip{View().video.left + 60, View().video.top + 200};
    // The grip lies on the page, and a single pixel has to be enough to move the player with it.
    Drag(grip, POINT{grip.x + 1, grip.y});
    EXPECT_EQ(PlayerRect(), Moved(before, 1, 0));
    EXPECT_EQ(RectOf(L"MatchScoreLiveFrame"), View().cover);

    EXPECT_FALSE(IsShown(L"close"));
    EnterFullScreen();
    Standin::FindWebView(L"sport.example")->Call(L"HideCloseBtn");
    EXPECT_TRUE(IsShown(L"close"));
    m_client.model->ExitFullWindow();
    EXPECT_FALSE(IsShown(L"close"));

    Click(L"PageClose");
    EXPECT_TRUE(IsAbsent(L"MatchScoreLive"));
    EXPECT_TRUE(IsShown(L"NewPlayerProgressSliderBar"));
}

TEST_IN_HIGH_QUALITY(MatchScoreTest, ThePointerBringsTheWindowButtonsThroughIt) {
    Play(kLive);
    NotifyHub(L"ShowRightPanel", L"0");
    Advance(10'000);
    Command(kScore);
    EXPECT_TRUE(IsAbsent(L"Btn_Close"));
    // The page lies over the video, yet the pointer moving there must still bring out the buttons.
    MoveOverVideo();
    Click(L"Btn_Close");
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
}

TEST_IN_BOTH_PLAYERS(MatchScoreTest, IsModalInFullScreen) {
    // The last way out closes the player, as the check after the loop shows, so it has to stay
    // last.
    const std::function<void()> waysOut[] = {
        [&] { Click(L"PageClose"); },
        [&] { Play(kFirstEpisode); },
        [&] { m_client.model->ExitFullWindow(); },
        [&] { Click(L"close"); },
    };
    for (const auto& wayOut : waysOut) {
        EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
        Play(kLive);
        // Some ways out leave full screen and others keep it.
        if (!View().IsFullScreen()) EnterFullScreen();
        CommandModal(kScore, [&] {
            EXPECT_EQ(RectOf(L"MatchScoreLiveFrame"), MonitorRect());
            wayOut();
        });
        // Shown once and hidden once, whichever way the page went.
        EXPECT_THAT(TakeRecords(L"SetOverlayPageShown"), ElementsAre(L"1", L"0"));
    }
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
    ExpectLoopEndsWithPlayer(kScore, [&] { EnterFullScreen(); });
}

TEST_F(MatchScoreTest, IsModalInMiniModeUntilThePlayerHides) {
    Play(kLive);
    Click(L"Btn_MiniMode");
    CommandModal(kScore, [&] {
        EXPECT_EQ(RectOf(L"MatchScoreLiveFrame"), PlayerRect());
        // Hiding the player has to end the command's loop, or CommandModal would not return.
        m_client.model->SetHostHidden(TRUE);
    });
    m_client.model->SetHostHidden(FALSE);
    EXPECT_TRUE(IsShown(L"close"));
}

}  // namespace
