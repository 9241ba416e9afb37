// The volume button and its popup.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/Orvion/CtrlBar/VolumeButton.h"
#include "Src/Orvion/CtrlBar/VolumeWnd.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

using VolumeTest = BarTest;

TEST_F(VolumeTest, SetsTheVolumeInItsPopup) {
    Play(kVideo);
    const std::wstring moreTip = L"100（按↑或滚轮向上继续增大音量）";
    Hover(L"btnVolume");
    Advance(10);
    ASSERT_TRUE(IsShown(L"sliderVolume"));
    EXPECT_EQ(TextOf(L"staticVolume"), L"60");
    EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"PopWnd|1"));

    const RECT slider = RectOf(L"sliderVolume");
    // Gives a point on the slider's middle line, counted in pixels upwards from its lower edge; a
    // negative way lies below it.
    const auto above = [&](LONG way) { return POINT{(slider.left + slider.right) / 2, slider.bottom - way}; };
    TakeRecords(L"ReportClickExposure");
    // The range runs from 10 to 120 pixels, 110 for 100 steps, and fractions are dropped: 12 gives
    // 2 * 100 / 110 = 1, and 119 gives 99. At 65, half the way, the volume is 50.
    for (const auto& [way, volume] : {std::pair{10, 0}, {12, 1}, {65, 50}, {119, 99}, {120, 100}}) {
        Click(above(way));
        EXPECT_EQ(Volume(), volume) << way;
    }
    Drag(above(120), above(-50));
    EXPECT_EQ(Volume(), 0);
    // A drag past either end stops at 0 or 100. Going beyond 100 takes the wheel or the keys.
    Drag(above(10), above(300));
    EXPECT_EQ(Volume(), 100);
    EXPECT_TRUE(IsAbsent(L"TipWindow"));
    // Five clicks and two drags make seven presses.
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                testing::AllOf(testing::SizeIs(7), testing::Each(testing::HasSubstr(L"|调整音量|click|"))))
        << "one for each press, none for the steps of a drag";

    Hover(L"sliderVolume");
    // Set directly, so that the steps of 5 lead to exactly 100 first. There the tip invites the
    // user to go on, and past it just the number is left.
    m_media->SetVolume(90);
    Wheel(L"sliderVolume", 1);
    EXPECT_EQ(Volume(), 95);
    Press(VK_UP);
    EXPECT_EQ(Volume(), 100);
    EXPECT_EQ(TextOf(L"text"), moreTip);
    Wheel(L"sliderVolume", 1);
    EXPECT_EQ(Volume(), 105) << "amplified";
    EXPECT_EQ(TextOf(L"staticVolume"), L"105");
    EXPECT_EQ(TextOf(L"text"), L"105");
    // A key and a notch of the wheel take 5 each, from 105 back to 95.
    Press(VK_DOWN);
    Wheel(L"sliderVolume", -1);
    EXPECT_EQ(Volume(), 95);

    Hover(kVideoPoint);
    Advance(300);
    EXPECT_FALSE(IsShown(L"sliderVolume"));
    EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"PopWnd|0"));

    // Muting closes the popup, and hovering does not open it while the sound is off. The volume
    // itself is kept, so the next click brings back 95.
    Click(L"btnVolume");
    EXPECT_TRUE(IsChecked(L"btnVolume"));
    EXPECT_FALSE(IsShown(L"sliderVolume"));
    Hover(kVideoPoint);
    Hover(L"btnVolume");
    Advance(10);
    EXPECT_FALSE(IsShown(L"sliderVolume")) << "muted";
    Click(L"btnVolume");
    EXPECT_FALSE(IsChecked(L"btnVolume"));
    EXPECT_EQ(Volume(), 95);

    Click(L"btnVolume");
    // Counts down from the kept 95 and not from silence, and ends the mute as well.
    Press(VK_DOWN);
    EXPECT_EQ(Volume(), 90);
    EXPECT_FALSE(IsChecked(L"btnVolume")) << "who changes the volume wants to hear it";
}

TEST_IN_BOTH_PLAYERS(VolumeTest, StaysOpenOnTheWayUpAndDuringADrag) {
    Play(kVideo);
    Hover(L"btnVolume");
    const RECT button = RectOf(L"btnVolume"), popup = RectOf(L"wndVolume");
    // In the ordinary player there is a gap of 30 pixels between button and popup, which the
    // pointer has to cross on its way up.
    EXPECT_EQ(popup.bottom, business::UseHighQualityPlayer() ? RectOf(L"NewPlayerProgressSliderBar").top : button.top - 30);
    // Half a second just above the button must not close the popup, though on the video that is
    // time enough.
    Hover(POINT{popup.left + 1, button.top - 5});
    Advance(500);
    Standin::SendMouse(WM_MOUSEMOVE, CenterOf(L"sliderVolume"));
    Standin::SendMouse(WM_LBUTTONDOWN, CenterOf(L"sliderVolume"));
    // With the mouse button down the pointer may leave the popup; the countdown to close matters
    // again after the release.
    Standin::SendMouse(WM_MOUSEMOVE, kVideoPoint);
    Advance(500);
    EXPECT_TRUE(IsShown(L"wndVolume"));
    Standin::SendMouse(WM_LBUTTONUP, kVideoPoint);
    Advance(200);
    EXPECT_FALSE(IsShown(L"wndVolume"));
}

TEST_IN_BOTH_PLAYERS(VolumeTest, StaysOpenWhileTheBarsKeepTheirButtons) {
    BuildExampleWorld();
    Play(kVideo);
    Hover(L"btnVolume");
    Hover(L"sliderVolume");
    // The popup survives a change from one video to another but not one to a live.
    for (const auto& [text, stays] : {std::pair{L"zelvan://sso/cid=mountains", true}, {kFirstEpisode, true}, {kLive, false}}) {
        Play(text);
        EXPECT_EQ(IsShown(L"wndVolume"), stays) << text;
    }
}

TEST_F(VolumeTest, FollowsTheMouseAtAnotherScale) {
    // Set before the player is created again, so that its windows start out at this scale.
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5}});
    Recreate();
    Play(kVideo);
    Hover(L"btnVolume");
    Advance(10);
    Click(L"sliderVolume");
    // A click in the middle must still mean 50, so positions and the slider's range have to be
    // scaled alike.
    EXPECT_EQ(Volume(), 50);

    const RECT video = FindPlayerWindow()->GetView().video;
    // The wait lets the popup close, so the wheel is turned over the place itself and not over the
    // slider.
    const auto turnWheelAt = [&](LONG x) {
        Hover(POINT{x, video.top + 100});
        Advance(500);
        Wheel(POINT{x, video.top + 100}, 1);
    };
    // Ten pixels inside the video's right edge the wheel changes the volume, ten pixels outside it
    // does not.
    turnWheelAt(video.right - 10);
    EXPECT_EQ(Volume(), 55);
    turnWheelAt(video.right + 10);
    EXPECT_EQ(Volume(), 55) << "this is the panel's";
}

TEST_F(VolumeTest, TheWheelStaysInTheRangeAndIsReportedOnce) {
    Play(kVideo);
    Hover(L"btnVolume");
    TakeRecords(L"ReportItem");
    // A step is 5, so 3 would fall to -2 and 998 rise to 1003; both stop at the ends, 0 and 1000.
    // A wheel event without a whole notch changes nothing.
    for (const auto& [from, notches, to] : {std::tuple{50, 0, 50}, {3, -1, 0}, {998, 1, 1000}, {1000, 1, 1000}}) {
        m_media->SetVolume(from);
        Wheel(L"sliderVolume", notches);
        EXPECT_EQ(Volume(), to);
        EXPECT_EQ(TextOf(L"staticVolume"), std::to_wstring(to));
    }
    // Several turns in a row count as one use of the wheel.
    EXPECT_THAT(TakeRecords(L"ReportItem"), ElementsAre(L"2|cmd=190&actionid=402"));
    EXPECT_EQ(RectOf(L"TipWindow").left, CenterOf(L"sliderVolume").x + 20);
    Hover(L"btnVolume");
    m_media->SetVolume(40);
    EXPECT_EQ(RectOf(L"TipWindow").top, CenterOf(L"btnVolume").y - 20) << "above a pointer that is not at the slider";
}

TEST_F(VolumeTest, APageOpensAndClosesIt) {
    Play(kVideo);
    // Hovering would not open the popup while muted, but a request from a page does.
    m_media->ExecuteCommand(CommandId::Mute);
    static constexpr ElementLayout kCard{.kind = Kind::Popup, .name = L"card", .size = {50, 50}};
    for (const auto& [kind, top] : {std::pair{PlayerSubWindow::RightSlideButton, 300}, {PlayerSubWindow::CreatorCard, 400}}) {
        HWND window{};
        Show(kCard, {10, top})->GetHwnd(&window);
        ZV_SetPlayerSubWindow(kind, window);
    }
    HubEar answer(L"UpdateVolumeWindow");
    // Three numbers are no rectangle, so the message is ignored. The complete one names the
    // button's left, top, right and bottom.
    NotifyHub(L"MouseOverBtnMute", L"100,600,140");
    EXPECT_TRUE(IsAbsent(L"wndVolume"));
    NotifyHub(L"MouseOverBtnMute", L"100,600,140,640");
    // The popup is centred over the button, as (91 + 149) / 2 = 120 = (100 + 140) / 2, and ends 30
    // above its top of 600.
    EXPECT_THAT(answer.values, ElementsAre(L"91,407,149,570"));
    EXPECT_TRUE(IsWindowVisible(ZV_GetPlayerSubWindow(PlayerSubWindow::RightSlideButton)));
    EXPECT_FALSE(IsWindowVisible(ZV_GetPlayerSubWindow(PlayerSubWindow::CreatorCard))) << "it reaches down to the popup";
    // The pointer is not on the popup, yet it has to stay until the page asks to hide it.
    Advance(2000);
    EXPECT_TRUE(IsShown(L"wndVolume")) << "the page watches the pointer";
    NotifyHub(L"HideVolumeWindow");
    EXPECT_FALSE(IsShown(L"wndVolume"));
    EXPECT_THAT(TakeRecords(L"SetCtrlPopWndVisible"), ElementsAre(L"1", L"0"));
}

TEST_F(VolumeTest, ServesTheMovieTheaterToo) {
    static constexpr ElementLayout kBar{
        .kind = Kind::Popup,
        .size = {40, 40},
        .children = {{.kind = Kind::Button, .name = L"btnVolume", .size = {40, 40}, .toggle = true}}};
    const auto theater = ZV_GetMovieTheaterMediaCtrl();
    const auto bar = Show(kBar, {100, 400});
    // Button and popup are put together by hand on a bar of their own, both told to serve the
    // theater's control. The popup is given popups, so it is declared after it and destroyed
    // before it.
    CVolumeButton button(MediaCtrlKind::Theater);
    button.Init(bar, L"btnVolume");
    BarPopups popups(theater.Get());
    popups.SetBar(BarSide::Bottom, bar);
    CVolumeWnd popup(popups, MediaCtrlKind::Theater);

    // Kept to show that the theater's volume changes without touching that of the main player.
    const LONG mainVolume = Volume();
    Hover(L"btnVolume");
    theater->SetVolume(20);
    EXPECT_EQ(TextOf(L"staticVolume"), L"20");
    Wheel(L"sliderVolume", 1);
    EXPECT_EQ(TextOf(L"staticVolume"), L"25");
    EXPECT_EQ(Volume(), mainVolume);
    Click(L"btnVolume");
    EXPECT_TRUE(IsChecked(L"btnVolume"));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                IsSupersetOf({L"player|channel_page|Screening room|音量|click|Screening room",
                              L"player|channel_page|Screening room|静音|click|Screening room"}));
}

}  // namespace
