/*
 * Treats rectangles as half-open: left and top edges belong to them, right and bottom do not, and
 * without positive width and height they are empty. IntersectRect and UnionRect read both sources
 * before they write, so the result may be one of them.
 */
#include "Windows/Desktop.h"

#include <algorithm>

BOOL PtInRect(const RECT* rect, POINT point) {
    return rect && point.x >= rect->left && point.x < rect->right && point.y >= rect->top && point.y < rect->bottom;
}

BOOL IsRectEmpty(const RECT* rect) {
    return !rect || rect->right <= rect->left || rect->bottom <= rect->top;
}

BOOL OffsetRect(RECT* rect, int dx, int dy) {
    if (!rect) return FALSE;
    *rect = {rect->left + dx, rect->top + dy, rect->right + dx, rect->bottom + dy};
    return TRUE;
}

BOOL IntersectRect(RECT* result, const RECT* a, const RECT* b) {
    if (!result || !a || !b) return FALSE;
    // {0,0,10,10} and {10,0,20,10} share just an edge: this gives {10,0,10,10}, which is empty, so
    // the result is zeroed and the answer is FALSE.
    const RECT common{std::max(a->left, b->left), std::max(a->top, b->top), std::min(a->right, b->right),
                      std::min(a->bottom, b->bottom)};
    *result = IsRectEmpty(&common) ? RECT() : common;
    return !IsRectEmpty(result);
}

BOOL UnionRect(RECT* result, const RECT* a, const RECT* b) {
    if (!result || !a || !b) return FALSE;
    // An empty rectangle must not stretch the union towards its corner.
    if (IsRectEmpty(a))
        *result = *b;
    else if (IsRectEmpty(b))
        *result = *a;
    else
        *result = {std::min(a->left, b->left), std::min(a->top, b->top), std::max(a->right, b->right),
                   std::max(a->bottom, b->bottom)};
    return !IsRectEmpty(result);
}
