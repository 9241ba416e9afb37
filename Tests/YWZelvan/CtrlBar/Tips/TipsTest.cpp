// The tips over the video, as the media control and the hub ask for them.
#include "Client/Corva/Corva.h"
#include "Client/LQ/Servers.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"
#include "Windows/Messages.h"

namespace {

using Standin::SetAnswer;
using testing::HasSubstr;

class TipsTest : public BarTest {
protected:
    // The play starts here, so a test's first tip already meets a running video.
    TipsTest() { Play(kVideo); }

    // Pumps the messages before it returns, so that a check can follow at once. The default value
    // of 0 leaves a tip the time of its type.
    void Tip(LONG type, const wchar_t* text, const CComVariant& value = LONG{0}) {
        m_media->ShowTip(type, text, value, CComVariant(LONG{0}));
        Standin::PumpMessages();
    }
    // What the upper bubble says: its link in angle brackets, then its buttons.
    std::wstring Said() {
        // No bubble gives an empty text, which is how the tests below recognise that a tip has
        // ended.
        if (IsAbsent(L"PlayerTipsWnd")) return {};
        std::wstring said;
        // The text is split into runs. A run that yields no plain text counts as the link, whose
        // words come from the pay element, so "a[b]c[d]" reads as "a<b>c[d]".
        for (const auto& run : GetChildren(Find(L"linkTips"))) {
            CComBSTR text;
            if (const auto plain = QueryFor<IYWStatic>(run)) plain->GetText(&text);
            said += text.IsEmpty() ? L"<" + TextOf(L"pay") + L">" : text.Text();
        }
        for (const wchar_t* button : {L"btn1", L"btn2"})
            if (IsShown(button)) said += L" | " + TextOf(button);
        return IsShown(L"btnClose") ? said + L" | x" : said;
    }
    // Checks the time to within a millisecond: for 3000 the same words must stand at 2999 and be
    // gone at 3001. The time must be at least 1, since 0 would wrap around in the subtraction, and
    // a tip has to be up already.
    void ExpectToStayFor(uint32_t ms) {
        const std::wstring said = Said();
        EXPECT_NE(said, L"");
        Advance(ms - 1);
        EXPECT_EQ(Said(), said);
        Advance(2);
        EXPECT_EQ(Said(), L"");
    }
    // The common part equals the rectangle only if all of it lies in the video. An empty rectangle
    // has no common part and fails too.
    bool IsInVideo(Name name) {
        const RECT rect = RectOf(name), video = View().video;
        RECT inside;
        return IntersectRect(&inside, &rect, &video) && inside == rect;
    }
    const PlayerView& View() { return FindPlayerWindow()->GetView(); }
    RECT Bubble() { return RectOf(L"PlayerTipsWnd"); }
};

TEST_F(TipsTest, EachTypeHasItsButtonsAndItsTime) {
    struct Case {
        LONG type;
        const wchar_t *text, *said;
        uint32_t ms;  // 0: it stays
        CComVariant value = LONG{0};
    };
    // A positive LONG sets the time for types 2 and 3, while a negative one or a double leaves the
    // usual 3000. Type 5 ignores the value, and type 4 takes a bool. For type 9 the first filled
    // pair of brackets makes a link and the tip stays; with empty or reversed brackets the text
    // remains as it is and the tip ends after 5000.
    const Case cases[] = {
        {2, L"a[b]", L"a[b]", 3000},
        {2, L"a", L"a", 8000, LONG{8000}},
        {2, L"a", L"a", 3000, LONG{-5}},
        {2, L"a", L"a", 3000, 8000.0},
        {3, L"a", L"a", 500, LONG{500}},
        {17, L"a", L"a", 3000},
        {5, L"a", L"a", 3000, LONG{500}},
        {18, L"a", L"a", 1000},
        {15, L"a", L"a", 5000},
        {16, L"a", L"a", 5000},
        {14, L"a", L"a | x", 5000},
        {4, L"a", L"a | x", 0, true},
        {6, L"a", L"a | x", 0},
        {7, L"a", L"a | 刷新重试 | 修复与反馈 | x", 0},
        {8, L"a", L"a | 点击修复声卡驱动 | x", 0},
        {11, L"a", L"a | 网络诊断 | 修复与反馈 | x", 0},
        {9, L"a[b]c[d]", L"a<b>c[d] | x", 0},
        {9, L"a[]b", L"a[]b | x", 5000},
        {9, L"a]b[c", L"a]b[c | x", 5000},
        {2, L"a", L"a", 3000},
        {99, L"a", L"a | x", 0},  // nothing else would end it
    };
    // Each round ends with no tip up, by time or by the button, so the next type does not meet a
    // steady one underneath.
    for (const Case& tip : cases) {
        SCOPED_TRACE(tip.type);
        Tip(tip.type, tip.text, tip.value);
        EXPECT_EQ(Said(), tip.said);
        if (tip.ms) {
            ExpectToStayFor(tip.ms);
            continue;
        }
        // Longer than the 5000 that the timed types take by default, so a tip still there has no
        // such time.
        Advance(6000);
        Click(L"btnClose");
        EXPECT_EQ(Said(), L"");
    }
}

TEST_F(TipsTest, ASteadyTipOutlastsWhatComesOverIt) {
    constexpr const wchar_t* kError = L"error | 网络诊断 | 修复与反馈 | x";
    // Type 14 would end by itself after 5000. The error replaces it, and its timer must not close
    // the error later.
    Tip(14, L"brief");
    Tip(11, L"error");
    // None of these three displaces the error: neither the brief type 5 nor the steady types 9 and
    // 6 without text.
    Tip(5, L"minor");
    Tip(9, L"");
    Tip(6, L"");
    EXPECT_EQ(Said(), kError);
    Tip(2, L"notice");
    EXPECT_EQ(Said(), L"notice");
    // By now the notice's 3000 and the first tip's 5000 have both passed, and the error must be
    // back.
    Advance(6000);
    EXPECT_EQ(Said(), kError) << "neither the notice's time nor the brief tip's ends it";
    Tip(18, L"fast");
    Advance(1000);
    EXPECT_FALSE(IsShown(L"playspeed"));
    Tip(12, L"");
    EXPECT_EQ(Said(), L"");

    // Type 12 ended the network error above but leaves the sound tip alone. That one goes with
    // type 4 and the value false.
    Tip(8, L"sound");
    Tip(12, L"");
    EXPECT_THAT(Said(), HasSubstr(L"sound"));
    Tip(4, L"", false);
    EXPECT_EQ(Said(), L"");
}

TEST_F(TipsTest, TheTimeMayRunOnAWorker) {
    SetAnswer(L"IsWorkThreadTimerEnable", true);
    Tip(2, L"first");
    // The first tip has 1000 ms left when the second replaces it. If its timer still counted, the
    // second would end after 1000 instead of 3000.
    Advance(2000);
    Tip(2, L"second");
    ExpectToStayFor(3000);
    Tip(2, L"last");
    // Destroys the player with a timer pending, then lets more than its 3000 ms pass, so the
    // worker's timer must cope with a player that has gone.
    m_client.model->Destroy();
    Advance(4000);
}

TEST_IN_BOTH_PLAYERS(TipsTest, ClosesWithThePlayAndGoesWithThePlayer) {
    // Each way must end the steady error as well as the notice over it; if the notice alone went,
    // the error would show again. The hidden case also asks for a tip while the host is hidden,
    // and that one must not turn up afterwards.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"asked", [this] { Tip(1, L""); }},
        {"stopped", [this] { m_media->ExecuteCommand(CommandId::Stop); }},
        {"hidden", [this] { m_client.model->SetHostHidden(TRUE), Tip(6, L"unseen"), m_client.model->SetHostHidden(FALSE); }},
        {"closed",
         [this] { business::SetCommonInfo(L"change_language_tip", L"changing"), m_client.model->Close(), Play(kVideo); }},
        {"pay mask", [] { FindPlayerWindow()->SetCover(&Covers::payMask, true); }},
        {"end page", [] { FindPlayerWindow()->SetCover(&Covers::endPage, true); }},
    };
    for (const auto& [name, close] : ways) {
        Tip(6, L"error");
        Tip(3, L"notice");
        close();
        EXPECT_EQ(Said(), L"") << name;
    }

    Tip(6, L"another language");
    // With this value set, the tip lasts into the next play when one video follows another
    // directly. The closed case above sets it too, but there the player closes in between and the
    // tip ends.
    business::SetCommonInfo(L"change_language_tip", L"changing");
    Play(L"zelvan://sso/vid=dubbed");
    EXPECT_EQ(Said(), L"another language | x");
    m_media->ExecuteCommand(CommandId::Minimize);
    Standin::PumpMessages();
    EXPECT_EQ(Said(), L"");
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
    EXPECT_EQ(Said(), L"another language | x");

    // A steady tip returns after minimizing, as just seen. A notice does not, and neither does the
    // steady tip under it.
    Tip(2, L"notice");
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
    EXPECT_EQ(Said(), L"");
}

TEST_IN_BOTH_PLAYERS(TipsTest, KeepsItsPlaceAboveTheBarAndLeavesTheFocus) {
    const HWND focus = GetFocus();
    // A link makes the tip stay, so the same bubble is there for all the changes below, also after
    // the click.
    Tip(9, L"[pay]");
    Click(L"pay");
    EXPECT_EQ(GetFocus(), focus);

    // The changes add up, each starting from the window that the one before left, so their order
    // is part of the test.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"sized", [this] { Resize(1000); }},
        {"moved", [this] { MoveWindow(PlayerWindow(), 30, 40, 1100, 650, TRUE); }},
        {"panel", [] { FindPlayerWindow()->ToggleRightPanel(/*byUser=*/false); }},
        {"mini", [] { FindPlayerWindow()->EnterMiniMode(); }},
        {"full screen", [this] { m_media->ExecuteCommand(CommandId::FullScreen); }},
    };
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        change();
        // Brings a floating bar back, without which there is no play button to compare with.
        MoveOverVideo();
        const RECT video = RectOf(L"PlayerContainer");
        EXPECT_EQ(Bubble().left, video.left + 10);
        // The bubble keeps 21 pixels from whatever part of the bar lies over the video; where none
        // does, that is the distance to the video's bottom.
        EXPECT_EQ(Bubble().bottom, video.bottom - View().barOverVideo - 21);
        EXPECT_LT(Bubble().bottom, RectOf(L"Btn_Play").top);
    }
}

TEST_IN_BOTH_PLAYERS(TipsTest, TheOtherPlacesLeaveTheRightPanelFree) {
    FindPlayerWindow()->ShowRightPanel();
    const RECT video = View().video, window = PlayerRect();
    // If the panel took no width, the right edges would be equal and the checks below would prove
    // nothing.
    ASSERT_LT(video.right, window.right);
    Tip(15, L"right");
    EXPECT_EQ(Bubble().right, video.right - 10);
    EXPECT_EQ(Bubble().bottom, video.bottom - View().barOverVideo - 16);
    Tip(1, L"");
    NotifyHub(L"PlayerShowCenterTips", L"center");
    EXPECT_NEAR(CenterOf(L"PlayerTipsWnd").x, (video.left + video.right) / 2, 1);
    // Across, the centre is that of the video without the panel; downwards it is that of the whole
    // window. One pixel of tolerance covers the halving of odd sizes.
    EXPECT_NEAR(CenterOf(L"PlayerTipsWnd").y, (window.top + window.bottom) / 2, 1);
    EXPECT_NE(NameOf(WindowFromPoint(CenterOf(L"PlayerTipsWnd"))), L"PlayerTipsWnd") << "the video keeps the pointer";
    NotifyHub(L"PlayerShowBottomTips", L"bottom");
    EXPECT_NEAR(CenterOf(L"PlayerTipsWnd").x, (video.left + video.right) / 2, 1);
    EXPECT_EQ(Bubble().bottom, window.bottom - 119);
}

TEST_IN_BOTH_PLAYERS(TipsTest, AnyTextStaysInTheVideoWithItsButtons) {
    // One text without a space to break at, and one of 200 short lines with two kinds of line
    // break, so both width and height are put under pressure.
    const std::wstring longText(200'000, L'长');
    std::wstring lines;
    for (int i = 0; i < 100; ++i) lines += L"a\r\nb\u2028";
    for (const bool mini : {false, true}) {
        if (mini) FindPlayerWindow()->EnterMiniMode();
        for (const std::wstring& text : {longText, lines}) {
            // Type 7 comes last because its bubble has the close button that is checked after the
            // loop.
            for (const LONG type : {2, 3, 17, 15, 7}) {
                // Closes the last tip first, so that each type is laid out afresh.
                Tip(1, L"");
                Tip(type, text.c_str());
                EXPECT_TRUE(IsInVideo(L"PlayerTipsWnd")) << type;
            }
            EXPECT_TRUE(IsInVideo(L"btnClose"));
            // The link stands between two oversized texts, and must still end up where the user
            // can click it.
            Tip(9, (text + L"[pay]" + text).c_str());
            EXPECT_TRUE(IsInVideo(L"pay"));
        }
    }
    Tip(2, L"");
    EXPECT_EQ(Said(), L"");
}

TEST_F(TipsTest, TextIsSmallerInASmallVideoAndBesideRecommendations) {
    Tip(6, L"some words");
    const LONG large = Width(Bubble());
    SetRecommendOfEndShowStatus(1);
    Resize(1000);
    const LONG small = Width(Bubble());
    EXPECT_LT(small, large);
    // Takes the recommendations away again, so that the small text is now due to mini mode alone.
    // The same width shows that there is one small size, not two.
    SetRecommendOfEndShowStatus(0);
    FindPlayerWindow()->EnterMiniMode();
    // Lets the announcement of the mode run out, since the width is to be that of the steady tip
    // below it.
    Advance(3000);
    EXPECT_EQ(Width(Bubble()), small);
    FindPlayerWindow()->LeaveMiniMode();
    Advance(3000);
    EXPECT_EQ(Width(Bubble()), large);
}

TEST_F(TipsTest, ThePlayerAnnouncesItsModes) {
    // The order matters, since the first full screen command enters that mode and the second one
    // leaves it.
    const std::pair<CommandId, const wchar_t*> steps[] = {
        {CommandId::FullScreen, L"已切换至全屏，按ESC退出全屏"},
        {CommandId::FullScreen, L"已退出全屏"},
        {CommandId::EnterMiniMode, L"已切换至精简模式"},
        {CommandId::LeaveMiniMode, L"已切换至标准模式"},
        {CommandId::SetTopmost, L"总在最前"},
    };
    for (const auto& [command, said] : steps) {
        m_media->ExecuteCommand(command);
        Standin::PumpMessages();
        EXPECT_EQ(Said(), said);
    }
}

TEST_F(TipsTest, ToastsOfTheHubSurviveAnyDuration) {
    // The duration is in seconds. Without one a toast stays 5000 ms; a negative number or a word
    // gives 3000.
    const std::pair<const wchar_t*, uint32_t> durations[] = {
        {L"&duration=2", 2000}, {L"", 5000}, {L"&duration=-4", 3000}, {L"&duration=soon", 3000}};
    for (const auto& [duration, ms] : durations) {
        // The text is decoded to a Chinese character, a space and "%s", which must come out as it
        // is and not be used as a format.
        NotifyHub(L"Toast-Command-Player", CString(L"zelvan://toast/msg=%E5%A5%BD%20%25s") + duration);
        EXPECT_EQ(Said(), L"好 %s");
        ExpectToStayFor(ms);
    }
    // In milliseconds this is 4294968000, which exceeds 32 bits by 704. A wrapped product would
    // end the toast after 704 ms, so it must still be up at 2000.
    NotifyHub(L"Toast-Command-Player", L"zelvan://toast/msg=long&duration=4294968");
    Advance(2000);
    EXPECT_EQ(Said(), L"long");
}

TEST_F(TipsTest, ButtonsAndLinkCallTheClient) {
    Tip(8, L"sound");
    Click(L"btn1");
    Tip(9, L"[pay]");
    Click(L"pay");
    EXPECT_THAT(TakeRecords(L"ExecuteCommand"), Contains(L"10001"));
    EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(L"2|cmd=190&actionid=326"));
    // Complains first and retries second, because the retry closes the tip and its buttons. The
    // list of opened addresses follows the order of the clicks, with the driver repair first.
    Tip(7, L"failed");
    Click(L"btn2");
    Click(L"btn1");
    EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                ElementsAre(L"zelvan://repairDirver/type=2", L"zelvan://repaircomplain/parent=player&", HasSubstr(kVideo)));
    EXPECT_EQ(Said(), L"");
    Advance(300);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(TipsTest, FeedbackOpensAlsoAfterThePlayerHasGone) {
    SetAnswer(L"IsUploadLogEnable", true);
    SetAnswer(L"GetCurrentFeedbackPageUrl", L"https://a/?b&c");
    SetAnswer(L"GetHistoryFeedbackPageUrl", L"https://d");
    // Empties the records, so that the one start counted below belongs to showing this tip, before
    // any click.
    TakeRecords(L"StartUp");
    Tip(11, L"no network");
    EXPECT_EQ(TakeRecords(L"StartUp").size(), 1u);
    TakeRecords(L"RunUploadLogProcess");
    tagBaseArg click{.id = YWM_CLICK};  // without the turn of the message loop that follows a real one
    Util::YW::DispatchFrameMsg(QueryFor<IYWFrame>(Find(L"btn1")), &click);
    // The click has been dispatched but no message loop has run since, so the rest of its work
    // finds the player destroyed and must still open the page.
    m_client.model->Destroy();
    std::vector<std::wstring> opened;
    // The records are stored inside the condition because taking them empties the list; a second
    // take afterwards would come back empty.
    Standin::PumpUntil([&] { return !(opened = TakeRecords(L"OpenZelvan")).empty(); });
    // The inner addresses are escaped, so that their own question marks and ampersands do not
    // split the outer one.
    EXPECT_THAT(opened, ElementsAre(L"zelvan://sso/question_feedbackurl=https%3A%2F%2Fa%2F%3Fb%26c"
                                    L"&history_feedbackurl=https%3A%2F%2Fd&feedback_tab_index=0"));
    EXPECT_THAT(TakeRecords(L"GetCurrentFeedbackPageUrl"), ElementsAre(HasSubstr(L"1|columnplayer_a0012|no network|")));
    EXPECT_THAT(TakeRecords(L"RunUploadLogProcess"),
                ElementsAre(testing::AllOf(testing::StartsWith(L"0x0|1|Orvion.dll|1|"), testing::EndsWith(L"|0||"))));
}

TEST_F(TipsTest, TheLongPressHintComesOnceForAUser) {
    Tip(18, L"fast");
    EXPECT_TRUE(IsShown(L"multispeedtip"));
    // The hint lasts 5000 ms from its first showing, and the second tip does not renew it. That
    // tip, up from 4500 to 5500, is still there when the hint goes at 5000, so its bubble gets
    // narrower while it shows.
    Advance(4500);
    Tip(18, L"fast");
    const LONG withHint = Width(Bubble());
    Advance(500);
    EXPECT_FALSE(IsShown(L"multispeedtip"));
    EXPECT_LT(Width(Bubble()), withHint - 150);
    // Stored under the user's own key, which is why the player created anew below shows the speed
    // without the hint.
    EXPECT_EQ(GetConfigString(L"HotKeyPlaySpeed", L"user" + GetUserGuid(), L""), GetUserGuid());

    Recreate();
    Play(kVideo);
    Tip(18, L"fast");
    EXPECT_TRUE(IsShown(L"playspeed"));
    EXPECT_FALSE(IsShown(L"multispeedtip"));
    Tip(2, L"other");
    EXPECT_FALSE(IsShown(L"playspeed"));
}

// Letters have whole pixels, so that a text gets wider than the scale.
TEST_F(TipsTest, TheLongPressHintIsWholeAtEveryScale) {
    for (const float scale : {1.f, 1.25f, 1.75f}) {
        Standin::SetMonitors({{.area = {0, 0, 2240, 1400}, .work = {0, 0, 2240, 1400}, .scale = scale}});
        // The player is created again for each scale, after the monitor has been set.
        Recreate();
        Play(kVideo);
        Tip(18, L"fast");
        const auto hint = Find(L"multispeedtip");
        // The size the text asks for without limits must fit into the room it got, or its end
        // would be cut off.
        SIZE text, room;
        hint->CalcSize(-1, -1, &text);
        hint->GetSize(&room);
        EXPECT_GE(room.cx, text.cx) << scale;
    }
}

TEST_F(TipsTest, EachTipIsReported) {
    const ElementReports reports(L"");
    Tip(2, L"any");
    // This one text is reported under a name of its own, while any other tip has an empty name.
    Tip(3, L"您正在使用家庭子身份，此功能将后续逐步支持");
    EXPECT_THAT(TakeRecords(L"ReportElementEvent"),
                ElementsAre(L"|3|pgid=page_detail_left;dt_pgid=page_detail_left;", HasSubstr(L"toast_identity_limit|3|")));
}

TEST_IN_BOTH_PLAYERS(TipsTest, TheCardShowsTheLatestNextVideoWithItsOwnPicture) {
    constexpr ARGB kRed = 0xFFFF0000, kBlue = 0xFF0000FF;
    // The slow picture arrives after the quick one, although it was announced first. The card must
    // not let it replace the picture of the later video.
    Standin::Serve("https://p/slow", [](auto&) { return Standin::ServerAnswer{.body = SolidPicture(kRed), .delayMs = 500}; });
    Standin::Serve("https://p/quick", [](auto&) { return Standin::ServerAnswer{SolidPicture(kBlue)}; });
    const auto announce = [](const wchar_t* title, const wchar_t* picture) {
        CreateSibling<IPlayerPageDetailInfoMgr>()->SetNextVideo(L"main", L"c", L"v", title, picture, L"");
    };
    // Asking does nothing while no next video is known, nor after one was announced without a
    // picture.
    Tip(13, L"", true);
    announce(L"without a picture", L"");
    Tip(13, L"", true);
    EXPECT_TRUE(IsAbsent(L"PlayerNextInfoWnd"));

    announce(L"first", L"https://p/slow");
    announce(L"second", L"https://p/quick");
    EXPECT_TRUE(IsAbsent(L"PlayerNextInfoWnd")) << "nobody has asked for this one";
    Tip(13, L"", true);
    // The card shows at once and its picture only when it has loaded.
    EXPECT_FALSE(IsShown(L"nextImage"));
    Advance(1000);
    EXPECT_EQ(TextOf(L"subTitle"), L"second");
    EXPECT_EQ(PixelAt(CenterOf(L"nextImage")), kBlue);
    const LONG bottom = View().video.bottom - View().barOverVideo - 20;
    // The card measures 390 by 80 pixels, 10 from the video's left edge and 20 above the bar.
    EXPECT_EQ(RectOf(L"PlayerNextInfoWnd"), (RECT{View().video.left + 10, bottom - 80, View().video.left + 400, bottom}));
    Tip(2, L"notice");
    // Moves up by 40 to make room for the notice below it.
    EXPECT_EQ(RectOf(L"PlayerNextInfoWnd").bottom, bottom - 40);
    MoveWindow(PlayerWindow(), 0, 0, 720, 420, TRUE);
    EXPECT_TRUE(IsInVideo(L"PlayerNextInfoWnd"));
    Tip(13, L"", false);
    EXPECT_TRUE(IsAbsent(L"PlayerNextInfoWnd"));
}

}  // namespace
