/*
 * Checks the history that remembers role and colour for each video and one position for all of
 * them, kept as JSON in a single file. A test's Open makes a new history, loads the file, hands
 * over the available roles and colours, sets the video and then asks for its choice. Selections
 * change the history in memory; SaveData or its destruction writes them out.
 */
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_config.h"
#include "Tests/Desktop.h"
#include "Windows/Files.h"

#include <sys/resource.h>

#include <csignal>
#include <fstream>

using namespace Danmuku::InterAction;
using Danmuku::logic::danmuku_ui_config;

namespace {

class DanmuHistoryTest : public DesktopTest {
protected:
    // As a new player does for its first video.
    DanmuStyleChoice Open(const wchar_t* cid, int vipLevel = 0) {
        Standin::LogIn({.vuid = L"1", .vipState = vipLevel > 0, .vipLevel = vipLevel});
        // emplace destroys the former history before it makes the new one. That destruction writes
        // the file, so the LoadData below finds the choices of the previous Open.
        history.emplace();
        history->LoadData();
        history->SetInterActionData(
            std::make_shared<InterActionData>(std::make_shared<ColorData>(colors), std::make_shared<RoleData>(roles)));
        history->SetCurrentCid(cid);
        return history->GetSavedChoice(cid, vipLevel);
    }
    std::string File() { return ReadWholeFile(path); }
    void WriteFile(const std::string& text) { std::ofstream(NativePath(path)) << text; }

    const CString path = GetAppDataPath() + L"interaction_history";
    const RoleData roles{.roleListData = {{.roleId = L"r2", .requireVipDegree = {2}},
                                          {.roleId = L"r0"},
                                          {.roleId = L"r0b"},
                                          {.roleId = L"r5", .requireVipDegree = {5}}}};
    const ColorData colors{{{.colorId = L"v1", .requireVipDegree = {1}}, {.colorId = L"v3", .requireVipDegree = {3}}},
                           {{.colorId = L"red"}, {.colorId = L"blue"}}};
    std::optional<danmuku_ui_config> history;
};

TEST_F(DanmuHistoryTest, AChoiceComesBackForItsVideoWhileTheUserMayHaveIt) {
    EXPECT_EQ(Open(L"Film"), (DanmuStyleChoice{.roleIndex = 1}));
    // Without a saved choice the best that the level allows is taken: at level 3 that is r2, since
    // r5 needs 5, and the colour v3.
    EXPECT_EQ(Open(L"Film", 3), (DanmuStyleChoice{.roleIndex = 0, .isVipColor = true, .vipColorIndex = 1}));
    history->OnRoleSelected(true, roles.roleListData[2]);
    history->OnColorSelected(true, colors.normalColorData[1]);
    history->OnSendPosSelected(DANMU_BOTTOM);
    // While restoring, selections are refused: blue and the bottom position are what the next Open
    // finds.
    history->SetRestoring(true);
    EXPECT_FALSE(history->OnColorSelected(true, colors.normalColorData[0]));
    history->OnSendPosSelected(DANMU_TOP);

    EXPECT_EQ(Open(L"FILM", 5), (DanmuStyleChoice{.roleIndex = 2, .colorIndex = 1, .sendPosIndex = 2}));
    EXPECT_EQ(ParseJson(File()), ParseJson(R"({"_0": [{"_1": "Film", "_2": "r0b", "_3": "blue", "_4": true, "_5": true}]})"));
    history->OnRoleSelected(true, roles.roleListData[3]);
    history->OnColorSelected(true, colors.vipOnlyColorData[1]);
    // Level 2 is too low for the saved r5 and v3, so r2 and v1 take their place. The position has
    // no such condition and stays.
    EXPECT_EQ(Open(L"film", 2), (DanmuStyleChoice{.roleIndex = 0, .isVipColor = true, .vipColorIndex = 0, .sendPosIndex = 2}));
    EXPECT_EQ(Open(L"other"), (DanmuStyleChoice{.roleIndex = 1, .sendPosIndex = 2}));
}

TEST_F(DanmuHistoryTest, WhatWasDeselectedStaysSo) {
    Open(L"film", 3);
    // Choosing and then deselecting leaves a saved empty choice. It must not be replaced by the
    // best of level 3, as a video without an entry would be.
    for (const bool selected : {true, false}) {
        history->OnColorSelected(selected, colors.normalColorData[0]);
        history->OnRoleSelected(selected, roles.roleListData[2]);
    }
    EXPECT_EQ(Open(L"film", 3), DanmuStyleChoice());
}

TEST_F(DanmuHistoryTest, TheFileKeepsTheLatestTenAndNothingOfAnotherShape) {
    for (const char* broken : {"", "[1]", R"({"_0": [{"_1": "film", "_2": "r0b", )", R"({"_0": 7})"}) {
        WriteFile(broken);
        EXPECT_EQ(Open(L"film").roleIndex, 1) << broken;
        history.reset();
        EXPECT_EQ(File(), "");
    }
    std::string entries = R"(7, {"_1": "odd", "_2": "", "_3": "", "_4": 1, "_5": true})";
    for (int i = 0; i < 12; ++i)
        entries += R"(, {"_1": ")" + std::to_string(i) + R"(", "_2": "", "_3": "red", "_4": false, "_5": true})";
    WriteFile(R"({"_0": [)" + entries + "]}");
    // Entry 9 names red, which is index 0, so -1 shows that it was not taken over from the file.
    EXPECT_EQ(Open(L"9").colorIndex, -1);
    for (const wchar_t* cid : {L"a", L"b", L"3"}) {
        history->SetCurrentCid(cid);
        history->OnColorSelected(true, colors.normalColorData[1]);
    }
    history->SaveData();
    const Json::Value saved = *ParseJson(File());
    std::string cids;
    for (const Json::Value& entry : saved["_0"]) cids += entry["_1"].asString();
    // The latest comes first: a and b are put in front, then 3 moves there from its old place. The
    // older 0, 1, 2, 4, 5, 6 and 7 fill up the ten.
    EXPECT_EQ(cids, "3ba0124567");
}

TEST_F(DanmuHistoryTest, AFullDiskLeavesTheOldFileWhole) {
    Open(L"film");
    history->OnColorSelected(true, colors.normalColorData[1]);
    history->SaveData();
    const std::string before = File();

    // By default this signal ends the process when a file grows past the limit; ignored, it lets
    // the write fail instead. The hard limit stays infinite so that the soft one can be raised
    // again.
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit full{20, RLIM_INFINITY}, roomy{RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &full);
    history->OnColorSelected(true, colors.normalColorData[0]);
    // Destroying the history writes the file, so this has to happen while the limit of 20 bytes
    // holds.
    history.reset();
    setrlimit(RLIMIT_FSIZE, &roomy);
    EXPECT_EQ(File(), before);
}

}  // namespace
