/*
 * Plays a film with marked moments on its seek slider and checks the bubble that opens over such a
 * dot: when it comes and goes, where it stands, and that a click on it or on the dot seeks. A test
 * plays the film first, as a dot is found by turning its second into a point on the slider. It
 * then moves the pointer and lets time pass, since closing the bubble, loading its picture and
 * hiding the bars all depend on delays. Answers that switch a feature are set before the film is
 * played.
 */
#include "Host/Examples/Pictures.h"
#include "Src/Controls/SliderBar.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Tests/Orvion/CtrlBar/SliderMarksTest.h"

namespace {

constexpr const wchar_t* kBubble = L"Highlight1408HoverWnd";

class HighlightsTest : public SliderMarksTest {
protected:
    // Leaves the slider first, so that the same dot can be entered afresh. The 400 is just as long
    // as an open bubble outlasts the pointer, so one left by an earlier hover is gone before the
    // next.
    void HoverDot(int second) {
        MoveOverVideo();
        Advance(400);
        Hover(PointOf(second));
    }
};

TEST_IN_BOTH_PLAYERS(HighlightsTest, ThePreviewWaitsForThePointerAndSeeks) {
    ElementReports reports(L"");
    PlayFilm();
    HoverDot(1170);
    EXPECT_TRUE(IsShown(L"frmPreviewLoading"));
    Advance(500);
    EXPECT_TRUE(IsShown(L"Poster"));
    // 1170 seconds are 19 * 60 + 30.
    EXPECT_EQ(TextOf(L"staticSeekTime"), L"19:30");
    EXPECT_EQ(TextOf(L"staticTitle"), L"暴风雪中的一夜");
    EXPECT_NEAR(CenterOf(kBubble).x, PointOf(1170).x, 4);

    // The bubble would be gone after 400 away from the dot, so still being there after 1000 shows
    // that a pointer on the bubble itself keeps it.
    Hover(L"frmTitleRoundBg");
    Advance(1000);
    ASSERT_TRUE(IsShown(kBubble));
    Click(L"frmPreviewPic");
    EXPECT_NEAR(Second(), 1170, 1);
    Hover(POINT{5, 5});
    Advance(1000);
    EXPECT_FALSE(IsShown(kBubble));
    HoverDot(720);
    // The bubble has opened twice by now, at 1170 and at 720, yet it may be reported once at most,
    // and not at all by the high-quality player.
    EXPECT_EQ(std::ranges::count(reports.windows, kBubble), business::UseHighQualityPlayer() ? 0 : 1);
}

TEST_IN_BOTH_PLAYERS(HighlightsTest, ThePreviewStaysWhileThePointerRestsOnTheDot) {
    PlayFilm();
    const POINT dot = PointOf(1170);
    // The pointer comes down on the dot at several speeds. A step of 13 starts 130 above and takes
    // eleven positions; as the start is a multiple of the step, the last one is exactly on the
    // dot.
    for (const LONG step : {2, 3, 5, 8, 13}) {
        MoveOverVideo();
        Advance(1000);
        for (LONG above = 10 * step; above >= 0; above -= step) {
            Hover(POINT{dot.x, dot.y - above});
            Advance(10);
        }
        Advance(1000);
        EXPECT_TRUE(IsShown(kBubble)) << step;
    }
    MoveOverVideo();
    Advance(1000);
    EXPECT_FALSE(IsShown(kBubble));
}

TEST_F(HighlightsTest, ADotHoldsTheSliderOpenAndSeeks) {
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5}});
    // The player is built anew so that it starts on the monitor with a scale of 1.5.
    Recreate();
    PlayFilm();
    const LONG resting = SliderHeight();
    HoverDot(720);
    Advance(100);
    EXPECT_TRUE(Find<IQKSliderBar>(L"NewPlayerProgressSliderBar")->HasHoveredDotButton());
    HoverDot(1170);
    MoveOverVideo();
    // The bubble and the raised slider outlast the pointer for a while: both are there after 250
    // and gone after 250 + 150 = 400.
    Advance(250);
    EXPECT_TRUE(IsShown(kBubble));
    EXPECT_GT(SliderHeight(), resting);
    Advance(150);
    EXPECT_FALSE(IsShown(kBubble));
    EXPECT_EQ(SliderHeight(), resting);

    HoverDot(1170);
    Hover(POINT{PointOf(1300).x, PointOf(1300).y + 10});
    Advance(1000);
    EXPECT_GT(SliderHeight(), resting) << "the pointer is still on it";

    HoverDot(720);
    // Between the dots there is no such delay; nothing advances before the check.
    Hover(PointOf(900));
    EXPECT_FALSE(IsShown(kBubble)) << "the time tip takes over at once";
    Advance(400);
    EXPECT_GT(SliderHeight(), resting) << "the pointer is still on it";
    Click(PointOf(720));
    EXPECT_EQ(Second(), 720);
    EXPECT_THAT(TakeRecords(L"VideoReportEventSafety"), Contains(HasSubstr(L"1408point")));
}

TEST_F(HighlightsTest, ThePreviewKeepsToTheSliderAndShowsAFailedPicture) {
    ChangeFilm(
        [](auto& film) { film.highlights = {{60, L"early", CoverUrl(L"a")}, {1770, L"late", L"https://gone.example/a.png"}}; });
    PlayFilm(900);
    const RECT slider = RectOf(L"NewPlayerProgressSliderBar");
    HoverDot(60);
    // Centred on its dot the bubble would reach past the slider, so at both ends it is set flush
    // with the edge.
    EXPECT_EQ(RectOf(kBubble).left, slider.left);
    Hover(PointOf(1770));  // before the first picture has come
    Advance(1000);
    EXPECT_EQ(RectOf(kBubble).right, slider.right);
    EXPECT_TRUE(IsShown(L"frmLoadPicFail"));
    // The first picture was still on its way when the pointer moved on, and must not turn up in
    // the bubble of the second dot.
    EXPECT_FALSE(IsShown(L"Poster"));
}

TEST_F(HighlightsTest, ThePreviewStaysOnTheScreenWhenThePlayerSticksOut) {
    PlayFilm();
    const RECT screen = GetNearestMonitorRect(RectOf(L"PlayerContainer"));
    RECT window;
    GetWindowRect(PlayerWindow(), &window);
    // Shifts the player so that the dot lies 20 left of the screen's right edge. With an edge at
    // 1920 and a dot at 1200 the window moves by 700, and the dot comes to 1900.
    SetWindowPos(PlayerWindow(), nullptr, window.left + screen.right - 20 - PointOf(1170).x, window.top, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER);
    HoverDot(1170);
    ASSERT_TRUE(IsShown(kBubble));
    EXPECT_EQ(RectOf(kBubble).right, screen.right);
}

TEST_IN_BOTH_PLAYERS(HighlightsTest, AFloatingBarStaysWhileThePointerRestsOnThePreview) {
    PlayFilm();
    m_media->ExecuteCommand(CommandId::FullScreen);
    Advance(1000);
    HoverDot(1170);
    Hover(L"frmPreviewPic");
    // The same wait is used twice: on the preview it must change nothing, over the video it must
    // take both the bubble and the bar away.
    Advance(12'000);
    EXPECT_TRUE(IsShown(kBubble) && IsShown(L"Btn_Play"));
    MoveOverVideo();
    Advance(12'000);
    EXPECT_TRUE(IsAbsent(kBubble) && IsAbsent(L"Btn_Play"));
}

TEST_F(HighlightsTest, ThePageOfTheMiniPlayerHasThoseOfTheFirstVideo) {
    Standin::SetAnswer(L"UseMiniPlayerAsLongVideoPlayer", true);
    PlayFilm();
    Click(L"Btn_MiniMode");
    Advance(500);
    MoveOverVideo();
    Hover(L"TimePoint");
    EXPECT_TRUE(IsShown(kBubble));
}

TEST_IN_BOTH_PLAYERS(HighlightsTest, TheyGoWithTheirVideo) {
    PlayFilm();
    HoverDot(720);
    ASSERT_TRUE(IsShown(kBubble));
    Play(kFirstEpisode);
    EXPECT_FALSE(IsShown(kBubble));
    // The new video has no dot at this second, so hovering the old place must not open the bubble
    // either.
    HoverDot(720);
    EXPECT_FALSE(IsShown(kBubble));
}

TEST_F(HighlightsTest, TheClientMaySwitchOffThePreviewOrTheDots) {
    Standin::SetAnswer(L"IsHighlightPreviewEnabled", false);
    PlayFilm();
    HoverDot(720);
    EXPECT_TRUE(IsAbsent(kBubble));
    // Switched on again, so that only the second answer can be what keeps the bubble away.
    Standin::SetAnswer(L"IsHighlightPreviewEnabled", true);
    Standin::SetAnswer(L"pc_Highlight1408", false);
    PlayFilm();
    HoverDot(720);
    EXPECT_TRUE(IsAbsent(kBubble));
}

}  // namespace
