// The hands and eyes of somebody in front of the desktop, for scenes and tests: finds elements by name, uses mouse and
// keys, moves the clock and reads pixels.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <optional>
#include <source_location>

class User {
public:
    // Of an element, and where the scene or the test names it.
    struct Name {
        Name(const wchar_t* text, std::source_location where = std::source_location::current()) : text(text), where(where) {}
        const wchar_t* text;
        std::source_location where;
    };

    // The element of that name in the shown windows, a shown one first, from the top window down; null when there is none.
    template <class Interface = IYWFrame>
    CComPtr<Interface> Find(const wchar_t* name) {
        return QueryFor<Interface>(FindElement(name));
    }

    // These look into hidden windows too. A name that no window has is a failure.
    bool IsShown(Name name);
    bool IsChecked(Name name);
    bool IsEnabled(Name name);
    std::wstring TextOf(Name name);
    std::wstring NameOf(HWND window);
    // Hidden, or in a window that is not made yet or gone.
    bool IsAbsent(const wchar_t* name);

    // Places are screen pixels. An element that is not there is a failure.
    RECT RectOf(Name name);
    POINT CenterOf(Name name);

    // The mouse goes to the middle of an element or to a point, and stays there.
    struct Target {
        Target(POINT point) : point(point) {}
        Target(const wchar_t* text, std::source_location where = std::source_location::current()) : name(Name(text, where)) {}
        std::optional<Name> name;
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
    void Drag(Target from, Target over, Target to) {
        Mouse(from, {WM_LBUTTONDOWN});
        Hover(over);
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
    virtual void Fail(const std::string& reason, std::source_location where) = 0;

private:
    CComPtr<IYWElement> FindElement(const wchar_t* name);
    CComPtr<IYWElement> ElementToRead(Name name);
    POINT PointOf(Target target) { return target.name ? CenterOf(*target.name) : target.point; }
    void Mouse(Target target, std::initializer_list<UINT> presses);
};
