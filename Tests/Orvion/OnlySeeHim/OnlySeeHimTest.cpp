/*
 * Plays the film and chooses stars from the list behind its button, then checks where playback
 * stands, which elements show and what was recorded. The fixture opens the list and clicks rows as
 * a viewer would, while several tests fire the events by which the player hears of new groups, a
 * choice or a rocket's flight. Time passes through Advance, so whatever comes or goes after a
 * delay is looked for after such a step. Rows and portraits share their element names, which is
 * why they are counted through the whole tree instead of looked up once.
 */
#include "Client/LQ/Servers.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/Orvion/CtrlBar/SliderMarksTest.h"
#include "Tests/SolidPicture.h"

namespace {

constexpr const wchar_t *kButton = L"btn_OnlySee", *kList = L"OnlySeeHimWindow", *kRocket = L"RocketTip";

std::shared_ptr<OnlySeeHimStar> Star(const wchar_t* name, const wchar_t* pictureUrl = L"") {
    return std::make_shared<OnlySeeHimStar>(OnlySeeHimStar{name, pictureUrl});
}

class OnlySeeHimTest : public SliderMarksTest {
protected:
    OnlySeeHimTest() {
        PlayFilm();
        Resize(1500);
    }
    void OpenList() {
        MoveOverVideo();
        Advance(600);
        Hover(kButton);
    }
    // The click goes to the middle of a 54 high band: row 1 lies 54 + 27 = 81 below the top of the
    // frame. The wheel comes first because this sum holds just for a known scroll position.
    void Choose(int row) {
        OpenList();
        Wheel(L"starsFrame", 20);
        Click(POINT{CenterOf(L"starsFrame").x, RectOf(L"starsFrame").top + row * 54 + 27});
    }
    // Counts the parent itself and then descends into its children, so a name that occurs at
    // several depths is counted at each of them.
    int CountShown(IYWFrame* parent, const wchar_t* name) {
        int count = GetElementName(parent) == name && CQJYWElement<IYWElement>(parent).IsShown();
        for (const auto& child : GetChildren(parent)) count += CountShown(child, name);
        return count;
    }
    // Start and end are fractions of the slider's width: 0.25 is a quarter of the way along it.
    void Fly(double start, double end) { FireCtrlEvent(MediaEvent::Rocket, {LONG{1}, start, end}); }
};

TEST_F(OnlySeeHimTest, ThePlayFollowsTheChosenStarsUntilTheyAreChosenAgain) {
    // Each entry is the row, the second its first scene begins at and its number of stars. The
    // button shows a portrait for each star but the rocket at most two, so row 3 has 3 and 2.
    for (const auto& [row, second, portraits] : {std::tuple{1, 30, 1}, {2, 660, 2}, {3, 1590, 3}}) {
        Choose(row);
        EXPECT_FALSE(IsShown(kList));
        Advance(500);
        EXPECT_EQ(Second(), second);
        EXPECT_EQ(TextOf(L"OnlySeeText"), L"只看");
        EXPECT_EQ(CountShown(Find(kButton), L"portrait"), portraits);
        EXPECT_EQ(CountShown(Find(kRocket), L"portrait"), std::min(portraits, 2));
        EXPECT_EQ(Width(RectOf(kButton)), Width(RectOf(L"starlist")) + 10);
        OpenList();
        EXPECT_EQ(CountShown(Find(kList), L"activeflagpic"), 1);
    }
    // Going from one row to another is no deselection. The record appears when row 3, which is
    // active by now, is chosen once more.
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Not(Contains(HasSubstr(L"只看他浮层内取消选中"))));
    Choose(3);
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"只看他浮层内取消选中")));
    EXPECT_EQ(TextOf(L"OnlySeeText"), L"只看TA");
    EXPECT_EQ(CountShown(Find(kButton), L"portrait"), 0);
    OpenList();
    EXPECT_EQ(CountShown(Find(kList), L"activeflagpic"), 0);
}

TEST_F(OnlySeeHimTest, AChosenStarCanBeGivenUpInEveryWindow) {
    m_media->ExecuteCommand(CommandId::SingleLoop);  // whose button has to stay as well, but only where both have room
    Choose(3);
    for (const LONG width : {1200, 853, 720}) {
        Resize(width);
        EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(kButton).left) << width;
        EXPECT_TRUE(IsShown(kButton)) << width;
    }
    Click(L"Btn_MiniMode");
    MoveOverVideo();
    EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(kButton).left);
    m_media->ExecuteCommand(CommandId::SingleLoop);
    // Row 3 is still chosen, so this second choice gives it up, and without a choice the button
    // loses its place in the mini window.
    Choose(3);
    EXPECT_FALSE(IsShown(kButton)) << "it gives way again";
    EXPECT_TRUE(IsShown(L"static_time"));
}

TEST_F(OnlySeeHimTest, TheScenesBeginAnewForAChoiceBehindThemAndAfterTheEnd) {
    // Playback is put behind the scenes of row 1, so the choice has to jump back to the first of
    // them at second 30.
    m_media->SeekToTime(1'400'000);
    Choose(1);
    Advance(1000);
    EXPECT_NEAR(Second(), 30, 2);
    // This runs to the end, where playback stops. Play must then start from the first chosen
    // scene, not from second 0.
    m_media->Seek(100);
    Advance(1000);
    ASSERT_FALSE(IsPlaying());
    Click(L"Btn_Play");
    Advance(1300);
    EXPECT_NEAR(Second(), 30, 2);
    EXPECT_EQ(TextOf(L"OnlySeeText"), L"只看");
    Play(kFirstEpisode);
    PlayFilm();
    EXPECT_EQ(TextOf(L"OnlySeeText"), L"只看TA");
}

TEST_F(OnlySeeHimTest, AChoiceThatIsToldAgainIsTakenBackAlsoAfterNewDataButNotInAnotherVideo) {
    const auto countMarks = [this] { return CountShown(Find(kList), L"activeflagpic"); };
    m_media->SelectOnlySeeHimGroup(1);
    OpenList();
    FireCtrlEvent(MediaEvent::StarGroupsChanged);
    EXPECT_EQ(countMarks(), 1);
    FireCtrlEvent(MediaEvent::StarGroupSelected, {ULONG{1}});
    EXPECT_EQ(countMarks(), 0);

    // Chosen again, then left for another video. Had the choice survived that, the first event
    // after the return would take it back and the count would be 0 instead of 1.
    FireCtrlEvent(MediaEvent::StarGroupSelected, {ULONG{1}});
    Play(kFirstEpisode);
    PlayFilm();
    OpenList();
    FireCtrlEvent(MediaEvent::StarGroupSelected, {ULONG{1}});
    EXPECT_EQ(countMarks(), 1);
    FireCtrlEvent(MediaEvent::StarGroupSelected, {ULONG{1}});
    EXPECT_EQ(countMarks(), 0);
}

TEST_F(OnlySeeHimTest, RowsTellTheirGroups) {
    // The minutes come from the summed scenes: 100 + 90 = 190 seconds give 3. One minute is the
    // least, for a group without scenes as for one whose second scene ends before it begins. A
    // group without scenes also shows no portrait, though it has a star.
    const struct {
        OnlySeeHimStarGroup group;
        const wchar_t *names, *minutes;
        int portraits;
    } cases[] = {
        {{1, {Star(L"甲")}, {{0, 100}, {200, 290}}}, L"甲", L"精华版3分钟", 1},
        {{3, {Star(L"甲"), Star(L"乙"), Star(L"丙")}, {{10, 20}, {900, 100}}}, L"甲、乙、丙", L"精华版1分钟", 3},
        {{2, {Star(L"甲")}, {}}, L"甲", L"精华版1分钟", 0},
        {{7, {}, {{0, 120}}}, L"", L"精华版2分钟", 0},
    };
    for (const auto& row : cases) {
        ChangeFilm([&](auto& film) { film.starGroups = {row.group}; });
        PlayFilm();
        OpenList();
        EXPECT_EQ(TextOf(L"starname"), row.names);
        EXPECT_EQ(TextOf(L"timeinfo"), row.minutes);
        EXPECT_EQ(CountShown(Find(kList), L"portrait"), row.portraits);
    }
}

TEST_F(OnlySeeHimTest, APortraitIsTheDefaultAvatarUntilItsPictureComesAndTheStarKeepsThat) {
    Standin::Serve("https://stars.example/",
                   [](const LQ::Request&) { return Standin::ServerAnswer{.body = SolidPicture(0xFF00FF00), .delayMs = 2000}; });
    const auto star = Star(L"甲", L"https://stars.example/1");
    ChangeFilm([&](auto& film) { film.starGroups = {{1, {star}}}; });
    PlayFilm();
    OpenList();
    const auto colorOfPortrait = [&] {
        PixelAt(CenterOf(L"portrait"));  // the first paint has the picture decoded
        Advance(1);
        return PixelAt(CenterOf(L"portrait"));
    };
    EXPECT_EQ(colorOfPortrait(), 0xFF8A8A94);
    Advance(2000);
    EXPECT_EQ(colorOfPortrait(), 0xFF00FF00);
    EXPECT_FALSE(star->localPicturePath.IsEmpty());

    // With the address gone there is nothing left to load, so the green can only come from the
    // picture path the star has kept.
    star->pictureUrl.Empty();
    FireCtrlEvent(MediaEvent::StarGroupsChanged);
    EXPECT_EQ(colorOfPortrait(), 0xFF00FF00);
}

TEST_F(OnlySeeHimTest, AtTheScreensEdgeTheListStillPointsAtTheButton) {
    // Puts the button's left edge at x = 20. With the player at 200 and the button at 1100, the
    // window goes to -880 and the button, 900 further in, to 20.
    const LONG left = PlayerRect().left - RectOf(kButton).left + 20;
    SetWindowPos(PlayerWindow(), nullptr, left, PlayerRect().top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    Hover(kButton);
    EXPECT_EQ(RectOf(kList).left, 0);
    EXPECT_NEAR(CenterOf(L"image_arrow").x, CenterOf(kButton).x, 1);
}

TEST_F(OnlySeeHimTest, TheOpenListFollowsItsDataAndPointsAtTheButton) {
    OpenList();
    EXPECT_EQ(Height(RectOf(kList)), 274);
    ChangeFilm([](auto& film) { film.starGroups.resize(2); });
    PlayFilm();
    OpenList();
    EXPECT_EQ(Height(RectOf(kList)), 168);
    EXPECT_EQ(CountShown(Find(kList), L"starname"), 2);

    // Without this module the event finds no groups, and the open list must shrink at once while
    // its bottom keeps overlapping the button by 6.
    Standin::UnregisterModule(L"Streamhost.dll");
    FireCtrlEvent(MediaEvent::StarGroupsChanged);
    EXPECT_EQ(Height(RectOf(kList)), 58);
    EXPECT_EQ(CountShown(Find(kList), L"starname"), 0);
    EXPECT_EQ(RectOf(kList).bottom, RectOf(kButton).top + 6);
    EXPECT_NEAR(CenterOf(L"image_arrow").x, CenterOf(kButton).x, 1);
    Play(kFirstEpisode);
    EXPECT_FALSE(IsShown(kList) || IsShown(kButton));
}

TEST_F(OnlySeeHimTest, TheRocketFliesRestsAndGoes) {
    const LONG resting = SliderHeight();
    const RECT slider = RectOf(L"NewPlayerProgressSliderBar");
    Fly(0.25, 0.75);
    EXPECT_NEAR(CenterOf(kRocket).x, slider.left + Width(slider) / 4, 1);
    // The flight covers half the slider at 10 pixels in 20 ms: a slider 1000 wide takes 500 / 10 *
    // 20 = 1000 ms.
    Advance(Width(slider) / 2 / 10 * 20);
    EXPECT_NEAR(CenterOf(kRocket).x, slider.left + Width(slider) * 3 / 4, 1);
    EXPECT_EQ(RectOf(kRocket).bottom, slider.top - 5);
    EXPECT_EQ(SliderHeight(), resting + 5);
    // The rocket rests a little over two seconds. The slider is 5 higher meanwhile, 4 just after,
    // and back to its resting height later.
    Advance(2150);
    EXPECT_TRUE(IsShown(kRocket));
    Advance(100);
    EXPECT_FALSE(IsShown(kRocket));
    EXPECT_EQ(SliderHeight(), resting + 4);
    Advance(12000);
    EXPECT_EQ(SliderHeight(), resting);
}

TEST_F(OnlySeeHimTest, TheRocketKeepsInsideTheVideoAndGoesWhenThatMoves) {
    const RECT video = RectOf(L"PlayerMainContainerWrapper");
    // Such a value fits no pixel coordinate, so it has to be limited before it is converted.
    Fly(-1e300, 0.5);
    EXPECT_EQ(RectOf(kRocket).left, video.left);
    Fly(0.9, 1e300);
    Advance(1000);
    EXPECT_EQ(RectOf(kRocket).right, video.right);
    Resize(1400);
    EXPECT_FALSE(IsShown(kRocket));
}

}  // namespace
