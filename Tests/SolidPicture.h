// A picture file of one colour, as a server would give it.
#pragma once

#include "Windows/Graphics.h"

#include <cairo.h>

inline std::string SolidPicture(ARGB color, SIZE size = {64, 64}) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size.cx, size.cy);
    cairo_t* context = cairo_create(surface);
    SetSourceColor(context, color);
    cairo_paint(context);
    cairo_destroy(context);
    std::string png;
    const auto append = [](void* file, const unsigned char* bytes, unsigned count) {
        static_cast<std::string*>(file)->append(bytes, bytes + count);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface, append, &png);
    cairo_surface_destroy(surface);
    return png;
}
