// A picture file of one colour, as a server would give it.
#pragma once

#include "Host/Examples/Pictures.h"

#include <cairo.h>

inline std::string SolidPicture(ARGB color, SIZE size = {64, 64}) {
    return DrawPng(size, [=](cairo_t* context) {
        SetSourceColor(context, color);
        cairo_paint(context);
    });
}
