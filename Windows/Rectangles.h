// Rectangles by their corner, and inside others.
#pragma once

#include "Windows/Types.h"

#include <algorithm>

constexpr RECT RectAt(POINT corner, SIZE size) {
    return {corner.x, corner.y, corner.x + size.cx, corner.y + size.cy};
}

// Moved by the shortest way. Of a rectangle that is too large the top left corner stays inside.
constexpr RECT MoveInto(const RECT& rect, const RECT& area) {
    const LONG left = std::max(area.left, std::min(rect.left, area.right - Width(rect)));
    const LONG top = std::max(area.top, std::min(rect.top, area.bottom - Height(rect)));
    return RectAt({left, top}, {Width(rect), Height(rect)});
}
// The same, but what is too large is cut to the area's size.
constexpr RECT FitInto(const RECT& rect, const RECT& area) {
    const SIZE size{std::min(Width(rect), Width(area)), std::min(Height(rect), Height(area))};
    return MoveInto(RectAt({rect.left, rect.top}, size), area);
}
