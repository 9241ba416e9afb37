/*
 * Plays a video, takes hold of the script page beside it and checks how the window, the panel and
 * the video share the height that the page asks for. The page's native calls carry the wishes,
 * Advance lets an animation run, and the results are read back from window rectangles. Growth is
 * measured against m_before, so a test that moves or replaces the window on purpose has to store
 * the rectangle again. The last two tests skip Start and work through the bar's button, so m_page
 * is null in them.
 */
#include "Client/Plexa/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

class PlayListTest : public BarTest {
protected:
    // The page is played by the test.
    void Start(bool animates) {
        // With false a new height holds as soon as the call returns, so those tests need no
        // Advance; with true it is reached only as time passes.
        Standin::SetAnswer(L"IsOrvionEnableWindowlessMode", animates);
        Play(kVideo);
        m_page = Standin::FindScriptPage("video-episodes");
        m_page->Native("windowReady");
        m_before = PlayerRect();
    }
    // Takes a top and a bottom but passes on a height, with the width fixed at 1400. Storing
    // m_before again makes the new place the one that Growth compares with.
    void Place(LONG top, LONG bottom, LONG left = 100) {
        SetWindowPos(PlayerWindow(), nullptr, left, top, 1400, bottom - top, SWP_NOZORDER | SWP_NOACTIVATE);
        m_before = PlayerRect();
    }
    // The lowest line that the window's bottom may reach: the work area less one frame's
    // thickness.
    LONG Limit() { return base::GetWindowWorkArea(PlayerWindow()).bottom - GetSystemMetrics(SM_CYFRAME); }
    LONG Growth() { return Height(PlayerRect()) - Height(m_before); }
    LONG VideoHeight() { return Height(RectOf(L"PlayerMainContainerWrapper")); }
    // Each reading also compares what the page is told with what is on the screen, where a hidden
    // frame counts as 0.
    int PanelHeight() {
        const int told = m_page->Native("getWindowHeight").Int();
        EXPECT_EQ(IsShown(L"PlayListFrame") ? Height(RectOf(L"PlayListFrame")) : 0, told);
        return told;
    }

    CComPtr<Standin::PlayedPage> m_page;
    // Holds nothing usable until Start, Place or the test itself has filled it.
    RECT m_before;
};

TEST_F(PlayListTest, TheClassicPlayerHasNone) {
    Play(kVideo);
    EXPECT_FALSE(Standin::FindScriptPage("video-episodes"));
}

TEST_IN_HIGH_QUALITY(PlayListTest, TheWindowFollowsTheHeightAndTheVideoKeepsItsOwn) {
    Start(false);
    // Start has sent windowReady already; a second one must not bring a second show().
    m_page->Native("windowReady");
    EXPECT_THAT(m_page->TakeCalls("show"), ElementsAre("show()"));
    m_page->Native("updateWindowHeight", 150);
    EXPECT_EQ(PanelHeight(), 150);
    EXPECT_EQ(Growth(), 150);
    EXPECT_EQ(VideoHeight(), Height(m_before));
    m_page->Native("hide");
    EXPECT_EQ(PlayerRect(), m_before);
    // The height of 150 outlives hide, so show needs no new wish.
    m_page->Native("show");
    EXPECT_EQ(PanelHeight(), 150);
    m_page->Native("onCloseWindow");
    EXPECT_EQ(PlayerRect(), m_before);
}

TEST_IN_HIGH_QUALITY(PlayListTest, AnimatesAlongItsCurveAndDropsWishesMeanwhile) {
    Start(true);
    m_page->Native("updateWindowHeight", 200);
    EXPECT_EQ(Growth(), 0);
    // After 160 ms the panel must have 140 to 180 of its 200 pixels, well over half, so the usual
    // curve is steeper at its start.
    Advance(160);
    EXPECT_THAT(PanelHeight(), testing::AllOf(testing::Gt(140), testing::Lt(180)));
    // This wish comes while the panel still moves. It is neither obeyed nor kept for later, since
    // 200 stands after the animation.
    m_page->Native("updateWindowHeight", 20);
    Advance(600);
    EXPECT_EQ(PanelHeight(), 200);
    EXPECT_EQ(Growth(), 200);

    // 320 ms along the points (0, 0) and (1, 1) is a straight line, so the way from 200 to 0 is at
    // 100 after 160 ms.
    m_page->Native("updateWindowHeightAnimationParams", 320, 0, 0, 1, 1);
    m_page->Native("updateWindowHeight", 0);
    Advance(160);
    EXPECT_NEAR(PanelHeight(), 100, 1);
    // A duration of 0 also ends a movement that is under way: the next 16 ms complete it, although
    // half of the 320 ms was left.
    m_page->Native("updateWindowHeightAnimationParams", 0, 0, 0, 1, 1);
    Advance(16);
    EXPECT_EQ(PlayerRect(), m_before);
}

TEST_IN_HIGH_QUALITY(PlayListTest, ADragWhileItOpensLeavesTheVideoItsHeight) {
    Start(true);
    m_page->Native("updateWindowHeight", 200);
    Advance(100);
    // The grip lies in the window's top 20 pixels, and the drag goes 10 to the left and 10 down.
    // After folding, the old rectangle must return shifted by just that much.
    const POINT head{PlayerRect().right - 200, PlayerRect().top + 20}, to{head.x - 10, head.y + 10};
    Hover(head);
    Standin::SendMouse(WM_LBUTTONDOWN, head);
    Hover(to);
    Advance(1000);
    Standin::SendMouse(WM_LBUTTONUP, to);
    EXPECT_EQ(Growth(), 200);
    m_page->Native("updateWindowHeight", 0);
    Advance(1000);
    EXPECT_EQ(PlayerRect(), (RECT{m_before.left - 10, m_before.top + 10, m_before.right - 10, m_before.bottom + 10}));
}

TEST_IN_HIGH_QUALITY(PlayListTest, AtTheScreensEdgeTheVideoGivesWayAndThenTheWindowGrowsUpwards) {
    Start(false);
    // The window is 400 high with 100 pixels free below. A wish for 150 takes those 100 and the
    // other 50 from the video, which shrinks from 400 to 350.
    Place(Limit() - 500, Limit() - 100);
    m_page->Native("updateWindowHeight", 150);
    EXPECT_EQ(PlayerRect(), (RECT{100, m_before.top, 1500, Limit()}));
    EXPECT_EQ(VideoHeight(), 350);
    // The video stops shrinking at 328. With 300 for the panel the window needs 628 pixels, and
    // since its bottom stays at the limit, the top has to rise.
    m_page->Native("updateWindowHeight", 300);
    EXPECT_EQ(PlayerRect().bottom, Limit());
    EXPECT_EQ(VideoHeight(), 328);

    // A wish without room is not cut to fit: the panel goes to 0 and the window returns to its
    // 400.
    m_page->Native("updateWindowHeight", 900);
    EXPECT_EQ(PanelHeight(), 0);
    EXPECT_EQ(Height(PlayerRect()), 400);
}

TEST_IN_HIGH_QUALITY(PlayListTest, FoldingGivesTheWindowItsFormerHeightBack) {
    Start(false);
    // The bottoms run from 200 pixels above the limit to 200 below it, so the 150 fit wholly, in
    // part or not at all.
    for (const LONG bottom : {-200, -100, -10, 0, 200}) {
        SCOPED_TRACE(bottom);
        Place(Limit() + bottom - 500, Limit() + bottom);
        for (const int height : {60, 150, 100, 0}) m_page->Native("updateWindowHeight", height);
        EXPECT_EQ(Growth(), 0);
    }
    // The panel opens in the normal window and folds in the other state, so the size kept for the
    // way back must lose the 150 as well.
    for (const auto& [away, back] :
         {std::pair{CommandId::FullScreen, CommandId::LeaveFullScreen}, {CommandId::Maximize, CommandId::Restore}}) {
        m_page->Native("updateWindowHeight", 150);
        m_media->ExecuteCommand(away);
        m_page->Native("updateWindowHeight", 0);
        m_media->ExecuteCommand(back);
        EXPECT_EQ(Growth(), 0) << "folded meanwhile";
    }
}

TEST_IN_HIGH_QUALITY(PlayListTest, FoldingLeavesTheVideoItsLeastFullHeight) {
    Start(false);
    m_page->Native("updateWindowHeight", 150);
    // Taking 150 from a window of 400 would leave the video 250, so the fold has to stop at 328.
    Place(100, 500);
    EXPECT_EQ(m_page->Native("getWindowMode").Int(), 2);
    m_page->Native("updateWindowHeight", 0);
    EXPECT_EQ(VideoHeight(), 328);
    m_page->Native("updateWindowHeight", 150);
    EXPECT_EQ(m_page->Native("getWindowHeight").Int(), 150) << "it opens again";
}

TEST_IN_HIGH_QUALITY(PlayListTest, WildNumbersLeaveTheWindowOnTheScreen) {
    Start(true);
    for (const double bend : {1e300, -1e300, 1.0}) {
        // 2e9 still fits a 32-bit integer, but twice that does not; one entry is text instead of a
        // number. The 100 ms below outlast the 64 ms of the animation.
        for (const ScriptValue& height : ScriptValue::Array{2e9, -2e9, "high", 0}) {
            m_page->Native("updateWindowHeightAnimationParams", 64, bend, bend, -bend, bend);
            m_page->Native("updateWindowHeight", height);
            Advance(100);
            EXPECT_GE(PlayerRect().top, 0);
            EXPECT_LE(PlayerRect().bottom, Limit());
            EXPECT_GE(VideoHeight(), 328);
        }
    }
}

TEST_IN_HIGH_QUALITY(PlayListTest, ThePageHearsOfSizingAndMaximising) {
    Start(false);
    const POINT edge{m_before.right - 1, (m_before.top + m_before.bottom) / 2};
    Drag(edge, POINT{edge.x + 20, edge.y});
    EXPECT_THAT(m_page->TakeCalls("onSizingStatus"), ElementsAre("onSizingStatus(true)", "onSizingStatus(false)"));
    EXPECT_EQ(m_page->Native("isWindowMaxSize").Json(), "0");
    m_media->ExecuteCommand(CommandId::Maximize);
    const RECT maximized = PlayerRect();
    // A maximised window has no height to give, so the wish changes neither its rectangle nor the
    // panel.
    m_page->Native("updateWindowHeight", 150);
    EXPECT_EQ(m_page->Native("isWindowMaxSize").Json(), "1");
    EXPECT_EQ(PlayerRect(), maximized);
    EXPECT_FALSE(IsShown(L"PlayListFrame"));
}

TEST_IN_HIGH_QUALITY(PlayListTest, ASecondClickAtTheSamePlaceFoldsThePageWhereverTheWindowStands) {
    BuildExampleWorld();
    Recreate();
    Play(kFirstEpisode);
    // The window is 1400 wide, so from here 400 pixels hang over the right edge.
    const LONG overTheEdge = MonitorRect().right - 1000;
    for (const auto& [left, roomBelow] : {std::pair<LONG, LONG>{100, 100}, {100, 0}, {overTheEdge, 100}, {overTheEdge, 0}}) {
        // After 50 ms the second click may meet a window that still moves, after 3000 ms one at
        // rest. Both must fold the page and not start an episode that has come under the pointer.
        for (const uint32_t pause : {50, 3000}) {
            SCOPED_TRACE(testing::Message() << roomBelow << " pixels below, " << left << " to the left, after " << pause
                                            << " ms");
            Place(Limit() - roomBelow - 600, Limit() - roomBelow, left);
            MoveOverVideo();
            const POINT button = CenterOf(L"btnVideoBrief");
            Click(button);
            Advance(pause);
            Click(button);
            Advance(3000);
            EXPECT_EQ(PlayerRect(), m_before);
            EXPECT_EQ(Vid(), L"a0012");
        }
    }
    MoveOverVideo();
    const POINT button = CenterOf(L"btnVideoBrief");
    Click(button);
    Advance(3000);
    EXPECT_TRUE(IsAbsent(L"VideoSeriesSelectWnd")) << "the popup of the button that has moved";
    // Only after the pointer has moved away and come back does a click at the old point count for
    // what lies there now.
    Hover(L"episodesFold");
    Click(button);
    Advance(500);
    EXPECT_NE(Vid(), L"a0012") << "the pointer has come to this episode";
}

TEST_IN_HIGH_QUALITY(PlayListTest, TheBarsButtonUnfoldsTheBuiltInPage) {
    BuildExampleWorld();
    Recreate();
    Play(kFirstEpisode);
    m_before = PlayerRect();
    MoveOverVideo();
    Click(L"btnVideoBrief");
    Advance(800);
    EXPECT_GT(Growth(), 100);
    Click(L"card-a0014");
    Advance(500);
    EXPECT_EQ(Vid(), L"a0014");

    // Mini mode starts with the page open, yet its 480 by 270 hold no panel, and leaving it gives
    // the folded window back.
    m_media->ExecuteCommand(CommandId::EnterMiniMode);
    Advance(1000);
    EXPECT_EQ(Width(PlayerRect()), 480);
    EXPECT_EQ(Height(PlayerRect()), 270);
    m_media->ExecuteCommand(CommandId::FullScreen);
    EXPECT_EQ(PlayerRect(), MonitorRect());
    m_media->ExecuteCommand(CommandId::LeaveFullScreen);
    m_media->ExecuteCommand(CommandId::LeaveMiniMode);
    EXPECT_EQ(PlayerRect(), m_before);
    MoveOverVideo();
    Click(L"btnVideoBrief");
    Advance(800);
    Click(L"episodesFold");
    Advance(800);
    EXPECT_EQ(PlayerRect(), m_before);

    NotifyHub(L"EnterFullScreenShopMode", L"goods");
    MoveOverVideo();
    Click(L"btnVideoBrief");
    m_media->ExecuteCommand(CommandId::LeaveFullScreen);
    Advance(800);
    EXPECT_EQ(PlayerRect(), m_before);
}

}  // namespace
