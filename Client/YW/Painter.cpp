#include "Client/YW/Painter.h"

#include "Windows/ComObject.h"
#include "Windows/Desktop.h"

#include <cairo.h>
#include <algorithm>
#include <cmath>

namespace {

constexpr double kQuarter = 3.14159265358979323846 / 2;

LONG ToPixel(LONG units, float scale, LONG allUnits, LONG allPixels) {
    return units < allUnits ? static_cast<LONG>(std::floor(units * scale))
                            : allPixels + static_cast<LONG>(std::floor((units - allUnits) * scale));
}

void AddShape(cairo_t* context, const RECT& rect, SIZE corners) {
    const double rx = std::min<double>(corners.cx, Width(rect) / 2.0), ry = std::min<double>(corners.cy, Height(rect) / 2.0);
    if (rx <= 0 || ry <= 0) {
        cairo_rectangle(context, rect.left, rect.top, Width(rect), Height(rect));
        return;
    }
    const double x[] = {rect.right - rx, rect.right - rx, rect.left + rx, rect.left + rx};
    const double y[] = {rect.top + ry, rect.bottom - ry, rect.bottom - ry, rect.top + ry};
    cairo_new_sub_path(context);
    for (int corner = 0; corner < 4; ++corner) {
        cairo_matrix_t matrix;
        cairo_get_matrix(context, &matrix);
        cairo_translate(context, x[corner], y[corner]);
        cairo_scale(context, rx, ry);
        cairo_arc(context, 0, 0, 1, (corner - 1) * kQuarter, corner * kQuarter);
        cairo_set_matrix(context, &matrix);
    }
    cairo_close_path(context);
}

ARGB Fade(ARGB color, float opacity) {
    return static_cast<ARGB>(std::lround((color >> 24) * opacity)) << 24 | (color & 0xFFFFFF);
}

void AddStop(cairo_pattern_t* pattern, double offset, ARGB color) {
    cairo_pattern_add_color_stop_rgba(pattern, offset, (color >> 16 & 255) / 255.0, (color >> 8 & 255) / 255.0,
                                      (color & 255) / 255.0, (color >> 24) / 255.0);
}

}  // namespace

RECT PixelGrid::ToPixels(const RECT& rect) const {
    return {ToPixel(rect.left, scale, units.cx, pixels.cx), ToPixel(rect.top, scale, units.cy, pixels.cy),
            ToPixel(rect.right, scale, units.cx, pixels.cx), ToPixel(rect.bottom, scale, units.cy, pixels.cy)};
}

Painter::Painter(cairo_t* context, const PixelGrid& grid, const RECT& clip) : m_context(context), m_grid(grid) {
    m_place.clip = clip;
}

HRESULT Painter::QueryInterface(REFIID iid, void** out) {
    return FindInterface<IYWDrawTarget>(this, iid, out);
}

cairo_t* Painter::Context() {
    if (!m_prepared) {
        cairo_save(m_context);
        cairo_rectangle(m_context, m_place.clip.left, m_place.clip.top, Width(m_place.clip), Height(m_place.clip));
        cairo_clip(m_context);
        cairo_translate(m_context, m_place.area.left, m_place.area.top);
        m_prepared = true;
    }
    return m_context;
}

bool Painter::Enter(Place& place, const RECT& child, int opacity) const {
    place.origin = {place.origin.x + child.left, place.origin.y + child.top};
    place.area = m_grid.ToPixels({place.origin.x, place.origin.y, place.origin.x + Width(child), place.origin.y + Height(child)});
    place.opacity *= opacity / 255.0f;
    return IntersectRect(&place.clip, &place.clip, &place.area) && place.opacity > 0;
}

void Painter::Finish() {
    if (std::exchange(m_prepared, false)) cairo_restore(m_context);
}

void Painter::UseColor(ARGB color) {
    SetSourceColor(Context(), Fade(color, m_place.opacity));
}

RECT Painter::ToPixels(const RECT& rect) const {
    RECT pixels = m_grid.ToPixels({rect.left + m_place.origin.x, rect.top + m_place.origin.y, rect.right + m_place.origin.x,
                                   rect.bottom + m_place.origin.y});
    OffsetRect(&pixels, -m_place.area.left, -m_place.area.top);
    return pixels;
}

void Painter::Fill(const RECT& rect, ARGB color, SIZE corners) {
    UseColor(color);
    AddShape(m_context, rect, corners);
    cairo_fill(m_context);
}

void Painter::FillGradient(const RECT& rect, ARGB top, ARGB bottom, SIZE corners) {
    cairo_pattern_t* const pattern = cairo_pattern_create_linear(0, rect.top, 0, rect.bottom);
    AddStop(pattern, 0, Fade(top, m_place.opacity));
    AddStop(pattern, 1, Fade(bottom, m_place.opacity));
    cairo_set_source(Context(), pattern);
    AddShape(m_context, rect, corners);
    cairo_fill(m_context);
    cairo_pattern_destroy(pattern);
}

void Painter::FillEllipse(const RECT& rect, ARGB color) {
    Fill(rect, color, {Width(rect), Height(rect)});
}

void Painter::DrawPicture(const Picture& picture, const RECT& rect, BYTE alpha, const RECT* source) {
    DrawPixels(picture.pixels.data(), {picture.width, picture.height}, rect, alpha, source);
}

HRESULT Painter::DrawTexture(const RECT* rect, HGTEXTURE texture, BYTE alpha) {
    TextureLock lock;
    if (!rect) return E_POINTER;
    if (!LockTextureBitsEx(texture, &lock, 0)) return E_INVALIDARG;
    DrawPixels(lock.bmBits, {lock.bmWidth, lock.bmHeight}, *rect, alpha, nullptr);
    UnlockTextureBits(texture, 0, 0);
    return S_OK;
}

void Painter::DrawPixels(const void* pixels, SIZE size, const RECT& rect, BYTE alpha, const RECT* source) {
    const RECT part = source ? *source : RECT{0, 0, size.cx, size.cy};
    if (Width(rect) <= 0 || Height(rect) <= 0 || Width(part) <= 0 || Height(part) <= 0) return;
    auto* const bytes = static_cast<unsigned char*>(const_cast<void*>(pixels));
    // A part is a picture of its own, so that its edges do not take in their neighbours.
    cairo_surface_t* const surface = cairo_image_surface_create_for_data(
        bytes + (size_t{4} * part.top * size.cx + 4 * part.left), CAIRO_FORMAT_ARGB32, Width(part), Height(part), size.cx * 4);
    cairo_t* const context = Context();
    cairo_save(context);
    cairo_rectangle(context, rect.left, rect.top, Width(rect), Height(rect));
    cairo_clip(context);
    cairo_translate(context, rect.left, rect.top);
    cairo_scale(context, double(Width(rect)) / Width(part), double(Height(rect)) / Height(part));
    cairo_set_source_surface(context, surface, 0, 0);
    cairo_pattern_set_extend(cairo_get_source(context), CAIRO_EXTEND_PAD);
    cairo_paint_with_alpha(context, alpha / 255.0 * m_place.opacity);
    cairo_restore(context);
    cairo_surface_destroy(surface);
}

void Painter::DrawText(const TextBlock& block, ARGB color, int x, int y) {
    DrawTextBlock(Context(), block, Fade(color, m_place.opacity), x, y);
}
