// The whole road of the danmu, from the example world's server to the picture.
#include "Client/Corva/Control.h"
#include "Client/LQDataPlugin/EffectConfig.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Tests/PlayerTest.h"
#include "Tests/SolidPicture.h"

#include <gmock/gmock.h>

using Standin::SetAnswer;
using Standin::TakeRecords;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

// Each segment has four comments in its third second: "plain", "red", "top" and "late", each followed by the vid.
class DanmuTest : public PlayerTest {
protected:
    DanmuTest() {
        BuildExampleWorld();
        SetAnswer(L"IsDanmuPreDownloadEnable", false);
        Standin::Serve("https://danmu.example/segment/", [this](const LQ::Request& request) {
            const std::string path = request.url.substr(request.url.find("/a0") + 1);
            segments.push_back(path);
            const int start = std::stoi(path.substr(path.find("v1/") + 3));
            const char* const comments[][2] = {
                {"plain", ""}, {"red", R"({"color": "FF0000"})"}, {"top", R"({"position": 5})"}, {"late", "[broken"}};
            Json::Value reply;
            for (const auto& [text, style] : comments) {
                Json::Value& comment = reply["barrage_list"].append({});
                comment["time_offset"] = std::to_string(start + 2000 + 100 * reply["barrage_list"].size());
                comment["content"] = text + (' ' + path.substr(0, 5));
                comment["content_style"] = style;
            }
            return Standin::ServerAnswer{WriteJson(reply)};
        });
    }

    const std::vector<DanmuRenderer::Shown>& Look() {
        Standin::ComposeDesktop();
        return DanmuRenderer::Get().GetShown();
    }
    std::vector<std::wstring> Texts() {
        std::vector<std::wstring> texts;
        for (const DanmuRenderer::Shown& shown : Look()) texts.push_back(shown.text);
        return texts;
    }
    DanmuRenderer::Shown Comment(const std::wstring& start) {
        for (const DanmuRenderer::Shown& shown : Look())
            if (shown.text.starts_with(start)) return shown;
        ADD_FAILURE() << "no comment " << ToUtf8(start);
        return {};
    }
    int CountPixels(ARGB color) {
        const Standin::PixelBuffer& desktop = Standin::ComposeDesktop();
        return static_cast<int>(std::ranges::count(desktop.pixels, color));
    }
    void Execute(CommandId command) { FindPlayerWindow()->Execute(command); }
    void Change(const std::function<void(DanmuSettingData&)>& change) {
        change(DanmuSettingHelper::Data());
        DanmuSettingHelper::NotifyDanmuPageDisplay();
    }
    Json::Value LastSent(const wchar_t* operation) {
        const std::vector<std::wstring> texts = TakeRecords(operation);
        return texts.empty() ? Json::Value() : ParseJson(texts.back().c_str()).value();
    }

    std::vector<std::string> segments;
};

TEST_IN_BOTH_PLAYERS(DanmuTest, CommentsCrossAtTheirTimeAndStandStillInAPause) {
    Play(kFirstEpisode);
    Advance(1500);
    EXPECT_THAT(Texts(), ElementsAre(L"一起来看《出发》"));
    Advance(2500);
    EXPECT_GT(CountPixels(0xFFFF0000), 0);
    EXPECT_LE(Comment(L"plain").rect.bottom, Comment(L"red").rect.top);

    const LONG before = Comment(L"plain").rect.left;
    Advance(1000);
    Execute(CommandId::PlayPause);
    const LONG paused = Comment(L"plain").rect.left;
    EXPECT_NEAR(before - paused, 129, 10);
    Advance(5000);
    EXPECT_EQ(Comment(L"plain").rect.left, paused);

    Execute(CommandId::DanmuSwitch);
    EXPECT_EQ(CountPixels(0xFFFF0000), 0);
    Execute(CommandId::DanmuSwitch);
    EXPECT_GT(CountPixels(0xFFFF0000), 0);
    EXPECT_THAT(TakeRecords(L"SendInstantDanmuData"), SizeIs(1));
    EXPECT_THAT(segments, ElementsAre("a0012/t/v1/0/30000"));
}

TEST_F(DanmuTest, AJumpAsksForItsSegmentAndTheNextVideoStartsClean) {
    Play(kFirstEpisode);
    Advance(4000);
    const auto sendsAfterMovingTo = [&](double seconds) {
        TakeRecords(L"SendDanmuData");
        Standin::FirePlayerEvent(PlayerEvent::Progress, {LONG{2}, seconds, 2700.0});
        Advance(50);
        return TakeRecords(L"SendDanmuData").size();
    };
    Execute(CommandId::PlayPause);
    EXPECT_EQ(sendsAfterMovingTo(6), 0u);
    EXPECT_EQ(sendsAfterMovingTo(10), 1u);
    EXPECT_EQ(sendsAfterMovingTo(9), 1u);
    EXPECT_EQ(sendsAfterMovingTo(100), 1u);

    SetAnswer(L"IsDanmuNetOptimizeEnable", true);
    Standin::SetOnline(false);
    Standin::SetOnline(true);
    Advance(0);
    EXPECT_THAT(TakeRecords(L"SendDanmuData"), SizeIs(1));

    Play(GetEpisodes()[1].launchText.c_str());
    Advance(4000);
    EXPECT_THAT(Texts(), ElementsAre(L"一起来看《云海》", L"plain a0013", L"red a0013", L"top a0013", L"late a0013"));
    EXPECT_THAT(segments, ElementsAre("a0012/t/v1/0/30000", "a0012/t/v1/90000/120000", "a0013/t/v1/0/30000"));
}

TEST_IN_HIGH_QUALITY(DanmuTest, EverySettingChangesThePictureAndIsKept) {
    Play(kFirstEpisode);
    Advance(4000);
    Execute(CommandId::PlayPause);
    const DanmuRenderer::Shown usual = Comment(L"red");

    DanmuSettingHelper::SetSpeedLevel(4);
    EXPECT_LT(Comment(L"red").rect.left, usual.rect.left);
    DanmuSettingHelper::SetFontLevel(4);
    EXPECT_GT(Height(Comment(L"red").rect), Height(usual.rect));
    Change([](DanmuSettingData& data) { data.alpha = 40; });
    EXPECT_EQ(Comment(L"red").color, 0x66FF0000u);
    Change([](DanmuSettingData& data) { data.disableColors = true; });
    EXPECT_EQ(Comment(L"red").color, 0x66FFFFFFu);
    Change([](DanmuSettingData& data) { data.banWords = {L"red", L"一起"}; });
    EXPECT_THAT(Texts(), ElementsAre(L"plain a0012", L"top a0012", L"late a0012"));
    Change([](DanmuSettingData& data) { data.userSelectMaxLine = 1; });
    EXPECT_THAT(Texts(), ElementsAre(L"plain a0012", L"top a0012"));
    Change([](DanmuSettingData& data) { data.hideTop = true; });
    EXPECT_THAT(Texts(), ElementsAre(L"plain a0012"));

    Play(GetEpisodes()[1].launchText.c_str());
    Advance(4000);
    EXPECT_EQ(Comment(L"plain").color, 0x66FFFFFFu);
    EXPECT_EQ(GetConfigInt(L"CocosDanmukuSetting", L"CocosAlpha", 0), 40);
}

TEST_F(DanmuTest, ALocalFileAsksForNothingAndLeavesTheStoredSettings) {
    SetAnswer(L"CocosDanmukuSetting/CocosAlpha", 40);
    const CString file = GetAppDataPath() + L"film.mp4";
    base::WriteFileToString(file, "film");
    Play(L"zelvan://playlocal/file=" + file);
    Advance(2000);
    ASSERT_TRUE(IsPlaying());
    Execute(CommandId::Stop);
    EXPECT_EQ(GetConfigInt(L"CocosDanmukuSetting", L"CocosAlpha", 0), 40);
    EXPECT_THAT(TakeRecords(L"ReportHttpCgiRequestStatus"), Not(Contains(testing::HasSubstr(L"danmu"))));
}

TEST_F(DanmuTest, TheControllerOffersStylesForEachVideoAndShowsWhatTheUserSends) {
    int deliveries = 0;
    Play(kFirstEpisode);
    GetDanmukuController()->SetDataCallback([&](unsigned, bool, const auto& data) { deliveries += data && data->emojiData; });
    Play(GetEpisodes()[1].launchText.c_str());
    Play(kLive);
    EXPECT_EQ(deliveries, 2);

    GetDanmukuController()->SendLiveDanmu({.color = {.color = 0xFF0000}, .position = DANMU_TOP, .text = L"大家好[微笑]"}, kLiveId,
                                          L"", L"", L"1");
    EXPECT_THAT(Texts(), ElementsAre(L"大家好[微笑]"));
    EXPECT_GT(CountPixels(0xFFFF0000), 0);
    Advance(100);
    EXPECT_GT(CountPixels(0xFFFFD25A), 0) << "the emoji's face";
    Advance(4100);
    EXPECT_THAT(Texts(), IsEmpty());
}

TEST_F(DanmuTest, CommentsCrossWhereverThePlayGoes) {
    Json::Value reply;
    for (int second = 0; second < 400; ++second) {
        Json::Value& comment = reply["barrage_list"].append({});
        comment["time_offset"] = std::to_string(1000 * second);
        comment["content"] = std::to_string(second);
    }
    Standin::Serve("https://danmu.example/segment/", [&](const auto&) { return Standin::ServerAnswer{WriteJson(reply)}; });
    Play(kFirstEpisode);
    Advance(2500);
    for (const int second : {300, 200, 10}) {
        ZV_GetMainMediaCtrl()->SeekToTime(1000 * second + 500);
        for (const int later : {0, 60}) {
            Advance(1000 * later);
            EXPECT_THAT(Texts(), testing::IsSupersetOf({std::to_wstring(second + later - 3), std::to_wstring(second + later)}));
        }
    }
}

TEST_F(DanmuTest, ALongCommentCrossesToItsEndAndAlone) {
    const std::string text = "WOW! A comment of SIXTY-ONE letters has room for ALL of them";
    Json::Value reply;
    for (int i = 0; i < 40; ++i) {
        Json::Value& comment = reply["barrage_list"].append({});
        comment["time_offset"] = std::to_string(2000 + 400 * i);
        comment["content"] = i == 0 ? text : "plain";
    }
    Standin::Serve("https://danmu.example/segment/", [&](const auto&) { return Standin::ServerAnswer{WriteJson(reply)}; });
    Play(kFirstEpisode);
    Advance(2500);
    LONG end = 0;
    for (bool crosses = true; crosses;) {
        crosses = false;
        const std::vector<DanmuRenderer::Shown> all = Look();
        for (const DanmuRenderer::Shown& shown : all) {
            if (shown.text != FromUtf8(text)) continue;
            crosses = true;
            const FontSpec font{.pixels = static_cast<float>(Height(shown.rect) * 2 / 3), .weight = 700};
            end = shown.rect.left + MeasureTextBlock({.font = font, .text = shown.text}).cx;
            for (const DanmuRenderer::Shown& other : all)
                EXPECT_TRUE(&other == &shown || other.rect.top != shown.rect.top || other.rect.left >= end) << end;
        }
        Advance(100);
    }
    EXPECT_LT(end, 20);
}

TEST_IN_HIGH_QUALITY(DanmuTest, RunningCommentsLeaveTheLineOfOneThatStands) {
    for (const int position : {DANMU_TOP, DANMU_BOTTOM}) {
        SCOPED_TRACE(position);
        Json::Value reply;
        for (int i = 0; i < 60; ++i) {
            Json::Value& comment = reply["barrage_list"].append({});
            comment["time_offset"] = std::to_string(1000 + 150 * i);
            comment["content"] = i == 40 ? "stands" : "runs";
            if (i == 40) comment["content_style"] = "{\"position\": " + std::to_string(position) + "}";
        }
        Standin::Serve("https://danmu.example/segment/", [&](const auto&) { return Standin::ServerAnswer{WriteJson(reply)}; });
        Play(GetEpisodes()[position].launchText.c_str());
        Change([](DanmuSettingData& data) { data.userSelectMaxLine = 99; });
        Advance(7000);
        for (int step = 0; step < 30; ++step, Advance(100)) {
            const RECT standing = Comment(L"stands").rect;
            for (const DanmuRenderer::Shown& shown : Look()) {
                RECT common;
                EXPECT_TRUE(shown.text == L"stands" || !IntersectRect(&common, &shown.rect, &standing)) << step;
            }
        }
    }
}

// The server sends the comments of half a minute when that begins.
TEST_IN_HIGH_QUALITY(DanmuTest, AShownCommentStaysOnItsLineAndIsNotCrossed) {
    Standin::Serve("https://danmu.example/segment/", [](const LQ::Request& request) {
        const int start = std::stoi(request.url.substr(request.url.find("v1/") + 3));
        Json::Value reply;
        for (int time = start; time < start + 30'000; time += 700) {
            Json::Value& comment = reply["barrage_list"].append({});
            comment["time_offset"] = std::to_string(time);
            comment["content"] = "comment " + std::to_string(time);
            comment["content_style"] = time % 1000 ? "" : R"({"position": 5})";
        }
        return Standin::ServerAnswer{WriteJson(reply)};
    });
    Play(kFirstEpisode);
    Advance(20'000);
    Look();  // the first one tells the player how many lines there are
    Advance(200);
    std::map<std::wstring, LONG> lines;
    for (int step = 0; step < 100; ++step, Advance(200)) {
        const std::vector<DanmuRenderer::Shown> all = Look();
        for (const DanmuRenderer::Shown& shown : all) {
            EXPECT_EQ(lines.try_emplace(shown.text, shown.rect.top).first->second, shown.rect.top) << ToUtf8(shown.text);
            const auto crosses = [&](const DanmuRenderer::Shown& other) {
                RECT common;
                return &other != &shown && IntersectRect(&common, &other.rect, &shown.rect);
            };
            EXPECT_TRUE(std::ranges::none_of(all, crosses)) << ToUtf8(shown.text);
        }
    }
    EXPECT_GT(lines.size(), 20u);
}

TEST_F(DanmuTest, AnAnswerCannotMakeThePictureCostly) {
    Json::Value reply;
    reply["barrage_list"][0]["time_offset"] = "2000";
    reply["barrage_list"][0]["content"] = std::string(200'000, '[');
    Standin::Serve("https://danmu.example/segment/", [&](const auto&) { return Standin::ServerAnswer{WriteJson(reply)}; });
    Standin::Serve("https://danmu.example/emoji/",
                   [](const auto&) { return Standin::ServerAnswer{SolidPicture(0xFF00FF00, {4000, 4000})}; });
    Play(kFirstEpisode);
    GetDanmukuController()->SendVodDanmu(L"a0012", L"mountains", {.text = L"[微笑]"});
    Advance(2500);
    EXPECT_LE(Comment(L"[[").text.size(), 200u);
    EXPECT_EQ(CountPixels(0xFF00FF00), 0);
}

TEST_F(DanmuTest, ALongCommentInLargeLettersHidesNoOther) {
    Play(kFirstEpisode);
    Execute(CommandId::FullScreen);
    Json::Value settings = LastSent(L"SendDanmuSetting");
    settings["font_size"] = 180;  // as on a screen with small pixels
    business::SendDanmuSetting(WriteJson(settings));
    GetDanmukuController()->SendVodDanmu(L"a0012", L"mountains", {.text = std::wstring(200, L'字')});
    Advance(3500);
    EXPECT_EQ(Comment(L"字").text.size(), 200u);
    EXPECT_GT(CountPixels(0xFFFF0000), 0);
}

TEST_F(DanmuTest, ANewRendererIsToldEverythingButNoEmptyLeadBarrage) {
    SetAnswer(L"GetTabInfoJsonString", L"tabs");
    SetAnswer(L"GetDanmuFillUpConfigString", L"fill");
    NotifyHub(L"NotifyPageDanmuRichData", L"丰富");
    Play(kFirstEpisode);
    EXPECT_THAT(TakeRecords(L"SendDanmuRichData"), ElementsAre(L"丰富"));
    EXPECT_THAT(TakeRecords(L"SendDanmuReportTabInfoConfig"), ElementsAre(L"tabs"));
    EXPECT_EQ(LastSent(L"SendDanmuFillUpConfig")["dm_cc_fill_up_config"], "fill");
    EXPECT_EQ(LastSent(L"SendCocosFpsEvent")["fps"], 60);
    EXPECT_EQ(LastSent(L"SendInstantDanmuData")["content"], "一起来看《出发》");

    business::SetCommonInfo(L"CocosFps", L"quick");
    EXPECT_EQ(LastSent(L"SendCocosFpsEvent")["fps"], 0);
    Execute(CommandId::Speed200);
    EXPECT_GT(LastSent(L"SendDanmuSetting")["danmu_speed"].asDouble(), 1);
}

TEST_F(DanmuTest, AnOptimisedRendererHearsOfThePlayOnlyWhileTheSwitchIsOn) {
    SetAnswer(L"IsDanmuSwitchOptimizeEnable", true);
    Play(kFirstEpisode);
    NotifyHub(L"NewDanmuSwithOpen", L"1");
    EXPECT_THAT(TakeRecords(L"SendPlayerPlayEvent"), SizeIs(1));
    Execute(CommandId::DanmuSwitch);
    EXPECT_THAT(TakeRecords(L"SendPlayerStopEvent"), SizeIs(1));

    TakeRecords(L"SendInstantDanmuData");
    Play(GetEpisodes()[1].launchText.c_str());
    EXPECT_THAT(TakeRecords(L"SendPlayerPlayEvent"), IsEmpty());
    EXPECT_THAT(TakeRecords(L"SendInstantDanmuData"), IsEmpty());
    Execute(CommandId::DanmuSwitch);
    EXPECT_THAT(TakeRecords(L"SendPlayerPlayEvent"), SizeIs(1));
    EXPECT_THAT(TakeRecords(L"SendInstantDanmuData"), SizeIs(1));
}

TEST_F(DanmuTest, OnlyPlayingCommentsAreHeldForFullScreen) {
    Play(kFirstEpisode);
    const int fontSize = LastSent(L"SendDanmuSetting")["font_size"].asInt();
    Execute(CommandId::FullScreen);
    EXPECT_THAT(TakeRecords(L"SetRenderState"), ElementsAre(L"2", L"1"));
    EXPECT_GT(LastSent(L"SendDanmuSetting")["font_size"].asInt(), fontSize);
    Execute(CommandId::PlayPause);
    Execute(CommandId::LeaveFullScreen);
    EXPECT_THAT(TakeRecords(L"SetRenderState"), IsEmpty());
}

TEST_IN_BOTH_PLAYERS(DanmuTest, TheRendererHearsOfANewSizeAlsoBeforeAPlay) {
    EXPECT_THAT(TakeRecords(L"SendDanmuSetting"), IsEmpty());
    const RECT window = PlayerRect();
    MoveWindow(PlayerWindow(), window.left, window.top, Width(window), Height(window) + 40, TRUE);
    Advance(0);
    EXPECT_THAT(TakeRecords(L"SendDanmuSetting"), Not(IsEmpty()));
    EXPECT_EQ(LastSent(L"SendPlayerSizeChangeEvent")["height"], Height(FindPlayerWindow()->GetView().video));
}

TEST_F(DanmuTest, TheEffectsOfTheVideoGoToTheRenderer) {
    SetAnswer(L"GetDanmuKey", L"key");
    Standin::SetEffectConfig({"key", {{1, 5'000'000'000, "first", {{2, "a"}, {3, "b"}}}, {4, 5, "second"}}});
    Play(kFirstEpisode);
    EXPECT_THAT(TakeRecords(L"RequestEffectConfig"), ElementsAre(L"key|2.1.5"));
    EXPECT_EQ(LastSent(L"SendDanmuEffectData"), ParseJson(R"({"danmu_key": "key", "effects": [
        {"start_time": 1, "ent_time": 5000000000, "effect_url": "first",
         "effect_resources": [{"type": 2, "url": "a"}, {"type": 3, "url": "b"}]},
        {"start_time": 4, "ent_time": 5, "effect_url": "second", "effect_resources": null}]})"));

    Standin::SetEffectConfig({"key"});
    NotifyHub(L"NewDanmuSwithOpen", L"1");
    Advance(0);
    EXPECT_THAT(TakeRecords(L"SendDanmuEffectData"), IsEmpty());
}

TEST_F(DanmuTest, CommentsKeepOffTheBlackEdgesUnlessTheUserAllowsThem) {
    SetAnswer(L"UseHighQualityPlayer", true);
    Recreate();
    Play(kFirstEpisode);
    MoveWindow(PlayerWindow(), 0, 0, 1000, 780, TRUE);
    Advance(3000);
    const auto top = [this] {
        Texts();  // the picture tells its edges when it is painted
        Advance(1);
        return Comment(L"plain").rect.top;
    };
    const RECT video = FindPlayerWindow()->GetView().video;
    const LONG edge = (Height(video) - Width(video) * 9 / 16) / 2;
    ASSERT_GT(edge, 60);
    EXPECT_GE(top(), edge);
    ZV_GetMainMediaCtrl()->SetVideoScaleMode(VIDEOSCALE_FILL);
    EXPECT_LT(top(), edge);
    ZV_GetMainMediaCtrl()->SetVideoScaleMode(VIDEOSCALE_SOURCE);
    EXPECT_GE(top(), edge);
    Change([](DanmuSettingData& data) { data.disableAutoAdapt = true; });
    EXPECT_LT(top(), edge);
}

TEST_IN_BOTH_PLAYERS(DanmuTest, TheDisplayAreaFollowsTitleBarAndBlackBorders) {
    Play(kFirstEpisode);
    Show({.kind = Kind::Window, .size = {900, 600}, .children = {{.name = L"videoOfAnySize"}}});
    const CComPtr<IYWFrame> video = Find(L"videoOfAnySize");
    SetPropW(PlayerWindow(), L"ZELVANPLAYER_MainContainerWrapper", static_cast<IYWFrame*>(video));
    const auto areaFor = [&](SIZE size, const wchar_t* borders) {
        video->SetSize(size.cx, size.cy);
        business::SetCommonInfo(L"UpdateDanmuTop", L"50");
        TakeRecords(L"SendAdaptiveDisplayAreaConfig");
        NotifyHub(L"BlackBorderAreaChange", borders);
        return LastSent(L"SendAdaptiveDisplayAreaConfig");
    };
    for (const wchar_t* unusable : {L"", L"2_1", L"2_1_0_0", L"2_0_1", L"2x_1_1"})
        EXPECT_TRUE(areaFor({800, 500}, unusable).isNull()) << unusable;
    EXPECT_TRUE(areaFor({800, 0}, L"2_1_0").isNull());
    EXPECT_FLOAT_EQ(DanmuSettingHelper::Data().lineTopMargin, 0.1f);
    video->SetSize(800, 1000);
    NotifyHub(L"BlackBorderAreaChange", L"2_1_0");
    EXPECT_FLOAT_EQ(DanmuSettingHelper::Data().lineTopMargin, 0.05f);
    if (!business::UseHighQualityPlayer()) {
        EXPECT_EQ(areaFor({800, 500}, L"2_1_0"), ParseJson(R"({"type": 0})"));
        return;
    }
    const std::pair<const wchar_t*, float> margins[] = {{L"2_1_0", 50}, {L"2_1_2", 0}, {L"1_1_2", -150},
                                                        {L"2_1_3", 0},  {L"2_1_5", 0}, {L"2_1_6", 25}};
    for (const auto& [borders, margin] : margins) {
        const Json::Value area = areaFor({800, 500}, borders);
        EXPECT_FLOAT_EQ(area["top_ratio"].asFloat(), (50 + margin) / 500) << borders;
        EXPECT_FLOAT_EQ(area["bottom_ratio"].asFloat(), margin / 500) << borders;
    }
    Change([](DanmuSettingData& data) { data.disableAutoAdapt = true, data.adaptArea = 2; });
    EXPECT_EQ(LastSent(L"SendAdaptiveDisplayAreaConfig")["type"], 3);
    RemovePropW(PlayerWindow(), L"ZELVANPLAYER_MainContainerWrapper");  // the frame ends before the player
}

}  // namespace
