// Mouse, keys and cursor.
#include "Windows/Capture.h"
#include "Windows/HitTest.h"
#include "Windows/KeyRepeat.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"
#include "Windows/WindowTable.h"

#include <bitset>

using namespace WindowTable;

namespace {

constexpr DWORD kDoubleClickTime = 500;
constexpr int kDoubleClickReach = 4;

POINT cursorPoint;
HCURSOR cursorShape = LoadCursorW(nullptr, IDC_ARROW);
// Indexed by virtual key code. The two mouse buttons are kept here as well.
std::bitset<256> pressedKeys;
LPARAM extraInfo = 0;
HWND captureWindow, mouseWindow;  // mouseWindow: where the pointer is
std::function<bool(HWND, UINT, WPARAM, LPARAM)> messageFilter;
bool keyTaken = false;  // by the filter, so that no text follows

struct Press {
    HWND window{};
    POINT point;
    DWORD time{};
} lastPress;

// Skip looks through a disabled window to what lies behind; Find lets it be hit.
enum class Disabled { Skip, Find };

bool Covers(const Window& window, POINT point, Disabled disabled) {
    const RECT rect = ScreenRect(window);
    if (!window.IsOnScreen() || window.HasEx(WS_EX_TRANSPARENT) || !PtInRect(&rect, point)) return false;
    return disabled == Disabled::Find || !window.Has(WS_DISABLED);
}

// The first child in order that covers the point wins, and the search goes on inside it alone. A
// disabled child is passed over with all it contains.
Window* FindChildAt(const Window& parent, POINT point) {
    for (Window* child : parent.children)
        if (Covers(*child, point, Disabled::Skip)) {
            Window* deeper = FindChildAt(*child, point);
            return deeper ? deeper : child;
        }
    return nullptr;
}

// The mouse goes through layered windows where they are empty. What is not painted yet counts as full.
bool IsFullAt(const Window& window, POINT point) {
    if (!window.HasEx(WS_EX_LAYERED)) return true;
    const RECT rect = ScreenRect(window);
    const POINT inside{point.x - rect.left, point.y - rect.top};
    if (PtInRect(&window.invalid, inside)) return true;
    const Standin::PixelBuffer& pixels = window.pixels;
    // The buffer may be smaller than the window, so the bounds are checked before the pixel is
    // read. The shift leaves the opacity: 0x80123456 gives 0x80 and is hit, 0x00123456 gives 0 and
    // is not.
    return window.alpha > 0 && inside.x < pixels.width && inside.y < pixels.height && pixels.At(inside.x, inside.y) >> 24 != 0;
}

// Children are tried before the pixels, so a child above an empty part of a layered window is
// still found. The `disabled` choice applies to top-level windows; disabled children are skipped
// either way.
Window* FindWindowAt(POINT point, Disabled disabled) {
    for (Window* window : Desktop().children) {
        if (!Covers(*window, point, disabled)) continue;
        if (Window* child = FindChildAt(*window, point)) return child;
        if (IsFullAt(*window, point)) return window;
    }
    return nullptr;
}

LRESULT Deliver(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    // Calls a copy of the filter, because the filter may replace itself through SetMessageFilter
    // while it runs.
    if (messageFilter && !IsInModalLoop() && std::function(messageFilter)(window, message, wParam, lParam)) {
        keyTaken = message == WM_KEYDOWN || message == WM_SYSKEYDOWN;
        return 0;
    }
    return CallWindow(window, message, wParam, lParam);
}

WPARAM KeyBits() {
    return (pressedKeys[VK_LBUTTON] ? MK_LBUTTON : 0) | (pressedKeys[VK_RBUTTON] ? MK_RBUTTON : 0) |
           (pressedKeys[VK_SHIFT] ? MK_SHIFT : 0) | (pressedKeys[VK_CONTROL] ? MK_CONTROL : 0);
}

// Whether this press makes a double click with the last one. A third press begins anew.
bool IsSecondPress(HWND window, POINT point) {
    const Press press{.window = window, .point = point, .time = GetTickCount()};
    // The unsigned difference survives a wrap of the tick count: from 0xFFFFFF00 to 0x64 is 356
    // ms, still within the limit.
    const bool second = lastPress.window == window && press.time - lastPress.time <= kDoubleClickTime &&
                        std::abs(point.x - lastPress.point.x) <= kDoubleClickReach &&
                        std::abs(point.y - lastPress.point.y) <= kDoubleClickReach;
    // An empty press has a null window, which matches no real target.
    lastPress = second ? Press() : press;
    return second;
}

bool IsMenu(HWND window) {
    return CallWindow(window, MN_GETHMENU, 0, 0) != 0;
}

bool IsBesideOpenMenu(HWND window) {
    return IsMenu(GetActiveWindow()) && !IsMenu(window);
}

// Capture wins wherever the point lies, but a disabled capture window gets nothing and no other
// window takes its place.
HWND FindMouseTarget(POINT point, bool isPress) {
    if (captureWindow) return IsWindowEnabled(captureWindow) ? captureWindow : nullptr;
    // What lies behind a disabled window is covered all the same.
    Window* window = FindWindowAt(point, Disabled::Find);
    if (!window || TopLevel(window)->Has(WS_DISABLED)) return nullptr;
    // The handles are copied out first, since the calls below run window procedures, which may
    // destroy windows.
    const HWND inner = window->handle, top = TopLevel(window)->handle;
    if (!isPress && IsBesideOpenMenu(top)) return nullptr;
    // A child at the edge would hide the sizing border, so the top-level window is asked whether
    // it claims the point.
    return inner != top && CallWindow(top, WM_NCHITTEST, 0, MakePointParam(point.x, point.y)) == HTBORDER ? top : inner;
}

// The target must exist. An active window is not asked again; another one may refuse with
// MA_NOACTIVATE and still gets the press afterwards.
void ActivateByPress(HWND target, UINT message) {
    const WindowRef top = RefTo(TopLevel(Find(target).get()));
    if (top->handle == GetActiveWindow()) return;
    const LRESULT answer =
        Notify(top, WM_MOUSEACTIVATE, reinterpret_cast<WPARAM>(top->handle), MakePointParam(HTCLIENT, static_cast<int>(message)));
    if (answer != MA_NOACTIVATE) BringToFront(top, true);
}

HWND GiveCapture(HWND window) {
    // The new state is in place before the old window hears of it, so a handler that releases
    // capture again finds nothing to repeat.
    const HWND last = std::exchange(captureWindow, window);
    if (last != window) CallWindow(last, WM_CAPTURECHANGED, 0, reinterpret_cast<LPARAM>(window));
    return last;
}

// The pointer cannot leave the monitors, so what it drags stays within reach.
POINT KeepOnMonitor(POINT point) {
    const RECT pixel{point.x, point.y, point.x + 1, point.y + 1};
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&pixel, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& area = monitor.rcMonitor;
    // The right and bottom edges lie outside the area: on a monitor from 0 to 1920, x = 1920
    // becomes 1919.
    return {std::clamp(point.x, area.left, area.right - 1), std::clamp(point.y, area.top, area.bottom - 1)};
}

bool IsWithin(const Window& window, HWND other) {
    return other && (other == window.handle || IsChild(window.handle, other));
}

}  // namespace

void WindowTable::LeaveMouse(const Window& window) {
    if (IsWithin(window, captureWindow)) ReleaseCapture();
    // Cleared before the call, so a handler that gets here again does not cause a second leave
    // message.
    if (IsWithin(window, mouseWindow)) CallWindow(std::exchange(mouseWindow, nullptr), WM_MOUSELEAVE, 0, 0);
}

// Unlike FindMouseTarget, this sees past disabled windows and ignores capture.
HWND WindowFromPoint(POINT point) {
    const Window* window = FindWindowAt(point, Disabled::Skip);
    return window ? window->handle : nullptr;
}

HWND GetHoveredWindow(POINT point) {
    const HWND window = WindowFromPoint(point);
    return IsBesideOpenMenu(window) ? nullptr : window;
}

BOOL GetCursorPos(POINT* point) {
    if (!point) return FALSE;
    *point = cursorPoint;
    return TRUE;
}

// Moves the stored point only. No message is sent, and hover stays as it was until the next
// SendMouse.
BOOL SetCursorPos(int x, int y) {
    cursorPoint = {x, y};
    return TRUE;
}

SHORT GetKeyState(int key) {
    // INT16_MIN sets the top bit, so a pressed key reads as negative. Codes outside 0 to 255 count
    // as up.
    return key >= 0 && key < 256 && pressedKeys[static_cast<size_t>(key)] ? INT16_MIN : 0;
}

// Input is delivered as it comes, so the state now is that of the current message.
SHORT GetAsyncKeyState(int key) {
    return GetKeyState(key);
}

// For a dead window capture stays as it was, and the null answer looks the same as when nobody
// held it.
HWND SetCapture(HWND window) {
    return IsWindow(window) ? GiveCapture(window) : nullptr;
}
HWND GetCapture() {
    return captureWindow;
}

BOOL ReleaseCapture() {
    GiveCapture(nullptr);
    return TRUE;
}

LPARAM GetMessageExtraInfo() {
    return extraInfo;
}

HCURSOR SetCursor(HCURSOR cursor) {
    return std::exchange(cursorShape, cursor);
}
HCURSOR GetCursor() {
    return cursorShape;
}
HCURSOR LoadCursorW(HINSTANCE, const wchar_t* idOrName) {
    // The handle is the id pointer itself, so equal pointers give equal cursors. Nothing is loaded
    // or copied.
    return reinterpret_cast<HCURSOR>(const_cast<wchar_t*>(idOrName));
}

namespace Standin {

void SetMessageFilter(std::function<bool(HWND, UINT, WPARAM, LPARAM)> filter) {
    messageFilter = std::move(filter);
}

void SetKeyDown(int key, bool down) {
    if (key >= 0 && key < 256) pressedKeys.set(static_cast<size_t>(key), down);
}

void SendMouse(UINT message, POINT screenPoint, int wheel, LPARAM extra) {
    if (message == WM_LBUTTONDBLCLK) message = WM_LBUTTONDOWN;  // what is a double click shows below
    if (captureWindow) screenPoint = KeepOnMonitor(screenPoint);
    cursorPoint = screenPoint;
    extraInfo = extra;
    // Button state changes before delivery, so KeyBits includes the button in its own press and
    // leaves it out of its release.
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONUP) SetKeyDown(VK_LBUTTON, message == WM_LBUTTONDOWN);
    if (message == WM_RBUTTONDOWN || message == WM_RBUTTONUP) SetKeyDown(VK_RBUTTON, message == WM_RBUTTONDOWN);

    // Layered windows are painted first because IsFullAt reads their pixels and takes unpainted
    // parts as full.
    for (const HWND window : GetWindowOrder())
        if (GetWindowLongW(window, GWL_EXSTYLE) & WS_EX_LAYERED) UpdateWindow(window);
    const bool isPress = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN;
    const HWND target = FindMouseTarget(screenPoint, isPress), left = std::exchange(mouseWindow, target);
    if (left != target) CallWindow(left, WM_MOUSELEAVE, 0, 0);
    // Covers a null target as well as one destroyed by a procedure that ran during the search or
    // the leave message.
    if (!IsWindow(target)) {
        SetCursor(LoadCursorW(nullptr, IDC_ARROW));
        if (isPress) SendMessageW(GetActiveWindow(), WM_CANCELMODE, 0, 0);
        return;
    }
    if (isPress) ActivateByPress(target, message);
    // Only left presses reach IsSecondPress, so a right press between two left ones does not
    // disturb the pair.
    if (message == WM_LBUTTONDOWN && IsSecondPress(target, screenPoint)) message = WM_LBUTTONDBLCLK;

    // Looked up anew, since activation runs window procedures that may have closed the target.
    const WindowRef window = Find(target);
    if (!window) return;
    // Set before delivery, so the window's own WM_MOUSEMOVE handler can still choose another
    // cursor.
    if (message == WM_MOUSEMOVE && window->windowClass && window->windowClass->cursor) SetCursor(window->windowClass->cursor);
    POINT point = screenPoint;
    // Wheel messages keep screen coordinates; the others are relative to the target.
    if (message != WM_MOUSEWHEEL) ScreenToClient(target, &point);
    // The 16-bit cast keeps a negative turn out of the higher bits: -120 becomes 0xFF88 and then
    // 0xFF880000.
    const WPARAM wheelBits = static_cast<WPARAM>(static_cast<uint16_t>(wheel)) << 16;
    Deliver(target, message, KeyBits() | wheelBits, MakePointParam(point.x, point.y));
}

void SendKey(UINT message, int key) {
    extraInfo = 0;
    keyTaken = false;
    // Must be read before SetKeyDown changes the state. A first press gives 0, a held key's next
    // one 0x40000000.
    const LPARAM wasDown = GetKeyState(key) < 0 ? KF_REPEAT << 16 : 0;
    SetKeyDown(key, message == WM_KEYDOWN || message == WM_SYSKEYDOWN);
    const HWND target = GetFocus() ? GetFocus() : GetActiveWindow();
    // The key state above is updated even when a disabled target gets no message.
    if (IsWindowEnabled(target)) Deliver(target, message, static_cast<WPARAM>(key), wasDown);
}

void SendText(const wchar_t* text) {
    // Focus is read for each character, since handling one may move it. Without an enabled focus
    // window the character is dropped; the active window does not stand in as it does for keys.
    for (; text && *text && !keyTaken; ++text)
        if (IsWindowEnabled(GetFocus())) Deliver(GetFocus(), WM_CHAR, static_cast<WPARAM>(*text), 0);
}

}  // namespace Standin
