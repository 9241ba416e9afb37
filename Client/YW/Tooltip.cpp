// Tooltips: they come when the pointer rests and go with its next press or when it leaves the element.
#include "Client/YW/Framework.h"
#include "Client/YW/Window.h"
#include "Windows/Messages.h"

#include <algorithm>

using namespace Util::YW;

namespace {

// SetTimer and KillTimer must use the same number. Setting it again while it runs restarts the
// wait instead of adding a second timer.
constexpr UINT_PTR kTimer = 1;
constexpr UINT kRestMs = 500;
constexpr int kBelowPointer = 20;  // layout units

const ElementLayout kTooltip{.kind = Kind::Popup,
                             .name = L"Tooltip",
                             .padding = {8, 5, 8, 5},
                             .background = {.color = 0xFF4A4A56},
                             .children = {{.kind = Kind::Static,
                                           .name = L"TooltipText",
                                           .sizeBound = {400, 0},
                                           .textColor = 0xFFEEEEEE,
                                           .font = {.points = 9},
                                           .multiLine = true}}};

POINT PlaceBelow(POINT cursor, SIZE size) {
    const RECT at{cursor.x, cursor.y, cursor.x + 1, cursor.y + 1};
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&at, MONITOR_DEFAULTTONEAREST), &monitor);
    // The cursor and the size are in pixels, so the gap is scaled to match.
    const int gap = DPI::ScaleY(kBelowPointer), below = cursor.y + gap;
    // The left limit is applied last and so wins over the right one when both cannot hold.
    return {std::max(std::min(cursor.x, monitor.rcWork.right - size.cx), monitor.rcWork.left),
            below + size.cy <= monitor.rcWork.bottom ? below : cursor.y - gap - size.cy};
}

}  // namespace

// The element whose tooltip is meant at a point of the screen; null when there is none.
Element* WindowElement::TooltipSource(POINT point) {
    // Climbs from the element that is hit to the nearest ancestor with a text, so a picture inside
    // a button shows the button's tooltip. A point covered by another window gives null.
    Element* element = WindowFromPoint(point) == m_handle ? ElementAt(point) : nullptr;
    while (element && element->GetTooltip().empty()) element = element->m_parent;
    return element;
}

// Keeps a tooltip that still belongs to the element, rebuilding it only when its text changed.
// Otherwise the wait starts afresh with each call: calls at 0 and 300 ms let the timer fire at 800
// ms.
void WindowElement::AwaitTooltip(POINT point) {
    Element* const source = TooltipSource(point);
    if (m_tooltip && source == m_tooltipSource) {
        if (source->GetTooltip() != m_tooltipText) ShowTooltip();
        return;
    }
    HideTooltip();
    if (source) SetTimer(m_handle, kTimer, kRestMs);
}

void WindowElement::HideTooltip() {
    KillTimer(m_handle, kTimer);
    m_tooltipSource.Release();
    // The member is emptied before Destroy, so a nested call finds nothing left to destroy.
    if (const CComPtr<IYWWnd> tooltip = std::move(m_tooltip)) tooltip->Destroy();
}

void WindowElement::ShowTooltip() {
    // Also stops the timer, which would otherwise fire again every 500 ms.
    HideTooltip();
    POINT cursor;
    GetCursorPos(&cursor);
    m_tooltipSource = TooltipSource(cursor);
    if (!m_tooltipSource || m_captured || m_drag) return;

    m_tooltip = QueryFor<IYWWnd>(BuildLayout(this, kTooltip));
    CComPtr<IYWElement> text;
    m_tooltip->FindChild(L"TooltipText", &text);
    // Kept for AwaitTooltip to compare with the element's current text.
    m_tooltipText = m_tooltipSource->GetTooltip();
    QueryFor<IYWStatic>(text)->SetText(m_tooltipText.c_str());
    SIZE size;
    m_tooltip->GetSize(&size);
    // GetSize and SetPosition use layout units while PlaceBelow uses pixels, hence the scaling
    // there and back.
    POINT corner = PlaceBelow(cursor, DPI::ScaleSIZE(size));
    DPI::UnscalePOINT(corner);
    m_tooltip->ModifyStyleEx(0, WS_EX_TRANSPARENT, 0);
    m_tooltip->SetPosition(corner.x, corner.y);
    // Shown without activation, so the user's window keeps the keyboard.
    m_tooltip->Show(SW_SHOWNOACTIVATE);
}
