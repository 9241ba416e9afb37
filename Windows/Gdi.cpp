/*
 * Draws text, tells the dots per inch and scales whole numbers; a text becomes one block, which is
 * drawn inside a clip and then measured for the height returned.
 */
#include "Windows/Gdi.h"

#include "Windows/Desktop.h"

#include <cairo.h>

#include <cmath>

int DrawTextW(HDC context, const wchar_t* text, int length, RECT* rect, UINT) {
    // Without a width only the text's own breaks end a line; the clip cuts what is too wide.
    const TextBlock block{.font = context->font,
                          .text = length < 0 ? std::wstring_view(text) : std::wstring_view(text, static_cast<size_t>(length)),
                          .singleLine = false};
    cairo_t* target = context->target;
    cairo_save(target);
    cairo_new_path(target);
    cairo_rectangle(target, rect->left, rect->top, Width(*rect), Height(*rect));
    cairo_clip(target);
    DrawTextBlock(target, block, context->textColor, rect->left, rect->top);
    cairo_restore(target);
    return MeasureTextBlock(block).cy;
}

int GetDeviceCaps(HDC, int index) {
    if (index != LOGPIXELSX && index != LOGPIXELSY) return 0;
    const RECT firstPixel{0, 0, 1, 1};
    return static_cast<int>(std::lround(96 * GetMonitorDpiScale(MonitorFromRect(&firstPixel, MONITOR_DEFAULTTONEAREST))));
}

int MulDiv(int a, int b, int c) {
    if (c == 0) return -1;
    // 64 bits hold the product, and halves go away from zero: -5 x 1 / 2 gives (-5 - 1) / 2 = -3.
    const int64_t product = int64_t{a} * b, half = std::abs(int64_t{c}) / 2;
    return static_cast<int>((product < 0 ? product - half : product + half) / c);
}
