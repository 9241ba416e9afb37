#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/Orvion/CtrlBar/SliderMarksTest.h"

namespace {

constexpr const wchar_t *kMark = L"btn_hide_highligt_303", *kBubble = L"HideHighlight303HoverWnd";

class HiddenVideoMarksTest : public SliderMarksTest {
protected:
    int CountShownMarks() {
        return static_cast<int>(std::ranges::count_if(GetChildren(Find(L"Frame_NormalProgressSliderBar")), [](IYWFrame* child) {
            return GetElementName(child) == kMark && CQJYWElement<IYWElement>(child).IsShown();
        }));
    }
    void TellSecond(int second) { NotifyHub(L"VideoProgressChanged", FormatText(L"refresh_btns$$%d", second).c_str()); }
    void PlayFilmAndPause() {
        PlayFilm();
        m_media->ExecuteCommand(CommandId::PlayPause);
    }
};

TEST_F(HiddenVideoMarksTest, ThoseReachedAndTheNextOneShow) {
    PlayFilmAndPause();
    for (const auto& [second, marks] : {std::pair{0, 1}, {89, 1}, {91, 2}, {1000, 4}, {1799, 5}, {10, 1}}) {
        TellSecond(second);
        EXPECT_EQ(CountShownMarks(), marks) << second;
    }
    Resize(1400);
    EXPECT_NEAR(CenterOf(kMark).x, PointOf(90).x, 7) << "it follows the window in a pause";

    NotifyHub(L"Hide303Btns");
    TellSecond(11);
    EXPECT_EQ(CountShownMarks(), 0);
    Standin::SetAnswer(L"Delivered/hide_highlight_303/control_switch", 0);
    Play(kFirstEpisode);
    PlayFilm();
    EXPECT_EQ(CountShownMarks(), 0);
}

TEST_F(HiddenVideoMarksTest, AMarkSeeksAndItsBubbleStaysUnderThePointer) {
    PlayFilmAndPause();
    Hover(kMark);
    EXPECT_EQ(TextOf(L"bubble_text_right"), L"向导的头盔相机");
    EXPECT_EQ(RectOf(kBubble).left, RectOf(kMark).left - 35);
    EXPECT_EQ(RectOf(kBubble).top, RectOf(kMark).top - 55);
    Hover(POINT{CenterOf(kMark).x, RectOf(kBubble).bottom + 5});
    Advance(500);
    EXPECT_TRUE(IsShown(kBubble));
    Hover(kMark);
    Advance(500);
    EXPECT_TRUE(IsShown(kBubble)) << "also when the pointer goes back to the mark";
    MoveOverVideo();
    Advance(100);
    EXPECT_FALSE(IsShown(kBubble));
    Click(kMark);
    EXPECT_EQ(Second(), 90);
    const bool played = IsPlaying();
    Press(VK_SPACE);
    EXPECT_NE(IsPlaying(), played) << "the keys stay the player's";
}

TEST_F(HiddenVideoMarksTest, AMarkOverTheThumbWorksAndTheThumbCanBeTakenThere) {
    PlayFilmAndPause();
    for (const int second : {90, 540, 1710}) {
        const POINT mark{PointOf(second).x - 7 + 14 * second / kMarkedFilmSeconds, PointOf(second).y};
        m_media->SeekToTime((second - 3) * 1000);
        MoveOverVideo();
        Advance(500);
        Hover(mark);
        EXPECT_TRUE(IsShown(kBubble)) << second;
        Click(mark);
        EXPECT_EQ(Second(), second);
        Drag(mark, PointOf(1200));
        EXPECT_NEAR(Second(), 1200, 2) << second;
        Advance(100);
        EXPECT_FALSE(IsShown(kBubble));
    }
}

TEST_F(HiddenVideoMarksTest, ADragFromAMarkEndsAsAnyOther) {
    PlayFilmAndPause();
    const LONG resting = SliderHeight();
    const POINT away{PointOf(1200).x, PointOf(1200).y - 100};
    Standin::SendMouse(WM_LBUTTONDOWN, CenterOf(kMark));
    Hover(PointOf(150));
    for (const POINT& point : {PointOf(300), PointOf(600), away}) {
        Hover(point);
        Advance(200);
        EXPECT_TRUE(IsShown(L"ZelvanCtrlWndProgressTips"));
        EXPECT_GT(SliderHeight(), resting);
    }
    Standin::SendMouse(WM_LBUTTONUP, away);
    Advance(1000);
    EXPECT_FALSE(IsShown(L"ZelvanCtrlWndProgressTips"));
    EXPECT_EQ(SliderHeight(), resting);
    EXPECT_NEAR(Second(), 1200, 2);
}

TEST_F(HiddenVideoMarksTest, TheSliderStaysOpenWhenThePointerGoesFromAMarkAlongIt) {
    PlayFilmAndPause();
    for (const LONG below : {0, 10}) {
        Hover(kMark);
        Advance(100);
        const LONG open = SliderHeight();
        Hover(POINT{PointOf(300).x, PointOf(300).y + below});
        Advance(1000);
        EXPECT_FALSE(IsShown(kBubble));
        EXPECT_EQ(SliderHeight(), open) << below;
    }
    MoveOverVideo();
    Advance(1000);
    EXPECT_EQ(SliderHeight(), 27);
}

TEST_F(HiddenVideoMarksTest, ABubbleThatCameByItselfStaysForThePointer) {
    PlayFilmAndPause();
    TellSecond(90);
    Hover(kMark);
    Advance(20'000);
    EXPECT_TRUE(IsShown(kBubble));
}

TEST_F(HiddenVideoMarksTest, TheBubbleStaysOnTheScreen) {
    PlayFilmAndPause();
    const RECT screen = GetNearestMonitorRect(RectOf(kMark));
    RECT window;
    GetWindowRect(PlayerWindow(), &window);
    SetWindowPos(PlayerWindow(), nullptr, window.left + screen.right - 20 - RectOf(kMark).right, window.top, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER);
    Hover(kMark);
    ASSERT_TRUE(IsShown(kBubble));
    EXPECT_EQ(RectOf(kBubble).right, screen.right);
}

TEST_F(HiddenVideoMarksTest, TheBubbleGivesWayToAPageBarsMorePopup) {
    PlayFilmAndPause();
    TellSecond(90);
    ASSERT_TRUE(IsShown(kBubble));
    NotifyHub(L"MouseOverBtnMore", L"600,200,620,220");
    EXPECT_FALSE(IsShown(kBubble));
}

TEST_F(HiddenVideoMarksTest, TheBubbleOfABeginningSceneShowsOnceForFiveToTenSeconds) {
    ChangeFilm([](auto& film) {
        film.hiddenVideos = {{100, 103, L"a", L"short"}, {200, 207, L"b", L"usual"}, {300, 330, L"c", L"long"}};
    });
    PlayFilmAndPause();
    for (const auto& [second, ms] : {std::pair{100, 5000}, {200, 7000}, {300, 10000}}) {
        TellSecond(second);
        Advance(ms - 10);
        EXPECT_TRUE(IsShown(kBubble)) << second;
        Advance(200);
        TellSecond(second);
        EXPECT_FALSE(IsShown(kBubble)) << second;
    }
}

TEST_F(HiddenVideoMarksTest, InFullScreenTheBubbleBringsTheBarUnlessThatIsSwitchedOff) {
    PlayFilmAndPause();
    m_media->ExecuteCommand(CommandId::FullScreen);
    Advance(5000);
    ASSERT_FALSE(IsShown(L"Btn_Play"));
    TellSecond(90);
    Advance(9000);
    EXPECT_TRUE(IsShown(kBubble) && IsShown(L"Btn_Play"));
    Advance(5000);
    EXPECT_FALSE(IsShown(kBubble) || IsShown(L"Btn_Play"));

    Standin::SetAnswer(L"pc_mini_full_show_303_hover_wnd_switch", 0);
    TellSecond(540);
    EXPECT_FALSE(IsShown(kBubble) || IsShown(L"Btn_Play"));
}

TEST_F(HiddenVideoMarksTest, TheBubbleLeadsToTheHiddenVideoAndItsButtonBack) {
    PlayFilm(539);
    Advance(3000);
    Click(kBubble);
    Advance(300);
    EXPECT_EQ(Vid(), L"summit_view2");
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"彩蛋打点")));
    EXPECT_FALSE(IsShown(kBubble));
    EXPECT_EQ(CountShownMarks(), 0);

    Click(L"SwitchToFullVideoButton");
    Advance(1000);
    EXPECT_EQ(Vid(), L"summit_full");
    EXPECT_NEAR(Second(), 542, 1);
    EXPECT_EQ(CountShownMarks(), 3);
    EXPECT_FALSE(IsShown(L"SwitchToFullVideoButton") || IsShown(L"AllHideVideosButton"));
}

TEST_F(HiddenVideoMarksTest, AnIdAddsNothingToTheLaunchText) {
    ChangeFilm([](auto& film) { film.hiddenVideos[0].vid = L"a&login=1"; });
    PlayFilmAndPause();
    Hover(kMark);
    Click(kBubble);
    EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                ElementsAre(HasSubstr(L"videoid=a%26login%3D1&startpos=0&playstatisic=scene%3Dplayer")));
}

TEST_IN_HIGH_QUALITY(HiddenVideoMarksTest, ThePageBarHasNone) {
    PlayFilm(539);
    Advance(2000);
    EXPECT_TRUE(IsAbsent(kBubble));
}

}  // namespace
