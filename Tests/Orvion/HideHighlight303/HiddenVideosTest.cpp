// The two buttons over a hidden video, and the list of all.
#include "Client/Plexa/Control.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/Orvion/CtrlBar/SliderMarksTest.h"
#include "Windows/Messages.h"

namespace {

constexpr const wchar_t *kBack = L"SwitchToFullVideoButton", *kAll = L"AllHideVideosButton", *kList = L"HideHighlight303Dlg";

class HiddenVideosTest : public SliderMarksTest {
protected:
    HiddenVideosTest() { Play(kHiddenVideo); }
    const PlayerView& View() { return FindPlayerWindow()->GetView(); }
    // Waits on both sides of the click, so a caller can go straight on to its expectations. It
    // needs the button of the list, so the list has to be closed when this is called.
    void OpenList() {
        Advance(600);
        Click(kAll);
        Advance(300);
    }
    // Every use also checks that the list and both buttons are gone while the player is minimised.
    // The check does not abort, so the window is restored even when it fails.
    void MinimizeAndRestore() {
        SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
        Advance(300);
        EXPECT_TRUE(IsAbsent(kList) && IsAbsent(kBack) && IsAbsent(kAll));
        SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
        Advance(300);
    }
};

TEST_F(HiddenVideosTest, ButtonsAndListFollowTheModes) {
    const struct {
        CommandId command;
        POINT back, all;
        RECT page;  // its margins, and its height as the top
        // The order matters: the second command undoes the first, so mini mode is entered from the
        // ordinary window. In the first row the page is 222 high, 140 from either side of the list
        // and 60 above its lower edge.
        LONG closeWidth;
    } modes[] = {{CommandId::FullScreen, {30, 80}, {30, 80}, {140, 222, 140, 60}, 24},
                 {CommandId::LeaveFullScreen, {30, 40}, {30, 20}, {20, 218, 20, 20}, 24},
                 {CommandId::EnterMiniMode, {20, 40}, {20, 60}, {20, 192, 20, 4}, 18}};
    for (const auto& mode : modes) {
        m_media->ExecuteCommand(mode.command);
        Advance(600);
        const RECT video = View().video;
        // One button is measured from the upper left corner of the video and the other from the
        // lower right one, so the numbers hold for a video of any size.
        EXPECT_EQ((POINT{RectOf(kBack).left - video.left, RectOf(kBack).top - video.top}), mode.back);
        EXPECT_EQ((POINT{video.right - RectOf(kAll).right, video.bottom - RectOf(kAll).bottom}), mode.all);
        OpenList();
        const RECT list = RectOf(kList), page = RectOf(L"HideVideoListFrm");
        // In an ordinary window the list takes only the covered part of the view; in mini mode and
        // full screen it takes the whole player.
        EXPECT_EQ(list, View().IsMiniOrFullScreen() ? PlayerRect() : View().cover);
        EXPECT_EQ((RECT{page.left - list.left, Height(page), list.right - page.right, list.bottom - page.bottom}), mode.page);
        EXPECT_EQ(Width(RectOf(L"close")), mode.closeWidth);
        Click(L"close");
    }
}

TEST_IN_HIGH_QUALITY(HiddenVideosTest, TheListOfATinyPlayerHasTheSmallLook) {
    OpenList();
    // The mode changes while the list is open, unlike in the test above. The list must still
    // arrive at the 18 and 192 of the mini row there.
    m_media->ExecuteCommand(CommandId::EnterMiniMode);
    Advance(600);
    EXPECT_EQ(Width(RectOf(L"close")), 18);
    EXPECT_EQ(Height(RectOf(L"HideVideoListFrm")), 192);
}

TEST_IN_BOTH_PLAYERS(HiddenVideosTest, TheListPausesUntilItIsClosedOrATileIsChosen) {
    // The tile of summit_view1 is that of the video already playing, so choosing it only closes
    // the list and goes on with the play.
    for (const wchar_t* closer : {L"close", L"hidden-summit_view1"}) {
        OpenList();
        EXPECT_FALSE(IsPlaying() || IsShown(kBack) || IsShown(kAll) || IsShown(L"SwitchVideoButton"));
        EXPECT_EQ(TakeRecords(L"SetHiddenVideosListShown").back(), L"1");
        Click(closer);
        EXPECT_TRUE(IsPlaying() && IsShown(kBack) && IsShown(kAll) && !IsShown(kList));
        EXPECT_EQ(TakeRecords(L"SetHiddenVideosListShown").back(), L"0");
    }
    OpenList();
    // Another hidden video replaces the current one, and since it is hidden too, both buttons
    // stay.
    Click(L"hidden-summit_view2");
    Advance(300);
    EXPECT_EQ(Vid(), L"summit_view2");
    EXPECT_TRUE(IsPlaying() && IsShown(kBack) && IsShown(kAll) && !IsShown(kList));
}

TEST_F(HiddenVideosTest, TheBarsThatTheListKeepsGoAgain) {
    m_media->ExecuteCommand(CommandId::FullScreen);
    MoveOverVideo();
    OpenList();
    Click(L"hidden-summit_view2");
    // The tile was the last thing touched. With the list gone nothing may hold the bars any
    // longer, so they have to hide by themselves.
    Advance(7000);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
}

TEST_F(HiddenVideosTest, ThePageGetsTheListAtEachOpening) {
    ChangeFilm([](auto& film) { film.hiddenVideos = {{0, 7512, L"summit_view1", L"title", L"https://a.example/1.png"}}; });
    OpenList();
    EXPECT_FALSE(IsShown(L"SliderBarProgressWnd"));
    const auto page = Standin::FindScriptPage("playList-303");
    // The text is compared whole, so the order of the keys counts. 7512 seconds become 125:12, as
    // 125 * 60 + 12, with no hours split off. The width is that of the cover less a margin of 20
    // on either side.
    EXPECT_THAT(page->TakeCalls(),
                ElementsAre(ToUtf8(
                    FormatText(LR"(UpdateHideHighlight303Data({"cur_play_vid":"summit_view1","hide_videos":[{"video_img_url":)"
                               LR"("https://a.example/1.png","video_play_time":"125:12","video_title":"title","video_vid":)"
                               LR"("summit_view1"}],"view_height":218,"view_width":%d}))",
                               Width(View().cover) - 40))));
    page->Native("OnHideWindow");
    EXPECT_TRUE(IsShown(L"SliderBarProgressWnd"));
    ChangeFilm([](auto& film) { film.hiddenVideos.clear(); });
    // The same page object serves the second opening, and an empty list is sent as an empty array
    // instead of being left out.
    OpenList();
    EXPECT_THAT(page->TakeCalls(), ElementsAre(HasSubstr(R"("hide_videos":[])")));
}

TEST_F(HiddenVideosTest, AListWithoutItsPageCanBeClosed) {
    Standin::FailScriptPage("playList-303", 5);
    OpenList();
    // The close button belongs to the list and not to its page, so it has to work when the page
    // has failed to load.
    Click(L"close");
    EXPECT_TRUE(IsPlaying());
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying()) << "the keys are the player's again";
}

TEST_IN_BOTH_PLAYERS(HiddenVideosTest, ARestoredListOverAStoppedPlayLeadsToTheFullVideo) {
    MinimizeAndRestore();
    ASSERT_TRUE(IsShown(kBack) && IsShown(kAll));
    // Either button must lead from the stopped play to the full video. Each round plays the hidden
    // video again, as the one before ended on the full one.
    for (const wchar_t* button : {L"SwitchVideoButton", L"close"}) {
        Play(kHiddenVideo);
        OpenList();
        MinimizeAndRestore();
        EXPECT_TRUE(IsShown(kList) && !IsShown(L"SwitchVideoButton"));
        m_media->ExecuteCommand(CommandId::Stop);
        MinimizeAndRestore();
        Click(button);
        Advance(300);
        EXPECT_EQ(Vid(), L"summit_full");
    }
}

TEST_IN_BOTH_PLAYERS(HiddenVideosTest, AllIsGoneWithTheVideoOrThePlayer) {
    const std::function<void()> ends[] = {
        [&] { Play(kFirstEpisode); },
        [&] {
            // Showing the player again must not bring the list or the buttons back.
            FindPlayerWindow()->SetPlayerHidden(true);
            FindPlayerWindow()->SetPlayerHidden(false);
        },
        [&] { FindPlayerWindow()->CloseByUser(); },
        [&] { Recreate(); },
    };
    for (const auto& end : ends) {
        for (const bool withList : {false, true}) {
            // An earlier end may have closed or rebuilt the player, so it is shown anew before
            // each round.
            m_client.model->Show(TRUE);
            Play(kHiddenVideo);
            ASSERT_TRUE(IsShown(kAll));
            if (withList) OpenList();
            end();
            EXPECT_TRUE(IsAbsent(kList) && IsAbsent(kBack) && IsAbsent(kAll));
            // The layout must let go of the list as well, or it would go on reckoning with a cover
            // that is no longer there.
            EXPECT_FALSE(View().covers.hiddenVideos);
        }
    }
}

TEST_F(HiddenVideosTest, TheMediaControlMayWithholdTheListButton) {
    Standin::SetAnswer(L"GetAllHiddenVideosOff", 1);
    Play(L"zelvan://sso/vid=summit_view2");
    EXPECT_TRUE(IsShown(kBack));
    EXPECT_FALSE(IsShown(kAll));
}

}  // namespace
