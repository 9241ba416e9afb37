// The placeholder of a live that does not run.
#include "Client/Larder/LiveDetail.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

// PlayLive must register the live and its detail before it plays, because the placeholder is
// chosen from them. CountRefreshes sends the frame command and counts the records it leaves;
// records not taken earlier would count too.
class LiveLoadingTest : public PlayerTest {
protected:
    void PlayLive(const LiveDetailRecord& detail) {
        Standin::AddVideo({.pid = L"live", .running = false});
        Standin::SetLiveDetail(L"live", detail);
        Play(L"zelvan://sso/pid=live");
    }
    bool ShowsVideoWindow() { return IsWindowVisible(FindPlayerWindow()->GetPlayCtrlHwnd()); }
    size_t CountRefreshes() {
        CQJYWWindow::DispatchFrameCommand(FindPlayerWindow()->GetFrameworkWindow(), FrameCommand::RefreshLiveLoading, 0, 0);
        return TakeRecords(L"RefreshLiveLoading").size();
    }
};

TEST_IN_BOTH_PLAYERS(LiveLoadingTest, SaysWhyNothingPlaysUnlessTheLiveHasItsOwnText) {
    // Status 1 brings the placeholder for before the live and status 3 the one for after it; 2 and
    // 7 bring none. A text in either place of the matching list suppresses it, while the list of
    // the other phase does not matter: status 3 with a text in beforeTexts still shows the end.
    // The last row leaves a placeholder standing for the checks below the loop.
    const std::tuple<LiveDetailRecord, bool, bool> cases[] = {
        {{.status = 2}, false, false},
        {{.status = 1, .beforeTexts = {L"", L"trailer"}}, false, false},
        {{.status = 3, .afterTexts = {L"replay", L""}}, false, false},
        {{.status = 3, .beforeTexts = {L"trailer", L""}}, false, true},
        {{.status = 7}, false, false},
        {{.status = 1, .title = L"sunrise", .afterTexts = {L"replay", L""}}, true, false},
    };
    for (const auto& [detail, before, after] : cases) {
        PlayLive(detail);
        EXPECT_EQ(!IsAbsent(L"frmLiveBeforeLoading"), before);
        EXPECT_EQ(!IsAbsent(L"frmLiveEndLoading"), after);
    }
    EXPECT_EQ(TextOf(L"staticTitle"), L"sunrise");
    EXPECT_FALSE(ShowsVideoWindow());
    EXPECT_EQ(CountRefreshes(), 1u);

    // Coming back from a hidden host must not show the video window again over the placeholder.
    m_client.model->SetHostHidden(TRUE);
    m_client.model->SetHostHidden(FALSE);
    EXPECT_FALSE(ShowsVideoWindow());

    Play(L"zelvan://sso/pid=running");
    EXPECT_TRUE(ShowsVideoWindow());
    // An ordinary video clears the placeholder, and a refresh that comes afterwards has nothing
    // left to do.
    PlayLive({.status = 3});
    Play(kVideo);
    EXPECT_FALSE(IsShown(L"frmLiveLoadingContainer"));
    EXPECT_TRUE(ShowsVideoWindow());
    EXPECT_EQ(CountRefreshes(), 0u);
}

TEST_IN_BOTH_PLAYERS(LiveLoadingTest, OffersNothingThatNeedsAVideo) {
    // The controls must be missing whatever came before: nothing, a video or a running live, which
    // may have brought its own buttons.
    for (const wchar_t* before : {L"", kVideo, L"zelvan://sso/pid=running"}) {
        if (*before) Play(before);
        PlayLive({.status = 1});
        for (const wchar_t* button : {L"btnRefresh", L"Btn_Favorite", L"Btn_Chasing", L"Btn_Download", L"Btn_PhoneWatch",
                                      L"Btn_Next", L"Btn_BulletCurtain", L"Btn_Video_Format"})
            EXPECT_TRUE(IsAbsent(button)) << ToUtf8(button);
        EXPECT_TRUE(IsShown(L"btnFullScreen") && IsEnabled(L"btnFullScreen"));
        EXPECT_EQ(ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::Favourite), 1);
    }
}

// The detail cannot be had without the module, so the player shows no placeholder instead of
// guessing a phase.
TEST_F(LiveLoadingTest, SaysNothingWithoutTheDataLibrary) {
    Standin::UnregisterModule(L"Larder.dll");
    PlayLive({.status = 1});
    EXPECT_FALSE(IsShown(L"frmLiveLoadingContainer"));
}

// The video window is hidden here, so the placeholder has to take the double click, and neither
// switch may bring that window back.
TEST_IN_BOTH_PLAYERS(LiveLoadingTest, ADoubleClickSwitchesFullScreen) {
    PlayLive({.status = 3});
    for (const bool fullScreen : {true, false}) {
        DoubleClick(L"frmLiveEndLoading");
        Advance(1000);
        EXPECT_EQ(PlayerRect() == MonitorRect(), fullScreen);
        EXPECT_FALSE(ShowsVideoWindow());
    }
}

}  // namespace
