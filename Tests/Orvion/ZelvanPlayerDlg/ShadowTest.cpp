/*
 * Checks the shadow window of the player: where it lies, when it appears and when it goes. The
 * tests drive the player through window messages, media commands and the model, then compare the
 * shadow with the player's present rectangle and the window order. Time is advanced by hand, so
 * the delay before the shadow appears can be checked to the millisecond.
 */
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Windows/Messages.h"

namespace {

class ShadowTest : public PlayerTest {
protected:
    // Null while there is no shadow element.
    HWND Shadow() {
        HWND window{};
        if (const auto shadow = Find(L"PlayerShadow")) shadow->GetHwnd(&window);
        return window;
    }
    void ExpectAroundAndBehindThePlayer() {
        const bool highQuality = Standin::GetAnswer(L"UseHighQualityPlayer", false);
        const RECT player = PlayerRect();
        // The flag counts as 0 or 1: the high-quality player's shadow reaches one pixel further on
        // the left, right and bottom, but not at the top.
        EXPECT_EQ(RectOf(L"PlayerShadow"), (RECT{player.left - 15 - highQuality, player.top - 13, player.right + 15 + highQuality,
                                                 player.bottom + 22 + highQuality}));
        const std::vector<HWND> order = Standin::GetWindowOrder();
        EXPECT_EQ(std::ranges::find(order, Shadow()) - std::ranges::find(order, PlayerWindow()), 1);
    }
    void Execute(CommandId command) {
        ZV_GetMainMediaCtrl()->ExecuteCommand(command);
        Standin::PumpMessages();
    }
};

TEST_IN_BOTH_PLAYERS(ShadowTest, ComesAfterASecondAndFollowsThePlayer) {
    Play(kVideo);
    const POINT below{CenterOf(L"PlayerDlgWrapper").x, PlayerRect().bottom + 2};
    const ARGB bare = PixelAt(below);
    EXPECT_TRUE(IsAbsent(L"PlayerShadow"));
    Advance(700);
    ExpectAroundAndBehindThePlayer();
    EXPECT_LT(PixelAt(below), bare);
    EXPECT_EQ(GetActiveWindow(), PlayerWindow());

    MoveWindow(PlayerWindow(), 50, 60, 1000, 600, TRUE);
    ExpectAroundAndBehindThePlayer();
    Execute(CommandId::FullScreen);
    EXPECT_TRUE(IsAbsent(L"PlayerShadow"));
    // The first command here leaves the full screen entered above.
    for (const CommandId command : {CommandId::FullScreen, CommandId::EnterMiniMode, CommandId::SetTopmost}) {
        Execute(command);
        ExpectAroundAndBehindThePlayer();
    }

    // The handle is noted now because the window is gone after Destroy.
    const std::wstring shadow = FormatText(L"%s", Shadow());
    EXPECT_THAT(TakeRecords(L"RegisterBorderWindow"), Contains(testing::EndsWith(L"|30|30|30|30|15|15|15|15|15|15|15|15")));
    m_client.model->Destroy();
    EXPECT_THAT(TakeRecords(L"UnregisterBorderWindow"), Contains(shadow));
}

TEST_F(ShadowTest, WaitsForTheEndOfARestoreAndIsNeverLost) {
    Advance(1000);
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    EXPECT_TRUE(IsAbsent(L"PlayerShadow"));
    SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_RESTORE, 0);
    Advance(499);
    EXPECT_TRUE(IsAbsent(L"PlayerShadow"));
    // The player is hidden one millisecond before the 500 are over, so the shadow falls due while
    // it may not show. It must then come with the player, without another wait.
    m_client.model->SetHostHidden(TRUE);
    Advance(1);
    EXPECT_TRUE(IsAbsent(L"PlayerShadow"));
    m_client.model->SetHostHidden(FALSE);
    ExpectAroundAndBehindThePlayer();
}

}  // namespace
