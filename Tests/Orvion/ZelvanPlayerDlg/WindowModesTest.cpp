// The window's modes and sizes in both variants, and what it tells the client of them.
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Tests/PlayerTest.h"
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const wchar_t* kVideo = L"zelvan://sso/vid=a0012";

// The fixture starts a video in its constructor, so a test begins with a playing player window.
// Commands, model calls, hub topics and mouse input then act on that window, and the results are
// read back from its rectangle and its view.
class WindowModesTest : public PlayerTest {
protected:
    WindowModesTest() { Play(kVideo); }
    // Dereferences the player window without a check, so it may only be asked while a player
    // exists. It looks the window up on each call and so also serves after Recreate().
    const PlayerView& View() { return FindPlayerWindow()->GetView(); }
    void Execute(CommandId command) { ZV_GetMainMediaCtrl()->ExecuteCommand(command); }
    SIZE PlayerSize() { return {Width(PlayerRect()), Height(PlayerRect())}; }
    // The window's top left corner goes to 100, 100 each time, which is where the 100s in the
    // expected rectangles further down come from.
    void Resize(LONG cx, LONG cy) { MoveWindow(PlayerWindow(), 100, 100, cx, cy, TRUE); }
    IOrvionModel& Model() { return *m_client.model; }
};

TEST_F(WindowModesTest, ComesBackWithItsBarsHoweverItWent) {
    // The ways run one after another on the same player, so each one starts from what the Play()
    // of the round before has brought back.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"closed in mini mode", [this] { Execute(CommandId::EnterMiniMode), Model().Close(); }},
        {"not shown", [this] { Model().Show(FALSE); }},
        {"hidden by the host", [this] { Model().SetHostHidden(TRUE); }},
    };
    for (const auto& [name, leave] : ways) {
        SCOPED_TRACE(name);
        leave();
        EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
        // Nobody takes back Show(FALSE) or SetHostHidden(TRUE) here: a new Play() alone has to
        // make the window and its controls visible.
        Play(kVideo);
        for (const wchar_t* element : {L"Btn_Close", L"Btn_Play", L"SliderBarProgressWnd"}) EXPECT_TRUE(IsShown(element));
    }
}

TEST_F(WindowModesTest, ThePointerIsAnArrowAgainOverTheVideo) {
    const HCURSOR arrow = LoadCursorW(nullptr, IDC_ARROW);
    const RECT video = View().video;
    const LONG middle = (video.top + video.bottom) / 2;
    // One pixel inside the left edge the pointer must first become something else, or the arrow
    // expected over the video would prove nothing.
    Hover(POINT{PlayerRect().left + 1, middle});
    EXPECT_NE(GetCursor(), arrow);
    Hover(POINT{video.left + 100, middle});
    EXPECT_EQ(GetCursor(), arrow);
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, NoWindowStaysWithoutThePlayer) {
    // Counts the visible windows in the whole window order and not just the player's own, so a
    // popup or bar left behind fails the test as well.
    const auto countShown = [] { return std::ranges::count_if(Standin::GetWindowOrder(), ::IsWindowVisible); };
    Model().OnSwitchDisplayOfZelvanPlayerDlg(FALSE);
    Model().RequestUserClose();
    EXPECT_EQ(countShown(), 0);

    Play(kVideo);
    Execute(CommandId::EnterMiniMode);
    Model().SetHostHidden(TRUE);
    // Unlike the plain Play() in ComesBackWithItsBarsHoweverItWent, one with active=0 must leave a
    // window hidden that the host has hidden.
    Play(L"zelvan://sso/vid=other&active=0");
    EXPECT_EQ(countShown(), 0);
}

TEST_F(WindowModesTest, StaysHiddenUntilBothWishesAreTakenBack) {
    Model().SetHostHidden(TRUE);
    Model().SetPlayerHidden(TRUE);
    // The host's wish and the player's are kept apart. Taking back the first must not clear the
    // second, so the window appears only after both are FALSE.
    Model().SetHostHidden(FALSE);
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
    Model().SetPlayerHidden(FALSE);
    EXPECT_TRUE(IsShown(L"SliderBarProgressWnd"));
}

TEST_F(WindowModesTest, NoStateOutlivesTheWindow) {
    Execute(CommandId::FullScreen);
    Model().HoldPlayback(TRUE);
    Recreate();
    Play(kVideo);
    EXPECT_FALSE(Ask<BOOL>(&IOrvionModel::IsFullScreen));
    EXPECT_NE(PlayerRect(), MonitorRect());
    // The hold is asked for a second time because one remembered from the destroyed window could
    // make this request look already met, and the new video would go on playing.
    Model().HoldPlayback(TRUE);
    EXPECT_FALSE(IsPlaying());
}

TEST_F(WindowModesTest, BringsARequestedMiniWindowOntoTheScreen) {
    // Each text is left;top;right;bottom. In the first, the width of 334 is raised to 420 and the
    // huge height cut to the 1040 of the work area. The third keeps its 600 by 400 and moves to
    // 1920 - 600 = 1320 and 1040 - 400 = 640. The fourth is 4000000000 wide, more than a 32-bit
    // LONG holds, and must still come out as 1920. The last hangs over the right and lower edges
    // but is partly visible, so it stays as it is.
    const std::pair<const wchar_t*, RECT> cases[] = {
        {L"0;40000;334;2147483647", {0, 0, 420, 1040}},        {L"0;0;8000;8000", {0, 0, 1920, 1040}},
        {L"30000;30000;30600;30400", {1320, 640, 1920, 1040}}, {L"-2000000000;10;2000000000;410", {0, 10, 1920, 410}},
        {L"1700;900;2300;1240", {1700, 900, 2300, 1240}},
    };
    for (const auto& [rect, place] : cases) {
        Play(FormatText(L"zelvan://sso/miniModeRect=%s", rect).c_str());
        EXPECT_EQ(PlayerRect(), place) << ToUtf8(rect);
        EXPECT_TRUE(View().IsMini());
    }
}

TEST_F(WindowModesTest, FullScreenFromMiniModeLeadsBackThere) {
    Execute(CommandId::EnterMiniMode);
    const RECT mini = PlayerRect();
    Execute(CommandId::FullScreen);
    EXPECT_FALSE(GetMiniModeGStatus());
    // The event carries the plain number 0, which could be misread as an order to leave full
    // screen. The window has to stay as large as the monitor.
    Standin::FirePlayerEvent(PlayerEvent::Message, {LONG{PLAYER_FULLSCREEN}, LONG{0}});
    EXPECT_EQ(PlayerRect(), MonitorRect()) << "a number is no state";
    Press(VK_ESCAPE);
    EXPECT_EQ(PlayerRect(), mini);
    EXPECT_TRUE(GetMiniModeGStatus());
    EXPECT_TRUE(IsChecked(L"Btn_MiniMode"));
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, AMinimisedSmallPlayerFindsBackToItsSize) {
    const SIZE size = PlayerSize();
    // Mini mode is left while the window is minimised, so the final Restore must lead to the size
    // from before mini mode and not to the small one that was minimised.
    for (const CommandId command : {CommandId::EnterMiniMode, CommandId::Minimize, CommandId::LeaveMiniMode, CommandId::Restore})
        Execute(command);
    EXPECT_EQ(PlayerSize(), size);
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, ThePanelIsAfterAModeAsItWasBefore) {
    for (const bool docked : {false, true}) {
        NotifyHub(L"ShowRightPanel", docked ? L"1" : L"0");
        // Each pair leaves the normal window and returns to it, once with the panel folded and
        // once with it docked. A mode may change the panel for itself but has to put back what it
        // found.
        for (const auto& [away, back] : {std::pair{CommandId::EnterMiniMode, CommandId::LeaveMiniMode},
                                         {CommandId::FullScreen, CommandId::LeaveFullScreen},
                                         {CommandId::Maximize, CommandId::Restore}}) {
            Execute(away);
            Execute(back);
            EXPECT_EQ(View().panelDocked, docked) << static_cast<int>(away);
        }
    }
}

TEST_F(WindowModesTest, TheMouseBringsTheBarsAfterTheVideoHasEnded) {
    Execute(CommandId::FullScreen);
    Execute(CommandId::Stop);
    // Ten seconds without the mouse are enough for the bars to go. The stopped video must not keep
    // a later movement from showing them, nor keep them from going again within 3.1 seconds.
    Advance(10'000);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
    Hover(POINT{700, 400});
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    Advance(3100);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, ItsPictureMovesIt) {
    Execute(CommandId::EnterMiniMode);
    MoveWindow(PlayerWindow(), 300, 400, 480, 270, TRUE);
    // The press lands in the picture, not on a title. The pointer travels 700 to the right and 20
    // down, which takes the corner from 300, 400 to 1000, 420.
    Drag(POINT{500, 500}, POINT{1200, 520});
    EXPECT_EQ(PlayerRect(), RectAt({1000, 420}, {480, 270}));
    Standin::SetMonitors(
        {{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}, {.area = {1920, 0, 3286, 768}, .work = {1920, 0, 3286, 768}}});
    // The first drag lowers the window by 200 to a top of 620, the second takes it 1100 to the
    // right. On the second monitor its bottom lies at 620 + 270 = 890, below that monitor's 768,
    // yet its top must not be corrected.
    Drag(POINT{1200, 520}, POINT{1200, 720});
    Drag(POINT{1200, 720}, POINT{2300, 720});
    EXPECT_EQ(PlayerRect(), RectAt({2100, 620}, {480, 270})) << "level, onto a lower monitor";

    Execute(CommandId::Maximize);
    const RECT maximized = PlayerRect();
    // A maximised window has no place of its own to be dragged to, so the same gesture must leave
    // it where it is.
    Drag(POINT{700, 500}, POINT{800, 600});
    EXPECT_EQ(PlayerRect(), maximized);
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, NoDragTakesItsTitleOffTheScreen) {
    const RECT work = base::GetWindowWorkArea(PlayerWindow());
    for (const CommandId mode : {CommandId::Restore, CommandId::EnterMiniMode}) {
        Execute(mode);
        const SIZE size = PlayerSize();
        // One grip is in the title and one in the middle of the height, since both move the window
        // and both have to obey the same limits.
        for (const POINT grip : {POINT{150, 20}, {150, size.cy / 2}}) {
            // The targets lie close to the screen's corners. With the title grip, a drop at 1915,
            // 1075 would put the top at 200 + 1075 - 220 = 1055, so it has to be held at 1000 or
            // above, which is 40 over the lower end of the work area.
            for (const POINT to : {POINT{5, 5}, {5, 1075}, {1915, 5}, {1915, 1075}}) {
                MoveWindow(PlayerWindow(), 200, 200, size.cx, size.cy, TRUE);
                Drag(POINT{200 + grip.x, 200 + grip.y}, to);
                Advance(1000);  // else the next press makes a double click
                const RECT moved = PlayerRect();
                // Proves that the drag took hold at all. A window that never moved would meet both
                // limits below.
                EXPECT_NE(moved.left, 200);
                EXPECT_TRUE(moved.top >= work.top && moved.top <= work.bottom - 40) << moved.top;
                EXPECT_TRUE(moved.right >= work.left + 40 && moved.left <= work.right - 40) << moved.left;
            }
        }
    }

    // The margin follows the monitor's scale: 40 * 0.75 = 30. The drag goes 860 down and would end
    // at 1060, so the window stops at 1040 - 30 = 1010.
    Standin::SetMonitors({{.area = MonitorRect(), .work = work, .scale = 0.75}});
    MoveWindow(PlayerWindow(), 200, 200, 1200, 600, TRUE);
    Drag(POINT{350, 215}, POINT{350, 1075});
    EXPECT_EQ(PlayerRect().top, work.bottom - 30) << "it stays there when it is let go";
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, AChangeOfModeEndsADragOfTheWindow) {
    const RECT before = PlayerRect();
    const LONG middle = (before.top + before.bottom) / 2;
    // The three grips start three kinds of drag: sizing by the left border, moving by the title
    // and moving by the picture.
    for (const POINT grip :
         {POINT{before.left + 2, middle}, POINT{before.left + 300, before.top + 20}, POINT{before.left + 300, middle}}) {
        Hover(grip);
        Standin::SendMouse(WM_LBUTTONDOWN, grip);
        Hover(POINT{grip.x + 10, grip.y});
        const RECT dragged = PlayerRect();
        EXPECT_NE(dragged, before);
        // The mode changes while the button is still down. From here the drag is over, so neither
        // the next movement nor the release may touch the full screen window.
        Execute(CommandId::FullScreen);
        Hover(POINT{grip.x + 50, grip.y + 50});
        EXPECT_EQ(PlayerRect(), MonitorRect());
        Standin::SendMouse(WM_LBUTTONUP, {grip.x + 50, grip.y + 50});
        EXPECT_FALSE(View().sizing);
        Execute(CommandId::LeaveFullScreen);
        // The place to return to is the one the drag had reached when the mode changed, neither
        // the one from before the drag nor one that follows the later 50 pixels.
        EXPECT_EQ(PlayerRect(), dragged);
        // The grips were worked out from the first rectangle, so the window has to stand there
        // again before the next round.
        MoveWindow(PlayerWindow(), before.left, before.top, Width(before), Height(before), TRUE);
    }
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, ComesBackWithinReachOfASmallerScreen) {
    const auto setScreen = [](const RECT& area) { Standin::SetMonitors({{.area = area, .work = area}}); };
    const std::pair<CommandId, CommandId> modes[] = {{CommandId::FullScreen, CommandId::LeaveFullScreen},
                                                     {CommandId::EnterMiniMode, CommandId::LeaveMiniMode},
                                                     {CommandId::Maximize, CommandId::Restore},
                                                     {CommandId::Minimize, CommandId::Restore}};
    for (const auto& [enter, leave] : modes) {
        SCOPED_TRACE(static_cast<int>(enter));
        // The large screen has to be back before the window is placed at 1100, 600. That point
        // lies wholly outside the 1000 by 550 screen that follows while the mode is on.
        setScreen({0, 0, 1920, 1080});
        MoveWindow(PlayerWindow(), 1100, 600, 800, 450, TRUE);
        Execute(enter);
        setScreen({0, 0, 1000, 550});
        Execute(leave);
        // FitInto() changes nothing only when the rectangle already lies within the monitor, so
        // this demands that the whole window is on the screen and not just an edge of it.
        EXPECT_EQ(FitInto(PlayerRect(), MonitorRect()), PlayerRect());
    }
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, BeginsAtTheLeftOfAScreenThatIsTooNarrow) {
    Standin::SetMonitors({{.area = {0, 0, 640, 480}, .work = {0, 0, 640, 480}}});
    Recreate();
    Play(kVideo);
    // Centring a window wider than 640 would give a negative left edge and push its beginning off
    // the screen.
    EXPECT_EQ(PlayerRect().left, 0);
}

TEST_F(WindowModesTest, MaximisingEndsFullScreen) {
    Execute(CommandId::FullScreen);
    Execute(CommandId::Maximize);
    // Being maximised is a flag beside the mode and not a mode of its own, which is why the mode
    // reads Normal here.
    EXPECT_TRUE(View().maximized);
    EXPECT_EQ(View().mode, WindowMode::Normal);
}

TEST_F(WindowModesTest, IsStillMaximisedAfterMinimising) {
    const RECT place = PlayerRect();
    Click(L"Btn_Max");
    Click(L"Btn_Min");
    Model().FocusToTop();
    EXPECT_TRUE(IsChecked(L"Btn_Max"));
    Advance(1000);
    Click(L"Btn_Max");
    EXPECT_EQ(PlayerRect(), place);
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, OneThatWasSizedToTheWorkAreaCanBeRestored) {
    const SIZE size = PlayerSize();
    // The size alone makes the window count as maximised, for Resize() asks for the corner at 100,
    // 100 and not for that of the work area. The size it had before must survive this, or Restore
    // would have nothing to go back to.
    Resize(1920, 1040);
    EXPECT_TRUE(View().maximized);
    Execute(CommandId::Restore);
    EXPECT_FALSE(View().maximized);
    EXPECT_EQ(PlayerSize(), size);
}

TEST_F(WindowModesTest, AMiniWindowThatFillsTheScreenIsRestoredToTheNormalOne) {
    Resize(900, 500);
    const RECT place = PlayerRect();
    // The requested rectangle is cut down to the whole work area, so this mini window looks like a
    // maximised one. Restore must then skip the mini size and go to the 900 by 500 window.
    Play(L"zelvan://sso/miniModeRect=0;0;8000;8000");
    Execute(CommandId::Restore);
    EXPECT_EQ(View().mode, WindowMode::Normal);
    EXPECT_EQ(PlayerRect(), place);
}

TEST_F(WindowModesTest, MinimisingPausesAllButALive) {
    Standin::SetAnswer(L"Player/enablePauseWhenMinimize", 1);
    Execute(CommandId::Minimize);
    EXPECT_FALSE(IsPlaying());
    Model().FocusToTop();
    EXPECT_TRUE(IsPlaying());

    // Both commands leave the minimised state by another way than restoring. The note that
    // playback was paused by minimising must be dropped there, or the next FocusToTop() would
    // start a video that the user has paused by hand.
    for (const CommandId back : {CommandId::ClosePlayer, CommandId::FullScreen}) {
        Execute(CommandId::Minimize);
        Execute(back);
        Play(kVideo);
        Execute(CommandId::PlayPause);
        Execute(CommandId::Minimize);
        Model().FocusToTop();
        EXPECT_FALSE(IsPlaying()) << "the user has paused it";
        // Starts the video again, so that the next round minimises a playing one.
        Execute(CommandId::PlayPause);
    }

    Play(L"zelvan://sso/pid=live1");
    Execute(CommandId::Minimize);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(WindowModesTest, OnlyTheUsersCloseEndsAClientWithOneWindow) {
    // A message-only window stands in for the daemon. It is watched and given as the answer before
    // anything closes, so that no message to it is missed.
    const HWND daemon = CreateWindowExW(0, L"YWWindow", L"", 0, 0, 0, 0, 0, HWND_MESSAGE);
    Standin::WatchWindow(daemon);
    Standin::SetAnswer(L"GetZelvanDaemonWnd", daemon);
    Standin::SetAnswer(L"Player/enableSingle", 1);
    Standin::SetAnswer(L"Setup/close_mode", 0);
    // A close by the host leaves the client running: the daemon gets nothing, and the next Play()
    // works. The click on the button afterwards has to send exactly one message.
    Model().Close();
    Play(kVideo);
    EXPECT_THAT(Standin::TakeMessages(daemon), IsEmpty());
    Click(L"Btn_Close");
    EXPECT_THAT(Standin::TakeMessages(daemon), ElementsAre(testing::Field(&Standin::MessageRecord::wParam, 111)));
}

TEST_F(WindowModesTest, TheHostMayEndThePlayerInAnyNotification) {
    for (const wchar_t* name :
         {L"RequireUniquePlayer", L"OrvionPlayed", L"OrvionStartPlay", L"OnOrvionFormatChange", L"OrvionStoped",
          L"PlayerDlgMoveOrSizeChange", L"OnWindowMinimized", L"OnWindowRestored", L"CloseZelvanPlayerDlgWnd", L"OnWindowClose",
          L"OrvionCreateEnd", L"OnMainProcessTopWindowChange"}) {
        SCOPED_TRACE(ToUtf8(name));
        HubTopics host;
        // The player is destroyed from inside its own notification, so the code that sent it must
        // not touch the window once the call returns. The test passes if nothing crashes on the
        // way and no window is left.
        host.On(name, [this] { Model().Destroy(); });
        Recreate();
        Play(kVideo);
        // The commands go on even when an early topic has already ended the player, so each has to
        // cope with there being none. Together they are meant to reach the topics that Play()
        // alone does not raise.
        for (const CommandId command :
             {CommandId::EnterMiniMode, CommandId::FullScreen, CommandId::Minimize, CommandId::Restore, CommandId::ClosePlayer})
            Execute(command);
        Standin::PumpMessages();
        EXPECT_THAT(Standin::GetWindowOrder(), IsEmpty());
    }
}

TEST_F(WindowModesTest, AnOverlayShowsWhileItIsWantedAndHasAPlace) {
    static constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"Overlay", .size = {80, 40}};
    // Gives a place relative to the video, and none in mini mode, where the overlay has to vanish
    // although it is still wanted.
    const auto inCorner = [](const PlayerView& view, SIZE own) -> std::optional<RECT> {
        if (view.IsMini()) return std::nullopt;
        return RECT{view.video.left, view.video.top, view.video.left + own.cx, view.video.top + own.cy};
    };
    COverlayWnd overlay(*FindPlayerWindow(), kLayout, inCorner, PlayerSubWindow::ViewerCount);
    // The overlay has no window until it is wanted for the first time. After that it is also found
    // under its PlayerSubWindow id.
    EXPECT_EQ(overlay.GetHwnd(), nullptr);
    overlay.SetWanted(true);
    EXPECT_EQ(ZV_GetPlayerSubWindow(PlayerSubWindow::ViewerCount), overlay.GetHwnd());
    Resize(900, 500);
    // The window stands at 100, 100 and the video begins 40 below its top, so the 80 by 40 overlay
    // spans from 100, 140 to 180, 180.
    EXPECT_EQ(RectOf(L"Overlay"), (RECT{100, 140, 180, 180}));

    for (const auto& [away, back] :
         {std::pair{CommandId::EnterMiniMode, CommandId::LeaveMiniMode}, {CommandId::Minimize, CommandId::Restore}}) {
        Execute(away);
        EXPECT_FALSE(IsShown(L"Overlay"));
        Execute(back);
        EXPECT_TRUE(IsShown(L"Overlay"));
    }
    Execute(CommandId::Minimize);
    // The wish changes while the overlay is hidden anyway. Restoring must look at the present wish
    // and not bring back what was visible before.
    overlay.SetWanted(false);
    Execute(CommandId::Restore);
    EXPECT_FALSE(IsShown(L"Overlay"));
}

TEST_IN_HIGH_QUALITY(WindowModesTest, ItsSizeFollowsTheScreenOrTheUsersRecord) {
    // The window is 1568 by 702 on a work area of 1920 by 1040. The left edge is (1920 - 1568) / 2
    // = 176, while exact centring would put the top at 169; it stands 100 higher.
    EXPECT_EQ(PlayerRect(), (RECT{176, 69, 1744, 771})) << "above the middle";
    // The size changes in steps: 1440 still gets the larger one and 1439 the next. At 1000 the
    // step's width of 1022 no longer fits and is cut to the screen, while the height stays.
    const std::pair<LONG, SIZE> screens[] = {{1440, {1256, 526}}, {1439, {1152, 468}}, {1080, {1022, 394}}, {1000, {1000, 394}}};
    for (const auto& [width, size] : screens) {
        Standin::SetMonitors({{.area = {0, 0, width, 900}, .work = {0, 0, width, 860}}});
        Recreate();
        EXPECT_EQ(PlayerSize(), size) << width;
    }

    Standin::SetAnswer(L"IsEnableRecordUserPlayerWndSize", true);
    Drag(POINT{PlayerRect().right - 2, PlayerRect().bottom - 2}, POINT{990, 700});
    const SIZE dragged = PlayerSize();
    // The last screen gave a height of 394, so a greater one shows that the drag worked before its
    // size is looked for in the new window.
    EXPECT_GT(dragged.cy, 394);
    Recreate();
    EXPECT_EQ(PlayerSize(), dragged);
}

TEST_IN_HIGH_QUALITY(WindowModesTest, GoesThroughItsSizeClasses) {
    const LONG video = Width(View().video);
    NotifyHub(L"ShowRightPanel", L"0");
    EXPECT_EQ(PlayerSize().cx, video) << "the window has shrunk by the panel";
    // The pairs sit on both sides of each limit. Below 590 wide or 328 high is Small, so 590 by
    // 327 fails by its height alone; Narrow reaches to 848 and Medium to 1109.
    const std::pair<SIZE, SizeClass> sizes[] = {{{589, 600}, SizeClass::Small},  {{590, 327}, SizeClass::Small},
                                                {{590, 328}, SizeClass::Narrow}, {{848, 400}, SizeClass::Narrow},
                                                {{849, 400}, SizeClass::Medium}, {{1109, 400}, SizeClass::Medium},
                                                {{1110, 400}, SizeClass::Wide}};
    for (const auto& [size, sizeClass] : sizes) {
        Resize(size.cx, size.cy);
        EXPECT_EQ(View().sizeClass, sizeClass) << size.cx;
        EXPECT_EQ(Ask<BOOL>(&IOrvionModel::IsSmallSizeMode), sizeClass == SizeClass::Small);
        EXPECT_EQ(GetMiniModeGStatus(), sizeClass == SizeClass::Small);
    }
    NotifyHub(L"ShowRightPanel", L"1");
    // The last size in the table was 1110 wide, and the docked panel adds 350 to it.
    EXPECT_EQ(PlayerSize().cx, 1460);
    Execute(CommandId::FullScreen);
    EXPECT_EQ(View().sizeClass, SizeClass::FullScreen);
    Execute(CommandId::FullScreen);
    EXPECT_EQ(PlayerSize().cx, 1460);

    Execute(CommandId::Maximize);
    // Folding the panel in the maximised window counts only there. Restore brings back the normal
    // window with its panel and its 1460.
    NotifyHub(L"ShowRightPanel", L"0");
    EXPECT_EQ(View().video, base::GetWindowWorkArea(PlayerWindow()));
    Execute(CommandId::Restore);
    EXPECT_TRUE(View().panelDocked);
    EXPECT_EQ(PlayerSize().cx, 1460);

    // The panel would take 350 of the 900 and leave 550 for the video, which is under the 590
    // where Small ends. The panel gives way and the window keeps the size it was given.
    Resize(900, 400);
    EXPECT_FALSE(View().panelDocked) << "the video would be tiny beside it";
    EXPECT_EQ(PlayerSize(), (SIZE{900, 400}));
}

TEST_IN_HIGH_QUALITY(WindowModesTest, GetsTinyAndComesBack) {
    const SIZE size = PlayerSize();
    Execute(CommandId::EnterMiniMode);
    EXPECT_EQ(PlayerSize(), (SIZE{480, 270}));
    EXPECT_EQ(View().mode, WindowMode::Tiny);
    Execute(CommandId::LeaveMiniMode);
    EXPECT_EQ(PlayerSize(), size);
    EXPECT_TRUE(View().panelDocked);

    Resize(1300, 600);
    Execute(CommandId::EnterMiniMode);
    const POINT corner{PlayerRect().right - 2, PlayerRect().bottom - 2};
    Hover(corner);
    Standin::SendMouse(WM_LBUTTONDOWN, corner);
    // The tiny window grows to 880 by 570 for a moment, enough to turn the mode to Normal while
    // the button is down. Only the size at the release counts, so this one must not replace the
    // remembered 1300 by 600.
    Hover(POINT{corner.x + 400, corner.y + 300});
    EXPECT_EQ(View().mode, WindowMode::Normal);
    Hover(POINT{corner.x + 10, corner.y + 10});
    Standin::SendMouse(WM_LBUTTONUP, {corner.x + 10, corner.y + 10});
    EXPECT_EQ(PlayerSize(), (SIZE{490, 280}));
    Execute(CommandId::LeaveMiniMode);
    EXPECT_EQ(PlayerSize(), (SIZE{1300, 600})) << "though it was large during the drag";
    EXPECT_TRUE(View().panelDocked);
    Resize(size.cx, size.cy);

    const RECT screen = base::GetWindowWorkArea(PlayerWindow());
    // The tiny window sits in the upper left and then the lower right corner of the work area.
    // Growing from the second by simply keeping the corner would run off the screen.
    for (const POINT corner : {POINT{0, 0}, {screen.right - 480, screen.bottom - 270}}) {
        Execute(CommandId::EnterMiniMode);
        SetWindowPos(PlayerWindow(), nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        Execute(CommandId::LeaveMiniMode);
        RECT inside, window = PlayerRect();
        IntersectRect(&inside, &window, &screen);
        EXPECT_EQ(inside, window) << "from the corner at " << corner.x;
    }

    // This address opens the window tiny by itself, so after a close Show() has to give the normal
    // size again.
    Play(L"zelvan://sso/vid=a0012&fromwhere=pendant_history");
    EXPECT_EQ(PlayerSize(), (SIZE{480, 270}));
    Model().Close();
    Model().Show(TRUE);
    EXPECT_EQ(PlayerSize(), size) << "the pendant's size was not the user's";
}

TEST_IN_HIGH_QUALITY(WindowModesTest, GivesANarrowScreenToTheVideo) {
    // On the higher screen the window takes the video's 16:9 shape, 900 * 9 / 16 = 506; on the
    // lower one it is 400 high. The video gets the full width in both, so no panel is docked.
    for (const auto& [screen, size] : {std::pair{SIZE{900, 700}, SIZE{900, 506}}, {SIZE{900, 560}, SIZE{900, 400}}}) {
        Standin::SetMonitors({{.area = RectAt({}, screen), .work = RectAt({}, screen)}});
        Recreate();
        EXPECT_EQ(PlayerSize(), size);
        Play(kVideo);
        EXPECT_EQ(Width(View().video), size.cx);
        // A window made Small by resizing is no mini window by command, yet LeaveMiniMode has to
        // lead out of it too.
        Resize(500, 300);
        Execute(CommandId::LeaveMiniMode);
        EXPECT_EQ(PlayerSize(), size);
        EXPECT_EQ(View().mode, WindowMode::Normal);
    }
}

TEST_IN_HIGH_QUALITY(WindowModesTest, CanBeRestoredOnTheSmallestScreen) {
    // At scale 2 the work area offers just 683 by 364 units. The first window must be taken
    // neither for a maximised nor for a mini one, or there would be no normal place to restore.
    Standin::SetMonitors({{.area = {0, 0, 1366, 768}, .work = {0, 0, 1366, 728}, .scale = 2}});
    Recreate();
    const RECT place = PlayerRect();
    EXPECT_FALSE(View().maximized);
    EXPECT_EQ(View().mode, WindowMode::Normal);
    Execute(CommandId::EnterMiniMode);
    Execute(CommandId::LeaveMiniMode);
    Execute(CommandId::Maximize);
    Execute(CommandId::Restore);
    EXPECT_EQ(PlayerRect(), place);
}

TEST_IN_HIGH_QUALITY(WindowModesTest, DocksItsPanelOnTheScreen) {
    constexpr LONG kWidth = 800;
    // Folded, the window spans 100 to 900; the panel makes it 1150 wide. On 1920 it grows to the
    // right, on 1200 it has to move left to 50, and on 1000 and 900 it starts at 0 and is cut to
    // the screen.
    for (const auto& [screen, dockedLeft] : {std::pair<LONG, LONG>{1920, 100}, {1200, 50}, {1000, 0}, {900, 0}}) {
        SCOPED_TRACE(screen);
        Standin::SetMonitors({{.area = {0, 0, screen, 900}, .work = {0, 0, screen, 860}}});
        NotifyHub(L"ShowRightPanel", L"0");
        Resize(kWidth, 400);
        NotifyHub(L"ShowRightPanel", L"1");
        // Passing through full screen must neither add the panel's width a second time nor lose
        // the shift to the left.
        Execute(CommandId::FullScreen);
        Execute(CommandId::LeaveFullScreen);
        EXPECT_TRUE(View().panelDocked);
        EXPECT_EQ(PlayerRect(), (RECT{dockedLeft, 100, std::min(screen, dockedLeft + kWidth + 350), 500}));
        NotifyHub(L"ShowRightPanel", L"0");
        EXPECT_EQ(PlayerSize().cx, kWidth);
    }

    const RECT first{0, 0, 1000, 900}, second{1000, 0, 2000, 900};
    Standin::SetMonitors({{.area = first, .work = first}, {.area = second, .work = second}});
    // The window already reaches over both monitors, so its width is not limited to the 1000 of
    // one: 1400 + 350 = 1750.
    MoveWindow(PlayerWindow(), 0, 100, 1400, 400, TRUE);
    NotifyHub(L"ShowRightPanel", L"1");
    EXPECT_EQ(PlayerRect(), (RECT{0, 100, 1750, 500})) << "one that stands on two monitors";
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, HasItsPlaceAgainWhenASmallScreenHasGrown) {
    const auto setScreen = [](const RECT& area) { Standin::SetMonitors({{.area = area, .work = area}}); };
    const RECT large = MonitorRect(), small{0, 0, 800, 500};
    setScreen(large);
    const RECT place = PlayerRect();
    const auto changeOver = [this] { Execute(CommandId::FullScreen), Execute(CommandId::LeaveFullScreen); };
    for (const bool inFullScreen : {false, true}) {
        if (inFullScreen) Execute(CommandId::FullScreen);
        setScreen(small);
        if (inFullScreen) Execute(CommandId::LeaveFullScreen);
        EXPECT_EQ(View().panelDocked, true);
        changeOver();
        // The height stops 4 short of the screen's 500, since a window with the exact size of the
        // work area counts as maximised.
        EXPECT_EQ(PlayerRect(), (RECT{0, 0, 800, 496})) << "not as if it were maximised";
        setScreen(large);
        // The squeezed rectangle was only a stopgap: neither it nor the trip through full screen
        // on the small screen may overwrite the remembered place.
        EXPECT_EQ(PlayerRect(), place);
        EXPECT_TRUE(View().panelDocked);
    }

    const auto setPair = [](SIZE size) {
        const RECT first = RectAt({}, size), second = RectAt({size.cx, 0}, size);
        Standin::SetMonitors({{.area = first, .work = first}, {.area = second, .work = second}});
    };
    setPair({1300, 1000});
    NotifyHub(L"ShowRightPanel", L"0");
    Resize(1176, 690);
    const RECT sized = PlayerRect();
    // On the smaller pair the window from 100 to 1276 would lie across both monitors. The place it
    // had must still be kept for when they grow again.
    setPair({800, 500});
    setPair({1300, 1000});
    EXPECT_EQ(PlayerRect(), sized) << "beside a second monitor";
}

TEST_IN_HIGH_QUALITY(WindowModesTest, KeepsAPanelThatSqueezesItAtAnyScale) {
    // The screen is only about 853 units wide at this scale, less than the 900 at which a resize
    // folds the panel in GoesThroughItsSizeClasses. Coming back from a mode must not be treated
    // like such a resize.
    Standin::SetMonitors({{.area = {0, 0, 1280, 800}, .work = {0, 0, 1280, 760}, .scale = 1.5}});
    Recreate();
    Play(kVideo);
    NotifyHub(L"ShowRightPanel", L"1");
    for (const auto& [there, back] : {std::pair{CommandId::FullScreen, CommandId::LeaveFullScreen},
                                      {CommandId::Maximize, CommandId::Restore},
                                      {CommandId::FullScreen, CommandId::LeaveFullScreen}}) {
        Execute(there);
        Execute(back);
        EXPECT_TRUE(View().panelDocked);
    }
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, ItsBorderSizesItBesideTheVideoToo) {
    for (const CommandId mode : {CommandId::Restore, CommandId::EnterMiniMode}) {
        Execute(mode);
        const RECT before = PlayerRect();
        const LONG middle = (before.top + before.bottom) / 2 - 20;
        // The border is caught 2 pixels inside and taken 50 to the left. The other three edges
        // must stand still, in the mini window as well.
        Drag(POINT{before.left + 2, middle}, POINT{before.left - 48, middle});
        EXPECT_EQ(PlayerRect(), (RECT{before.left - 50, before.top, before.right, before.bottom}));
    }
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, OneThatHangsOffTheScreenStaysWithinReachWhenItIsSized) {
    // The window starts at 1620 and is 1300 wide, so it reaches 1000 past the screen's right edge
    // to 2920.
    const LONG right = MonitorRect().right, left = right - 300;
    const auto dragLeftBorder = [&](LONG to) {
        MoveWindow(PlayerWindow(), left, 200, 1300, 600, TRUE);
        Drag(POINT{left + 1, 400}, POINT{to, 400});
        return PlayerRect();
    };
    EXPECT_LE(dragLeftBorder(right - 5).left, right - 40);
    // Dragging the border to 5 would make the window about 2916 wide. It is held to 1920, and this
    // rectangle has to survive full screen unchanged.
    const RECT large = dragLeftBorder(5);
    EXPECT_EQ(Width(large), right) << "no window gets larger than the screen";
    Execute(CommandId::FullScreen);
    Execute(CommandId::LeaveFullScreen);
    EXPECT_EQ(PlayerRect(), large);
}

TEST_IN_HIGH_QUALITY(WindowModesTest, ComesBackInItsNormalSizeAfterAClose) {
    const SIZE size = PlayerSize();
    Execute(CommandId::Maximize);
    NotifyHub(L"ShowRightPanel", L"0");
    Model().Close();
    Model().Show(TRUE);
    EXPECT_EQ(PlayerSize(), size) << "the panel was folded in the maximised window";

    Play(kVideo);
    Execute(CommandId::EnterMiniMode);
    Execute(CommandId::FullScreen);
    Model().Close();
    Play(kVideo);
    // Full screen was entered from mini mode, so the close falls back to the tiny window and
    // Play() reopens it so. Show(), by contrast, gives the normal size, as the pendant case in
    // GetsTinyAndComesBack shows.
    EXPECT_EQ(PlayerSize(), (SIZE{480, 270}));
}

TEST_IN_HIGH_QUALITY(WindowModesTest, TheHostShowsItInOneSizeWhateverBecameOfThePanel) {
    const RECT place = PlayerRect();
    // Nothing is reset between the entries, so each change meets the window that the Show() before
    // it has left.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"closed without the panel", [this] { NotifyHub(L"ShowRightPanel", L"0"), Model().Close(); }},
        {"shown once more", [] {}},
        {"tiny", [this] { Execute(CommandId::EnterMiniMode); }},
        {"shown on a smaller screen meanwhile",
         [this] {
             Model().Close();
             Standin::SetMonitors({{.area = {0, 0, 1280, 720}, .work = {0, 0, 1280, 680}}});
             Model().Show(TRUE);
             // The window squeezed onto the small screen must not pass for a maximised one, or its
             // place would be lost when the large screen returns.
             EXPECT_FALSE(View().maximized);
             Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}});
         }},
    };
    for (const auto& [name, change] : ways) {
        change();
        Model().Show(TRUE);
        EXPECT_EQ(PlayerRect(), place) << name;
        EXPECT_TRUE(View().panelDocked) << name;
    }
}

TEST_IN_BOTH_PLAYERS(WindowModesTest, NothingMovesItWhileItIsMinimised) {
    Execute(CommandId::Maximize);
    const RECT place = PlayerRect();
    // Minimises by the system command instead of the player's own. The change of shape and the
    // Show() that follow reach a minimised window and must not alter the maximised place it
    // returns to.
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    NotifyHub(L"VideoScaleChange", L"4_3");
    Model().Show(TRUE);
    Model().FocusToTop();
    EXPECT_EQ(PlayerRect(), place);
}

TEST_IN_HIGH_QUALITY(WindowModesTest, TakesTheShapeOfTheVideo) {
    NotifyHub(L"ShowRightPanel", L"0");
    // A width of 1000 at 16:9 gives 1000 * 1080 / 1920 = 562, rounded down. The wider 3840_1080
    // would give 281 but is held at 562, and the extreme upright one ends at 1036, 4 below the
    // work area's height. A zero or a third number makes the text invalid and leaves the height at
    // 400.
    const std::pair<const wchar_t*, LONG> heights[] = {{L"1920_1080", 562}, {L"3840_1080", 562},   {L"1_99999999", 1036},
                                                       {L"1920_0", 400},    {L"1920_1080_2", 400}, {L"", 400}};
    for (const auto& [scale, height] : heights) {
        Resize(1000, 400);
        NotifyHub(L"VideoScaleChange", scale);
        EXPECT_EQ(PlayerSize(), (SIZE{1000, height})) << ToUtf8(scale);
    }

    Resize(1000, 800);
    Standin::SetMonitors({{.area = {0, 0, 1280, 720}, .work = {0, 0, 1280, 680}}});
    NotifyHub(L"VideoScaleChange", L"1920_1080");
    // The screen shows the 800 high window from 0 to 676, with its middle at 338. Half of 562 is
    // 281, so the new top is 338 - 281 = 57 and the bottom 619.
    EXPECT_EQ(PlayerRect(), (RECT{100, 57, 1100, 619})) << "in the middle of where the smaller screen shows it";

    Standin::SetMonitors({{.area = {0, 0, 1366, 768}, .work = {0, 0, 1366, 728}, .scale = 1.5}});
    Recreate();
    Play(kVideo);
    NotifyHub(L"ShowRightPanel", L"1");
    NotifyHub(L"VideoScaleChange", L"1920_1080");
    EXPECT_TRUE(View().panelDocked) << "the video is not too small for it";
}

}  // namespace
