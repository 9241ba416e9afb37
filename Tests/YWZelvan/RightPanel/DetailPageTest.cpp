// The script page: what it is told, and its natives.
#include "Client/Dossier/Dossier.h"
#include "Client/Keyway/Control.h"
#include "Client/Replies.h"
#include "Client/Setupkit/Control.h"
#include "Client/ZelvanDownload/VideoDownloads.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/YWZelvan/RightPanel/PanelTest.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;

using DetailPanelTest = PanelTest;

TEST_IN_BOTH_PLAYERS(DetailPanelTest, EpisodesAreChosenAndFollowEachOther) {
    BuildExampleWorld();
    HubEar loaded(L"OnRightPanelPXPageEndLoad");
    Play(kFirstEpisode);
    EXPECT_EQ(TextOf(L"detailTitle"), kSeriesTitle);
    EXPECT_THAT(loaded.values, ElementsAre(L"1"));
    EXPECT_EQ(TakeRecords(L"ReportPageDetailExposure").size(), 1u);

    Click(L"episode-a0014");
    Advance(300);
    EXPECT_EQ(business::ZV_GetTitle(), L"群山之间 第3集");
    m_media->SeekToTime(60'000);
    for (const bool paused : {false, true}) {
        if (paused) m_media->Pause();
        // The click comes once while the episode plays and once while it is paused. Both times the
        // video runs afterwards from second 60 or later, so the click resumes but does not
        // restart.
        Click(L"episode-a0014");
        Advance(300);
        EXPECT_TRUE(IsPlaying());
        EXPECT_GE(Second(), 60) << "a click on the episode that plays does not begin it anew";
    }
    const RECT row = RectOf(L"episode-a0014");
    Execute(CommandId::FullScreen);
    Execute(CommandId::LeaveFullScreen);
    Advance(100);
    EXPECT_EQ(RectOf(L"episode-a0014"), row);
    m_media->Seek(100);
    Advance(1000);
    EXPECT_EQ(business::ZV_GetTitle(), L"群山之间 第4集");
    EXPECT_THAT(Page()->TakeCalls("didCompletePlay"), ElementsAre("didCompletePlay()"));

    Execute(CommandId::Maximize);
    Click(L"episode-a0019");
    Execute(CommandId::Restore);
    Advance(100);
    // The episode was chosen in the large window, and its row must still lie above the lower edge
    // of the smaller one.
    EXPECT_LE(RectOf(L"episode-a0019").bottom, PlayerRect().bottom);
}

TEST_IN_BOTH_PLAYERS(DetailPanelTest, ThePageIsLoadedOnFirstNeedAndHearsOfEachVideo) {
    HubEar begun(L"OnRightPanelPXPageStartLoad"), cleared(L"OnRightPanelPXPageClear");
    EXPECT_FALSE(Page());
    Play(L"zelvan://sso/cid=c&vid=v1&topid=t7");
    Play(kSecond);
    EXPECT_EQ(Page()->GetBridgeName(), business::UseHighQualityPlayer() ? "videoDetailNew" : "rightPanel");
    // The fourth argument numbers the videos, 1 and then 2, and the last is the topid of the
    // address. The second video has none, so the value of the first must not linger.
    EXPECT_THAT(Page()->TakeCalls("openBriefPageWithCidVid"),
                ElementsAre(R"(openBriefPageWithCidVid("c","v1",1,"1","t7"))", R"(openBriefPageWithCidVid("c","v2",1,"2",""))"));
    EXPECT_THAT(TakeRecords(L"GetPageNumber1"), ElementsAre(L"1|t7", L"2|"));
    EXPECT_EQ(begun.values.size(), 2u);

    Page()->TakeCalls();
    Advance(3000);
    EXPECT_THAT(Page()->TakeCalls(), ElementsAre("onProgressDidChange(1)", "onProgressDidChange(2)", "onProgressDidChange(3)"));
    Execute(CommandId::PlayPause);
    // Three seeks while paused make one call: the last position, 50, is told, and it is not
    // repeated during the five seconds.
    for (const int second : {30, 40, 50}) m_media->SeekToTime(second * 1000);
    Advance(5000);
    EXPECT_THAT(Page()->TakeCalls(), ElementsAre("onProgressDidChange(50)")) << "where the pause stands";
    for (const int second : {60, 70}) m_media->SeekToTime(second * 1000);
    // Stop follows both seeks with no time between. Of the two, 60 is told; 70 is not, and does
    // not come later either.
    Execute(CommandId::Stop);
    Advance(5000);
    Play(L"zelvan://sso/cid=c&vid=v3&stag=liveEndVideo");
    EXPECT_THAT(Page()->TakeCalls("onProgressDidChange"), ElementsAre("onProgressDidChange(60)"));
    EXPECT_THAT(Page()->TakeCalls("openBriefPageWithCidVid"), IsEmpty());

    Notify(L"RefreshRightPanelCommentTabTopId", L"cid=c&vid=v3");
    m_client.model->Close();
    EXPECT_THAT(Page()->TakeCalls("clear"), ElementsAre("clear()", "clear()"));
    EXPECT_EQ(cleared.values.size(), 2u);
}

TEST_F(DetailPanelTest, AVideoThatBeganWithoutANetworkGetsItsPageWithTheNetwork) {
    for (const bool isFirst : {true, false}) {
        Standin::SetOnline(false);
        Play(isFirst ? kFirst : kSecond);
        // The panel is folded while offline. When the network returns, the page must get its video
        // without the panel opening again.
        Notify(L"ShowRightPanel", L"0");
        Standin::SetOnline(true);
        Advance(100);
        EXPECT_FALSE(FindPlayerWindow()->GetView().panelDocked) << "the user has folded it";
        EXPECT_THAT(Page()->TakeCalls("openBriefPageWithCidVid"), ElementsAre(HasSubstr(isFirst ? "v1" : "v2")));
    }
    // v2 plays by now, so details that still arrive for v1 must not take over its page.
    dossier::ShowDetail({.text = kFirst, .cid = L"c", .vid = L"v1"});  // late
    EXPECT_THAT(Page()->TakeCalls("openBriefPageWithCidVid"), IsEmpty());
}

TEST_F(DetailPanelTest, APageThatComesWithTheNextLiveKeepsNothingOfTheFormerVideo) {
    Standin::Tell page;
    // The reply to the page request is kept in page, while other requests are answered at once.
    // Calling page(true) later completes the load after the live has taken over, and that order
    // must end in clear(). The lambda refers to page, so page has to outlive its use.
    Standin::SetCourier([&](const std::string& subject, const Standin::Tell& tell) {
        if (subject != "page 500") return tell(true);
        page = tell;
    });
    Play(kFirst);
    Play(L"zelvan://sso/pid=p");
    page(true);
    Advance(100);
    EXPECT_EQ(Page()->TakeCalls().back(), "clear()");
}

TEST_F(DetailPanelTest, TheNewDetailPageIsAlwaysAScriptPage) {
    SetAnswer(L"UseNewVideoDetail", true);
    SetAnswer(L"pc_RightPanel_UsePX", false);
    Play(kFirst);
    const auto page = Standin::FindScriptPage("video-detail-legacy");
    ASSERT_TRUE(page);
    EXPECT_THAT(page->TakeCalls("openVideoDetail"), ElementsAre(R"(openVideoDetail("zelvan://sso/cid=c&vid=v1","","1",""))"));
    EXPECT_EQ(TakeRecords(L"BeforeDetailPage").size(), 1u);
    page->Native("setPlayerTitle", "new");
    EXPECT_THAT(TakeRecords(L"SetVideoDetailTitle"), ElementsAre(L"new"));
}

TEST_F(DetailPanelTest, ChoosesBetweenScriptPageAndWebPage) {
    // Comparing for inequality demands that exactly one of the two wrappers is shown, so both or
    // neither fails here.
    const auto showsScriptPage = [&](const wchar_t* vid, int number2 = 0) {
        dossier::ShowDetail({.cid = L"c", .vid = vid, .number2 = number2});
        EXPECT_NE(IsShown(L"RightPanelPXFrameWrapper"), IsShown(L"RightPanelBrowserFrameWrapper"));
        return IsShown(L"RightPanelPXFrameWrapper");
    };
    Standin::AddVideo({.vid = L"v1", .cid = L"c", .definitions = {L"fhd", L"uhd"}});
    Play(kFirst);
    EXPECT_FALSE(showsScriptPage(L"v1", 4));
    EXPECT_TRUE(showsScriptPage(L"v1"));

    SetAnswer(L"GetForceWebFlag", 1);
    // The page offers v2 itself, which lets it be shown in spite of the flag. Showing v3 as a web
    // page clears the script page together with that offer, so the second request for v2 goes to
    // the web page.
    Page()->Native("setVideoListCache", "v2");
    EXPECT_TRUE(showsScriptPage(L"v2")) << "the page itself has offered it";
    EXPECT_FALSE(showsScriptPage(L"v3"));
    EXPECT_FALSE(showsScriptPage(L"v2")) << "the cleared page offers nothing";

    SetAnswer(L"GetForceWebFlag", 0);
    // The key is made of nocopyright_ and the cid. With it set, opening the script page lowers the
    // definition from uhd to fhd.
    business::SetCommonInfo(L"nocopyright_c", L"true");
    m_media->SetDefinition(L"uhd", 0, 1);
    EXPECT_TRUE(showsScriptPage(L"v1"));
    LONG enhancement = 0;
    CComBSTR definition;
    m_media->GetDefinition(&enhancement, &definition);
    EXPECT_EQ(CString(definition), L"fhd");
    EXPECT_THAT(TakeRecords(L"SetCommandState"), ElementsAre(L"10013|1"));

    SetAnswer(L"pc_RightPanel_UsePX", false);
    EXPECT_FALSE(showsScriptPage(L"v1"));
}

TEST_F(DetailPanelTest, AFailedLoadIsToldAndTheEndWithdrawsFromTheDetailLibrary) {
    HubEar loaded(L"OnRightPanelPXPageEndLoad");
    Standin::FailScriptPage("500", 3);
    Play(kFirst);
    EXPECT_THAT(loaded.values, ElementsAre(L"0"));
    EXPECT_TRUE(IsPlaying());
    m_client.model->Destroy();
    EXPECT_THAT(TakeRecords(L"SetFlowDelegate"), ElementsAre(L"1", L"0"));
}

TEST_F(DetailPanelTest, TheClientsEventsReachThePage) {
    Play(kFirst);
    m_media->Pause();
    Page()->TakeCalls();
    Standin::LogIn({.vuid = L"1"});
    Standin::TellSettingChanged(L"AutoNext");
    for (const int status : {8, 6, 0}) {
        Standin::SetVideoDownloadStatus(L"task", status);
        // Advance(0) lets pending work run, so that a status is handed on before the next one is
        // set.
        Advance(0);
    }
    Standin::SetVideoDownloadStatus(L"", 3);
    Standin::SetOnline(false);
    Standin::SetOnline(true);
    Notify(L"OnRightPanelPreviewLimitVideoEnd");
    Notify(L"OnRightPanelVideoEndAdStartPlay");
    // The second command names no images and opens nothing, so openImageViewer is heard once. The
    // page gets the images before the index, the reverse of the address.
    for (const wchar_t* command : {L"zelvanex://openPlayListImageViewer/index=2&images=a,b",
                                   L"zelvan://openPlayListImageViewer/index=1", L"zelvan://closePlayListImageViewer"})
        m_client.model->OpenSSO(CComBSTR(command));

    EXPECT_THAT(Page()->TakeCalls("updateDownloadStatus"),
                ElementsAre(R"(updateDownloadStatus("queued",false))", R"(updateDownloadStatus("completed",false))",
                            R"(updateDownloadStatus("none",false))"));
    EXPECT_THAT(Page()->TakeCalls("openImageViewer"), ElementsAre(R"(openImageViewer("a,b",2))"));
    EXPECT_THAT(Page()->TakeCalls(), IsSupersetOf({"onLoginApp()", R"(onSettingChanged("AutoNext"))", "reopenLastBriefPage()",
                                                   "didOutofExperienceTime()", "onEndAdDidPlay()", "closeImageViewer()"}));
}

TEST_IN_BOTH_PLAYERS(DetailPanelTest, PicturesAreLeafedThroughUntilTheViewerIsClosed) {
    BuildExampleWorld();
    Play(kFirstEpisode);
    Notify(L"ShowRightPanel", L"0");
    const CComBSTR open(L"zelvan://openPlayListImageViewer/index=7&images=a,b,c");
    m_client.model->OpenSSO(open);
    // Index 7 is beyond the three pictures and is cut to the last, shown as 3 / 3. Next then wraps
    // round to 1 / 3.
    EXPECT_EQ(TextOf(L"viewerCount"), L"3 / 3");
    Click(L"viewerNext");
    EXPECT_EQ(TextOf(L"viewerCount"), L"1 / 3");
    Click(L"viewerClose");
    EXPECT_TRUE(IsShown(L"detailTitle"));

    m_client.model->OpenSSO(open);
    m_client.model->OpenSSO(CComBSTR(L"zelvan://closePlayListImageViewer"));
    EXPECT_FALSE(IsShown(L"viewerCount"));
}

TEST_F(DetailPanelTest, TheRetryOfALivePageDescribesTheVideoThatPlaysByThen) {
    Standin::AddVideo({.vid = L"v1", .cid = L"c", .title = L"One", .info = {.needsPay = true, .columnId = L"col"}});
    // The web page would take 60 seconds, longer than the 35 waited here, so what reaches the
    // script page comes from the retry. It must describe v1, not the live that was started first.
    SetAnswer(L"WebLoadMs", 60'000);
    Play(L"zelvan://sso/pid=p");
    Play(kFirst);
    // The page is still told isPlaying as true, so that value does not follow this pause.
    m_media->Pause();
    Advance(35'000);
    EXPECT_THAT(Page()->TakeCalls("openBriefPage"),
                ElementsAre(AllOf(HasSubstr(R"("columnId":"col")"), HasSubstr(R"("title":"One")"), HasSubstr(R"("needPay":true)"),
                                  HasSubstr(R"("isPlaying":true)"), Not(HasSubstr("adJson")))));
}

TEST_F(DetailPanelTest, NativesAnswerAboutTheVideoAndThePlayer) {
    Standin::AddVideo({.vid = L"v1", .cid = L"c", .info = {.previewReason = 1, .tailDuration = 30, .previewDuration = 180}});
    SetAnswer(L"Delivered/Setup/AutoNext", 0);
    SetAnswer(L"IsRightPanelCommentUseWebView2", true);
    Play(kFirst);
    const auto page = Page();
    // The order counts: the player status is asked for three times, 1 while playing, 2 after the
    // pause and 1 again. getCurrentVid answers with the cid, and getDuration gives the whole
    // length, the preview and the tail in that order.
    const std::pair<const char*, const char*> answers[] = {
        {"getCurrentVid", R"("c")"},
        {"getDuration", "[600,180,30]"},
        {"getPlayerWindowMode", R"("regular")"},
        {"supportContinuePlay", "false"},
        {"isFullScreenShopMode", "0"},
        {"getWindowButtonHidden", "true"},
        {"isEnableWebView2CommentPage", "true"},
        {"IsEnableWebView2RightPanelComponents", "false"},
        {"getPlayerStatus", "1"},
        {"setPlayerStatusPause", "null"},
        {"getPlayerStatus", "2"},
        {"setPlayerStatusPlay", "null"},
        {"getPlayerStatus", "1"},
    };
    for (const auto& [name, answer] : answers) EXPECT_EQ(page->Native(name).Json(), answer) << name;

    page->Native("hideRightPanel");
    EXPECT_FALSE(IsShown(L"RightPanelPXFrame"));
    page->Native("openRightPanel");
    EXPECT_TRUE(IsShown(L"RightPanelPXFrame"));

    // page still holds the script page after Destroy, so its natives can be called then; they must
    // answer null instead of reaching for the player.
    m_client.model->Destroy();
    for (const char* name : {"getHostWnd", "reportFullLoadTime"}) EXPECT_TRUE(page->Native(name, "1").IsNull());
}

TEST_F(DetailPanelTest, NativesHandOnWhatFitsAndNothingElse) {
    HubEar creator(L"SetShortVideoUserInfo"), coupon(L"videoDetailDidReceivedCoupon");
    Play(kFirst);
    // A wrong type, such as the number 2 for a vid or 1 for a bool, leaves no record, and neither
    // does a list that is too short. The fifth item of setNextCidVid may be absent, which leaves
    // the last field empty. A 7 as the third item of videoDetailReady is handed on as 0.
    const struct {
        const char *name, *arguments;
        const wchar_t *record, *kept;  // null: nothing is kept
    } calls[] = {
        {"setNextCidVid", R"(["c","v2","Two","u"])", L"SetNextVideo", L"main|c|v2|Two|u|"},
        {"setNextCidVid", R"(["c","v2","Two","u","task"])", L"SetNextVideo", L"main|c|v2|Two|u|task"},
        {"setNextCidVid", R"(["c",2,"Two","u"])", L"SetNextVideo", nullptr},
        {"setPureVersion", R"(["v1",true])", L"SetPureVersion", L"main|v1|1"},
        {"setPureVersion", R"(["v1",1])", L"SetPureVersion", nullptr},
        {"setPlayerTitle", R"(["题"])", L"SetPlayerTitle", L"题"},
        {"useBackupPlayerTitle", "[]", L"UseBackupPlayerTitle", L""},
        {"videoDetailReady", R"(["a","b",7,"c",true])", L"OnFlowData", L"a|b|0|c|1"},
        {"videoDetailReady", R"(["a","b",2,"c"])", L"OnFlowData", nullptr},
        {"reportVideoStartEvent", R"(["a"])", L"LogPlayStartEvent", nullptr},
    };
    for (const auto& [name, arguments, record, kept] : calls) {
        EXPECT_TRUE(Page()->GetBridge()[name].Apply(ScriptValue::FromJson(arguments).Items()).IsNull());
        EXPECT_EQ(TakeRecords(record), kept ? std::vector<std::wstring>{kept} : std::vector<std::wstring>{}) << name << arguments;
    }

    TakeRecords(L"VideoReportEventSafety");
    // Only pairs of two strings are kept, so the entries for b, c and d fall out. Of the two
    // entries for a the later wins, which leaves a with 2.
    Page()->Native("reportVideoEndEvent", ScriptValue::FromJson(R"([["a","1"],["a","2"],["b"],["c","3","4"],["d",5]])"));
    business::LogPlayEndEvent({{"a", "2"}});
    const auto logged = TakeRecords(L"LogPlayEndEvent");
    // The direct call with that same map gives the text to compare with. Naming back() twice
    // demands exactly two records, both alike, without spelling out their format.
    EXPECT_THAT(logged, ElementsAre(logged.back(), logged.back()));
    EXPECT_THAT(TakeRecords(L"VideoReportEventSafety"), ElementsAre(L"dt_video_end|" + logged.back() + L"|100"));

    Page()->Native("setShortVideoCreatorInfo", "id", "名", 12, "head");
    Page()->Native("videoDetailDidReceivedCoupon");
    ASSERT_EQ(creator.values.size(), 1u);
    EXPECT_EQ(ScriptValue::FromJson(ToUtf8(creator.values[0])).Json(), R"(["id","名",12,"head"])");
    EXPECT_EQ(coupon.values.size(), 1u);
}

TEST_F(DetailPanelTest, CallbacksGetTheirAnswersOnceAndMayAskAgain) {
    Play(kFirst);
    const auto page = Page();
    std::vector<std::string> heard;
    const auto listener = [&](std::string name) {
        return ScriptValue::MakeFunction(
            [&heard, name](const ScriptValue& arguments) { heard.push_back(name + arguments.Json()); });
    };
    SetAnswer(L"VideoTypeResult", 4);
    // The inner request is made from within an answer. It must neither be lost nor overtake the
    // second request, hence type before again. A last argument that is no function is passed over.
    page->Native("getVideoType", "c", "v",
                 ScriptValue::MakeFunction([&] { page->Native("getVideoType", "c", "v", listener("again")); }));
    page->Native("getVideoType", "c", "v", listener("type"));
    page->Native("getVideoType", "c", "v", "no function");
    Advance(10);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("type[4]", "again[4]"));

    for (const char* change : {"subscribe", "unsubscribe"}) {
        page->Native(change, "creator");
        page->Native("checkSubscribe", "creator", listener("followed"), listener("error"));
        // Time passes in each round so that the answer comes before the next change of the
        // subscription; otherwise both might report the same state.
        Advance(10);
    }
    SetAnswer(L"SubscriptionError", 5);
    // The last listener hears of failures. With error 5 it alone is called, not the one for the
    // result.
    page->Native("checkSubscribe", "creator", listener("followed"), listener("error"));
    Advance(10);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("followed[true]", "followed[false]", "error[5]"));

    // The first answer destroys the player while the second request is still waiting. The second
    // listener must then stay silent.
    page->Native("getVideoType", "c", "v", ScriptValue::MakeFunction([&] { m_client.model->Destroy(); }));
    page->Native("getVideoType", "c", "v", listener("too late"));
    Advance(10);
    EXPECT_THAT(heard, IsEmpty());
}

}  // namespace
