// Points and rectangles on the screen.
#pragma once

#include "Windows/Rectangles.h"

struct tagBaseArg;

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
