/*
 * Tests the popup that lists a film's definitions over the bar's button, and the login tip that
 * shows over the same button. The fixture builds the example world and adds a film with five
 * definitions. Tests play it, move the pointer or call the script page's natives, and then compare
 * window places, the media control's definition, the calls the page got and the reports made.
 * Calls and reports pile up until a Take function fetches them, so a test that expects an exact
 * list first takes what earlier steps left. The login tip's fixture builds on the first one and
 * starts logged out.
 */
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/Control.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using Standin::SetAnswer;
using testing::HasSubstr;

namespace {

constexpr const wchar_t *kButton = L"Btn_Video_Format", *kPopup = L"Video_Format_Select_Evo_Wnd";
constexpr const wchar_t* kTip = L"PlayerLoginPlayVideoFormatTipsWnd";
// The cid and vid must stay those of the video that the fixture adds, or the tests lose its five
// definitions.
constexpr const wchar_t* kFilm = L"zelvan://sso/cid=c&vid=v";

class FormatSelectTest : public BarTest {
protected:
    FormatSelectTest() {
        BuildExampleWorld();
        // The expectations below rest on these sets: uhd and hdr10 are for VIPs, and shd alone has
        // an enhanced picture.
        Standin::AddVideo({.vid = L"v",
                           .cid = L"c",
                           .definitions = {L"sd", L"shd", L"fhd", L"uhd", L"hdr10"},
                           .vipDefinitions = {L"uhd", L"hdr10"},
                           .enhancedDefinitions = {L"shd"}});
    }

    static CComPtr<Standin::PlayedPage> Page() { return Standin::FindScriptPage("player-subwindow", 1); }
    // Puts a space after each name, the last one too, so expected strings end in a space. The list
    // runs from best to worst, the reverse of the order in which the fixture adds the definitions.
    static std::string ListedNames() {
        const ScriptValue formats = Page()->Native("getFormatInfos");
        std::string names;
        for (const ScriptValue& format : formats.Items()) names += format["name"].Utf8() + ' ';
        return names;
    }
    // Hovering opens the popup, without a click. The pointer goes over the video first because a
    // floating bar may have hidden, and the button with it.
    void Open() {
        MoveOverVideo();
        Hover(kButton);
    }
    // Gives name and enhancement together, as "shd 1" for an enhanced picture and "shd 0" for a
    // plain one.
    std::wstring Definition() {
        LONG enhancement = 0;
        CComBSTR name;
        m_media->GetDefinition(&enhancement, &name);
        return FormatText(L"%s %d", name.Text(), enhancement);
    }
    // The events, of reports with that title.
    static std::vector<std::wstring> TakeExposures(const std::wstring& title) {
        // The event is what stands before the first bar of a report. This takes the reports with
        // other titles as well and drops them, so a second call for another title finds nothing
        // from before the first.
        std::vector<std::wstring> events;
        for (const std::wstring& report : TakeRecords(L"VideoReportEventSafety"))
            if (report.find(title) != report.npos) events.push_back(report.substr(0, report.find(L'|')));
        return events;
    }
};

TEST_IN_BOTH_PLAYERS(FormatSelectTest, ThePointerTravelsToADefinitionAndThePlayFollows) {
    Play(kFilm);
    Open();
    const RECT popup = RectOf(kPopup), button = RectOf(kButton);
    const bool isPageBar = business::UseHighQualityPlayer();
    EXPECT_NEAR(CenterOf(kPopup).x, CenterOf(kButton).x, 1);
    // The popup stands on the progress slider in the high quality player, and ends 26 pixels above
    // the button in the classic one.
    EXPECT_EQ(popup.bottom, isPageBar ? RectOf(L"NewPlayerProgressSliderBar").top : button.top - 26);
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"play_control_area|hover清晰度|click")));
    // The bool serves as a count: one exposure in the high quality player, none in the classic
    // one.
    EXPECT_EQ(TakeExposures(L"浮层—清晰度选项").size(), isPageBar);

    // Goes up from the button to the lowest definition in steps of 8 pixels and 200 ms. The 26
    // pixels between button and popup in the classic player take about three steps, so the popup
    // has to outlast some 600 ms between the two.
    for (LONG y = CenterOf(kButton).y; y > CenterOf(L"definition-sd").y; y -= 8) {
        Hover(POINT{CenterOf(kButton).x, y});
        Advance(200);
        ASSERT_TRUE(IsShown(kPopup)) << y;
    }
    Click(L"definition-sd");
    EXPECT_EQ(Definition(), L"sd 0");
    EXPECT_EQ(TextOf(kButton), L"标清");
    EXPECT_FALSE(IsShown(kPopup));
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(FormatSelectTest, AnEnhancedPictureStaysSoWhereItsDefinitionOffersIt) {
    Play(L"zelvan://sso/cid=riverfilm&vid=river_zh");
    m_media->SetDefinition(L"shd", 1, TRUE);
    // The rows build on each other: enhancement is on at the start, stays on from shd to fhd, and
    // drops to 0 at sd, which does not offer it.
    for (const auto& [row, definition] :
         {std::pair{L"definition-shd", L"shd 1"}, {L"definition-fhd", L"fhd 1"}, {L"definition-sd", L"sd 0"}}) {
        Open();
        Click(row);
        EXPECT_EQ(Definition(), definition);
        // Leaves the button for a while, so that the next round's hover is a new one.
        Hover(POINT{1, 1});
        Advance(300);
    }
}

TEST_F(FormatSelectTest, ClosesWithThePointerAndTheBarsAndStaysShutOffline) {
    Play(kFilm);
    // Drops the calls made by starting the play, since the list below must hold just one show and
    // one hide.
    Page()->TakeCalls();
    Open();
    EXPECT_TRUE(Page()->Native("visible").Bool());
    Hover(kVideoPoint);
    EXPECT_FALSE(Page()->Native("visible").Bool());
    EXPECT_THAT(Page()->TakeCalls(), ElementsAre("show()", "hide()"));

    Open();
    FireCtrlEvent(MediaEvent::BarState, {ULONG{2}});
    EXPECT_FALSE(IsShown(kPopup));

    SetAnswer(L"GetOnLine", false);
    Open();
    EXPECT_FALSE(IsShown(kPopup));

    Page()->TakeCalls();
    TakeRecords(L"SetPopupState");
    m_media->ExecuteCommand(CommandId::FullScreen);
    // The popup has been shut since the offline hover, so this hide comes from entering full
    // screen and does not depend on an open popup.
    EXPECT_THAT(Page()->TakeCalls(), Contains("hide()")) << "also while no popup is open";
    EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"PopWnd|0"));
}

TEST_F(FormatSelectTest, NativesTakeOnlyWhatFits) {
    Play(kFilm);
    Open();
    const RECT before = RectOf(kPopup);
    const std::wstring definition = Definition();
    // One argument too few, a text in place of a number, and a format without its enhancement:
    // each call must leave both the place and the definition as they were.
    Page()->Native("resize", 100);
    Page()->Native("resize", "100", 100);
    Page()->Native("setFormat", "sd");
    EXPECT_EQ(RectOf(kPopup), before);
    EXPECT_EQ(Definition(), definition);

    Page()->Native("resize", 300, 100);
    EXPECT_EQ(Width(RectOf(kPopup)), 300);
    // The bottom edge stays where it was, so a new height moves the top and the popup keeps its
    // distance from the bar.
    EXPECT_EQ(RectOf(kPopup).bottom, before.bottom);
    Page()->Native("setFormat", "shd", 1);
    EXPECT_EQ(Definition(), L"shd 1");
    EXPECT_EQ(Page()->Native("getFormat").Utf8(), "shd");
}

TEST_F(FormatSelectTest, ThePageHearsOfVideosTheSkinAndWhatWasSaidWhileItLoaded) {
    // Both answers have to stand before the play, since the page is told of the free 1080p as the
    // play starts.
    SetAnswer(L"CheckAllowLoginPlayVideoFormat", true);
    SetAnswer(L"IsLoginPlayFormatVideoType", true);
    Play(kFilm);
    EXPECT_THAT(Page()->TakeCalls(), Contains("setVideoFormat1080pFreeAfterLogin(true)"));
    Play(kFirstEpisode);
    EXPECT_THAT(Page()->TakeCalls(), Contains("update()"));
    Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, TRUE);
    EXPECT_THAT(Page()->TakeCalls(), ElementsAre("switchCurrentTheme(true)"));
}

TEST_F(FormatSelectTest, TheListLeavesOutWhatCannotBePlayed) {
    // Each row sets all four inputs, so none depends on the row before. The rights value counts in
    // lower case only: "TRUE" changes nothing, "true" removes uhd and hdr10, and HDR support
    // brings hdr10 back. The kit removes uhd unless it runs in its own process.
    const struct {
        const wchar_t* noRights;
        bool hdr, kit, kitInOwnProcess;
        const char* names;
    } kCases[] = {
        {L"", false, false, false, "hdr10 uhd fhd shd sd "}, {L"TRUE", false, false, false, "hdr10 uhd fhd shd sd "},
        {L"true", false, false, false, "fhd shd sd "},       {L"true", true, false, false, "hdr10 fhd shd sd "},
        {L"", false, true, false, "hdr10 fhd shd sd "},      {L"", false, true, true, "hdr10 uhd fhd shd sd "},
    };
    Play(kFilm);
    for (const auto& row : kCases) {
        // The key ends in the film's cid, so the value applies to that film.
        business::SetCommonInfo(L"nocopyright_c", row.noRights);
        SetAnswer(L"IsHdrSupported", row.hdr);
        SetAnswer(L"IsOrvionEnableMxpPlayer", row.kit);
        SetAnswer(L"IsMainMXPPlayerSubProcessEnable", row.kitInOwnProcess);
        EXPECT_EQ(ListedNames(), row.names) << &row - kCases;
    }
}

TEST_F(FormatSelectTest, EntriesDifferForVideosAndLives) {
    Play(kFilm);
    // Entry 3 is shd, after hdr10, uhd and fhd; it is the one the fixture adds as enhanced.
    EXPECT_EQ(Page()->Native("getFormatInfos")[3]["superResolutionStatus"].Int(), 1);
    EXPECT_EQ(Page()->Native("getFormatInfos")[1].Json(),
              R"({"formatDefnrate":"","name":"uhd","playType":1,"streamId":"","superResolutionStatus":0,)"
              R"("titleInfo":{"rateTitle":"","resolutionTitle":"4K","vipTag":"VIP专属"},"vip":false,"vipFormatFlag":1})");

    // The live shares the film's cid, for which the rights value is now "true". That value would
    // take uhd from the film's list, yet the live still lists it first.
    Standin::AddVideo({.cid = L"c", .pid = L"p", .sid = L"s", .definitions = {L"hd", L"uhd"}, .vipDefinitions = {L"uhd"}});
    business::SetCommonInfo(L"nocopyright_c", L"true");
    SetAnswer(L"pc_video_format_vip_tag_text", L"会员");
    Play(L"zelvan://sso/pid=p");
    EXPECT_EQ(Page()->Native("getFormatInfos")[0].Json(),
              R"({"formatDefnrate":"","name":"uhd","playType":2,"streamId":"s","superResolutionStatus":0,)"
              R"("titleInfo":{"rateTitle":"","resolutionTitle":"4K","vipTag":"会员"},"vip":true,"vipFormatFlag":0})");
}

// Sets up the case in which the tip may show: nobody is logged in, and both answers say that a
// login unlocks the definition. Showing it still takes TellVideoType after a play.
class LoginTipTest : public FormatSelectTest {
protected:
    LoginTipTest() {
        Standin::LogOut();
        SetAnswer(L"CheckAllowLoginPlayVideoFormat", true);
        SetAnswer(L"IsLoginPlayFormatVideoType", true);
    }
    // Reads cid and vid from the media control, so the event names the video playing now; call it
    // after Play.
    void TellVideoType() {
        CComBSTR cid, vid;
        m_media->GetCid(&cid);
        m_media->GetVid(&vid);
        FireCtrlEvent(MediaEvent::VideoType, {cid.Text(), vid.Text(), LONG{VIDEOTYPE_FREE_AFTER_LOGIN}});
    }
    static std::vector<std::wstring> TakeTipReports() { return TakeExposures(L"浮层—登录即享1080p"); }
};

TEST_IN_BOTH_PLAYERS(LoginTipTest, ShowsOverTheButtonForFiveSecondsOncePerVideo) {
    Play(kFilm);
    MoveOverVideo();
    Hover(L"Btn_Play");  // which keeps a floating bar
    TellVideoType();
    ASSERT_TRUE(IsShown(kTip));
    // Moves the window while the tip is up. The checks after 4900 ms compare it with the button's
    // new place, so it must have followed.
    SetWindowPos(PlayerWindow(), nullptr, PlayerRect().left + 3, PlayerRect().top, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    Advance(4900);
    EXPECT_NEAR(CenterOf(kTip).x, CenterOf(kButton).x, 1);
    EXPECT_EQ(RectOf(kTip).bottom, RectOf(kButton).top - 4);
    Advance(100);
    TellVideoType();
    MoveOverVideo();
    EXPECT_TRUE(IsAbsent(kTip));
    // Running out of time reports no end, unlike the end by another play further down. The single
    // entry also shows that the second event for the same video brought no second tip.
    EXPECT_THAT(TakeTipReports(), ElementsAre(L"dt_imp"));

    Play(kFirstEpisode);
    TellVideoType();
    EXPECT_TRUE(IsShown(kTip));
    Play(kFilm);
    EXPECT_TRUE(IsAbsent(kTip));
    EXPECT_THAT(TakeTipReports(), ElementsAre(L"dt_imp", L"dt_imp_end"));
}

TEST_F(LoginTipTest, StaysOnTheScreenAndPointsAtTheButton) {
    Play(kFilm);
    const LONG edge = MonitorRect().right;
    // Puts the button's centre 30 pixels from the screen's right edge. With an edge at 1920 and
    // the centre at 700, the window moves by 1190 and the centre lands on 1890. A tip centred
    // there would overhang, so it stops at the edge and just its arrow stays over the button.
    SetWindowPos(PlayerWindow(), nullptr, PlayerRect().left + edge - 30 - CenterOf(kButton).x, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER);
    TellVideoType();
    EXPECT_EQ(RectOf(kTip).right, edge);
    EXPECT_NEAR(CenterOf(L"frmArrowDown").x, edge - 30, 1);
}

TEST_F(LoginTipTest, KeysControlThePlayWhileItShowsAndAfterwards) {
    Play(kFilm);
    // The keys need the player in the foreground, and the tip must not take them from it, neither
    // by showing nor by going.
    SetForegroundWindow(PlayerWindow());
    TellVideoType();
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
    Advance(5000);
    Press(VK_SPACE);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(LoginTipTest, PointingAtTheButtonEndsItForGood) {
    Play(kFilm);
    TellVideoType();
    Open();
    EXPECT_TRUE(IsAbsent(kTip));
    EXPECT_TRUE(IsShown(kPopup));
    Hover(kVideoPoint);
    // Another video normally gets a tip of its own; once the user has pointed at the button it
    // does not.
    Play(kFirstEpisode);
    TellVideoType();
    EXPECT_TRUE(IsAbsent(kTip));
}

TEST_F(LoginTipTest, GoesWhenTheUserOpensTheMainWindow) {
    Play(kFilm);
    TellVideoType();
    Click(L"Btn_Awaken");
    EXPECT_THAT(TakeTipReports(), ElementsAre(L"dt_imp", L"dt_imp_end"));
}

TEST_F(LoginTipTest, WaitsForAFloatingBarAndGoesWithIt) {
    Play(kFilm);
    Click(L"btnFullScreen");
    Hover(kVideoPoint);
    // Long enough for the full screen bar to hide, so the tip is asked for with no button to stand
    // over. It waits and comes with the bar.
    Advance(6000);
    TellVideoType();
    EXPECT_TRUE(IsAbsent(kTip));
    MoveOverVideo();
    EXPECT_TRUE(IsShown(kTip));
    // Less than the tip's own five seconds, so it is the hiding bar that ends it here, and this
    // end is reported.
    Advance(4500);
    EXPECT_TRUE(IsAbsent(kTip));
    EXPECT_THAT(TakeTipReports(), ElementsAre(L"dt_imp", L"dt_imp_end"));
}

TEST_F(LoginTipTest, GoesWhenTheUserHasLoggedInAlsoWhileItWaits) {
    Play(kFilm);
    TellVideoType();
    EXPECT_TRUE(IsShown(kTip));
    Standin::LogIn({.vuid = L"1"});
    EXPECT_TRUE(IsAbsent(kTip));

    Standin::LogOut();
    Click(L"btnFullScreen");
    Play(kFirstEpisode);
    Hover(kVideoPoint);
    Advance(6000);
    TellVideoType();
    // The tip is still waiting for the bar at this point, so logging in has to drop the request
    // and not just close a visible window.
    Standin::LogIn({.vuid = L"1"});
    MoveOverVideo();
    EXPECT_TRUE(IsAbsent(kTip));
}

TEST_F(LoginTipTest, NotForThoseWhoAreLoggedInOrHaveTheDefinition) {
    Play(kFilm);
    m_media->SetDefinition(L"fhd", 0, TRUE);
    TellVideoType();
    m_media->SetDefinition(L"sd", 0, TRUE);
    Standin::LogIn({.vuid = L"1"});
    TellVideoType();
    // Taken once for both cases: logged out but already at fhd, and at sd but logged in.
    EXPECT_THAT(TakeTipReports(), IsEmpty());
}

TEST_F(LoginTipTest, WhereLoginUnlocksNothingTheBestFreeDefinitionPlays) {
    // Overrides the answer given by the fixture's constructor.
    SetAnswer(L"IsLoginPlayFormatVideoType", false);
    Play(kFilm);
    m_media->SetDefinition(L"fhd", 0, TRUE);
    FireCtrlEvent(MediaEvent::VideoType, {L"c", L"other", LONG{0}});  // a page has asked
    EXPECT_EQ(Definition(), L"fhd 0");
    TellVideoType();
    // With no login to unlock it, fhd gives way to shd, the best definition below it, and the
    // enhanced picture that shd offers is switched on.
    EXPECT_EQ(Definition(), L"shd 1");
    EXPECT_TRUE(IsAbsent(kTip));
}

}  // namespace
