// Where the panel stands: docked, floating, and in shop mode.
#include "Host/Examples/World.h"
#include "Tests/YWZelvan/RightPanel/PanelTest.h"
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"

namespace {

// Tests where the panel is on screen and which window holds it: docked in the player's window, or
// in RightPanelDlg as a popup over the full screen, beside the mini player or next to the shop's
// video. RightPanelPXFrame is the panel's content in either place, so its rectangle tells where
// the panel went, while the presence of RightPanelDlg tells whether it floats.
class PanelPlaceTest : public PanelTest {
protected:
    bool IsPopupShown() { return !IsAbsent(L"RightPanelDlg"); }
    LONG PanelWidth() { return business::UseHighQualityPlayer() ? 350 : 300; }
    // The page hands the window over as a number; INT_PTR widens it to pointer size before the
    // cast.
    HWND PageHost() { return reinterpret_cast<HWND>(INT_PTR{Page()->Native("getHostWnd").Int()}); }
    // A toggle: the same click opens the popup or closes it, so a caller must know which state it
    // starts from.
    void ClickSlideButton() {
        MoveOverVideo();
        Advance(600);  // no double click
        Click(business::UseHighQualityPlayer() ? L"RightSlideButtonNew" : L"RightSlideButton");
    }
};

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, FloatsOverTheFullScreenUntilThePointerLeavesAndComesBackDocked) {
    Play(kFirst);
    const RECT docked = RectOf(L"RightPanelPXFrame"), screen = MonitorRect();
    Execute(CommandId::FullScreen);
    EXPECT_FALSE(IsPopupShown());
    EXPECT_EQ(NameOf(PageHost()), L"RightPanelDlg");
    EXPECT_EQ(Page()->Native("getPlayerWindowMode").Utf8(), "fullScreen");

    ClickSlideButton();
    EXPECT_EQ(RectOf(L"RightPanelPXFrame"), (RECT{screen.right - PanelWidth(), 0, screen.right, screen.bottom}));
    Hover(L"RightPanelPXFrame");
    Advance(2000);
    EXPECT_TRUE(IsPopupShown());
    // Away from the panel the popup lasts more than 400 ms and is gone by 600 ms, the sum of both
    // waits.
    Hover(POINT{200, 300});
    Advance(400);
    EXPECT_TRUE(IsPopupShown());
    Advance(200);
    EXPECT_FALSE(IsPopupShown());
    EXPECT_EQ(GetFocus(), PlayerWindow());
    EXPECT_THAT(Page()->TakeCalls("userClickShowButton"), ElementsAre("userClickShowButton(true)", "userClickShowButton(false)"));
    EXPECT_THAT(TakeRecords(L"SetPopupState"), IsSupersetOf({L"RightPanel|1", L"RightPanel|0"}));

    Notify(L"ShowRightPanel", L"1");
    Hover(L"RightPanelPXFrame");
    // With the pointer on the panel, Space still pauses the player, and Escape ends the full
    // screen, not just the popup.
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
    Press(VK_ESCAPE);
    EXPECT_FALSE(IsPopupShown());
    EXPECT_EQ(RectOf(L"RightPanelPXFrame"), docked);
    EXPECT_EQ(PageHost(), PlayerWindow());
    EXPECT_EQ(Page()->TakeCalls("resetHost").size(), 2u);
}

TEST_F(PanelPlaceTest, StandsBesideTheMiniPlayerAndDragsIt) {
    Play(kFirst);
    Execute(CommandId::EnterMiniMode);
    EXPECT_EQ(Page()->Native("getPlayerWindowMode").Utf8(), "simple");
    ClickSlideButton();
    const RECT start = PlayerRect();
    // This drag starts 20 px below the top edge and carries the player along by -30 and +10. The
    // next starts 100 px down, below the part that drags, and must move nothing.
    Drag(POINT{start.right + 50, start.top + 20}, POINT{start.right + 20, start.top + 30});
    Drag(POINT{start.right + 50, start.top + 100}, POINT{start.right + 90, start.top + 120});
    const RECT moved = PlayerRect();
    EXPECT_EQ(moved, (RECT{start.left - 30, start.top + 10, start.right - 30, start.bottom + 10}));

    const POINT head{moved.right + 50, moved.top + 40};
    // Goes up to the screen's edge and back to its start; distance lost at the edge must not
    // remain as an offset.
    Drag(head, POINT{head.x, 1}, head);
    EXPECT_EQ(PlayerRect(), moved) << "after the screen's edge has stopped it";
    Hover(POINT{5, 5});
    Advance(1000);
    EXPECT_EQ(RectOf(L"RightPanelPXFrame"), (RECT{moved.right, moved.top, moved.right + 300, moved.bottom}));

    // Each change of window state closes the popup, and going back does not reopen it. The
    // LeaveMiniMode pair comes last, since nothing in the loop enters the mini mode again.
    for (const auto& [there, back] : {std::pair(CommandId::Maximize, CommandId::Restore),
                                      {CommandId::Minimize, CommandId::Restore},
                                      {CommandId::FullScreen, CommandId::LeaveFullScreen},
                                      {CommandId::LeaveMiniMode, CommandId::Stop}}) {
        Notify(L"ShowRightPanel", L"1");
        EXPECT_TRUE(IsPopupShown());
        Execute(there);
        EXPECT_FALSE(IsPopupShown()) << static_cast<int>(there);
        Execute(back);
        EXPECT_FALSE(IsPopupShown()) << static_cast<int>(there);
    }
    EXPECT_TRUE(IsShown(L"RightPanelPXFrame"));
}

TEST_F(PanelPlaceTest, TakesTheLeftSideOfAMiniPlayerAtTheScreensEdge) {
    Play(kFirst);
    Execute(CommandId::EnterMiniMode);
    const auto moveTo = [&](LONG left) { SetWindowPos(PlayerWindow(), nullptr, left, 200, 0, 0, SWP_NOSIZE | SWP_NOZORDER); };
    // Puts the player's right side on the screen's edge, leaving no room for the 300 px panel
    // there.
    moveTo(MonitorRect().right - Width(PlayerRect()));
    ClickSlideButton();
    const RECT player = PlayerRect();
    EXPECT_EQ(RectOf(L"RightPanelDlg"), (RECT{player.left - 300, player.top, player.left, player.bottom}));

    moveTo(400);
    EXPECT_EQ(RectOf(L"RightPanelDlg").left, PlayerRect().right);

    ClickSlideButton();
    Standin::SetMonitors({{.area = {0, 0, 800, 600}, .work = {0, 0, 800, 560}}});
    // At 190 neither side has 300 px free on a screen 800 wide. So the panel takes 500 to 800 and
    // pushes the player left until its right side is at 500; closing the panel gives 190 back.
    moveTo(190);
    ClickSlideButton();
    EXPECT_EQ(RectOf(L"RightPanelDlg"), (RECT{500, 200, 800, 436})) << "the player has moved";
    EXPECT_EQ(PlayerRect().right, 500);
    ClickSlideButton();
    EXPECT_EQ(PlayerRect().left, 190) << "it needs that room no more";
}

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, TheShopStaysBesideANarrowerVideoUntilItsPageLeaves) {
    Play(kFirst);
    const RECT screen = MonitorRect();
    Page()->Native("enterFullScreenShopMode", "goods");
    // A second entry is ignored: showShop is called once, with the first argument.
    Page()->Native("enterFullScreenShopMode", "again");
    // Unlike the popup over the full screen, the shop stays when the pointer leaves, here for a
    // second; it stands beside the video and covers none of it.
    Hover(L"RightPanelPXFrame");
    Hover(POINT{200, 300});
    Advance(1000);
    EXPECT_EQ(PlayerRect().right, screen.right - PanelWidth());
    EXPECT_EQ(RectOf(L"RightPanelDlg"), (RECT{PlayerRect().right, 0, screen.right, screen.bottom}));
    EXPECT_THAT(Page()->TakeCalls("showShop"), ElementsAre(R"(showShop("goods"))"));

    Play(kSecond);
    m_client.model->HoldPlayback(FALSE);
    Execute(CommandId::Minimize);
    EXPECT_FALSE(IsPopupShown());
    Execute(CommandId::Restore);
    EXPECT_TRUE(IsPopupShown());
    EXPECT_EQ(Page()->TakeCalls("hideShop").size(), 3u);

    // The video gives up the panel's width: at 1366 with the 350 px panel it gets 1016. Heights
    // follow the whole monitor, not the work area, which is 40 less. The last size puts the first
    // screen back, which the checks below compare with.
    for (const SIZE size : {SIZE{1366, 768}, {2560, 1440}, {screen.right, screen.bottom}}) {
        Standin::SetMonitors({{.area = RectAt({}, size), .work = {0, 0, size.cx, size.cy - 40}}});
        EXPECT_EQ(PlayerRect(), (RECT{0, 0, size.cx - PanelWidth(), size.cy}));
        EXPECT_EQ(RectOf(L"RightPanelDlg"), (RECT{size.cx - PanelWidth(), 0, size.cx, size.cy}));
    }

    for (const char* native : {"exitFullScreenShopMode", "hideRightPanel"}) {
        Page()->Native(native);
        EXPECT_EQ(PlayerRect(), screen) << native;
        EXPECT_FALSE(IsPopupShown());
        // Drops the calls recorded so far before the shop is entered again, so the next round, and
        // Escape after the loop, start inside the shop with a fresh count.
        Page()->TakeCalls();
        Page()->Native("enterFullScreenShopMode", "goods");
        EXPECT_TRUE(IsPopupShown());
    }
    Press(VK_ESCAPE);
    EXPECT_EQ(Page()->TakeCalls("hideShop").size(), 1u);
    EXPECT_FALSE(IsPopupShown());
    EXPECT_TRUE(IsShown(L"RightPanelPXFrame"));

    Standin::SetMonitors({{.area = {0, 0, 800, 600}, .work = {0, 0, 800, 560}}});
    Page()->Native("enterFullScreenShopMode", "goods");
    EXPECT_EQ(PlayerRect(), (RECT{0, 0, 800 - PanelWidth(), 600}));
}

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, TheClientHearsOfEachNewLayout) {
    Play(kFirst);
    Execute(CommandId::FullScreen);
    // Listens only after the full screen is entered, so the three values belong to the panel
    // coming, the panel going and Stop.
    const HubEar layouts(L"PlayerDlgMoveOrSizeChange");
    for (const wchar_t* shown : {L"1", L"0"}) Notify(L"ShowRightPanel", shown);
    Execute(CommandId::Stop);
    EXPECT_EQ(layouts.values.size(), 3u);
}

TEST_F(PanelPlaceTest, TheWheelScrollsTheFloatingPageAndLeavesTheVolume) {
    Standin::SetMonitors({{.area = {0, 0, 1280, 800}, .work = {0, 0, 1280, 800}}});
    BuildExampleWorld();
    Play(kFirstEpisode);
    Execute(CommandId::FullScreen);
    Notify(L"ShowRightPanel", L"1");
    const LONG volume = Volume(), top = RectOf(L"episode-a0015").top;
    Wheel(L"episode-a0015", -1);
    EXPECT_LT(RectOf(L"episode-a0015").top, top);
    EXPECT_EQ(Volume(), volume);
    // The panel starts at 1280 - 300 = 980, so this point is over the video, where the wheel turns
    // the volume down.
    Wheel(POINT{200, 300}, -1);
    EXPECT_LT(Volume(), volume);
}

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, StaysWithTheMenuOfItsPage) {
    BuildExampleWorld();
    Play(kLive);
    Execute(CommandId::FullScreen);
    Notify(L"ShowRightPanel", L"1");
    // RightClick returns only when the menu has closed, so the checks are posted beforehand and
    // run while it is open. The pointer's absence counts only after that, and Escape closes the
    // menu without ending the full screen.
    Standin::PostTask([this] {
        Hover(POINT{300, 500});
        Advance(2000);
        EXPECT_TRUE(IsPopupShown());
        Press(VK_ESCAPE);
    });
    RightClick(L"webMusic");
    Advance(600);
    EXPECT_FALSE(IsPopupShown());
    EXPECT_TRUE(IsFullScreen());
}

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, ItsPagesFullScreenOutlastsThePointerButGivesWayToQuestions) {
    BuildExampleWorld();
    Play(kLive);
    Execute(CommandId::FullScreen);
    Notify(L"ShowRightPanel", L"1");
    const auto fillMonitor = [&] {
        Advance(600);
        Click(L"webCover");
        Hover(POINT{300, 500});
        Advance(2000);
        EXPECT_EQ(RectOf(L"DetailWebPage"), MonitorRect());
    };
    fillMonitor();
    // Runs while the question opened by the next click is up: the page has given up the monitor
    // for it. Escape then answers the question alone.
    Standin::PostTask([&] {
        EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg"));
        EXPECT_EQ(NameOf(Standin::GetWindowOrder().front()), L"SoftWareDownloadDlg");
        Press(VK_ESCAPE);
    });
    Click(L"webMusic");
    EXPECT_TRUE(IsFullScreen() && IsPopupShown());
    Hover(L"webMusic");

    Execute(CommandId::LeaveFullScreen);
    fillMonitor();
    Notify(L"LegalAgreementConfirmDlgWillAppear");
    EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg"));
    Notify(L"LegalAgreementConfirmDlgWillDisappear");

    fillMonitor();
    Click(L"webDialogue");
    Advance(1000);
    EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg"));
    EXPECT_TRUE(IsShown(L"DialogueWebBrowserWnd"));
}

TEST_IN_HIGH_QUALITY(PanelPlaceTest, ALiveOpensThePanelOnceAndAgainAfterAClose) {
    // Folds the panel first, so a panel found open afterwards was opened by the live itself.
    const auto foldAndPlay = [&](const wchar_t* live) {
        Notify(L"ShowRightPanel", L"0");
        Play(live);
        return IsShown(L"RightPanelBrowserFrame");
    };
    Play(kFirst);
    EXPECT_TRUE(foldAndPlay(L"zelvan://sso/pid=p1"));
    EXPECT_FALSE(foldAndPlay(L"zelvan://sso/pid=p2"));
    EXPECT_THAT(Page()->TakeCalls("setWindowButtonHidden"),
                ElementsAre("setWindowButtonHidden(true)", "setWindowButtonHidden(false)", "setWindowButtonHidden(true)"));
    m_client.model->Close();
    Play(kFirst);
    EXPECT_TRUE(foldAndPlay(L"zelvan://sso/pid=p3"));
}

TEST_IN_BOTH_PLAYERS(PanelPlaceTest, OnlyTheHighQualityPanelHasTheWindowsButtons) {
    Play(L"zelvan://sso/pid=p");
    ASSERT_EQ(IsShown(L"RightPanelBrowserFrameControlbar"), business::UseHighQualityPlayer());
    if (!business::UseHighQualityPlayer()) return;
    TakeRecords(L"ReportClickExposure");
    for (const bool maximizes : {true, false}) {
        Click(L"RightPanelBrowserFrameControlbarMaximize");
        EXPECT_EQ(IsZoomed(PlayerWindow()) != FALSE, maximizes);
        EXPECT_EQ(IsChecked(L"RightPanelBrowserFrameControlbarMaximize"), maximizes);
    }
    Click(L"RightPanelBrowserFrameControlbarMinimize");
    EXPECT_TRUE(IsIconic(PlayerWindow()));
    Execute(CommandId::Restore);
    Click(L"RightPanelBrowserFrameControlbarClose");
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
    EXPECT_THAT(TakeRecords(L"SetWindowHint"), ElementsAre(L"2"));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                IsSupersetOf({L"|||最大化|click|player", L"|||最小化|click|player", L"|||关闭|click|player"}));
}

TEST_F(PanelPlaceTest, TheTitleStaysCentredOverTheVideo) {
    Play(kFirst);
    for (const wchar_t* docked : {L"1", L"0"}) {
        Notify(L"ShowRightPanel", docked);
        // Accepts a centre up to 2 px left of the video's own but none to the right. The gap
        // between the two buttons exceeds 118 only while the panel is docked.
        EXPECT_NEAR(CenterOf(L"ctrl_program_name").x, CenterOf(L"PlayerContainer").x - 1, 1);
        EXPECT_EQ(RectOf(L"Btn_MiniMode").left - RectOf(L"Btn_More").right > 118, *docked == L'1');
    }
}

}  // namespace
