// The client's drawing library: pictures, outlines and effects on bitmaps, for controls that paint themselves.
//
// Any thread; one thread uses an object at a time.
#pragma once

#include "Windows/Graphics.h"

#include <functional>
#include <memory>
#include <vector>

// 32-bit pixels, its own or somebody else's. Null, with no size, when it could not be made.
class SkiaBitmap {
public:
    SkiaBitmap(int width, int height);                // transparent
    SkiaBitmap(void* pixels, int width, int height);  // draws into the caller's pixels, which outlive it
    explicit SkiaBitmap(std::string_view picture);    // decodes a PNG, JPEG or the like
    explicit SkiaBitmap(Picture picture);
    SkiaBitmap(const SkiaBitmap&) = delete;
    SkiaBitmap& operator=(const SkiaBitmap&) = delete;

    bool IsNull() const { return !m_pixels; }
    int GetWidth() const { return m_size.cx; }
    int GetHeight() const { return m_size.cy; }
    SIZE GetSize() const { return m_size; }
    RectF GetRect() const { return WholeArea(m_size); }
    uint32_t* GetPixels() const { return m_pixels; }

private:
    Picture m_own;
    SIZE m_size;
    uint32_t* m_pixels = nullptr;
};

struct SkiaPointF {
    float x{}, y{};
};

// Outlines. What lies inside any of them belongs to the path.
class SkiaPath {
public:
    void AddRoundRect(const RectF& rect, float radiusX, float radiusY);  // a plain rectangle when a radius is 0
    void AddEllipse(const RectF& rect) { AddRoundRect(rect, rect.width, rect.height); }
    // A part of the oval's edge, closed by a straight line. Degrees, clockwise, 0 at the right.
    void AddArc(const RectF& oval, float start, float sweep);
    void AddPolygon(std::vector<SkiaPointF> points);

private:
    friend class SkiaGraphics;
    std::vector<std::function<void(cairo_t*)>> m_outlines;
};

// A Gaussian blur, by its standard deviations in pixels of the destination.
struct BlurFilter {
    float sigmaX = 0, sigmaY = 0;
};

enum class ClipOperation { CutOut = 0, Replace = 5 };

// Only Sharp keeps the edges of pixels; all others scale smoothly.
enum class ResizeMethod : LONG { Default = -1, Sharp = 3, Smooth = 4, Best = 6 };

class SkiaGraphics {
public:
    explicit SkiaGraphics(SkiaBitmap& bitmap);

    void SetClipPath(const SkiaPath& path, ClipOperation operation = ClipOperation::Replace);
    void SetResizeMethod(ResizeMethod method) { m_resizeMethod = method; }
    void FillRect(const RectF& rect, ARGB color);
    void FillRect(const RectF& rect, const LinearGradient& gradient);
    void StrokePath(const SkiaPath& path, float width, ARGB color);
    // Scales `source`, a part of the bitmap, into `destination`.
    void DrawBitmap(const SkiaBitmap& bitmap, const RectF& source, const RectF& destination, const BlurFilter& blur = {});
    // One line from its left top corner; MeasureText tells its size. On the user-interface thread only.
    void DrawString(std::wstring_view text, SkiaPointF corner, const FontSpec& font, ARGB color);

private:
    void AddPath(const SkiaPath& path);

    OwnContext m_context;
    ResizeMethod m_resizeMethod = ResizeMethod::Default;
};
