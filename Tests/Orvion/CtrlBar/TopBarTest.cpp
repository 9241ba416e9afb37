// The title bar under the mouse.
#include "Client/Keyway/Control.h"
#include "Client/LQ/Servers.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanMainModule/Control.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"
#include "Windows/Messages.h"

namespace {

// Adds a look at the real window style, so that a button's face can be checked against what the
// window does.
class TopBarTest : public BarTest {
protected:
    bool IsTopmost() { return Standin::GetWindowState(PlayerWindow()).exStyle & WS_EX_TOPMOST; }
};

TEST_IN_BOTH_PLAYERS(TopBarTest, TheWindowButtonsDoWhatTheyShow) {
    Play(L"zelvan://sso/vid=a0012");
    // The place before all clicks; leaving the maximized state and leaving mini mode must both
    // lead back to exactly this rectangle.
    const RECT place = PlayerRect();
    Click(L"Btn_Max");
    EXPECT_GE(Width(PlayerRect()), Width(MonitorRect()));
    EXPECT_TRUE(IsChecked(L"Btn_Max"));
    Advance(1000);
    Click(L"Btn_Max");
    EXPECT_EQ(PlayerRect(), place);
    EXPECT_FALSE(IsChecked(L"Btn_Max"));

    // The same click switches on and then off, and the window's style and the button's face must
    // agree after each.
    for (const bool on : {true, false}) {
        Click(L"Btn_Topmost");
        EXPECT_EQ(IsTopmost(), on);
        EXPECT_EQ(IsChecked(L"Btn_Topmost"), on);
    }

    Click(L"Btn_MiniMode");
    EXPECT_LT(Width(PlayerRect()), Width(place));
    // Brings up the bar of the mini player, so that the button can be looked at and clicked again.
    Hover(L"PlayerContainer");
    Advance(300);
    EXPECT_TRUE(IsChecked(L"Btn_MiniMode"));
    Click(L"Btn_MiniMode");
    EXPECT_EQ(PlayerRect(), place);
    EXPECT_FALSE(IsChecked(L"Btn_MiniMode"));

    // Comes last, because a minimized player has no buttons left to click.
    Click(L"Btn_Min");
    EXPECT_TRUE(IsIconic(PlayerWindow()));
}

TEST_F(TopBarTest, ClosesAPlayerThatHasNotPlayed) {
    // Shown without any Play before, so closing must not depend on a video.
    m_client.model->Show(TRUE);
    Click(L"Btn_Close");
    Advance(100);
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
}

TEST_F(TopBarTest, TheButtonsOfTheVideoShowItsState) {
    Play(L"zelvan://sso/vid=a0012");
    Click(L"Btn_Favorite");
    // The click must not leave the button checked when nothing was kept. After the login the same
    // click works, and a second one takes it back.
    EXPECT_FALSE(IsChecked(L"Btn_Favorite")) << "nobody is logged in";
    Standin::LogIn({.vuid = L"u1"});
    Advance(1000);
    Click(L"Btn_Favorite");
    EXPECT_TRUE(IsChecked(L"Btn_Favorite"));
    Advance(1000);
    Click(L"Btn_Favorite");
    EXPECT_FALSE(IsChecked(L"Btn_Favorite"));
}

// The same width gives the same place, however the window came to it, and the title never meets a button.
TEST_F(TopBarTest, TheTitleKeepsItsPlaceBetweenItsNeighbours) {
    // 200 wide characters overfill the title at any width used here, which is the hardest case for
    // its neighbours.
    Standin::AddVideo({.vid = L"long", .title = std::wstring(200, L'长')});
    for (const wchar_t* text : {L"zelvan://sso/vid=a0012", L"zelvan://sso/vid=long"}) {
        Play(text);
        // Made anew for each text, since a short and a long title have different places at the
        // same width.
        std::map<LONG, RECT> places;
        // The order reaches each width from different sides: 1000 once from 720 and once from
        // 1360, 720 from 1360 and from 1000. The last step repeats 1360, where nothing may shift.
        for (const LONG width : {1360, 720, 1000, 1360, 1000, 720, 1360, 1360}) {
            SCOPED_TRACE(width);
            Resize(width);
            const RECT title = RectOf(L"ctrl_program_name");
            // The first visit to a width stores the rectangle and compares it with itself; later
            // visits get the stored one back and are the real check.
            EXPECT_EQ(places.try_emplace(width, title).first->second, title);
            EXPECT_GE(title.left, RectOf(L"Btn_Awaken").right);
            EXPECT_GT(Width(title), 20);
            for (const wchar_t* button : {L"Btn_Chasing", L"Btn_Favorite", L"Btn_Share", L"Btn_MiniMode", L"Btn_Close"}) {
                // Not all of these buttons exist for both videos, and one that is missing cannot
                // be in the way.
                if (!Find(button)) continue;
                EXPECT_LE(title.right, RectOf(button).left) << button;
            }
        }
    }
}

TEST_F(TopBarTest, WithoutAPanelTheButtonsGoBeforeTheTitleLeavesTheMiddle) {
    Standin::AddVideo({.vid = L"long", .title = std::wstring(200, L'长')});
    Play(L"zelvan://sso/vid=long");
    NotifyHub(L"ShowRightPanel", L"0");
    const struct {
        LONG width, widestTitle;
        bool hasPhoneButton;
    } cases[] = {{720, 88, false}, {1200, 384, true}, {1900, 820, true}};
    // The title may take more room as the window grows, and the phone button gives way before the
    // title is pushed off centre.
    for (const auto& [width, widestTitle, hasPhoneButton] : cases) {
        SCOPED_TRACE(width);
        Resize(width);
        EXPECT_NEAR(CenterOf(L"ctrl_program_name").x, CenterOf(L"CtrlWndTopToolbar").x - 1, 1);
        // A middle of widestTitle - 8 with a tolerance of 8 allows widths from 16 below the widest
        // up to the widest itself, so 72 to 88 in the first case.
        EXPECT_NEAR(Width(RectOf(L"ctrl_program_name")), widestTitle - 8, 8) << "less at most a letter";
        EXPECT_EQ(IsShown(L"Btn_PhoneWatch"), hasPhoneButton);
        EXPECT_TRUE(IsShown(L"Btn_Download"));
    }
}

TEST_F(TopBarTest, ButtonsCloseUpAndGiveWayWhenTheWindowGetsNarrow) {
    Play(kVideo);
    NotifyHub(L"ShowRightPanel", L"0");
    // 832 is the last width with the roomy layout. One pixel less closes the gap of 4 between the
    // buttons and shrinks the margin at the edge from 12 to 2.
    for (const auto& [width, beforeMax, toEdge] : {std::tuple{832, 4, 12}, {831, 0, 2}}) {
        Resize(width);
        EXPECT_EQ(RectOf(L"Btn_Max").left - RectOf(L"Btn_Min").right, beforeMax);
        EXPECT_EQ(RectOf(L"CtrlWndTopToolbar").right - RectOf(L"Btn_Close").right, toEdge);
    }
    // Makes the refresh button visible by command. At 420 it gives way for lack of room, and at
    // 1000 it returns without a new report, so the bar must remember the command's state apart
    // from the space.
    Report(MediaEvent::CommandVisible, CommandId::Refresh, 1);
    Click(L"Btn_MiniMode");
    MoveOverVideo();
    Resize(420);
    EXPECT_FALSE(IsShown(L"btnRefresh"));
    for (const wchar_t* name : {L"Btn_Min", L"Btn_Max", L"Btn_Close"}) EXPECT_TRUE(IsShown(name));
    Resize(1000);
    EXPECT_TRUE(IsShown(L"btnRefresh"));
}

TEST_F(TopBarTest, IsCompactInMiniMode) {
    const wchar_t* const extras[] = {L"Btn_GiveCoupon", L"Btn_Share", L"Btn_PhoneWatch", L"Btn_More", L"frm_live_rotation_logo"};
    Play(kVideo);
    NotifyHub(L"ShowPlayerTitleLiveRotationLogo", L"1");
    // Measured before the switch, as the normal sizes that mini mode must undercut and that must
    // return afterwards.
    const RECT title = RectOf(L"ctrl_program_name"), favorite = RectOf(L"Btn_Favorite");
    Click(L"Btn_MiniMode");
    Resize(1000);
    MoveOverVideo();
    // Arrives while the bar is compact, so the button stays hidden for now. It has to be
    // remembered, because the button is expected once mini mode is left.
    Report(MediaEvent::CommandVisible, CommandId::Coupon, 1);
    for (const wchar_t* name : extras) EXPECT_FALSE(IsShown(name)) << ToUtf8(name);
    EXPECT_LT(Width(RectOf(L"ctrl_program_name")), Width(title));
    EXPECT_LT(Width(RectOf(L"Btn_Favorite")), Width(favorite));
    EXPECT_NEAR(CenterOf(L"ctrl_program_name").x, CenterOf(L"CtrlWndTopToolbar").x - 61, 1);

    const HWND window = ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar);
    const POINT home = CenterOf(L"Btn_Awaken");
    // A press on the bare bar moves the window; one on a button or the title goes to that element.
    // The title can still be dragged, but it does not count as bare bar.
    EXPECT_TRUE(Standin::DoesPressMoveWindow(window, {home.x + 100, home.y}));
    EXPECT_FALSE(Standin::DoesPressMoveWindow(window, home));
    EXPECT_FALSE(Standin::DoesPressMoveWindow(window, CenterOf(L"ctrl_program_name")));

    Click(L"Btn_MiniMode");
    for (const wchar_t* name : extras) EXPECT_TRUE(IsShown(name)) << ToUtf8(name);
    EXPECT_EQ(Width(RectOf(L"ctrl_program_name")), Width(title));
    EXPECT_EQ(Width(RectOf(L"Btn_Favorite")), Width(favorite));
}

TEST_F(TopBarTest, ASlowDragMovesTheWindowWithThePointer) {
    // At a scale of 1.5 one pixel of the mouse is no whole unit of the layout, so rounding each
    // step by itself would add up to a visible lag.
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5}});
    Play(L"zelvan://sso/vid=a0012");
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, 1200, 700, SWP_NOZORDER);
    const RECT before = PlayerRect(), button = RectOf(L"Btn_Awaken");
    POINT point{button.right + 30, (button.top + button.bottom) / 2};
    Standin::SendMouse(WM_MOUSEMOVE, point);
    Standin::SendMouse(WM_LBUTTONDOWN, point);
    // 31 steps go right by one pixel each and the 15 odd ones also go down by one, hence the
    // offsets of 31 and 15. Events are sent singly, since one large jump would hide the rounding.
    for (int step = 0; step < 31; ++step) {
        ++point.x;
        if (step % 2) ++point.y;
        Standin::SendMouse(WM_MOUSEMOVE, point);
    }
    Standin::SendMouse(WM_LBUTTONUP, point);
    EXPECT_EQ(PlayerRect().left, before.left + 31);
    EXPECT_EQ(PlayerRect().top, before.top + 15);
    EXPECT_EQ(Width(PlayerRect()), Width(before));
}

TEST_F(TopBarTest, TheMiniPlayerIsNotDraggedBehindTheTaskbar) {
    Play(L"zelvan://sso/vid=a0012");
    Click(L"Btn_MiniMode");
    SetWindowPos(PlayerWindow(), nullptr, 300, 400, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    MoveOverVideo();
    const POINT grip{RectOf(L"Btn_Awaken").right + 10, CenterOf(L"Btn_Awaken").y};
    // The first drag takes the top from 400 to 990, all of its 590 pixels. The second goes on from
    // where the pointer is, and there the window stops after another 10.
    Drag(grip, POINT{grip.x, grip.y + 590});
    EXPECT_EQ(PlayerRect().top, 990);
    Drag(POINT{grip.x, grip.y + 590}, POINT{grip.x + 50, 1070});
    EXPECT_EQ(PlayerRect().top, 1000) << "its title stays above the taskbar";
}

TEST_F(TopBarTest, ComesWithTheMouseInFullScreen) {
    Play(L"zelvan://sso/vid=a0012");
    Click(L"btnFullScreen");
    Advance(10'000);
    EXPECT_FALSE(Find(L"Btn_Close"));
    Hover(POINT{600, 400});
    // A second point, because the bar comes with a movement and not merely with a pointer that
    // lies over the video.
    Hover(POINT{640, 400});
    Advance(100);
    EXPECT_EQ(RectOf(L"CtrlWndTopToolbar").top, 0);
    EXPECT_TRUE(Find(L"Btn_Close"));
    EXPECT_GT(Width(RectOf(L"system_time")), 0) << "the clock, which the desktop no longer shows";
    EXPECT_TRUE(IsShown(L"Btn_MiniMode"));
    // These three have no place in full screen, whereas the button for mini mode stays.
    for (const wchar_t* name : {L"Btn_Max", L"Btn_Topmost", L"Btn_Awaken"}) EXPECT_FALSE(IsShown(name)) << ToUtf8(name);
    Advance(10'000);
    EXPECT_FALSE(Find(L"Btn_Close"));
}

TEST_F(TopBarTest, WhatCannotBeKeptOrDownloadedHasNoButton) {
    const auto enableAll = [this] {
        for (const CommandId command : {CommandId::Favourite, CommandId::Chasing, CommandId::Download})
            Report(MediaEvent::CommandEnabled, command, 1);
    };
    Play(kVideo);
    // Unlike the buttons below, refresh does not follow this report and stays enabled.
    Report(MediaEvent::CommandEnabled, CommandId::Refresh, 0);
    EXPECT_TRUE(IsEnabled(L"btnRefresh"));
    for (const bool hiddenVideo : {true, false}) {
        // This answer outweighs the commands: all are reported as enabled right after it, and
        // still the buttons stay off. The second round shows that they come back.
        Standin::SetAnswer(L"MustDisableButtons", hiddenVideo);
        enableAll();
        for (const wchar_t* name : {L"Btn_Favorite", L"Btn_Chasing", L"Btn_Share", L"Btn_Download"})
            EXPECT_EQ(IsEnabled(name), !hiddenVideo) << ToUtf8(name);
    }
    // With this tag the download alone is checked, and it stays off although its command has just
    // been enabled.
    business::SetCommonInfo(L"stag", L"liveEndVideo");
    enableAll();
    EXPECT_FALSE(IsEnabled(L"Btn_Download"));

    for (const auto& [text, downloads] : {std::pair{kVideo, true}, {L"zelvan://sso/pid=live1", false}}) {
        Play(text);
        // Reports the opposite of what is expected, so the button must go by what is playing and
        // not by the command's visibility.
        Report(MediaEvent::CommandVisible, CommandId::Download, !downloads);
        FireCtrlEvent(MediaEvent::Status, {LONG{PLAYSTATE_PLAYING}});
        EXPECT_EQ(IsShown(L"Btn_Download"), downloads);
    }
}

TEST_F(TopBarTest, ReportsItsButtonsAndTheirClicks) {
    // Must exist before the player is created again, or the reports of the first buttons shown
    // would be missed.
    ElementReports elements(L"top");
    Recreate();
    Standin::LogIn({.vuid = L"u1"});
    Play(kVideo);
    EXPECT_THAT(elements.texts, IsSupersetOf({L"shown open_main", L"shown share", L"shown download", L"shown change_mode 1",
                                              L"shown top", L"shown collect 0"}));
    const struct {
        const wchar_t *button, *click;
        int action;
        // A row without an element expects no particular element report; the mode is the one in
        // which the click was made.
        const wchar_t *element = nullptr, *mode = L"player_normalmode";
    } cases[] = {
        {L"Btn_Favorite", L"收藏", 322, L"shown collect 1"},
        {L"Btn_Favorite", L"取消收藏", 322, L"shown collect 0"},
        {L"Btn_Download", L"下载", 324},
        {L"Btn_Topmost", L"置顶", 133},
        {L"Btn_Topmost", L"取消置顶", 135},
        {L"Btn_MiniMode", L"精简模式", 384, L"shown change_mode /2"},
        {L"Btn_MiniMode", L"普通模式", 385, L"shown change_mode /1", L"player_minimode"},
        {L"Btn_Awaken", L"片库按钮", 383},
        {L"ctrl_program_name", L"最大化", 392},
        {L"Btn_Close", L"关闭", 391},
    };
    // The rows build on each other: a second click on the same button undoes the first and has its
    // own text and number. Leaving mini mode is still reported under player_minimode, since the
    // click happened there. Closing comes last.
    for (const auto& [button, click, action, element, mode] : cases) {
        SCOPED_TRACE(ToUtf8(click));
        Advance(1000);
        // In mini mode the bar may have gone during the second before, so it is called back for
        // the next click.
        MoveOverVideo();
        elements.texts.clear();
        // Action 392 is the one row that takes a double click, on the title.
        action == 392 ? DoubleClick(button) : Click(button);
        EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                    Contains(FormatText(L"player|{}|top_ctrl|{}|click|{}", mode, click, mode)));
        EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(FormatText(L"2|cmd=190&actionid={}", action)));
        if (element) {
            EXPECT_THAT(elements.texts, Contains(element));
        }
    }
    EXPECT_THAT(TakeRecords(L"SetWindowHint"), ElementsAre(L"2"));

    Advance(100);
    Play(kVideo);
    Click(L"Btn_Topmost");
    // The message from the hub must switch the face off and is reported with the same number 135
    // as a click that does so.
    NotifyHub(L"SetOrvionTopMostFace", L"0");
    EXPECT_FALSE(IsChecked(L"Btn_Topmost"));
    EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(L"2|cmd=190&actionid=135"));
}

TEST_F(TopBarTest, WithoutAMediaControlOnlySomeButtonsAnswer) {
    // The player has to be created again after this, so that it comes up without the control.
    Standin::UnregisterModule(L"Viduvade.dll");
    Recreate();
    Standin::PumpMessages();
    EXPECT_FALSE(IsShown(L"Btn_GiveCoupon"));
    for (const wchar_t* name : {L"Btn_Share", L"Btn_More"}) EXPECT_TRUE(IsShown(name));
    TakeRecords(L"ReportItem");
    for (const wchar_t* name : {L"Btn_Min", L"Btn_Favorite", L"Btn_Close", L"Btn_Topmost", L"Btn_Download"}) Click(name);
    // Five buttons are clicked, and just Btn_Topmost and Btn_Download report, in the order of the
    // clicks. The favourite must not look checked when nothing could keep it.
    EXPECT_THAT(TakeRecords(L"ReportItem"), ElementsAre(L"2|cmd=190&actionid=133", L"2|cmd=190&actionid=324"));
    EXPECT_TRUE(IsChecked(L"Btn_Topmost"));
    EXPECT_FALSE(IsChecked(L"Btn_Favorite"));
}

TEST_IN_BOTH_PLAYERS(TopBarTest, AltF4ClosesThePlayerAndItsTitleGoes) {
    Play(kVideo);
    Click(L"ctrl_program_name");
    Standin::SendKey(WM_SYSKEYDOWN, VK_F4);
    Advance(100);
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
    m_client.model->Show(TRUE);
    EXPECT_TRUE(IsShown(L"Btn_Close"));
    // Either will do, a title that is hidden or one that is empty; the old video's name must not
    // come back with the window.
    EXPECT_TRUE(!IsShown(L"ctrl_program_name") || TextOf(L"ctrl_program_name").empty());
}

TEST_F(TopBarTest, ALivesLogosStandBesideItsTitle) {
    int requests = 0;
    Standin::Serve("https://logo.example/", [&](const LQ::Request&) {
        // The first request fails, so the first play has no logo. The second play must ask again
        // instead of remembering the failure.
        return ++requests == 1 ? Standin::ServerAnswer{.status = 503} : Standin::ServerAnswer{SolidPicture(0xFF00FF00)};
    });
    Standin::SetLiveDetail(L"live1", {.cornerPicture = L"https://logo.example/", .cornerRatio = 2});
    Play(L"zelvan://sso/pid=live1");
    EXPECT_FALSE(IsShown(L"live_tail_logo"));
    Play(L"zelvan://sso/pid=live1");
    NotifyHub(L"ShowPlayerTitleLiveRotationLogo", L"1");
    ASSERT_TRUE(IsShown(L"live_tail_logo"));
    EXPECT_EQ(PixelAt(CenterOf(L"live_tail_logo")), 0xFF00FF00);
    EXPECT_EQ(Width(RectOf(L"live_tail_logo")), 40);
    // The logos stand on both sides of the title, one ending 6 pixels before it and the other
    // beginning 17 after it.
    EXPECT_EQ(RectOf(L"frm_live_rotation_logo").right + 6, RectOf(L"ctrl_program_name").left);
    EXPECT_EQ(RectOf(L"live_tail_logo").left, RectOf(L"ctrl_program_name").right + 17);

    // This message concerns the logo before the title alone; the one behind it belongs to the live
    // and goes when another video plays.
    NotifyHub(L"ShowPlayerTitleLiveRotationLogo", L"0");
    EXPECT_FALSE(IsShown(L"live_rotation_logo"));
    EXPECT_TRUE(IsShown(L"live_tail_logo"));
    Play(kVideo);
    EXPECT_FALSE(IsShown(L"live_tail_logo"));
}

}  // namespace
