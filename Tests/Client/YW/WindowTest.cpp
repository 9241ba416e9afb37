/*
 * Drives windows with simulated mouse input, time and monitors, and checks the messages, events,
 * pixels and rectangles that come of it. Listen attaches a Recorder to a named element, the
 * Recorder adds what it hears to the fixture's list, and Calls takes the entries out by message
 * number. Calls empties the list, so a later check sees only what came after the earlier one.
 * Several tests end windows or elements from inside a handler and then check what can still be
 * heard or found.
 */
#include "Client/YW/Framework.h"
#include "Client/YW/Listeners.h"
#include "Tests/Desktop.h"
#include "Windows/ComObject.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Writes down what reaches it.
class Recorder final : public IUnknownImpl<IYWMessageListener> {
public:
    using Reaction = std::function<void(const std::string& call, BOOL* handled)>;

    // The list is held by reference and must outlive the recorder; in these tests it belongs to
    // the fixture.
    Recorder(std::string name, std::vector<std::string>& calls, Reaction reaction = {})
        : m_name(std::move(name)), m_calls(calls), m_reaction(std::move(reaction)) {}

    HRESULT PreMessage(IYWElement*, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        return Record("pre", *message, handled);
    }
    HRESULT OnMessage(IYWElement*, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        return Record("on", *message, handled);
    }

private:
    // The call is written down before the reaction runs, so it is kept even when the reaction ends
    // the window. An entry reads like "Tile pre 105". The result is S_OK either way; a reaction
    // stops a message only through handled.
    HRESULT Record(const char* phase, const tagBaseArg& message, BOOL* handled) {
        const std::string call = m_name + " " + phase + " " + std::to_string(message.id);
        m_calls.push_back(call);
        if (m_reaction) m_reaction(call, handled);
        return S_OK;
    }

    std::string m_name;
    std::vector<std::string>& m_calls;
    Reaction m_reaction;
};

// In window units the Bar covers 10,10 to 390,290, the Tile 30,30 to 80,70 and the Button 110,30
// to 160,70. Bare points in the tests rest on this: 5,5 lies in the window but outside the Bar,
// and 15,15 lies in the Bar but on neither child.
const ElementLayout kWindow{
    .kind = Kind::Window,
    .name = L"Window",
    .size = {400, 300},
    .background = {.color = 0xFF202020},
    .children =
        {
            {.name = L"Bar",
             .margin = {10, 10, 10, 10},
             .fillParent = true,
             .background = {.color = 0xFF00FF00},
             .children =
                 {
                     {.name = L"Tile",
                      .position = {20, 20},
                      .size = {50, 40},
                      .background = {.color = 0xFFFF0000},
                      .takesMouse = true},
                     {.kind = Kind::Button, .name = L"Button", .position = {100, 20}, .size = {50, 40}},
                 }},
        },
};

class WindowTest : public DesktopTest {
protected:
    void Listen(const wchar_t* name, Recorder::Reaction reaction = {}) {
        // Each wide character is cut to one narrow one, so names given here must be plain ASCII.
        const std::wstring wide = name;
        Find(name)->AddMessageListener(MakeCounted<Recorder>(std::string(wide.begin(), wide.end()), calls, std::move(reaction)));
    }
    // What was written down since, of these messages.
    std::vector<std::string> Calls(std::initializer_list<int> messages) {
        std::vector<std::string> found;
        // The exchange also drops the calls that were not asked for, so Calls({}) simply starts
        // afresh. The space before the number keeps 5 from matching 105.
        for (const std::string& call : std::exchange(calls, {}))
            for (const int message : messages)
                if (call.ends_with(" " + std::to_string(message))) found.push_back(call);
        return found;
    }

    std::vector<std::string> calls;
};

// Neighbours meet without a gap, and every pixel has one of the colours.
TEST_F(WindowTest, PaintsWholePixelsAtEveryScale) {
    constexpr DWORD kColors[] = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF};
    const ElementLayout layout{.kind = Kind::Window,
                               .size = {301, 51},
                               .children = {
                                   {.kind = Kind::StackPanel,
                                    .fillParent = true,
                                    .orientation = Orientation::Horizontal,
                                    .children =
                                        {
                                            {.size = {101, 51}, .background = {.color = kColors[0]}},
                                            {.size = {99, 51}, .background = {.color = kColors[1]}},
                                            {.size = {101, 51}, .background = {.color = kColors[2]}},
                                        }},
                               }};
    for (const float scale : {1.0f, 1.25f, 1.5f, 1.75f, 2.25f}) {
        SCOPED_TRACE(scale);
        Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1080}, .scale = scale}});
        const auto window = Show(layout);
        RECT rect;
        window->GetScreenRect(&rect);
        EXPECT_EQ(rect.right, static_cast<int>(301 * scale));
        for (int x = 0; x < rect.right; ++x) {
            // The edges come from the running sum, not from widths rounded one by one. At 1.75 the
            // first two columns alone would be cut to 176 and 173 pixels, together 349, but the
            // second edge belongs at 350.
            const int column = x < static_cast<int>(101 * scale) ? 0 : x < static_cast<int>(200 * scale) ? 1 : 2;
            ASSERT_EQ(PixelAt({x, rect.bottom - 1}), kColors[column]) << x;
        }
        window->Destroy();
    }
}

TEST_F(WindowTest, MessagesGoDownAndUpTheirRoad) {
    const auto window = Show(kWindow);
    Listen(L"Window");
    Listen(L"Bar");
    Listen(L"Tile");
    Click(L"Tile");
    EXPECT_THAT(Calls({105, 106, 109}),
                ElementsAre("Window pre 105", "Bar pre 105", "Tile pre 105", "Tile on 105", "Bar on 105", "Window on 105",
                            "Window pre 106", "Bar pre 106", "Tile pre 106", "Tile on 106", "Bar on 106", "Window on 106",
                            "Window pre 109", "Bar pre 109", "Tile pre 109", "Tile on 109", "Bar on 109", "Window on 109"));

    // A button keeps its presses, but not its click.
    Click(L"Button");
    EXPECT_THAT(Calls({105, 109}),
                ElementsAre("Window pre 105", "Bar pre 105", "Window pre 109", "Bar pre 109", "Bar on 109", "Window on 109"));

    // The pointer over a child is still inside; leaving goes from the inside out.
    Hover(L"Tile");
    Hover(POINT{5, 5});
    // Entering and leaving do not pass through the parents, so the Tile hears 102 without the
    // Window or the Bar. The Bar has no 102 here because the pointer came into it with the first
    // click, and the checks above dropped those calls. The Window has no 103 because 5,5 is still
    // inside it.
    EXPECT_THAT(Calls({102, 103}),
                ElementsAre("Tile pre 102", "Tile on 102", "Tile pre 103", "Tile on 103", "Bar pre 103", "Bar on 103"));
}

TEST_F(WindowTest, AHandledMessageEndsAndASharedListenerIsCalledOnce) {
    Show(kWindow);
    Listen(L"Window");
    // The reaction writes handled on every call, and writes false for "Shared pre 105", so the
    // message goes on to its second phase and stops there. The Window therefore never gets its "on
    // 105".
    const auto shared = MakeCounted<Recorder>("Shared", calls,
                                              [](const std::string& call, BOOL* handled) { *handled = call == "Shared on 105"; });
    for (const wchar_t* name : {L"Bar", L"Tile", L"Tile"}) Find(name)->AddMessageListener(shared);
    Click(L"Tile");
    EXPECT_THAT(Calls({105}), ElementsAre("Window pre 105", "Shared pre 105", "Shared on 105"));
}

TEST_F(WindowTest, AHandlerMayEndItsWindow) {
    // The window is ended from the last, the middle and the first stop on the way up. The pointer
    // still held here stays usable, but GetSize fails, and the rest of the click reaches no
    // listener.
    for (const wchar_t* name : {L"Window", L"Bar", L"Tile"}) {
        const auto window = Show(kWindow);
        Listen(L"Window");
        Listen(name, [&](const std::string& call, BOOL*) {
            if (call.ends_with("on 105")) window->Destroy();
        });
        Click(L"Tile");
        EXPECT_FALSE(Find(L"Window"));
        SIZE size;
        EXPECT_EQ(window->GetSize(&size), E_FAIL);
        EXPECT_THAT(Calls({106, 109}), ElementsAre());
    }
}

TEST_F(WindowTest, AHandlerMayHoldWhoeverEndsItsElement) {
    // The handler holds the Dialog, and the Dialog holds the helper that registered the handler.
    // Only the end of the Button can break this ring. The destructor then calls Destroy on a Bar
    // that is already being destroyed, which must do no harm.
    struct Dialog {
        ~Dialog() { bar->Destroy(); }
        CComPtr<IYWFrame> bar;
        CYWEventListenerHelper events;
        CYWMessageListenerHelper messages;
    };
    for (const bool listensToEvents : {true, false}) {
        const auto window = Show(kWindow);
        auto dialog = std::make_shared<Dialog>();
        dialog->bar = Find(L"Bar");
        if (listensToEvents) {
            dialog->events.Listen(Find(L"Button"), YWE_CLICK, [dialog](IYWElement*, IQKData*) {});
        } else {
            dialog->messages.AddElement(Find(L"Button"));
            dialog->messages.AddMessage(Find(L"Button"), YWM_CLICK, [dialog](IYWElement*, const tagBaseArg&) { return false; });
        }
        // From here on the handler's copy is the only owner, so the weak pointer expires exactly
        // when the handler is released.
        const std::weak_ptr<Dialog> held = std::exchange(dialog, nullptr);
        Find(L"Bar")->Destroy();
        EXPECT_TRUE(held.expired());
        EXPECT_FALSE(Find(L"Bar"));
        window->Destroy();
    }
}

TEST_F(WindowTest, APointerThatLeavesAChildIsStillInTheParent) {
    Show(kWindow);
    CYWMessageListenerHelper listeners;
    int left = 0;
    for (const wchar_t* name : {L"Bar", L"Button"}) listeners.AddElement(Find(name));
    listeners.AddMessage(Find(L"Bar"), YWM_MOUSELEAVE, [&](IYWElement*, const tagBaseArg&) { return ++left, false; });
    Hover(L"Button");
    Hover(L"Tile");
    EXPECT_EQ(left, 0);
    Hover(POINT{5, 5});
    EXPECT_EQ(left, 1);
}

TEST_F(WindowTest, AnElementThatThePointerNeverReachedHearsNothing) {
    Show(kWindow);
    Listen(L"Tile", [&](const std::string& call, BOOL*) {
        // The pointer moves on to 5,5 while its move from the Tile to the Button is still being
        // reported. The Button must then hear neither 102 nor 103, since the pointer is no longer
        // there.
        if (call == "Tile on 103") Hover(POINT{5, 5});
    });
    Listen(L"Button");
    Hover(L"Tile");
    Calls({});
    Hover(L"Button");
    EXPECT_THAT(Calls({102, 103}), ElementsAre("Tile pre 103", "Tile on 103"));
}

TEST_F(WindowTest, ClosingAsksAndEndsOwnedWindowsFirst) {
    const auto window = Show(kWindow);
    const ElementLayout popupLayout{.kind = Kind::Popup, .name = L"Popup", .size = {50, 50}};
    zv_meta::yw::UIElement popup(popupLayout);
    popup.Build(window);

    std::vector<std::string> events;
    bool keeps = true;
    CYWEventListenerHelper listeners;
    const auto listen = [&](IYWElement* element, std::string name) {
        // The name is copied because the handler outlives this call, while keeps is taken by
        // reference so that the test can change the answer between the two attempts.
        listeners.Listen(element, YWE_CLOSEQUERY, [&events, &keeps, name](IYWElement*, IQKData* data) {
            events.push_back(name + " asked");
            if (keeps) data->SetInt(L"bCancelClose", 1);
        });
        listeners.Listen(element, YWE_DESTROYED, [&events, name](IYWElement*, IQKData*) { events.push_back(name + " ends"); });
    };
    listen(window, "window");
    listen(popup.GetRoot(), "popup");

    // Starting at 1 shows that the refused Close really writes 0. The popup's own query never
    // appears in the events: it is ended along with its owner, without being asked.
    LONG closed = 1;
    window->Close(&closed);
    EXPECT_EQ(closed, 0);
    EXPECT_TRUE(Find(L"Window"));
    keeps = false;
    window->Close(&closed);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(Find(L"Window"));
    EXPECT_THAT(events, ElementsAre("window asked", "window asked", "popup ends", "window ends"));
}

TEST_F(WindowTest, AModalWindowHoldsItsOwnerUntilItEnds) {
    // A second window that could become active, so the check for the owner below means something.
    const auto other = Show(kWindow, {500, 0});
    const auto window = Show(kWindow);
    HWND owner{};
    window->GetHwnd(&owner);
    const ElementLayout layout{.kind = Kind::Popup, .name = L"Question", .size = {50, 50}};
    for (const bool hides : {true, false}) {
        zv_meta::yw::UIElement question(layout);
        question.Build(window);
        const auto popup = QueryFor<IYWPopupWnd>(question.GetRoot());
        bool ran = false;
        // DoModal does not return until the popup has ended, so the checks and the ending must be
        // queued before it is called. Hiding the popup has to end the wait just as closing it
        // does.
        Standin::PostTask([&] {
            ran = true;
            EXPECT_FALSE(IsWindowEnabled(owner));
            EXPECT_TRUE(Find(L"Question"));
            hides ? popup->Show(SW_HIDE) : popup->Close(nullptr);
        });
        EXPECT_EQ(popup->DoModal(1), S_OK);
        EXPECT_TRUE(ran);
        EXPECT_TRUE(IsWindowEnabled(owner));
        EXPECT_EQ(GetActiveWindow(), owner);
    }
}

TEST_F(WindowTest, AModalWindowMayEndWithThePressThatItEnds) {
    const auto window = Show(kWindow);
    HWND owner{};
    window->GetHwnd(&owner);
    const auto question = QueryFor<IYWPopupWnd>(BuildLayout(window, {.kind = Kind::Popup, .size = {50, 50}}));
    // The press on the Tile is still held when DoModal starts. Disabling the owner ends that
    // press, 106 reaches the Tile, and the handler closes the question before its wait has
    // properly begun. Nothing else in the test closes it, so DoModal must notice this by itself
    // and still enable the owner again.
    Listen(L"Tile", [&](const std::string& call, BOOL*) {
        if (call == "Tile on 106") question->Close(nullptr);
    });
    CYWEventListenerHelper listeners;
    // This runs while the outer DoModal is still under way, and a second call on a popup that is
    // ending has to be refused.
    listeners.Listen(question, YWE_DESTROYED,
                     [&](IYWElement*, IQKData*) { EXPECT_EQ(question->DoModal(1), E_FAIL) << "too late"; });
    Standin::SendMouse(WM_LBUTTONDOWN, CenterOf(L"Tile"));
    EXPECT_EQ(question->DoModal(1), S_OK);
    EXPECT_TRUE(IsWindowEnabled(owner));
    EXPECT_EQ(GetFocus(), owner);
}

TEST_F(WindowTest, AClickOnAPopupLeavesTheKeysWithItsOwner) {
    const auto window = Show(kWindow);
    HWND owner{};
    window->GetHwnd(&owner);
    const ElementLayout layout{.kind = Kind::Popup,
                               .name = L"Volume",
                               .size = {50, 50},
                               .background = {.color = 0xFF0000FF},
                               .children = {{.kind = Kind::RichEdit, .name = L"Edit", .position = {0, 30}, .size = {50, 20}}}};
    zv_meta::yw::UIElement volume(layout);
    volume.Build(window);
    volume.GetRoot()->Show(SW_SHOWNOACTIVATE);
    // The point lies above the Edit, which starts at 30. Only a click on the Edit may take the
    // activation from the owner.
    Click(POINT{10, 10});
    EXPECT_EQ(GetActiveWindow(), owner);
    EXPECT_EQ(GetFocus(), owner);
    Click(L"Edit");
    EXPECT_NE(GetActiveWindow(), owner);
}

TEST_F(WindowTest, OnlyWhatChangedIsPainted) {
    Show(kWindow, {100, 100});
    // These two calls use up the change made by showing the window, so that the next rectangle
    // holds only what hiding the Tile has changed.
    Standin::ComposeDesktop();
    Standin::TakeChangedRect();
    Find(L"Tile")->SetHidden(TRUE);
    Standin::PumpMessages();
    EXPECT_EQ(PixelAt({135, 135}), 0xFF00FF00);
    // The Tile's place on the screen: 100 for the window, 10 for the Bar's margin and 20 for its
    // position make 130, and its size of 50 by 40 gives 180 and 170.
    EXPECT_EQ(Standin::TakeChangedRect(), (RECT{130, 130, 180, 170}));

    Find(L"Bar")->BeginUpdate();
    Find(L"Tile")->SetHidden(FALSE);
    // Even with messages pumped, the open update holds the painting back, and EndUpdate then shows
    // the Tile without another pump.
    Standin::PumpMessages();
    EXPECT_EQ(PixelAt({135, 135}), 0xFF00FF00);
    Find(L"Bar")->EndUpdate();
    EXPECT_EQ(PixelAt({135, 135}), 0xFFFF0000);
}

TEST_F(WindowTest, WhatIsDisabledIsFaintAndTakesNoMouse) {
    Show(kWindow);
    Listen(L"Tile");
    Find(L"Bar")->SetEnabled(FALSE);
    EXPECT_EQ(PixelAt({15, 15}), 0xFF00FF00);
    // The red Tile is laid over the green Bar at 40 percent: 0x66 is 0.4 of 255 and 0x99 is 0.6 of
    // it. The Bar's own background keeps its full colour.
    EXPECT_EQ(PixelAt({35, 35}), 0xFF669900);
    Click(L"Tile");
    EXPECT_THAT(Calls({102, 105, 109}), ElementsAre());
}

TEST_F(WindowTest, TheTitleAndTheBorderAreDragged) {
    ElementLayout layout = kWindow;
    layout.style = L"ZelvanThickFrameWindow";
    layout.minSize = {300, 100};
    Show(layout, {100, 100});
    Listen(L"Window");
    Drag(POINT{300, 300}, POINT{350, 320});
    EXPECT_EQ(RectOf(L"Window"), (RECT{150, 120, 550, 420}));
    EXPECT_THAT(Calls({804, 931, 904, 932}), ElementsAre("Window pre 804", "Window on 804", "Window pre 931", "Window on 931",
                                                         "Window pre 904", "Window on 904", "Window pre 932", "Window on 932"));
    // The right edge would follow the pointer by 149 to 401, a width of 251, but the minimum width
    // of 300 stops it at 450.
    Drag(POINT{549, 300}, POINT{400, 300});
    EXPECT_EQ(RectOf(L"Window"), (RECT{150, 120, 450, 420}));
    // The first click hides the Button, so the second press lands on the bare Bar, where a double
    // click would otherwise maximise the window.
    Listen(L"Button", [&](const std::string& call, BOOL*) {
        if (call == "Button on 109") Find(L"Button")->SetHidden(TRUE);
    });
    const RECT before = RectOf(L"Window");
    DoubleClick(L"Button");
    EXPECT_EQ(RectOf(L"Window"), before) << "the second press was meant for the button";
    DoubleClick(POINT{300, 300});
    // A maximised window with a thick frame reaches 8 pixels past the monitor's edge.
    EXPECT_EQ(RectOf(L"Window").top, -8);
}

TEST_F(WindowTest, APressEndsWithTheCaptureAndBringsNoClick) {
    HWND window{};
    Show(kWindow)->GetHwnd(&window);
    Listen(L"Button");
    // Removing the Button has to come last, since the other rounds still need it to press on.
    const std::function<void()> losses[] = {
        ReleaseCapture,
        [&] { EnableWindow(window, FALSE); },
        [&] { Find(L"Button")->Remove(); },
    };
    for (const auto& lose : losses) {
        Standin::SendMouse(WM_LBUTTONDOWN, CenterOf(L"Button"));
        // Drops the calls of the press itself, so the 106 found next can only come from losing the
        // capture.
        Calls({});
        lose();
        EXPECT_THAT(Calls({106}), ElementsAre("Button pre 106", "Button on 106"));
        Standin::SendMouse(WM_LBUTTONUP, {15, 15});
        EXPECT_THAT(Calls({106, 109}), ElementsAre());
        EnableWindow(window, TRUE);
    }
}

TEST_F(WindowTest, NothingIsDraggedOutOfReach) {
    constexpr RECT kLeft{0, 0, 1000, 800}, kRight{1000, 0, 1800, 600};
    Standin::SetMonitors({{.area = kLeft, .work = kLeft}, {.area = kRight, .work = kRight}});
    Show(kWindow, {100, 100});
    // The window ends up as if the pointer had stopped in the last row of its monitor's work area.
    // The first drag stops at 799, which is 499 down, so the top goes from 100 to 599. The second
    // holds the window 101 below its top and stops at 599 on the lower right monitor, so the top
    // becomes 498.
    const struct {
        POINT from, to, corner;
    } drags[] = {{{300, 300}, {300, 2000}, {100, 599}}, {{300, 700}, {1700, 790}, {1500, 498}}};
    for (const auto& drag : drags) {
        Drag(drag.from, drag.to);
        EXPECT_EQ((POINT{RectOf(L"Window").left, RectOf(L"Window").top}), drag.corner);
    }
}

TEST_F(WindowTest, AScrollViewMovesItsContentWithinItsLength) {
    const ElementLayout layout{
        .kind = Kind::Window,
        .name = L"Window",
        .size = {200, 100},
        .style = L"ZelvanThickFrameWindow",
        .children = {
            {.kind = Kind::ScrollView,
             .name = L"View",
             .fillParent = true,
             .children =
                 {
                     {.kind = Kind::StackPanel, .name = L"Content", .children = {{.size = {10, 100}}, {.size = {10, 60}}}},
                 }},
        }};
    Show(layout);
    // The content is 160 long in a view of 100, so it can move by 60 at most. One notch moves it
    // by 50, and the second is cut to the 10 that are left.
    Wheel(L"View", -1);
    EXPECT_EQ(RectOf(L"Content"), (RECT{0, -50, 200, 110}));
    Wheel(L"View", -1);
    EXPECT_EQ(RectOf(L"Content"), (RECT{0, -60, 200, 100}));

    // The thumb lies over the window's border, but leaves it the edge and the corner.
    Drag(POINT{199, 60}, POINT{210, 60});
    EXPECT_EQ(RectOf(L"Window"), (RECT{0, 0, 211, 100}));
    // The pointer starts 4 pixels inside the right and bottom edges, so this takes the corner. It
    // moves only sideways, and the height stays at 100.
    Drag(POINT{207, 96}, POINT{196, 96});
    EXPECT_EQ(RectOf(L"Window"), (RECT{0, 0, 200, 100}));
    // The content is still scrolled to its end, so the thumb lies at the bottom, and dragging it
    // up brings the content back to 0.
    Drag(POINT{195, 90}, POINT{195, 5});
    EXPECT_EQ(RectOf(L"Content"), (RECT{0, 0, 200, 160}));
    EXPECT_EQ(GetCursor(), LoadCursorW(nullptr, IDC_ARROW));
}

TEST_F(WindowTest, AScrollBarFollowsTheLengthOfItsContent) {
    Show({.kind = Kind::Window,
          .size = {200, 100},
          .children = {{.kind = Kind::ScrollView,
                        .name = L"View",
                        .fillParent = true,
                        .children = {{.kind = Kind::StackPanel, .children = {{.name = L"Row", .size = {10, 160}}}}}}}});
    Hover(L"View");
    // Taken with the pointer already over the view. With 100 of 160 visible the thumb ends above
    // 80; with 100 of 110 it reaches past that point, and at 100 of 100 there is nothing to
    // scroll.
    const ARGB empty = PixelAt({192, 80});
    Find(L"Row")->SetSize(10, 110);
    Standin::PumpMessages();
    EXPECT_NE(PixelAt({192, 80}), empty);
    Find(L"Row")->SetSize(10, 100);
    Standin::PumpMessages();
    EXPECT_EQ(PixelAt({192, 80}), empty);
}

TEST_F(WindowTest, ATooltipComesWhenThePointerRests) {
    Show(kWindow);
    Find(L"Tile")->SetTooltip(L"播放");
    Hover(L"Tile");
    Advance(400);
    EXPECT_FALSE(Find(L"Tooltip"));
    // Together with the 400 before, the pointer has now rested for 600, so the delay lies between
    // the two.
    Advance(200);
    EXPECT_TRUE(Find(L"Tooltip"));
    // A tooltip that is already open has to take the new text without the pointer moving.
    Find(L"Tile")->SetTooltip(L"暂停");
    Standin::ComposeDesktop();
    Advance(10);
    EXPECT_EQ(TextOf(L"TooltipText"), L"暂停");
    Hover(L"Button");
    EXPECT_FALSE(Find(L"Tooltip"));

    Hover(L"Tile");
    Advance(600);
    Find(L"Tile")->SetHidden(TRUE);
    Advance(10);
    EXPECT_FALSE(Find(L"Tooltip")) << "it goes with its element";
}

}  // namespace
