/*
 * Draws on 32-bit pixels in memory through cairo. SkiaBitmap holds the pixels or points at the
 * caller's, and SkiaGraphics opens a cairo context on them. SkiaPath holds no geometry of its own
 * kind, just a list of functions that add their outline to a context when SkiaGraphics strokes or
 * clips with the path. The context keeps its clip between calls, so SetClipPath bears on whatever
 * is drawn after it.
 */
#include "Client/Skia/Skia.h"

#include "Windows/Blur.h"

#include <cairo.h>

#include <cmath>
#include <numbers>

SkiaBitmap::SkiaBitmap(int width, int height) {
    if (!IsBitmapSize(width, height)) return;
    m_own.pixels.resize(static_cast<size_t>(width) * height);
    m_size = {width, height};
    m_pixels = m_own.pixels.data();
}

SkiaBitmap::SkiaBitmap(std::string_view picture) {
    if (!DecodePicture(picture.data(), picture.size(), 1, &m_own)) return;
    m_size = {m_own.width, m_own.height};
    m_pixels = m_own.pixels.data();
}

// Members are set up in the order of their declaration, m_own first, so the size and the pointer
// are read from the picture after it has moved in.
SkiaBitmap::SkiaBitmap(Picture picture)
    : m_own(std::move(picture)), m_size{m_own.width, m_own.height}, m_pixels(m_own.pixels.data()) {}

SkiaBitmap::SkiaBitmap(void* pixels, int width, int height) {
    if (!pixels || !IsBitmapSize(width, height)) return;
    m_size = {width, height};
    m_pixels = static_cast<uint32_t*>(pixels);
}

void SkiaPath::AddRoundRect(const RectF& rect, float radiusX, float radiusY) {
    m_outlines.push_back([=](cairo_t* context) { ::AddRoundRect(context, rect, radiusX, radiusY); });
}

void SkiaPath::AddArc(const RectF& oval, float start, float sweep) {
    // A scale of 0 would put the cairo context into an error state, after which it draws nothing
    // more.
    if (oval.width <= 0 || oval.height <= 0) return;
    m_outlines.push_back([=](cairo_t* context) {
        constexpr double kDegree = std::numbers::pi / 180;
        // The arc is a part of the unit circle, stretched to the oval. The restore comes before
        // any stroke, so the pen is not stretched with it. From 0 with a sweep of 90, it runs from
        // the right end to the bottom.
        cairo_save(context);
        cairo_translate(context, oval.x + oval.width / 2, oval.y + oval.height / 2);
        cairo_scale(context, oval.width / 2, oval.height / 2);
        // Without a new sub-path, cairo would join the arc to the outline before it by a line.
        cairo_new_sub_path(context);
        cairo_arc(context, 0, 0, 1, start * kDegree, (start + sweep) * kDegree);
        cairo_close_path(context);
        cairo_restore(context);
    });
}

void SkiaPath::AddPolygon(std::vector<SkiaPointF> points) {
    m_outlines.push_back([points = std::move(points)](cairo_t* context) {
        cairo_new_sub_path(context);
        // With no current point, the first cairo_line_to acts as a move.
        for (const SkiaPointF& point : points) cairo_line_to(context, point.x, point.y);
        cairo_close_path(context);
    });
}

SkiaGraphics::SkiaGraphics(SkiaBitmap& bitmap) : m_context(OpenContext(bitmap.GetPixels(), bitmap.GetSize())) {}

void SkiaGraphics::SetClipPath(const SkiaPath& path, ClipOperation operation) {
    cairo_t* const context = m_context.get();
    if (operation == ClipOperation::Replace) {
        // CutOut does not reset the clip, and cairo_clip intersects, so several cuts add up.
        cairo_reset_clip(context);
    } else {
        // The whole bitmap with the path as a hole in it.
        cairo_surface_t* const surface = cairo_get_target(context);
        cairo_rectangle(context, 0, 0, cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
        cairo_set_fill_rule(context, CAIRO_FILL_RULE_EVEN_ODD);
    }
    AddPath(path);
    cairo_clip(context);
    // The fill rule stays with the context. Left at even-odd, it would make holes where the
    // outlines of a later path overlap.
    cairo_set_fill_rule(context, CAIRO_FILL_RULE_WINDING);
}

void SkiaGraphics::FillRect(const RectF& rect, ARGB color) {
    SetSourceColor(m_context.get(), color);
    cairo_rectangle(m_context.get(), rect.x, rect.y, rect.width, rect.height);
    cairo_fill(m_context.get());
}

void SkiaGraphics::FillRect(const RectF& rect, const LinearGradient& gradient) {
    SetSourceGradient(m_context.get(), gradient);
    cairo_rectangle(m_context.get(), rect.x, rect.y, rect.width, rect.height);
    cairo_fill(m_context.get());
}

void SkiaGraphics::StrokePath(const SkiaPath& path, float width, ARGB color) {
    SetSourceColor(m_context.get(), color);
    cairo_set_line_width(m_context.get(), width);
    AddPath(path);
    cairo_stroke(m_context.get());
}

void SkiaGraphics::DrawBitmap(const SkiaBitmap& bitmap, const RectF& source, const RectF& destination, const BlurFilter& blur) {
    if (blur.sigmaX <= 0 && blur.sigmaY <= 0)
        return DrawPixels(m_context.get(), bitmap.GetPixels(), bitmap.GetSize(), source, destination, 1,
                          m_resizeMethod == ResizeMethod::Sharp ? Sampling::NearestPixel : Sampling::Smooth);

    // A wide blur leaves no detail, so a smaller copy gives the same picture much sooner.
    constexpr float kSmallestSigma = 5.5;  // what three boxes of eleven pixels give
    // A sigma of 22 gives a shrink of 4, so a destination 400 wide is blurred as a copy 100 wide
    // with a sigma of 5.5. Below 5.5 the shrink stays 1 and the copy has the size of the
    // destination.
    const float shrinkX = std::max(blur.sigmaX / kSmallestSigma, 1.f), shrinkY = std::max(blur.sigmaY / kSmallestSigma, 1.f);
    SkiaBitmap scaled(static_cast<int>(std::ceil(destination.width / shrinkX)),
                      static_cast<int>(std::ceil(destination.height / shrinkY)));
    if (scaled.IsNull()) return;
    // This inner call has no blur, so it takes the short way above and ends there. A new
    // SkiaGraphics has the default resize method, so a blurred picture is scaled smoothly even
    // when this object is set to Sharp.
    SkiaGraphics(scaled).DrawBitmap(bitmap, source, scaled.GetRect());
    BlurPixels(scaled.GetPixels(), scaled.GetSize(), blur.sigmaX / shrinkX, blur.sigmaY / shrinkY);
    DrawPixels(m_context.get(), scaled.GetPixels(), scaled.GetSize(), scaled.GetRect(), destination);
}

void SkiaGraphics::DrawString(std::wstring_view text, SkiaPointF corner, const FontSpec& font, ARGB color) {
    DrawTextBlock(m_context.get(), {.font = font, .text = text}, color, corner.x, corner.y);
}

void SkiaGraphics::AddPath(const SkiaPath& path) {
    for (const auto& addOutline : path.m_outlines) addOutline(m_context.get());
}
