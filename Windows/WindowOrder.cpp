// Place, size, order and show state of windows, and which one is active.
#include "Windows/Messages.h"
#include "Windows/WindowTable.h"

using namespace WindowTable;

namespace {

constexpr DWORD kShowBits = WS_VISIBLE | WS_MINIMIZE | WS_MAXIMIZE;
constexpr LPARAM kWithOwner = 1;  // why a window is shown or hidden; 0: by a call

HWND activeWindow, focusWindow;
HWND activeBeforeLeaving;  // while the user works in another program

void GiveFocus(const WindowRef& window) {
    const HWND next = window ? window->handle : nullptr, last = std::exchange(focusWindow, next);
    if (next == last) return;
    if (const WindowRef old = Find(last)) Notify(old, WM_KILLFOCUS, reinterpret_cast<WPARAM>(next));
    if (window && focusWindow == next) Notify(window, WM_SETFOCUS, reinterpret_cast<WPARAM>(last));
}

bool CanBeActive(const Window* window) {
    return window && window->IsOnScreen() && !window->Has(WS_DISABLED);
}

bool IsTopmost(const Window* window) {
    while (window && !window->HasEx(WS_EX_TOPMOST)) window = OwnerOf(*window);
    return window;
}

bool StandsBehindOwner(const Window& window) {
    return window.behindOwner && OwnerOf(window);
}

// Where activation goes from a window that leaves.
WindowRef FindNextActive(const WindowRef& owner) {
    if (CanBeActive(owner.get())) return owner;
    for (const Window* window : Desktop().children) {
        const Window* above = OwnerOf(*window);
        const bool leavesToo = above && above->Has(WS_MINIMIZE);
        if (CanBeActive(window) && !window->HasEx(WS_EX_TOOLWINDOW) && !leavesToo) return RefTo(window);
    }
    return nullptr;
}

void MarkWithOwned(const Window& window) {
    MarkChanged(window);
    for (const WindowRef& owned : OwnedBy(window)) MarkChanged(*owned);
}

// `after` is a window of the same parent or one of the HWND_ values. Answers whether the order changed.
bool PutAfter(Window& window, HWND after) {
    auto& order = window.container->children;
    const std::vector<Window*> old = order;
    const DWORD oldExStyle = window.exStyle;
    if (after == HWND_TOPMOST || after == HWND_NOTOPMOST) {
        const DWORD topmost = after == HWND_TOPMOST ? WS_EX_TOPMOST : 0;
        window.exStyle = (window.exStyle & ~WS_EX_TOPMOST) | topmost;
        for (const WindowRef& owned : OwnedBy(window)) owned->exStyle = (owned->exStyle & ~WS_EX_TOPMOST) | topmost;
    }

    const WindowRef above = FindOwn(after);
    window.behindOwner = above && above.get() == OwnerOf(window);
    std::erase(order, &window);
    auto place = after == HWND_BOTTOM ? order.end() : order.begin();
    if (above) place = std::next(std::find(order.begin(), order.end(), above.get()));
    order.insert(place, &window);
    ArrangeOrder();
    if (order == old && window.exStyle == oldExStyle) return false;
    MarkWithOwned(window);
    return true;
}

RECT MaximizedPlace(const Window& window) {
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromWindow(window.handle, MONITOR_DEFAULTTONEAREST), &monitor);
    const int dx = GetSystemMetrics(SM_CXFRAME) + GetSystemMetrics(SM_CXPADDEDBORDER);
    const int dy = GetSystemMetrics(SM_CYFRAME) + GetSystemMetrics(SM_CXPADDEDBORDER);
    const RECT& work = monitor.rcWork;
    return {work.left - dx, work.top - dy, work.right + dx, work.bottom + dy};
}

struct Change {
    RECT place;
    DWORD show;  // WS_VISIBLE, WS_MINIMIZE, WS_MAXIMIZE
    bool reordered = false;
    LPARAM reason = 0;
};

// Writes the change and tells the window what is new.
void Apply(const WindowRef& window, const Change& change) {
    const RECT old = window->place;
    const DWORD shown = window->style & kShowBits;
    const bool moves = old.left != change.place.left || old.top != change.place.top;
    const bool sizes = Width(old) != Width(change.place) || Height(old) != Height(change.place);
    if (!moves && !sizes && shown == change.show && !change.reordered) return;

    MarkChanged(*window);
    window->place = change.place;
    window->style = (window->style & ~kShowBits) | change.show;
    MarkChanged(*window);
    if (sizes) InvalidateRect(window->handle, nullptr, TRUE);

    if ((shown ^ change.show) & WS_VISIBLE) Notify(window, WM_SHOWWINDOW, window->Has(WS_VISIBLE), change.reason);
    Notify(window, WM_WINDOWPOSCHANGED);
    if (moves) Notify(window, WM_MOVE, 0, MakePointParam(window->place.left, window->place.top));
    if (sizes || ((shown ^ change.show) & (WS_MINIMIZE | WS_MAXIMIZE))) {
        const WPARAM kind = window->Has(WS_MINIMIZE) ? SIZE_MINIMIZED : window->Has(WS_MAXIMIZE) ? SIZE_MAXIMIZED : SIZE_RESTORED;
        Notify(window, WM_SIZE, kind, MakePointParam(Width(window->place), Height(window->place)));
    }
    if (!window->IsOnScreen()) LeaveInput(window, RefTo(OwnerOf(*window)));
}

Change Unchanged(const Window& window) {
    return {.place = window.place, .show = window.style & kShowBits};
}

void SetVisibleWithOwner(const WindowRef& window, bool visible) {
    Change change = Unchanged(*window);
    change.show = visible ? change.show | WS_VISIBLE : change.show & ~WS_VISIBLE;
    change.reason = kWithOwner;
    window->hiddenWithOwner = !visible;
    Apply(window, change);
}

// Owned windows leave the screen with their minimised owner and come back with it, unless a call hid them meanwhile.
void HideWithOwner(const Window& owner) {
    for (const WindowRef& window : OwnedBy(owner))
        if (window->Has(WS_VISIBLE)) SetVisibleWithOwner(window, false);
}

void ShowWithOwner(const Window& owner) {
    for (const WindowRef& window : OwnedBy(owner))
        if (window->hiddenWithOwner) SetVisibleWithOwner(window, true);
}

}  // namespace

namespace WindowTable {

// Topmost windows stand above all others, owned ones above their owner, or right behind it when they were put there.
void ArrangeOrder() {
    auto& order = Desktop().children;
    std::stable_partition(order.begin(), order.end(), IsTopmost);
    for (size_t i = 0; i < order.size(); ++i) {
        if (StandsBehindOwner(*order[i])) continue;
        const auto owner = std::find(order.begin(), order.begin() + i, OwnerOf(*order[i]));
        if (owner == order.begin() + i) continue;
        std::rotate(owner, order.begin() + i, order.begin() + i + 1);
        i = static_cast<size_t>(owner - order.begin());  // what it owns may now stand below it
    }
    for (Window* window : std::vector(order)) {
        if (!StandsBehindOwner(*window)) continue;
        std::erase(order, window);
        order.insert(std::next(std::find(order.begin(), order.end(), OwnerOf(*window))), window);
    }
}

void FillWorkArea(const WindowRef& maximized) {
    Apply(maximized, {.place = MaximizedPlace(*maximized), .show = maximized->style & kShowBits});
}

void Activate(const WindowRef& window, bool byClick) {
    const HWND next = window ? window->handle : nullptr, last = std::exchange(activeWindow, next);
    if (next == last) return;
    if (!next != !last) {
        for (const HWND other : Standin::GetWindowOrder()) SendMessageW(other, WM_ACTIVATEAPP, next != nullptr, 0);
    }
    if (const WindowRef old = Find(last)) Notify(old, WM_ACTIVATE, 0, reinterpret_cast<LPARAM>(next));
    if (activeWindow != next) return;
    if (!window) return GiveFocus(nullptr);
    Notify(window, WM_ACTIVATE, byClick ? 2 : 1, reinterpret_cast<LPARAM>(last));
    if (activeWindow == next && !IsChild(next, focusWindow)) GiveFocus(window);
}

void BringToFront(const WindowRef& window, bool byClick) {
    const WindowRef top = RefTo(TopLevel(window.get()));
    if (!top || !top->container || !CanBeActive(top.get())) return;
    if (PutAfter(*top, HWND_TOP)) Notify(top, WM_WINDOWPOSCHANGED);
    if (CanBeActive(top.get())) Activate(top, byClick);
}

void LeaveFocus(const Window& window) {
    if (focusWindow && (focusWindow == window.handle || IsChild(window.handle, focusWindow))) {
        const WindowRef active = Find(activeWindow);
        GiveFocus(CanBeActive(active.get()) ? active : nullptr);
    }
}

void LeaveInput(const WindowRef& window, const WindowRef& owner) {
    LeaveMouse(*window);
    if (activeWindow == window->handle) {
        const WindowRef next = FindNextActive(owner);
        if (next)
            BringToFront(next);
        else
            Activate(nullptr);
    }
    LeaveFocus(*window);
}

}  // namespace WindowTable

BOOL IsWindowVisible(HWND handle) {
    const WindowRef window = Find(handle);
    const Window* above = window.get();
    while (above && above->Has(WS_VISIBLE)) above = above->container;
    return window && !above;
}

BOOL IsWindowEnabled(HWND handle) {
    const WindowRef window = Find(handle);
    return window && !window->Has(WS_DISABLED);
}

BOOL EnableWindow(HWND handle, BOOL enable) {
    const WindowRef window = FindOwn(handle);
    if (!window) return FALSE;
    const bool wasDisabled = window->Has(WS_DISABLED);
    if (wasDisabled != !enable) {
        window->style ^= WS_DISABLED;
        // It stays active, so that the modal window that disabled it takes over from it.
        if (!enable) LeaveMouse(*window), LeaveFocus(*window);
        Notify(window, WM_ENABLE, !window->Has(WS_DISABLED));  // it may be another state by now
    }
    return wasDisabled;
}

BOOL IsIconic(HWND handle) {
    const WindowRef window = FindOwn(handle);
    return window && window->Has(WS_MINIMIZE);
}

BOOL IsZoomed(HWND handle) {
    const WindowRef window = FindOwn(handle);
    return window && window->Has(WS_MAXIMIZE);
}

BOOL ShowWindow(HWND handle, int command) {
    const WindowRef window = FindOwn(handle);
    if (!window || !window->container) return FALSE;
    const bool wasVisible = window->Has(WS_VISIBLE), wasMinimized = window->Has(WS_MINIMIZE);
    const bool restores = command == SW_RESTORE || (command == SW_SHOWNOACTIVATE && wasMinimized);
    Change change = Unchanged(*window);
    if (restores || command == SW_SHOWNORMAL || command == SW_MINIMIZE || command == SW_MAXIMIZE) {
        if (window->Has(WS_MAXIMIZE)) change.place = window->normalPlace;
        change.show = WS_VISIBLE;
        if (command == SW_MINIMIZE) {
            if (!wasMinimized) window->restoresToMaximized = window->Has(WS_MAXIMIZE);
            change.show |= WS_MINIMIZE;
        } else if (command == SW_MAXIMIZE || (restores && wasMinimized && window->restoresToMaximized)) {
            window->normalPlace = change.place;
            change.place = MaximizedPlace(*window);
            change.show |= WS_MAXIMIZE;
        }
    } else {
        change.show = command == SW_HIDE ? change.show & ~WS_VISIBLE : change.show | WS_VISIBLE;
    }

    const bool minimizes = change.show & WS_MINIMIZE;
    window->hiddenWithOwner = false;
    Apply(window, change);
    if (minimizes) HideWithOwner(*window);
    if (wasMinimized && !minimizes) ShowWithOwner(*window);
    if (command != SW_SHOWNOACTIVATE && window->container == &Desktop()) BringToFront(window);
    return wasVisible;
}

BOOL GetWindowRect(HWND handle, RECT* rect) {
    if (!rect) return FALSE;
    const WindowRef window = Find(handle);
    *rect = window ? ScreenRect(*window) : RECT();
    return window != nullptr;
}

BOOL GetClientRect(HWND handle, RECT* rect) {
    if (!GetWindowRect(handle, rect)) return FALSE;
    return OffsetRect(rect, -rect->left, -rect->top);
}

BOOL MoveWindow(HWND handle, int x, int y, int cx, int cy, BOOL) {
    return SetWindowPos(handle, nullptr, x, y, cx, cy, SWP_NOZORDER | SWP_NOACTIVATE);
}

BOOL SetWindowPos(HWND handle, HWND after, int x, int y, int cx, int cy, UINT flags) {
    const WindowRef window = FindOwn(handle);
    if (!window || !window->container) return FALSE;
    const bool inBand = after == HWND_TOP || after == HWND_BOTTOM || after == HWND_TOPMOST || after == HWND_NOTOPMOST;
    const WindowRef above = FindOwn(after);
    if (!(flags & SWP_NOZORDER) && !inBand && !above) return FALSE;

    Change change = Unchanged(*window);
    if (!(flags & SWP_NOMOVE)) OffsetRect(&change.place, x - change.place.left, y - change.place.top);
    if (!(flags & SWP_NOSIZE)) {
        change.place.right = change.place.left + std::max(cx, 0);
        change.place.bottom = change.place.top + std::max(cy, 0);
    }
    if (!(flags & (SWP_NOMOVE | SWP_NOSIZE)) || change.place != window->place) window->pushed.reset();
    if (flags & SWP_SHOWWINDOW) change.show |= WS_VISIBLE;
    if (flags & SWP_HIDEWINDOW) change.show &= ~WS_VISIBLE;
    if (flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW)) window->hiddenWithOwner = false;

    const bool isSibling = above && above != window && above->container == window->container;
    const bool staysNormal = after == HWND_NOTOPMOST && !window->HasEx(WS_EX_TOPMOST);
    if (!(flags & SWP_NOZORDER) && (inBand || isSibling) && !staysNormal) change.reordered = PutAfter(*window, after);
    Apply(window, change);
    if (!(flags & SWP_NOACTIVATE) && window->container == &Desktop() && CanBeActive(window.get())) Activate(window);
    return TRUE;
}

BOOL ClientToScreen(HWND handle, POINT* point) {
    const WindowRef window = Find(handle);
    if (!window || !point) return FALSE;
    const RECT rect = ScreenRect(*window);
    *point = {point->x + rect.left, point->y + rect.top};
    return TRUE;
}

BOOL ScreenToClient(HWND handle, POINT* point) {
    const WindowRef window = Find(handle);
    if (!window || !point) return FALSE;
    const RECT rect = ScreenRect(*window);
    *point = {point->x - rect.left, point->y - rect.top};
    return TRUE;
}

HWND GetTopWindow(HWND parent) {
    const WindowRef above = parent ? Find(parent) : RefTo(&Desktop());
    return above && !above->children.empty() ? above->children.front()->handle : nullptr;
}

HWND GetWindow(HWND handle, UINT relation) {
    const WindowRef window = FindOwn(handle);
    if (!window || !window->container) return nullptr;
    const Window* found = nullptr;
    if (relation == GW_OWNER) found = OwnerOf(*window);
    if (relation == GW_HWNDNEXT) {
        const auto& order = window->container->children;
        const auto next = std::next(std::find(order.begin(), order.end(), window.get()));
        if (next != order.end()) found = *next;
    }
    return found ? found->handle : nullptr;
}

HWND GetFocus() {
    return focusWindow;
}

HWND SetFocus(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window || !IsWindowVisible(handle) || window->Has(WS_DISABLED)) return nullptr;
    const HWND last = focusWindow;
    const WindowRef top = RefTo(TopLevel(window.get()));
    if (activeWindow != top->handle) BringToFront(top);
    if (activeWindow == top->handle) GiveFocus(window);
    return last;
}

HWND GetActiveWindow() {
    return activeWindow;
}

HWND SetActiveWindow(HWND handle) {
    const HWND last = activeWindow;
    const WindowRef window = FindOwn(handle);
    if (!window) return nullptr;
    BringToFront(window);
    return last;
}

BOOL SetForegroundWindow(HWND handle) {
    SetActiveWindow(handle);
    return handle && activeWindow == handle;
}

BOOL BringWindowToTop(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window || !window->container) return FALSE;
    BringToFront(window);
    return TRUE;
}

void SwitchToThisWindow(HWND handle, BOOL) {
    if (IsIconic(handle))
        ShowWindow(handle, SW_RESTORE);
    else
        SetForegroundWindow(handle);
}

namespace Standin {

std::vector<HWND> GetWindowOrder() {
    std::vector<HWND> order;
    for (const Window* window : Desktop().children) order.push_back(window->handle);
    return order;
}

void SetApplicationActive(bool active) {
    if (active == (activeWindow != nullptr)) return;
    if (active) {
        const WindowRef last = Find(activeBeforeLeaving);
        if (const WindowRef next = FindNextActive(last)) Activate(next);
    } else {
        activeBeforeLeaving = activeWindow;
        ReleaseCapture();
        for (const int button : {VK_LBUTTON, VK_RBUTTON}) SetKeyDown(button, false);  // its release may come to the other program
        Activate(nullptr);
    }
}

}  // namespace Standin
