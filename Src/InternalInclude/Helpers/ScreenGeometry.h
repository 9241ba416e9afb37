// Points and rectangles on the screen.
#pragma once

#include "Windows/Types.h"

struct tagBaseArg;

constexpr RECT RectAt(POINT corner, SIZE size) {
    return {corner.x, corner.y, corner.x + size.cx, corner.y + size.cy};
}

// Moved by the shortest way. Of a rectangle that is too large the top left corner stays inside.
RECT MoveInto(const RECT& rect, const RECT& area);
// The same, but what is too large is cut to the area's size.
RECT FitInto(const RECT& rect, const RECT& area);

// Pixels.
RECT GetNearestMonitorRect(const RECT& rect);
// The place of every popup: where it wants to be, moved onto the monitor of the thing that it belongs to. Rather than over that
// thing it goes to another side of it.
RECT KeepOnScreen(const RECT& wanted, const RECT& anchor);
RECT KeepOnScreen(const RECT& wanted, POINT anchor);
POINT GetCursorPoint();
bool IsCursorIn(const RECT& rect);

// Whether the pointer is so far from where it last counted that the user means to move it; that place then counts. Layout units.
bool HasMovedFar(POINT point, POINT& last);

// Of one of the framework's mouse messages; layout units.
POINT GetMessagePoint(const tagBaseArg& message);
