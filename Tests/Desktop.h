// A test with a desktop and a stopped clock, and with hands and eyes for them: it shows windows, finds elements by name,
// uses mouse and keys, moves the clock and reads pixels. A test that fails leaves a picture of the desktop.
#pragma once

#include "Client/YW/Layout.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

class DesktopTest : public testing::Test {
protected:
    DesktopTest();
    void TearDown() override;

    // Builds the table's window and shows it with its corner at this point of the screen.
    CComPtr<IYWWnd> Show(const ElementLayout& layout, POINT corner = {});

    // The first element of that name in the shown windows, from the top one down; null when there is none.
    template <class Interface = IYWFrame>
    CComPtr<Interface> Find(const wchar_t* name) {
        return QueryFor<Interface>(FindElement(name));
    }

    // Places are screen pixels. An element that is not there fails the test.
    RECT RectOf(const wchar_t* name);
    POINT CenterOf(const wchar_t* name);

    // The mouse goes to the middle of an element or to a point, and stays there.
    struct Target {
        Target(POINT point) : point(point) {}
        Target(const wchar_t* name) : name(name) {}
        const wchar_t* name = nullptr;
        POINT point;
    };
    void Hover(Target target) { Mouse(target, {}); }
    // The clock stands still, so a second click at the same place makes it a double click.
    void Click(Target target) { Mouse(target, {WM_LBUTTONDOWN, WM_LBUTTONUP}); }
    void DoubleClick(Target target) { Mouse(target, {WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDOWN, WM_LBUTTONUP}); }
    void RightClick(Target target) { Mouse(target, {WM_RBUTTONDOWN, WM_RBUTTONUP}); }
    void Drag(Target from, Target to) {
        Mouse(from, {WM_LBUTTONDOWN});
        Mouse(to, {WM_LBUTTONUP});
    }
    void Wheel(Target target, int notches);  // above 0: away from the user

    void Press(int key);
    void Type(const wchar_t* text);

    void Advance(uint32_t ms) { Standin::AdvanceClock(ms); }

    ARGB PixelAt(POINT point) { return Standin::ComposeDesktop().At(point.x, point.y); }

private:
    CComPtr<IYWElement> FindElement(const wchar_t* name);
    POINT PointOf(Target target) { return target.name ? CenterOf(target.name) : target.point; }
    void Mouse(Target target, std::initializer_list<UINT> presses);
};
