/*
 * Draws for one element at a time on a cairo context that the whole window shares. Enter works out
 * a child's origin, pixel area, clip and opacity from those of its parent, and PixelGrid does the
 * rounding. The first drawing call makes Context() save the cairo state and set the element's clip
 * and origin; later calls reuse them until Finish() restores the state. So m_place and m_visible
 * have to be right before the first drawing call, and Finish() has to run before they change for
 * another element. Clear() stands outside this scheme and works in window pixels.
 */
#include "Client/YW/Painter.h"

#include "Client/Answers.h"
#include "Client/Pictra/Bitmaps.h"
#include "Client/YW/Devices.h"
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"
#include "Windows/Direct2D.h"

#include <cairo.h>
#include <cmath>

namespace {

// Counts from the window's start, but from its end once the edge is reached. At scale 1.25 with
// 101 units on 127 pixels, unit 100 gives 125 and unit 101 gives 127, where plain rounding down
// would give 126 and leave a pixel uncovered. Floor, unlike a cast, also rounds negative places
// towards the left.
LONG ToPixel(LONG units, float scale, LONG allUnits, LONG allPixels) {
    return units < allUnits ? static_cast<LONG>(std::floor(units * scale))
                            : allPixels + static_cast<LONG>(std::floor((units - allUnits) * scale));
}

// Scales only the alpha byte: 0x80FFFFFF at 0.5 becomes 0x40FFFFFF. The opacity has to lie between
// 0 and 1, or the result no longer fits the byte.
ARGB Fade(ARGB color, float opacity) {
    return static_cast<ARGB>(std::lround((color >> 24) * opacity)) << 24 | (color & 0xFFFFFF);
}

// Only extends the current path; the caller decides whether to fill it or clip to it.
void AddRegion(cairo_t* context, const cairo_region_t* region) {
    for (int i = 0; i < cairo_region_num_rectangles(region); ++i) {
        cairo_rectangle_int_t part;
        cairo_region_get_rectangle(region, i, &part);
        cairo_rectangle(context, part.x, part.y, part.width, part.height);
    }
}

}  // namespace

// Each edge is rounded by itself, so equal widths can differ in pixels: at scale 1.25, units 0 to
// 1 take one pixel and units 3 to 4 take two. Convert edges, not widths.
RECT PixelGrid::ToPixels(const RECT& rect) const {
    return {ToPixel(rect.left, scale, units.cx, pixels.cx), ToPixel(rect.top, scale, units.cy, pixels.cy),
            ToPixel(rect.right, scale, units.cx, pixels.cx), ToPixel(rect.bottom, scale, units.cy, pixels.cy)};
}

// Sets only the clip of the place. The visible region stays null until a friend class sets it,
// which must happen before Context() runs.
Painter::Painter(cairo_t* context, const PixelGrid& grid, const RECT& clip) : m_context(context), m_grid(grid) {
    m_place.clip = clip;
}

HRESULT Painter::QueryInterface(REFIID iid, void** out) {
    return FindInterface<IYWDrawTarget>(this, iid, out);
}

cairo_t* Painter::Context() {
    if (!m_prepared) {
        cairo_save(m_context);
        // The region is in window pixels, so it has to become the clip before the origin moves to
        // the element's corner.
        AddRegion(m_context, m_visible);
        cairo_clip(m_context);
        cairo_translate(m_context, m_place.area.left, m_place.area.top);
        m_prepared = true;
    }
    return m_context;
}

// Changes the caller's place even when it returns false, so pass a copy if the parent's place is
// needed again for the next child. Opacities multiply: 128 inside a parent at 0.5 gives about
// 0.25.
bool Painter::Enter(Place& place, const RECT& child, int opacity) const {
    place.origin = {place.origin.x + child.left, place.origin.y + child.top};
    // Rounds the sum of all offsets once, from the window's corner. Adding up rounded offsets
    // would let the errors grow with each level.
    place.area = m_grid.ToPixels({place.origin.x, place.origin.y, place.origin.x + Width(child), place.origin.y + Height(child)});
    place.opacity *= opacity / 255.0f;
    return IntersectRect(&place.clip, &place.clip, &place.area) && place.opacity > 0;
}

void Painter::Finish() {
    // Restores only if Context() saved, since a cairo_restore without its save puts the context
    // into an error state. An element that drew nothing thus costs nothing here, and a second call
    // has no effect.
    if (std::exchange(m_prepared, false)) cairo_restore(m_context);
}

// Uses m_context directly, so neither the element's opacity nor its clip applies. Call it only
// while the context is not prepared, or the region would be shifted by the element's origin.
void Painter::Clear(const cairo_region_t* part, ARGB color) {
    if (cairo_region_is_empty(part)) return;
    cairo_save(m_context);
    // With this operator a transparent colour erases; with the usual one it would leave the old
    // pixels as they are.
    cairo_set_operator(m_context, CAIRO_OPERATOR_SOURCE);
    SetSourceColor(m_context, color);
    AddRegion(m_context, part);
    cairo_fill(m_context);
    cairo_restore(m_context);
}

void Painter::UseColor(ARGB color) {
    SetSourceColor(Context(), Fade(color, m_place.opacity));
}

RECT Painter::ToPixels(const RECT& rect) const {
    // Rounds in the window and only then subtracts the element's corner, so the result meets the
    // edges that Enter computed. At scale 1.25 and origin 3, the element starts at pixel 3; its
    // unit 1 is window unit 4, pixel 5, and so 2 here, not 1.
    RECT pixels = m_grid.ToPixels({rect.left + m_place.origin.x, rect.top + m_place.origin.y, rect.right + m_place.origin.x,
                                   rect.bottom + m_place.origin.y});
    OffsetRect(&pixels, -m_place.area.left, -m_place.area.top);
    return pixels;
}

void Painter::Fill(const RECT& rect, ARGB color, SIZE corners) {
    // Also prepares the context, so the lines below may use m_context directly.
    UseColor(color);
    AddRoundRect(m_context, ToRectF(rect), corners.cx, corners.cy);
    cairo_fill(m_context);
}

void Painter::FillGradient(const RECT& rect, ARGB top, ARGB bottom, SIZE corners) {
    // A gradient does not pass through UseColor, so both ends are faded here.
    SetSourceGradient(Context(), {.y0 = static_cast<float>(rect.top),
                                  .y1 = static_cast<float>(rect.bottom),
                                  .colors = {Fade(top, m_place.opacity), Fade(bottom, m_place.opacity)}});
    AddRoundRect(m_context, ToRectF(rect), corners.cx, corners.cy);
    cairo_fill(m_context);
}

void Painter::FillEllipse(const RECT& rect, ARGB color) {
    // Corners as large as the rectangle leave no straight edge. Fill applies the opacity, so the
    // colour must not be faded here as well.
    Fill(rect, color, {Width(rect), Height(rect)});
}

void Painter::DrawPicture(const Picture& picture, const RECT& rect, BYTE alpha, const RECT* source, Sampling sampling) {
    // The source part is in the picture's own pixels, the target in those of the element.
    const RECT part = source ? *source : RECT{0, 0, picture.width, picture.height};
    DrawPixels(Context(), picture.pixels.data(), {picture.width, picture.height}, ToRectF(part), ToRectF(rect),
               alpha / 255.0 * m_place.opacity, sampling);
}

// Gives 0 or 1. GetNative depends on it, so both agree on whether Direct2D can be had.
int Painter::RenderKind() {
    return m_allowsDirect2D && (Util::YW::GetDirect2DLevel() > 0 || Util::YW::GetUseWrapDevice());
}

HRESULT Painter::GetNative(REFIID iid, void** object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    // The result is already null here, so a caller that is refused does not keep an old pointer.
    if (!RenderKind()) return E_NOINTERFACE;
    // The scale becomes dots per inch: 1.5 gives 144. Context() has set the origin and clip by
    // then.
    return Standin::GetDirect2DObject(Context(), 96 * Scale(), Standin::GetAnswer(L"HasDirect2DEffects", true), iid, object);
}

HRESULT Painter::DrawTexture(const RECT* rect, HGTEXTURE texture, BYTE alpha) {
    TextureLock lock;
    if (!rect) return E_POINTER;
    if (!LockTextureBitsEx(texture, &lock, 0)) return E_INVALIDARG;
    const SIZE size{lock.bmWidth, lock.bmHeight};
    const double opacity = alpha / 255.0 * m_place.opacity;
    // Copying instead of blending gives the same pixels only if nothing shines through, so both
    // the texture and the combined opacity must be full.
    if (opacity == 1 && IsTextureOpaque(texture)) cairo_set_operator(Context(), CAIRO_OPERATOR_SOURCE);
    DrawPixels(Context(), static_cast<uint32_t*>(lock.bmBits), size, WholeArea(size), ToRectF(*rect), opacity);
    // The context stays prepared for the element's next drawing calls, which would otherwise
    // replace pixels instead of blending.
    cairo_set_operator(m_context, CAIRO_OPERATOR_OVER);
    UnlockTextureBits(texture, 0, 0);
    return S_OK;
}

void Painter::DrawText(const TextBlock& block, ARGB color, int x, int y) {
    DrawTextBlock(Context(), block, Fade(color, m_place.opacity), x, y);
}
