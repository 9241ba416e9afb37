/*
 * Plays a user at the danmu bar who opens the emoji or the style popup, moves the pointer, types
 * and lets time pass, then checks geometry, visible items and what the client was told. A choice
 * made in a popup is followed to its end through Send, whose string joins the text with role,
 * colour and position. Records and reports are emptied as they are taken, so a check sees what
 * happened since the previous take.
 */
#include "Tests/YWZelvan/CtrlBar/DanmuInputTest.h"

#include "Client/Mercato/Mercato.h"

namespace {

using namespace Danmuku::InterAction;

class DanmuPopupsTest : public DanmuInputTest {
protected:
    void OpenStyles() {
        Open();
        Click(L"btn_interaction");
    }
    // The mark is sought inside the item, so items can share a mark name. The result of FindChild
    // is used at once, so the mark must exist even while it is hidden.
    bool IsMarked(const wchar_t* item, const wchar_t* mark) {
        CComPtr<IYWElement> element;
        Find(item)->FindChild(mark, &element);
        BOOL shown = FALSE;
        element->IsShown(&shown);
        return shown;
    }
};

TEST_F(DanmuPopupsTest, StandsOverItsButtonUntilThePointerLeavesBoth) {
    Open();
    Click(L"btn_emoji");
    const RECT button = RectOf(L"btn_emoji"), popup = RectOf(L"danmuku_emoji");
    // The popup is 352 wide, 176 to either side of the button's centre, and 162 high: from 182
    // above the button's top to 20 above it. Those 20 pixels belong to neither.
    EXPECT_EQ(popup, (RECT{CenterOf(L"btn_emoji").x - 176, button.top - 182, CenterOf(L"btn_emoji").x + 176, button.top - 20}));
    // Steps of 4 pixels take the pointer through that gap into the popup. The crossing must not
    // count as leaving, or nobody could reach the popup.
    for (LONG y = button.top; y > popup.top + 30; y -= 4) Hover(POINT{button.left + 5, y});
    Advance(3000);
    EXPECT_TRUE(IsShown(L"emoji_list"));
    EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|1");

    Hover(POINT{popup.left - 20, popup.top});
    Advance(1500);
    EXPECT_FALSE(IsShown(L"danmuku_emoji"));
    EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|0");
    Type(L"好");
    EXPECT_EQ(TextOf(kEdit), L"好");

    Click(L"btn_emoji");
    Click(L"btn_interaction");
    EXPECT_FALSE(IsShown(L"danmuku_emoji"));
    EXPECT_TRUE(IsShown(L"role_column"));
    EXPECT_FALSE(IsShown(L"area"));
    // The emoji click is listed twice because the report of the first opening has not been taken
    // yet.
    EXPECT_THAT(TakeReports(), ElementsAre(L"点击弹幕表情", L"点击弹幕表情", L"弹幕样式浮层", L"点击弹幕样式"));
    Report(MediaEvent::CommandChecked, CommandId::DanmuSwitch, 0);
    EXPECT_FALSE(IsShown(L"danmuku_interactive"));
}

TEST_F(DanmuPopupsTest, TheMediaControlHearsHoweverItCloses) {
    const std::pair<const char*, std::function<void()>> closers[] = {
        {"Escape", [this] { Press(VK_ESCAPE); }},
        {"the video", [this] { Click(POINT{RectOf(L"PlayerContainer").left + 30, CenterOf(L"PlayerContainer").y}); }},
        {"folding", [this] { Click(L"btnHideBulletEdit"); }},
        {"minimising",
         [this] {
             ShowWindow(PlayerWindow(), SW_MINIMIZE);
             ShowWindow(PlayerWindow(), SW_RESTORE);
         }},
        {"the danmu switch", [this] { Click(L"Btn_BulletCurtain"); }},
    };
    for (const wchar_t* button : {L"btn_emoji", L"btn_interaction"}) {
        for (const auto& [name, close] : closers) {
            SCOPED_TRACE(name);
            Open();
            Click(button);
            Advance(2000);
            EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|1");
            close();
            EXPECT_TRUE(IsAbsent(L"danmuku_emoji") && IsAbsent(L"danmuku_interactive"));
            EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"PopWnd|0"));
            Advance(2000);
            EXPECT_THAT(TakeRecords(L"SetPopupState"), Not(Contains(L"PopWnd|1")));
        }
        // The last closer switched danmu off, so a second click switches it on again for the next
        // button's rounds.
        Click(L"Btn_BulletCurtain");
        Advance(1000);
    }

    Open();
    Click(L"btn_emoji");
    Hover(L"emoji_list");
    // One popup closes while another opens, so the last state told must still be 1 although the
    // emoji list has gone.
    Hover(L"Btn_PlayConfig");
    Advance(2000);
    EXPECT_TRUE(IsShown(L"rbgPlayRate"));
    EXPECT_EQ(TakeRecords(L"SetPopupState").back(), L"PopWnd|1") << "the settings are open";
}

TEST_F(DanmuPopupsTest, KeysGoOnToTheEditBox) {
    Open();
    Click(L"btn_emoji");
    Click(L"emoji_list_0");
    Press('A');
    Type(L"a");
    Click(L"btn_emoji");
    for (const bool active : {false, true}) Standin::SetApplicationActive(active);
    Type(L"b");
    Click(L"btn_interaction");
    Click(L"color_column_2");
    Press(VK_RETURN);
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(HasSubstr(L"[微笑]ab|role1|yellow|")));
}

TEST_F(DanmuPopupsTest, StaysOnTheScreen) {
    Open();
    const RECT player = PlayerRect();
    // The shift puts the left edge of the edit box at screen x 0. A popup centred on its button
    // would begin left of the screen; it is expected at exactly 0 instead.
    MoveWindow(business::GetZelvanPlayerDlgHwnd(), player.left - RectOf(kEdit).left, 0, Width(player), 415, TRUE);
    Click(L"btn_interaction");
    const RECT popup = RectOf(L"danmuku_interactive"), button = RectOf(L"btn_interaction");
    EXPECT_EQ(popup.left, 0);
    EXPECT_GE(popup.top, 0);
    RECT covered;
    EXPECT_FALSE(IntersectRect(&covered, &popup, &button)) << "it leaves its button free";
}

TEST_F(DanmuPopupsTest, KeepsTheBarOfTheFullScreenAndLiesOverIt) {
    Open();
    Click(L"btnFullScreen");
    Advance(500);
    MoveOverVideo();
    Click(L"btn_emoji");
    Click(L"emoji_list_0");
    Advance(8000);
    EXPECT_TRUE(IsShown(L"emoji_list"));
    EXPECT_TRUE(IsShown(kEdit));
    EXPECT_THAT(Send(L"好"), HasSubstr(L"[微笑]好|"));
}

TEST_F(DanmuPopupsTest, OneRoleAndOneColourOfBothRowsGoWithTheDanmu) {
    Standin::SetAnswer(L"IsNewDanmuEnable", false);
    Standin::LogIn({.vuid = L"1000", .vipState = 1, .vipLevel = 1});
    OpenStyles();
    EXPECT_TRUE(IsMarked(L"vip_color_column_0", L"select_flag_frame_"));  // the best that the member may use
    TakeReports();
    // Item numbers start at 0 and role ids at 1, so role_column_1 sends role2. btnShowTop sends
    // position 5, btnShowBottom 6.
    for (const wchar_t* item : {L"role_column_1", L"color_column_2", L"btnShowTop"}) Click(item);
    EXPECT_FALSE(IsMarked(L"vip_color_column_0", L"select_flag_frame_"));
    EXPECT_FALSE(IsMarked(L"role_column_3", L"select_border"));
    EXPECT_EQ(TextOf(L"role_header_name"), L"采药人 : ");
    EXPECT_EQ(Send(L"好"), L"采药人 : 好|role2|yellow|5|1");
    EXPECT_THAT(TakeReports(), ElementsAre(L"选择弹幕挂件", L"选择普通颜色", L"选择顶部位置", L"发送顶部弹幕",
                                           L"发送样式为弹幕挂件", L"发送样式为普通彩色弹幕", L"发布弹幕"));

    // The popup has to be opened again after sending. A second click on the chosen role and colour
    // takes them back, which empties both fields and removes the name before the text.
    for (const wchar_t* item : {L"btn_interaction", L"role_column_1", L"color_column_2", L"btnShowBottom"}) Click(item);
    EXPECT_TRUE(IsAbsent(L"role_header"));
    EXPECT_EQ(Send(L"好"), L"好|||6|1");
    for (const wchar_t* item : {L"btn_interaction", L"vip_color_column_1"}) Click(item);
    EXPECT_EQ(Send(L"好"), L"好||glacier|6|1");
    EXPECT_THAT(TakeReports(), IsSupersetOf({L"选择会员炫彩", L"发送样式为会员炫彩弹幕"}));
}

TEST_F(DanmuPopupsTest, TheNextEpisodeAndTheNextPlayerKeepTheChoice) {
    OpenStyles();
    for (const wchar_t* item : {L"role_column_2", L"color_column_right", L"color_column_5"}) Click(item);
    Open(GetEpisodes()[1].launchText.c_str());
    EXPECT_EQ(Send(L"好"), L"牧民 : 好|role3|violet|1|0");
    Recreate();
    Open();
    EXPECT_EQ(Send(L"好"), L"牧民 : 好|role3|violet|1|0");
}

TEST_F(DanmuPopupsTest, WhoLogsInLaterChoosesForTheVideoThatPlays) {
    constexpr const wchar_t* kOther = L"zelvan://sso/cid=other&vid=b0001";
    Open();
    Standin::LogOut();
    Open(kOther);
    Standin::LogIn({.vuid = L"1000"});
    // The choice belongs to the video that plays now, not to the one open before the log-out. The
    // first video therefore still sends role1 without a colour, and kOther brings back role2 in
    // yellow.
    for (const wchar_t* item : {L"btn_interaction", L"role_column_1", L"color_column_2"}) Click(item);
    Open();
    EXPECT_EQ(Send(L"好"), L"向导 : 好|role1||1|0");
    Open(kOther);
    EXPECT_EQ(Send(L"好"), L"采药人 : 好|role2|yellow|1|0");
}

TEST_F(DanmuPopupsTest, PagesOfFourEndWithTheLastEntryAndKeepTheSelection) {
    ColorData colors{.vipOnlyColorData = std::vector<ColorDataItem>(4), .normalColorData = std::vector<ColorDataItem>(9)};
    Standin::SetDanmuStyleData(std::make_shared<InterActionData>(std::make_shared<ColorData>(colors),
                                                                 std::make_shared<RoleData>(), std::make_shared<EmojiData>()));
    OpenStyles();
    EXPECT_FALSE(IsShown(L"vip_color_column_right"));
    EXPECT_FALSE(IsShown(L"role_column_left"));
    EXPECT_FALSE(IsEnabled(L"color_column_left"));
    Click(L"color_column_2");
    const RECT firstPlace = RectOf(L"color_column_0");
    // Right goes from 0 to 4 and then to 5, not 8, because the last page is filled with the last
    // four of nine. Left goes from 5 to 1 and then to 0 instead of -3.
    for (const auto& [arrow, first] : {std::pair(L"right", 4), {L"right", 5}, {L"left", 1}, {L"left", 0}}) {
        Tap(FormatText(L"color_column_%s", arrow).c_str());
        EXPECT_EQ(RectOf(FormatText(L"color_column_%d", first).c_str()), firstPlace);
        EXPECT_EQ(IsEnabled(L"color_column_right"), first != 5);
    }
    EXPECT_TRUE(IsMarked(L"color_column_2", L"select_flag_frame_"));
}

TEST_F(DanmuPopupsTest, SparklesCrossAnAnimatedColourHalfAWayApart) {
    OpenStyles();
    Click(L"vip_color_column_right");
    const LONG left = RectOf(L"vip_color_column_4").left;
    // After 1200 ms the first sparkle is over the colour and the second is still more than 500
    // pixels to the left. At 2280 ms the second is nearly there, at 16 instead of 25.
    Advance(1200);
    EXPECT_EQ(RectOf(L"vip_7_flag").left, left + 25);
    EXPECT_LT(RectOf(L"vip_7_flag_2").left, left - 500);
    Advance(1080);
    EXPECT_EQ(RectOf(L"vip_7_flag_2").left, left + 16);
}

TEST_F(DanmuPopupsTest, WhatNeedsAMembershipOffersIt) {
    Standin::LogIn({.vuid = L"1000", .loginType = L"phone", .vipLevel = 5});  // a level without a membership
    OpenStyles();
    TakeReports();
    Click(L"role_column_3");
    EXPECT_EQ(TextOf(L"btnVipPrompt"), L"去开通");
    Click(L"btnVipPrompt");
    // The payment address is percent-encoded as a whole, with %26 for its ampersand, so its own
    // parameters do not mix with parent, which belongs to the outer address.
    EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                ElementsAre(testing::AllOf(
                    StartsWith(L"zelvan://sso/minipayurl=https%3A%2F%2Fvip.example%2Fjoin%3FsourceType%3Dopenvip%26"),
                    testing::EndsWith(L"&parent=player"))));
    // For this log-in type the click is still reported but opens nothing, hence two click reports
    // and one opened address.
    Standin::LogIn({.vuid = L"1000", .loginType = L"CZ"});
    Tap(L"btnVipPrompt");
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), IsEmpty());
    EXPECT_THAT(TakeReports(), ElementsAre(L"开通提示浮层", L"点击提示开通中的开通按钮", L"点击提示开通中的开通按钮"));
    Click(L"btnHide");
    EXPECT_TRUE(IsMarked(L"role_column_0", L"select_border"));
}

TEST_F(DanmuPopupsTest, WhatNeedsAHigherLevelLeadsToTheGuide) {
    Standin::LogIn({.vuid = L"1000", .vipState = 1, .vipLevel = 1});
    Open();
    Click(L"btn_emoji");
    Click(L"emoji_list_12");
    Click(L"emoji_list_13");
    // An emoji counts as one character in the edit box, so a size of 1 means that one of the two
    // clicks was refused.
    EXPECT_EQ(TextOf(kEdit).size(), 1u);
    EXPECT_EQ(TextOf(L"staticTitle"), L"VIP等级3以上才可以使用哦");
    // The prompt adds 202 pixels to the usual 162, and reopening the popup has to drop it again.
    EXPECT_EQ(Height(RectOf(L"danmuku_emoji")), 364);
    Click(L"btnVipPrompt");
    EXPECT_THAT(TakeRecords(L"NavigateURL"), ElementsAre(L"https://vip.example/levels"));

    Hover(L"Btn_Play");
    Advance(1500);
    Click(L"btn_emoji");
    EXPECT_TRUE(IsShown(L"emoji_list"));
    EXPECT_EQ(Height(RectOf(L"danmuku_emoji")), 162);
}

TEST_F(DanmuPopupsTest, DataThatFailedIsAskedForAgainAtEachOpening) {
    Standin::SetDanmuStyleData(nullptr);
    OpenStyles();
    EXPECT_TRUE(IsShown(L"load_err_frm"));
    EXPECT_THAT(TakeRecords(L"RequestInterActionData"), Not(IsEmpty()));
    // This answer has emojis but neither colours nor roles. The emoji list must work all the same,
    // and the danmu goes out with both fields empty.
    Standin::SetDanmuStyleData(std::make_shared<InterActionData>(
        nullptr, nullptr, std::make_shared<EmojiData>(1, 1, std::vector<EmojiListItem>{{.emojiName = L"[a]"}})));
    Tap(L"btn_interaction");
    Click(L"btn_emoji");
    Click(L"emoji_list_0");
    EXPECT_EQ(Send(L"好"), L"[a]好|||1|0");
}

}  // namespace
