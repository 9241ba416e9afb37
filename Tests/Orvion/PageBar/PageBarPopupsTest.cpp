/*
 * Tests the script pages of the control bar and its popups from two sides. PageBarPopupsTest takes
 * the part of the pages: it calls their native functions by hand and reads the script calls they
 * get back, so a page has to say windowReady before its popup can show. PageBarDanmuTest leaves
 * the built-in pages running and works them with pointer and keys, then looks at sent records,
 * pixels and the danmu on the screen. Both share the player of BarTest and let time pass through
 * Advance, as popups open and bars hide with a delay.
 */
#include "Client/Keyway/Control.h"
#include "Client/Plexa/Control.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/World.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using namespace Danmuku::InterAction;
using Page = CComPtr<Standin::PlayedPage>;

namespace {

// The values are the numbers under which the popup pages are found, so SPEED is 3, EMOJI 4 and
// EFFECT 5. The bar's own page also has the number 2, but in another package.
enum PopupType { SETTINGS = 2, SPEED, EMOJI, EFFECT };

// The test plays the bar's page and those of its popups.
class PageBarPopupsTest : public BarTest {
protected:
    void Start(const wchar_t* launchText = kVideo) {
        // This has to come before Recreate, so that the new player's pages are already in the
        // test's hands when they are made.
        Standin::PlayScriptPagesByHand();
        Recreate();
        Play(launchText);
        m_bar = Standin::FindScriptPage("mini-player-controlbar", 2);
        m_bar->Native("windowReady");
    }
    static Page PageOf(PopupType type) { return Standin::FindScriptPage("player-subwindow", type); }
    Page OpenSpeed() {
        // The request comes first because a popup's page may not exist until the bar asks for it.
        // The popup itself waits for the page's windowReady.
        m_bar->Native("showSpeedWindow", 4, 0, 0);
        const Page page = PageOf(SPEED);
        page->Native("windowReady");
        return page;
    }
    // As "type=status".
    std::string TakeSettingClick() {
        std::string text;
        // Taking the values empties the list, so a caller sees just the clicks since the last
        // call. An empty text means there were none, and several clicks would run together without
        // a separator.
        for (const std::wstring& value : std::exchange(m_settingClicks.values, {})) {
            const Json::Value click = ParseJson(value.c_str()).value();
            text += click["setting_type"].asString() + '=' + click["setting_status"].asString();
        }
        return text;
    }

    Page m_bar;
    HubEar m_settingClicks{L"ClickDanmuSetting"};
};

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, EachShowsWhenItsPageIsReady) {
    const struct {
        PopupType type;
        std::string name;
        // The first two popups take three numbers and drop the fourth argument, although the loop
        // passes it to all four.
        const char *call, *report;
    } kPopups[] = {{SETTINGS, "DanmuSettingWindow", "show(4,5,6)", "open_setting_panel="},
                   {SPEED, "SpeedWindow", "show(4,5,6)", ""},
                   {EMOJI, "DanmuEmojiWindow", R"(show(4,5,6,"value"))", ""},
                   {EFFECT, "DanmuEffectWindow", R"(show(4,5,6,"value"))", ""}};
    Start();
    // The settings page is there from the start, while the emoji page is made on demand.
    EXPECT_TRUE(PageOf(SETTINGS));
    EXPECT_FALSE(PageOf(EMOJI));
    for (const auto& [type, name, call, report] : kPopups) {
        SCOPED_TRACE(name);
        const std::wstring window = FromUtf8(name);
        m_bar->Native("show" + name, 4, 5, 6, "value");
        const Page page = PageOf(type);
        // Requested but not ready, the popup must not count as visible yet.
        EXPECT_EQ(m_bar->Native("is" + name + "Visible").Json(), "false");
        TakeRecords(L"SetPopupState");
        page->Native("windowReady");
        // A page may say this twice, and the single expected call shows that the second time
        // changes nothing.
        page->Native("windowReady");
        page->Native("move", 200, 100, 300, 250);
        EXPECT_THAT(page->TakeCalls("show"), ElementsAre(call));
        EXPECT_EQ(RectOf(window.c_str()), (RECT{200, 100, 300, 250}));
        EXPECT_TRUE(m_bar->Native("is" + name + "Visible").Bool() && page->Native("visible").Bool());
        EXPECT_EQ(TakeSettingClick(), report);
        // The preview of the progress bar has to stay away as long as a popup is open.
        m_bar->Native("showProgressTips", 1, "00:01", 100, 500, 900, 510, 300, 505);
        EXPECT_FALSE(m_bar->Native("isProgressTipsVisible").Bool());

        // A zero in the first place means hide. The popup's state is told once for each change, 1
        // for open and 0 for closed, and the settings report a click for closing as well as for
        // opening.
        m_bar->Native("show" + name, 0, 0, 0, "value");
        EXPECT_FALSE(IsShown(window.c_str()));
        EXPECT_THAT(TakeRecords(L"SetPopupState"), ElementsAre(window + L"|1", window + L"|0"));
        EXPECT_EQ(TakeSettingClick(), report);

        m_bar->Native("show" + name, 4, 5, 6, "value");
        HWND handle = nullptr;
        Find(window.c_str())->GetHwnd(&handle);
        EXPECT_FALSE(GetWindowLongW(handle, GWL_EXSTYLE) & WS_EX_TOPMOST) << "other programs may lie over it";
        TakeSettingClick();
        page->TakeCalls();
        m_bar->Native("hide");
        // The five characters after "show(" are the numbers, so "show(4,5,6)" becomes
        // "show(0,0,0)" and a trailing value is kept.
        EXPECT_THAT(page->TakeCalls("show"), ElementsAre(std::string(call).replace(5, 5, "0,0,0")));
        EXPECT_EQ(TakeSettingClick(), "") << "nobody has clicked";
        // Brings the bar back, which the next popup in the table needs.
        m_bar->Native("show");
    }
}

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, StayOnTheScreenAndGoWithThePlayer) {
    Start();
    const Page page = OpenSpeed();
    // One place lies off the screen, one is so wide that its width overflows an int, and one is
    // inverted. The popup has to land on the screen with a real size in each case, as
    // IntersectRect is false for an empty rectangle.
    for (const RECT wild : {RECT{-500, -500, -400, -300}, {INT_MIN, INT_MIN, INT_MAX, INT_MAX}, {INT_MAX, INT_MAX, 0, 0}}) {
        page->Native("move", wild.left, wild.top, wild.right, wild.bottom);
        const RECT place = RectOf(L"SpeedWindow"), screen = MonitorRect();
        RECT seen;
        EXPECT_TRUE(IntersectRect(&seen, &place, &screen) && seen == place);
    }
    // This popup is requested before the close and its page becomes ready after it. Neither that
    // late readiness nor a fresh request may show a popup without a player.
    m_bar->Native("showDanmuEmojiWindow", 4, 0, 0, 0);
    m_media->ExecuteCommand(CommandId::ClosePlayer);
    Advance(100);
    PageOf(EMOJI)->Native("windowReady");
    m_bar->Native("showSpeedWindow", 4, 0, 0);
    EXPECT_FALSE(IsShown(L"SpeedWindow") || IsShown(L"DanmuEmojiWindow"));
}

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, TheSpeedPageReadsSetsAndHearsTheSpeed) {
    Start();
    const Page page = OpenSpeed();
    EXPECT_EQ(page->Native("getSpeedItems").Items().size(), 7u);
    EXPECT_EQ(page->Native("getSpeedItems")[0].Json(), R"({"name":"3x","value":300})");
    const std::pair<int, const char*> kSteps[] = {
        {125, R"({"name":"1.25x","value":125})"}, {175, "null"}, {110, "null"}, {100, R"({"name":"1x","value":100})"}};
    // A speed of 175 is taken and announced but has no entry in the list, so the current item is
    // null. 110 causes no call at all, and 100 is announced with the button's neutral caption
    // instead of a number.
    for (const auto& [percent, current] : kSteps) {
        page->Native("setSpeedValue", percent);
        Advance(1);
        EXPECT_EQ(page->Native("getCurrentSpeedItem").Json(), current);
    }
    EXPECT_THAT(page->TakeCalls("speedchanged"),
                ElementsAre(R"(speedchanged("1.25X"))", R"(speedchanged("1.75X"))", R"(speedchanged("倍速"))"));
    page->Native("hide");
    EXPECT_FALSE(IsShown(L"SpeedWindow"));
}

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, TheSettingsPageChangesAndReportsTheSettings) {
    // The rows run in order on one page and build on each other: level 9 is refused, so the getter
    // still answers the 2 of the row before, though the click is reported without a status. The
    // reset likewise leaves the 7 lines set earlier.
    const struct {
        const char* setter;
        ScriptValue value;
        // Some reports state the opposite of the setting: opacity 80 is a transparency of 100 - 80
        // = 20 percent, and colours off is color_invisible=on. For INT_MIN the result is
        // 2147483748, more than an int holds, so the subtraction needs a wider type. A text for a
        // number changes and reports nothing.
        const char *getter, *answer, *report;
    } kCases[] = {
        {"setFontNumberLevel", 2, "getCurrentFontNumberLevel", "2", "font_size=较大"},
        {"setFontNumberLevel", 9, "getCurrentFontNumberLevel", "2", "font_size="},
        {"setSpeedLevel", 4, "getCurrentSpeedLevel", "4", "speed=超快"},
        {"setUserSelectMaxLine", 7, "getUserSelectMaxLine", "7", "display_area=7"},
        {"setOpacity", 80, "getOpacity", "80", "transparency=20%"},
        {"setOpacity", "half", "getOpacity", "80", ""},
        {"setOpacity", INT_MIN, "getOpacity", "-2147483648", "transparency=2147483748%"},
        {"setTopHidden", true, "getTopHidden", "true", ""},
        {"setEffectEnable", false, "getEffectEnable", "false", ""},
        {"setAutoAdaptArea", 3, "getAutoAdaptArea", "3", ""},
        {"setColorful", false, "getColorful", "false", "color_invisible=on"},
        {"setAutoAdaptEnable", false, "getAutoAdaptEnable", "false", "adaptive_black_edge=off"},
        {"setTopPositionEnable", false, "getTopPositionEnable", "false", "top_invisible=on"},
        {"notifyResetDanmuSetting", {}, "getUserSelectMaxLine", "7", "default_setting="},
        {"notifyOpenDanmuBanWordView", {}, "getEffectHidden", "false", "add_block_word="},
        {"reportClickAddDanmuBanWordBtn", ScriptValue::Array{"x", 1, "y"}, "getFontNumberLevelSize", "6", "add_blacklist=x|y|"},
    };
    Standin::SetAnswer(L"IsNewDanmuEnable", true);
    Start();
    const Page page = PageOf(SETTINGS);
    for (const auto& [setter, value, getter, answer, report] : kCases) {
        page->Native(setter, value);
        EXPECT_EQ(page->Native(getter).Json(), answer) << setter;
        EXPECT_EQ(TakeSettingClick(), report) << setter;
    }

    // Entries that are no text are passed over, and an argument that is no list leaves the words
    // as they were. An empty list, however, is a valid one and clears them.
    page->Native("notifyDanmuBanWord", ScriptValue::Array{"a", 3, "b"});
    page->Native("notifyDanmuBanWord", "c");
    EXPECT_THAT(DanmuSettingHelper::Data().banWords, ElementsAre(L"a", L"b"));
    page->Native("notifyDanmuBanWord", ScriptValue::Array{});
    EXPECT_THAT(DanmuSettingHelper::Data().banWords, IsEmpty());
}

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, StyleDataReachesTheBarsPage) {
    // Fields left out here still reach the page with their defaults, such as 16777215, or white,
    // for both ends of the gradient. Emoji data that is missing arrives as null.
    const ColorData colors{.normalColorData = {{.colorId = L"red", .requireVipDegree = {2, L"badge"}, .color = 255}}};
    // Set before Start, because the page is given its styles when it opens.
    Standin::SetDanmuStyleData(std::make_shared<InterActionData>(std::make_shared<ColorData>(colors), nullptr, nullptr));
    Start();
    EXPECT_THAT(m_bar->TakeCalls("updateDanmuEmoji"), ElementsAre("updateDanmuEmoji(null)"));
    EXPECT_THAT(m_bar->TakeCalls("updateDanmuEffect"),
                ElementsAre(R"(updateDanmuEffect({"colorData":{"normalColorData":[{"animationElementUrl":"","color":255,)"
                            R"("colorActionInfo":"","colorId":"red","colorItemName":"","colorLottieInfo":"",)"
                            R"("gradientColor":{"endColor":16777215,"startColor":16777215},)"
                            R"("requireVipDegree":{"vipDegreeLevel":2,"vipDegreePicUrl":"badge"}}],"vipOnlyColorData":[]}}))"));
}

TEST_IN_HIGH_QUALITY(PageBarPopupsTest, SendsCarryTheirStyleAndNumber) {
    Standin::LogIn({.vuid = L"77", .vipState = 1, .vipLevel = 4});
    Start(L"zelvan://sso/cid=c1&vid=v1");
    HubEar sends(L"ClickDanmuSend");
    m_bar->Native("sendDanmuVod", ScriptValue::FromJson(R"({"roleId":"r","roleType":"one"})"),
                  ScriptValue::FromJson(R"({"colorId":"c"})"), 5, "你好啊", 12);
    // A position must be a number, so this call sends nothing and the single record below comes
    // from the first one.
    m_bar->Native("sendDanmuVod", ScriptValue(), ScriptValue(), "top", "no position", 0);
    m_bar->Native("sendDanmuLive", ScriptValue(), 3, 1, "live", 0);
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(L"v1|c1|你好啊|r|c|5|4|12|0"));
    EXPECT_THAT(TakeRecords(L"SendLiveDanmu"), ElementsAre(L"|c1|v1|77|live|||1|4|0|1"));
    // The live danmu is sent but not told here. The one value is the first send, whose three
    // characters make word_cnt 3, counted as letters and not as bytes.
    ASSERT_EQ(sends.values.size(), 1u);
    EXPECT_EQ(JsonText(ParseJson(sends.values[0].c_str()).value(), "word_cnt"), L"3");
}

// The built-in pages, used as a person does.
class PageBarDanmuTest : public BarTest {
protected:
    void Start() {
        BuildExampleWorld();
        Recreate();
        Play(kFirstEpisode);
        MoveOverVideo();
    }
    // The pause is long enough for the popup of a hovered button to open.
    void Rest(Target element) {
        Hover(element);
        Advance(300);
    }
    std::vector<DanmuRenderer::Shown> ShownDanmu() {
        // Composed first, so that the renderer is asked about the present moment and not about an
        // earlier picture.
        Standin::ComposeDesktop();
        return DanmuRenderer::Get().GetShown();
    }
};

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, AColourMayComeAsNumberOrText) {
    Start();
    const Page bar = Standin::FindScriptPage("mini-player-controlbar", 2);
    // The colour is plain RGB and is drawn opaque: 255 becomes 0xFF0000FF, and the text 65280,
    // which is 0xFF00, becomes 0xFF00FF00. The 0 in place of a role must not hinder the sending.
    bar->Native("sendDanmuVod", 0, ScriptValue::FromJson(R"({"color":255})"), 5, "number", 0);
    bar->Native("sendDanmuVod", 0, ScriptValue::FromJson(R"({"color":"65280"})"), 6, "text", 0);
    Advance(100);
    std::vector<ARGB> colors;
    for (const auto& danmu : ShownDanmu())
        if (danmu.own) colors.push_back(danmu.color);
    EXPECT_THAT(colors, testing::UnorderedElementsAre(0xFF0000FF, 0xFF00FF00));
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, RunningCommentsKeepOutOfTheWayOfStandingOnes) {
    Start();
    for (int second = 0; second < 45; ++second) {
        Advance(1000);
        const std::vector<DanmuRenderer::Shown> danmu = ShownDanmu();
        RECT shared;
        // Compares each pair once. Rectangles that merely touch do not intersect and are allowed.
        for (size_t i = 0; i < danmu.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                EXPECT_FALSE(IntersectRect(&shared, &danmu[i].rect, &danmu[j].rect)) << second << " s: " << ToUtf8(danmu[i].text);
    }
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, TypingKeepsTheBarAndEnterSends) {
    Start();
    Rest(L"Btn_DanmuStyle");
    Click(L"color-red");
    Click(L"position-top");
    Click(L"DanmuEdit");
    Type(L"a b");
    Rest(L"Btn_DanmuEmoji");
    Click(L"emoji-0");
    Click(L"emoji-1");
    // The heading is no emoji, and clicking it must leave the keys with the input, or the next key
    // would not reach the text.
    Click(L"emoji-heading");
    Press(VK_BACK);  // an emoji is one letter
    MoveOverVideo();
    // The written text has to hold the bar, though the pointer is still and both popups have
    // closed. That the video still plays shows that the typed space did not pause it.
    Advance(8000);
    EXPECT_TRUE(IsPlaying() && IsShown(L"DanmuEdit"));
    EXPECT_FALSE(IsShown(L"DanmuEffectWindow") || IsShown(L"DanmuEmojiWindow"));
    Press(VK_RETURN);
    // The second emoji was removed whole by one backspace, so the first remains complete. Red and
    // position 5 are the choices made in the style popup, and the empty field before them is the
    // role.
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(testing::StartsWith(L"a0012|mountains|a b[微笑]||red|5|")));
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, EveryRowOfAnInputTakesAClick) {
    Start();
    const auto typeAtEachEdge = [this](const wchar_t* edit, LONG rim) {
        const RECT input = RectOf(edit);
        // Clicks above and below the middle must both reach the input. The second text is added to
        // the first, giving "a ba b", and its spaces must not pause the video.
        for (const LONG y : {CenterOf(edit).y - rim, CenterOf(edit).y + rim}) {
            MoveOverVideo();
            Click(POINT{input.left + 60, y});
            Type(L"a b");
        }
        CComBSTR text;
        Find<IYWRichEdit>(edit)->GetText(&text);
        EXPECT_EQ(CString(text), L"a ba b");
        EXPECT_TRUE(IsPlaying());
    };
    typeAtEachEdge(L"DanmuEdit", 15);
    Rest(L"Btn_DanmuSettings");
    Click(L"danmu-blocked");
    typeAtEachEdge(L"blocked-edit", 15);
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, ADanmuIsNotLeftToTheNextUser) {
    Start();
    Click(L"DanmuEdit");
    Type(L"mine");
    Standin::LogOut();
    Standin::LogIn({.vuid = L"another"});
    MoveOverVideo();
    Click(L"DanmuEdit");
    Press(VK_RETURN);
    // The change of user has to empty the undo history too, otherwise this would bring back what
    // the former user wrote and the next Enter would send it.
    PressWith(VK_CONTROL, 'Z');
    Press(VK_RETURN);
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), IsEmpty());
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, AClickOnAButtonLeavesItsPopupOpenAndBeginsADanmu) {
    Start();
    for (const auto& [button, popup] :
         {std::pair{L"Btn_DanmuStyle", L"DanmuEffectWindow"}, {L"Btn_DanmuEmoji", L"DanmuEmojiWindow"}}) {
        Rest(button);
        // The click must not close the popup that hovering has opened. It also gives the keys to
        // the danmu input, which the typed letter and Enter then prove.
        Click(button);
        Advance(600);
        EXPECT_TRUE(IsShown(popup));
        Type(L"a");
        Press(VK_RETURN);
        EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(testing::HasSubstr(L"|a|")));
        // Leaving the button lets the popup close before the next one is tried.
        MoveOverVideo();
        Advance(600);
    }
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, ATextInAHiddenInputHoldsNoBar) {
    Start();
    Click(L"DanmuEdit");
    Type(L"abc");
    // This hides the input with its text still in it. Text normally holds the bar, but here nobody
    // could see or send it, so the bar has to go.
    Click(L"Btn_BulletCurtain");
    EXPECT_FALSE(IsShown(L"DanmuEdit"));
    Hover(POINT{1, 1});
    Advance(6000);
    EXPECT_FALSE(IsShown(L"BottomBarPage"));
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, AChosenRoleStaysWithItsSeries) {
    Start();
    Rest(L"Btn_DanmuStyle");
    // A chosen role has the accent colour at its left edge, so one pixel there tells whether it is
    // marked.
    const auto isMarked = [this] { return PixelAt({RectOf(L"role-role1").left, CenterOf(L"role-role1").y}) == kAccent; };
    Click(L"role-role1");
    EXPECT_TRUE(isMarked());
    Play(GetEpisodes()[1].launchText.c_str());
    Advance(1000);
    EXPECT_TRUE(isMarked()) << "in the popup that is still open";

    // The live stream is no part of the series and gets an empty role. The third episode, played
    // after it, must have the role again without a new choice.
    for (const auto& [launchText, role] : {std::pair{std::wstring(kLive), L"||"}, {GetEpisodes()[2].launchText, L"|role1|"}}) {
        Play(launchText.c_str());
        Advance(1000);
        MoveOverVideo();
        Click(L"DanmuEdit");
        Type(L"a");
        Press(VK_RETURN);
        EXPECT_THAT(TakeRecords(launchText == kLive ? L"SendLiveDanmu" : L"SendVodDanmu"),
                    ElementsAre(testing::HasSubstr(L"a" + std::wstring(role))));
    }
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, APopupStaysAboveTheFocusedBarInFullScreen) {
    Start();
    Click(L"btnFullScreen");
    MoveOverVideo();
    Rest(L"Btn_DanmuEmoji");
    const RECT popup = RectOf(L"DanmuEmojiWindow");
    // The popup overlaps the bar at its lower edge. Clicking an emoji gives the bar the focus,
    // which could raise it over the popup and change this pixel.
    const POINT overBar{popup.right - 20, popup.bottom - 6};
    const ARGB before = PixelAt(overBar);
    Click(L"emoji-0");
    EXPECT_EQ(PixelAt(overBar), before);
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, SettingsActAtOnceAndKeepTheBar) {
    Start();
    Rest(L"Btn_DanmuSettings");
    for (const wchar_t* kind : {L"danmu-shows-roll", L"danmu-shows-top", L"danmu-shows-bottom"}) Click(kind);
    // Longer than an unused bar stays: the pointer resting in the settings has to hold it.
    Advance(8000);
    EXPECT_THAT(ShownDanmu(), IsEmpty());
    EXPECT_TRUE(IsShown(L"BottomBarPage"));
    Click(L"danmu-reset");
    Advance(100);
    EXPECT_FALSE(ShownDanmu().empty());
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, ABlockedWordHidesItsDanmuUntilItIsTakenOff) {
    Start();
    Advance(3000);
    // Paused, so that the chosen danmu does not run off the screen while its word is written.
    Click(L"Btn_Play");
    const std::wstring text = ShownDanmu().at(0).text;
    const auto isShown = [&] { return std::ranges::count(ShownDanmu(), text, &DanmuRenderer::Shown::text) > 0; };
    Rest(L"Btn_DanmuSettings");
    Click(L"danmu-blocked");
    // A space would resume the paused video if it reached the player, so the check further down
    // that nothing plays covers it.
    Type(L" ");
    MoveOverVideo();
    Advance(3000);
    // The input keeps the keys although the pointer has left the popup. The two letters follow the
    // space already typed, and the word must still match the danmu's beginning.
    Type(text.substr(0, 2).c_str());  // the pointer may go its way meanwhile
    Click(kVideoPoint);
    Advance(300);
    EXPECT_TRUE(IsAbsent(L"DanmuSettingWindow"));
    Rest(L"Btn_DanmuSettings");
    Click(L"danmu-blocked");  // what was typed is still there
    Press(VK_RETURN);
    Advance(100);
    EXPECT_FALSE(isShown());
    EXPECT_FALSE(IsPlaying()) << "the space was typed";

    // A click on a blocked word takes it off the list, and the danmu returns at once although the
    // video stands still.
    Click(L"blocked-0");
    EXPECT_TRUE(isShown());
    Click(L"blocked-back");
    EXPECT_TRUE(IsShown(L"danmu-reset"));
    Press(VK_SPACE);
    EXPECT_TRUE(IsPlaying()) << "the keys are the player's again";
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, EscapeClosesTheSettingsInWhichAWordIsWritten) {
    Start();
    // Makes the player full screen, where Escape would normally leave that mode. With the settings
    // open it may close just those.
    Press(VK_RETURN);
    Advance(1000);
    MoveOverVideo();
    for (const bool staysInside : {true, false}) {
        Rest(L"Btn_DanmuSettings");
        Click(L"danmu-blocked");
        Type(L"a");
        if (!staysInside) MoveOverVideo();
        Advance(1000);
        EXPECT_TRUE(IsShown(L"blocked-edit"));
        Press(VK_ESCAPE);
        EXPECT_TRUE(IsAbsent(L"DanmuSettingWindow"));
        EXPECT_EQ(PlayerRect(), MonitorRect());
        Press(VK_SPACE);
        // The space pauses in the first round and resumes in the second, hence the negation. In
        // both it would have no effect if the closed popup still had the keys.
        EXPECT_EQ(IsPlaying(), !staysInside) << "the keys are the player's again";
        MoveOverVideo();
    }
    Press(VK_ESCAPE);
    EXPECT_NE(PlayerRect(), MonitorRect());
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, TheSettingsGoFromOverTheInputOfALowPlayer) {
    Start();
    NotifyHub(L"ShowRightPanel", L"0");
    // At a height of 330 the settings reach over the danmu input, which an ordinary window would
    // not show.
    SetWindowPos(PlayerWindow(), nullptr, 100, 0, 1000, 330, SWP_NOZORDER);
    Advance(100);
    MoveOverVideo();
    Click(L"DanmuEdit");
    Type(L"a");
    Rest(L"Btn_DanmuSettings");
    RECT covered;
    const RECT popup = RectOf(L"DanmuSettingWindow"), text = RectOf(L"DanmuEdit");
    // Without this overlap the test would prove nothing, so it stops here if the layout ever
    // changes.
    ASSERT_TRUE(IsShown(L"DanmuSettingWindow") && IntersectRect(&covered, &popup, &text));
    // Outside the player, which reaches to 1100 and 330. The text in the input holds the bar but
    // must not be taken for a pointer or focus in the popup above it.
    Hover(POINT{1500, 800});
    Advance(1000);
    EXPECT_TRUE(IsAbsent(L"DanmuSettingWindow"));
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, DanmuRunBelowTheTitleBarWhileItShows) {
    Start();
    const auto highest = [this] {
        // The minimum of an empty range is undefined, so danmu have to be on the screen whenever
        // this is called.
        return std::ranges::min(ShownDanmu(), {}, [](const DanmuRenderer::Shown& danmu) { return danmu.rect.top; }).rect.top;
    };
    Advance(9000);  // until one stands at the top
    ASSERT_FALSE(ShownDanmu().empty());
    MoveOverVideo();
    // The first turn measures in the window and changes to full screen, the second measures there
    // and changes back.
    for (int turn = 0; turn < 2; ++turn) {
        EXPECT_NEAR(highest(), 50, 10);
        Click(L"btnFullScreen");
        MoveOverVideo();
    }
    // The title bar hides in this time, and the danmu may then use the space at the top.
    Advance(8000);
    EXPECT_LT(highest(), 20);
}

TEST_IN_HIGH_QUALITY(PageBarDanmuTest, TheSpeedButtonFollowsTheSpeedAndKeysStillWorkAfterAChoice) {
    Start();
    m_media->ExecuteCommand(CommandId{10006});
    Advance(100);
    EXPECT_EQ(TextOf(L"Btn_Speed"), L"2X");
    Rest(L"Btn_Speed");
    const POINT row{RectOf(L"speed-100").left + 8, CenterOf(L"speed-100").y};
    // Taken before the pointer touches the row, as the colour to compare with when it is hovered
    // and after the popup has been opened anew.
    const ARGB unmarked = PixelAt(row);
    Hover(row);
    EXPECT_NE(PixelAt(row), unmarked);
    Click(row);
    Rest(L"Btn_Speed");
    // The row must not keep its hover colour from the click when the popup opens again.
    EXPECT_EQ(PixelAt(row), unmarked);
    EXPECT_EQ(TextOf(L"Btn_Speed"), L"倍速");
    // After a choice in the popup the keys belong to the player again, so the space pauses.
    Press(VK_SPACE);
    Advance(100);
    EXPECT_FALSE(IsPlaying());
}

}  // namespace
