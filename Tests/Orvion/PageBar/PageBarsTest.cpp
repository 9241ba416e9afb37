// Both page bars with the test as their page.
#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/Control.h"
#include "Client/Streamhost/Highlights.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

#include <climits>

using Standin::SetAnswer;
using testing::SizeIs;

namespace {

constexpr const wchar_t *kTopWindow = L"ZelvanHighQualityTopWindow", *kBottomWindow = L"ZelvanHighQualityBottomWindow";
constexpr const wchar_t* kTips = L"ZelvanCtrlWndProgressTips";

class PageBarsTest : public BarTest {
protected:
    // The script page setup, the video and the switch come before Recreate(), so the rebuilt
    // player starts with them. The page lookup comes last, because pages found earlier would
    // belong to the player just replaced.
    explicit PageBarsTest(bool highQuality = true) {
        Standin::PlayScriptPagesByHand();
        Standin::AddVideo({.vid = L"a0012", .cid = L"hills", .title = L"群山", .duration = 1000});
        SetAnswer(L"UseHighQualityPlayer", highQuality);
        Recreate();
        FindPages("mini-player-controlbar");
    }

    // Fetches the first and second page of the package again. A test that recreates the player, or
    // makes it open other pages, has to call this afterwards, or its pointers still lead to the
    // earlier pages. A result can be null: the classic test expects m_top to be so.
    void FindPages(const char* package) {
        m_top = Standin::FindScriptPage(package, 1);
        m_bottom = Standin::FindScriptPage(package, 2);
    }
    // With both pages ready, and nothing left in their lists.
    void Start(const wchar_t* video = kVideo) {
        // Both pages report ready before Play(), so no call is held back for them. Emptying the
        // lists afterwards lets a test expect an exact list of what its own steps cause.
        for (Standin::PlayedPage* page : {m_top, m_bottom}) page->Native("windowReady");
        Play(video);
        m_top->TakeCalls();
        m_bottom->TakeCalls();
    }
    // Sends a value the way the media control reports one: command, code and value, in that order,
    // as the arguments of a CommandValue event.
    void SendValue(CommandId command, LONG code, double value) {
        FireCtrlEvent(MediaEvent::CommandValue, {static_cast<ULONG>(command), code, value});
    }
    // Calls the natives in list order and joins their JSON with single spaces, so text keeps its
    // quotes and a missing value reads null. The natives really run, so one with an effect, such
    // as clickPlay, has that effect here too.
    std::string Answers(Standin::PlayedPage* page, std::initializer_list<const char*> natives) {
        std::string answers;
        for (const char* native : natives) answers += (answers.empty() ? "" : " ") + page->Native(native).Json();
        return answers;
    }
    static const PlayerView& View() { return FindPlayerWindow()->GetView(); }

    CComPtr<Standin::PlayedPage> m_top, m_bottom;
};

TEST_F(PageBarsTest, ValuesWaitForThePageAndNameTheVideoOfThatMoment) {
    Advance(1000);
    m_bottom->Native("windowReady");
    m_bottom->TakeCalls();
    // Six codes are sent and five slider calls are expected, each with its own name: 77 has no
    // function on the page and is dropped. Of the three commands on the next line, two end in
    // updateProgressVolume.
    for (const LONG code : {1, 3, 1001, 1002, 1003, 77}) SendValue(CommandId::ProgressSlider, code, 2.5);
    for (const CommandId command : {CommandId::Volume, CommandId{4}, CommandId::Next}) SendValue(command, 2, 30);
    EXPECT_THAT(m_bottom->TakeCalls(),
                ElementsAre("updatePlayablePosition(2.5)", "updateDuration(2.5)", "updateProgressTimeFormatOffset(2.5)",
                            "updateProgressTimeFormatAbsolute(2.5)", "updateProgressTimeFormatAbsoluteWithDate(2.5)",
                            "updateProgressVolume(30)", "updateProgressVolume(30)"));

    // Now the values come before either page is ready. First nothing may have been called, then
    // windowReady has to deliver what was held back.
    Recreate();
    FindPages("mini-player-controlbar");
    Advance(1000);
    // The 7 is sent before Play(), yet the call expected below names a0012. The video object
    // therefore has to be filled in on delivery, not when the value arrives.
    SendValue(CommandId::ProgressSlider, SLIDER_POSITION, 7);
    Play(kVideo);
    EXPECT_THAT(m_bottom->TakeCalls("updatePosition"), IsEmpty());
    EXPECT_THAT(m_top->TakeCalls("updateTitle"), IsEmpty());
    m_bottom->Native("windowReady");
    m_top->Native("windowReady");
    EXPECT_THAT(m_bottom->TakeCalls("updatePosition"),
                Contains(R"(updatePosition(7,{"cid":"hills","filePath":"","pid":"","sid":"","vid":"a0012"}))"));
    const auto titles = m_top->TakeCalls("updateTitle");
    // Titles are held back in order: the empty one from before Play() comes first and the video's
    // own comes last. Titles between them are not checked.
    EXPECT_EQ(titles.front() + titles.back(), R"(updateTitle("")updateTitle("群山"))");
    for (Standin::PlayedPage* page : {m_top, m_bottom})
        EXPECT_THAT(page->TakeCalls("playVideo"), ElementsAre(R"(playVideo("zelvan://sso/vid=a0012"))"));
}

TEST_F(PageBarsTest, PagesThatNeverAnswerLeaveKeysAndMenuWorking) {
    // With 0 the page merely stays silent, as windowReady is not sent until the end of the round.
    // With 5 the page is made to fail, and that round stops before the readiness check.
    for (const int error : {0, 5}) {
        Standin::FailScriptPage("mini-player-controlbar", error);
        Recreate();
        FindPages("mini-player-controlbar");
        Play(kVideo);
        Advance(100'000);
        Click(kVideoPoint);
        Advance(1000);
        // Reads the state instead of assuming it, since the click before may have changed it. The
        // space key then has to flip whichever state it finds.
        const bool played = IsPlaying();
        Press(VK_SPACE);
        EXPECT_NE(IsPlaying(), played);

        FindPlayerWindow()->Find<IPlayerBars>()->RaiseTopBar();
        NotifyHub(L"ShowPlayerBottomCtrl");
        bool hadMenu = false;
        Helpers::Timer look;
        // The timer is set before the right click so that it runs while the menu is still open. It
        // notes whether the full screen entry is there, then closes the menu with Escape so that
        // the test can go on.
        look.Start(0, [&] {
            hadMenu = !IsAbsent(L"IDS_HOT_KEY_FULLSCREEN");
            Press(VK_ESCAPE);
        });
        RightClick(kBottomWindow);
        EXPECT_TRUE(hadMenu) << "the empty window lets the pointer through";
        if (error) continue;
        m_bottom->Native("windowReady");
        // After 100'000 of silence the late page must not get a position for every tick of that
        // time. The bound of 40 is loose on purpose: it catches a growing backlog without fixing
        // an exact count.
        EXPECT_THAT(m_bottom->TakeCalls("updatePosition"), SizeIs(testing::Lt(40)));
    }
}

TEST_F(PageBarsTest, TheBottomPageRunsAndReadsTheMediaControl) {
    Start();
    // The seventeen answers line up by position with the string expected below. For example the
    // sixth, 1000, is the duration given in the constructor, and the sixteenth, 40, is the volume
    // set just before.
    const auto states = [this] {
        return Answers(m_bottom,
                       {"getPlayType", "getPlayingStatus", "getPlayEnabled", "getNextEnabled", "getSliderProgressEnabled",
                        "getProgressDuration", "getSpeedSelectHidden", "getDanmuSwitchEnabled", "getDanmuSwitchStatus",
                        "getDanmuSwitchHidden", "getFormatSelectEnabled", "getFormatSelectHidden", "getFormatText",
                        "getVideoSelectEnabled", "getVideoSelectHidden", "getVolume", "enabledAutoHide"});
    };
    m_media->SetVolume(40);
    Standin::SetNextVideo(kVideo);
    EXPECT_EQ(states(), R"(1 1 true true true 1000 false true true false true false "超清" true false 40 true)");

    // The ear has to exist before the click, as it collects what is sent during its lifetime. The
    // exact match also proves that one click sends one message.
    HubEar setting(L"ClickDanmuSetting");
    m_bottom->Native("clickPlay");
    m_bottom->Native("clickDanmuSwitch");
    Advance(1000);
    EXPECT_EQ(Answers(m_bottom, {"getPlayingStatus", "getDanmuSwitchStatus"}), "2 false");
    EXPECT_THAT(setting.values, ElementsAre(testing::HasSubstr(L"\"off\"")));
    EXPECT_THAT(m_bottom->TakeCalls("updateButtons"), testing::Not(IsEmpty()));

    LONG time = 0;
    m_bottom->Native("dragProgress");
    // The number is a percentage of the duration: 25.05 % of 1000 seconds is 250.5 seconds, or
    // 250'500 in the control's milliseconds. The text "90" that follows is ignored; had it
    // counted, the end would be at 900'000.
    m_bottom->Native("draggingProgress", 25.05);
    m_bottom->Native("draggingProgress", "90");
    m_media->GetCurrentPlayTime(&time);
    EXPECT_LT(time, 1000) << "it moves once, at the end";
    m_bottom->Native("dragProgressEnd");
    m_media->GetCurrentPlayTime(&time);
    EXPECT_NEAR(time, 250'500, 1);

    Play(L"zelvan://sso/pid=live");
    EXPECT_EQ(Answers(m_bottom, {"getPlayType", "getSpeedSelectHidden"}), "2 true");
    for (const bool shown : {true, false}) {
        // The second round sends "no" rather than "0", so text other than a plain zero is also
        // covered as a way to disable the button.
        NotifyHub(L"SetMultiCameraBtnEnable", shown ? L"1" : L"no");
        NotifyHub(L"SetMultiCameraBtnHidden", shown ? L"0" : L"1");
        EXPECT_EQ(Answers(m_bottom, {"getMultiCameraEnable", "getMultiCameraHidden"}), shown ? "true false" : "false true");
    }

    // The page outlives the model here. Its natives must then answer null, both for a question and
    // for a click, instead of reaching for the destroyed control.
    m_client.model->Destroy();
    EXPECT_EQ(Answers(m_bottom, {"getPlayType", "clickPlay"}), "null null");
}

TEST_F(PageBarsTest, ThePagesDecideWhenTheirBarsShow) {
    Start();
    for (const auto& [page, window] : {std::pair{m_top, kTopWindow}, {m_bottom, kBottomWindow}}) {
        // Starts from a hidden bar, so that the three requests below can be seen to reach the page
        // as onShow, onHide, onShow while the window itself stays hidden. The player asks and the
        // page decides.
        page->Native("hide");
        page->TakeCalls();
        for (const LONG request : {1, 2, 3}) m_media->RequestBars(request);
        EXPECT_THAT(page->TakeCalls(), ElementsAre("onShow()", "onHide()", "onShow()"));
        EXPECT_FALSE(IsShown(window));
        page->Native("show");
        // A long wait with no pointer on the bar: no timer of the player may hide what the page
        // has shown.
        Advance(20'000);
        EXPECT_TRUE(IsShown(window));
        EXPECT_FALSE(page->Native("isHoveringWindow").Bool());
        Standin::SendMouse(WM_MOUSEMOVE, CenterOf(window));
        EXPECT_TRUE(page->Native("isHoveringWindow").Bool());
        // Hovering is judged by the bar's place, not by its visibility, so a page can still tell
        // that the pointer is where its hidden bar would appear. The show after this leaves both
        // bars visible for the steps below.
        page->Native("hide");
        EXPECT_TRUE(page->Native("isHoveringWindow").Bool()) << "at the hidden bar's place";
        page->Native("show");
    }

    Hover(kVideoPoint);
    NotifyHub(L"AutoHidePlayerBottomCtrl");
    Advance(20'000);
    EXPECT_TRUE(IsShown(kBottomWindow));
    m_top->TakeCalls();
    m_top->Native("clickFullscreen");
    EXPECT_THAT(m_top->TakeCalls("onShow"), SizeIs(1)) << "it has to hide a bar that it did not show";
    Advance(5000);
    EXPECT_TRUE(IsAbsent(L"CtrlWndBottomWindow")) << "but no page keeps a bar over the whole screen";
    // Leaves full screen again, so that the steps with the hidden player start from the normal
    // window.
    m_top->Native("clickFullscreen");

    m_top->Native("hidePlayer");
    // While the player is hidden, a page's show must bring up neither the player nor the bar
    // alone. Only showPlayer makes the player visible again.
    m_top->Native("show");
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()) || IsShown(kTopWindow));
    m_top->Native("showPlayer");
    EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
}

TEST_F(PageBarsTest, TheViewerCountGivesWayToTheTitleBar) {
    Start(L"zelvan://sso/pid=live");
    NotifyHub(L"UpdateLiveRotationPeopleCnt", L"12");
    // The third round repeats the first, to prove that the count, once back, gives way again.
    for (const bool shown : {true, false, true}) {
        m_top->Native(shown ? "show" : "hide");
        EXPECT_EQ(IsAbsent(L"LiveRotationPeopleWnd"), shown);
    }
}

TEST_F(PageBarsTest, TheBottomWindowGrowsButStaysOnTheVideo) {
    Start();
    const RECT video = View().video;
    // The window is 135 high plus the extension, so 40 gives 175. The text "80" is not taken and
    // leaves 175 standing, where a number would have given 215. The order matters for that. Huge
    // values are held to the video's height and negative ones to 1.
    const std::pair<ScriptValue, LONG> heights[] = {{40, 175}, {"80", 175}, {0, 135}, {1e300, Height(video)}, {INT_MIN, 1}};
    for (const auto& [extension, height] : heights) {
        m_bottom->Native("setExtendWndHeight", extension);
        EXPECT_EQ(RectOf(kBottomWindow), (RECT{video.left, video.bottom - height, video.right, video.bottom}));
    }
}

TEST_F(PageBarsTest, TheHostLearnsWhereTheSeekSliderIs) {
    LONG top = -1;
    m_bottom->Answer("getProgressTop", 640);
    // The page could answer already, but before windowReady it is not asked, and the call reports
    // 0.
    EXPECT_EQ(m_client.model->GetProgressTop(&top), 0) << "not ready";
    Start();
    EXPECT_EQ(m_client.model->GetProgressTop(&top), 1);
    // Text is no valid answer even if it reads as a number. The call reports 0 and leaves the
    // caller's value alone, hence still 640.
    m_bottom->Answer("getProgressTop", "700");
    EXPECT_EQ(m_client.model->GetProgressTop(&top), 0);
    EXPECT_EQ(top, 640);
}

TEST_F(PageBarsTest, WithoutAnAnswerAPopupStaysWhereItStoodUnlessItsButtonHasMoved) {
    Start();
    // Opens the volume popup over a button, closes it and returns the popup's bottom, the part
    // after the last comma in the first message. Each call has its own ear, so the first message
    // belongs to this opening.
    const auto bottomOver = [this](const char* button) {
        HubEar placed(L"UpdateVolumeWindow");
        m_bottom->Native("notifyObservers", "MouseOverBtnMute", button);
        m_bottom->Native("notifyObservers", "HideVolumeWindow", "");
        return TextToInt(placed.values.at(0).substr(placed.values[0].rfind(L',') + 1).c_str());
    };
    m_bottom->Answer("getProgressTop", 640);
    EXPECT_EQ(bottomOver("600,730,630,760"), 640);
    // An empty value stands for a page that does not answer. With the button in the same place the
    // last known 640 is kept; with the button 200 higher that would be wrong, so the popup goes by
    // the button and ends between 500 and 530.
    m_bottom->Answer("getProgressTop", ScriptValue());
    EXPECT_EQ(bottomOver("600,730,630,760"), 640);
    EXPECT_NEAR(bottomOver("600,530,630,560"), 515, 15);

    // The answer calls back into the player while the player is still waiting for it. The popup
    // must notice that its bar has gone and stay closed.
    m_bottom->Answer("getProgressTop", ScriptValue::MakeFunction([this] { m_bottom->Native("hide"); }));
    m_bottom->Native("notifyObservers", "MouseOverBtnMute", "600,730,630,760");
    EXPECT_FALSE(m_bottom->Native("isVolumeWndVisible").Bool()) << "the page hid its bar instead of answering";
}

TEST_F(PageBarsTest, TheProgressTipKeepsAwayFromPopupsAndGoesWithTheBar) {
    Start();
    // The tip's bottom rests on 700, the fourth argument. Its centre at 600 fits both the middle
    // of 300 to 900 and the seventh argument, so these numbers do not tell the two apart.
    const auto showTips = [this] { m_bottom->Native("showProgressTips", 65, "01:05", 300, 700, 900, 720, 600, 710); };
    showTips();
    EXPECT_EQ(CenterOf(kTips).x, 600);
    EXPECT_EQ(RectOf(kTips).bottom, 700);
    EXPECT_EQ(TextOf(L"static_seek_time"), L"01:05");
    EXPECT_TRUE(m_bottom->Native("isProgressTipsVisible").Bool());
    m_bottom->Native("hideProgressTips");
    EXPECT_FALSE(m_bottom->Native("isProgressTipsVisible").Bool());

    const struct {
        const char *open, *close, *question;
    } popups[] = {{"MouseOverBtnMute", "HideVolumeWindow", "isVolumeWndVisible"},
                  {"MouseOverBtnSetting", "HideSettingWindow", "isSettingWndVisible"},
                  {"MouseOverBtnFormat", "MouseOutBtnFormat", "isFormatWndVisible"}};
    for (const auto& [open, close, question] : popups) {
        m_bottom->Native("notifyObservers", open, "600,730,630,760");
        // Asks for the tip while the popup is open: the popup stays and the tip does not appear.
        // Each popup is closed before the next round, so that each is tested alone.
        showTips();
        EXPECT_EQ(Answers(m_bottom, {question, "isProgressTipsVisible"}), "true false") << open;
        m_bottom->Native("notifyObservers", close, "");
        EXPECT_FALSE(m_bottom->Native(question).Bool()) << open;
    }

    // Sums and differences of these limits do not fit an int, so the placing has to hold them in
    // check. Whatever comes out, the tip must lie within the monitor.
    m_bottom->Native("showProgressTips", INT_MAX, "", INT_MIN, INT_MAX, INT_MAX, INT_MIN, INT_MAX, INT_MIN);
    const RECT tips = RectOf(kTips), screen = MonitorRect();
    EXPECT_TRUE(tips.left >= screen.left && tips.right <= screen.right && tips.top >= screen.top && tips.bottom <= screen.bottom);
    m_bottom->Native("hide");
    EXPECT_TRUE(IsAbsent(kTips));
}

TEST_F(PageBarsTest, HighlightsComeAsOneObjectEach) {
    Start();
    // Times go out in seconds: 1500 becomes 1.5 and 4000 becomes 4. The 9000 is not passed on.
    // Both points travel in one call as separate arguments, not as an array, and an empty image
    // stays an empty text.
    const HighlightPoint points[] = {{1500, 9000, L"云", L"https://p/1"}, {4000, 9000, L"雨", L""}};
    FindPlayerWindow()->Find<IPageBottomBar>()->UpdateTimePoints(points);
    EXPECT_THAT(
        m_bottom->TakeCalls(),
        ElementsAre(R"(updateTimePoints({"image":"https://p/1","text":"云","time":1.5},{"image":"","text":"雨","time":4}))"));
}

TEST_F(PageBarsTest, BothPagesShowTheClientsGuideInPixels) {
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1020}, .scale = 1.5f}});
    for (Standin::PlayedPage* page : {m_top, m_bottom}) {
        // One argument short, so it must be ignored: the exact match below allows a single record.
        // The full call is scaled by 1.5, which turns 10, 20, 30, 40 into 15, 30, 45, 60.
        page->Native("showInvisibilityGuideWnd", "隐身", 10, 20, 30);
        page->Native("showInvisibilityGuideWnd", "隐身", 10, 20, 30, 40);
        EXPECT_THAT(TakeRecords(L"ShowGuide"), ElementsAre(L"隐身|15|30|45|60"));
        page->Native("hideInvisibilityGuideWnd");
        EXPECT_THAT(TakeRecords(L"HideGuide"), SizeIs(1));
    }
}

TEST_F(PageBarsTest, ThePagesHearOfSizeClassPanelAndClose) {
    Start();
    // Takes the page's calls of one function and returns the last, or empty text if there were
    // none. Earlier calls are dropped because a change of size may report several states on the
    // way.
    const auto last = [](Standin::PlayedPage* page, const char* function) {
        const auto calls = page->TakeCalls(function);
        return calls.empty() ? "" : calls.back();
    };
    m_top->Native("clickMaximum");
    EXPECT_TRUE(m_top->Native("isMaximum").Bool());
    EXPECT_EQ(last(m_bottom, "setIsNewSelect"), "setIsNewSelect(false)");
    m_top->Native("clickMaximum");
    EXPECT_EQ(last(m_bottom, "setIsNewSelect"), "setIsNewSelect(true)");
    // Two different rectangles: updatePlayerRect carries the container of the video, while
    // getPlayerRect answers with the whole player window.
    const RECT video = RectOf(L"PlayerContainer"), window = PlayerRect();
    EXPECT_EQ(last(m_top, "updatePlayerRect"),
              ToUtf8(FormatText(L"updatePlayerRect({},{},{},{})", video.left, video.top, video.right, video.bottom)));
    EXPECT_EQ(m_top->Native("getPlayerRect")["right"].Int(), window.right);

    m_bottom->Native("enterTinyMode");
    EXPECT_EQ(last(m_top, "setMode") + last(m_bottom, "setMode"), "setMode(1)setMode(1)");
    EXPECT_EQ(last(m_top, "setBtnCloseAndMinimizeHidden"), "setBtnCloseAndMinimizeHidden(false)");
    m_bottom->Native("exitTinyMode");
    EXPECT_EQ(last(m_top, "setBtnCloseAndMinimizeHidden"), "setBtnCloseAndMinimizeHidden(true)");

    m_top->Native("clickFullscreen");
    EXPECT_EQ(last(m_top, "setMode") + last(m_bottom, "changeParent"), "setMode(5)changeParent()");
    EXPECT_EQ(RectOf(L"CtrlWndBottomWindow"), (RECT{0, 1080 - 135, 1920, 1080}));
    // This package learns the mode through setMode alone. updatePlayerMode belongs to the older
    // package, as the classic test shows.
    EXPECT_THAT(m_top->TakeCalls("updatePlayerMode"), IsEmpty());

    bool wasExiting = false;
    // The function runs while the player is telling the page to close, so it sees isExiting in the
    // middle of that step. Once closing is done the flag has to be false again.
    m_top->Answer("playerClose", ScriptValue::MakeFunction([&] { wasExiting = m_top->Native("isExiting").Bool(); }));
    m_top->Native("close");
    Advance(100);
    EXPECT_TRUE(wasExiting);
    EXPECT_FALSE(m_top->Native("isExiting").Bool());
    EXPECT_THAT(m_bottom->TakeCalls("playerClose"), SizeIs(1));
}

TEST_F(PageBarsTest, TheTopPageFollowsItsButtons) {
    Start();
    EXPECT_EQ(Answers(m_top, {"getTitle", "isShareBtnEnable", "isDownloadBtnEnable", "isMute", "isTopMost", "getCaptureIsNull"}),
              R"("群山" true true false false true)");
    Report(MediaEvent::CommandVisible, CommandId::Share, 0);
    Report(MediaEvent::CommandEnabled, CommandId::Download, 0);
    m_top->Native("clickMute");
    EXPECT_THAT(m_top->TakeCalls(),
                IsSupersetOf({"update-share-btn-enable()", "update-download-btn-enable()", "updateButton(11257)"}));
    m_top->Native("clickTopMost");
    EXPECT_EQ(Answers(m_top, {"isShareBtnEnable", "isDownloadBtnEnable", "isMute", "isTopMost"}), "false false true true");
    NotifyHub(L"SetOrvionTopMostFace", L"0");
    EXPECT_THAT(m_top->TakeCalls("updateButton"), Contains("updateButton(0)"));

    // Throws away earlier reports, so that the two expected below can only come from the two
    // clicks.
    TakeRecords(L"ReportClickExposure");
    m_top->Native("clickHome");
    m_top->Native("clickDownloadBtn");
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                IsSupersetOf({testing::HasSubstr(L"片库按钮"), testing::HasSubstr(L"下载")}));

    SetAnswer(L"ServerUrl/URL_SHARE_DLG", L"https://share.example/%s/%s/%s/%d/%s");
    // The pointer is put at 610, 210, inside the button described by 600, 200 and a size of 24.
    Hover(POINT{610, 210});
    // A size given as text makes the call fail with null. The same call with numbers opens the
    // panel and answers true.
    EXPECT_TRUE(m_top->Native("showSharePanel", 600, 200, "24", 24).IsNull());
    EXPECT_TRUE(m_top->Native("showSharePanel", 600, 200, 24, 24).Bool());
    EXPECT_TRUE(FindPlayerWindow()->Find<IBarPopups>()->IsOpen(CommandId::Share));
    EXPECT_TRUE(m_top->Native("hideSharePanel").Bool());
    EXPECT_FALSE(FindPlayerWindow()->Find<IBarPopups>()->IsOpen(CommandId::Share));
}

TEST_F(PageBarsTest, ADragByPointsKeepsTheTitleWithinReach) {
    Start();
    SetWindowPos(PlayerWindow(), nullptr, 200, 100, 1000, 500, SWP_NOZORDER);
    const auto corner = [this] { return POINT{PlayerRect().left, PlayerRect().top}; };
    // Each move shifts the window by the distance from the previous point: from 10, 10 to 40, 30
    // is 30 and 20, which takes the corner from 200, 100 to 230, 120.
    m_top->Native("dragBeginWithPoint", 10, 10);
    m_top->Native("dragMoveWithPoint", 40, 30);
    EXPECT_EQ(corner(), (POINT{230, 120}));
    Hover(POINT{5, 5});
    // A drag by pointer in between must neither move the window nor disturb the remembered point.
    // The next move, from 40, 30 to 45, 30, therefore adds just 5.
    m_top->Native("dragMove");
    m_top->Native("dragEnd");
    m_top->Native("dragMoveWithPoint", 45, 30);
    EXPECT_EQ(corner(), (POINT{235, 120})) << "from the last point";
    m_top->Native("dragMoveWithPoint", 45, INT_MAX);
    EXPECT_EQ(corner(), (POINT{235, 1000})) << "not under the taskbar";
    // The distance overflows an int in both directions, yet the corner must stop at the edges: 0
    // at the top, and 1880 at the right, which leaves 40 pixels of the 1920 wide screen to grab.
    m_top->Native("dragMoveWithPoint", INT_MAX, INT_MIN);
    EXPECT_EQ(corner(), (POINT{1880, 0}));

    m_top->Native("clickMaximum");
    const RECT maximized = PlayerRect();
    m_top->Native("dragMoveWithPoint", 300, 300);
    EXPECT_EQ(PlayerRect(), maximized);
}

TEST_F(PageBarsTest, ADragFollowsThePointerOffTheBarUntilTheRelease) {
    Start();
    const LONG before = PlayerRect().left;
    const POINT inPanel = CenterOf(L"RightPanelWrapper");
    Hover(inPanel);
    m_top->Native("dragBegin");
    // The pointer never touches the bar, so the window can follow it only if the drag listens
    // beyond the bar. After the button is released a further 10 pixels must change nothing.
    Hover(POINT{inPanel.x - 10, inPanel.y});
    EXPECT_EQ(PlayerRect().left, before - 10);
    Standin::SendMouse(WM_LBUTTONUP, {inPanel.x - 10, inPanel.y});
    Hover(POINT{inPanel.x - 20, inPanel.y});
    EXPECT_EQ(PlayerRect().left, before - 10);
}

struct ClassicPageBarsTest : PageBarsTest {
    // The base has already rebuilt the player when this second answer is set, so it reaches only
    // code that asks later.
    ClassicPageBarsTest() : PageBarsTest(false) { SetAnswer(L"UseMiniPlayerAsLongVideoPlayer", true); }
};

TEST_F(ClassicPageBarsTest, ServeTheMiniPlayerForLongVideos) {
    Play(kVideo);
    FindPages("mini-player-controlbar-old");
    // An ASSERT because the lines below use m_bottom. The top page does not exist yet, which is
    // why the pages are looked up again after the change to mini mode.
    ASSERT_TRUE(m_bottom && !m_top) << "progress brings the bottom page in any mode";
    m_bottom->Native("show");
    m_bottom->Native("hide");
    // Outside mini mode the page's show and hide have no effect on what is seen: the framework's
    // own bar stays.
    EXPECT_TRUE(IsShown(L"Btn_Play") && IsAbsent(L"CtrlWndBottomWindow"));

    Click(L"Btn_MiniMode");
    FindPages("mini-player-controlbar-old");
    for (Standin::PlayedPage* page : {m_top, m_bottom}) {
        page->Native("windowReady");
        EXPECT_THAT(page->TakeCalls("setMode"), Contains("setMode(1)"));
    }
    EXPECT_TRUE(IsAbsent(L"Btn_Play"));
    EXPECT_EQ(m_top->Native("getTitle").Text(), L"群山");
    EXPECT_EQ(Height(RectOf(L"CtrlWndBottomWindow")), 96);
    // Here the number is a change, not a total as for the bottom window in the other package: from
    // 40, adding 30 gives 70, adding 10 gives 80 and taking 40 away gives 40. INT_MAX must end at
    // the player's height without overflowing.
    for (const auto& [change, height] : {std::pair{30, 70}, {10, 80}, {-40, 40}, {INT_MAX, Height(PlayerRect())}}) {
        m_top->Native("setExtendWndHeight", change);
        EXPECT_EQ(Height(RectOf(L"CtrlWndTopWindow")), height);
    }

    m_top->Native("clickFullscreen");
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"Btn_Play") && IsShown(L"Btn_Close")) << "full screen has the framework's bars";
    m_media->ExecuteCommand(CommandId::FullScreen);
    EXPECT_TRUE(IsAbsent(L"Btn_Play") && IsShown(L"PageBarFrame"));
    Play(L"zelvan://sso/pid=live");
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    Click(L"Btn_MiniMode");
    auto modes = m_top->TakeCalls("updatePlayerMode");
    // Drops repeats next to each other, so that the list shows changes of mode, however often each
    // was reported. The second 2 survives because a 3 lies between. The five values follow the
    // steps above: mini mode, full screen, back, live stream, mini button again.
    modes.erase(std::unique(modes.begin(), modes.end()), modes.end());
    EXPECT_THAT(modes, ElementsAre("updatePlayerMode(2)", "updatePlayerMode(3)", "updatePlayerMode(2)", "updatePlayerMode(1)",
                                   "updatePlayerMode(0)"));

    m_bottom->Native("enterTinyMode");
    EXPECT_TRUE(View().IsMini());
    m_bottom->Native("exitTinyMode");
    EXPECT_FALSE(View().IsMini());
}

}  // namespace
