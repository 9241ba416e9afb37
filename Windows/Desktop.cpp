// Making and ending windows, their relations, styles and properties.
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"
#include "Windows/WindowTable.h"

using namespace WindowTable;

namespace {

// The bits that tell a window's present state. SetWindowLongW keeps them as they are, whatever the
// caller passes: a visible window given plain WS_POPUP ends up with WS_POPUP | WS_VISIBLE.
constexpr DWORD kStateBits = WS_VISIBLE | WS_DISABLED | WS_MINIMIZE | WS_MAXIMIZE;

// Registered while the program loads, too.
auto& Classes() {
    // Built at the first call, so a registration from another static initializer finds it ready.
    // Windows point at the entries, which a map leaves in place when others come or go.
    static std::map<std::wstring, WindowClass, std::less<>> classes;
    return classes;
}

// In the order of creation. Never destroyed: what windows hold may need other statics at its end.
auto& table = *new std::map<HWND, WindowRef>;

// Counts up and never gives a number twice, so a stale handle finds no later window. The first is
// 0x10001, clear of small and negative markers such as HWND_BOTTOM.
HWND NextHandle() {
    static intptr_t last = 0x10000;
    return reinterpret_cast<HWND>(++last);
}

// The desktop stays out of `table`: Find knows it, FindOwn does not, and that keeps DestroyWindow,
// SetWindowLongW and SetParent off it. Its size is read once, at the first use.
const WindowRef& DesktopRef() {
    static const WindowRef desktop = [] {
        auto window = std::make_shared<Window>();
        window->handle = NextHandle();
        window->style = WS_VISIBLE;
        window->place = {0, 0, GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
        OpenWindowQueue(window->handle);
        return window;
    }();
    return desktop;
}

LONG_PTR HandleValue(const Window* window) {
    return window ? reinterpret_cast<LONG_PTR>(window->handle) : 0;
}

// Climbs the `above` links, starting with the window itself. PutBelow asks this to refuse rings:
// with B below A, putting A below B meets A on the way up from B.
bool DependsOn(const Window* window, const Window& other) {
    while (window && window != &other) window = window->above;
    return window;
}

Window* ContainerFor(const Window& window) {
    return window.above && window.Has(WS_CHILD) ? window.above : &Desktop();
}

// Hangs the window where it belongs by now. Its place on the screen stays.
void Hang(Window& window) {
    if (!window.container) return;
    MarkChanged(window);
    if (Window* const container = ContainerFor(window); window.container != container) {
        const RECT origin = ScreenRect(*container);
        // Read while the old container still counts, then made relative to the new one: a window
        // at screen x 150 that moves into a container at x 100 gets left 50.
        window.place = ScreenRect(window);
        OffsetRect(&window.place, -origin.left, -origin.top);
        std::erase(window.container->children, &window);
        container->children.insert(container->children.begin(), &window);
        window.container = container;
    }
    ArrangeOrder();
    MarkChanged(window);
}

// Makes the window belong to another one, or to none: null or the desktop. Answers whether that can be.
bool PutBelow(Window& window, HWND handle) {
    const WindowRef above = Find(handle);
    // A null handle is a valid wish for no owner, whereas another handle that finds nothing is an
    // error. Rings are refused before any change, since walks up the `above` links would never
    // end.
    if ((handle && !above) || DependsOn(above.get(), window)) return false;
    window.above = above == DesktopRef() ? nullptr : above.get();
    Hang(window);
    return true;
}

// Cuts the window loose while its object may live on. MarkChanged comes first, while the window
// still has its container and its visible style.
void TakeDown(Window& window) {
    MarkChanged(window);
    window.style &= ~WS_VISIBLE;
    if (window.container) std::erase(window.container->children, &window);
    window.above = window.container = nullptr;
}

// Ends the windows that this one owns or contains. The list is gathered first because
// DestroyWindow erases from `table`, and its references keep the dependents alive while their
// handlers run. Afterwards no `above` among them may point here, since that link does not keep its
// target alive.
void EndDependents(const Window& window) {
    std::vector<WindowRef> dependents;
    for (const auto& [handle, other] : table)
        if (other->above == &window) dependents.push_back(other);
    for (const WindowRef& dependent : dependents) {
        if (dependent->above != &window) continue;  // the end of another one has moved it away
        DestroyWindow(dependent->handle);
        TakeDown(*dependent);  // one that is ending already, further up, outlives us for a moment
    }
}

}  // namespace

namespace WindowTable {

Window& Desktop() {
    return *DesktopRef();
}

WindowRef Find(HWND handle) {
    return handle == DesktopRef()->handle ? DesktopRef() : FindOwn(handle);
}

WindowRef FindOwn(HWND handle) {
    const auto found = table.find(handle);
    return found == table.end() ? nullptr : found->second;
}

WindowRef RefTo(const Window* window) {
    return window ? Find(window->handle) : nullptr;
}

// A place counts from the container, so the offsets of the whole chain add up: left 10 inside a
// child at 20 inside a window at 100 gives 130.
RECT ScreenRect(const Window& window) {
    RECT rect = window.place;
    for (const Window* above = window.container; above; above = above->container)
        OffsetRect(&rect, above->place.left, above->place.top);
    return rect;
}

Window* TopLevel(Window* window) {
    while (window && window->container && window->container != &Desktop()) window = window->container;
    return window;
}

Window* OwnerOf(const Window& window) {
    // An owner is itself a top-level window: a popup made with a button as its parent belongs to
    // the window around that button. A window inside another one has no owner.
    Window* const owner = window.container == &Desktop() ? TopLevel(window.above) : nullptr;
    return owner && owner->container ? owner : nullptr;  // one without a container has no place in the order
}

std::vector<WindowRef> OwnedBy(const Window& owner) {
    std::vector<WindowRef> owned;
    for (const Window* window : Desktop().children)
        for (const Window* above = OwnerOf(*window); above; above = OwnerOf(*above))
            if (above == &owner) owned.push_back(RefTo(window));
    return owned;
}

LRESULT Notify(const WindowRef& window, UINT message, WPARAM wParam, LPARAM lParam) {
    return CallWindow(window->handle, message, wParam, lParam);
}

}  // namespace WindowTable

LRESULT CallWindow(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    // Held until the procedure returns, so the object outlasts a handler that destroys its own
    // window.
    const WindowRef window = Find(handle);
    if (!window) return 0;
    // Recorded before the handler runs, so messages it causes come after this one in the list.
    if (window->watched) window->messages.push_back({message, wParam, lParam});
    const WNDPROC procedure = window->windowClass ? window->windowClass->procedure : nullptr;
    return (procedure ? procedure : DefWindowProcW)(handle, message, wParam, lParam);
}

ATOM RegisterClassExW(const WNDCLASSEXW* windowClass) {
    if (!windowClass || !windowClass->lpszClassName || !*windowClass->lpszClassName) return 0;
    const WindowClass kept{.procedure = windowClass->lpfnWndProc, .cursor = windowClass->hCursor};
    if (!Classes().try_emplace(windowClass->lpszClassName, kept).second) return 0;
    return static_cast<ATOM>(0xC000 + Classes().size());
}

BOOL UnregisterClassW(const wchar_t* name, HINSTANCE) {
    const auto found = Classes().find(std::wstring_view(name ? name : L""));
    const auto isOfClass = [&](const auto& entry) { return entry.second->windowClass == &found->second; };
    // The end test has to stand first, because isOfClass goes through `found`. A null name
    // searches for the empty one, which RegisterClassExW never accepts.
    if (found == Classes().end() || std::ranges::any_of(table, isOfClass)) return FALSE;
    Classes().erase(found);
    return TRUE;
}

HWND CreateWindowExW(DWORD exStyle, const wchar_t* className, const wchar_t* title, DWORD style, int x, int y, int cx, int cy,
                     HWND parent, HMENU, HINSTANCE, void*) {
    const auto windowClass = Classes().find(std::wstring_view(className ? className : L""));
    // No window carries this marker, so Find gives null for it just as for a dead parent, and the
    // two must be told apart.
    const bool onlyMessages = parent == HWND_MESSAGE;
    const WindowRef above = Find(parent);
    if (windowClass == Classes().end() || (parent && !onlyMessages && !above)) return nullptr;

    const auto window = std::make_shared<Window>();
    window->handle = NextHandle();
    window->className = windowClass->first;
    window->title = title ? title : L"";
    window->windowClass = &windowClass->second;
    // A window starts hidden and in its normal size. WS_VISIBLE is honoured at the end through
    // ShowWindow, while the two size bits are dropped.
    window->style = style & ~(WS_VISIBLE | WS_MINIMIZE | WS_MAXIMIZE);
    window->exStyle = exStyle;
    if (x == CW_USEDEFAULT) x = y = 0;
    if (cx == CW_USEDEFAULT) cx = cy = 0;
    window->place = {x, y, x + std::max(cx, 0), y + std::max(cy, 0)};
    if (above != DesktopRef()) window->above = above.get();
    table.emplace(window->handle, window);
    OpenWindowQueue(window->handle);
    // Without a container the window takes no part in the order, and WS_VISIBLE has no effect.
    if (onlyMessages) return window->handle;

    window->container = ContainerFor(*window);
    window->container->children.insert(window->container->children.begin(), window.get());
    ArrangeOrder();
    InvalidateRect(window->handle, nullptr, TRUE);
    if (style & WS_VISIBLE) ShowWindow(window->handle, window->container == &Desktop() ? SW_SHOW : SW_SHOWNOACTIVATE);
    // Showing can run window procedures, and one of them may have destroyed the window.
    return IsWindow(window->handle) ? window->handle : nullptr;
}

BOOL DestroyWindow(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window || window->ending) return FALSE;
    window->ending = true;
    EndDependents(*window);
    Notify(window, WM_DESTROY);

    // Asked before TakeDown, which clears the links that lead to the owner.
    const WindowRef owner = RefTo(OwnerOf(*window));
    TakeDown(*window);
    table.erase(handle);
    CloseWindowQueue(handle);
    EndDependents(*window);  // those that came meanwhile; nobody finds the window any more
    LeaveInput(window, owner);
    return TRUE;
}

LRESULT DefWindowProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CLOSE) DestroyWindow(window);
    // An unhandled wheel climbs from child to parent until some procedure keeps it or a window
    // without WS_CHILD is reached.
    if (message == WM_MOUSEWHEEL && GetWindowLongW(window, GWL_STYLE) & WS_CHILD)
        return CallWindow(GetParent(window), message, wParam, lParam);
    if (message == WM_SYSCOMMAND) {
        // Windows uses the low four bits itself, so 0xF032 must count as SC_MAXIMIZE, 0xF030.
        switch (wParam & 0xFFF0) {
            case SC_MINIMIZE: ShowWindow(window, SW_MINIMIZE); break;
            case SC_MAXIMIZE: ShowWindow(window, SW_MAXIMIZE); break;
            case SC_RESTORE: ShowWindow(window, SW_RESTORE); break;
            case SC_CLOSE: CallWindow(window, WM_CLOSE, 0, 0); break;
        }
    }
    return 0;
}

BOOL SetWindowTextW(HWND handle, const wchar_t* text) {
    const WindowRef window = FindOwn(handle);
    if (!window) return FALSE;
    window->title = text ? text : L"";
    return TRUE;
}

HICON LoadIconW(HINSTANCE, const wchar_t* idOrName) {
    return reinterpret_cast<HICON>(const_cast<wchar_t*>(idOrName ? idOrName : L""));
}

LONG_PTR SetWindowLongW(HWND handle, int index, LONG_PTR value) {
    const WindowRef window = FindOwn(handle);
    if (!window) return 0;
    const LONG_PTR old = GetWindowLongW(handle, index);
    switch (index) {
        case GWL_STYLE:
            window->style = (static_cast<DWORD>(value) & ~kStateBits) | (window->style & kStateBits);
            Hang(*window);
            break;
        case GWL_EXSTYLE:
            window->exStyle = static_cast<DWORD>(value);
            // Alpha belongs to layered windows. One that stops being layered is opaque again, and
            // starts opaque if the style returns.
            if (!window->HasEx(WS_EX_LAYERED)) window->alpha = 255;
            ArrangeOrder();
            MarkChanged(*window);
            break;
        case GWL_HWNDPARENT: return PutBelow(*window, reinterpret_cast<HWND>(value)) ? old : 0;
        case GWL_USERDATA: window->userData = value; break;
    }
    return old;
}

LONG_PTR GetWindowLongW(HWND handle, int index) {
    const WindowRef window = Find(handle);
    if (!window) return 0;
    switch (index) {
        case GWL_STYLE: return window->style;
        case GWL_EXSTYLE: return window->exStyle;
        case GWL_HWNDPARENT: return HandleValue(window->above);
        case GWL_USERDATA: return window->userData;
    }
    return 0;
}

HWND SetParent(HWND handle, HWND parent) {
    const WindowRef window = FindOwn(handle);
    const HWND old = GetParent(handle);
    return window && PutBelow(*window, parent) ? old : nullptr;
}

HWND GetParent(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window) return nullptr;
    const Window* above = window->container == &Desktop() ? OwnerOf(*window) : window->container;
    return above ? above->handle : nullptr;
}

BOOL IsChild(HWND parent, HWND handle) {
    const WindowRef above = Find(parent), window = FindOwn(handle);
    if (!above || !window) return FALSE;
    // Follows containers, so an owned popup is no child of its owner, and a window is not its own
    // child.
    const Window* container = window->container;
    while (container && container != above.get()) container = container->container;
    return container != nullptr;
}

HWND GetDesktopWindow() {
    return Desktop().handle;
}

BOOL SetPropW(HWND handle, const wchar_t* name, void* value) {
    const WindowRef window = FindOwn(handle);
    if (!window || !name) return FALSE;
    window->properties.insert_or_assign(name, value);
    return TRUE;
}

void* GetPropW(HWND handle, const wchar_t* name) {
    const WindowRef window = FindOwn(handle);
    if (!window || !name) return nullptr;
    const auto found = window->properties.find(std::wstring_view(name));
    return found == window->properties.end() ? nullptr : found->second;
}

void* RemovePropW(HWND handle, const wchar_t* name) {
    const WindowRef window = FindOwn(handle);
    if (!window || !name) return nullptr;
    const auto node = window->properties.extract(name);
    return node ? node.mapped() : nullptr;
}

namespace Standin {

WindowState GetWindowState(HWND handle) {
    const WindowRef window = Find(handle);
    if (!window) return {};
    // The desktop is not reported as a parent, so a top-level window shows null here and may show
    // an owner instead.
    const Window* parent = window->container == &Desktop() ? nullptr : window->container;
    const Window* owner = OwnerOf(*window);
    return {.className = window->className,
            .title = window->title,
            .parent = parent ? parent->handle : nullptr,
            .owner = owner ? owner->handle : nullptr,
            .style = window->style,
            .exStyle = window->exStyle,
            .rect = ScreenRect(*window),
            .alpha = window->alpha};
}

void WatchWindow(HWND handle) {
    if (const WindowRef window = Find(handle)) window->watched = true;
}

std::vector<MessageRecord> TakeMessages(HWND handle) {
    const WindowRef window = Find(handle);
    // Empties the list but leaves `watched` set, so recording goes on.
    return window ? std::exchange(window->messages, {}) : std::vector<MessageRecord>();
}

}  // namespace Standin
