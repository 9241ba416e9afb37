/*
 * Checks the popup of the video brief button from two sides: the player window that holds it and
 * the script page inside it. A test plays something, opens the popup by hovering the button or by
 * sending the hub notice that a page bar sends, then looks at what the page was told, where the
 * popup stands and which clicks and exposures were recorded. Page calls and records pile up until
 * they are taken, so some tests take them once and drop the result, to keep the setup out of what
 * they check next.
 */
#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/Control.h"
#include "Client/ZelvanDownload/VideoDownloads.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using Standin::SetAnswer;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;

namespace {

constexpr const wchar_t *kButton = L"btnVideoBrief", *kPopup = L"VideoSeriesSelectWnd";

class VideoBriefTest : public BarTest {
protected:
    VideoBriefTest() { BuildExampleWorld(); }

    static CComPtr<Standin::PlayedPage> Page() { return Standin::FindScriptPage("video-brief"); }
    void Open() {
        MoveOverVideo();
        Hover(kButton);
        Advance(1);
    }
    // As a page bar opens it, whatever buttons the bar has. The answer is what the page is told.
    std::string OpenAtPointer() {
        // The pointer first leaves for long enough that an earlier popup is gone, so that a second
        // call in the same test counts as a new opening.
        Hover(POINT{1, 1});
        Advance(200);
        const POINT at{RectOf(L"PlayerContainer").right - 20, RectOf(L"PlayerContainer").bottom - 60};
        Hover(at);
        // The notice carries a button rectangle as left, top, right, bottom. It is 18 wide and
        // high and centred on the pointer, so the pointer is inside the button it names.
        NotifyHub(L"MouseOverBtnSeriesSelect", FormatText(L"%d,%d,%d,%d", at.x - 9, at.y - 9, at.x + 9, at.y + 9).c_str());
        // Taking the calls empties the list, so the last entry belongs to this opening. An empty
        // string means that the page was not told anything.
        const auto calls = Page()->TakeCalls("UpdateVideoInfo");
        return calls.empty() ? "" : calls.back();
    }
};

TEST_IN_BOTH_PLAYERS(VideoBriefTest, AnEpisodeIsChosenWithTheMouse) {
    Play(kFirstEpisode);
    Open();
    const bool isPageBar = business::UseHighQualityPlayer();
    // The page bar's popup ends where the progress slider begins, while the classic one keeps 26
    // above the button.
    EXPECT_EQ(RectOf(kPopup).bottom, isPageBar ? RectOf(L"NewPlayerProgressSliderBar").top : RectOf(kButton).top - 26);
    EXPECT_LE(RectOf(kPopup).right, RectOf(L"PlayerContainer").right);
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), IsSupersetOf({HasSubstr(L"player_select_page|点击选集浮层|click"),
                                                                   HasSubstr(L"player||||exposure|player_select_page")}));
    // Seven steps of 10 to the left, 10 ms apart, leave the button slowly. The popup has to
    // outlive this trip, or there would be no episode to hover below.
    for (LONG way = 0; way <= 60; way += 10, Advance(10)) Hover(POINT{CenterOf(kButton).x - way, CenterOf(kButton).y});
    Hover(L"brief-a0021");  // past the button beside its own
    Advance(1000);
    Click(L"brief-a0021");
    Advance(1000);
    EXPECT_EQ(Vid(), L"a0021");
    EXPECT_FALSE(IsShown(kPopup));
    EXPECT_THAT(Page()->TakeCalls(), IsSupersetOf({"show()", "ClearVideoAllData()", "hide()"}));
}

TEST_F(VideoBriefTest, ThePageLearnsWhatKindOfVideoPlays) {
    Standin::AddVideo({.vid = L"show", .title = L"T", .info = {.kind = 10, .columnId = L"column"}});
    // The video "full" names "hidden" as the video for its part from 1 to 5. Both videos here have
    // a columnId, but only "show" has kind 10, and only its lid is expected to be "column".
    Standin::AddVideo(
        {.vid = L"full", .hiddenVideos = {{.start = 1, .end = 5, .vid = L"hidden"}}, .info = {.columnId = L"column"}});
    const auto describe = [&](const wchar_t* launchText) {
        Play(launchText);
        return OpenAtPointer();
    };
    EXPECT_EQ(describe(kFirstEpisode),
              R"(UpdateVideoInfo({"cid":"mountains","isSingleVideoMode":false,"isSmallMode":false,"lid":"","vid":"a0012"}))");
    EXPECT_EQ(
        describe(L"zelvan://sso/vid=show"),
        R"(UpdateVideoInfo({"cid":"","isSingleVideoMode":true,"isSmallMode":true,"lid":"column","title":"T","vid":"show"}))");
    EXPECT_THAT(describe(L"zelvan://sso/vid=full"), HasSubstr(R"("isSingleVideoMode":true,"isSmallMode":true,"lid":"",)"));
    EXPECT_THAT(describe(L"zelvan://sso/vid=hidden"), HasSubstr(R"("isSingleVideoMode":false)"));
    // The same video is still playing: with the switch at 0, "hidden" changes from not single to
    // single.
    SetAnswer(L"Delivered/hide_highlight_303/control_switch", 0);
    EXPECT_THAT(OpenAtPointer(), HasSubstr(R"("isSingleVideoMode":true)"));
}

TEST_IN_BOTH_PLAYERS(VideoBriefTest, OnlyASmallClassicPlayerGetsTheSmallPage) {
    Play(kFirstEpisode);
    MoveOverVideo();
    Click(L"Btn_MiniMode");
    Advance(500);
    EXPECT_THAT(OpenAtPointer(),
                HasSubstr(business::UseHighQualityPlayer() ? R"("isSmallMode":false)" : R"("isSmallMode":true)"));
}

TEST_F(VideoBriefTest, ThePageSizesItWithinTheVideo) {
    Play(kFirstEpisode);
    Open();
    const RECT video = RectOf(L"PlayerContainer");
    Page()->Native("setSize", 60, 50);
    // A height that is not a number makes the whole call void, so the width stays 60 and does not
    // become 300.
    Page()->Native("setSize", 300, "tall");
    EXPECT_EQ(Width(RectOf(kPopup)), 60);
    EXPECT_NEAR(CenterOf(kPopup).x, CenterOf(kButton).x, 1);
    // Centred on the button, a popup 20 wider than the video would stick out, so its right edge is
    // held at the video's.
    Page()->Native("setSize", Width(video) + 20, 50);
    EXPECT_EQ(RectOf(kPopup).right, video.right);
}

TEST_F(VideoBriefTest, AnEmptyPageGetsTheLastOpeningAgain) {
    Play(kFirstEpisode);
    Open();
    Hover(POINT{1, 1});
    ASSERT_FALSE(Page()->Native("isVisible").Bool());
    Page()->TakeCalls();
    TakeRecords(L"ReportClickExposure");

    // The page answers an update by reporting again that it is empty. Without a guard this would
    // recurse without end; the two outer calls must give exactly two updates.
    Page()->Answer("UpdateVideoInfo", ScriptValue::MakeFunction([] { Page()->Native("onEmpty"); }));
    Page()->Native("onEmpty");
    EXPECT_TRUE(Page()->Native("isVisible").Bool());
    Page()->Native("onEmpty");
    EXPECT_THAT(Page()->TakeCalls("UpdateVideoInfo"), SizeIs(2));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), IsEmpty());
    // The pointer is still at 1,1, away from button and popup, so the reopened popup goes by
    // itself.
    Advance(200);
    EXPECT_FALSE(IsShown(kPopup));
}

TEST_F(VideoBriefTest, ThePageHearsOfEachEndAlsoWhenItIsHidden) {
    Play(kFirstEpisode);
    Open();
    Hover(POINT{1, 1});
    ASSERT_FALSE(IsShown(kPopup));
    Page()->TakeCalls();
    m_media->ExecuteCommand(CommandId::Stop);
    // The popup is already hidden, yet both calls are expected, in this order: the page must drop
    // its data even when nobody sees it.
    EXPECT_THAT(Page()->TakeCalls(), ElementsAre("ClearVideoAllData()", "hide()"));
    Click(L"btnFullScreen");
    EXPECT_THAT(Page()->TakeCalls(), Contains("hide()"));
}

TEST_F(VideoBriefTest, ThePageHearsOfDownloads) {
    Play(kFirstEpisode);
    Open();
    Standin::SetVideoDownloadStatus(L"task", 8);
    // The page is told a little later than the status changes, hence the step of 1 ms. Status 8
    // arrives there as the word "queued".
    Advance(1);
    EXPECT_THAT(Page()->TakeCalls("updateDownloadStatus"), ElementsAre(R"(updateDownloadStatus("queued",false))"));
}

TEST_F(VideoBriefTest, OfflineTheHoverIsOnlyReported) {
    Play(kFirstEpisode);
    // Set before the hover, because the popup must not even be created: IsAbsent asks for more
    // than not being shown.
    SetAnswer(L"GetOnLine", false);
    Open();
    EXPECT_TRUE(IsAbsent(kPopup));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"点击选集浮层")));
}

TEST_F(VideoBriefTest, ARemoteSwitchMakesItsButtonThatOfTheRightPanel) {
    Play(kFirstEpisode);
    Click(kButton);
    Advance(1000);
    ASSERT_TRUE(IsShown(L"RightPanelWrapper"));

    SetAnswer(L"pc_select_episodes_brief_become_open_right_panel_wnd", true);
    // Drops the records of the first click, so that the check below sees those of the hover alone.
    TakeRecords(L"ReportClickExposure");
    Open();
    EXPECT_FALSE(IsShown(kPopup));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Not(Contains(HasSubstr(L"player_select_page"))));
    // The panel is open from the first click, so this one closes it.
    Click(kButton);
    Advance(1000);
    EXPECT_FALSE(IsShown(L"RightPanelWrapper"));
}

}  // namespace
