/*
 * Checks how danmu settings travel from the stored configuration through Init into Data(), and
 * from there to the web pages, to the renderer and back to storage through WriteConfig.
 * IsNewDanmuEnable selects which of two renderers' settings are read and written, so the tests
 * call Init again after switching it. The renderer's numbers also depend on the screen and on the
 * width of the player.
 */
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Tests/Desktop.h"

#include <gmock/gmock.h>

using namespace DanmuSettingHelper;
using Standin::SetAnswer;

namespace {

class DanmuSettingTest : public DesktopTest {
protected:
    DanmuSettingTest() { SetAnswer(L"IsNewDanmuEnable", true); }

    Json::Value ForPages() { return *ParseJson(business::GetCommonInfo(L"DanmukuProperty")); }
    Json::Value ForRenderer() { return *ParseJson(Standin::TakeRecords(L"SendDanmuSetting").back().c_str()); }
};

TEST_F(DanmuSettingTest, AFontChosenForOneRendererMovesToTheOther) {
    // Here -1 means that nothing is stored. A number stored for the active renderer wins, as in
    // {true, 40, 30, 40}. Without one the other renderer's number is converted: an old 30 reads as
    // 14 in the new one, a new 10 as 34 in the old one.
    const struct {
        bool isNew;
        int storedNew, storedOld, read;
    } cases[] = {{true, -1, 30, 14},  {true, -1, 70, 24},  {true, -1, 10, 4},   {true, 40, 30, 40},
                 {false, 10, -1, 34}, {false, 20, -1, 54}, {false, 30, -1, 60}, {false, 10, 20, 20}};
    for (const auto& [isNew, storedNew, storedOld, read] : cases) {
        SetAnswer(L"IsNewDanmuEnable", isNew);
        SetAnswer(L"CocosDanmukuSetting/CocosFontNumberNew", storedNew);
        SetAnswer(L"DanmukuSetting/FontNumber", storedOld);
        Init();
        EXPECT_EQ(Data().fontNumber, read) << isNew << ' ' << storedNew << ' ' << storedOld;
    }
}

TEST_F(DanmuSettingTest, EachRendererKeepsItsOwnSettings) {
    SetAnswer(L"CocosDanmukuSetting/CocosAlpha", 5);
    SetAnswer(L"CocosDanmukuSetting/cocos_user_select_max_line", -3);
    SetAnswer(L"CocosDanmukuSetting/CocosShowTop", 0);
    Init();
    // The stored alpha of 5 and line count of -3 are below their ranges and come out as 20 and 1.
    EXPECT_EQ(ForPages(), ParseJson(R"({"code": 0, "fontNumber": 2, "alpha": 20, "speed": 150, "user_select_max_line": 1,
        "adaptArea": 0, "topShow": false, "bottomShow": true, "flowShow": true, "colorShow": true, "autoAdapt": true,
        "banWords": null})"));
    Data().hideFlow = true;
    SetSpeedLevel(4);
    WriteConfig();
    EXPECT_EQ(GetConfigInt(L"CocosDanmukuSetting", L"CocosShowFlow", -1), 0);
    EXPECT_EQ(GetConfigInt(L"CocosDanmukuSetting", L"CocosNewSpeed", -1), 250);

    SetAnswer(L"IsNewDanmuEnable", false);
    Init();
    EXPECT_EQ(Data().speed, 150);
    WriteConfig();
    EXPECT_EQ(GetConfigInt(L"DanmukuSetting", L"DisableAutoAdapt", -1), 1);
    // 34 is converted from the new renderer's number. It is not the old renderer's default, which
    // ResetToDefault shows to be 30.
    EXPECT_EQ(GetConfigInt(L"DanmukuSetting", L"FontNumber", -1), 34);
    SetLifeTimeFactor(2);
    SetLineTopMargin(0.25);
    ResetToDefault();
    EXPECT_EQ(Data().fontNumber, 30);
    EXPECT_EQ(Data().lifeTimeFactor, 2);
    EXPECT_EQ(Data().lineTopMargin, 0.25);
}

TEST_F(DanmuSettingTest, NumbersFallIntoLevels) {
    EXPECT_EQ(GetFontLevelName(4), L"小");
    EXPECT_EQ(GetFontLevelName(5), L"适中");
    EXPECT_EQ(GetFontLevel(51), 6);
    EXPECT_EQ(GetFontLevelNameByIndex(6), L"");
    SetFontLevel(2);
    // Level 6 does not exist for the new renderer, so the call changes nothing and the 24 of level
    // 2 stays.
    SetFontLevel(6);
    EXPECT_EQ(Data().fontNumber, 24);
    SetAnswer(L"IsNewDanmuEnable", false);
    EXPECT_EQ(GetFontLevel(61), 7);

    for (const auto& [most, stored] : {std::pair(130, std::array{59, 79, 99, 119, 130}), {53, {74, 124, 174, 224, 250}}}) {
        SetAnswer(L"Setup/danmu_max_speed", most);
        for (int index = 0; index < kSpeedLevelCount; ++index) {
            SetSpeedLevel(index);
            EXPECT_EQ(Data().speed, stored[index]);
            // SetSpeedLevel counts from 0, GetSpeedLevel from 1. A stored speed is the upper edge
            // of its level: with 130 as the most, 59 is level 1 and 60 level 2, while 131 stays at
            // 5.
            EXPECT_EQ(GetSpeedLevel(stored[index]), index + 1);
            EXPECT_EQ(GetSpeedLevel(stored[index] + 1), std::min(index + 2, 5));
        }
    }
}

TEST_F(DanmuSettingTest, TheRendererGetsSizesAndTimesForThePlayersWidth) {
    Standin::SetMonitors({{{0, 0, 1545, 900}, {0, 0, 1545, 900}}});
    SetAnswer(L"CocosDanmukuSetting/CocosEggDanmuEnable", 0);
    Init();
    // The thickness is 0.2 as a float widened to double, so the expected text needs all these
    // digits.
    EXPECT_EQ(ForRenderer(), ParseJson(R"({"max_line": 4, "font_size": 20, "default_life_time": 12000.0, "danmu_speed": 1.0,
        "opacity": 1.0, "is_color_danmu": true, "line_top_margin": 0.0, "line_bottom_margin": 0.0, "is_vertical_danmu": false,
        "left_right_margin": 0.0, "thickness": 0.20000000298023224, "is_egg_danmu": true, "ban_words": null})"));

    const CComPtr<IYWWnd> player =
        Show({.kind = Kind::Window, .size = {300, 200}, .children = {{.name = L"video", .size = {3090, 100}}}});
    HWND window = nullptr;
    player->GetHwnd(&window);
    business::SetZelvanPlayerDlgHwnd(window);
    // The property holds a bare pointer and no reference, so player must stay alive. The cast
    // comes first because the reader gets back a void pointer and has to find an IYWFrame behind
    // it.
    SetPropW(window, L"ZELVANPLAYER_CONTAINER", static_cast<IYWFrame*>(Find(L"video")));
    SetAnswer(L"UseHighQualityPlayer", true);
    Init();
    Data().alpha = 50;
    Data().banWords = {L"剧透"};
    SetSpeedLevel(4);
    SetLifeTimeFactor(3);
    SetLineTopMargin(0.25);
    EXPECT_EQ(ForRenderer(), ParseJson(R"({"max_line": 4, "font_size": 48, "default_life_time": 24000.0, "danmu_speed": 2.0,
        "opacity": 0.5, "is_color_danmu": true, "line_top_margin": 0.25, "line_bottom_margin": 0.0, "is_vertical_danmu": true,
        "left_right_margin": 20.0, "thickness": 0.30000001192092896, "is_egg_danmu": false, "ban_words": ["剧透"]})"));

    Standin::SetMonitors({{{0, 0, 683, 384}, {0, 0, 683, 384}}});
    ApplyRendererSettings();
    // The player is unchanged but the screen is narrower, 683 instead of 1545, and that alone must
    // raise the speed above 2.
    EXPECT_GT(ForRenderer()["danmu_speed"].asDouble(), 2);
}

}  // namespace
