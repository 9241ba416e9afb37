// The two bubbles at buttons of the title bar.
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

using Standin::SetAnswer;

constexpr const wchar_t *kPendant = L"DesktopPendantTipWnd", *kSingle = L"SingleWndModeTipsForPlayer";

class TitleBarTipsTest : public BarTest {
protected:
    TitleBarTipsTest() { Play(kVideo); }

    void Size(LONG cx, LONG cy) { MoveWindow(PlayerWindow(), 100, 100, cx, cy, TRUE); }
    // The offer comes when the window shrinks past the limits, so it has to be made large first.
    // Each call can thus bring a new offer, whatever size the window had before.
    bool ShrinkingOffers() {
        Size(1000, 600);
        Size(900, 500);
        return !IsAbsent(kPendant);
    }
    POINT CornerOf(Name name) { return {RectOf(name).left, RectOf(name).top}; }
    void ShowSingle(BOOL show = TRUE) { m_client.model->ShowSingleWndModeTips(show); }
};

TEST_IN_BOTH_PLAYERS(TitleBarTipsTest, MiniModeIsOfferedWhileTheWindowShrinksBelowBothLimits) {
    // 945 by 531 is reached by growing from the size before, 946 is a pixel too wide and 532 a
    // pixel too high. The step from 532 to 531 at a width of 900 then brings the offer.
    for (const SIZE size : {SIZE{880, 480}, {945, 531}, {1000, 600}, {946, 500}, {900, 532}}) {
        Size(size.cx, size.cy);
        EXPECT_TRUE(IsAbsent(kPendant)) << size.cx;
    }
    Size(900, 531);
    EXPECT_EQ(TextOf(L"close"), L"知道了");
    EXPECT_EQ(NameOf(ZV_GetPlayerSubWindow(PlayerSubWindow::DesktopPendantTip)), kPendant);

    // The three waits add up to 60 seconds, the life of the offer, which also runs while the bar
    // is hidden.
    Advance(10'000);  // floating bars hide meanwhile
    MoveWindow(PlayerWindow(), 300, 200, 850, 500, TRUE);
    MoveOverVideo();
    EXPECT_EQ(CornerOf(kPendant), (POINT{CenterOf(L"Btn_MiniMode").x - 208, RectOf(L"Btn_MiniMode").bottom + 10}));
    FindPlayerWindow()->Find<IDesktopPendantTip>()->SetAnchorRect({490, 80, 510, 100});
    // The anchor's centre is 500, less 208 gives 292; its bottom of 100 plus 10 gives 110.
    EXPECT_EQ(CornerOf(kPendant), (POINT{292, 110}));
    Advance(49'000);
    MoveOverVideo();
    EXPECT_TRUE(IsShown(kPendant));
    Advance(1000);
    EXPECT_TRUE(IsAbsent(kPendant));
}

TEST_IN_HIGH_QUALITY(TitleBarTipsTest, TheOfferComesAndGoesWithTheBarAndEndsInTinyMode) {
    FindPlayerWindow()->ToggleRightPanel(/*byUser=*/false);
    MoveOverVideo();
    ASSERT_TRUE(ShrinkingOffers());
    // Well below the 60 seconds, so the offer is hidden with the bar and not over; it returns with
    // the next move.
    Advance(10'000);
    EXPECT_TRUE(IsAbsent(kPendant));
    MoveOverVideo();
    EXPECT_TRUE(IsShown(kPendant));
    Click(L"Btn_MiniMode");
    EXPECT_TRUE(IsAbsent(kPendant));
    // The second click leaves the mode again, which must not bring the offer back.
    Click(L"Btn_MiniMode");
    EXPECT_TRUE(IsAbsent(kPendant));
}

TEST_F(TitleBarTipsTest, TheOfferTakesRemoteValuesAndIsCounted) {
    SetAnswer(L"pc_hide_desktop_pendant_tip_wnd_time", 5000);
    ASSERT_TRUE(ShrinkingOffers());
    Click(L"close");
    EXPECT_TRUE(IsAbsent(kPendant));
    // Set after the first offer, so the text has to be read anew for each one.
    SetAnswer(L"pc_desktop_pendant_tip_wnd_close_text", L"好的");
    for (int time = 2; time <= 3; ++time) {
        ASSERT_TRUE(ShrinkingOffers());
        EXPECT_EQ(TextOf(L"close"), L"好的");
        Advance(5000);
        EXPECT_TRUE(IsAbsent(kPendant));
    }
    // Three offers have been made, one closed by its button and two by time, and a fourth is
    // refused.
    EXPECT_FALSE(ShrinkingOffers());
}

TEST_F(TitleBarTipsTest, TheOfferIsOnlyForOnlineVideosInANormalWindow) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"new play", [this] { Play(L"zelvan://sso/vid=other"); }},
        {"hidden", [this] { m_client.model->SetHostHidden(TRUE), m_client.model->SetHostHidden(FALSE); }},
        {"full screen", [this] { m_media->ExecuteCommand(CommandId::FullScreen), m_client.model->ExitFullWindow(); }},
        {"mini mode", [] { FindPlayerWindow()->EnterMiniMode(), FindPlayerWindow()->LeaveMiniMode(); }},
    };
    for (const auto& [name, end] : ends) {
        // There are more rounds here than the three offers that the test above gets, so each one
        // first has the answer allow the tip.
        SetAnswer(L"CheckDesktopPendantTipWndCanShow", true);
        ASSERT_TRUE(ShrinkingOffers()) << name;
        end();
        EXPECT_TRUE(IsAbsent(kPendant)) << name;
    }
    SetAnswer(L"CheckDesktopPendantTipWndCanShow", true);
    for (const auto& [answer, against] : {std::pair{L"GetOnLine", false}, {L"GetForceWebFlag", true}}) {
        SetAnswer(answer, against);
        EXPECT_FALSE(ShrinkingOffers());
        // Puts the answer back, so that the next one is tested alone.
        SetAnswer(answer, !against);
    }
    Play(L"zelvan://sso/pid=live");
    EXPECT_FALSE(ShrinkingOffers());
}

TEST_IN_BOTH_PLAYERS(TitleBarTipsTest, TheSingleWindowHintFollowsTheHomeButtonForThreeSeconds) {
    MoveOverVideo();
    ShowSingle();
    Size(1000, 600);
    const LONG left = business::UseHighQualityPlayer() ? CenterOf(L"Btn_Awaken").x - 82 : RectOf(L"Btn_Awaken").left - 20;
    EXPECT_EQ(CornerOf(kSingle), (POINT{left, RectOf(L"Btn_Awaken").bottom}));
    FindPlayerWindow()->Find<ISingleWndModeTips>()->SetAnchorRect({1000, 10, 1040, 40});
    // The centre of 1020 less 82 gives 938, in both players: a given anchor is centred on also
    // where the classic player's own button is not.
    EXPECT_EQ(CornerOf(kSingle), (POINT{938, 40}));
    Advance(2999);
    EXPECT_TRUE(IsShown(kSingle));
    Advance(1);
    EXPECT_TRUE(IsAbsent(kSingle));

    // The hint can be shown again after each end, unlike the offer with its limited count. Full
    // screen comes last because it stays on, and asking again there must show nothing.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"button", [this] { Click(L"btn_close"); }},
        {"host", [this] { ShowSingle(FALSE); }},
        {"hidden", [this] { m_client.model->Show(FALSE), m_client.model->Show(TRUE); }},
        {"full screen", [this] { m_media->ExecuteCommand(CommandId::FullScreen), ShowSingle(); }},
    };
    for (const auto& [name, end] : ends) {
        ShowSingle();
        EXPECT_TRUE(IsShown(kSingle)) << name;
        end();
        EXPECT_TRUE(IsAbsent(kSingle)) << name;
    }
}

TEST_IN_BOTH_PLAYERS(TitleBarTipsTest, TheSingleWindowHintStaysOnTheScreen) {
    MoveWindow(PlayerWindow(), -20, 0, 1000, 600, TRUE);
    MoveOverVideo();
    ShowSingle();
    // The window begins 20 pixels left of the screen, and the hint stops at the screen's edge
    // instead of following the button out.
    EXPECT_EQ(CornerOf(kSingle), (POINT{0, RectOf(L"Btn_Awaken").bottom}));
}

TEST_F(TitleBarTipsTest, TheSingleWindowHintKeepsAFloatingBarButShunsAPageWindow) {
    FindPlayerWindow()->EnterMiniMode();
    MoveOverVideo();
    Advance(1000);
    ShowSingle();
    // Still within the hint's three seconds. The bar's close button shows that the hint holds the
    // bar open while the pointer rests.
    Advance(2900);
    EXPECT_TRUE(IsShown(L"Btn_Close"));

    SetAnswer(L"UseMiniPlayerAsLongVideoPlayer", true);
    Play(L"zelvan://sso/vid=long");
    ShowSingle();
    EXPECT_TRUE(IsAbsent(kSingle));
}

TEST_F(TitleBarTipsTest, OnTheMainWindowTheHintPointsTheOtherWayAtAnyScaling) {
    // Makes the player's window pass for the main window, which changes the hint's text and its
    // place at the button.
    SetAnswer(L"GetZelvanDlgHwnd", PlayerWindow());
    ShowSingle();
    EXPECT_EQ(TextOf(L"singleWndText"), L"已切换单窗口模式 点击这里打开播放器");
    EXPECT_EQ(RectOf(L"SingleWndModeTips").left, RectOf(L"Btn_Awaken").left - 52);

    Standin::SetMonitors({{.area = {0, 0, 3840, 2160}, .work = {0, 0, 3840, 2160}, .scale = 2}});
    for (const auto& [width, indent] : {std::pair{1200, 175}, {1000, 123}, {900, 113}}) {
        // Window width and indent are both doubled for the scale of 2. A width of 1200 spans 400
        // to 2800, and its indent of 175 puts the hint at 400 + 350 = 750.
        const RECT place = PlaceSingleWndTipOnMainWindow({400, 300, 400 + 2 * width, 1500}, {592, 92}, 1100, 960);
        EXPECT_EQ((POINT{place.left, place.top}), (POINT{400 + 2 * indent, 300}));
    }
}

}  // namespace
