// What the player takes to play, what it refuses, and the sizes in which it plays.
#include "Client/Corva/Control.h"
#include "Client/Dossier/Dossier.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Tests/PlayerTest.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// NowPlaying asks the media control itself for cid, vid and pid, so the tests compare what has
// reached the player and not what was asked. An id that is not set leaves its place empty, as in
// "//live1" for a live. Programmes are started by launch texts, and what the player asks of the
// client in return is read from the OpenZelvan records.
class PlayRoadTest : public PlayerTest {
protected:
    std::wstring NowPlaying() {
        const auto media = ZV_GetMainMediaCtrl();
        CComBSTR cid, vid, pid;
        media->GetCid(&cid);
        media->GetVid(&vid);
        media->GetPid(&pid);
        return FormatText(L"%s/%s/%s", cid.Text(), vid.Text(), pid.Text());
    }
    bool IsFullScreen() { return PlayerRect() == MonitorRect(); }
};

TEST_F(PlayRoadTest, PlaysWhatTheLaunchTextNames) {
    Standin::AddVideo({.vid = L"a1", .cid = L"c1"});
    Standin::AddVideo({.pid = L"live1"});
    // A cid alone is enough: the player finds a1 as the video of c1 and reports both ids.
    const std::pair<const wchar_t*, std::wstring> cases[] = {
        {L"zelvan://sso/vid=a1&cid=c1", L"c1/a1/"},
        {L"zelvan://sso/cid=c1", L"c1/a1/"},
        {L"zelvan://sso/pid=live1", L"//live1"},
    };
    for (const auto& [text, ids] : cases) {
        Play(text);
        EXPECT_TRUE(IsPlaying());
        EXPECT_EQ(NowPlaying(), ids);
    }
}

TEST_F(PlayRoadTest, WhatCannotBePlayedLeavesTheRunningPlayAlone) {
    Play(L"zelvan://sso/vid=a0012");
    const std::wstring before = NowPlaying();
    CString modal;
    HubTopics hub;
    hub.On(L"NewModalWindow", [&](const CString& name) { modal += L"+" + name; });
    hub.On(L"CloseModalWindow", [&](const CString& name) { modal += L"-" + name; });
    for (const wchar_t* text : {L"hello", L"zelvan://sso/colour=red", L"zelvan://playlocal/file=C:\\nowhere.mp4", L""}) {
        bool told = false;
        modal = L"";
        // A refused text opens a modal hint inside Play, which does not return until the hint is
        // closed. The task is therefore queued beforehand; it notes that the hint is there and
        // presses Return.
        Standin::PostTask([&] {
            told = Find(L"staticContent") != nullptr;
            Press(VK_RETURN);
        });
        Play(text);
        EXPECT_TRUE(told) << text;
        // Exactly one opening followed by one closing, so that those who listen for modal windows
        // are not left believing that one is open.
        EXPECT_EQ(modal, L"+HintDlg-HintDlg");
        EXPECT_TRUE(IsPlaying());
        EXPECT_EQ(NowPlaying(), before);
    }
}

TEST_F(PlayRoadTest, LeavesTheScreenToAnotherKindOfPlayer) {
    // Any type other than its own makes the player keep still; the same text plays as soon as no
    // player is named as active.
    business::SetActivePlayerType(business::kOrvionActivePlayer + 1);
    Play(L"zelvan://sso/vid=a0012");
    EXPECT_FALSE(IsPlaying());
    business::SetActivePlayerType(business::kNoActivePlayer);
    Play(L"zelvan://sso/vid=a0012");
    EXPECT_TRUE(IsPlaying());
}

TEST_F(PlayRoadTest, StopsTheRunningPlayOnlyForAnotherProgramme) {
    // A text for the programme that already runs does not stop it, and a cid alone counts as the
    // same programme while its album plays. Another vid or cid stops it in spite of stoplast=0,
    // and so does a request for a refresh or for another definition.
    const std::tuple<const wchar_t*, const wchar_t*, bool> cases[] = {
        {L"vid=a1&cid=c1", L"vid=a1&cid=c1&stoplast=0", false},
        {L"vid=a1&cid=c1", L"vid=a1&cid=c1&stoplast=0&ForceRefresh=1", true},
        {L"vid=a1&cid=c1", L"vid=a2&cid=c1&stoplast=0", true},
        {L"vid=a1&cid=c1", L"cid=c1", false},
        {L"vid=a1&cid=c1", L"cid=c2", true},
        {L"pid=live1", L"pid=live1&stoplast=0", false},
        {L"pid=live1", L"pid=live1&stoplast=0&defn=sd", true},
    };
    for (const auto& [first, second, stops] : cases) {
        Play(CString(L"zelvan://sso/") + first);
        // The first Play may itself have stopped the programme of the row before, so its records
        // are thrown away. Each stop leaves one "0", which makes the count comparable with the
        // flag.
        Standin::TakeRecords(L"XJ_SetBulletIgnoreStopMsg");
        Play(CString(L"zelvan://sso/") + second);
        EXPECT_EQ(std::ranges::count(Standin::TakeRecords(L"XJ_SetBulletIgnoreStopMsg"), L"0"), stops) << ToUtf8(second);
        EXPECT_TRUE(IsPlaying());
    }
}

TEST_F(PlayRoadTest, VideosPickedOnOnePageKeepTheOriginOfTheFirst) {
    // The rows build on each other. The second is marked as picked on the page and keeps the home
    // origin; the third carries the same mark, but a search page is an origin of its own, and the
    // mark is cut from what is kept.
    const std::pair<const wchar_t*, const wchar_t*> origins[] = {
        {L"scene=home", L"scene=home"},
        {L"scene=detail&isfromselection=1", L"scene=home"},
        {L"scene=searchpage&isfromselection=1", L"scene=searchpage&"},
    };
    for (const auto& [given, kept] : origins) {
        // The origin contains & and =, so it has to be encoded to remain one parameter of the
        // launch text.
        Play(L"zelvan://sso/vid=a0012&playstatisic=" + base::UrlEncode(given));
        EXPECT_EQ(XJ_GetSourceInfo().Str(), kept);
    }
    CString originAtStop;
    HubTopics hub;
    // Listeners to the stop must still find the origin of the video that is ending; the new one
    // may take its place only afterwards.
    hub.On(L"OrvionStoped", [&] { originAtStop = XJ_GetSourceInfo(); });
    Play(L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll&playstatisic=scene%3Dfiles");
    EXPECT_EQ(originAtStop.Str(), L"scene=searchpage&");
    EXPECT_EQ(XJ_GetSourceInfo().Str(), L"scene=files");
}

TEST_F(PlayRoadTest, HasTheClientAskAgainAfterALostNetworkAndForABetterVid) {
    // The connection goes and comes back at once; the return is what may make the player ask
    // again. Taking the records empties them, so each expectation below sees just the requests
    // since the one before.
    const auto loseNetwork = [] { Standin::SetOnline(false), Standin::SetOnline(true); };
    Play(L"zelvan://sso/vid=a0012");
    loseNetwork();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), IsEmpty());
    Standin::SetAnswer(L"pc_net_connect_replay", true);
    loseNetwork();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/vid=a0012"));
    Advance(300);
    EXPECT_TRUE(IsPlaying());
    // The media control counts in milliseconds and startpos in seconds, so 100'000 becomes
    // startpos=100.
    ZV_GetMainMediaCtrl()->SeekToTime(100'000);
    loseNetwork();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/vid=a0012&startpos=100"));
    Advance(300);
    // The advertisement lasts 15 seconds, so the video itself has no position yet and the request
    // carries no startpos.
    Standin::AddVideo({.vid = L"a0013", .adSeconds = 15});
    Play(L"zelvan://sso/vid=a0013");
    loseNetwork();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/vid=a0013")) << "it has not begun";
    Advance(300);
    Play(L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll");
    loseNetwork();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), IsEmpty()) << "a file needs none";

    Play(L"zelvan://sso/vid=a0012");
    Standin::SetAnswer(L"UseNewVideoDetail", true);
    // The detail answers for a launch text that is not the one playing, as happens when the user
    // has moved on, and must not replace the current video.
    dossier::ShowDetail({.text = L"zelvan://sso/vid=before", .vid = L"before"});
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), IsEmpty()) << "that one has gone";
    dossier::ShowDetail({.text = {}, .cid = L"c1", .vid = L"better", .detail = {}});
    Advance(300);
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/cid=c1&vid=better&videoDetailTask=correcting"));
    EXPECT_EQ(NowPlaying(), L"c1/better/");
    // The running text already bears the mark of a correction, so a further vid is ignored.
    // Otherwise two details that name each other would make the player reload without end.
    dossier::ShowDetail({.text = L"zelvan://sso/cid=c1&vid=better&videoDetailTask=correcting", .cid = L"c1", .vid = L"a0012"});
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), IsEmpty()) << "a library that always knows another one";
}

TEST_IN_BOTH_PLAYERS(PlayRoadTest, AStoppedFileOffersTheLibraryOnlyWithANetwork) {
    const auto playFileAndStop = [this] {
        Play(L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll");
        EXPECT_FALSE(IsShown(L"EndPanel"));
        ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::Stop);
    };
    playFileAndStop();
    EXPECT_TRUE(IsShown(L"Btn_GoHome"));
    // Without a network the button that leads to the online library goes away, and the one for
    // local videos must move up into its place and leave no gap.
    const LONG firstPlace = RectOf(L"Btn_GoHome").top;
    Standin::SetOnline(false);
    playFileAndStop();
    EXPECT_FALSE(IsShown(L"Btn_GoHome"));
    EXPECT_EQ(RectOf(L"Btn_LocalVideoList").top, firstPlace);
}

// A key pressed while the video loads or the advertisement runs must not lose the start position.
TEST_F(PlayRoadTest, AKeyWhileTheVideoComesDoesNotStartItAnew) {
    Standin::AddVideo({.vid = L"long", .duration = 3000, .adSeconds = 2});
    for (const uint32_t ms : {0, 100, 1000}) {
        m_client.Play(L"zelvan://sso/vid=long&start=600");
        Advance(ms);
        Press(VK_SPACE);
        // Whenever the key comes, 2300 ms pass in all, just more than the advertisement of 2
        // seconds. The position must then be near start=600, that is 600'000 ms; a play begun anew
        // would stand near 0.
        Advance(2300 - ms);
        LONG position = 0;
        ZV_GetMainMediaCtrl()->GetCurrentPlayTime(&position);
        EXPECT_NEAR(position, 600'000, 200) << "pressed after " << ms << " ms";
    }
}

TEST_F(PlayRoadTest, TheNextVideoIsSeenToLoad) {
    for (const CString& before :
         {CString(L"zelvan://sso/vid=a0012"), L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll"}) {
        // The first programme loads quickly and really plays. The next takes 20 seconds, so one
        // second later it is surely still loading, and neither an earlier video nor a file may
        // leave the end panel up meanwhile.
        Standin::SetAnswer(L"LoadingMs", 200);
        Play(before);
        Standin::SetAnswer(L"LoadingMs", 20'000);
        Play(L"zelvan://sso/vid=next");
        Advance(1000);
        EXPECT_TRUE(IsShown(L"PlayCtrlContainer"));
        EXPECT_FALSE(IsShown(L"EndPanel"));
    }
}

// The wheel is drawn in two ways, in the video's own window or among the player's elements, and
// has to look and turn alike in both. LoadingWrapper exists for the windowless way alone.
TEST_F(PlayRoadTest, AWheelTurnsOverTheVideoWhileItLoads) {
    for (const bool windowless : {false, true}) {
        SCOPED_TRACE(windowless ? "windowless" : "in the video's window");
        Standin::SetAnswer(L"IsOrvionEnableMxpPlayer", windowless);
        Standin::SetAnswer(L"IsOrvionEnableWindowlessMode", windowless);
        Standin::SetAnswer(L"LoadingMs", 5000);
        // The answers have to be set before this, so that the new player is made with them.
        Recreate();
        Play(L"zelvan://sso/vid=a0012");
        // A column of 100 pixels through the middle of the video is enough to tell one picture of
        // the wheel from another.
        const auto lookAfter = [this](uint32_t ms) {
            Advance(ms);
            const POINT middle = CenterOf(L"PlayerContainer");
            std::vector<ARGB> column;
            for (LONG y = -50; y < 50; ++y) column.push_back(PixelAt({middle.x, middle.y + y}));
            return column;
        };
        lookAfter(900), lookAfter(900);  // a picture is decoded only after it was first painted
        const auto first = lookAfter(900);
        // One turn takes 45 * 20 = 900 ms. After 440 ms the wheel stands at another picture, and
        // 440 + 460 = 900 ms bring back the first.
        EXPECT_NE(lookAfter(440), first);
        EXPECT_EQ(lookAfter(460), first) << "45 pictures of 20 ms";
        EXPECT_EQ(TextOf(L"LoadingText"), L"512KB/s");
        EXPECT_EQ(IsShown(L"LoadingWrapper"), windowless);
        // By now 3 * 900 + 440 + 460 + 2000 = 5600 ms have passed, more than the 5000 of loading.
        Advance(2000);
        EXPECT_FALSE(IsShown(L"LoadingWrapper"));
    }
}

TEST_F(PlayRoadTest, GoesToTheNextVideoAndStopsAtTheEnd) {
    Standin::AddVideo({.vid = L"first", .duration = 10});
    Standin::AddVideo({.vid = L"second", .duration = 10});
    Standin::SetNextVideo(L"zelvan://sso/vid=second");
    Play(L"zelvan://sso/vid=first");
    Click(L"Btn_Next");
    Advance(300);
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(NowPlaying(), L"/second/");
    // Longer than the 10 seconds of the second video. The play ends there, but the window stays.
    Advance(15'000);
    EXPECT_FALSE(IsPlaying());
    EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
}

TEST_F(PlayRoadTest, EntersAndLeavesFullScreenInEveryWay) {
    Play(L"zelvan://sso/vid=a0012");
    // Taken before the first switch, because each return from full screen must restore exactly
    // this place.
    const RECT place = PlayerRect();
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"button", [this] { Click(L"btnFullScreen"); }},
        {"key", [this] { Press(VK_RETURN); }},
        {"double click", [this] { DoubleClick(POINT{960, 500}); }},
    };
    for (const auto& [name, enter] : ways) {
        SCOPED_TRACE(name);
        Advance(1000);
        enter();
        EXPECT_TRUE(IsFullScreen());
        EXPECT_TRUE(IsPlaying());
        Press(VK_ESCAPE);
        EXPECT_EQ(PlayerRect(), place);
        EXPECT_TRUE(Find(L"Btn_Close"));
    }
}

TEST_F(PlayRoadTest, ProgressPaintsOnlyTheBar) {
    Play(L"zelvan://sso/vid=a0012");
    // A running video would change the whole picture and hide what the bar alone paints.
    Press(VK_SPACE);  // the picture stands still
    Advance(1000);
    // The desktop is composed and its changed area taken once beforehand, so that only what the
    // new position paints is measured afterwards.
    Standin::ComposeDesktop();
    Standin::TakeChangedRect();
    ZV_GetMainMediaCtrl()->SetDragState(DRAGSTATE_DRAGGING);  // reports the position without moving the play
    ZV_GetMainMediaCtrl()->Seek(2);
    Standin::ComposeDesktop();
    const RECT changed = Standin::TakeChangedRect(), window = PlayerRect();
    // Something must have been painted at all, or the next check would prove nothing. That one
    // allows less than a tenth of the window: in one of 1000 by 600, fewer than 60'000 pixels.
    EXPECT_GT(Width(changed), 0);
    EXPECT_LT(Width(changed) * Height(changed) * 10, Width(window) * Height(window));
}

TEST_F(PlayRoadTest, StaysOnItsScreen) {
    // The second screen begins where the first ends, at 1920, and its work area is 40 lower than
    // the screen, which tells full screen from maximized.
    const RECT second{1920, 0, 3840, 1080};
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1},
                          {.area = second, .work = {1920, 0, 3840, 1040}, .scale = 1}});
    Play(L"zelvan://sso/vid=a0012");
    SetWindowPos(PlayerWindow(), nullptr, 2100, 100, 1200, 700, SWP_NOZORDER);
    const RECT place = PlayerRect();
    Click(L"btnFullScreen");
    EXPECT_EQ(PlayerRect(), second);
    Press(VK_ESCAPE);
    EXPECT_EQ(PlayerRect(), place);
    Click(L"Btn_Max");
    // Not compared exactly, as the frame of a maximized window may reach a little beyond its
    // screen.
    EXPECT_GE(PlayerRect().left, 1900);
    Advance(1000);
    Click(L"Btn_Max");
    EXPECT_EQ(PlayerRect(), place);
    // The window would reach from 2000 to 3920 and so past the screen's edge at 3840; having the
    // size of the work area, it is moved onto it.
    SetWindowPos(PlayerWindow(), nullptr, 2000, 30, 1920, 1040, SWP_NOZORDER);
    EXPECT_EQ(PlayerRect(), (RECT{1920, 0, 3840, 1040})) << "a window of the work area's size fills it";
}

}  // namespace
