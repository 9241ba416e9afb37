#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

#include <algorithm>

RECT GetNearestMonitorRect(const RECT& rect) {
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
    return monitor.rcMonitor;
}

RECT KeepOnScreen(const RECT& wanted, const RECT& anchor) {
    const POINT middle{(anchor.left + anchor.right) / 2, (anchor.top + anchor.bottom) / 2};
    const POINT otherCorners[] = {{wanted.left, anchor.top + anchor.bottom - wanted.bottom},  // as far on the other side
                                  {anchor.left - Width(wanted), wanted.top},
                                  {anchor.right, wanted.top}};
    const RECT screen = GetNearestMonitorRect(anchor), moved = MoveInto(wanted, screen);
    if (PtInRect(&wanted, middle) || !PtInRect(&moved, middle)) return moved;
    for (const POINT corner : otherCorners)
        if (const RECT place = MoveInto(RectAt(corner, {Width(wanted), Height(wanted)}), screen); !PtInRect(&place, middle))
            return place;
    return moved;
}

RECT KeepOnScreen(const RECT& wanted, POINT anchor) {
    return KeepOnScreen(wanted, RectAt(anchor, {1, 1}));
}

POINT GetCursorPoint() {
    POINT cursor;
    GetCursorPos(&cursor);
    return cursor;
}

bool IsCursorIn(const RECT& rect) {
    return PtInRect(&rect, GetCursorPoint());
}

POINT GetMessagePoint(const tagBaseArg& message) {
    return {static_cast<LONG>(message.arg[0]), static_cast<LONG>(message.arg[1])};
}

bool HasMovedFar(POINT point, POINT& last) {
    constexpr LONG kFar = 6;
    if (std::abs(point.x - last.x) < kFar && std::abs(point.y - last.y) < kFar) return false;
    last = point;
    return true;
}
