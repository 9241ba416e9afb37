// The records behind the window handles. User-interface thread only.
#pragma once

#include "Windows/Desktop.h"
#include "Windows/Dialogs.h"
#include "Windows/Standin.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct WindowClass {
    WNDPROC procedure{};
    HCURSOR cursor{};
};

struct Window {
    HWND handle{};
    std::wstring className, title;
    const WindowClass* windowClass{};
    bool ending = false;

    // The window that it belongs to and ends with. A WS_CHILD window hangs in that one, its parent; all others hang in the
    // desktop, where that one is their owner. Message-only windows and those that have ended hang nowhere.
    Window* above{};
    Window* container{};
    std::vector<Window*> children;  // from the top of the order
    bool behindOwner = false;

    DWORD style{}, exStyle{};
    RECT place;        // in the container
    RECT normalPlace;  // to restore, while maximised
    struct Pushed {
        RECT from, seen;
    };
    std::optional<Pushed> pushed;  // by a smaller screen: where it stood, and what showed of it there
    bool restoresToMaximized = false;
    bool hiddenWithOwner = false;
    BYTE alpha = 255;
    LONG_PTR userData{};
    std::map<std::wstring, void*, std::less<>> properties;
    CComPtr<IDropTarget> dropTarget;

    Standin::PixelBuffer pixels;
    RECT invalid, painting;  // in the window: what waits for WM_PAINT, and what this WM_PAINT draws

    bool watched = false;
    std::vector<Standin::MessageRecord> messages;

    bool Has(DWORD bits) const { return (style & bits) == bits; }
    bool HasEx(DWORD bits) const { return (exStyle & bits) == bits; }
    bool IsOnScreen() const { return Has(WS_VISIBLE) && !Has(WS_MINIMIZE); }
};
// Whoever calls a window's procedure holds the record meanwhile: the window may end inside.
using WindowRef = std::shared_ptr<Window>;

namespace WindowTable {

Window& Desktop();
WindowRef Find(HWND handle);     // null for dead handles
WindowRef FindOwn(HWND handle);  // the same without the desktop, which nobody changes
WindowRef RefTo(const Window* window);

RECT ScreenRect(const Window& window);
Window* TopLevel(Window* window);  // the window itself or the one above it that hangs below the desktop
Window* OwnerOf(const Window& window);
std::vector<WindowRef> OwnedBy(const Window& owner);  // with those that they own
void ArrangeOrder();                                  // makes the order keep its rules again

void FillWorkArea(const WindowRef& maximized);  // when its monitor has changed

// Sends to the window unless it has ended meanwhile.
LRESULT Notify(const WindowRef& window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);

// Puts the top-level window above `window` on top of its band and activates it, when it can be.
void BringToFront(const WindowRef& window, bool byClick = false);
void Activate(const WindowRef& window, bool byClick = false);
// The window is hidden or at its end: others get what it had of activation, focus and mouse.
void LeaveInput(const WindowRef& window, const WindowRef& owner);
void LeaveMouse(const Window& window);

// That part of the screen must be put together again.
void MarkChanged(const RECT& screenRect);
void MarkChanged(const Window& window);

}  // namespace WindowTable
