// The hands and eyes of somebody in front of the desktop, for scenes and tests: finds elements by name, uses mouse and
// keys, moves the clock and reads pixels.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

class User {
public:
    // The element of that name in the shown windows, a shown one first, from the top window down; null when there is none.
    template <class Interface = IYWFrame>
    CComPtr<Interface> Find(const wchar_t* name) {
        return QueryFor<Interface>(FindElement(name));
    }

    // These look into hidden windows too. A name that no window has is a failure.
    bool IsShown(const wchar_t* name);
    bool IsChecked(const wchar_t* name);
    bool IsEnabled(const wchar_t* name);
    std::wstring TextOf(const wchar_t* name);
    std::wstring NameOf(HWND window);
    // Hidden, or in a window that is not made yet or gone.
    bool IsAbsent(const wchar_t* name);

    // Places are screen pixels. An element that is not there is a failure.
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
    void PressWith(int modifier, int key);
    void Type(const wchar_t* text);

    void Advance(uint32_t ms) { Standin::AdvanceClock(ms); }

    ARGB PixelAt(POINT point) { return Standin::ComposeDesktop().At(point.x, point.y); }

protected:
    ~User() = default;
    virtual void Fail(const std::string& reason) = 0;

private:
    CComPtr<IYWElement> FindElement(const wchar_t* name);
    CComPtr<IYWElement> ElementToRead(const wchar_t* name);
    POINT PointOf(Target target) { return target.name ? CenterOf(target.name) : target.point; }
    void Mouse(Target target, std::initializer_list<UINT> presses);
};
