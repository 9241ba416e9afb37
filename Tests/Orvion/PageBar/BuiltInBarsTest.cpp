// The high-quality player as a person uses it through the built-in pages of its bars.
#include "Client/LQDataPlugin/HotUpdate.h"
#include "Client/Replies.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

constexpr const wchar_t* kSlider = L"NewPlayerProgressSliderBar";

class BuiltInBarsTest : public BarTest {
protected:
    BuiltInBarsTest() {
        // With 1000 seconds one percent of the slider is 10 seconds, which the expected times rely
        // on. The title of 80 characters is too long for the bar, so the fitting tests always have
        // to shorten it.
        Standin::AddVideo({.vid = L"a0012", .cid = L"hills", .title = std::wstring(80, L'山'), .duration = 1000});
    }

    // The track is measured at the call, so a point taken before a resize or a change of mode no
    // longer matches its percentage afterwards.
    POINT OnSlider(int percent) { return {RectOf(L"Track").left + Width(RectOf(L"Track")) * percent / 100, CenterOf(kSlider).y}; }
};

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ADragSeeksAtItsEndAndKeepsTheBars) {
    Play(kVideo);
    Click(L"Btn_Play");
    Hover(OnSlider(25));
    // A quarter of 1000 seconds is 250, or 00:04:10. The last digits are left out because the
    // pointer's pixel may stand for a neighbouring second.
    EXPECT_EQ(TextOf(L"static_seek_time").substr(0, 6), L"00:04:");
    Standin::SendMouse(WM_LBUTTONDOWN, OnSlider(25));
    // The pointer leaves the bar for the video but keeps its horizontal way, and the drag has to
    // go on from there.
    const POINT above{OnSlider(40).x, kVideoPoint.y};
    Hover(above);
    // Neither the end of a timed showing nor a plain request to hide may take the bar away while
    // the button is held.
    m_media->RequestBars(BARS_SHOW_FOR_A_WHILE);
    Advance(20'000);
    m_media->RequestBars(BARS_HIDE);
    Advance(2000);
    EXPECT_TRUE(IsShown(kSlider));
    EXPECT_NEAR(CenterOf(L"Thumb").x, above.x, 1);
    // The thumb follows the pointer, yet playback was paused at the start and must stay there
    // until the release below seeks to 40 percent, second 400.
    EXPECT_LT(Second(), 1);

    Standin::SendMouse(WM_LBUTTONUP, above);
    EXPECT_NEAR(Second(), 400, 1);
    Advance(4000);
    EXPECT_TRUE(IsShown(kSlider));
    Advance(6000);
    EXPECT_TRUE(IsAbsent(kSlider) && IsAbsent(L"ZelvanCtrlWndProgressTips"));

    // A live stream has no position to seek to, so hovering brings neither thumb nor preview, and
    // the time gives way to a text.
    Play(L"zelvan://sso/pid=live");
    Hover(OnSlider(25));
    EXPECT_TRUE(IsAbsent(L"Thumb") && IsAbsent(L"ZelvanCtrlWndProgressTips"));
    EXPECT_EQ(TextOf(L"static_time"), L"直播中");
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ThePreviewGoesWithADragThatBeganAsTheBarCame) {
    Play(kVideo);
    MoveOverVideo();
    // Both points are measured while the bar still shows, since it has to be gone when the drag
    // begins.
    const POINT begin = OnSlider(25), end = OnSlider(40);
    Advance(10'000);
    ASSERT_TRUE(IsAbsent(kSlider));
    Hover(begin);
    // No time passes between the hover that brings the bar and this press, so the drag starts
    // while the bar is only just appearing. The release happens over the video and must still
    // remove the preview.
    Standin::SendMouse(WM_LBUTTONDOWN, begin);
    Hover(end);
    EXPECT_TRUE(IsShown(L"ZelvanCtrlWndProgressTips"));
    Standin::SendMouse(WM_LBUTTONUP, {end.x, kVideoPoint.y});
    EXPECT_TRUE(IsAbsent(L"ZelvanCtrlWndProgressTips"));
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, AChangeOfModeEndsADragOfTheSlider) {
    Play(kVideo);
    Hover(OnSlider(25));
    Standin::SendMouse(WM_LBUTTONDOWN, OnSlider(40));
    // The switch to full screen finishes the drag where the button went down, at 40 percent or
    // second 400.
    Press(VK_RETURN);
    EXPECT_EQ(PlayerRect(), MonitorRect());
    EXPECT_NEAR(Second(), 400, 1);
    Hover(OnSlider(60));
    // This release belongs to a drag that has already ended. Had it still counted, playback would
    // be near 610 after the ten seconds, not 410.
    Standin::SendMouse(WM_LBUTTONUP, OnSlider(60));
    Advance(10'000);
    EXPECT_NEAR(Second(), 410, 1);
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ASlowDragAtTheTitleLosesNoPixel) {
    // At a scale of 1.5 a step of one pixel is two thirds of a unit. Rounding each step on its own
    // would add up to an error over the 20 steps, so the window must end exactly 20 further.
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1020}, .scale = 1.5f}});
    Recreate();
    Play(kVideo);
    const RECT before = PlayerRect();
    POINT pointer = CenterOf(L"ctrl_program_name");
    Hover(pointer);
    Standin::SendMouse(WM_LBUTTONDOWN, pointer);
    for (int step = 0; step < 20; ++step) Hover(pointer = {pointer.x + 1, pointer.y + 1});
    Standin::SendMouse(WM_LBUTTONUP, pointer);
    // A move after the release must leave the window where it is.
    Hover(POINT{pointer.x + 30, pointer.y});
    EXPECT_EQ(PlayerRect(), (RECT{before.left + 20, before.top + 20, before.right + 20, before.bottom + 20}));

    // The pause keeps the press of the drag from being taken for part of the double click.
    Advance(1000);
    DoubleClick(L"ctrl_program_name");
    EXPECT_TRUE(IsChecked(L"Btn_Max"));
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, FitEverySizeClass) {
    // Second 300 of 1000 puts the thumb at 30 percent, and it has to stay there through the widths
    // below.
    Play(L"zelvan://sso/vid=a0012&start=300");
    EXPECT_NEAR(CenterOf(L"Thumb").x, OnSlider(30).x, 2);
    FindPlayerWindow()->ToggleRightPanel(false);
    // The last two widths lie on either side of a limit: at 590 the format and settings buttons
    // still show, at 480 they are gone. The neighbour that a long row might run into therefore
    // changes with the width.
    for (const LONG width : {1110, 849, 590, 480}) {
        Resize(width);
        MoveOverVideo();
        EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(width < 590 ? L"btnVolume" : L"Btn_Video_Format").left) << width;
        EXPECT_LE(RectOf(L"ctrl_program_name").right, RectOf(width < 590 ? L"Btn_MiniMode" : L"Btn_Download").left) << width;
        EXPECT_LE(RectOf(L"btnFullScreen").right, PlayerRect().right) << width;
        EXPECT_NEAR(CenterOf(L"Thumb").x, OnSlider(30).x, 2) << width;
        EXPECT_EQ(IsShown(L"Btn_PlayConfig"), width >= 590) << width;
        EXPECT_TRUE(IsShown(L"ctrl_program_name")) << width;
    }

    Standin::SetMonitors({{.area = {0, 0, 640, 600}, .work = {0, 0, 640, 600}}});
    Recreate();
    Play(kVideo);
    FindPlayerWindow()->ToggleRightPanel(/*byUser=*/false);
    MoveOverVideo();
    EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(L"btnVolume").left);
    EXPECT_GE(RectOf(L"Btn_MiniMode").left, PlayerRect().left);
    EXPECT_FALSE(IsShown(L"Btn_Awaken"));

    // At this size there is room for the button that the smaller screen lacked, but what remains
    // for the title would hold no readable part of it, so the title is dropped.
    Standin::SetMonitors({{.area = {0, 0, 800, 600}, .work = {0, 0, 800, 600}}});
    Recreate();
    Play(kVideo);
    FindPlayerWindow()->ToggleRightPanel(/*byUser=*/false);
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"Btn_Awaken"));
    EXPECT_FALSE(IsShown(L"ctrl_program_name")) << "it would be an ellipsis";
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ThePointerReachesEachPopupFromItsButtonAndTheBarWaits) {
    BuildExampleWorld();
    Play(kFirstEpisode);
    for (const auto& [button, command] : {std::pair{L"Btn_Share", CommandId::Share},
                                          {L"Btn_More", CommandId::More},
                                          {L"btnVolume", CommandId::Mute},
                                          {L"Btn_PlayConfig", CommandId::Settings},
                                          {L"Btn_Video_Format", CommandId::Definition},
                                          {L"btnVideoBrief", CommandId::Episodes}}) {
        SCOPED_TRACE(ToUtf8(button));
        const IBarPopups& popups = *FindPlayerWindow()->Find<IBarPopups>();
        MoveOverVideo();
        POINT pointer = CenterOf(button);
        Hover(pointer);
        Advance(600);
        // Moves 80 pixels towards the middle of the video in slow steps, down from a button of the
        // top bar and up from one of the bottom bar. A popup that closed while the pointer crosses
        // from button to popup would fail here.
        for (int step = 0; step < 8; ++step) {
            pointer.y += pointer.y < kVideoPoint.y ? 10 : -10;
            Hover(pointer);
            Advance(250);
        }
        // This is longer than an untouched bar stays, so the open popup must be what holds it.
        Advance(12'000);
        EXPECT_TRUE(popups.IsOpen(command) && IsShown(button));
        Hover(POINT{0, 0});
        Advance(300);
        EXPECT_FALSE(popups.IsOpen(command));
        Advance(10'000);
        EXPECT_FALSE(IsShown(button));
    }
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, APopupEndsWhenTheBarsChangeTheirButtons) {
    Play(kVideo);
    const IBarPopups& popups = *FindPlayerWindow()->Find<IBarPopups>();
    // The second video is of the same kind and keeps the button, so its popup stays. The live
    // stream changes the buttons, and a popup without its button has to close.
    for (const auto& [video, stays] : {std::pair{L"zelvan://sso/vid=a0013", true}, {L"zelvan://sso/pid=live", false}}) {
        MoveOverVideo();
        Hover(L"Btn_Video_Format");
        Advance(300);
        ASSERT_TRUE(popups.IsOpen(CommandId::Definition));
        Play(video);
        EXPECT_EQ(popups.IsOpen(CommandId::Definition), stays);
    }
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, TheWindowButtonsShowOnce) {
    BuildExampleWorld();
    // The close button belongs to the right panel or to the bar, so both halves are needed: one
    // checks that it is there, the other that it is not there twice.
    const auto isOnBarAlone = [this] { return IsShown(L"Btn_Close") && IsAbsent(L"RightPanelBrowserFrameControlbarClose"); };
    Play(kLive);
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"RightPanelBrowserFrameControlbarClose") && IsShown(L"Btn_Topmost"));
    EXPECT_FALSE(IsShown(L"Btn_Close") || IsShown(L"Btn_Max") || IsShown(L"Btn_Min"));
    FindPlayerWindow()->ToggleRightPanel(false);
    EXPECT_TRUE(isOnBarAlone());
    FindPlayerWindow()->ShowRightPanel();
    Play(kFirstEpisode);
    EXPECT_TRUE(isOnBarAlone());
    NotifyHub(L"RefreshRightPanelCommentTabTopId");
    Advance(10);
    EXPECT_TRUE(isOnBarAlone()) << "beside an emptied script page";

    for (const wchar_t* launchText : {kLive, kFirstEpisode}) {
        Recreate();
        // Playing a local file first makes the later launch happen in a running player with no
        // network. After the second Recreate the same launch is the very first, which takes
        // another path to the same result.
        Play(L"zelvan://sso/localvideo=" + base::GetModuleFolder() + L"Orvion.dll");  // any file will do
        Standin::SetOnline(false);
        Play(launchText);
        MoveOverVideo();
        EXPECT_TRUE(isOnBarAlone()) << "beside a panel that stays empty without a network";
        Recreate();
        Play(launchText);
        MoveOverVideo();
        EXPECT_TRUE(isOnBarAlone()) << "from the start";
        // The next round starts with a launch of its own and needs the network again.
        Standin::SetOnline(true);
    }

    // With this answer the panel holds a web page, which brings the window buttons along. They
    // must stay in the panel even when the page cannot be loaded and a failure text stands in its
    // place.
    Standin::SetAnswer(L"pc_RightPanel_UsePX", false);
    for (const bool fails : {false, true}) {
        SCOPED_TRACE(fails);
        if (fails) Standin::SetAnswer(L"ServerUrl/URL_PLAYER_DETAIL_PAGE_VOD", L"https://pages.invalid/?cid=%s&vid=%s");
        Recreate();
        Play(kFirstEpisode);
        MoveOverVideo();
        EXPECT_EQ(IsShown(L"WebkitFailureText"), fails);
        EXPECT_TRUE(IsShown(L"RightPanelBrowserFrameControlbarClose") && IsShown(L"Btn_Topmost"));
        EXPECT_FALSE(IsShown(L"Btn_Close")) << "a video's web page has them too";
    }
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ThePopupOffersTheEpisodesWhileTheUnfoldedPanelHasNoRoom) {
    BuildExampleWorld();
    Play(kFirstEpisode);
    const auto popsUp = [this] {
        Advance(1000);
        MoveOverVideo();
        Hover(L"btnVideoBrief");
        Advance(600);
        return FindPlayerWindow()->Find<IBarPopups>()->IsOpen(CommandId::Episodes);
    };
    // Unfolds the episodes panel. While it has room in the window the popup would repeat it, so
    // the popup comes only in the maximized and full screen states, which the second click on the
    // same button leaves again.
    Click(L"btnVideoBrief");
    for (const wchar_t* button : {L"Btn_Max", L"btnFullScreen"}) {
        SCOPED_TRACE(ToUtf8(button));
        EXPECT_FALSE(popsUp());
        Click(button);
        EXPECT_TRUE(popsUp());
        Click(button);
    }
    EXPECT_FALSE(popsUp());
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, TheEpisodesFoldWhenTheirPlayerIsMadeTooLow) {
    BuildExampleWorld();
    Play(kFirstEpisode);
    NotifyHub(L"ShowRightPanel", L"0");
    Click(L"btnVideoBrief");
    Advance(1000);
    // Two pixels inside the lower edge the pointer catches the window's border. Pulled up to a
    // height of about 300, the player has no room left for the episodes, and the video must fill
    // the whole window.
    const POINT border{PlayerRect().left + 100, PlayerRect().bottom - 2};
    Drag(border, POINT{border.x, PlayerRect().top + 300});
    Advance(100);
    EXPECT_EQ(FindPlayerWindow()->GetView().video, PlayerRect());
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, WithoutPopupAndRoomTheEpisodesButtonOpensTheRightPanel) {
    BuildExampleWorld();
    Play(kFirstEpisode);
    Click(L"btnFullScreen");
    // Full screen leaves the panel no place beside the video. With the popup disabled the click
    // has to lay the panel over it, which a width above zero shows.
    for (const bool hasNoPopup : {false, true}) {
        Standin::SetAnswer(L"pc_select_episodes_brief_become_open_right_panel_wnd", hasNoPopup);
        MoveOverVideo();
        Advance(1000);
        Click(L"btnVideoBrief");
        EXPECT_EQ(FindPlayerWindow()->GetView().panelPopupWidth > 0, hasNoPopup);
    }
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, ThatComeAfterTheCloseTellNothingOfTheFormerVideo) {
    for (const bool fails : {false, true}) {
        std::vector<Standin::Tell> late;
        // Answers either fail at once or are kept back in the list, to be delivered after the
        // player was closed.
        Standin::SetCourier([&](const std::string&, const Standin::Tell& tell) { fails ? tell(false) : late.push_back(tell); });
        Recreate();
        Play(kFirstEpisode);
        FindPlayerWindow()->CloseByUser();
        // The courier refers to the list and the flag of this round, so it must go before they do.
        // It must also go before the loop below, because an answer that causes a new request would
        // otherwise add to the list being walked.
        Standin::SetCourier({});
        for (const Standin::Tell& tell : late) tell(true);
        // Shown again without a video, the bar must have an empty title, however late the answers
        // came.
        m_client.model->Show(TRUE);
        Advance(500);
        EXPECT_TRUE(IsShown(L"Btn_Close"));
        EXPECT_EQ(TextOf(L"ctrl_program_name"), L"");
    }
}

TEST_IN_HIGH_QUALITY(BuiltInBarsTest, WorkOnAfterAnUpdateOfTheirPackage) {
    Standin::SetAnswer(L"EnablePlayerHotReload", true);
    Play(kVideo);
    // Holding the old page keeps its address in use, so a different pointer later really means a
    // different page.
    const CComPtr<IYWFrame> oldPage = Find(L"BottomBarPage");
    Standin::UpdatePackage(L"mini-player-controlbar", 2);
    // The new package is taken up when the player is closed and a video played again, which
    // replaces the page.
    Click(L"Btn_Close");
    Advance(100);
    Play(kVideo);
    EXPECT_NE(Find(L"BottomBarPage"), oldPage);
    EXPECT_TRUE(IsShown(L"Btn_PlayConfig") && IsShown(L"Btn_Share"));
    Click(OnSlider(50));
    EXPECT_NEAR(Second(), 500, 1);
}

}  // namespace
