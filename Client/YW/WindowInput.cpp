// Mouse and keys of a window: what the pointer is over, who holds the mouse, clicks, and drags of the window itself.
#include "Client/YW/Framework.h"
#include "Client/YW/ScrollBar.h"
#include "Client/YW/Window.h"
#include "Windows/HitTest.h"
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"
#include "Windows/Standin.h"

#include <algorithm>
#include <typeinfo>

using namespace Util::YW;

namespace {

// Where a border is held.
enum Edge { kLeft = 1, kTop = 2, kRight = 4, kBottom = 8 };

constexpr int kBorder = 6;  // layout units in which a border can be taken

POINT ToUnits(POINT pixels) {
    return DPI::UnscalePOINT(pixels);
}

struct CursorRow {
    std::wstring_view name;
    int id;
};

constexpr CursorRow kCursors[] = {
    {L"appStarting", 32650}, {L"arrow", 32512},  {L"cross", 32515},   {L"hand", 32649},     {L"help", 32651},
    {L"iBeam", 32513},       {L"no", 32648},     {L"sizeAll", 32646}, {L"sizeNESW", 32643}, {L"sizeNS", 32645},
    {L"sizeNWSE", 32642},    {L"sizeWE", 32644}, {L"upArrow", 32516}, {L"wait", 32514},
};

void ShowCursor(std::wstring_view name) {
    const auto row =
        std::find_if(std::begin(kCursors), std::end(kCursors), [=](const CursorRow& cursor) { return cursor.name == name; });
    const int id = row == std::end(kCursors) ? 32512 : row->id;
    SetCursor(LoadCursorW(nullptr, reinterpret_cast<const wchar_t*>(static_cast<intptr_t>(id))));
}

std::wstring_view CursorOfEdges(int edges) {
    if (edges == (kLeft | kTop) || edges == (kRight | kBottom)) return L"sizeNWSE";
    if (edges == (kRight | kTop) || edges == (kLeft | kBottom)) return L"sizeNESW";
    return edges & (kLeft | kRight) ? L"sizeWE" : L"sizeNS";
}

bool HasCaption(HWND window) {
    return (GetWindowLongW(window, GWL_STYLE) & WS_CAPTION) == WS_CAPTION;
}

}  // namespace

// What lies under a point of the screen. Children are clipped by their parent.
Element* WindowElement::ElementAt(POINT point) {
    ScreenToClient(m_handle, &point);
    const PixelGrid grid = Grid();
    Element* found = this;
    POINT origin;
    for (bool deeper = true; deeper;) {
        deeper = false;
        const auto children = found->InPaintOrder();
        for (auto child = children.rbegin(); child != children.rend() && !deeper; ++child) {
            RECT rect = (*child)->m_rect;
            OffsetRect(&rect, origin.x, origin.y);
            const RECT pixels = grid.ToPixels(rect);
            if ((*child)->m_mouseTransparent || !PtInRect(&pixels, point)) continue;
            found = *child;
            origin = {rect.left, rect.top};
            deeper = true;
        }
    }
    return found;
}

// Who takes the mouse there.
CComPtr<Element> WindowElement::MouseTarget(POINT point) {
    Element* target = ElementAt(point);
    while (target->m_parent && !(target->TakesMouse() && target->IsEnabledInTree())) target = target->m_parent;
    return target;
}

// The pointer comes and goes.

void WindowElement::EnterElements(Element* innermost) {
    std::vector<CComPtr<Element>> inside;
    for (Element* element = innermost; element; element = element->m_parent)
        if (element->IsEnabledInTree()) inside.insert(inside.begin(), element);
    const std::vector<CComPtr<Element>> before = std::exchange(m_inside, inside);
    // A handler may bring the pointer elsewhere or end the window, so each element hears what holds by then.
    const auto tell = [this](Element& element) {
        const bool isInside = std::ranges::find(m_inside, &element, &CComPtr<Element>::Get) != m_inside.end();
        if (std::exchange(element.m_pointerInside, isInside) != isInside)
            element.Send(isInside ? YWM_MOUSEENTER : YWM_MOUSELEAVE);
    };
    for (auto element = before.rbegin(); element != before.rend(); ++element) tell(**element);
    for (const auto& element : inside) tell(*element);
}

void WindowElement::UpdateHover() {
    if (m_captured || m_drag) return;  // it follows after the release
    POINT point;
    GetCursorPos(&point);
    if (m_tooltip) AwaitTooltip(point);  // its element may have gone from under a resting pointer
    EnterElements(GetHoveredWindow(point) == m_handle ? ElementAt(point) : nullptr);
}

void WindowElement::ScheduleHover() {
    if (m_inside.empty() || std::exchange(m_hoverScheduled, true)) return;
    Standin::PostTask([window = CComPtr<WindowElement>(this)] {
        window->m_hoverScheduled = false;
        if (!window->m_destroyed) window->UpdateHover();
    });
}

bool WindowElement::IsWithin(const Element& whole, const Element* part) {
    while (part && part != &whole) part = part->m_parent;
    return part != nullptr;
}

void WindowElement::Forget(Element& leaving) {
    if (IsWithin(leaving, m_captured)) ReleaseCapture();
    if (IsWithin(leaving, m_lastPressed)) m_lastPressed = nullptr;
    if (IsWithin(leaving, m_focused)) std::exchange(m_focused, {})->HandleKeyboard(WM_KILLFOCUS, 0);
    ScheduleHover();
}

HRESULT WindowElement::GetMouseElement(IYWElement** element) {
    POINT point;
    GetCursorPos(&point);
    return CComPtr<IYWElement>(WindowFromPoint(point) == m_handle ? MouseTarget(point) : nullptr).CopyTo(element);
}

// A drag ends with the capture, by a release or by whatever else takes the mouse away. No click follows then.
void WindowElement::OnCaptureLost() {
    const CComPtr<Element> self = this;
    if (m_drag) EndDrag();
    if (m_captured) EndPress();
}

void WindowElement::EndPress() {
    POINT point;
    GetCursorPos(&point);
    const POINT units = ToUnits(point);
    const CComPtr<Element> pressed = std::exchange(m_captured, {});
    if (pressed->Send(YWM_LBUTTONUP, {units.x, units.y}).handledEarly)
        pressed->Send(YWM_POINTERUP, {0, units.x, units.y, 0, 0, 4});
}

// The first element gets no click.
void WindowElement::PassPress(Element& next) {
    if (!m_captured) return;
    EndPress();
    m_captured = &next;
    EnterElements(&next);
}

// Mouse messages.

void WindowElement::HandleMouse(UINT message, WPARAM wParam) {
    POINT point;
    GetCursorPos(&point);
    const POINT units = ToUnits(point);
    if (message == WM_MOUSEMOVE)
        AwaitTooltip(point);
    else
        HideTooltip();
    switch (message) {
        case WM_MOUSELEAVE: UpdateHover(); break;
        case WM_MOUSEMOVE: HandleMove(point); break;
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK: HandlePress(point, message == WM_LBUTTONDBLCLK); break;
        case WM_LBUTTONUP: HandleRelease(point); break;
        case WM_RBUTTONDOWN: MouseTarget(point)->Send(YWM_RBUTTONDOWN, {units.x, units.y}); break;
        case WM_RBUTTONUP: MouseTarget(point)->Send(YWM_RBUTTONUP, {units.x, units.y}); break;
        case WM_MOUSEWHEEL:
            MouseTarget(point)->Send(
                YWM_MOUSEWHEEL, {units.x, units.y, static_cast<int16_t>(wParam >> 16), static_cast<INT_PTR>(wParam & 0xFFFF)});
            break;
    }
}

// Whether the window can be dragged there. Free places of a bar count when nobody says otherwise.
bool WindowElement::IsCaption(Element& target, POINT point) {
    if (target.Send(YWM_HITTEST, {point.x, point.y}).handled) return true;
    if (!HasCaption(m_handle)) return false;
    for (Element* element = ElementAt(point); element != this; element = element->m_parent) {
        const bool isFrame =
            typeid(*element) == typeid(Element) || QueryFor<IYWDockPanel>(element) || QueryFor<IYWStackPanel>(element);
        if (!isFrame || element->m_takesMouse || !element->m_cursor.empty() || !element->m_eventListeners.empty()) return false;
    }
    return true;
}

void WindowElement::HandleMove(POINT point) {
    const CComPtr<Element> self = this;
    if (m_drag) return ContinueDrag(point);
    UpdateHover();
    if (m_destroyed) return;
    const CComPtr<Element> target = m_captured ? m_captured : MouseTarget(point);
    target->Send(YWM_HITTEST, {point.x, point.y});
    const POINT units = ToUnits(point);
    if (target->Send(YWM_MOUSEMOVE, {units.x, units.y}).handledEarly && m_captured)
        m_captured->Send(YWM_POINTERDRAG, {0, units.x, units.y, 0, 0, 2});
    if (!m_destroyed) ShowCursorOf(*target, point);
}

void WindowElement::HandlePress(POINT point, bool isSecond) {
    const CComPtr<Element> self = this;
    UpdateHover();  // what is pressed may have come under a resting pointer
    if (m_destroyed) return;
    const POINT units = ToUnits(point);
    const int edges = EdgesAt(point);
    const CComPtr<Element> target = MouseTarget(point);
    // The first press may have taken its element away from under the pointer.
    const bool isDouble = std::exchange(m_lastPressed, target.Get()) == target && isSecond;
    if (edges || IsCaption(*target, point)) {
        if (!edges && target->Send(YWM_CAPTIONDOWN, {units.x, units.y}).handled) return;
        if (m_destroyed) return;
        if (!edges && isDouble) {
            // A popup that can be dragged by a strip is not maximised by it.
            if (!target->Send(YWM_CAPTIONDBLCLK, {units.x, units.y}).handled && HasCaption(m_handle))
                SendMessageW(m_handle, WM_SYSCOMMAND, IsZoomed(m_handle) ? SC_RESTORE : SC_MAXIMIZE, 0);
            return;
        }
        if (IsZoomed(m_handle)) return;
        m_drag = Drag{.edges = edges, .start = point, .rect = {}};
        ::GetWindowRect(m_handle, &m_drag->rect);
        SetCapture(m_handle);
        return;
    }
    if (m_destroyed) return;
    m_captured = target;
    SetCapture(m_handle);
    if (target->Send(YWM_LBUTTONDOWN, {units.x, units.y}).handledEarly && m_captured)
        target->Send(YWM_POINTERDOWN, {0, units.x, units.y, 0, 0, 1});
    if (isDouble) target->Send(YWM_LBUTTONDBLCLK, {units.x, units.y});
}

void WindowElement::HandleRelease(POINT point) {
    const CComPtr<Element> self = this;
    const POINT units = ToUnits(point);
    const CComPtr<Element> pressed = m_captured;
    if (pressed)
        EndPress();
    else if (!m_drag)
        Send(YWM_LBUTTONUP, {units.x, units.y});  // pressed elsewhere, or the capture was lost: no element's matter
    if (GetCapture() != m_handle) return;
    ReleaseCapture();
    if (pressed && MouseTarget(point) == pressed) pressed->Send(YWM_CLICK, {units.x, units.y});
    if (!m_destroyed) UpdateHover();
}

void WindowElement::ShowCursorOf(Element& target, POINT point) {
    if (const int edges = EdgesAt(point)) return ShowCursor(CursorOfEdges(edges));
    const POINT units = ToUnits(point);
    if (target.Send(YWM_CURSORWANTED, {units.x, units.y}).handled) return;
    const Element* element = &target;
    while (element->m_parent && element->m_cursor.empty()) element = element->m_parent;
    ShowCursor(element->m_cursor);
}

// Drags of the window and its border.

POINT Util::YW::KeepTitleOnScreen(const RECT& window) {
    const LONG grip = DPI::ScaleX(40);
    const RECT title = RectAt({window.left, window.top}, {Width(window), grip});
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&title, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    return {std::clamp(window.left, work.left + grip - Width(window), work.right - grip),
            std::clamp(window.top, work.top, work.bottom - grip)};
}

void Util::YW::DragWindow(HWND window, POINT corner) {
    RECT rect;
    ::GetWindowRect(window, &rect);
    const auto [left, top] = KeepTitleOnScreen(RectAt(corner, {Width(rect), Height(rect)}));
    SetWindowPos(window, nullptr, left, top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

int WindowElement::EdgesAt(POINT point) {
    if (!m_thickFrame || !HasCaption(m_handle) || IsZoomed(m_handle) || m_captured) return 0;
    RECT rect;
    ::GetWindowRect(m_handle, &rect);
    const int border = DPI::ScaleX(kBorder);
    const int edges = (point.x < rect.left + border ? kLeft : 0) | (point.y < rect.top + border ? kTop : 0) |
                      (point.x >= rect.right - border ? kRight : 0) | (point.y >= rect.bottom - border ? kBottom : 0);
    if (edges != kLeft && edges != kRight) return edges;
    // Along the side a thumb lies over the border.
    const auto* const bar = dynamic_cast<const ScrollBarElement*>(ElementAt(point));
    return bar && bar->IsThumbAt(ToUnits(point)) ? 0 : edges;
}

void WindowElement::ContinueDrag(POINT point) {
    const LONG dx = point.x - m_drag->start.x, dy = point.y - m_drag->start.y;
    if (!m_drag->begun && !dx && !dy) return;
    if (!std::exchange(m_drag->begun, true)) Send(YWM_SIZINGSTARTED);
    if (!m_drag) return;
    const int edges = m_drag->edges;
    RECT rect = m_drag->rect;
    if (!edges) return DragWindow(m_handle, {rect.left + dx, rect.top + dy});
    const auto grow = [&](int before, int after, LONG way) { return edges & after ? way : edges & before ? -way : 0; };
    SIZE least = m_minSize, most = m_maxSize;
    const RECT desktop = Standin::GetDesktopRect();
    const SIZE wanted{std::min(Width(rect) + grow(kLeft, kRight, dx), Width(desktop)),
                      std::min(Height(rect) + grow(kTop, kBottom, dy), Height(desktop))};
    const SIZE size = Limit(wanted, DPI::ScaleSIZE(least), DPI::ScaleSIZE(most));
    if (edges & kLeft) rect.left = rect.right - size.cx;
    if (edges & kTop) rect.top = rect.bottom - size.cy;
    rect.right = rect.left + size.cx;
    rect.bottom = rect.top + size.cy;
    SetWindowPos(m_handle, nullptr, rect.left, rect.top, Width(rect), Height(rect), SWP_NOZORDER | SWP_NOACTIVATE);
    Send(YWM_USERSIZED, {edges, reinterpret_cast<INT_PTR>(&rect)});
}

void WindowElement::EndDrag() {
    const Drag drag = *std::exchange(m_drag, {});
    if (!drag.begun) return;
    if (drag.edges) {
        RECT rect;
        ::GetWindowRect(m_handle, &rect);
        Send(YWM_USERSIZED, {drag.edges, reinterpret_cast<INT_PTR>(&rect)});
    }
    Send(YWM_SIZINGENDED);
}

// Keys.

Element* WindowElement::KeyTarget() {
    return m_focused && m_focused->IsShownInTree() && m_focused->IsEnabledInTree() ? m_focused.Get() : this;
}

HRESULT WindowElement::GetFocusedElement(IYWElement** element) {
    Element* const target = KeyTarget();
    return CComPtr<IYWElement>(target == this ? nullptr : target).CopyTo(element);
}

void WindowElement::FocusElement(Element* element) {
    const CComPtr<Element> next = element == this ? nullptr : element;
    const CComPtr<Element> last = std::exchange(m_focused, next);
    if (last != next && last) last->HandleKeyboard(WM_KILLFOCUS, 0);
    if (GetFocus() != m_handle)
        ::SetFocus(m_handle);  // the window passes the message on
    else if (last != next && next)
        next->HandleKeyboard(WM_SETFOCUS, 0);
}

void WindowElement::HandleKey(UINT message, int key, bool repeats) {
    // A held key goes on moving, typing or deleting; of these one press is one change.
    if (repeats && (key == VK_RETURN || key == VK_SPACE || key == VK_ESCAPE || key == VK_F4)) return;
    const CComPtr<Element> self = this;
    const CComPtr<Element> target = KeyTarget();
    if (message == WM_KEYDOWN) {
        if (!target->Send(YWM_KEYDOWN, {key}).handled) Send(YWM_WINDOWKEY, {key});
    } else if (!target->Send(YWM_SYSKEYDOWN, {key}).handled && key == VK_F4) {
        SendMessageW(m_handle, WM_SYSCOMMAND, SC_CLOSE, 0);
    }
}
