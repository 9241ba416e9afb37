// The danmu page of the settings.
#include "Client/Viduvade/DanmuRenderer.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/Json.h"
#include "Tests/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingsTest.h"

namespace {

// Tests open the page through OpenPage, move its controls and compare what comes out on several
// sides: the labels on the screen, the JSON sent to the renderer, the JSON kept for the pages, the
// click messages and the reports.
class DanmuPageTest : public SettingsTest {
protected:
    // A failed ASSERT leaves only this function; the calling test goes on.
    void OpenPage(const wchar_t* video = kFirstEpisode) {
        Play(video);
        Reopen();
        Click(L"btnShowDanmuSetting");
        ASSERT_TRUE(IsShown(L"sliderAlpha"));
    }
    // As "type=status".
    std::wstring LastClick() {
        // At least one click message must have come, since back() needs a value. A message without
        // a status ends in "=", as in "open_setting_panel=".
        const Json::Value click = *ParseJson(m_clicks.values.back().c_str());
        return (JsonText(click, "setting_type") + L"=" + JsonText(click, "setting_status")).Str();
    }
    // This takes the records away, so a second call needs a newly sent setting in between.
    // ForPages reads a kept value and can be repeated.
    Json::Value ForRenderer() { return *ParseJson(TakeRecords(L"SendDanmuSetting").back().c_str()); }
    Json::Value ForPages() { return *ParseJson(business::GetCommonInfo(L"DanmukuProperty").GetString()); }
    int PositionOf(const wchar_t* slider) { return CQJYWSlider(Find(slider)).GetPos(); }
    // The order is lines, font size, opacity, speed; the expected lists rely on it.
    std::vector<std::wstring> Labels() {
        return {TextOf(L"staticDanmuPosValue"), TextOf(L"staticFontNumberValue"), TextOf(L"staticAlphaValue"),
                TextOf(L"staticSpeedValue")};
    }

    HubEar m_clicks{L"ClickDanmuSetting"};
};

TEST_F(DanmuPageTest, IsOneStepBehindTheMainPage) {
    OpenPage();
    EXPECT_EQ(TextOf(L"staticTitle"), L"弹幕设置");
    EXPECT_FALSE(IsShown(L"rbgScale"));
    EXPECT_EQ(LastClick(), L"open_setting_panel=");
    EXPECT_THAT(TakeReports(), ElementsAre(L"弹幕发送设置|点击弹幕设置|设置浮层"));
    Click(L"btnReturn");
    EXPECT_EQ(TextOf(L"staticTitle"), L"设置");
    EXPECT_FALSE(IsShown(L"sliderAlpha") || IsShown(L"btnReturn") || IsShown(L"btnReset"));

    Click(L"btnShowDanmuSetting");
    Reopen();
    EXPECT_FALSE(IsShown(L"sliderAlpha"));
    // One message for each press of the button. Going back and reopening send none.
    EXPECT_EQ(m_clicks.values.size(), 2u);
}

TEST_F(DanmuPageTest, ChangesReachTheRendererAndAreKeptUntilTheReset) {
    OpenPage();
    // Drops the report of the opening, so that each move below finds its own report alone.
    TakeReports();
    const Json::Value usual = ForRenderer();
    // The share is the place along the slider from 0 to 1. The click message tells the
    // transparency, the label the opacity: at 0.5 they are 40% and 60%.
    const struct {
        const wchar_t* slider;
        double share;
        const char* setting;
        const wchar_t *click, *report;
    } moves[] = {
        {L"sliderPos", 0.4, "max_line", L"display_area=9", L"调节弹幕显示区域"},
        {L"sliderFontNumber", 0.54, "font_size", L"font_size=大", L"调节字号区间"},
        {L"sliderAlpha", 0.5, "opacity", L"transparency=40%", L"调节弹幕不透明度"},
        {L"sliderSpeed", 0.1, "danmu_speed", L"speed=超慢", L"调节弹幕速度"},
    };
    for (const auto& move : moves) {
        Click(Along(move.slider, move.share));
        EXPECT_EQ(LastClick(), move.click);
        EXPECT_NE(ForRenderer()[move.setting], usual[move.setting]) << move.setting;
        // A report is sent a little after the change, not together with it.
        Advance(100);
        EXPECT_THAT(TakeReports(), ElementsAre(FormatText(L"弹幕显示设置|%s|弹幕设置浮层", move.report)));
    }
    EXPECT_EQ(PositionOf(L"sliderPos"), 86);
    EXPECT_EQ(PositionOf(L"sliderFontNumber"), 30);
    EXPECT_EQ(PositionOf(L"sliderSpeed"), 50);
    Click(L"btnDanmuColor");
    // The message speaks of hiding, so "on" goes with is_color_danmu being false.
    EXPECT_EQ(LastClick(), L"color_invisible=on");
    EXPECT_EQ(ForRenderer()["is_color_danmu"], false);
    EXPECT_THAT(TakeReports(), ElementsAre(L"弹幕显示设置|屏蔽彩色弹幕|弹幕设置浮层"));

    OpenPage(GetEpisodes()[1].launchText.c_str());
    EXPECT_THAT(Labels(), ElementsAre(L"9行", L"大", L"60%", L"超慢"));
    // The left end is 20%, so the comments cannot be made wholly invisible. The new player made
    // next must show the same value.
    Click(Along(L"sliderAlpha", 0));
    Recreate();
    OpenPage();
    EXPECT_THAT(Labels(), ElementsAre(L"9行", L"大", L"20%", L"超慢"));
    EXPECT_FALSE(IsChecked(L"btnDanmuColor"));

    TakeReports();
    Click(L"btnReset");
    EXPECT_THAT(Labels(), ElementsAre(L"4行", L"适中", L"100%", L"正常"));
    EXPECT_TRUE(IsChecked(L"btnDanmuColor"));
    EXPECT_EQ(LastClick(), L"default_setting=");
    EXPECT_EQ(ForRenderer()["opacity"], usual["opacity"]);
    EXPECT_THAT(TakeReports(), ElementsAre(L"弹幕显示设置|恢复弹幕默认设置|弹幕设置浮层"));
}

TEST_F(DanmuPageTest, MoreLinesSpreadTheCommentsOverThePicture) {
    OpenPage();
    Advance(8000);
    // Gives the bottom edge of the lowest comment. The desktop is composed first, so that the
    // renderer's list belongs to the present settings.
    const auto lowest = [] {
        Standin::ComposeDesktop();
        LONG bottom = 0;
        for (const DanmuRenderer::Shown& shown : DanmuRenderer::Get().GetShown()) bottom = std::max(bottom, shown.rect.bottom);
        return bottom;
    };
    const LONG usual = lowest();
    Click(Along(L"sliderPos", 0.4));
    // The lines go from 4 to 9, which is 2.25 times as many, so the lowest comment must lie more
    // than twice as low.
    EXPECT_GT(lowest(), 2 * usual);
}

TEST_F(DanmuPageTest, TheLinesSliderEndsWhereThePictureIsFull) {
    Play(kFirstEpisode);
    Advance(4000);
    Standin::ComposeDesktop();  // the renderer speaks before the settings are first opened
    Reopen();
    Click(L"btnShowDanmuSetting");
    // Composing lets the renderer tell how many lines it has room for, and Advance(0) lets that
    // arrive before the slider goes to its end. The result is the height left over, in lines: a
    // picture 10.4 lines high with 10 lines leaves 0.4.
    const auto roomLeftByMostLines = [this] {
        Standin::ComposeDesktop();
        Advance(0);
        Click(Along(L"sliderPos", 1));
        Standin::ComposeDesktop();
        const double lineHeight = Height(DanmuRenderer::Get().GetShown().at(0).rect);
        return Height(RectOf(L"PlayerContainer")) / lineHeight - std::stoi(TextOf(L"staticDanmuPosValue"));
    };
    // Accepts 0 to 1. Less would mean too many lines, more would mean that one more had fitted.
    EXPECT_THAT(roomLeftByMostLines(), testing::DoubleNear(0.5, 0.5));
    // A larger font makes the lines higher, so the slider's end has to move with it.
    Click(Along(L"sliderFontNumber", 1));
    EXPECT_THAT(roomLeftByMostLines(), testing::DoubleNear(0.5, 0.5));
}

TEST_F(DanmuPageTest, ADragIsReportedOnceAfterItsEnd) {
    OpenPage();
    TakeReports();
    Standin::SendMouse(WM_LBUTTONDOWN, Along(L"sliderAlpha", 0.9));
    // Each stop lasts longer than the 100 ms after which a click is reported, so the silence is
    // due to the held button. The last point lies outside the popup.
    for (const POINT point : {Along(L"sliderAlpha", 0.5), Along(L"sliderAlpha", 0.2), POINT{1, 1}}) {
        Hover(point);
        Advance(1000);
    }
    EXPECT_TRUE(IsShown(L"sliderAlpha")) << "the drag holds the popup";
    EXPECT_THAT(TakeReports(), IsEmpty());
    // The release far from the slider must still end the drag and send its one report.
    Standin::SendMouse(WM_LBUTTONUP, {1, 1});
    Advance(1000);
    EXPECT_EQ(TakeReports().size(), 1u);
}

TEST_F(DanmuPageTest, AWaitingReportOutlivesThePlayer) {
    OpenPage();
    Click(Along(L"sliderAlpha", 0.5));
    // Clears the reports of the opening. The one for the slider is not due yet and must survive
    // Recreate.
    TakeReports();
    Recreate();
    Advance(1000);
    EXPECT_THAT(TakeReports(), testing::Contains(L"弹幕显示设置|调节弹幕不透明度|弹幕设置浮层").Times(1));
}

TEST_F(DanmuPageTest, TheWheelGoesFromLevelToLevel) {
    OpenPage();
    // One message of 120 is one notch; the sign gives the direction.
    const auto turn = [this](Name slider, int notches) {
        for (int done = 0; done < std::abs(notches); ++done)
            Standin::SendMouse(WM_MOUSEWHEEL, Along(slider, 0.5), notches > 0 ? 120 : -120);
    };
    turn(L"sliderFontNumber", 2);
    turn(L"sliderSpeed", -1);
    EXPECT_THAT(Labels(), ElementsAre(L"4行", L"大", L"100%", L"慢"));
    // Five notches lead to the smallest font and the highest speed and no further.
    turn(L"sliderFontNumber", -5);
    turn(L"sliderSpeed", 5);
    EXPECT_THAT(Labels(), ElementsAre(L"4行", L"小", L"100%", L"超快"));
}

TEST_F(DanmuPageTest, AChangeAfterTheStopHoldsForTheNextVideo) {
    OpenPage();
    // With no video playing, the change has to be kept by the settings themselves for the next one
    // to get its 60.
    FindPlayerWindow()->Execute(CommandId::Stop);
    Reopen();
    Click(L"btnShowDanmuSetting");
    Click(Along(L"sliderAlpha", 0.5));
    Play(GetEpisodes()[1].launchText.c_str());
    EXPECT_EQ(ForPages()["alpha"], 60);
}

TEST_F(DanmuPageTest, OffersAsManyLinesAsTheRendererHasRoomFor) {
    OpenPage();
    // Only the first count is valid. The others are empty, no number, zero, negative, a fraction,
    // too large for 32 bits, or within 32 bits but absurd, and each must leave the 3 in force.
    for (const wchar_t* count : {L"3", L"", L"x", L"0", L"-2", L"7.5", L"99999999999", L"2000000000"}) {
        business::SetCommonInfo(L"OnDanmuMaxLineSupport", count);
        EXPECT_EQ(TextOf(L"staticDanmuPosValue"), L"3行") << ToUtf8(count);
    }
    // The label goes back to 4, so the 3 was only a cap and never replaced the chosen value.
    business::SetCommonInfo(L"OnDanmuMaxLineSupport", L"6");
    EXPECT_EQ(TextOf(L"staticDanmuPosValue"), L"4行");
    Click(Along(L"sliderPos", 1));
    EXPECT_EQ(ForRenderer()["max_line"], 6);
}

TEST_F(DanmuPageTest, SpeedsSnapToTheirOwnLevelUnderAnyMaximum) {
    // The maximum changes the slider's range, yet the press must land on the normal level, at 250.
    SetAnswer(L"Setup/danmu_max_speed", 450);
    OpenPage();
    Click(Along(L"sliderSpeed", 0.55));
    EXPECT_EQ(PositionOf(L"sliderSpeed"), 250);
    EXPECT_EQ(LastClick(), L"speed=正常");
}

TEST_F(DanmuPageTest, TheOldRendererHasKindsToHideAndOneMoreFontLevel) {
    OpenPage();
    EXPECT_FALSE(IsShown(L"frmShowDanmuType") || IsShown(L"font_dot5"));

    // The answer takes effect with the next video; no new player is needed.
    SetAnswer(L"IsNewDanmuEnable", false);
    OpenPage(GetEpisodes()[1].launchText.c_str());
    EXPECT_TRUE(IsShown(L"font_dot5"));
    TakeReports();
    Click(L"btnShowTop");
    EXPECT_FALSE(IsChecked(L"btnShowTop"));
    EXPECT_EQ(ForPages()["topShow"], false);
    // The kinds are independent: the top comments come back while the scrolling ones stay hidden.
    Click(L"btnShowScroll");
    Click(L"btnShowTop");
    EXPECT_EQ(ForPages()["topShow"], true);
    EXPECT_EQ(ForPages()["flowShow"], false);
    EXPECT_THAT(TakeReports(), ElementsAre(L"弹幕显示设置|屏蔽顶部弹幕|弹幕设置浮层", L"弹幕显示设置|屏蔽滚动弹幕|弹幕设置浮层",
                                           L"弹幕显示设置|显示顶部弹幕|弹幕设置浮层"));

    // A live programme offers neither the kinds nor the colours, even with the old renderer.
    OpenPage(kLive);
    EXPECT_FALSE(IsShown(L"frmShowDanmuType") || IsShown(L"danmuColor"));
}

}  // namespace
