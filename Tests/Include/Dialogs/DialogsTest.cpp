/*
 * Opens hint boxes, tool tips and tray bubbles on a simulated desktop, works them with keys and
 * mouse, and checks their answers, places and times. A box is modal, so its tests go through Run,
 * which queues the user's part and then blocks until the box closes. That part runs inside the
 * box's own message loop and has to end by closing it. Tips do not block: their tests call them
 * directly and move the clock on with Advance.
 */
#include "Src/Include/Dialogs/HintDlg.h"
#include "Src/Include/Dialogs/ToolTip.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/YWWrapper/QJYWBubbleTip.h"
#include "Tests/Desktop.h"
#include "Windows/Tray.h"

namespace {

class HintDlgTest : public DesktopTest {
protected:
    // Does something while the box runs.
    CHintDlg::Result Run(UINT flags, std::function<void()> act, int preset = 0, HWND owner = nullptr) {
        CHintDlg box(owner,
                     L"播放器遇到了一个问题，暂时无法播放这个视频。请检查网络连接，然后重试，或者稍后再来看看。要关闭播放器吗？",
                     L"提示", flags);
        box.AdjustLayout(preset);
        // Queued before DoModal, which returns only when the box has closed; posted after it, the
        // act would come too late to close anything.
        Standin::PostTask(std::move(act));
        return box.DoModal();
    }
};

TEST_F(HintDlgTest, AnswersWhichButtonWasClicked) {
    // Buttons fill up from the right: a lone OK sits in button3, a pair takes button2 and button3,
    // and three answers start at button1.
    const struct {
        UINT flags;
        const wchar_t *button, *text;
        CHintDlg::Result result;
    } cases[] = {
        {CHintDlg::Ok, L"button3", L"确定", CHintDlg::OK},
        {CHintDlg::OkCancel, L"button2", L"确定", CHintDlg::OK},
        {CHintDlg::OkCancel, L"button3", L"取消", CHintDlg::Cancel},
        {CHintDlg::YesNoCancel, L"button1", L"是", CHintDlg::Yes},
        {CHintDlg::AbortRetryIgnore, L"button2", L"重试", CHintDlg::Retry},
        {CHintDlg::CancelRetryContinue, L"button3", L"继续", CHintDlg::Continue},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(Run(test.flags | CHintDlg::QuestionIcon,
                      [&] {
                          CComBSTR text;
                          Find<IYWButton>(test.button)->GetText(&text);
                          EXPECT_EQ(text, CComBSTR(test.text));
                          Click(test.button);
                      }),
                  test.result);
    }
}

TEST_F(HintDlgTest, ClosedInAnotherWayItAnswersCancel) {
    // This box offers no Cancel button, yet Escape answers Cancel, so callers must expect an
    // answer they did not offer.
    EXPECT_EQ(Run(CHintDlg::YesNo, [&] { Press(VK_ESCAPE); }), CHintDlg::Cancel);
    EXPECT_EQ(Run(0, [&] { Click(L"close"); }), CHintDlg::Cancel);
    EXPECT_EQ(Run(CHintDlg::YesNo | CHintDlg::SecondIsDefault, [&] { Press(VK_RETURN); }), CHintDlg::No)
        << "Enter takes the default button";
    // Runs while the outer box is open. The inner Run comes back with Cancel although its act
    // closes nothing, and the click then reaches the outer box, whose button2 is Yes.
    const auto askAgain = [&] {
        EXPECT_EQ(Run(CHintDlg::Ok, [] {}), CHintDlg::Cancel) << "one question at a time";
        Click(L"button2");
    };
    EXPECT_EQ(Run(CHintDlg::YesNo, askAgain), CHintDlg::Yes);
}

TEST_F(HintDlgTest, PictureTextAndButtonsNeverMeet) {
    for (int preset = 0; preset <= 10; ++preset) {
        Run(
            CHintDlg::OkCancel | CHintDlg::WarningIcon,
            [&] {
                const RECT text = RectOf(L"staticContent");
                RECT common;
                for (const wchar_t* other : {L"imgStatic", L"button2", L"button3", L"caption"}) {
                    const RECT rect = RectOf(other);
                    EXPECT_FALSE(IntersectRect(&common, &rect, &text)) << preset << ToUtf8(other);
                }
                const RECT frame = RectOf(L"static_frame");
                // The shared area equals the text's own rectangle only if the text lies wholly
                // inside the frame.
                IntersectRect(&common, &frame, &text);
                EXPECT_EQ(common, text) << preset;
                Press(VK_ESCAPE);
            },
            preset);
    }
}

TEST_F(HintDlgTest, StandsOverItsOwnerWithItsTitle) {
    HWND owner{};
    Show({.kind = Kind::Window, .name = L"client", .size = {800, 600}}, {300, 200})->GetHwnd(&owner);
    Run(
        CHintDlg::Ok,
        [&] {
            const POINT center = CenterOf(L"HintDlg");
            // The owner's middle is 300 + 800 / 2 = 700 and 200 + 600 / 2 = 500; one pixel is left
            // for rounding.
            EXPECT_NEAR(center.x, 700, 1);
            EXPECT_NEAR(center.y, 500, 1);
            CComBSTR title;
            Find<IYWStatic>(L"caption")->GetText(&title);
            EXPECT_EQ(title, CComBSTR(L"提示"));
            Press(VK_ESCAPE);
        },
        0, owner);
}

TEST_F(HintDlgTest, StaysOnTheScreenAndCanBeDragged) {
    HWND owner{};
    // The middle of this owner is (2200, -100), beyond the right and upper edges, so the box has
    // to be pushed back into the screen's corner at (1920, 0).
    Show({.kind = Kind::Window, .name = L"client", .size = {800, 600}}, {1800, -400})->GetHwnd(&owner);
    const auto user = [&] {
        const RECT box = RectOf(L"HintDlg");
        EXPECT_EQ((POINT{box.right, box.top}), (POINT{1920, 0}));
        const POINT title = CenterOf(L"caption");
        Drag(title, POINT{title.x - 300, title.y + 100});
        EXPECT_EQ(RectOf(L"HintDlg").right, 1620);
        Press(VK_ESCAPE);
    };
    Run(CHintDlg::Ok, user, 0, owner);
}

TEST_F(HintDlgTest, IsKnownToTheReportsWithAllItsButtons) {
    // Writes down in order what a box registers. An element is noted by its id and the value of
    // its last parameter, so its parameter list must not be empty.
    struct Reports final : IUnknownImpl<IDataReport> {
        HRESULT SetElementReport(IYWElement*, const ElementReport& report) override {
            return text += FormatText(L"%s(%s) ", report.id, report.parameters.back().second), S_OK;
        }
        HRESULT SetPageId(IYWElement*, const wchar_t* id) override { return text += FormatText(L"%s ", id), S_OK; }
        HRESULT SetPageParameter(IYWElement*, const wchar_t*, const wchar_t*) override { return S_OK; }
        HRESULT AddReportWindow(IYWElement*, int) override { return S_OK; }
        HRESULT Refresh() override { return S_OK; }
        std::wstring text;
    };
    const auto reports = MakeCounted<Reports>();
    GetProcessObjectRegistry()[1] = static_cast<IDataReport*>(reports);
    const CHintDlg withButton(nullptr, L"", L"", CHintDlg::Ok);
    // The constructor alone makes the reports, without DoModal. The exchange empties the text, so
    // that the second box starts from nothing.
    EXPECT_EQ(std::exchange(reports->text, {}), L"page_dialog dialog_btn() dialog_btn() dialog_btn(确定) ");
    const CHintDlg without(nullptr, L"", L"", 0);
    EXPECT_EQ(reports->text, L"page_dialog dialog_btn() dialog_btn() dialog_btn() ");
    GetProcessObjectRegistry()[1] = nullptr;
}

class TipTest : public DesktopTest {};

TEST_F(TipTest, AToolTipHidesASecondAfterItFirstShowed) {
    CToolTip tip;
    tip.ShowTip(L"55", 1915, 2000);
    EXPECT_TRUE(tip.IsWindowVisible());
    EXPECT_LE(tip.GetWindowRect().top, 1080 - 25);
    EXPECT_EQ(tip.GetWindowRect().right, 1920);
    Advance(600);
    // The second call does not start the second anew: the tip is gone 1200 ms after the first
    // call, though only 600 ms have passed since this one.
    tip.ShowTip(L"60", 100, 100);
    Advance(600);
    EXPECT_FALSE(tip.IsWindowVisible());
}

TEST_F(TipTest, ABubbleFollowsItsIconOrPointsBesideTheClock) {
    const CComPtr<IYWWnd> client = Show({.kind = Kind::Window, .name = L"client", .size = {100, 100}});
    HWND tray{};
    client->GetHwnd(&tray);
    Standin::SetTrayIcon(tray, {1700, 1040, 1724, 1064});
    CQJYWBubbleTip tip;
    tip.Show(tray, L"下载完成");
    const LONG before = tip.GetWindowRect().left;
    // Nobody tells the tip that its icon moved 100 pixels to the left; it has to notice by itself
    // as time passes.
    Standin::SetTrayIcon(tray, {1600, 1040, 1624, 1064});
    Advance(600);
    EXPECT_EQ(tip.GetWindowRect().left, before - 100);
    // With an empty rectangle there is no icon to point at, so the arrow goes to a fixed place, 85
    // pixels from the right edge.
    Standin::SetTrayIcon(tray, {});
    Advance(600);
    EXPECT_TRUE(tip.IsWindowVisible());
    EXPECT_EQ(CenterOf(L"arrow").x, 1920 - 85);
}

TEST_F(TipTest, ABubblesArrowPointsAtTheIconsMiddleAndGivesWayToItsWindow) {
    // The icon's middle is at x = 1712. The windows span it (1600 to 1750), begin to the right of
    // it (1750) and end to the left of it (250). The arrow's margin differs between them, while
    // the point it shows stays the same.
    const struct {
        POINT corner;
        RECT margin;
    } cases[] = {{{1600, 500}, {0, 0, 8, 12}}, {{1750, 500}, {0, 0, 8, 8}}, {{100, 500}, {0, 0, 15, 8}}};
    for (const auto& test : cases) {
        HWND client{};
        Show({.kind = Kind::Window, .size = {150, 100}}, test.corner)->GetHwnd(&client);
        Standin::SetTrayIcon(client, {1700, 1040, 1724, 1064});
        CQJYWBubbleTip tip;
        tip.Show(client, L"下载完成", client);
        // The middle of the icon is 1700 + 24 / 2 = 1712 and 1040 + 24 / 2 = 1052.
        EXPECT_EQ((POINT{CenterOf(L"arrow").x, RectOf(L"arrow").bottom}), (POINT{1712, 1052}));
        EXPECT_EQ(CQJYWStatic(Find(L"arrow")).GetMargin(), test.margin);
    }
}

TEST_F(TipTest, ABubbleStandsAboveATopmostWindow) {
    HWND player{};
    Show({.kind = Kind::Window, .name = L"player", .size = {1920, 1080}})->GetHwnd(&player);
    SetWindowPos(player, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE);
    Standin::SetTrayIcon(player, {1700, 1040, 1724, 1064});
    CQJYWBubbleTip tip;
    tip.Show(player, L"下载完成", player);
    // The front of this order is the uppermost window; under the player, which fills the screen,
    // the tip would be hidden.
    EXPECT_EQ(Standin::GetWindowOrder().front(), tip.GetHwnd());
}

}  // namespace
