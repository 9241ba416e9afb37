#include "Client/YW/Window.h"

#include "Client/YW/Framework.h"
#include "Windows/Capture.h"
#include "Windows/HitTest.h"
#include "Windows/KeyRepeat.h"
#include "Windows/Ole.h"
#include "Windows/Standin.h"

#include <algorithm>
#include <map>

using namespace Util::YW;

namespace {

constexpr const wchar_t* kClassName = L"YWWindow";

// A window lives until it is closed or destroyed, also when nobody holds it.
auto& Windows() {
    static auto& windows = *new std::map<HWND, CComPtr<WindowElement>>;
    return windows;
}

LRESULT Procedure(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    const CComPtr<WindowElement> window = WindowElement::FromHandle(handle);
    return window ? window->HandleNative(message, wParam, lParam) : DefWindowProcW(handle, message, wParam, lParam);
}

SIZE SizeOf(const RECT& rect) {
    return {Width(rect), Height(rect)};
}

}  // namespace

WindowElement::WindowElement(DWORD style, DWORD exStyle) {
    static const ATOM windowClass = [] {
        const WNDCLASSEXW description{.lpfnWndProc = Procedure, .lpszClassName = kClassName};
        return RegisterClassExW(&description);
    }();
    m_hidden = true;
    if (windowClass) m_handle = CreateWindowExW(exStyle, kClassName, L"", style, 0, 0, 0, 0);
    Windows()[m_handle] = this;
}

WindowElement* WindowElement::FromHandle(HWND handle) {
    const auto found = Windows().find(handle);
    return found == Windows().end() ? nullptr : found->second.Get();
}

HRESULT WindowElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWWnd::Iid ? FindInterface<IYWWnd>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

// A window below an element is owned by that element's window; it is the root of a tree of its own.
HRESULT WindowElement::Create(IYWElement* parent, IQKData*) {
    HWND owner = nullptr;
    if (parent) parent->GetHwnd(&owner);
    if (owner) SetWindowLongW(m_handle, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(owner));
    return m_destroyed ? E_FAIL : S_OK;
}

// The end.

HRESULT WindowElement::Destroy() {
    m_ending = true;  // without an event
    DestroyWindow(m_handle);
    return S_OK;
}

HRESULT WindowElement::Close(LONG* closed) {
    if (closed) *closed = 0;
    if (m_destroyed) return E_FAIL;
    if (m_closing) return S_OK;
    const CComPtr<WindowElement> self = this;
    m_closing = true;
    CComPtr<IQKData> answer;
    Util::Data::CreateQKData(&answer);
    answer->SetInt(L"bCancelClose", 0);
    FireEvent(YWE_CLOSEQUERY, answer);
    int cancelled = 0;
    answer->GetInt(L"bCancelClose", &cancelled);
    m_closing = false;
    if (!cancelled) DestroyWindow(m_handle);
    if (closed) *closed = m_destroyed;
    return S_OK;
}

void WindowElement::End() {
    if (!std::exchange(m_ending, true)) RaiseEvent(YWE_DESTROYED);
    HideTooltip();
    m_captured.Release();
    m_drag.reset();
    Element::Destroy();
    m_inside.clear();
    m_focused.Release();
    Windows().erase(m_handle);
}

// Shown and hidden.

HRESULT WindowElement::Show(int command) {
    if (m_destroyed) return E_FAIL;
    if (command != SW_HIDE) {
        m_wasShown = true;
        FinishLayout();
    }
    ShowWindow(m_handle, command);
    return S_OK;
}

HRESULT WindowElement::SetHidden(BOOL hidden) {
    if (hidden) return Show(SW_HIDE);
    return m_wasShown && m_hidden ? Show(SW_SHOWNOACTIVATE) : S_OK;
}

HRESULT WindowElement::IsVisible(BOOL* visible) {
    return Give(IsWindowVisible(m_handle), visible);
}

void WindowElement::TellShown(bool shown) {
    if (m_hidden == !shown) return;
    m_hidden = !shown;
    if (shown) {
        m_wasShown = true;
    } else {
        HideTooltip();
        EnterElements({});
    }
    TellAll(YWM_HIDDENCHANGED, {!shown});
    TellAll(YWM_WINDOWSHOWN, {shown});
    Send(YWM_SHOWNORHIDDEN, {shown, 0});
}

// Place and size. What code sets is applied by the next layout pass; the native window says how large it really is.

PixelGrid WindowElement::Grid() const {
    RECT client;
    ::GetClientRect(m_handle, &client);
    return {DPI::GetDPIScale(), m_units, SizeOf(client)};
}

RECT WindowElement::ToScreen(const RECT& rect) const {
    RECT pixels = Grid().ToPixels(rect);
    POINT origin;
    ClientToScreen(m_handle, &origin);
    OffsetRect(&pixels, origin.x, origin.y);
    return pixels;
}

HRESULT WindowElement::GetClientRect(RECT* rect) {
    SIZE size;
    GetSize(&size);
    return Give({0, 0, size.cx, size.cy}, rect);
}

HRESULT WindowElement::GetWindowRect(RECT* rect) {
    const CDPIScaleIgnoreResetHelper inUnits;
    SIZE size;
    GetSize(&size);
    RECT pixels;
    ::GetWindowRect(m_handle, &pixels);
    DPI::UnscaleRECT(pixels);
    const POINT corner = m_wantedCorner.value_or(POINT{pixels.left, pixels.top});
    return Give({corner.x, corner.y, corner.x + size.cx, corner.y + size.cy}, rect);
}

HRESULT WindowElement::SetWindowRect(LONG left, LONG top, LONG right, LONG bottom) {
    if (m_destroyed) return E_FAIL;
    m_wantedCorner = {left, top};
    const CDPIScaleIgnoreResetHelper inUnits;
    const SIZE size = Limit({right - left, bottom - top}, m_minSize, m_maxSize);  // which it keeps when the limits change
    Element::SetSize(size.cx, size.cy);
    return LayoutNow();
}

HRESULT WindowElement::SetPosition(LONG x, LONG y) {
    if (m_destroyed) return E_FAIL;
    m_wantedCorner = {x, y};
    return LayoutNow();
}

HRESULT WindowElement::SetSize(LONG cx, LONG cy) {
    const HRESULT result = Element::SetSize(cx, cy);
    FinishLayout();
    return result;
}

HRESULT WindowElement::GetMinSize(SIZE* size) {
    return Give(m_minSize, size);
}

HRESULT WindowElement::SetMinSize(LONG cx, LONG cy) {
    return Change(m_minSize, {cx, cy}, Effect::Layout);
}

HRESULT WindowElement::GetMaxSize(SIZE* size) {
    return Give(m_maxSize, size);
}

HRESULT WindowElement::SetMaxSize(LONG cx, LONG cy) {
    return Change(m_maxSize, {cx, cy}, Effect::Layout);
}

SIZE WindowElement::Limit(SIZE size, SIZE least, SIZE most) {
    const auto limit = [](LONG length, LONG from, LONG to) { return std::max(to > 0 ? std::min(length, to) : length, from); };
    return {limit(size.cx, least.cx, most.cx), limit(size.cy, least.cy, most.cy)};
}

RECT WindowElement::GetRootRect() {
    if (!IsIconic(m_handle)) {
        const SIZE wanted = Limit(Measure(kOwnLength, kOwnLength), m_minSize, m_maxSize);
        const POINT corner = m_wantedCorner.value_or(POINT{});
        const UINT keep = (wanted == m_units ? SWP_NOSIZE : 0) | (m_wantedCorner ? 0 : SWP_NOMOVE);
        // A length that has not changed keeps its pixels, which may be more than its units.
        RECT pixels;
        ::GetWindowRect(m_handle, &pixels);
        const SIZE size{wanted.cx == m_units.cx ? Width(pixels) : DPI::ScaleX(wanted.cx),
                        wanted.cy == m_units.cy ? Height(pixels) : DPI::ScaleY(wanted.cy)};
        m_wantedCorner.reset();
        m_units = wanted;
        m_placing = true;
        if (keep != (SWP_NOSIZE | SWP_NOMOVE))
            SetWindowPos(m_handle, nullptr, DPI::ScaleX(corner.x), DPI::ScaleY(corner.y), size.cx, size.cy,
                         keep | SWP_NOZORDER | SWP_NOACTIVATE);
        m_placing = false;
    }
    return {0, 0, m_units.cx, m_units.cy};
}

void WindowElement::ScheduleLayout() {
    if (std::exchange(m_layoutScheduled, true)) return;
    Standin::PostTask([window = CComPtr<WindowElement>(this)] {
        window->m_layoutScheduled = false;
        if (!window->m_destroyed) window->FinishLayout();
    });
}

// The native window was moved or sized, by whomever.
void WindowElement::TellPlace() {
    if (const auto kind = std::exchange(m_sizedAs, {})) Send(YWM_SIZED, {static_cast<INT_PTR>(*kind), Size().cx, Size().cy});
    if (std::exchange(m_moved, false)) {
        RECT rect;
        ::GetWindowRect(m_handle, &rect);
        Send(YWM_MOVED, {rect.left, rect.top});
        Send(YWM_WINDOWMOVED, {1});
        TellAll(YWM_LOCATIONCHANGED, {});
    }
}

// Looks.

HRESULT WindowElement::SetStyleName(const wchar_t* style) {
    if (style) m_thickFrame = std::wstring_view(style) == L"ZelvanThickFrameWindow";
    return Element::SetStyleName(style);
}

HRESULT WindowElement::SetTitle(const wchar_t* title) {
    CComPtr<IYWElement> caption;  // where the window itself shows it
    FindChild(L"caption", &caption);
    if (const auto text = QueryFor<IYWStatic>(caption)) text->SetText(title);
    return SetWindowTextW(m_handle, title) ? S_OK : E_FAIL;
}

HRESULT WindowElement::SetIcon(int, HICON) {
    return m_destroyed ? E_FAIL : S_OK;
}

HRESULT WindowElement::SetTransparent(BOOL on) {
    ModifyStyleEx(on ? 0 : WS_EX_LAYERED, on ? WS_EX_LAYERED : 0, 0);
    return Change(m_transparent, on != FALSE, Effect::Repaint);
}

HRESULT WindowElement::SetOpacity(int alpha) {
    ModifyStyleEx(0, WS_EX_LAYERED, 0);
    SetLayeredWindowAttributes(m_handle, 0, static_cast<BYTE>(std::clamp(alpha, 0, 255)), LWA_ALPHA);
    return Change(m_windowOpacity, std::clamp(alpha, 0, 255), Effect::None);
}

HRESULT WindowElement::GetOpacity(int* alpha) {
    return Give(m_windowOpacity, alpha);
}

BOOL WindowElement::ModifyStyle(DWORD remove, DWORD add, UINT) {
    return ModifyBits(GWL_STYLE, remove, add);
}

BOOL WindowElement::ModifyStyleEx(DWORD remove, DWORD add, UINT) {
    return ModifyBits(GWL_EXSTYLE, remove, add);
}

BOOL WindowElement::ModifyBits(int index, DWORD remove, DWORD add) {
    const auto before = static_cast<DWORD>(GetWindowLongW(m_handle, index));
    const DWORD after = (before & ~remove) | add;
    if (m_destroyed || after == before) return FALSE;
    SetWindowLongW(m_handle, index, static_cast<LONG_PTR>(after));
    return TRUE;
}

// The native window's messages.

LRESULT WindowElement::HandleNative(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_DESTROY: End(); return 0;
        case WM_CLOSE: Close(nullptr); return 0;
        case WM_PAINT: PaintInvalid(); return 0;
        case WM_SHOWWINDOW: TellShown(wParam != 0); return 0;
        case WM_SIZE: {
            const SIZE before = m_units;
            m_sizedAs = static_cast<int>(wParam);
            if (!m_placing && !IsIconic(m_handle)) {
                RECT units;
                ::GetClientRect(m_handle, &units);
                m_units = SizeOf(DPI::UnscaleRECT(units));
                m_placement.size = Limit(m_units, m_minSize, m_maxSize);
                RequestLayout();
            }
            InvalidateRect(m_handle, nullptr, FALSE);
            FinishLayout();
            if (m_units == before) TellAll(YWM_RELAID, {});  // what ends at the window's edge has other pixels
            return 0;
        }
        case WM_MOVE:
        case WM_DISPLAYCHANGE:  // it stands elsewhere on the screen, too
            m_moved = true;
            FinishLayout();
            return 0;
        case WM_ACTIVATE: Send(YWM_ACTIVATED, {static_cast<INT_PTR>(wParam & 0xFFFF), lParam}); return 0;
        case WM_ACTIVATEAPP: Send(YWM_APPACTIVATED, {static_cast<INT_PTR>(wParam)}); return 0;
        case WM_TIMER: ShowTooltip(); return 0;
        case WM_NCHITTEST: return EdgesAt({static_cast<SHORT>(lParam), static_cast<SHORT>(lParam >> 16)}) ? HTBORDER : HTCLIENT;
        case WM_DROPOBJECT: {
            POINT point;
            GetCursorPos(&point);
            const CComPtr<Element> target = MouseTarget(point);
            DPI::UnscalePOINT(point);
            target->Send(YWM_DROP, {point.x, point.y, lParam});
            return 0;
        }
        case WM_SYSCOMMAND:
            if (Send(YWM_SYSCOMMAND, {static_cast<INT_PTR>(wParam)}).handled) return 0;
            break;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            if (const CComPtr<Element> focused = m_focused) focused->HandleKeyboard(message, wParam);
            return 0;
        case WM_CHAR:
            if (const CComPtr<Element> focused = KeyTarget(); focused != this) focused->HandleKeyboard(message, wParam);
            return 0;
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN: HandleKey(message, static_cast<int>(wParam), IsKeyRepeat(lParam)); return 0;
        case WM_CAPTURECHANGED: OnCaptureLost(); return 0;
        case WM_MOUSEMOVE:
        case WM_LBUTTONDOWN:
        case WM_LBUTTONUP:
        case WM_LBUTTONDBLCLK:
        case WM_RBUTTONDOWN:
        case WM_RBUTTONUP:
        case WM_MOUSEWHEEL:
        case WM_MOUSELEAVE: HandleMouse(message, wParam); return 0;
    }
    return DefWindowProcW(m_handle, message, wParam, lParam);
}

// Popups.

HRESULT PopupElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWPopupWnd::Iid ? FindInterface<IYWPopupWnd>(this, iid, out) : WindowElement::FindOwnInterface(iid, out);
}

LRESULT PopupElement::HandleNative(UINT message, WPARAM wParam, LPARAM lParam) {
    const CComPtr<PopupElement> self = this;
    if (message == WM_MOUSEACTIVATE)
        return LeavesActivation() ? MA_NOACTIVATE : DefWindowProcW(Handle(), message, wParam, lParam);
    const LRESULT result = WindowElement::HandleNative(message, wParam, lParam);
    if (message == WM_DESTROY || (message == WM_SHOWWINDOW && !wParam)) EndModal();
    return result;
}

// A press on a popup leaves the keys with its owner, or with a text in another popup of that, unless it is for typing.
bool PopupElement::LeavesActivation() {
    const HWND owner = ::GetWindow(Handle(), GW_OWNER), active = GetActiveWindow();
    if (!owner || active == Handle() || !IsWindowVisible(owner) || !IsWindowEnabled(owner)) return false;
    POINT cursor;
    GetCursorPos(&cursor);
    if (QueryFor<IYWEdit>(MouseTarget(cursor))) return false;
    CComPtr<IYWElement> focused;
    if (const auto window = Util::YW::WindowFromHandle(active)) window->GetFocusedElement(&focused);
    if (!QueryFor<IYWEdit>(focused) || ::GetWindow(active, GW_OWNER) != owner) SetActiveWindow(owner);
    return true;
}

namespace {

// Windows in a modal loop, the innermost last.
std::vector<const PopupElement*>& ModalWindows() {
    static std::vector<const PopupElement*> windows;
    return windows;
}

}  // namespace

HRESULT PopupElement::DoModal(int) {
    if (IsEnding() || m_modal) return E_FAIL;
    const CComPtr<PopupElement> self = this;
    if (const HWND owner = ::GetWindow(Handle(), GW_OWNER); IsWindowEnabled(owner)) {
        m_disabledOwner = owner;
        EnableWindow(owner, FALSE);  // which ends a press there, and with it perhaps this window
    }
    ShowUntilHidden();
    EndModal();
    return S_OK;
}

void PopupElement::ShowUntilHidden() {
    m_modal = !IsEnding();
    Show(SW_SHOW);
    int result = 0;
    if (m_modal) {
        ModalWindows().push_back(this);
        result = Standin::RunModalLoop();
        ModalWindows().pop_back();
    }
    // The program itself ends, or an outer window ended meanwhile: the next loop has to end, too.
    const bool programEnds = std::exchange(m_modal, false);
    if (programEnds || (!ModalWindows().empty() && !ModalWindows().back()->m_modal)) Standin::QuitMessageLoop(result);
}

// The owner is there again before the activation leaves this window.
void PopupElement::EndModal() {
    EnableWindow(std::exchange(m_disabledOwner, nullptr), TRUE);
    if (std::exchange(m_modal, false) && !ModalWindows().empty() && ModalWindows().back() == this) Standin::QuitMessageLoop(0);
}
