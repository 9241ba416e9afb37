/*
 * Drives the page that openVipPaymask lays over the video in a window of its own. PlayAndMask
 * gives the usual start; the tests then compare the mask's window, the play state and what the
 * client is told, by recorded calls and by the PaymaskBrowserShow flag. The mask is not modal, so
 * steps simply follow the command. Only the store edition, which shows a hint dialog in its place,
 * needs CommandModal. The type in the command decides which buttons there are, who is notified and
 * whether the video goes on after the close.
 */
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Webkit.h"
#include "Tests/Orvion/paymask/PagesOverPlayerTest.h"

using Standin::SetAnswer;

namespace {

class PayMaskTest : public PagesOverPlayerTest {
protected:
    // The url is encoded because it stands inside another parameter list: the ? and = of a page
    // address with ?a=1 must not be read as part of the command.
    static CString MaskCommand(const wchar_t* type = L"vod_pay_mask", const wchar_t* url = L"https://pay.example/vip") {
        return L"zelvanex://openVipPaymask/vippaymaskurl=" + base::UrlEncode(url) + L"&paymasktype=" + type;
    }
    void PlayAndMask(const wchar_t* type = L"vod_pay_mask") {
        Play(kFirstEpisode);
        Command(MaskCommand(type));
    }
    // Null when there is no mask, which the tests take as the sign that it has closed.
    HWND Mask() { return Ask<HWND>(&IOrvionModel::GetPaymaskHwnd); }
    static CComPtr<WebView> Page() { return Standin::FindWebView(L"pay.example"); }
    static CString ShownInfo() { return business::GetCommonInfo(L"PaymaskBrowserShow"); }
    static void BeStoreEdition() {
        SetAnswer(L"IsPortingAppPack", true);
        SetAnswer(L"CheckCertification", true);
    }
};

TEST_IN_BOTH_PLAYERS(PayMaskTest, PausesUntilItIsClosed) {
    PlayAndMask();
    EXPECT_TRUE(Ask<BOOL>(&IOrvionModel::IsPaymaskShown));
    EXPECT_EQ(RectOf(L"VipPaymaskFrame"), View().cover);
    EXPECT_FALSE(IsShown(L"close"));
    EXPECT_EQ(ShownInfo(), L"1");
    // The mask keeps both the key and the click from the player; either would otherwise resume the
    // video under it.
    Press(VK_SPACE);
    Click(POINT{View().cover.left + 40, View().cover.bottom - 25});  // the play button lies there
    EXPECT_FALSE(IsPlaying());

    Click(L"PageClose");
    EXPECT_TRUE(IsPlaying());
    EXPECT_FALSE(Ask<BOOL>(&IOrvionModel::IsPaymaskShown));
    EXPECT_EQ(ShownInfo(), L"0");
    EXPECT_TRUE(IsShown(L"NewPlayerProgressSliderBar"));
    EXPECT_THAT(TakeRecords(L"SetOverlayPageShown"), ElementsAre(L"1", L"0"));
    for (const wchar_t* notice : {L"SetZelvanVipPayHwnd", L"NotifyPayMaskCreated", L"NotifyPayMaskDestroyed"})
        EXPECT_EQ(TakeRecords(notice).size(), 1) << notice;
}

TEST_IN_BOTH_PLAYERS(PayMaskTest, TheWayOutOfTheFullScreenIsToldAboveIt) {
    PlayAndMask();
    m_media->ExecuteCommand(CommandId::FullScreen);
    const std::vector<HWND> order = Standin::GetWindowOrder();
    const auto notice = std::ranges::find_if(
        order, [this](HWND window) { return IsWindowVisible(window) && NameOf(window) == L"PlayerTipsWnd"; });
    // The order runs from the topmost window down, so the smaller position is the higher window. A
    // notice that is not found gives the end of the list and fails here too.
    EXPECT_LT(notice, std::ranges::find(order, Mask()));
}

TEST_IN_BOTH_PLAYERS(PayMaskTest, AFileThatIsDroppedOnItPlays) {
    PlayAndMask();
    Standin::DropFiles(Mask(), {base::GetModuleFolder().Str() + L"Orvion.dll"});
    Advance(500);
    EXPECT_EQ(business::ZV_GetTitle(), L"Orvion.dll");
    EXPECT_TRUE(IsPlaying());
}

TEST_F(PayMaskTest, WhatFollowsTheClose) {
    const struct {
        const char* what;
        // The type and the state before and under the mask decide together. A live's mask resumes
        // only what it has paused itself: a video paused before stays paused. A v8pass mask leaves
        // even a video that was playing in pause.
        const wchar_t* type;
        bool pausedBefore, resumedUnder, playsAfterwards;
    } cases[] = {
        {"a live's", L"live", false, false, true},
        {"over a paused video", L"live", true, false, false},
        {"resumed by the host", L"live", false, true, true},
        {"a pass leaves the pause", L"v8pass", false, false, false},
    };
    Play(kFirstEpisode);
    for (const auto& row : cases) {
        // The rows share one video and some leave it paused, so each sets its own start.
        row.pausedBefore ? m_media->Pause() : m_media->Play();
        Command(MaskCommand(row.type));
        if (row.resumedUnder) m_media->Play();
        EXPECT_TRUE(IsShown(L"defaultBG"));
        Click(L"close");
        EXPECT_FALSE(Mask()) << row.what;
        EXPECT_EQ(IsPlaying(), row.playsAfterwards) << row.what;
    }
    // No row is of the type vod_pay_mask, for which PausesUntilItIsClosed counts one such notice.
    EXPECT_THAT(TakeRecords(L"NotifyPayMaskCreated"), IsEmpty());
}

TEST_F(PayMaskTest, OneThatReplacesAnotherResumesForIt) {
    PlayAndMask();
    // The video is already paused by the first mask when the second opens. If the second took that
    // for the user's pause, its close would leave the video standing.
    Command(MaskCommand(L"live"));
    Click(L"PageClose");
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(PayMaskTest, StillCountsForTheClientWhileThePlayerIsMinimised) {
    PlayAndMask();
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    EXPECT_FALSE(IsWindowVisible(Mask()));
    // The window goes with the minimised player, but the flag stays at 1 and no 0 is recorded: for
    // the client the mask is still open.
    EXPECT_EQ(ShownInfo(), L"1");
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
    EXPECT_TRUE(IsWindowVisible(Mask()));
    EXPECT_THAT(TakeRecords(L"SetOverlayPageShown"), ElementsAre(L"1"));
}

TEST_IN_BOTH_PLAYERS(PayMaskTest, AVideoWithoutPreviewEndsOnTheIdlePicture) {
    Standin::AddVideo({.vid = L"paid", .info = {.endPageState2 = 1}});
    Play(L"zelvan://sso/vid=paid");
    Command(MaskCommand());
    // Here the page itself asks to go. The video does not resume as after other closes; it ends
    // with play state 0.
    Page()->Call(L"Hide");
    Advance(1000);
    EXPECT_EQ(Ask<LONG>(&IOrvionModel::GetPlayState), 0);
    EXPECT_TRUE(IsShown(L"playerBG"));
}

TEST_F(PayMaskTest, IsRefused) {
    Play(kFirstEpisode);
    // The second address has the permitted name only in its query, and that must not be enough.
    for (const wchar_t* url : {L"", L"https://evil.test/?pay.example"}) Command(MaskCommand(L"live", url));
    EnableWindow(PlayerWindow(), FALSE);
    Command(MaskCommand());
    // Enabled again before the login, so that the last command is refused for the vipState alone.
    EnableWindow(PlayerWindow(), TRUE);
    Standin::LogIn({.vuid = L"1", .vipState = 1});
    Command(MaskCommand());
    EXPECT_THAT(TakeRecords(L"SetZelvanVipPayHwnd"), IsEmpty());
    // A mask would have paused the video, so this also covers the types that send fewer notices.
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(PayMaskTest, FollowsThePlayer) {
    PlayAndMask();
    const RECT before = PlayerRect();
    const POINT grip{View().video.left + 60, View().video.top + 200};
    // The grip lies on the mask, yet the player moves by the same 30 and -20, and the mask with
    // it.
    Drag(grip, POINT{grip.x + 30, grip.y - 20});
    Drag(L"PageClose", grip);  // a press on a button is the page's
    EXPECT_EQ(PlayerRect(), Moved(before, 30, -20));
    // The pointer goes up to y = 1 and back to its start. The edge holds the player on the way,
    // but the way back must not carry it below its old place.
    Drag(grip, POINT{grip.x, 1}, grip);
    EXPECT_EQ(PlayerRect(), Moved(before, 30, -20)) << "after the screen's edge has stopped it";
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, 1400, 800, SWP_NOZORDER);
    EXPECT_EQ(RectOf(L"VipPaymaskFrame"), View().cover);

    EnterFullScreen();
    // Neither in full screen nor maximised may a drag move the window.
    Drag(grip, POINT{grip.x + 30, grip.y});
    EXPECT_EQ(RectOf(L"VipPaymaskFrame"), MonitorRect());
    m_client.model->ExitFullWindow();
    m_media->ExecuteCommand(CommandId::Maximize);
    const RECT maximized = PlayerRect();
    Drag(grip, POINT{grip.x + 30, grip.y});
    EXPECT_EQ(PlayerRect(), maximized);

    NotifyHub(L"HidePayMaskDlg");
    EXPECT_FALSE(IsWindowVisible(Mask()));
    // Showing the host again also brings back the mask that HidePayMaskDlg has hidden. Unlike
    // minimising, hiding the host does set the flag to 0.
    for (const bool hidden : {true, false, true, false}) {
        m_client.model->SetHostHidden(hidden);
        EXPECT_EQ(IsWindowVisible(Mask()), !hidden);
        EXPECT_EQ(ShownInfo(), hidden ? L"0" : L"1");
    }
    EXPECT_EQ(WindowFromPoint(CenterOf(L"PageClose")), Mask());
}

TEST_IN_HIGH_QUALITY(PayMaskTest, ThePointerBringsTheWindowButtonsThroughIt) {
    Play(kFirstEpisode);
    Advance(2000);
    for (const bool fullScreen : {false, true}) {
        if (fullScreen) EnterFullScreen();
        Command(MaskCommand(L"live"));
        EXPECT_TRUE(IsAbsent(L"Btn_MiniMode"));
        MoveOverVideo();
        for (const wchar_t* name : {L"Btn_MiniMode", L"RightSlideButtonNew"}) {
            EXPECT_TRUE(IsShown(name));
            // Being shown is not enough, as a button could lie under the mask; the window found at
            // its centre must be another one.
            EXPECT_NE(WindowFromPoint(CenterOf(name)), Mask());
        }
        EXPECT_TRUE(IsAbsent(L"Btn_Play"));
        Click(L"close");
        EXPECT_TRUE(IsPlaying()) << "its own button stays in reach";
    }
}

TEST_F(PayMaskTest, ThePointerBringsTheTitleBarThroughItWhereThatFloats) {
    PlayAndMask(L"live");
    for (const CommandId mode : {CommandId::EnterMiniMode, CommandId::FullScreen}) {
        m_media->ExecuteCommand(mode);
        // After this wait the buttons are gone, so what appears next is due to the pointer.
        Advance(5000);
        EXPECT_TRUE(IsAbsent(L"Btn_MiniMode"));
        MoveOverVideo();
        EXPECT_TRUE(IsShown(L"Btn_Close"));
        EXPECT_NE(WindowFromPoint(CenterOf(L"Btn_Close")), Mask());
        EXPECT_TRUE(IsAbsent(L"Btn_Play"));
        EXPECT_EQ(WindowFromPoint(CenterOf(L"close")), Mask()) << "its own button stays in reach";
    }
}

TEST_F(PayMaskTest, NothingElseOfTheVideoComesThroughIt) {
    Resize(1400);
    PlayAndMask();
    // The notices arrive while the mask is open. They are kept back, not lost: the overlays appear
    // once it closes.
    for (const wchar_t* name : {L"303Mode", L"303Mode_ShowAllCaidanBtn", L"OpenSeriesRecommend"}) NotifyHub(name, L"1");
    const wchar_t* const overlays[] = {L"SwitchToFullVideoButton", L"AllHideVideosButton", L"SeriesRecommend"};
    for (const wchar_t* name : overlays) EXPECT_TRUE(IsAbsent(name)) << name;
    Click(L"PageClose");
    for (const wchar_t* name : overlays) EXPECT_TRUE(IsShown(name)) << name;
}

TEST_F(PayMaskTest, GoesWithItsReason) {
    const struct {
        const char* what;
        const wchar_t* type;
        std::function<void()> step;
        // Set only for the row whose mask has to survive: the end of an advertisement closes a
        // skipad mask, not a live one.
        bool stays = false;
    } cases[] = {
        {"the end of the advertisement", L"skipad", [] { FireCtrlEvent(MediaEvent::AdEnd, {LONG{ADTYPE_BEFORE_VIDEO}}); }},
        {"but only for its type", L"live", [] { FireCtrlEvent(MediaEvent::AdEnd, {LONG{ADTYPE_BEFORE_VIDEO}}); }, true},
        {"a video that may be watched", L"live", [] { FireCtrlEvent(MediaEvent::VideoInfo); }},
        {"another video", L"live", [&] { m_client.Play(L"zelvan://sso/vid=other"); }},
        {"the user's close", L"live", [&] { m_client.model->RequestUserClose(); }},
        {"the host's end", L"live", [&] { m_client.model->Destroy(); }},
    };
    for (const auto& row : cases) {
        m_client.model->Show(TRUE);
        PlayAndMask(row.type);
        // Kept before the step, since afterwards only the old handle tells whether this very
        // window is gone.
        const HWND mask = Mask();
        ASSERT_TRUE(IsWindowVisible(mask)) << row.what;
        row.step();
        EXPECT_EQ(IsWindow(mask), row.stays) << row.what;
        EXPECT_EQ(ShownInfo(), row.stays ? L"1" : L"0") << row.what;
    }
}

TEST_F(PayMaskTest, TalksWithItsPageAndTheClient) {
    SetAnswer(L"minipay/test", 1);
    PlayAndMask(L"live");
    EXPECT_EQ(Page()->GetUrl(), L"https://pay.example/vip?sandbox=1");
    Command(MaskCommand(L"live", L"https://pay.example/vip?a=1"));
    // The sandbox parameter is joined with & when the address has a query already, and with ? when
    // it has none.
    EXPECT_EQ(Page()->GetUrl(), L"https://pay.example/vip?a=1&sandbox=1");

    Page()->Call(L"HideCloseBtn");
    EXPECT_FALSE(IsShown(L"close"));
    const HubEar coupons(L"payMaskDidReceivedCoupon");
    for (const wchar_t* handler : {L"onWebRequestRefresh", L"getLoginStatus"}) Page()->Call(L"CallHandler", handler, L"{}");
    EXPECT_EQ(coupons.values.size(), 1);
    // The other direction: a notice from the hub becomes a call of the page's function.
    NotifyHub(L"videoDetailDidReceivedCoupon");
    EXPECT_THAT(TakeRecords(L"WebPageFunction"), Contains(LR"(onNativeRequestRefresh|{"type": "coupon"})"));

    NotifyHub(L"LegalAgreementConfirmDlgWillAppear");
    EXPECT_FALSE(IsWindowEnabled(Mask()));
    NotifyHub(L"LegalAgreementConfirmDlgWillDisappear");
    EXPECT_TRUE(IsWindowEnabled(Mask()));

    for (const LONG adType : {ADTYPE_BEFORE_VIDEO, ADTYPE_FULL_VIDEO}) FireCtrlEvent(MediaEvent::AdBegin, {adType});
    // Two advertisements of different types begin, but only one notice is sent.
    EXPECT_EQ(TakeRecords(L"NotifyAdUnderPayMask").size(), 1);
}

TEST_F(PayMaskTest, FallsBackFromWebView2) {
    SetAnswer(L"IsUseWebView2", true);
    SetAnswer(L"IsPlayerPayBriefUseWebView2", true);
    PlayAndMask();
    EXPECT_TRUE(QueryFor<IYWWebkit3>(Page()));
    EXPECT_TRUE(IsShown(L"PageClose"));

    SetAnswer(L"WebView2FailingStarts", 9);
    // Sent straight to the model, because Command would let 500 ms pass before the answer below
    // changes. The page must then turn up in the older control and still close.
    m_client.model->OpenSSO(CComBSTR(MaskCommand()));
    SetAnswer(L"IsPlayerPayBriefUseWebView2", false);
    Advance(2000);
    EXPECT_TRUE(QueryFor<IYWWebkit>(Page()));
    Click(L"PageClose");
    EXPECT_FALSE(Mask());
}

TEST_F(PayMaskTest, TheHostMayEndThePlayerWhileItCloses) {
    PlayAndMask();
    HubTopics host;
    // The close resumes the video, which raises this topic, and the handler destroys the player in
    // the middle of that close.
    host.On(L"OrvionStartPlay", [&] { m_client.model->Destroy(); });
    Click(L"PageClose");
    Advance(500);
    EXPECT_FALSE(PlayerWindow());
}

TEST_F(PayMaskTest, TheStoreEditionShowsAHintInstead) {
    BeStoreEdition();
    Play(kFirstEpisode);
    const HubEar closed(L"CloseModalWindow");
    CommandModal(MaskCommand(L"skipad"), [&] {
        EXPECT_EQ(TextOf(L"staticContent"), L"当前版本为商店版本，暂时不支持VIP付费功能");
        EXPECT_FALSE(IsPlaying());
        // The advertisement is skipped only after the hint has been answered; inside the loop
        // nothing is recorded yet.
        EXPECT_THAT(TakeRecords(L"SkipAdWithoutPayMask"), IsEmpty());
        Press(VK_RETURN);
    });
    EXPECT_TRUE(IsPlaying());
    EXPECT_FALSE(Mask());
    EXPECT_EQ(TakeRecords(L"SkipAdWithoutPayMask").size(), 1);
    EXPECT_THAT(closed.values, ElementsAre(L"HintDlg"));

    // Here the live prompt opens a modal hint as well, even without a url.
    CommandModal(L"zelvan://openLivePayPrompt/", [&] { Press(VK_RETURN); });
    ExpectLoopEndsWithPlayer(MaskCommand(L"skipad"), [] {});
}

}  // namespace
