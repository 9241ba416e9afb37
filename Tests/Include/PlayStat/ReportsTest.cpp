#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Include/PlayStat/VodPlayStat.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>

using Standin::SetAnswer;
using Standin::TakeRecords;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;
using testing::SizeIs;

namespace {

TEST(ReportsTest, ClicksAndExposures) {
    const struct {
        ReportPageInfo page;
        const wchar_t *element, *event, *extra, *sent;
    } cases[] = {
        {{L"player", L"player", L"top"},
         L"btn",
         L"click",
         L"player",
         L"player|player_normalmode|top|btn|click|player_normalmode"},
        {{L"player", L"player", L"top"}, L"btn", L"click", L"", L"player|player_normalmode|top|btn|click|"},
        {{L"player", L"list", L"top"}, L"btn", L"click", L"player", L"player|list|top|btn|click|player"},
        {{L"player", L"player", L"top"}, L"btn", L"exposure", L"", L"player|player_normalmode|top||exposure|btn"},
        {{L"channel_page", L"a", L"b"}, L"all_channel", L"exposure", L"x", L"channel_page|a|b|all_channel|exposure|x"},
        // These are numbered.
        {{L"search", L"a", L"b"}, L"btn", L"exposure", L"", L"search|a|b|btn|exposure||0"},
        {{L"player", L"player", L"b"},
         L"orvion_userenter",
         L"exposure",
         L"",
         L"player|player_normalmode|b|orvion_userenter|exposure||1"},
    };
    for (const auto& [page, element, event, extra, sent] : cases) {
        page.Report(element, event, extra);
        std::vector<std::wstring> records = TakeRecords(L"ReportClickExposure");
        if (records.empty()) records = TakeRecords(L"ReportSequencedExposure");
        EXPECT_THAT(records, ElementsAre(sent));
    }

    SetMiniModeGStatus(true);
    cases[0].page.Report(L"btn", L"click", L"player");
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), ElementsAre(L"player|player_minimode|top|btn|click|player_minimode"));

    SetAnswer(L"GetStatisticInst", false);
    ReportClickExposure(L"search", L"", L"", L"btn", L"exposure", L"");
    SetAnswer(L"GetStatisticInst", true);
    ReportClickExposure(L"search", L"", L"", L"btn", L"exposure", L"");
    EXPECT_THAT(TakeRecords(L"ReportSequencedExposure"), ElementsAre(L"search|||btn|exposure||2"))
        << "a lost report takes no number";

    ReportActionId(7);
    EXPECT_THAT(TakeRecords(L"ReportItem"), ElementsAre(L"2|cmd=190&actionid=7"));
}

TEST(ReportsTest, TokensComeFromTheDeliveredFile) {
    EXPECT_EQ(GetReportToken(L"z7d00002772").GetLength(), 10);
    EXPECT_EQ(GetReportToken(L"z1000005958").GetLength(), 10);
    EXPECT_NE(GetReportToken(L"z7d00002772"), GetReportToken(L"z1000005958"));
    EXPECT_TRUE(GetReportToken(L"z0000000000").IsEmpty());
    SetAnswer(L"Delivered/Deployment/ReportTokens", L"\\missing.ini");
    EXPECT_TRUE(GetReportToken(L"z7d00002772").IsEmpty());
}

struct ReportObject final : IUnknownImpl<IDataReport> {
    HRESULT SetElementReport(IYWElement*, const ElementReport& report) override {
        text = FormatText(L"{} {} {}/{}", report.id, report.flag, static_cast<int>(report.policy), report.secondPolicy);
        for (const auto& [key, value] : report.parameters) text += L" " + key.Str() + L"=" + value.Str();
        return S_OK;
    }
    HRESULT SetPageId(IYWElement*, const wchar_t*) override { return S_OK; }
    HRESULT SetPageParameter(IYWElement*, const wchar_t*, const wchar_t*) override { return S_OK; }
    HRESULT AddReportWindow(IYWElement*, int) override { return S_OK; }
    HRESULT Refresh() override { return S_OK; }
    std::wstring text;
};

TEST(ReportsTest, ElementsAreDescribedToTheObjectThatAnotherModulePublished) {
    SetElementReportParams(nullptr, L"volume", L"1", ReportPolicy::Click);  // nobody is there to hear it

    ReportObject object;
    void** const places = GetProcessObjectRegistry();
    EXPECT_EQ(places, GetProcessObjectRegistry());
    places[1] = static_cast<IDataReport*>(&object);
    SetCurrentVideo(PlayerStack::Old, {.cid = L"c1", .vid = L"v1"});
    SetElementReportParams(nullptr, L"volume", L"1", ReportPolicy::Click);
    EXPECT_EQ(object.text, L"button 1 1/0 pgid=page_detail_left mod_id=bottom title=volume status=1 remark= cid=c1 vid=v1");
    SetElementReportParams(nullptr, L"volume", L"1", ReportPolicy::Exposure);
    EXPECT_TRUE(object.text.starts_with(L"button 1 3/2 "));
    places[1] = nullptr;
}

TEST(ReportsTest, PlayTimeIsReportedEveryFiveMinutesForLoggedInUsers) {
    constexpr uint32_t kFiveMinutes = 300'000;
    Standin::FreezeClock();
    SetAnswer(L"GetChannelInfo", L"shop&");
    SetCurrentVideo(PlayerStack::Old, {.playType = 1, .needsPay = true, .previewReason = 3});
    CVodPlayStat stat;
    stat.StartPlayProcessStat(L"v1");
    Standin::AdvanceClock(kFiveMinutes);
    EXPECT_THAT(TakeRecords(L"ReportItem"), IsEmpty()) << "nobody is logged in";

    Standin::LogIn({.vuid = L"u1", .loginType = L"phone", .identityType = L"2"});
    Standin::AdvanceClock(kFiveMinutes);
    const std::vector<std::wstring> records = TakeRecords(L"ReportItem");
    ASSERT_THAT(records, SizeIs(1));
    EXPECT_THAT(ToUtf8(records[0]), MatchesRegex("9\\|vid=v1&platform=6&tpay=1&isvip=1&bi=300&abi=600&type=2&channel=shop"
                                                 "&cky=[0-9a-f]+&cts=[0-9]+&randflag=[0-9]+&login_type=phone"));
    EXPECT_EQ(Standin::GetOpenAdvises(), 1);
    stat.StopPlayProcessStat();
    EXPECT_EQ(Standin::GetOpenAdvises(), 0);
    Standin::AdvanceClock(kFiveMinutes);
    EXPECT_THAT(TakeRecords(L"ReportItem"), IsEmpty());

    SetAnswer(L"CreateTimerObject", false);
    stat.StartPlayProcessStat(L"v1");
    Standin::AdvanceClock(kFiveMinutes);
    EXPECT_THAT(TakeRecords(L"ReportItem"), IsEmpty()) << "the core library gives no timer";
}

TEST(ReportsTest, ThePlayTimesProofHoldsTheUserOnlyWithALoginType) {
    Standin::FreezeClock();
    CVodPlayStat stat;
    stat.StartPlayProcessStat(L"v1");
    for (const auto& [loginType, vuid] : {std::pair{L"phone", "u1"}, {L"", ""}}) {
        Standin::LogIn({.vuid = L"u1", .loginType = loginType});
        Standin::AdvanceClock(300'000);
        const std::string record = ToUtf8(TakeRecords(L"ReportItem").at(0));
        const auto field = [&](const std::string& key) {
            const size_t start = record.find(key) + key.size();
            return record.substr(start, record.find('&', start) - start);
        };
        EXPECT_EQ(field("&cky="),
                  GetTallyInfoKey(2, std::stoll(field("&cts=")), vuid, field("&randflag="), ToUtf8(GetUserGuid().Str()), "v1"));
    }
}

TEST(ReportsTest, PayTypes) {
    const struct {
        PlayerStack player;
        CurrentVideo video;
        int payType;
    } cases[] = {
        {PlayerStack::Old, {.playType = 1}, 0},
        {PlayerStack::Old, {.playType = 1, .needsPay = true}, 2},
        {PlayerStack::Old, {.playType = 2, .needsPay = true}, 1},
        {PlayerStack::Old, {.playType = 10, .needsPay = true}, 9},
        {PlayerStack::Kit, {.playType = 3, .needsPay = true}, 9},
    };
    for (const auto& [player, video, payType] : cases) {
        SetAnswer(L"IsOrvionEnableMxpPlayer", player == PlayerStack::Kit);
        SetCurrentVideo(player, video);
        EXPECT_EQ(zv_play_stat::GetPayType(), payType);
    }
}

TEST(ReportsTest, TheListOfLogUploadersIsReadWithCare) {
    const struct {
        std::wstring json;
        bool uploads, isBroken;
    } cases[] = {
        {LR"({"guid_list": ["", null], "vuid_list": [[1000], {}]})", false, false},
        {LR"({"vuid_list": [1000]})", true, false},
        {std::wstring(5000, L'['), true, true},
    };
    Standin::FreezeClock();
    SetAnswer(L"GetUserGuid", L"");
    Standin::LogIn({.vuid = L"1000"});
    for (const auto& [json, uploads, isBroken] : cases) {
        std::wstring log;
        Standin::SetLogReader([&](const std::wstring& line) { log += line; });
        SetAnswer(L"pc_whitelist_upload_log_user_config_json", json);
        Standin::AdvanceClock(600'000);
        WhitelistUploadLogMgr::GetInstance().CheckUploadLog(UploadLogEvent::AtOnce);
        Standin::SetLogReader(nullptr);
        EXPECT_THAT(TakeRecords(L"RunUploadLogProcess"), SizeIs(uploads ? 1 : 0));
        EXPECT_EQ(log.find(L"parse lnk info error") != log.npos, isBroken);
    }
}

TEST(ReportsTest, LogsOfAListedUserGoOnlyWhileThatUserIsLoggedIn) {
    const auto uploads = [] {
        WhitelistUploadLogMgr::GetInstance().CheckUploadLog(UploadLogEvent::AtOnce);
        return TakeRecords(L"ReportWhitelistUploadLogInfo");
    };
    SetAnswer(L"GetUserGuid", L"G");
    SetAnswer(L"RunUploadLogProcess", L"sent");
    SetAnswer(L"pc_whitelist_upload_log_user_config_json", LR"({"vuid_list": ["u1"]})");
    EXPECT_THAT(uploads(), IsEmpty());
    Standin::LogIn({.vuid = L"u1"});
    EXPECT_THAT(uploads(), testing::ElementsAre(L"G|u1|sent"));
    Standin::LogOut();
    EXPECT_THAT(uploads(), IsEmpty());
}

TEST(ReportsTest, LogsOfListedDevicesGoWhenThePlayerHidesAndReturns) {
    constexpr uint32_t kTenMinutes = 600'000, kHour = 3'600'000;
    const auto uploads = [] { return TakeRecords(L"RunUploadLogProcess").size(); };
    const auto tell = [](UploadLogEvent event) {
        WhitelistUploadLogMgr::GetInstance().CheckUploadLog(event);
        Standin::PumpMessages();
    };
    Standin::FreezeClock();
    Standin::AdvanceClock(kTenMinutes);
    const WNDCLASSEXW windowClass{.lpfnWndProc = DefWindowProcW, .lpszClassName = L"Player"};
    RegisterClassExW(&windowClass);
    const HWND player = CreateWindowExW(0, L"Player", L"", WS_POPUP, 0, 0, 10, 10);
    business::SetZelvanPlayerDlgHwnd(player);

    tell(UploadLogEvent::PlayerHidden);
    EXPECT_EQ(uploads(), 0u) << "this device is not listed";

    // The configuration is read again every ten minutes, and one that is broken changes nothing.
    SetAnswer(L"pc_whitelist_upload_log_user_config_json", L"{\"guid_list\": [1, \"" + GetUserGuid().Str() + L"\"]}");
    Standin::AdvanceClock(kTenMinutes);
    SetAnswer(L"pc_whitelist_upload_log_user_config_json", L"[");
    Standin::AdvanceClock(kTenMinutes);
    tell(UploadLogEvent::PlayerHidden);
    EXPECT_EQ(uploads(), 1u);

    ShowWindow(player, SW_SHOW);
    tell(UploadLogEvent::PlayerShown);
    EXPECT_EQ(uploads(), 0u) << "too soon after the last";
    tell(UploadLogEvent::AtOnce);
    EXPECT_EQ(uploads(), 1u);
    Standin::AdvanceClock(2 * kHour);
    EXPECT_EQ(uploads(), 2u) << "one each hour while the player is visible";

    DestroyWindow(player);
    Standin::AdvanceClock(2 * kHour);
    EXPECT_EQ(uploads(), 0u);
}

}  // namespace
