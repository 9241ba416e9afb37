/*
 * Drives the comment input in the player's control bar as a user would, by keys, clicks and
 * changes of width, and checks what is shown, sent and reported. The tests follow the input from
 * unfolding through typing to sending: which text reaches the records, how the countdown blocks
 * the next one, and what emoji, roles and mentions of stars add. Others check when the list of
 * stars closes and how login, advertisements and a recreated player act on the input. Switches are
 * set before the player opens or is recreated.
 */
#include "Tests/YWZelvan/CtrlBar/DanmuInputTest.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlugInAdvertising.h"
#include "Host/Examples/Cameras.h"
#include "Windows/Ole.h"

namespace {

class BulletCurtainTest : public DanmuInputTest {
protected:
    // Widens the player by what the bar lacks, which supposes that both grow alike. With a player
    // of 1000 and a bar of 900, asking for 760 gives a player of 860.
    void SetBarWidth(LONG width) { Resize(Width(PlayerRect()) + width - Width(RectOf(L"ctrlbar_frame"))); }
    void TypeAt() {
        PressWith(VK_SHIFT, '2');
        Type(L"@");
    }
    // Sends with Enter, waits out the countdown of five seconds and returns to the input, so that
    // calls can follow one another. Gives the first record, or an empty text when nothing was
    // sent.
    std::wstring SendToLive() {
        Press(VK_RETURN);
        Advance(5000);
        Click(kEdit);
        const auto sent = TakeRecords(L"SendLiveDanmu");
        return sent.empty() ? L"" : sent[0];
    }
};

TEST_F(BulletCurtainTest, OpensWithTheKeyboardAndGivesItBackWhenFolded) {
    Play(kFirstEpisode);
    EXPECT_THAT(TakeReports(), Contains(L"弹幕编辑框"));
    EXPECT_EQ(Width(RectOf(L"frmBulletEdit")), 84);
    Click(L"btnShowBulletEdit");
    // While the input has the keyboard, Space does not pause the video; after folding, below, it
    // does.
    Press(VK_SPACE);
    Type(L"好");
    Click(CenterOf(L"PlayerContainer"));
    Click(L"role_header_image");
    Press(VK_SPACE);
    Type(L"吃");
    EXPECT_EQ(TextOf(kEdit), L"好吃") << "the role stands in the input, where the text begins";
    EXPECT_TRUE(IsPlaying());

    Tap(L"btnHideBulletEdit");
    EXPECT_FALSE(IsShown(kEdit));
    EXPECT_THAT(TakeReports(), ElementsAre(L"点击发弹幕button", L"收起弹幕编辑框"));
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
}

TEST_F(BulletCurtainTest, FollowsSwitchWidthAndIdentityAndComesBackFolded) {
    Open();
    Click(L"Btn_BulletCurtain");
    Advance(1000);
    EXPECT_FALSE(IsShown(L"frmBulletEdit"));
    Click(L"Btn_BulletCurtain");
    Advance(1000);
    EXPECT_TRUE(IsShown(L"btnShowBulletEdit"));

    SetBarWidth(630);
    EXPECT_FALSE(IsShown(L"frmBulletEdit"));
    SetBarWidth(631);
    EXPECT_TRUE(IsShown(L"frmBulletEdit"));

    Standin::LogIn({.vuid = L"7", .identityType = L"2"});
    // The step through 630 changes the bar's width once more, so at 900 it is the identity that
    // keeps the input away, not the width.
    SetBarWidth(630);
    SetBarWidth(900);
    EXPECT_FALSE(IsShown(L"frmBulletEdit"));
}

TEST_F(BulletCurtainTest, NeverLiesOverOtherControls) {
    Open();
    for (const bool hasGifts : {true, false}) {
        ShowGifts(hasGifts);
        for (const LONG width : {631, 760, 900, 1200}) {
            SetBarWidth(width);
            // Btn_Boostly is the neighbour on the right when it is shown, else Btn_Video_Format.
            // The input must end before it even at 631, the smallest width that shows the input.
            EXPECT_LE(RectOf(L"frmBulletEdit").right, RectOf(IsShown(L"Btn_Boostly") ? L"Btn_Boostly" : L"Btn_Video_Format").left)
                << width;
            EXPECT_GT(Width(RectOf(kEdit)), 50) << width;
        }
    }
    EXPECT_EQ(Width(RectOf(L"frmBulletEdit")), 372);
    SetBarWidth(760);
    // At 760 the open input takes the place of btnVideoBrief; folding gives it back.
    EXPECT_FALSE(IsShown(L"btnVideoBrief"));
    Tap(L"btnHideBulletEdit");
    EXPECT_TRUE(IsShown(L"btnVideoBrief"));
}

TEST_F(BulletCurtainTest, LeavesTheWayToTheDanmuSettingsInASmallPlayer) {
    Open();
    SetBarWidth(724);
    EXPECT_TRUE(IsShown(L"role_header"));
    Hover(L"Btn_PlayConfig");
    Advance(100);
    Click(L"btnShowDanmuSetting");
    EXPECT_TRUE(IsShown(L"sliderAlpha"));
}

TEST_F(BulletCurtainTest, SendsWithoutTheTimeOfAdvertisementsAndCountsDown) {
    Standin::SetAnswer(L"Delivered/plug_in_advertising_repair_1/control_switch", 1);
    // The advertisement runs from second 10 to 15, so second 11 is inside it and blocks sending.
    // At second 60 its 5 seconds are taken off, and the record carries 55.
    Standin::SetPlugInAds({{.start = 10, .length = 5}});
    HubEar clicks(L"ClickDanmuSend");
    Open();
    m_media->SeekToTime(11'000);
    Advance(1000);
    EXPECT_FALSE(IsEnabled(L"btn_sendmessage"));
    m_media->SeekToTime(60'000);
    Advance(500);

    Type(L" 好😀");
    Click(L"btn_sendmessage");
    // The leading blank is kept, hence two blanks after the colon.
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(L"a0012|mountains|向导 :  好😀|role1||1|0|55|0"));
    EXPECT_EQ(TextOf(kEdit), L"");
    ASSERT_EQ(clicks.values.size(), 1u);
    EXPECT_THAT(clicks.values[0], testing::AllOf(HasSubstr(L"\"4\""), HasSubstr(L"\"roll\"")));
    EXPECT_THAT(TakeReports(), ElementsAre(L"发送滚动弹幕", L"发送样式为弹幕挂件", L"发布弹幕", L"点击发布弹幕"));
    EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(HasSubstr(L"actionid=235")));

    // A pass lasts one second of the countdown. Typing goes on, but Enter sends nothing until the
    // caption is back.
    for (const wchar_t* caption : {L"（5）", L"（4）", L"（3）", L"（2）", L"（1）"}) {
        EXPECT_EQ(TextOf(L"btn_sendmessage"), caption);
        Click(kEdit);
        Type(L"再");
        Press(VK_RETURN);
        Advance(1000);
    }
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), IsEmpty());
    EXPECT_EQ(TextOf(L"btn_sendmessage"), L"发表");
    EXPECT_TRUE(IsEnabled(L"btn_sendmessage"));
}

TEST_F(BulletCurtainTest, EnterSendsAndHandsTheKeysToThePlayer) {
    Standin::SetAnswer(L"NEWUSER/DanmukuTest", 1);
    Recreate();
    Open();
    const RECT window = PlayerRect();
    Type(L"好");
    Press(VK_RETURN);
    // Enter reports the sending but not the click, which a press on the button reports in
    // addition.
    EXPECT_THAT(TakeReports(), testing::AllOf(Contains(L"发布弹幕"), Not(Contains(L"点击发布弹幕"))));
    EXPECT_TRUE(IsEnabled(L"btn_sendmessage"));
    EXPECT_EQ(PlayerRect(), window);
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
}

TEST_F(BulletCurtainTest, AnAdvertisementThatEndsLeavesTheCountdownInForce) {
    Standin::SetAnswer(L"Delivered/plug_in_advertising_repair_1/control_switch", 1);
    Standin::SetPlugInAds({{.start = 10, .length = 2}});
    Open();
    m_media->SeekToTime(9'000);
    Type(L"好");
    Press(VK_RETURN);
    // Second 9 plus 4.5 is 13.5, past the advertisement's end at 12, but the countdown from the
    // sending lasts 5. After 5.5 it is over.
    Advance(4500);
    EXPECT_FALSE(IsEnabled(L"btn_sendmessage"));
    Advance(1000);
    EXPECT_TRUE(IsEnabled(L"btn_sendmessage"));
}

TEST_F(BulletCurtainTest, ThePlayerMayEndDuringACountdownOnTheWorker) {
    Standin::SetAnswer(L"IsWorkThreadTimerEnable", true);
    Open();
    Type(L"好");
    Press(VK_RETURN);
    Advance(2100);
    EXPECT_EQ(TextOf(L"btn_sendmessage"), L"（3）");
    // Ends the player with the caption still at 3. The time that passes afterwards lets the
    // pending ticks fall due, which must not reach the old player.
    Recreate();
    Standin::LoadDanmuStyleData();
    Advance(5000);
}

TEST_F(BulletCurtainTest, BlanksAndEmojiAloneAreNotSent) {
    Open();
    EXPECT_EQ(Send(L" \u3000"), L"");
    EXPECT_EQ(TakeRecords(L"ReportDanmuPublish").size(), 1u);
    Click(kEdit);
    // Selects the blanks, so that the emoji replaces them and stands alone.
    PressWith(VK_CONTROL, 'A');
    Click(L"btn_emoji");
    Click(L"emoji_list_0");
    Click(L"btn_sendmessage");
    EXPECT_EQ(TextOf(L"emoji_tip"), L"不能单纯发表情弹幕哦~");
    Type(L"你");  // the writer need not wait for the tip to go
    Advance(1400);
    EXPECT_FALSE(IsShown(L"emoji_tip"));
    EXPECT_THAT(Send(L"好"), StartsWith(L"向导 : [微笑]你好|"));
    EXPECT_THAT(TakeReports(), Contains(L"发送内容中带有表情"));
}

TEST_F(BulletCurtainTest, EmojiAreLimitedByMembershipAlsoWhenPasted) {
    Open();
    Click(L"btn_emoji");
    for (const wchar_t* cell : {L"emoji_list_0", L"emoji_list_1", L"emoji_list_2", L"emoji_list_3"}) Click(cell);
    // An emoji takes one character in the input, so the fourth click was refused; the membership
    // set below allows a fourth.
    EXPECT_EQ(TextOf(kEdit).size(), 3u);
    EXPECT_EQ(TextOf(L"emoji_tip"), L"表情数量已经达到单条弹幕发送上限了~");
    Standin::LogIn({.vuid = L"1000", .vipState = 1, .vipLevel = 1});
    Tap(L"emoji_list_3");
    EXPECT_EQ(TextOf(kEdit).size(), 4u);

    // Lets the first tip go, so that the one seen below comes from the paste.
    Advance(1400);
    Click(kEdit);
    SetClipboardObject(MakeTextData(L"[a][b][c]"));
    PressWith(VK_CONTROL, 'V');
    // The paste is not merely refused: the emoji already there go as well.
    EXPECT_EQ(TextOf(kEdit), L"");
    EXPECT_TRUE(IsShown(L"emoji_tip"));
}

TEST_F(BulletCurtainTest, ALogoutClearsTextAndRoleAndEveryButtonThenAsksForALogin) {
    Open();
    Type(L"好");
    Standin::LogOut();
    EXPECT_EQ(TextOf(kEdit), L"");
    EXPECT_TRUE(IsAbsent(L"role_header"));
    Type(L"好");
    // Text is waiting in the input, yet without a login these buttons only open the login.
    for (const wchar_t* button : {L"btn_emoji", L"btn_interaction", L"btn_sendmessage"}) {
        Click(button);
        EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/login=1&parent=player")) << button;
    }
    EXPECT_THAT(TakeReports(), IsEmpty());
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), IsEmpty());
}

TEST_F(BulletCurtainTest, ALiveHasNoStylesAndMentionsItsStarsByKeysAndMouse) {
    HubEar clicks(L"ClickDanmuSend");
    Open(kLive);
    EXPECT_FALSE(IsShown(L"btn_emoji"));
    EXPECT_FALSE(IsShown(L"btn_interaction"));
    Type(L"早");
    TypeAt();
    EXPECT_EQ(Height(RectOf(L"StarsInfo")), 240);
    EXPECT_EQ(TextOf(L"starname"), L"林向导");
    // Up on the first star stays there, two steps down reach the third, and Enter chooses it
    // instead of sending.
    for (const int key : {VK_UP, VK_DOWN, VK_DOWN, VK_RETURN}) Press(key);
    EXPECT_FALSE(IsShown(L"StarsInfo"));
    EXPECT_THAT(TakeRecords(L"SendLiveDanmu"), IsEmpty());
    TypeAt();  // one mention is enough
    EXPECT_FALSE(IsShown(L"StarsInfo"));
    EXPECT_THAT(SendToLive(), testing::AllOf(StartsWith(L"live1|"), testing::EndsWith(L"|1000|早@阿依@|||1|0|0|0")));
    EXPECT_THAT(clicks.values, IsEmpty());

    TypeAt();
    const RECT list = RectOf(L"starsFrame");
    // Rows are 80 high, 240 for three, so 100 below the top lies in the second.
    Click(POINT{list.left + 60, list.top + 100});
    Type(L"好");
    EXPECT_THAT(SendToLive(), HasSubstr(L"|@老周好|"));
}

TEST_F(BulletCurtainTest, AMentionInsideTheTextKeepsWhatFollows) {
    Open(kLive);
    Type(L"早安");
    // Puts the caret between the two characters, so the mention has text on both sides.
    Press(VK_LEFT);
    TypeAt();
    Press(VK_RETURN);
    EXPECT_THAT(SendToLive(), HasSubstr(L"|早@林向导安|"));
}

TEST_F(BulletCurtainTest, TheStarsAreNotLeftBehindByTheKeyboardOrThePlayer) {
    Open(kLive);
    Hover(L"PlayerContainer");
    TypeAt();
    // The pointer rests on the video while the keys open the list; that alone must not close it.
    Advance(1000);
    EXPECT_TRUE(IsShown(L"StarsInfo"));
    const RECT video = RectOf(L"PlayerContainer");
    Click(POINT{video.right - 100, video.top + 100});
    Advance(200);
    EXPECT_FALSE(IsShown(L"StarsInfo"));

    Tap(kEdit);
    Hover(L"PlayerContainer");
    TypeAt();
    EXPECT_TRUE(IsShown(L"StarsInfo"));
    const RECT player = PlayerRect();
    MoveWindow(business::GetZelvanPlayerDlgHwnd(), player.left + 40, player.top, Width(player), Height(player), TRUE);
    Advance(200);
    EXPECT_FALSE(IsShown(L"StarsInfo"));
}

TEST_F(BulletCurtainTest, TheStarsGoWithOtherKeysTheStopAndUselessLists) {
    Open(kLive);
    // The entries close the list in different ways; the loop below opens it anew before each and
    // names a failing one by its index.
    const std::function<void()> closers[] = {
        [this] { Press(VK_ESCAPE); },
        [this] { Press('A'); },
        [this] { Hover(L"Btn_Play"); },
        [this] {
            Hover(kVideoPoint);
            TypeAt();
            Hover(L"Btn_Video_Format");
            Hover(kVideoPoint);
            Advance(500);
            EXPECT_TRUE(IsShown(L"StarsInfo")) << "the pointer has only passed";
            Hover(L"Btn_Video_Format");
            Advance(500);
        },
        [this] {
            // The pointer may go back and forth between list and input; leaving both closes the
            // list.
            Hover(L"StarsInfo");
            EXPECT_TRUE(IsShown(L"StarsInfo"));
            Hover(kEdit);
            EXPECT_TRUE(IsShown(L"StarsInfo"));
            Hover(L"StarsInfo");
            Hover(POINT{RectOf(L"StarsInfo").right + 50, RectOf(L"StarsInfo").top});
        },
        [this] { Report(MediaEvent::CommandChecked, CommandId::HoldPlayback, 0); },
    };
    for (const auto& close : closers) {
        TypeAt();
        EXPECT_TRUE(IsShown(L"StarsInfo"));
        close();
        EXPECT_FALSE(IsShown(L"StarsInfo")) << &close - closers;
    }
    // Broken JSON, wrong types and lists without a usable star open nothing.
    for (const wchar_t* info : {L"", L"{", L"[1]", LR"({"stars": {"name": "a"}})", LR"({"stars": [1, null]})"}) {
        business::SetCommonInfo(L"live_star_latest", info);
        TypeAt();
        EXPECT_FALSE(IsShown(L"StarsInfo")) << info;
    }
    // The number is skipped and the star with an unusable picture still counts, which gives one
    // row of 80.
    business::SetCommonInfo(L"live_star_latest", LR"({"stars": [3, {"name": "a", "pic": []}]})");
    TypeAt();
    EXPECT_EQ(Height(RectOf(L"StarsInfo")), 80);
    ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::Stop);
    EXPECT_FALSE(IsShown(L"StarsInfo"));
}

TEST_F(BulletCurtainTest, TheStarsGoAloneFromBesideTheCameras) {
    Open(kLiveWithCameras);
    Advance(3000);
    const std::function<void()> closers[] = {[this] { Press(VK_ESCAPE); }, [this] { Click(L"MultiCameraTitle"); }};
    for (const auto& close : closers) {
        Tap(kEdit);
        TypeAt();
        EXPECT_TRUE(IsShown(L"StarsInfo"));
        close();
        EXPECT_FALSE(IsShown(L"StarsInfo"));
        EXPECT_TRUE(IsShown(L"MultiCameraWnd"));
    }
}

TEST_F(BulletCurtainTest, TheFanCommunityMentionsThroughTheHubAndFlashesTheHalo) {
    Open();
    Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, 1);
    FireCtrlEvent(MediaEvent::VideoInfo, {});
    EXPECT_FALSE(IsShown(L"btn_interaction"));
    // Messages that cannot be used leave the input as it is; the single character counted below is
    // the mention from the valid one.
    for (const wchar_t* useless : {L"{", L"[1]", LR"({"actorName": {}})"}) NotifyHub(L"OnZuviFrameComment", useless);
    NotifyHub(L"OnZuviFrameComment", LR"({"actorName": "阿依", "actorId": 7})");
    EXPECT_EQ(TextOf(kEdit).size(), 1u);
    for (const int opacity : {255, 0}) {
        Advance(350);
        // Starts at -1, so that a query that writes nothing cannot pass for 0.
        int shown = -1;
        Find(L"frmZuviEdithalo")->GetOpacity(&shown);
        EXPECT_EQ(shown, opacity);
    }
    EXPECT_EQ(Send(L"好"), L"@阿依好|||1|0") << "without the hidden role";
    NotifyHub(L"SetInfo_OnDanmuLikeNotify");
    EXPECT_THAT(TakeReports(), testing::AllOf(Contains(L"点赞弹幕"), Not(Contains(L"发送样式为弹幕挂件"))));

    Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, 0);
    FireCtrlEvent(MediaEvent::VideoInfo, {});
    EXPECT_EQ(Send(L"好"), L"向导 : 好|role1||1|0");
}

}  // namespace
