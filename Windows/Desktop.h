// The desktop in memory: windows with owner, order, place, styles and pixels; activation, input and monitors.
//
// Every call accepts a null or dead handle: it answers FALSE, 0 or null and changes nothing. Points and rectangles are
// screen pixels. Calls come from the user-interface thread unless a comment says otherwise.
#pragma once

#include "Windows/Types.h"

// HWND_TOP to HWND_NOTOPMOST are places for the `after` argument of SetWindowPos, not windows.
// HWND_TOP equals null, so a caller that passes null asks for the top.
inline const HWND HWND_TOP = nullptr;
inline const HWND HWND_BOTTOM = reinterpret_cast<HWND>(1);
inline const HWND HWND_TOPMOST = reinterpret_cast<HWND>(-1);
inline const HWND HWND_NOTOPMOST = reinterpret_cast<HWND>(-2);
inline const HWND HWND_MESSAGE = reinterpret_cast<HWND>(-3);

constexpr UINT WM_DESTROY = 0x2, WM_MOVE = 0x3, WM_SIZE = 0x5, WM_ACTIVATE = 0x6, WM_SETFOCUS = 0x7, WM_KILLFOCUS = 0x8,
               WM_ENABLE = 0xA, WM_PAINT = 0xF, WM_CLOSE = 0x10, WM_SHOWWINDOW = 0x18, WM_ACTIVATEAPP = 0x1C,
               WM_MOUSEACTIVATE = 0x21, WM_WINDOWPOSCHANGED = 0x47, WM_COPYDATA = 0x4A, WM_DISPLAYCHANGE = 0x7E,
               WM_KEYDOWN = 0x100, WM_KEYUP = 0x101, WM_CHAR = 0x102, WM_SYSKEYDOWN = 0x104, WM_SYSKEYUP = 0x105,
               WM_COMMAND = 0x111, WM_SYSCOMMAND = 0x112, WM_TIMER = 0x113, WM_MOUSEMOVE = 0x200, WM_LBUTTONDOWN = 0x201,
               WM_LBUTTONUP = 0x202, WM_LBUTTONDBLCLK = 0x203, WM_RBUTTONDOWN = 0x204, WM_RBUTTONUP = 0x205,
               WM_MOUSEWHEEL = 0x20A, WM_MOUSELEAVE = 0x2A3;
constexpr UINT SC_MINIMIZE = 0xF020, SC_MAXIMIZE = 0xF030, SC_CLOSE = 0xF060, SC_RESTORE = 0xF120;
constexpr INT_PTR SIZE_RESTORED = 0, SIZE_MINIMIZED = 1, SIZE_MAXIMIZED = 2;  // what WM_SIZE tells
constexpr int SW_HIDE = 0, SW_SHOWNORMAL = 1, SW_MAXIMIZE = 3, SW_SHOWNOACTIVATE = 4, SW_SHOW = 5, SW_MINIMIZE = 6,
              SW_RESTORE = 9;
constexpr UINT SWP_NOSIZE = 0x1, SWP_NOMOVE = 0x2, SWP_NOZORDER = 0x4, SWP_NOACTIVATE = 0x10, SWP_FRAMECHANGED = 0x20,
               SWP_SHOWWINDOW = 0x40, SWP_HIDEWINDOW = 0x80, SWP_NOOWNERZORDER = 0x200, SWP_NOSENDCHANGING = 0x400;
// WS_CAPTION is two bits, 0x00800000 and 0x00400000, so a plain `style & WS_CAPTION` is nonzero
// with just one of them. Compare the result with the whole value.
constexpr DWORD WS_POPUP = 0x80000000, WS_CHILD = 0x40000000, WS_MINIMIZE = 0x20000000, WS_VISIBLE = 0x10000000,
                WS_DISABLED = 0x08000000, WS_CLIPSIBLINGS = 0x04000000, WS_CLIPCHILDREN = 0x02000000, WS_MAXIMIZE = 0x01000000,
                WS_CAPTION = 0x00C00000, WS_SYSMENU = 0x00080000, WS_THICKFRAME = 0x00040000, WS_MINIMIZEBOX = 0x00020000,
                WS_MAXIMIZEBOX = 0x00010000;
constexpr DWORD WS_EX_TOPMOST = 0x8, WS_EX_ACCEPTFILES = 0x10, WS_EX_TRANSPARENT = 0x20, WS_EX_TOOLWINDOW = 0x80,
                WS_EX_LAYERED = 0x80000;
constexpr int GWL_HWNDPARENT = -8, GWL_STYLE = -16, GWL_EXSTYLE = -20, GWL_USERDATA = -21;
constexpr UINT GW_HWNDNEXT = 2, GW_OWNER = 4;
constexpr int SM_CXSCREEN = 0, SM_CYSCREEN = 1, SM_CXFRAME = 32, SM_CYFRAME = 33, SM_CMONITORS = 80, SM_CXPADDEDBORDER = 92;
constexpr UINT SPI_GETWORKAREA = 48;
constexpr DWORD MONITOR_DEFAULTTONEAREST = 2, LWA_ALPHA = 2;
constexpr UINT RDW_INVALIDATE = 1, RDW_INTERNALPAINT = 2, RDW_ERASE = 4, RDW_UPDATENOW = 0x100;
constexpr LRESULT HTCLIENT = 1, MA_NOACTIVATE = 3;
constexpr int VK_LBUTTON = 1, VK_RBUTTON = 2, VK_BACK = 8, VK_TAB = 9, VK_RETURN = 13, VK_SHIFT = 16, VK_CONTROL = 17,
              VK_MENU = 18, VK_ESCAPE = 27, VK_SPACE = 32, VK_END = 35, VK_HOME = 36, VK_LEFT = 37, VK_UP = 38, VK_RIGHT = 39,
              VK_DOWN = 40, VK_DELETE = 46, VK_F4 = 115;

// Works as x or cx of CreateWindowExW, which then takes 0 for it and for the y or cy beside it,
// whatever the caller gave there.
constexpr int CW_USEDEFAULT = INT32_MIN;
// The key and button bits in the wParam of mouse messages.
constexpr WPARAM MK_LBUTTON = 0x1, MK_RBUTTON = 0x2, MK_SHIFT = 0x4, MK_CONTROL = 0x8;

// Mouse messages carry their point in the lParam, WM_MOVE and WM_SIZE the new place and size.
constexpr LPARAM MakePointParam(int x, int y) {
    // The casts to 16 bits keep a negative x in its own half; its sign would otherwise fill the
    // upper one. (-5, 20) gives 0x0014FFFB. Coordinates outside -32768 to 32767 lose their upper
    // bits.
    return static_cast<LPARAM>(static_cast<uint16_t>(x) | static_cast<uint32_t>(static_cast<uint16_t>(y)) << 16);
}
constexpr POINT PointOfParam(LPARAM param) {
    // Going through int16_t brings the sign back: 0x0014FFFB gives (-5, 20), where a plain mask
    // would give x 65531.
    return {static_cast<int16_t>(param), static_cast<int16_t>(param >> 16)};
}

// Resource numbers in the shape of string pointers, as LoadCursorW takes either. They may be
// compared and passed on, but never read as text.
inline const wchar_t* const IDC_ARROW = reinterpret_cast<const wchar_t*>(32512);
inline const wchar_t* const IDC_IBEAM = reinterpret_cast<const wchar_t*>(32513);
inline const wchar_t* const IDC_SIZENWSE = reinterpret_cast<const wchar_t*>(32642);
inline const wchar_t* const IDC_SIZENESW = reinterpret_cast<const wchar_t*>(32643);
inline const wchar_t* const IDC_SIZEWE = reinterpret_cast<const wchar_t*>(32644);
inline const wchar_t* const IDC_SIZENS = reinterpret_cast<const wchar_t*>(32645);
inline const wchar_t* const IDC_HAND = reinterpret_cast<const wchar_t*>(32649);

using WNDPROC = LRESULT (*)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

// RegisterClassExW copies just the procedure and the cursor and files them under the class name,
// so the structure and its name may go afterwards. The name must not be empty. A null lpfnWndProc
// leaves the windows with DefWindowProcW.
struct WNDCLASSEXW {
    UINT cbSize = sizeof(WNDCLASSEXW);
    WNDPROC lpfnWndProc{};
    HINSTANCE hInstance{};
    HCURSOR hCursor{};
    const wchar_t* lpszClassName{};
};

struct WINDOWPLACEMENT {
    UINT length = sizeof(WINDOWPLACEMENT);
    RECT rcNormalPosition;
};

struct MONITORINFO {
    DWORD cbSize = sizeof(MONITORINFO);
    RECT rcMonitor, rcWork;
    DWORD dwFlags{};  // 1 for the first monitor
};

// Travels by pointer in the lParam of WM_COPYDATA. The sender keeps the block, so a receiver
// copies what it needs before it returns. cbData counts bytes, not characters.
struct COPYDATASTRUCT {
    UINT_PTR dwData{};
    DWORD cbData{};
    void* lpData{};
};

// Making and state.
ATOM RegisterClassExW(const WNDCLASSEXW* windowClass);
BOOL UnregisterClassW(const wchar_t* name, HINSTANCE module);  // fails while there is a window of that class
// `parent` is the parent of a WS_CHILD window, else the owner; HWND_MESSAGE makes a window that is never on the screen.
HWND CreateWindowExW(DWORD exStyle, const wchar_t* className, const wchar_t* title, DWORD style, int x, int y, int cx, int cy,
                     HWND parent = nullptr, HMENU menu = nullptr, HINSTANCE instance = nullptr, void* param = nullptr);
// Ends what the window owns or contains, then sends WM_DESTROY, then forgets the handle. It
// answers FALSE for the desktop and for a window that is already ending, so a second call from a
// WM_DESTROY handler does nothing.
BOOL DestroyWindow(HWND window);
// WM_CLOSE destroys the window here, so a procedure that wants to stay open must keep that message
// to itself.
LRESULT DefWindowProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
BOOL IsWindow(HWND window);  // any thread
BOOL IsWindowVisible(HWND window);
BOOL IsWindowEnabled(HWND window);
BOOL EnableWindow(HWND window, BOOL enable);
BOOL ShowWindow(HWND window, int command);
BOOL IsIconic(HWND window);
BOOL IsZoomed(HWND window);
BOOL SetLayeredWindowAttributes(HWND window, COLORREF key, BYTE alpha, DWORD flags);
BOOL SetWindowTextW(HWND window, const wchar_t* text);
// The handle is the given pointer itself, not a copy, so a name passed here has to outlive the
// handle.
HICON LoadIconW(HINSTANCE module, const wchar_t* idOrName);

// Place and order. A WS_CHILD window's place counts from its parent.
BOOL GetWindowRect(HWND window, RECT* rect);
BOOL GetClientRect(HWND window, RECT* rect);
BOOL MoveWindow(HWND window, int x, int y, int cx, int cy, BOOL repaint);
BOOL SetWindowPos(HWND window, HWND after, int x, int y, int cx, int cy, UINT flags);
BOOL ClientToScreen(HWND window, POINT* point);
BOOL ScreenToClient(HWND window, POINT* point);
HWND WindowFromPoint(POINT point);
HWND GetTopWindow(HWND parent);
HWND GetWindow(HWND window, UINT relation);

// Relations, styles, properties.
LONG_PTR SetWindowLongW(HWND window, int index, LONG_PTR value);
// Unlike SetWindowLongW it accepts the desktop too. GWL_HWNDPARENT answers the window given as
// parent, which can be a child, where GetParent would name the owner around it.
LONG_PTR GetWindowLongW(HWND window, int index);
// Null as the answer stands for a failure as well as for no former parent. WS_CHILD is not
// touched: without it the window merely gets an owner.
HWND SetParent(HWND window, HWND parent);
HWND GetParent(HWND window);
BOOL IsChild(HWND parent, HWND window);
HWND GetDesktopWindow();
// Stores the bare pointer. Nothing here frees the value when it is replaced or removed, so it
// stays the caller's to free.
BOOL SetPropW(HWND window, const wchar_t* name, void* value);
void* GetPropW(HWND window, const wchar_t* name);
void* RemovePropW(HWND window, const wchar_t* name);

// Activation and focus.
HWND GetFocus();
HWND SetFocus(HWND window);
HWND GetActiveWindow();
HWND SetActiveWindow(HWND window);
BOOL SetForegroundWindow(HWND window);
BOOL BringWindowToTop(HWND window);
void SwitchToThisWindow(HWND window, BOOL altTab);

// Repaint.
BOOL InvalidateRect(HWND window, const RECT* rect, BOOL erase);
BOOL UpdateWindow(HWND window);
BOOL RedrawWindow(HWND window, const RECT* rect, void* region, UINT flags);

// Input.
BOOL GetCursorPos(POINT* point);
BOOL SetCursorPos(int x, int y);
SHORT GetKeyState(int key);  // negative while the key is down
SHORT GetAsyncKeyState(int key);
HWND SetCapture(HWND window);
HWND GetCapture();
BOOL ReleaseCapture();
LPARAM GetMessageExtraInfo();
HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();
HCURSOR LoadCursorW(HINSTANCE module, const wchar_t* idOrName);

// Monitors.
int GetSystemMetrics(int index);
// With SPI_GETWORKAREA, `data` must point to a RECT, which the void pointer hides from the
// compiler.
BOOL SystemParametersInfoW(UINT action, UINT param, void* data, UINT flags = 0);
HMONITOR MonitorFromWindow(HWND window, DWORD flags);
HMONITOR MonitorFromRect(const RECT* rect, DWORD flags);
BOOL GetMonitorInfoW(HMONITOR monitor, MONITORINFO* info);
float GetMonitorDpiScale(HMONITOR monitor);

// Rectangles.
BOOL PtInRect(const RECT* rect, POINT point);
BOOL IsRectEmpty(const RECT* rect);
BOOL OffsetRect(RECT* rect, int dx, int dy);
BOOL IntersectRect(RECT* result, const RECT* a, const RECT* b);
BOOL UnionRect(RECT* result, const RECT* a, const RECT* b);
