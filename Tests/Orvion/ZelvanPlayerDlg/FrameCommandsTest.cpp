// What other modules ask of the player's window.
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

// A video already plays when a test begins. Send hands a command to the framework window as
// another module would, then pumps the messages, so that effects which are merely posted have
// happened before the check.
class FrameCommandsTest : public BarTest {
protected:
    FrameCommandsTest() { Play(kVideo); }

    void Send(FrameCommand command, WPARAM wParam = 0, LPARAM lParam = 0) {
        CQJYWWindow::DispatchFrameCommand(FindPlayerWindow()->GetFrameworkWindow(), command, wParam, lParam);
        Standin::PumpMessages();
    }
};

// The two switches count in opposite ways: 1 means added for a favourite, but for ChasingChanged 1
// means cancelled and 0 means added. Only the start of the notice is compared, so text may follow
// it.
TEST_F(FrameCommandsTest, ResultsOfOtherModulesBecomeNotices) {
    const std::tuple<FrameCommand, WPARAM, const wchar_t*> results[] = {
        {FrameCommand::FavouriteChanged, 1, L"已收藏"},   {FrameCommand::FavouriteChanged, 0, L"已从收藏中删除"},
        {FrameCommand::ReportReceived, 0, L"举报已收到"}, {FrameCommand::ChasingChanged, 0, L"已预约"},
        {FrameCommand::ChasingChanged, 1, L"取消在追"},
    };
    for (const auto& [command, value, start] : results) {
        Send(command, value);
        CComBSTR said;
        QueryFor<IYWStatic>(GetChildren(Find(L"linkTips")).at(0))->GetText(&said);
        EXPECT_THAT(std::wstring(said.Text()), testing::StartsWith(start));
    }
}

// The command concerns local files alone, and an lParam of 1 lets even those go on. The library
// serves as the file because it surely exists beside the program; a missing file would be refused.
TEST_F(FrameCommandsTest, TheLocalListStopsItsFileUnlessItGoesOn) {
    Send(FrameCommand::StopLocalFile);  // the client has begun an episode meanwhile
    EXPECT_TRUE(IsPlaying());
    Play(L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll");
    Send(FrameCommand::StopLocalFile, 0, 1);
    EXPECT_TRUE(IsPlaying());
    Send(FrameCommand::StopLocalFile);
    EXPECT_FALSE(IsPlaying());
}

// Looping comes first, so the video still runs when the second round switches it off and goes to
// the end again.
TEST_F(FrameCommandsTest, ThePanelsLoopSwitchRepeatsTheVideo) {
    for (const bool loops : {true, false}) {
        Send(FrameCommand::SetSingleLoop, loops);
        m_media->Seek(100);
        Advance(1000);
        EXPECT_EQ(IsPlaying(), loops);
    }
}

TEST_IN_BOTH_PLAYERS(FrameCommandsTest, TheMiniModeButtonMayHandTheVideoToTheDesktopPendant) {
    Standin::SetAnswer(L"IsZelvanPlayerMiniModeJumpDesktopPendant", true);
    // The second round shows that a new play brings the hidden window back and that the video can
    // be handed over once more.
    for (int time = 0; time < 2; ++time) {
        SCOPED_TRACE(time);
        MoveOverVideo();
        TakeRecords(L"OpenZelvan");
        Click(L"Btn_MiniMode");
        EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                    ElementsAre(testing::AllOf(testing::StartsWith(L"zelvan://desktopPendant?"), testing::HasSubstr(L"a0012"))));
        EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
        Play(kVideo);
    }

    // A live is not handed over although the answer still allows it; the player enters a small
    // mode of its own and stays visible.
    Play(L"zelvan://sso/pid=live");
    Send(FrameCommand::EnterMiniMode);
    EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
    EXPECT_NE(FindPlayerWindow()->GetView().mode, WindowMode::Normal);
}

}  // namespace
