// What opens under the buttons of the top bar.
#include "Host/Examples/TopBarPopups.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/LQDataPlugin/AccessorAccess.h"
#include "Client/Pages/WebPage.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

using Standin::FindWebView;
using Standin::SetAnswer;
using testing::EndsWith;
using testing::HasSubstr;
using testing::SizeIs;

// Starts each test with the first episode playing. The pointer decides what is open, so tests move
// it through Leave and RestOn, which also let enough time pass for a popup to close or open.
class TopBarPopupsTest : public PlayerTest {
protected:
    TopBarPopupsTest() {
        BuildExampleWorld();
        Play(kFirstEpisode);
    }
    void Leave() {
        // The target alternates between 60 and 50 pixels from the left edge, so two calls in a row
        // still move the pointer.
        Hover(POINT{PlayerRect().left + 50 + 10 * (++m_moves % 2), PlayerRect().bottom - 150});
        Advance(400);
    }
    // Leaves first, so that the button sees the pointer arrive even if it was resting there
    // already. The 900 ms then give the popup time to open.
    void RestOn(Target button) {
        Leave();
        Hover(button);
        Advance(900);
    }
    SIZE SizeOf(Name name) { return {Width(RectOf(name)), Height(RectOf(name))}; }
    // Needs an open popup: without a page there is nothing to ask for its address.
    std::wstring PageUrl() { return FindWebView(L"share.example")->GetUrl().Str(); }

    int m_moves = 0;
};

TEST_F(TopBarPopupsTest, EachWebPopupStaysOnlyWithThePointerInBothBrowsers) {
    Play(kFilmWithFanBoard);
    const std::array<const wchar_t*, 4> popups[] = {
        {L"Btn_Share", L"SharePage", L"tipscorner", L"IsShareDlgUseWebView2"},
        {L"Btn_PhoneWatch", L"PhoneWatchPage", L"tipscorner", L"IsPhoneWatchDlgUseWebView2"},
        {L"Btn_GiveCoupon", L"CouponPage", L"frm_give_coupon_up_arrow", L"IsGiveCouponWndUseWebView2"},
    };
    for (const auto& [button, page, arrow, browserSwitch] : popups) {
        for (const bool webView2 : {false, true}) {
            SCOPED_TRACE(ToUtf8(page) + (webView2 ? " in WebView2" : ""));
            // The general switch and the popup's own one change together, so each round runs
            // wholly in one browser.
            SetAnswer(L"IsUseWebView2", webView2);
            SetAnswer(browserSwitch, webView2);
            // No time passes between arriving and leaving, so the popup must not even have created
            // its page.
            Hover(button);
            Leave();
            EXPECT_FALSE(FindWebView(L"share.example")) << "the pointer only passed";

            RestOn(button);
            EXPECT_NEAR(CenterOf(page).x, CenterOf(button).x, 1);
            EXPECT_NEAR(CenterOf(arrow).x, CenterOf(button).x, 1);
            // The pointer has left the button for the page. Staying open for 1000 ms shows that
            // the page holds the popup as well as the button does.
            Hover(page);
            Advance(1000);
            EXPECT_TRUE(IsShown(page));
            Leave();
            EXPECT_TRUE(IsAbsent(page));
        }
    }
}

TEST_IN_BOTH_PLAYERS(TopBarPopupsTest, ThePointerTravelsStraightDownToTheSharePageAndMayStayThere) {
    RestOn(L"Btn_Share");
    EXPECT_NEAR(CenterOf(L"tipscorner").x, CenterOf(L"Btn_Share").x, 1);
    // Goes down in steps of 8 pixels and rests half a second at each, so a gap between button and
    // page that closed the popup would be found, and the message gives its height.
    for (POINT pointer = CenterOf(L"Btn_Share"); pointer.y < CenterOf(L"ShareDlg").y; pointer.y += 8) {
        Hover(pointer);
        Advance(500);
        ASSERT_TRUE(IsShown(L"SharePage")) << pointer.y;
    }
    Leave();
    EXPECT_TRUE(IsAbsent(L"SharePage"));
}

TEST_F(TopBarPopupsTest, AWebPopupStaysWhileThePointerIsInItsPagesMenu) {
    RestOn(L"Btn_Share");
    const RECT page = RectOf(L"SharePage");
    const POINT corner{page.right - 5, page.bottom - 5};
    Hover(corner);
    // Posted before the right click, because SendMouse does not return while the menu is open; the
    // task runs inside the menu's loop and ends it by choosing an entry.
    Standin::PostTask([&] {
        Hover(L"CleanCache");
        Advance(500);
        ASSERT_TRUE(IsShown(L"SharePage"));
        Click(L"CleanCache");
    });
    Standin::SendMouse(WM_RBUTTONUP, corner);
    Advance(500);
    EXPECT_THAT(TakeRecords(L"WebkitCommand"), SizeIs(1));
    // The pointer was left where the menu entry had been, so with the menu gone nothing holds the
    // popup any longer.
    EXPECT_TRUE(IsAbsent(L"SharePage"));
}

TEST_IN_BOTH_PLAYERS(TopBarPopupsTest, AboveItsButtonNoArrowPointsAway) {
    // Only 100 pixels remain below the window's top, too few for the page, so the popup has to
    // open upwards. Leave aims near the window's bottom edge, now below the screen, so the test
    // hovers over the button directly instead of calling RestOn.
    SetWindowPos(PlayerWindow(), nullptr, 100, MonitorRect().bottom - 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    Hover(L"Btn_Share");
    Advance(900);
    EXPECT_LE(RectOf(L"ShareDlg").bottom, RectOf(L"Btn_Share").top);
    EXPECT_FALSE(IsShown(L"tipscorner"));
}

TEST_F(TopBarPopupsTest, OnlyTheUpperStripDragsTheSharePopup) {
    RestOn(L"Btn_Share");
    const RECT before = RectOf(L"ShareDlg");
    // A grip 60 pixels down must not move the popup, one 25 down moves it by the full 30. The
    // order matters: the first drag leaves the popup in place, so the second grip can still be
    // reckoned from the old rectangle.
    for (const auto& [down, way] : {std::pair{60, 0}, {25, 30}}) {
        const POINT grip{before.left + 100, before.top + down};
        Drag(grip, POINT{grip.x - 30, grip.y});
        EXPECT_EQ(RectOf(L"ShareDlg").left, before.left - way);
    }
    // The popup now stands 30 further left, so this point is 180 pixels into its strip. A double
    // click there must not maximise it as it would a window with a caption.
    DoubleClick(POINT{before.left + 150, before.top + 25});
    EXPECT_EQ(Width(RectOf(L"ShareDlg")), Width(before));
}

TEST_F(TopBarPopupsTest, TheSharePageLearnsWhatPlays) {
    RestOn(L"Btn_Share");
    EXPECT_THAT(PageUrl(), HasSubstr(L"?cid=mountains&vid=a0012&pid=&kind="));
    Play(kLive);
    EXPECT_TRUE(IsAbsent(L"ShareDlg")) << "the page was about the video before";
    RestOn(L"Btn_Share");
    // A live programme is named by its pid alone; the cid and vid of the episode before must not
    // linger in the address.
    EXPECT_THAT(PageUrl(), HasSubstr(L"?cid=&vid=&pid=live1&kind="));

    // An address with directives that do not fit the values must lead to no popup at all.
    AddServerKey(L"URL_SHARE_DLG", "https://share.example/video?%s%n");
    RestOn(L"Btn_Share");
    EXPECT_TRUE(IsAbsent(L"ShareDlg"));
}

TEST_F(TopBarPopupsTest, PagesSizeAndCloseTheirPopups) {
    Play(kFilmWithFanBoard);
    const std::tuple<const wchar_t*, const wchar_t*, SIZE> popups[] = {{L"Btn_Share", L"ShareDlg", {330, 205}},
                                                                       {L"Btn_GiveCoupon", L"give_coupon_tips_wnd", {358, 236}}};
    for (const auto& [button, window, size] : popups) {
        RestOn(button);
        // The pointer keeps the page object alive beyond the closing of its popup.
        const CComPtr<WebView> page = FindWebView(L"share.example");
        page->Call(L"ChangeSize", 330, 205);
        // A negative width and numbers given as text are both ignored, so the size of the first
        // call stands.
        page->Call(L"ChangeSize", -1, 100);
        page->Call(L"ChangeSize", L"1", L"2");
        // Both pages ask for 330 by 205. The share window takes just that, while the coupon window
        // adds 28 in width and 31 in height.
        EXPECT_EQ(SizeOf(window), size);
        EXPECT_NEAR(CenterOf(window).x, CenterOf(button).x, 1);
        page->Call(L"Close");
        // Close is called from the page's own script, so the window may go only after that call
        // has returned; 10 ms later it has.
        EXPECT_TRUE(IsShown(window));
        Advance(10);
        EXPECT_TRUE(IsAbsent(window));
    }
}

TEST_F(TopBarPopupsTest, AWindowOfTheSharePageEndsFullScreen) {
    Click(L"btnFullScreen");
    RestOn(L"Btn_Share");
    // In full screen the button is close to the right edge. The popup must stay on the monitor,
    // while its arrow still has to point at the button.
    EXPECT_LE(RectOf(L"ShareDlg").right, MonitorRect().right);
    EXPECT_NEAR(CenterOf(L"tipscorner").x, CenterOf(L"Btn_Share").x, 1);
    FindWebView(L"share.example")->OpenWindow(L"https://share.example/elsewhere");
    EXPECT_FALSE(Ask<BOOL>(&IOrvionModel::IsFullScreen));
    EXPECT_THAT(TakeRecords(L"WebNewWindow"), SizeIs(1));
}

TEST_F(TopBarPopupsTest, TheCouponPageNeverGetsAnotherBoardsPicture) {
    Play(kFilmWithFanBoard);
    RestOn(L"Btn_GiveCoupon");
    EXPECT_THAT(PageUrl(), HasSubstr(L"?board=board1&picture=http"));
    // This video has a board but no picture. Matching the end of the address shows that the value
    // is empty and not the picture of board1.
    Standin::AddVideo({.vid = L"other", .fanBoardId = L"board2"});
    Play(L"zelvan://sso/vid=other");
    RestOn(L"Btn_GiveCoupon");
    EXPECT_THAT(PageUrl(), EndsWith(L"?board=board2&picture="));
}

TEST_F(TopBarPopupsTest, MoreLeadsToFeedbackAndComplaints) {
    // The space in the id shows how each link is escaped.
    Standin::AddVideo({.vid = L"a 1"});
    Play(L"zelvan://sso/vid=a 1");
    // Drops what starting the video has recorded, so that only the two entries count below.
    TakeRecords(L"OpenZelvan");
    for (const wchar_t* entry : {L"feedback", L"report"}) {
        RestOn(L"Btn_More");
        Click(entry);
        EXPECT_TRUE(IsAbsent(L"MoreWnd"));
    }
    // The first link escapes the space once, as %20. The second carries a whole link as its
    // redirect value, so the percent sign is escaped again and the space becomes %2520.
    EXPECT_THAT(
        TakeRecords(L"OpenZelvan"),
        ElementsAre(L"zelvan://repaircomplain/parent=player&vid=a%201&pid=",
                    L"zelvan://sso/login=1&parent=player&redirect=zelvan%3A%2F%2Freport%2FreportType%3D1%26id%3Da%25201"));

    SetAnswer(L"Delivered/Common/UseOldReport", 1);
    RestOn(L"Btn_More");
    EXPECT_EQ(SizeOf(L"MoreWnd"), (SIZE{100, 42}));
}

TEST_IN_HIGH_QUALITY(TopBarPopupsTest, APageBarOpensMoreInsideTheVideo) {
    const RECT video = RectOf(L"PlayerContainer");
    // The text holds left, top, right and bottom of the page's button. The popup opens at the
    // bottom given, 220, and ends at the right given, 100 wide and 84 high.
    NotifyHub(L"MouseOverBtnMore", FormatText(L"%d,200,%d,220", video.right - 20, video.right).c_str());
    EXPECT_EQ(RectOf(L"MoreWndHighQuality"), (RECT{video.right - 100, 220, video.right, 304}));
    NotifyHub(L"MouseOutBtnMore");
    EXPECT_TRUE(IsAbsent(L"MoreWndHighQuality"));
}

TEST_F(TopBarPopupsTest, TheShareTipStaysOnTheScreenAndPointsAtItsButton) {
    // Moves the window so that the button's centre comes to x = 100. With the window at 200 and
    // the button at 900, the new left is -600, and the button, 700 further on, lands at 100.
    SetWindowPos(PlayerWindow(), nullptr, PlayerRect().left - CenterOf(L"Btn_Share").x + 100, 0, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    NotifyHub(L"AutoNext");
    Advance(5000);
    // The tip is held at the screen's edge instead of being centred under its button, so its
    // corner has to be placed on its own.
    EXPECT_EQ(RectOf(L"ShareDlgTips").left, 0);
    EXPECT_NEAR(CenterOf(L"ShareDlgTipsCorner").x, 100, 1);
}

TEST_F(TopBarPopupsTest, TheShareTipComesThreeTimesOrUntilItIsClosed) {
    const auto comes = [this] {
        NotifyHub(L"AutoNext");
        Advance(5000);
        return !IsAbsent(L"ShareDlgTips");
    };
    // The fourth call must find no tip, as three showings are the limit.
    for (const bool expected : {true, true, true, false}) EXPECT_EQ(comes(), expected);

    // Setting the count back to 0 allows the tip again, so its absence in the next check is due to
    // full screen alone.
    WriteConfigInt(L"Share", L"TipsCnt", 0);
    Click(L"btnFullScreen");
    EXPECT_FALSE(comes());
    Press(VK_ESCAPE);
    ASSERT_TRUE(comes());
    Click(L"btnShareDlgTipsExit");
    EXPECT_TRUE(IsAbsent(L"ShareDlgTips"));
    // The count is still below three here, so it is the close button that keeps the tip away.
    EXPECT_FALSE(comes());
}

TEST_F(TopBarPopupsTest, TheOfferOfTheFullScreenTellsThePayPageWhereItStood) {
    // The report joins an existing query with &, or starts one with ?. If the link already has an
    // aid, the new fields go in right behind its V0$ and the rest follows: V0$x ends in 40:ex. Of
    // the five report texts, the first, second and fifth appear.
    const std::pair<const wchar_t*, const wchar_t*> links[] = {
        {L"/p?x=1", L"/p?x=1&aid=V0$$5:mountains$6:a0012$12:a$44:b$40:e"},
        {L"/p", L"/p?aid=V0$$5:mountains$6:a0012$12:a$44:b$40:e"},
        {L"/p?aid=V0$x", L"/p?aid=V0$$5:mountains$6:a0012$12:a$44:b$40:ex"},
    };
    ElementReports described(L"top");
    // Builds both the offered action and the expected one, so the two differ only in the link
    // inside.
    const auto action = [](const wchar_t* link) { return L"zelvan://sso/minipayurl=" + base::UrlEncode(link) + L"&pay=1"; };
    for (const auto& [link, reported] : links) {
        Standin::SetAccessorAccess({.text = L"特惠", .action = action(link), .reportTexts = {L"a", L"b", L"c", L"d", L"e"}});
        // Logging out makes the player ask for the offer again, so the answer has to be set before
        // it.
        Standin::LogOut();
        Advance(1000);
        EXPECT_FALSE(IsShown(L"staticFullScreenTopRightAd"));
        // A reference, so it must be read before later reports replace the latest one.
        const ElementReport& offer = described.latest;
        EXPECT_EQ(offer.parameters.back().second.Str(), L"e");
        EXPECT_EQ(std::pair(offer.flag, offer.secondPolicy), (std::pair{1, kSecondPolicyOfExposure})) << "as the bar's buttons";
        Click(L"btnFullScreen");
        Leave();
        TakeRecords(L"OpenZelvan");
        Click(L"staticFullScreenTopRightAd");
        EXPECT_FALSE(Ask<BOOL>(&IOrvionModel::IsFullScreen));
        EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(action(reported).Str()));
        // Restores the login, so that logging out in the next round is a change again.
        Standin::LogIn({.vuid = L"1000"});
    }

    Click(L"btnFullScreen");
    const std::pair<const char*, std::function<void()>> changes[] = {{"to another user", Standin::LogOut},
                                                                     {"beside another video", [&] { Play(kLive); }}};
    for (const auto& [which, change] : changes) {
        Standin::SetAccessorAccess({.text = L"特惠"});
        Standin::LogOut();
        Standin::LogIn({.vuid = L"1000"});
        Advance(100);
        Leave();
        EXPECT_TRUE(IsShown(L"staticFullScreenTopRightAd"));
        // The next question must fail, otherwise a new offer could take the place of the old one
        // and hide that the old one was not withdrawn.
        Standin::SetAccessorAccess({.error = 1});
        change();
        EXPECT_FALSE(IsShown(L"staticFullScreenTopRightAd")) << "it was offered " << which;
    }

    SetAnswer(L"AccessorAccess", false);
    Play(kVideo);
    // Cleared after the video has started without access, so a record found below can only come
    // from the logout.
    TakeRecords(L"AccessorAccess");
    SetAnswer(L"AccessorAccess", true);
    Standin::LogOut();
    EXPECT_FALSE(TakeRecords(L"AccessorAccess").empty()) << "what could not be asked for waits for the next login";

    SetAnswer(L"pc_enable_full_screen_top_ctrl_ad_btn", false);
    // Lets questions still under way arrive before the records are cleared; with the switch off,
    // neither a new video nor a change of user may ask again.
    Advance(500);
    TakeRecords(L"AccessorAccess");
    Play(kVideo);
    Standin::LogOut();
    Standin::LogIn({.vuid = L"1000"});
    EXPECT_THAT(TakeRecords(L"AccessorAccess"), IsEmpty());
}

}  // namespace
