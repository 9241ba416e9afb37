#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanDownload/Games.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/ScriptBridge/WebInterface.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/Json.h"
#include "Tests/PlayerTest.h"

#include <gmock/gmock.h>

namespace {

using namespace Standin;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kDone[] = R"({"code":0})", kException[] = R"({"code":-1,"msg":"exception!"})";

std::string Call(const wchar_t* name, const std::string& parameter = {}) {
    return ToUtf8(webinterface::callHandler(name, FromUtf8(parameter).c_str()).Text());
}

std::string Opened() {
    std::string urls;
    for (const std::wstring& url : TakeRecords(L"OpenZelvan")) urls += ToUtf8(url);
    return urls;
}

TEST(ScriptHandlers, WhatCannotRunAnswersItsFailure) {
    EXPECT_EQ(Call(L"GetSystemInfo"), R"({"code":-1,"msg":"not found"})");
    EXPECT_EQ(Call(nullptr), R"({"code":-1,"msg":"not found"})");
    EXPECT_EQ(Call(L"getViewVisibility"), R"({"code":-1,"msg":"not implement"})");
    EXPECT_EQ(Call(L"login", R"({"parent":{}})"), kException);
    EXPECT_EQ(Call(L"play", R"({"vid":"v","startTime":"5"})"), kException);
    EXPECT_EQ(Call(L"search", "[1]"), kException);
    EXPECT_EQ(Call(L"gameOper", R"({"oper":"cancel","removeTask":[]})"), kException);
    for (const std::string keys : {"localfile=C:/a.exe", "file=C:/a.exe", "localvideo=C:/a.exe&img_url=x"})
        EXPECT_EQ(Call(L"play", R"({"vid":"v","expansion":")" + keys + R"("})"), R"({"code":-1,"msg":"param error"})") << keys;
    EXPECT_EQ(Opened(), "");
}

TEST(ScriptHandlers, RequestsBecomeAddressesOfTheClient) {
    SetAnswer(L"ServerUrl/URL_MINIPAY_PAGE_NEW", L"http://pay?a=1");
    const std::tuple<const wchar_t*, std::string, const char*> cases[] = {
        {L"login", R"({"parent":12})", "zelvan://sso/login=1&parent=12"},
        {L"logout", "no JSON", "zelvan://sso/logout=1&parent="},
        {L"switchAccount", R"({"parent":"p&q","silent":"1","hidephone":1})",
         "zelvan://sso/changeaccount=1&parent=p%26q&silentlogout=0&hidephone=1"},
        {L"vipPurchase", "", "zelvan://sso/minipayurl=http%3A%2F%2Fpay%3Fa%3D1"},
        {L"play", R"({"expansion":"stag=1&a=2","vid":"v&x","cid":"c","lid":"l","startTime":5})",
         "zelvan://sso/stag=1&a=2&start=5&lid=l&cid=c&vid=v%26x"},
        {L"play", R"({"cid":"c","startTime":-1})", "zelvan://sso/&start=4294967295&cid=c"},
        {L"play", R"({"expansion":"e","pid":"p","mid":"m","streamid":"s","defn":"hd"})",
         "zelvan://sso/e&pid=p&mid=m&sid=s&defn=hd"},
        {L"play", R"({"expansion":"e","sourceUrl":"http://a/b?file=c"})", "zelvanex://openportal/e&portalurl=http://a/b?file=c"},
        {L"play", R"({"expansion":"e"})", ""},
        {L"play", std::string(5000, '['), ""},
        {L"search", R"({"keyword":"a b&c","qs":"x=1"})", "zelvan://openSearchPage/keyword=a b%26c&qs=x%3D1"},
        {L"search", "", ""},
        {L"getMyVideoNum", "", ""},
    };
    for (const auto& [name, parameter, url] : cases) {
        EXPECT_EQ(Call(name, parameter), kDone) << url;
        EXPECT_EQ(Opened(), url);
    }
}

TEST(ScriptHandlers, OnlyGameOperationsWithAParameterAreForwarded) {
    webinterface::callHandler(L"gameOper", L"", true);
    webinterface::callHandler(L"getUserType", L"{}", true);
    EXPECT_STREQ(webinterface::callHandler(L"gameOper", L"{}", true), LR"({"code":0})");
    EXPECT_EQ(Opened(), "zelvan://WebCallHandler/handleName=gameOper&handleParams=%7B%7D");
}

TEST(ScriptHandlers, TheyTellAboutTheClientAndTheUser) {
    for (const auto& [handler, source] : {std::pair(L"getIdora32", L"GetA3"),
                                          {L"getIdora", L"GetIdora36"},
                                          {L"getChannelInfo", L"GetChannelInfo"},
                                          {L"getMacList", L"GetAllMac"},
                                          {L"getSession", L"ZV_GetNetBarSession"},
                                          {L"getReklSdkVersion", L"GetAdSdkVersion"}}) {
        SetAnswer(source, source);
        EXPECT_EQ(Call(handler), ToUtf8(source));
    }
    EXPECT_EQ(Call(L"isCzMiniGameEnable"), "0");
    EXPECT_EQ(Call(L"getNetworkInfo"), R"({"code":0,"status":1,"type":"LAN"})");
    EXPECT_EQ(Call(L"getLoginStatus") + Call(L"getUserType"), R"({"code":0,"status":-1}{"code":0,"vip":0})");
    LogIn({.vuid = L"7", .vipState = 1});
    EXPECT_EQ(Call(L"getLoginStatus") + Call(L"getUserType"), R"({"code":0,"status":1}{"code":0,"vip":1})");

    SetAnswer(L"GetDeviceGuidStr", L"first");
    const std::string system = Call(L"getSystemInfo");
    EXPECT_THAT(ParseJson(system)->getMemberNames(),
                ElementsAre("clientBuildVersion", "clientVersion", "code", "deviceUuid", "osVersion"));
    SetAnswer(L"GetDeviceGuidStr", L"second");
    EXPECT_EQ(Call(L"getSystemInfo"), system);
}

TEST(ScriptHandlers, TheAdvertisementSwitchIsKeptAndAnnounced) {
    int announced = 0;
    HubTopics hub;
    hub.On(L"UpdateNoLoginPersonalAdCookie", [&] { ++announced; });
    for (const char* bad : {"x", "[]", R"({"device":"no"})"})
        EXPECT_EQ(Call(L"setAdRecommendationSwitch", bad), R"({"code":-2,"msg":"other error"})");
    EXPECT_EQ(Call(L"getAdRecommendationSwitch"), R"({"device":true})");
    EXPECT_EQ(Call(L"setAdRecommendationSwitch", R"({"device":false})"), kDone);
    EXPECT_EQ(Call(L"getAdRecommendationSwitch"), R"({"device":false})");
    EXPECT_EQ(announced, 1);

    hub.On(L"OrvionReplay", [&] { ++announced; });
    EXPECT_EQ(Call(L"OrvionReplay"), "");
    EXPECT_EQ(announced, 2);
}

TEST(ScriptHandlers, TheyDescribeTheCurrentVideo) {
    EXPECT_EQ(Call(L"getPlayingVideoInfo") + Call(L"getTraceInfo") + Call(L"getCurrentCid"), std::string(kDone) + kDone);
    SetCurrentVideo(PlayerStack::Old, {.cid = L"c",
                                       .vid = L"c",
                                       .title = L"题",
                                       .playType = 1,
                                       .definitions = {{.name = L"hd", .current = true}, {.name = L"fhd"}},
                                       .duration = 90});
    EXPECT_EQ(Call(L"getPlayingVideoInfo"), R"({"cid":"c","code":0,"def":"hd","long":90,"vid":""})");
    EXPECT_EQ(Call(L"getCurrentCid") + Call(L"getCurrentVid") + Call(L"getCurrentTitle"), "cc题");
    SetCurrentVideo(PlayerStack::Old, {.pid = L"p", .sid = L"s", .playType = 2});
    EXPECT_EQ(Call(L"getPlayingVideoInfo"), R"({"code":0,"pid":"p","sid":"s"})");
}

using PlayingHandlers = PlayerTest;

TEST_F(PlayingHandlers, ALiveProgrammeIsKnownByItsIds) {
    AddVideo({.vid = L"v", .cid = L"c", .pid = L"p"});
    Play(L"zelvan://sso/pid=p&trace_id=t&scene_id=s");
    EXPECT_EQ(Call(L"getTraceInfo"), R"({"code":0,"scene_id":"s","trace_id":"t"})");
    EXPECT_FALSE(IsPlayingLiveProgram());
    const std::pair<LiveDetailRecord, bool> cases[] = {
        {{.kind = 1, .ids = {L"other", L"v"}}, false}, {{.kind = 2, .ids = {L"c", L"v", L"c", L"v"}}, false},
        {{.kind = 3, .ids = {L"c", L"v"}}, false},     {{.kind = 1, .ids = {L"c"}}, true},
        {{.kind = 1, .ids = {L"", L"v"}}, true},       {{.kind = 3, .ids = {L"", L"", L"c"}}, true},
    };
    for (const auto& [record, isLive] : cases) {
        SetLiveDetail(L"p", record);
        EXPECT_EQ(IsPlayingLiveProgram(), isLive);
    }
    SetCurrentVideo(PlayerStack::Old, {.cid = L"c", .vid = L"v", .playType = 1});
    EXPECT_EQ(Call(L"getPlayingVideoInfo"), R"({"cid":"c","code":0,"def":"","long":0,"pid":"p","vid":"v"})");
    UnregisterModule(L"Larder.dll");
    EXPECT_FALSE(IsPlayingLiveProgram());
}

Json::Value Game(const std::string& operation, const std::string& more = {}) {
    return *ParseJson(Call(L"gameOper", R"({"gameId":"g","oper":")" + operation + '"' + more + '}'));
}

TEST(GameOperations, APageDrivesADownload) {
    EXPECT_EQ(WriteJson(Game("STATUS")), R"({"code":0,"downloadProgress":0.0,"downloadState":0,"enable":1,"errorCode":"",)"
                                         R"("errorMsg":"","gameName":"","gamePic":"","installState":0})");
    EXPECT_EQ(WriteJson(Game("allstatus")), R"({"allstatus":null,"code":0})");
    for (int time = 0; time < 2; ++time) Game("download", R"(,"gameName":"棋","gamesrc":4,"OpenSubKey":"k")");
    EXPECT_EQ(Opened(), "zelvan://GameDownloadList/gamename=棋");
    const GameDownloadInfo info = CreateSibling<IDownloadManager>()->GetTask(L"g")->info;
    EXPECT_EQ(FormatText(L"%d %d %s %s", info.gameType, info.gameSource, info.fileType, info.open.subKey), L"3 4 exe k");

    for (const auto& [operation, state] : {std::pair("pause", 3), {"resume", 1}, {"cancel", 4}}) {
        Game(operation);
        EXPECT_EQ(Game("allstatus")["allstatus"][0]["downloadState"], state) << operation;
    }
    SetGameTask({.info = info, .errorCode = L"0,-19904"});
    Game("refresh", R"(,"gamePic":"new")");
    EXPECT_EQ(Game("status")["gamePic"], "new");
    EXPECT_EQ(Game("status")["downloadState"], 1);
    Game("install");
    Game("open");
    EXPECT_THAT(TakeRecords(L"InstallGame"), ElementsAre(L"g"));
    EXPECT_THAT(TakeRecords(L"OpenGame"), ElementsAre(L"g"));
    Game("cancel", R"(,"removeTask":1)");
    EXPECT_TRUE(Game("allstatus")["allstatus"].isNull());
}

TEST(GameOperations, TheStateFollowsTheTask) {
    const GameDownloadInfo staged{.gameId = L"g", .gameType = 2}, plain{.gameId = L"g", .gameType = 3};
    const std::pair<GameTask, const wchar_t*> cases[] = {
        // download state, install state, enabled, progress
        {{.info = plain, .working = true, .notDownloaded = true}, L"2 2 1 0.00"},
        {{.info = plain, .notDownloaded = true, .active = true}, L"0 0 1 0.00"},
        {{.info = plain, .done = 1, .total = 4, .active = true}, L"2 0 1 0.25"},
        {{.info = plain, .stateCode = 4, .installed = true}, L"4 1 1 0.00"},
        {{.info = staged, .stateCode = 4, .done = 1, .total = 2, .lowerPercent = 40, .upperPercent = 90}, L"2 0 1 0.65"},
        {{.info = staged, .stateCode = 7, .lowerPercent = 100}, L"2 1 0 1.00"},
        {{.info = staged, .stateCode = 3, .detailCode = 2029}, L"1 0 0 0.00"},
    };
    for (const auto& [task, expected] : cases) {
        SetGameTask(task);
        const Json::Value state = Game("status");
        EXPECT_EQ(FormatText(L"%d %d %d %.2f", JsonInt(state, "downloadState"), JsonInt(state, "installState"),
                             JsonInt(state, "enable"), state["downloadProgress"].asDouble()),
                  expected);
    }
}

TEST(GameOperations, NoGameIsBroughtDuringCertificationOrWithoutTheManager) {
    SetAnswer(L"IsPortingAppPack", true);
    SetAnswer(L"CheckCertification", true);
    for (const char* operation : {"download", "install", "open"}) Game(operation);
    EXPECT_EQ(Opened(), "zelvan://GameDownloadList/gamename=");
    for (const wchar_t* record : {L"AddGame", L"InstallGame", L"OpenGame"}) EXPECT_THAT(TakeRecords(record), IsEmpty());

    UnregisterModule(IDownloadManager::Library);
    for (const char* operation : {"download", "refresh", "pause", "status", "allstatus"}) EXPECT_EQ(Game(operation)["code"], 0);
}

}  // namespace
