#include "Tests/Orvion/paymask/PagesOverPlayerTest.h"

using Standin::SetAnswer;

namespace {

constexpr const wchar_t *kSupport = L"BoostlyWnd", *kEffect = L"BoostlyEffectWnd", *kSwitch = L"Btn_Boostly_Effect_Switch";

class FanSupportTest : public PagesOverPlayerTest {
protected:
    FanSupportTest() {
        SetAnswer(L"LoadBoostlyWnd", true);
        SetAnswer(L"IsUseWebView2", true);
    }
    void PlayConcert() {
        Play(L"zelvan://sso/pid=concert");
        Advance(1000);
    }
    void SizeVideo(LONG width, LONG height) {
        const RECT window = PlayerRect(), video = View().video;
        SetWindowPos(PlayerWindow(), nullptr, 50, 50, Width(window) - Width(video) + width,
                     Height(window) - Height(video) + height, SWP_NOZORDER);
    }
    // From the video's lower right corner.
    RECT PlaceOf(Name name) { return Moved(RectOf(name), -View().video.right, -View().video.bottom); }
    static CComPtr<WebView> GiftPage() { return Standin::FindWebView(L"fans.example/gifts?pid=concert"); }
    static CComPtr<WebView> EffectPage() { return Standin::FindWebView(L"fans.example/effects?pid=concert"); }
};

TEST_F(FanSupportTest, TheButtonsOfTheBarReachThePages) {
    const HubEar entrance(L"ShowBoostlyBtn"), effects(L"onGiftEffectSwitchStateChange");
    PlayConcert();
    EXPECT_THAT(entrance.values, ElementsAre(L"concert"));
    EXPECT_FALSE(IsShown(kSupport));
    Click(L"Btn_Boostly");
    Advance(100);
    EXPECT_EQ(PixelAt({RectOf(L"烟花").left + 8, CenterOf(L"烟花").y}), 0xFFE8548C);
    EXPECT_NE(PixelAt({RectOf(kSupport).left + 5, CenterOf(kSupport).y}), 0xFF000000) << "the video shows through";
    EXPECT_EQ(NameOf(ZV_GetPlayerSubWindow(PlayerSubWindow::FanSupport)), kSupport);
    Click(L"烟花");
    EXPECT_EQ(TextOf(L"GiftEffect"), L"你 送出了 烟花");
    Advance(5000);
    EXPECT_FALSE(IsShown(L"GiftEffect"));

    for (const bool on : {false, true}) {
        Click(kSwitch);
        Advance(600);
        EXPECT_EQ(IsChecked(kSwitch), on);
        EXPECT_EQ(IsShown(kEffect), on);
    }
    EXPECT_THAT(effects.values, ElementsAre(L"1", L"2"));

    const HubEar state(L"ShowBoostlyEffectBtn");
    EffectPage()->Call(L"showGiftEffectSwitchButton");
    for (const wchar_t* text : {L"02", L"2"}) EffectPage()->Call(L"showGiftEffectSwitchButton", text);
    EXPECT_THAT(state.values, ElementsAre(L"0", L"1"));
}

TEST_F(FanSupportTest, StandsAtTheRightOfALargeEnoughVideo) {
    PlayConcert();
    SizeVideo(1000, 700);
    EXPECT_EQ(PlaceOf(kEffect), (RECT{-756, -176, -56, -16}));
    GiftPage()->Call(L"showH5");
    EXPECT_EQ(PlaceOf(kSupport), (RECT{-756, -376, -56, -16}));
    EXPECT_EQ(PlaceOf(kEffect), (RECT{-756, -548, -56, -388}));
    SizeVideo(600, 450);
    EXPECT_EQ(PlaceOf(kEffect), (RECT{-440, -434, -56, -388}));
    for (const auto& [width, height, shown] : {std::tuple{599, 400, false}, {600, 399, false}, {600, 400, true}}) {
        SizeVideo(width, height);
        EXPECT_EQ(IsShown(kSupport), shown) << width << " x " << height;
    }
    EnterFullScreen();
    MoveOverVideo();
    EXPECT_EQ(PlaceOf(kSupport).bottom, -56) << "above the bar";
}

TEST_F(FanSupportTest, DragsThePlayer) {
    PlayConcert();
    const RECT before = PlayerRect();
    const POINT grip = CenterOf(L"GiftEffect");
    Hover(grip);
    Standin::SendMouse(WM_LBUTTONDOWN, grip);
    Hover(POINT{grip.x - 40, grip.y + 5});
    Advance(20);
    Standin::SendMouse(WM_LBUTTONUP, {grip.x - 40, grip.y + 5});
    Hover(grip);
    Advance(20);
    EXPECT_EQ(PlayerRect(), Moved(before, -40, 5));
}

TEST_F(FanSupportTest, KeepsAwayWhenItIsNotItsTurn) {
    PlayConcert();
    for (const bool hidden : {true, false}) {
        m_client.model->SetHostHidden(hidden);
        EXPECT_EQ(IsShown(kEffect), !hidden);
    }
    FireCtrlEvent(MediaEvent::AdBegin, {LONG{ADTYPE_BEFORE_VIDEO}});
    EffectPage()->Call(L"showH5");
    FireCtrlEvent(MediaEvent::AdEnd, {LONG{ADTYPE_BEFORE_VIDEO}});
    EXPECT_FALSE(IsShown(kEffect));

    EffectPage()->Call(L"showH5");
    Play(kLive);
    Advance(1000);
    EXPECT_FALSE(IsShown(kEffect));
    EXPECT_FALSE(IsShown(L"Btn_Boostly"));
    EXPECT_FALSE(EffectPage());

    PlayConcert();
    EXPECT_TRUE(IsShown(kEffect));
    m_client.model->Close();
    m_client.model->Show(TRUE);
    EffectPage()->Call(L"showH5");
    EXPECT_FALSE(IsShown(kEffect));
}

TEST_F(FanSupportTest, NeedsAllItsSwitches) {
    for (const auto& [name, on] :
         {std::pair{L"LoadBoostlyWnd", false}, {L"IsUseWebView2", false}, {L"UseHighQualityPlayer", true}}) {
        SetAnswer(name, on);
        Recreate();
        PlayConcert();
        EXPECT_FALSE(ZV_GetPlayerSubWindow(PlayerSubWindow::FanSupport)) << name;
        SetAnswer(name, !on);
    }
}

}  // namespace
