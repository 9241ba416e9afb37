/*
 * Checks how windows are ordered, shown, moved, activated, destroyed, hit by the mouse and drawn.
 * Windows builds on NativeWindows, whose Make, On and Handle create windows and attach message
 * handlers, and adds ways to read order, place and received messages. Standin plays the outside
 * world: it sends mouse input, moves the clock, changes monitors and composes the desktop. Picture
 * adds windows that paint themselves in one colour, so its tests can read single pixels. Steps
 * within a test mostly build on the state left by the ones before.
 */
#include "Tests/Windows/NativeWindows.h"
#include "Windows/Messages.h"

namespace {

constexpr DWORD kShown = WS_POPUP | WS_VISIBLE;
// SetWindowPos ignores the place and size given with these flags and activates nothing, so the
// order alone can change.
constexpr UINT kOrderOnly = SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE;

class Windows : public NativeWindows {
protected:
    using NativeWindows::Make;
    // Windows by a letter: the order from the top reads like a word.
    HWND Make(char letter, const Options& options) {
        const HWND window = Make(options);
        letters[window] = letter;
        return window;
    }
    std::string Order() {
        std::string order;
        // A window made without a letter adds a null character here, so the result is empty only
        // when no window is left.
        for (const HWND window : Standin::GetWindowOrder()) order += letters[window];
        return order;
    }
    std::map<HWND, char> letters;

    static RECT RectOf(HWND window) {
        RECT rect;
        EXPECT_TRUE(GetWindowRect(window, &rect));
        return rect;
    }

    // The numbers of the messages since the last call.
    static std::vector<UINT> Take(HWND window) {
        std::vector<UINT> numbers;
        for (const Standin::MessageRecord& record : Standin::TakeMessages(window)) numbers.push_back(record.message);
        return numbers;
    }
};

TEST_F(Windows, OwnersAndTopmostWindowsKeepTheirOrder) {
    const HWND a = Make('a', {.style = kShown}), b = Make('b', {.style = kShown});
    // For a window without WS_CHILD, parent means owner: it keeps screen coordinates but follows
    // its owner in order, in hiding and in its end.
    const HWND popup = Make('p', {.parent = a, .style = kShown}), shadow = Make('s', {.parent = a, .style = kShown});
    const auto put = [&](HWND window, HWND after) {
        EXPECT_TRUE(SetWindowPos(window, after, 0, 0, 0, 0, kOrderOnly));
        return Order();
    };
    // A new window goes on top, so the order is the reverse of creation.
    EXPECT_EQ(Order(), "spba");
    EXPECT_EQ(put(shadow, a), "pbas") << "the shadow stands right behind its owner";
    EXPECT_EQ(put(a, HWND_TOP), "pasb") << "owned windows go along";
    EXPECT_EQ(put(popup, HWND_BOTTOM), "pasb") << "an owned window stays above its owner";
    // A stranger may stand between an owner and its owned window; only their order among
    // themselves is kept.
    EXPECT_EQ(put(b, popup), "pbas");
    EXPECT_EQ(put(a, HWND_TOPMOST), "pasb");
    // The popup was not named in the call; it became topmost along with its owner.
    EXPECT_TRUE(GetWindowLongW(popup, GWL_EXSTYLE) & WS_EX_TOPMOST);
    EXPECT_EQ(put(b, HWND_TOP), "pasb") << "topmost windows stand above all others";
    // Standing behind the topmost popup would put b among topmost windows without being one, so it
    // stays below the group.
    EXPECT_EQ(put(b, popup), "pasb");
    // Losing the topmost state does not move the group; it merely lets b pass in the next step.
    EXPECT_EQ(put(a, HWND_NOTOPMOST), "pasb");
    EXPECT_EQ(put(b, HWND_TOP), "bpas");
    EXPECT_EQ(GetWindow(a, GW_HWNDNEXT), shadow);
    EXPECT_EQ(GetWindow(shadow, GW_OWNER), a);

    // From here a owns b, so the reverse link below would close a ring, and destroying a takes b
    // along too.
    SetWindowLongW(b, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(a));
    EXPECT_EQ(SetWindowLongW(a, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(b)), 0) << "no window owns itself";
    EXPECT_TRUE(DestroyWindow(a));
    EXPECT_EQ(Order(), "") << "owned windows end with their owner";
}

TEST_F(Windows, OwnedWindowsFollowAMinimisedOwner) {
    const HWND owner = Make({.style = kShown}), shown = Make({.parent = owner, .style = kShown});
    // Two ways to stay hidden after the restore: hidden was never shown, hiddenMeanwhile is hidden
    // by its own call while the owner is minimised.
    const HWND hidden = Make({.parent = owner}), hiddenMeanwhile = Make({.parent = owner, .style = kShown});
    const HWND other = Make({.style = kShown});
    SetForegroundWindow(shown);

    EXPECT_TRUE(ShowWindow(owner, SW_MINIMIZE));
    // A minimised window still counts as visible; the windows it owns do not.
    EXPECT_TRUE(IsIconic(owner) && IsWindowVisible(owner));
    EXPECT_FALSE(IsWindowVisible(shown));
    // The active window vanished and its owner is minimised, so activation passes to the unrelated
    // window.
    EXPECT_EQ(GetActiveWindow(), other);
    // It is out of sight already, but this call must be remembered, or the restore would bring it
    // back.
    ShowWindow(hiddenMeanwhile, SW_HIDE);

    ShowWindow(owner, SW_RESTORE);
    EXPECT_FALSE(IsIconic(owner));
    EXPECT_TRUE(IsWindowVisible(shown));
    EXPECT_FALSE(IsWindowVisible(hidden) || IsWindowVisible(hiddenMeanwhile));
    EXPECT_EQ(GetActiveWindow(), owner);
}

TEST_F(Windows, ShowStatesKeepTheNormalPlace) {
    // The maximised place reaches 8 past each side: 1936 by 1056 covers a work area of 1920 by
    // 1040.
    const RECT normal{100, 200, 500, 600}, maximized{-8, -8, 1928, 1048};
    const HWND window = Make({.place = normal});
    // The steps build on each other. Minimising a maximised window keeps that state in mind, so
    // the first SW_RESTORE maximises it again and the second returns to the normal place. A
    // minimised window reports its normal place.
    struct {
        int command;
        DWORD state;
        RECT place;
    } const steps[] = {
        {SW_MAXIMIZE, WS_MAXIMIZE, maximized}, {SW_MINIMIZE, WS_MINIMIZE, normal},
        {SW_RESTORE, WS_MAXIMIZE, maximized},  {SW_RESTORE, 0, normal},
        {SW_MINIMIZE, WS_MINIMIZE, normal},    {SW_SHOWNOACTIVATE, 0, normal},
        {SW_MAXIMIZE, WS_MAXIMIZE, maximized}, {SW_SHOWNORMAL, 0, normal},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        ShowWindow(window, step.command);
        EXPECT_EQ(GetWindowLongW(window, GWL_STYLE) & (WS_MINIMIZE | WS_MAXIMIZE), step.state);
        EXPECT_EQ(RectOf(window), step.place);
    }
}

TEST_F(Windows, ChangesAreToldOnceAndRepeatsNever) {
    const HWND other = Make({.style = kShown}), window = Make({.place = {10, 10, 110, 60}});
    Standin::WatchWindow(window);
    // Showing the window also activates and focuses it, and it starts out enabled, so the last two
    // calls change nothing even on the first run. The move goes from a height of 50 at y 10 to 80
    // at y 20, hence both WM_MOVE and WM_SIZE.
    const auto change = [&] {
        ShowWindow(window, SW_SHOWNORMAL);
        MoveWindow(window, 10, 20, 100, 80, TRUE);
        EnableWindow(window, TRUE);
        SetFocus(window);
    };
    change();
    EXPECT_EQ(Take(window), (std::vector<UINT>{WM_SHOWWINDOW, WM_WINDOWPOSCHANGED, WM_ACTIVATE, WM_SETFOCUS, WM_WINDOWPOSCHANGED,
                                               WM_MOVE, WM_SIZE}));
    change();
    EXPECT_EQ(Take(window), std::vector<UINT>());

    SetForegroundWindow(other);
    EXPECT_EQ(Take(window), (std::vector<UINT>{WM_ACTIVATE, WM_KILLFOCUS}));
    // The button is held while the application loses activation, so the state read below must have
    // been cleared by that loss.
    Standin::SetKeyDown(VK_LBUTTON, true);
    Standin::SetApplicationActive(false);
    EXPECT_EQ(GetActiveWindow(), nullptr);
    EXPECT_EQ(GetFocus(), nullptr);
    EXPECT_EQ(GetKeyState(VK_LBUTTON), 0) << "the other program may get its release";
    Standin::SetApplicationActive(true);
    EXPECT_EQ(GetActiveWindow(), other);
    // The watched window was not the active one, so it hears of the application going and coming
    // but gets no WM_ACTIVATE.
    EXPECT_EQ(Take(window), (std::vector<UINT>{WM_ACTIVATEAPP, WM_ACTIVATEAPP}));
}

TEST_F(Windows, AChildLeavesItsParentForTheWholeScreenAndComesBack) {
    const HWND parent = Make({.place = {100, 100, 500, 400}, .style = kShown});
    const HWND video = Make({.place = {10, 20, 110, 70}, .parent = parent, .style = WS_CHILD | WS_VISIBLE});
    // A child's place counts from its parent: 100 + 10 and 100 + 20 give the upper left corner.
    EXPECT_EQ(RectOf(video), (RECT{110, 120, 210, 170}));
    EXPECT_TRUE(IsChild(parent, video));
    MoveWindow(parent, 0, 0, 400, 300, TRUE);
    EXPECT_EQ(RectOf(video), (RECT{10, 20, 110, 70}));

    // The new style lacks WS_VISIBLE as well as WS_CHILD, yet the window must stay on screen.
    SetWindowLongW(video, GWL_STYLE, WS_POPUP);
    EXPECT_TRUE(IsWindowVisible(video)) << "writing styles hides nothing";
    // Without WS_CHILD the numbers are screen coordinates, so this covers the whole monitor.
    SetWindowPos(video, HWND_TOPMOST, 0, 0, 1920, 1080, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    EXPECT_FALSE(IsChild(parent, video));
    EXPECT_EQ(WindowFromPoint({1900, 1000}), video);

    SetWindowLongW(video, GWL_STYLE, WS_CHILD);
    // The former parent comes back as the result, so the link outlasted the time as a popup.
    EXPECT_EQ(SetParent(video, parent), parent);
    // The place counts from the parent again; the parent stands at 0, 0, so the point tested below
    // has the same numbers.
    MoveWindow(video, 10, 20, 100, 50, TRUE);
    EXPECT_TRUE(IsChild(parent, video));
    EXPECT_EQ(WindowFromPoint({1900, 1000}), nullptr);
    EXPECT_EQ(WindowFromPoint({10, 20}), video);
    EXPECT_EQ(SetParent(parent, video), nullptr) << "no window is its own parent";
}

TEST_F(Windows, AWindowMayEndInsideAnyOfItsMessages) {
    // Pairs a message with an action that makes it arrive. The handler destroys the window in the
    // middle of that action, so the code that sent the message must not go on using the window.
    // The timer case advances 30 for a period of 10, which leaves more ticks due after the window
    // has ended at the first.
    struct {
        UINT message;
        std::function<void(HWND)> cause;
    } const cases[] = {
        {WM_COMMAND, [](HWND window) { SendMessageW(window, WM_COMMAND, 0, 0); }},
        {WM_TIMER, [](HWND window) { SetTimer(window, 1, 10), Standin::AdvanceClock(30); }},
        {WM_SHOWWINDOW, [](HWND window) { ShowWindow(window, SW_HIDE); }},
        {WM_SIZE, [](HWND window) { ShowWindow(window, SW_MINIMIZE); }},
        {WM_MOVE, [](HWND window) { MoveWindow(window, 5, 5, 100, 100, TRUE); }},
        {WM_ACTIVATE, [](HWND window) { SetForegroundWindow(window); }},
        {WM_SETFOCUS, [](HWND window) { SetFocus(window); }},
        {WM_PAINT, [](HWND) { Standin::ComposeDesktop(); }},
        {WM_MOUSEACTIVATE, [](HWND) { Standin::SendMouse(WM_LBUTTONDOWN, {50, 50}); }},
        {WM_LBUTTONDOWN, [](HWND) { Standin::SendMouse(WM_LBUTTONDOWN, {50, 50}); }},
        {WM_MOUSELEAVE, [](HWND) { Standin::SendMouse(WM_MOUSEMOVE, {50, 50}), Standin::SendMouse(WM_MOUSEMOVE, {500, 500}); }},
        {WM_DESTROY, [](HWND window) { DestroyWindow(window); }},
        {WM_CLOSE, [](HWND window) { PostMessageW(window, WM_CLOSE, 0, 0), Standin::PumpMessages(); }},
    };
    for (const auto& [message, cause] : cases) {
        SCOPED_TRACE(message);
        // Placed to the right, so that the mouse points at 50, 50 miss it and reach the window
        // under test.
        const HWND owner = Make({.place = {200, 0, 300, 100}, .style = kShown});
        const HWND window = Make({.parent = owner, .style = kShown});
        const HWND child = Make({.place = {0, 0, 10, 10}, .parent = window, .style = WS_CHILD | WS_VISIBLE});
        // The window must not be active yet, or the WM_ACTIVATE case would have nothing to tell.
        SetForegroundWindow(owner);
        On(window, message, [=](WPARAM) { DestroyWindow(window); });
        cause(window);
        EXPECT_FALSE(IsWindow(window) || IsWindow(child));
        EXPECT_EQ(GetActiveWindow(), owner);
        // Clears the stage, so that the next case does not find this owner.
        DestroyWindow(owner);
    }
}

TEST_F(Windows, AWindowMayEndItsParentOrOwnerWhileItEnds) {
    // The first style makes above a parent, the second an owner; both links must withstand the
    // same nested end.
    for (const DWORD style : {WS_CHILD | WS_VISIBLE, kShown}) {
        const HWND above = Make({.style = kShown}), window = Make({.parent = above, .style = style});
        // Destroying above would normally take window along, but window is already ending. Both
        // calls must succeed without ending it twice.
        On(window, WM_DESTROY, [=](WPARAM) { EXPECT_TRUE(DestroyWindow(above)); });
        EXPECT_TRUE(DestroyWindow(window));
        EXPECT_FALSE(IsWindow(above) || IsWindow(window));
        EXPECT_EQ(Order(), "");
    }
}

TEST_F(Windows, AnEndMayTakeOthersAwayAndBringNewOnes) {
    const HWND owner = Make('o', {.style = kShown}), first = Make('f', {.parent = owner, .style = kShown});
    const HWND saved = Make('s', {.parent = owner, .style = kShown});
    // Runs inside the owner's destruction, so the list of windows to end changes under way: saved
    // is set free and a new owned window may appear. It is a std::function because it hands itself
    // on to the new window.
    std::function<void(WPARAM)> onEnd = [&](WPARAM) {
        SetWindowLongW(saved, GWL_HWNDPARENT, 0);
        // Each new window would make another as it ends, so the chain needs Make to return null at
        // some point, and the test for null keeps On from getting no window.
        if (const HWND next = Make('n', {.parent = owner, .style = kShown})) On(next, WM_DESTROY, onEnd);
    };
    On(first, WM_DESTROY, onEnd);
    EXPECT_TRUE(DestroyWindow(owner));
    EXPECT_EQ(Order(), "s");
}

TEST_F(Windows, NoWindowBelongsToItself) {
    const HWND a = Make({.style = kShown}), b = Make({.style = kShown}), c = Make({.style = kShown});
    // The window first goes through SetParent; the owner set afterwards must still count when the
    // ring is looked for.
    SetParent(a, b);
    SetWindowLongW(a, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(c));
    SetWindowLongW(c, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(a));
    EXPECT_EQ(GetWindow(a, GW_OWNER), c);
    EXPECT_EQ(GetWindow(c, GW_OWNER), nullptr);
}

TEST_F(Windows, TheMouseFindsItsWindow) {
    // All three windows begin at 0, 0, so points inside a window and points on the screen have the
    // same numbers.
    const HWND back = Make({.place = {0, 0, 400, 400}, .style = kShown});
    const HWND front = Make({.place = {0, 0, 100, 100}, .style = kShown});
    const HWND child = Make({.place = {0, 0, 50, 50}, .parent = front, .style = WS_CHILD | WS_VISIBLE});
    std::vector<std::pair<HWND, UINT>> got;
    POINT at;
    for (const HWND window : {back, front, child})
        for (const UINT message : {WM_MOUSEMOVE, WM_MOUSELEAVE, WM_LBUTTONDOWN, WM_LBUTTONDBLCLK})
            Handle(window, message, [&, window, message](WPARAM, LPARAM point) {
                // Notes who got what, in order of arrival, and the point it carried.
                got.emplace_back(window, message);
                at = PointOfParam(point);
                return 0;
            });
    using Messages = std::vector<std::pair<HWND, UINT>>;
    const auto send = [&](UINT message, POINT point) {
        got.clear();
        Standin::SendMouse(message, point);
        return got;
    };

    EXPECT_EQ(send(WM_MOUSEMOVE, {20, 30}), (Messages{{child, WM_MOUSEMOVE}}));
    // The old window hears of the leaving before the new one hears of the move.
    EXPECT_EQ(send(WM_MOUSEMOVE, {60, 70}), (Messages{{child, WM_MOUSELEAVE}, {front, WM_MOUSEMOVE}}));
    EXPECT_EQ(at, (POINT{60, 70}));

    EXPECT_EQ(send(WM_LBUTTONDOWN, {60, 70}), (Messages{{front, WM_LBUTTONDOWN}}));
    // A negative state means that the button is down.
    EXPECT_LT(GetKeyState(VK_LBUTTON), 0);
    // One pixel away is still near enough for a double click.
    EXPECT_EQ(send(WM_LBUTTONDOWN, {61, 70}), (Messages{{front, WM_LBUTTONDBLCLK}}));
    EXPECT_EQ(send(WM_LBUTTONDOWN, {61, 70}), (Messages{{front, WM_LBUTTONDOWN}})) << "a third press begins anew";
    Standin::AdvanceClock(1000);
    EXPECT_EQ(send(WM_LBUTTONDOWN, {61, 70}), (Messages{{front, WM_LBUTTONDOWN}})) << "too late for a double click";

    // Capture sends the mouse to back although front lies over that point. The comparison takes
    // the last message, since a leave may come before it.
    SetCapture(back);
    EXPECT_EQ(send(WM_MOUSEMOVE, {-5, 30}).back(), std::pair(back, WM_MOUSEMOVE));
    EXPECT_EQ(at, (POINT{0, 30})) << "the pointer keeps to the monitors";
    ReleaseCapture();
    SetCursor(LoadCursorW(nullptr, IDC_HAND));
    send(WM_MOUSEMOVE, {500, 500});
    EXPECT_EQ(GetCursor(), LoadCursorW(nullptr, IDC_ARROW)) << "a window's cursor stays behind in it";

    // A disabled child passes the press up to its parent, while a disabled top window below
    // swallows it.
    EnableWindow(child, FALSE);
    EXPECT_EQ(send(WM_LBUTTONDOWN, {20, 30}).back(), std::pair(front, WM_LBUTTONDOWN)) << "its parent gets it";
    EnableWindow(front, FALSE);
    EXPECT_EQ(send(WM_LBUTTONDOWN, {60, 70}), Messages()) << "nobody behind a disabled window gets it";
    EnableWindow(front, TRUE);
    // With this style the mouse passes through front and its child alike.
    SetWindowLongW(front, GWL_EXSTYLE, WS_EX_TRANSPARENT);
    EXPECT_EQ(send(WM_MOUSEMOVE, {20, 30}), (Messages{{back, WM_MOUSEMOVE}}));
}

TEST_F(Windows, APressActivatesUnlessTheWindowRefuses) {
    const HWND player = Make({.place = {0, 0, 400, 400}, .style = kShown});
    const HWND popup = Make({.place = {0, 0, 100, 100}, .parent = player, .style = kShown});
    SetForegroundWindow(player);
    // Refusing activation does not depend on the owner link: the press lands on the popup, but
    // focus stays with the player.
    Handle(popup, WM_MOUSEACTIVATE, [](WPARAM, LPARAM) { return MA_NOACTIVATE; });
    Standin::SendMouse(WM_LBUTTONDOWN, {50, 50});
    EXPECT_EQ(GetFocus(), player);

    // Zero is no refusal, so the same press now activates the popup, and the WPARAM of WM_ACTIVATE
    // tells that a click did it.
    Handle(popup, WM_MOUSEACTIVATE, [](WPARAM, LPARAM) { return 0; });
    WPARAM how = 0;
    On(popup, WM_ACTIVATE, [&](WPARAM kind) { how = kind; });
    Standin::SendMouse(WM_LBUTTONDOWN, {50, 50});
    EXPECT_EQ(how, 2u);
    EXPECT_EQ(GetFocus(), popup);
    ShowWindow(popup, SW_HIDE);
    EXPECT_EQ(GetFocus(), player) << "the owner gets it back";
}

TEST_F(Windows, MonitorsAnswerForWindows) {
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}},
                          {.area = {1920, 0, 4480, 1440}, .work = {1920, 0, 4480, 1440}, .scale = 1.5}});
    const HWND window = Make({.style = kShown});
    // The larger share decides: 1700 to 2000 has 220 on the first monitor and 80 on the second,
    // 1900 to 2200 has 20 and 280. A window outside both belongs to the nearest one.
    struct {
        RECT place;
        float scale;
    } const cases[] = {
        {{1700, 0, 2000, 100}, 1}, {{1900, 0, 2200, 100}, 1.5}, {{-500, -500, -400, -400}, 1}, {{4500, 2000, 4600, 2100}, 1.5}};
    for (const auto& [place, scale] : cases) {
        MoveWindow(window, place.left, place.top, Width(place), Height(place), TRUE);
        EXPECT_EQ(GetMonitorDpiScale(MonitorFromWindow(window, MONITOR_DEFAULTTONEAREST)), scale);
    }
    // The last case left the window near the second monitor, so that one is filled, again with 8
    // over at each side.
    ShowWindow(window, SW_MAXIMIZE);
    EXPECT_EQ(RectOf(window), (RECT{1912, -8, 4488, 1448})) << "on its own monitor";
    EXPECT_EQ(GetSystemMetrics(SM_CXSCREEN), 1920);
}

TEST_F(Windows, WhatShowsStaysWithinReachOfASmallerScreen) {
    const auto setScreen = [](LONG width, LONG height) {
        const RECT area{0, 0, width, height};
        Standin::SetMonitors({{.area = area, .work = area}});
    };
    setScreen(1000, 800);
    // Place before and after the screen shrinks to 600 by 500. The second keeps its size and moves
    // just far enough: its right edge goes from 900 to 600, its bottom from 700 to 500.
    const std::pair<RECT, RECT> cases[] = {
        {{100, 100, 300, 200}, {100, 100, 300, 200}}, {{700, 600, 900, 700}, {400, 400, 600, 500}},
        {{100, 100, 900, 200}, {0, 100, 600, 200}},    // too wide for it
        {{-50, 100, 300, 200}, {-50, 100, 300, 200}},  // half out by the user's own will
        {{0, 0, 1000, 800}, {0, 0, 600, 500}},         // in full screen
    };
    std::vector<HWND> windows;
    for (const auto& [before, after] : cases) windows.push_back(Make({.place = before, .style = kShown}));
    const HWND maximized = Make({.place = {700, 600, 900, 700}, .style = kShown});
    // Its right edge at 610 would not fit the smaller screen, but its owner fits and does not
    // move, so it must not move either.
    const HWND shadow = Make({.place = {90, 90, 610, 210}, .parent = windows[0], .style = kShown});
    // Being owned is not enough; it has to stand behind its owner to be treated as that owner's
    // shadow.
    SetWindowPos(shadow, windows[0], 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    ShowWindow(maximized, SW_MAXIMIZE);

    setScreen(600, 500);
    for (size_t i = 0; i < windows.size(); ++i) EXPECT_EQ(RectOf(windows[i]), cases[i].second) << i;
    EXPECT_EQ(RectOf(shadow), (RECT{90, 90, 610, 210})) << "what stands behind its owner goes with it";
    EXPECT_EQ(RectOf(maximized), (RECT{-8, -8, 608, 508}));
    // The normal place was brought within reach too while the window was maximised.
    ShowWindow(maximized, SW_RESTORE);
    EXPECT_EQ(RectOf(maximized), (RECT{400, 400, 600, 500}));

    // A move made on the small screen replaces the remembered place; the windows left alone return
    // to their first ones.
    MoveWindow(windows[1], 10, 10, 200, 100, TRUE);
    setScreen(1000, 800);
    EXPECT_EQ(RectOf(windows[1]), (RECT{10, 10, 210, 110})) << "the user has put it there";
    EXPECT_EQ(RectOf(windows[2]), cases[2].first) << "there is room again";
    EXPECT_EQ(RectOf(windows[4]), cases[4].first);
}

class Picture : public Windows {
protected:
    // Fills what must be drawn with one colour.
    HWND MakeFilled(const Options& options, uint32_t color) {
        const HWND window = Make(options);
        // The handler outlives this call, so it holds window and color by value.
        On(window, WM_PAINT, [=, this](WPARAM) {
            ++paints;
            Standin::PixelBuffer& pixels = *Standin::GetWindowPixels(window);
            // Taking the rectangle also limits the work: a second paint fills just what has become
            // invalid since.
            const RECT part = Standin::TakeInvalidRect(window);
            for (int y = part.top; y < part.bottom; ++y)
                std::fill_n(&pixels.pixels[static_cast<size_t>(y) * pixels.width + part.left], Width(part), color);
        });
        return window;
    }
    // Composes the desktop first, so reading a pixel may send WM_PAINT and raise paints.
    static uint32_t At(int x, int y) { return Standin::ComposeDesktop().At(x, y); }
    int paints = 0;
};

TEST_F(Picture, WindowsLieOverEachOther) {
    const uint32_t background = At(0, 0);
    const HWND player = MakeFilled({.place = {100, 100, 300, 300}, .style = kShown}, 0xFF102030);
    // Starts at 150, 150 on the screen and is cut off at 300, where its parent ends. The bar below
    // is owned, not a child, so its place is already in screen coordinates.
    const HWND video = MakeFilled({.place = {50, 50, 500, 500}, .parent = player, .style = WS_CHILD | WS_VISIBLE}, 0xFF0000FF);
    const HWND bar =
        MakeFilled({.place = {0, 200, 400, 220}, .parent = player, .style = kShown, .exStyle = WS_EX_LAYERED}, 0x80800000);
    EXPECT_EQ(At(100, 100), 0xFF102030);
    EXPECT_EQ(At(200, 190), 0xFF0000FF);
    // The bar's colour is already multiplied by its alpha: 0x80 red is added as it is, and the
    // blue keeps 255 - 128 = 127, which is 0x7F.
    EXPECT_EQ(At(200, 210), 0xFF80007F) << "half the bar, half the video";
    EXPECT_EQ(At(310, 310), background) << "a child ends where its parent ends";
    // One paint for each window, although the desktop was composed several times.
    EXPECT_EQ(paints, 3);

    // The alpha for the whole window works on top of that of its pixels, so 0 makes the bar vanish
    // without a paint.
    SetLayeredWindowAttributes(bar, 0, 0, LWA_ALPHA);
    EXPECT_EQ(At(200, 210), 0xFF0000FF);
    ShowWindow(video, SW_HIDE);
    EXPECT_EQ(At(200, 210), 0xFF102030);
    MoveWindow(player, 100, 400, 200, 200, TRUE);
    EXPECT_EQ(At(200, 210), background);
    EXPECT_EQ(paints, 3) << "moving paints nothing anew";
}

TEST_F(Picture, AMaximisedWindowShowsOnItsOwnMonitorOnly) {
    Standin::SetMonitors(
        {{.area = {0, 0, 400, 300}, .work = {0, 0, 400, 300}}, {.area = {400, 0, 800, 300}, .work = {400, 0, 800, 300}}});
    const uint32_t background = At(400, 10);
    // The window reaches 8 past its monitor, to 408, and those columns must not show on the
    // neighbour.
    ShowWindow(MakeFilled({.style = kShown}, 0xFF102030), SW_MAXIMIZE);
    EXPECT_EQ(At(399, 10), 0xFF102030);
    EXPECT_EQ(At(400, 10), background);
}

TEST_F(Picture, OnlyWhatChangedIsDrawnAgain) {
    const HWND window = MakeFilled({.place = {100, 100, 300, 300}, .style = kShown}, 0xFF102030);
    Standin::ComposeDesktop();
    // Drops what the first drawing changed, so that the next result speaks for the second
    // composing alone.
    Standin::TakeChangedRect();
    Standin::ComposeDesktop();
    EXPECT_EQ(Standin::TakeChangedRect(), RECT());

    // Counted from the window's corner and cut at its width of 200: 100 + 150 gives 250, and the
    // right edge is 300, not 1099.
    const RECT part{150, 10, 999, 20};
    InvalidateRect(window, &part, FALSE);
    // Invalidating only marks the part; the painting waits for the next composing.
    EXPECT_EQ(paints, 1);
    Standin::ComposeDesktop();
    EXPECT_EQ(paints, 2);
    EXPECT_EQ(Standin::TakeChangedRect(), (RECT{250, 110, 300, 120}));
}

TEST_F(Picture, TheMouseGoesThroughWhereALayeredWindowIsEmpty) {
    const HWND back = MakeFilled({.style = kShown}, 0xFF102030);
    const HWND overlay = MakeFilled({.style = kShown, .exStyle = WS_EX_LAYERED}, 0);
    EXPECT_EQ(WindowFromPoint({10, 10}), overlay) << "not painted yet";
    // The overlay is painted by the time this returns, with alpha 0, so the point then belongs to
    // the window behind.
    Standin::SendMouse(WM_MOUSEMOVE, {10, 10});
    EXPECT_EQ(WindowFromPoint({10, 10}), back);
    // Row 10, column 10 of a buffer 100 wide. An alpha of 1 is enough to catch the mouse.
    Standin::GetWindowPixels(overlay)->pixels[10 * 100 + 10] = 0x01000000;
    EXPECT_EQ(WindowFromPoint({10, 10}), overlay);
}

}  // namespace
