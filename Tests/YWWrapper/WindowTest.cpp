/*
 * Tests the wrappers for windows, buttons and modal scopes over their whole life: creation from a
 * layout, events, closing, deletion and creation anew. SampleWindow turns its callbacks into calls
 * of one replaceable handler, which Provoke triggers by click, key, timer, close or destruction.
 * The modal tests that call DoModal post their actions first, because that call returns only when
 * the dialog has ended. The rest checks which elements go with their wrapper and which stay.
 */
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Desktop.h"
#include "Windows/Messages.h"

namespace {

constexpr ElementLayout kLayout{
    .kind = Kind::Popup,
    .name = L"Sample",
    .size = {300, 100},
    .background = {.color = 0xFF2E2E36},
    .children = {
        {.kind = Kind::Static, .name = L"title", .anchor = Anchor::TopLeft, .margin = {10, 10, 0, 0}, .text = L"片名"},
        {.kind = Kind::Button, .name = L"btnClose", .anchor = Anchor::TopRight, .size = {60, 24}, .text = L"关闭"},
        {.kind = Kind::Button,
         .name = L"btnLoop",
         .anchor = Anchor::BottomLeft,
         .size = {60, 24},
         .text = L"循环",
         .toggle = true},
    }};

enum class Moment { Click, Message, Timer, UserClose, Destroy };

class SampleWindow : public CQJYWWindow {
public:
    // Destroys the window while this class is still whole. In a base destructor the call of
    // OnDestroy would no longer reach the override, and the members it uses would be gone.
    ~SampleWindow() override { DestroyWindow(); }

    void Create() {
        // On failure this leaves Create only, not the test that called it.
        ASSERT_TRUE(CreateFromLayout(nullptr, kLayout));
        title.Attach(m_pWnd, L"title");
        closeButton.Attach(m_pWnd, L"btnClose", [this] { Tell(Moment::Click); });
        loopButton.Attach(m_pWnd, L"btnLoop");
        ListenWindowEvents();
        SetRect({100, 100, 400, 200});
        ShowWindow(SW_SHOW);
        Standin::PumpMessages();
    }

    CQJYWStatic title;
    CQJYWButton closeButton, loopButton;
    std::function<void(Moment)> onMoment = [](Moment) {};
    bool mayClose = true;

private:
    // A copy, because it may delete the window.
    void Tell(Moment moment) {
        const auto handler = onMoment;
        handler(moment);
    }

    bool OnMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id == YWM_KEYDOWN) Tell(Moment::Message);
        return false;
    }
    void OnTimer(UINT) override { Tell(Moment::Timer); }
    bool OnUserClose() override {
        // Read before Tell, which may delete this object and mayClose with it.
        const bool answer = mayClose;
        Tell(Moment::UserClose);
        return answer;
    }
    void OnDestroy() override { Tell(Moment::Destroy); }
};

class WindowWrapperTest : public DesktopTest {
protected:
    // Brings the window to each of its handlers.
    void Provoke(SampleWindow& window, Moment moment) {
        switch (moment) {
            case Moment::Click: return Click(L"btnClose");
            case Moment::Message: return Press(VK_UP);
            // The clock moves by exactly the interval, so the timer falls due once.
            case Moment::Timer: window.SetTimeout(1, 10); return Advance(10);
            case Moment::UserClose: return window.Close();
            case Moment::Destroy: return window.DestroyWindow();
        }
    }
    static constexpr Moment kMoments[] = {Moment::Click, Moment::Message, Moment::Timer, Moment::UserClose, Moment::Destroy};
};

TEST_F(WindowWrapperTest, ItsEventsReachTheirHandlers) {
    for (const Moment moment : kMoments) {
        SCOPED_TRACE(static_cast<int>(moment));
        SampleWindow window;
        window.Create();
        std::vector<Moment> seen;
        window.onMoment = [&](Moment each) { seen.push_back(each); };
        Provoke(window, moment);
        std::vector<Moment> expected{moment};
        // A close that is granted goes on to destroy the window; the other moments are told alone.
        if (moment == Moment::UserClose) expected.push_back(Moment::Destroy);
        EXPECT_EQ(seen, expected);
        // The handler refers to seen, which is destroyed before window. Without the swap, the
        // destructor would tell Destroy to a vector that is gone.
        window.onMoment = [](Moment) {};
    }
}

TEST_F(WindowWrapperTest, CanBeDeletedInEachOfItsHandlers) {
    for (const Moment doomed : kMoments) {
        SCOPED_TRACE(static_cast<int>(doomed));
        auto window = std::make_unique<SampleWindow>();
        window->Create();
        const HWND handle = window->GetHwnd();
        window->onMoment = [&](Moment moment) {
            if (moment == doomed) window.reset();
        };
        // Once the handler has run, the reference given here dangles, so Provoke must not touch
        // window after the call that triggers it.
        Provoke(*window, doomed);
        EXPECT_EQ(window, nullptr);
        EXPECT_FALSE(IsWindow(handle));
    }
}

TEST_F(WindowWrapperTest, WhileADialogWaitsTheOthersTakeNoInputAndStayBehind) {
    CQJYWWindow player, bar, dialog, late;
    player.CreateFromLayout(nullptr, kLayout);
    for (CQJYWWindow* window : {&bar, &dialog}) window->CreateFromLayout(player.GetHwnd(), kLayout);
    for (CQJYWWindow* window : {&player, &bar}) window->ShowWindow(SW_SHOW);
    Standin::PostTask([&] {
        // A window that is made while the dialog runs is held back like the older ones, and even
        // as topmost it stays behind the dialog.
        late.CreateFromLayout(player.GetHwnd(), kLayout);
        late.SetWindowRect({0, 0, 300, 100}, ZOrder::Topmost);
        late.ShowWindow(SW_SHOW);
        for (const CQJYWWindow* window : {&player, &bar, &late}) EXPECT_FALSE(IsWindowEnabled(window->GetHwnd()));
        EXPECT_EQ(Standin::GetWindowOrder().front(), dialog.GetHwnd());
        CModalScope::CloseOver(player.GetHwnd());
    });
    EXPECT_EQ(dialog.DoModal(), S_OK);
    for (const CQJYWWindow* window : {&player, &bar, &late}) EXPECT_TRUE(IsWindowEnabled(window->GetHwnd()));
    EXPECT_EQ(GetActiveWindow(), player.GetHwnd());
}

TEST_F(WindowWrapperTest, DialogsMayEndInAnyOrder) {
    CQJYWWindow player, first, second;
    player.CreateFromLayout(nullptr, kLayout);
    for (CQJYWWindow* window : {&first, &second}) window->CreateFromLayout(player.GetHwnd(), kLayout);
    // The optional lets the older scope end before the newer one, against the order of
    // destruction. Player must stay disabled, because the newer scope still holds it.
    std::optional<CModalScope> others(std::in_place, player.GetHwnd(), first.GetHwnd());
    const CModalScope latest(nullptr, second.GetHwnd());
    others.reset();
    EXPECT_FALSE(IsWindowEnabled(player.GetHwnd()));
    EXPECT_TRUE(IsWindowEnabled(second.GetHwnd()));
}

TEST_F(WindowWrapperTest, AQuestionAndADialogOfTheClientWaitForEachOther) {
    CQJYWWindow player, question;
    player.CreateFromLayout(nullptr, kLayout);
    HWND dialog{};
    Show(kLayout)->GetHwnd(&dialog);
    std::optional<CModalScope> others(std::in_place, nullptr);
    question.CreateFromLayout(dialog, kLayout);
    Standin::PostTask([&] { question.Close(); });
    EXPECT_EQ(question.DoModal(), S_OK);
    // The other scope is still open here, yet the end of the question must give the dialog back to
    // the user.
    EXPECT_TRUE(IsWindowEnabled(dialog)) << "else nobody could answer it";

    question.CreateFromLayout(player.GetHwnd(), kLayout);
    Standin::PostTask([&] {
        // The other way round: the first scope ends while the question runs, and player is
        // released only when the question ends too.
        others.reset();
        EXPECT_FALSE(IsWindowEnabled(player.GetHwnd())) << "the question is still open";
        question.Close();
    });
    EXPECT_EQ(question.DoModal(), S_OK);
    EXPECT_TRUE(IsWindowEnabled(player.GetHwnd()));
}

TEST_F(WindowWrapperTest, StaysWhenItRefusesToCloseAndCanBeMadeAgain) {
    SampleWindow window;
    window.Create();
    window.mayClose = false;
    window.Close();
    EXPECT_TRUE(window.IsWindowVisible());

    window.mayClose = true;
    const HWND before = window.GetHwnd();
    // Posted, so it takes effect only in PumpMessages.
    PostMessageW(before, WM_CLOSE, 0, 0);
    Standin::PumpMessages();
    EXPECT_FALSE(IsWindow(before));
    EXPECT_EQ(window.GetHwnd(), nullptr);
    window.SetTitle(L"");  // harmless without a window

    window.Create();
    EXPECT_TRUE(window.IsWindowVisible());
    Click(L"btnClose");
}

TEST_F(WindowWrapperTest, AToggleButtonWaitsForItsOwner) {
    SampleWindow window;
    window.Create();
    Click(L"btnLoop");
    // No handler was given, and the button does not turn itself over: the check waits for a call
    // of SetCheck.
    EXPECT_FALSE(window.loopButton.GetCheck());

    std::vector<bool> before;
    window.loopButton.Attach(Find(L"Sample"), L"btnLoop", [&] {
        // Records the state before the change: the first click finds false and sets true, the
        // second finds true and sets false.
        before.push_back(window.loopButton.GetCheck());
        window.loopButton.SetCheck(!before.back());
    });
    Click(L"btnLoop");
    EXPECT_TRUE(window.loopButton.GetCheck());
    Click(L"btnLoop");
    EXPECT_FALSE(window.loopButton.GetCheck());
    EXPECT_EQ(before, (std::vector{false, true}));

    window.loopButton.SetFocus();
    Press(VK_SPACE);
    Press(VK_RETURN);
    EXPECT_EQ(before.size(), 2u) << "the keys belong to the player";
}

TEST_F(WindowWrapperTest, StandsOverTheMiddleOfItsOwnerOrOfTheWorkArea) {
    SampleWindow owner, window;
    owner.Create();
    owner.SetRect({1000, 200, 1600, 800});
    window.Create();
    // For a top-level window this index sets the owner.
    SetWindowLongW(window.GetHwnd(), GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(owner.GetHwnd()));
    CQJYWWindow::CenterWindow(window.GetHwnd());
    // The owner's centre is (1300, 500); half of 300 by 100 to each side gives 1150 to 1450 and
    // 450 to 550.
    EXPECT_EQ(window.GetWindowRect(), (RECT{1150, 450, 1450, 550}));
    owner.ShowWindow(SW_HIDE);
    CQJYWWindow::CenterWindow(window.GetHwnd());
    // A hidden owner no longer counts: the centre is now (960, 520), that of the work area.
    EXPECT_EQ(window.GetWindowRect(), (RECT{810, 470, 1110, 570}));
}

TEST_F(WindowWrapperTest, RunsModallyUntilItIsGone) {
    auto window = std::make_unique<SampleWindow>();
    window->Create();
    window->onMoment = [&](Moment moment) {
        // Deletes the window inside its own modal loop, so DoModal must return without using its
        // members.
        if (moment == Moment::Click) window.reset();
    };
    Standin::PostTask([&] { Click(L"btnClose"); });
    EXPECT_EQ(window->DoModal(), S_OK);
    EXPECT_EQ(window, nullptr);
}

TEST_F(WindowWrapperTest, FramesThatTheLayoutBuiltOutliveTheirWrapper) {
    constexpr ElementLayout kRow{.name = L"row"};
    SampleWindow window;
    window.Create();
    {
        CQJYWFrame own, bound;
        ASSERT_TRUE(own.CreateFromLayout(Find(L"Sample"), kRow));
        own.SetRect({10, 20, 60, 50});
        EXPECT_EQ(RectOf(L"row"), (RECT{110, 120, 160, 150}));
        EXPECT_TRUE(own.IsVisible());
        // The first wrapper made its frame and takes it along at the end of the block; this one
        // only attached to a frame of the layout, which stays.
        EXPECT_TRUE(bound.Attach(Find(L"Sample"), L"title"));
    }
    EXPECT_EQ(Find(L"row"), nullptr);
    EXPECT_NE(Find(L"title"), nullptr);
}

TEST_F(WindowWrapperTest, MissingElementsAreHarmless) {
    SampleWindow window;
    window.Create();
    CQJYWButton button;
    EXPECT_FALSE(button.Attach(Find(L"Sample"), L"btnUnknown", [] {}));
    button.SetText(L"text");
    button.SetHidden(false);
    // An element that is missing counts as hidden, even after SetHidden(false).
    EXPECT_TRUE(button.IsHidden());
    EXPECT_EQ(button.GetScreenRect(), RECT{});
}

TEST_F(WindowWrapperTest, AButtonGoesWithItsWrapperUnlessItWasReleased) {
    Show(kLayout);
    {
        CQJYWButton kept, released;
        // Unlike the frame wrapper above, a button wrapper takes the element it attached to along
        // when it goes; Release leaves the element in place.
        kept.Attach(Find(L"Sample"), L"btnClose");
        released.Attach(Find(L"Sample"), L"btnLoop");
        released.Release();
    }
    EXPECT_TRUE(IsAbsent(L"btnClose"));
    EXPECT_TRUE(IsShown(L"btnLoop"));
}

TEST_F(WindowWrapperTest, AWindowThatDoesNotPaintKeepsASize) {
    CQJYWWindow window;
    window.CreateFromLayout(nullptr, {.kind = Kind::Popup, .size = {0, 200}, .background = {.color = 0xFFFF0000}});
    window.SetNotPaint(true);
    // A width of 0 becomes 1, so column 0 exists for the pixel checks below.
    EXPECT_EQ(window.GetSize(), (SIZE{1, 200}));
    window.ShowWindow(SW_SHOW);
    EXPECT_NE(PixelAt({0, 5}), 0xFFFF0000);
    window.SetNotPaint(false);
    EXPECT_EQ(PixelAt({0, 5}), 0xFFFF0000);
}

TEST_F(WindowWrapperTest, ALayoutStopsAtWhatCannotBeMade) {
    Show(kLayout);
    const ElementLayout broken{.children = {{.name = L"first"}, {.kind = Kind::Custom}, {.name = L"last"}}};
    // Children are built in order and nothing is rolled back: the first stays, the custom one
    // fails, the last is not reached.
    EXPECT_FALSE(zv_meta::yw::UIElement(broken).Build(Find(L"Sample")));
    EXPECT_TRUE(IsShown(L"first"));
    EXPECT_TRUE(IsAbsent(L"last"));
}

}  // namespace
