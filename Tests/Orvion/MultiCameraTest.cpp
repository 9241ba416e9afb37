// The strip with the cameras of a live.
#include "Client/LQ/Servers.h"
#include "Client/Larder/LiveCameras.h"
#include "Client/Replies.h"
#include "Src/Include/Player/PlayerCameras.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"
#include "Windows/Messages.h"

using Standin::SetAnswer;
using testing::HasSubstr;
using testing::SizeIs;

namespace {

using Texts = std::vector<std::wstring>;
// The test of the reopened live expects kLiveText with "&active=0" added.
constexpr const wchar_t *kStrip = L"MultiCameraWnd", *kTip = L"MultiCameraTips", *kLiveText = L"zelvan://sso/pid=live";

class MultiCameraTest : public BarTest {
protected:
    MultiCameraTest() {
        // Stands for a user who has already seen the strip grow, so that it opens in its final
        // size. The test of the new user sets 0.
        SetAnswer(L"NEWUSER/MultiCamera", 1);
        // Every picture is plain green and takes 500 ms, which is why tests wait that long before
        // they look at a tile's pixels.
        Standin::Serve("https://cameras.example/", [](const LQ::Request&) {
            return Standin::ServerAnswer{.body = SolidPicture(0xFF00FF00), .delayMs = 500};
        });
    }

    // The cameras are called c0, c1, ...
    void SetCameras(int count) {
        m_info.cameras.clear();
        for (int i = 0; i < count; ++i) {
            const CString id = FormatText(L"c%d", i);
            // From the number come all the names: camera 2 is c2, with sid "sc2" and a picture
            // address that ends in c2. The chid equals the name, and that is how PlayLive picks a
            // camera.
            m_info.cameras[i] = {.name = id, .pictureUrl = L"https://cameras.example/" + id, .sid = L"s" + id, .chid = id};
        }
        // "key" is also the liveDataKey in PlayLive; that is how the live finds this list.
        Standin::SetLiveCameras(L"key", m_info);
    }
    // The chid decides which camera plays at first. A name that is not in the list gives a live
    // whose camera is gone.
    void PlayLive(const wchar_t* camera = L"c0") {
        Standin::AddVideo({.pid = L"live", .chid = camera, .info = {.liveDataKey = L"key"}});
        Play(kLiveText);
    }
    // Keeps the part of the window that is not video and changes only the rest: a window 40 wider
    // than its video becomes 840 wide for a video of 800.
    void SizeVideo(LONG width) { Resize(Width(PlayerRect()) - Width(Video()) + width); }
    RECT Video() { return FindPlayerWindow()->GetView().video; }
    // The tiles have parts of the same names, so the search starts at the tile and not at the
    // window.
    bool Shows(const wchar_t* tile, const wchar_t* part) { return CQJYWElement<IYWFrame>(Find(tile), part).IsShown(); }

    // The title of the camera that plays ends in a star.
    Texts Titles() {
        Texts titles;
        // Walks frm_1, frm_2 and so on until a name is absent. The next number comes from the
        // titles gathered so far, so the tiles must be numbered without a gap.
        for (CString tile = L"frm_1"; !IsAbsent(tile); tile = FormatText(L"frm_%d", titles.size() + 1)) {
            const bool plays = !CQJYWImageStatic(Find(tile), L"highLightPic").IsHidden();
            titles.push_back(CQJYWStatic(Find(tile), L"titile").GetText().Str() + (plays ? L"*" : L""));
        }
        return titles;
    }

    LiveCameraInfo m_info{.refreshInterval = 5};
};

TEST_F(MultiCameraTest, OpensByItselfOnceAndPlaysTheChosenCamera) {
    SetCameras(3);
    PlayLive();
    EXPECT_EQ(TextOf(L"MultiCameraTitle"), L"多视角 (3)");
    EXPECT_EQ(Titles(), (Texts{L"c0*", L"c1", L"c2"}));
    EXPECT_FALSE(IsShown(L"goleft") || IsShown(L"goright"));
    EXPECT_NEAR(CenterOf(L"image_arrow").x, CenterOf(L"btnMultiCamera").x, 1);

    // c0 is playing already, so this click must do nothing. Only the one on frm_3 may be reported,
    // which the single click record below shows.
    Click(L"frm_1");
    Click(L"frm_3");
    Advance(1);
    EXPECT_EQ(business::GetCurrentVideo()->sid, L"sc2");
    EXPECT_EQ(Titles(), (Texts{L"c0", L"c1", L"c2*"}));
    const auto reports = TakeRecords(L"ReportClickExposure");
    EXPECT_THAT(reports, Contains(HasSubstr(L"|multi_camera|点击机位|")).Times(1));
    EXPECT_THAT(reports, Contains(L"player||||exposure|multi_camera").Times(1));

    Hover(L"btnMultiCamera");
    Hover(L"frm_1");
    EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|1");
    Click(L"MultiCameraExit");
    EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|0");
    // Thirty seconds cover several refreshes of the list, and none of them may open the strip by
    // itself again.
    Advance(30000);
    EXPECT_FALSE(IsShown(kStrip));
    Hover(L"btnMultiCamera");
    Hover(L"frm_1");
    Advance(500);
    EXPECT_TRUE(IsShown(kStrip));
    // Opened by the pointer the strip has no exit button: it closes when the pointer leaves it.
    EXPECT_FALSE(IsShown(L"MultiCameraExit"));
    Hover(POINT{0, 0});
    Advance(200);
    EXPECT_FALSE(IsShown(kStrip));
}

TEST_IN_HIGH_QUALITY(MultiCameraTest, OpensOnlyAtThePageBarsButton) {
    SetCameras(2);
    PlayLive();
    EXPECT_FALSE(IsShown(kStrip));

    MoveOverVideo();
    Hover(L"btnMultiCamera");
    const RECT video = Video(), button = RectOf(L"btnMultiCamera");
    // Two tiles make 58 + 166 * 2 = 390, here from right - 392 to right - 2. The strip ends 5
    // above the button.
    EXPECT_EQ(RectOf(kStrip), (RECT{video.right - 392, button.top - 171, video.right - 2, button.top - 5}));
    Hover(L"frm_1");
    Advance(12000);
    EXPECT_TRUE(IsShown(kStrip) && IsShown(L"btnMultiCamera"));
    Hover(POINT{0, 0});
    Advance(200);
    EXPECT_FALSE(IsShown(kStrip));
}

TEST_F(MultiCameraTest, OpenedByItselfItStaysUntilThePointerLeavesTheButtonForElsewhere) {
    SetCameras(3);
    PlayLive();
    Hover(L"btnMultiCamera");
    // Leaving the button upwards leads towards the strip, so moving away afterwards does not close
    // it. Below, the pointer goes from the button straight elsewhere, and that does.
    Hover(POINT{CenterOf(L"btnMultiCamera").x, RectOf(L"btnMultiCamera").top - 2});
    Hover(POINT{0, 0});
    Advance(1000);
    EXPECT_TRUE(IsShown(L"MultiCameraExit"));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Not(Contains(HasSubstr(L"hover多视角按钮"))));
    Hover(L"btnMultiCamera");
    Hover(POINT{0, 0});
    EXPECT_FALSE(IsShown(kStrip));
}

TEST_F(MultiCameraTest, StaysOnTheScreenWhenItsPageIsTurned) {
    SetCameras(8);
    PlayLive();
    Click(L"MultiCameraExit");
    // Moves the window so far that the button's left edge comes to x = 100. A strip centred over
    // it would start beyond the screen, so it is stopped at 0 while the arrow still points at the
    // button.
    const LONG left = PlayerRect().left - RectOf(L"btnMultiCamera").left + 100;
    SetWindowPos(PlayerWindow(), nullptr, left, PlayerRect().top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    Hover(L"btnMultiCamera");
    Click(L"goright");
    EXPECT_NE(Titles()[0], L"c0*");
    EXPECT_EQ(RectOf(kStrip).left, 0);
    EXPECT_NEAR(CenterOf(L"image_arrow").x, CenterOf(L"btnMultiCamera").x, 1);
}

TEST_F(MultiCameraTest, DoesNotOpenByItselfOverAPayMaskOrASmallWindow) {
    SetCameras(2);
    PlayLive();
    IPlayerWindow& player = *FindPlayerWindow();
    const std::function<void(bool)> obstacles[] = {
        [&](bool on) { player.SetCover(&Covers::payMask, on); },
        [&](bool on) { player.Execute(on ? CommandId::EnterMiniMode : CommandId::LeaveMiniMode); },
    };
    for (const auto& set : obstacles) {
        // The strip opens by itself only once, so the cameras are forgotten for each obstacle.
        player.Find<IPlayerCameras>()->ClearMultiCamera();
        set(true);
        FireCtrlEvent(MediaEvent::VideoInfo, {L""});
        Advance(100);
        EXPECT_FALSE(IsShown(kStrip));
        set(false);
        EXPECT_TRUE(IsShown(kStrip));
    }
}

TEST_F(MultiCameraTest, PagesAreFullAlsoWhenTheListShrinks) {
    SetCameras(10);
    SizeVideo(800);
    PlayLive(L"c1");
    SizeVideo(800);
    // 800 pixels hold four tiles, and the page starts at the playing camera.
    EXPECT_EQ(Titles(), (Texts{L"c1*", L"c2", L"c3", L"c4"}));
    // Each turn moves by four but stops where a full page remains: c5 + 4 would be c9 alone, so
    // the page starts at c6 and shows c6 to c9. Backwards, c2 - 4 stops at c0.
    const std::pair<const wchar_t*, const wchar_t*> turns[] = {{L"goright", L"c5"}, {L"goright", L"c6"}, {L"goright", L"c6"},
                                                               {L"goleft", L"c2"},  {L"goleft", L"c0"},  {L"goright", L"c4"}};
    for (const auto& [arrow, first] : turns) {
        Click(arrow);
        Advance(600);
        EXPECT_EQ(Titles()[0], first);
        EXPECT_EQ(IsEnabled(L"goleft"), Titles()[0] != L"c0");
        EXPECT_EQ(IsEnabled(L"goright"), Titles()[0] != L"c6");
    }
    // Three cameras fit on one page, so it starts at c0 again, although c1 goes on playing.
    SetCameras(3);
    Advance(10000);
    EXPECT_EQ(Titles(), (Texts{L"c0", L"c1*", L"c2"}));
}

TEST_F(MultiCameraTest, FollowsThePlayerAndGoesWithItsLive) {
    SetCameras(5);
    PlayLive();
    // A third tile needs 600 pixels and a fourth 800. The widths go up and down again, so both
    // limits are met from either side.
    for (const auto& [width, tiles] : {std::pair{599, 2}, {600, 3}, {800, 4}, {799, 3}}) {
        SizeVideo(width);
        EXPECT_THAT(Titles(), SizeIs(tiles));
        EXPECT_EQ(Width(RectOf(kStrip)), 58 + 166 * tiles);
        EXPECT_EQ(RectOf(kStrip).right, Video().right - 2);
        EXPECT_EQ(RectOf(kStrip).right - RectOf(L"MultiCameraExit").left, tiles == 2 ? 32 : 42);
    }
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    EXPECT_FALSE(IsShown(kStrip));
    TakeRecords(L"ReportClickExposure");
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(L"player||||exposure|multi_camera").Times(1));
    EXPECT_TRUE(IsShown(kStrip));

    const std::function<void()> ends[] = {
        [&] { Play(kVideo); },
        [&] { Play(L"zelvan://sso/pid=plain"); },
        [&] { FindPlayerWindow()->CloseByUser(); },
    };
    // Makes the first PlayLive of the loop a change of video as well, since the live is still
    // playing.
    Play(kVideo);
    for (const auto& end : ends) {
        PlayLive();
        EXPECT_TRUE(IsShown(kStrip));
        FireCtrlEvent(MediaEvent::VideoInfo, {L""});  // its answer comes late
        end();
        // Drops the requests made before the end; the 20 seconds would bring new ones if the
        // refresh went on.
        TakeRecords(L"RequestCameras");
        Advance(20000);
        EXPECT_FALSE(IsShown(kStrip) || IsShown(L"btnMultiCamera"));
        EXPECT_THAT(TakeRecords(L"RequestCameras"), IsEmpty());
        EXPECT_THAT(TakeRecords(L"OpenZelvan"), IsEmpty());
    }
}

TEST_F(MultiCameraTest, TheListIsRefreshedEveryTenSecondsAtMostAndOneCameraHasNoButton) {
    SetCameras(2);
    PlayLive();
    EXPECT_TRUE(IsShown(L"btnMultiCamera"));
    TakeRecords(L"RequestCameras");
    SetCameras(1);
    // The list asks for a refresh after 5 seconds, but 10 is the least: in 25 seconds that gives
    // two requests, at 10 and 20, and not five.
    Advance(25000);
    EXPECT_THAT(TakeRecords(L"RequestCameras"), SizeIs(2));
    EXPECT_FALSE(IsShown(L"btnMultiCamera"));
}

TEST_F(MultiCameraTest, ALiveWhoseCameraIsGoneIsOpenedAnewFiveTimes) {
    SetCameras(0);
    PlayLive(L"gone");
    Advance(60'000);
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), IsEmpty()) << "an empty list says nothing";
    SetCameras(2);
    PlayLive(L"gone");
    Advance(60'000);
    // Round brackets make five copies of the address; an equal list means that there was no sixth
    // attempt.
    EXPECT_EQ(TakeRecords(L"OpenZelvan"), Texts(5, kLiveText + std::wstring(L"&active=0")));
    EXPECT_TRUE(IsPlaying());
}

TEST_F(MultiCameraTest, ALiveThatTheUserHasPausedOrStoppedStaysSo) {
    for (const CommandId command : {CommandId::PlayPause, CommandId::Stop}) {
        SetCameras(3);
        PlayLive();
        m_media->ExecuteCommand(command);
        // Takes away the very camera that was playing. For a running live that is the reason to
        // open it anew.
        m_info.cameras.erase(0);
        Standin::SetLiveCameras(L"key", m_info);
        Advance(60'000);
        EXPECT_FALSE(IsPlaying());
    }
}

TEST_F(MultiCameraTest, AListThatCouldNotBeHadIsAskedForAgain) {
    SetCameras(2);
    // Fails the request for the cameras and lets the others through. Once the courier is removed,
    // a later request succeeds without a new play.
    Standin::SetCourier([](const std::string& subject, const Standin::Tell& tell) { tell(subject != "RequestCameras"); });
    PlayLive();
    EXPECT_FALSE(IsShown(L"btnMultiCamera"));
    Standin::SetCourier({});
    Advance(60'000);
    EXPECT_TRUE(IsShown(L"btnMultiCamera"));
}

TEST_F(MultiCameraTest, ATileShowsHowItsPictureFares) {
    SetCameras(3);
    m_info.cameras[0].cornerState = 2;
    // Without an address there is nothing to wait for, so the second tile shows its failure at
    // once while the first is still loading.
    m_info.cameras[1].pictureUrl.Empty();
    Standin::SetLiveCameras(L"key", m_info);
    PlayLive();
    EXPECT_TRUE(Shows(L"frm_1", L"frm_loading"));
    EXPECT_TRUE(Shows(L"frm_2", L"frm_loadfail"));
    Advance(500);
    EXPECT_EQ(PixelAt(CenterOf(L"frm_1")), 0xFF00FF00);
    EXPECT_TRUE(Shows(L"frm_1", L"cornerPic"));
    EXPECT_FALSE(Shows(L"frm_3", L"cornerPic"));
}

TEST_F(MultiCameraTest, ANewUserSeesItGrowOnceWhenItsPicturesAreThere) {
    SetAnswer(L"NEWUSER/MultiCamera", 0);
    SetCameras(3);
    PlayLive();
    // The place is kept even before the pictures arrive; the strip must end up exactly there after
    // growing.
    const RECT place = RectOf(kStrip);
    EXPECT_FALSE(IsShown(L"FrameShot"));
    Advance(500);
    EXPECT_TRUE(IsShown(L"FrameShot"));
    EXPECT_LT(Width(RectOf(kStrip)), Width(place));
    Advance(2500);
    EXPECT_EQ(RectOf(kStrip), place);
    EXPECT_EQ(PixelAt(CenterOf(L"frm_1")), 0xFF00FF00);
    // Written down when the growth has been shown, so it does not come a second time.
    EXPECT_EQ(GetConfigInt(L"NEWUSER", L"MultiCamera", 0), 1);

    // The pointer takes the strip over.
    SetAnswer(L"NEWUSER/MultiCameraTest", 1);
    Play(kVideo);
    // New addresses, so that the pictures have to be fetched again and do not come from the
    // earlier play.
    for (auto& [index, camera] : m_info.cameras) camera.pictureUrl += L"new";
    Standin::SetLiveCameras(L"key", m_info);
    PlayLive();
    Advance(1000);
    // Touching the picture that grows ends the growth and puts the real tiles in its place. From
    // then on the strip closes when the pointer leaves.
    Hover(L"FrameShot");
    EXPECT_TRUE(IsShown(L"frm_1"));
    Hover(POINT{0, 0});
    Advance(200);
    EXPECT_FALSE(IsShown(kStrip));
}

TEST_F(MultiCameraTest, TheTipComesThreeTimesOrUntilItIsClosed) {
    SetCameras(2);
    // Another video in between makes the live a new one, so the strip opens by itself and has an
    // exit button to click.
    const auto closeBringsTip = [&] {
        Play(kVideo);
        PlayLive();
        Click(L"MultiCameraExit");
        return !IsAbsent(kTip);
    };
    EXPECT_TRUE(closeBringsTip());
    Advance(5000);
    EXPECT_FALSE(IsShown(kTip));
    EXPECT_TRUE(closeBringsTip());
    FindPlayerWindow()->GoHome();
    EXPECT_FALSE(IsShown(kTip));
    EXPECT_TRUE(closeBringsTip());
    // The fourth close: the three tips are used up, whether they ran out by time or went with the
    // player.
    EXPECT_FALSE(closeBringsTip());

    // Sets the count back to none, so the missing tip at the end is due to the click on its exit
    // button and not to the limit of three.
    SetAnswer(L"MultiCamera/TipsCnt", 0);
    EXPECT_TRUE(closeBringsTip());
    Click(L"btnMultiCameraTipsExit");
    EXPECT_FALSE(IsShown(kTip));
    EXPECT_FALSE(closeBringsTip());
}

}  // namespace
