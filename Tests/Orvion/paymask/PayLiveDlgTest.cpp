/*
 * Drives the dialog that openLivePayPrompt lays over a live: a web page inside a modal loop. The
 * command does not return while the dialog is open, so the steps go to CommandModal, which runs
 * them from a timer within the loop, and the last of them has to end it. Commands that must open
 * nothing go through Command.
 */
#include "Client/Keyway/Control.h"
#include "Tests/Orvion/paymask/PagesOverPlayerTest.h"

namespace {

constexpr const wchar_t* kPrompt = L"zelvan://openLivePayPrompt/url=https%3A%2F%2Fpay.example%2Flive";

using PayLiveDlgTest = PagesOverPlayerTest;

TEST_IN_BOTH_PLAYERS(PayLiveDlgTest, TellsTheClientWhenAUserClosesItsPage) {
    Play(kLive);
    const HubEar paid(L"OnPayInfoChanged");
    CommandModal(kPrompt, [&] { Click(L"PageClose"); });
    // The client hears of the first close; the one after LogOut adds nothing, so the count stays
    // at one.
    EXPECT_EQ(paid.values.size(), 1);
    Standin::LogOut();
    CommandModal(kPrompt, [&] { Click(L"PageClose"); });
    EXPECT_EQ(paid.values.size(), 1);
    EXPECT_TRUE(IsAbsent(L"PayOrLoginDlg"));
}

TEST_F(PayLiveDlgTest, ThePageSizesItOverThePlayer) {
    Play(kLive);
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, 1001, 601, SWP_NOZORDER);
    CommandModal(kPrompt, [&] {
        const CComPtr<WebView> page = Standin::FindWebView(L"pay.example");
        page->Call(L"ChangeSize", 500, 300);
        page->Call(L"ChangeSize", 200);
        page->Call(L"ChangeSize", L"200", 200);
        page->Call(L"ChangeSize", -1, 200);
        // Only the first call counts; a missing, textual or negative size changes nothing. The
        // dialog is centred: 100 + (1001 - 500) / 2 = 350 and 100 + (601 - 300) / 2 = 250.
        EXPECT_EQ(RectOf(L"PayOrLoginDlg"), (RECT{350, 250, 850, 550}));
        page->Call(L"ChangeSize", INT32_MAX, 300);
        EXPECT_EQ(Width(RectOf(L"PayOrLoginDlg")), Width(MonitorRect()));

        page->Crash(1);
        Advance(500);
        EXPECT_TRUE(IsShown(L"PageClose"));
        // The first crash reloads the page, the second leaves the retry button.
        page->Crash(1);
        Advance(500);
        EXPECT_TRUE(IsShown(L"WebkitBrowserButtonRetry")) << "it is not opened without end";
        Click(L"close");
    });
}

TEST_F(PayLiveDlgTest, StaysOnTheScreenWhenThePlayerSticksOut) {
    Play(kLive);
    SetWindowPos(PlayerWindow(), nullptr, MonitorRect().right - 200, 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    CommandModal(kPrompt, [&] {
        EXPECT_EQ(RectOf(L"PayOrLoginDlg").right, MonitorRect().right);
        Click(L"PageClose");
    });
}

TEST_F(PayLiveDlgTest, APageThatFailsCanBeLeft) {
    // Without this the address would be refused, and no page could fail.
    AddToWhiteList(L"pay.invalid");
    Play(kLive);
    CommandModal(L"zelvan://openLivePayPrompt/url=https://pay.invalid/", [&] {
        EXPECT_TRUE(IsShown(L"WebkitBrowserButtonRetry"));
        Click(L"close");
    });
}

TEST_F(PayLiveDlgTest, IsRefused) {
    Play(kLive);
    Command(L"zelvan://openLivePayPrompt/url=");
    Command(L"zelvan://openLivePayPrompt/url=https://evil.test/");
    CommandModal(kPrompt, [&] {
        // No second loop is nested: one click ends everything.
        Command(kPrompt);
        Click(L"PageClose");
    });
    m_client.model->Show(FALSE);
    Command(kPrompt);
    EXPECT_TRUE(IsAbsent(L"PayOrLoginDlg"));
}

TEST_IN_BOTH_PLAYERS(PayLiveDlgTest, EndsWithItsLiveAndWithThePlayer) {
    Play(kLive);
    CommandModal(kPrompt, [&] {
        // The same live again keeps the dialog; another video ends the loop without a click.
        Play(kLive);
        EXPECT_TRUE(IsShown(L"PageClose"));
        Play(kFirstEpisode);
    });
    ExpectLoopEndsWithPlayer(kPrompt, [] {});
}

}  // namespace
