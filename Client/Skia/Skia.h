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
    SkiaBitmap(int width, int height);                  // transparent
    SkiaBitmap(void* pixels, int width, int height);    // draws into the caller's pixels, which outlive it
    SkiaBitmap(std::string_view picture, float scale);  // decodes a PNG, JPEG or the like; the scale is for drawings
    SkiaBitmap(const SkiaBitmap&) = delete;
    SkiaBitmap& operator=(const SkiaBitmap&) = delete;

    bool IsNull() const { return !m_pixels; }
    int GetWidth() const { return m_size.cx; }
    int GetHeight() const { return m_size.cy; }
    SIZE GetSize() const { return m_size; }
    RectF GetRect() const { return {0, 0, static_cast<float>(m_size.cx), static_cast<float>(m_size.cy)}; }
    uint32_t* GetPixels() const { return m_pixels; }

private:
    Picture m_own;
    SIZE m_size;
    uint32_t* m_pixels = nullptr;
};

class SkiaPath {
public:
    void AddRoundRect(const RectF& rect, float radiusX, float radiusY);

private:
    friend class SkiaGraphics;
    std::vector<std::function<void(cairo_t*)>> m_outlines;
};

struct BitmapEffects {
    BYTE alpha = 255;
    float blurX = 0, blurY = 0;  // standard deviations in pixels of the destination
};

class SkiaGraphics {
public:
    explicit SkiaGraphics(SkiaBitmap& bitmap);

    void SetClipPath(const SkiaPath& path);
    void FillRect(const RectF& rect, ARGB color);
    void FillRect(const RectF& rect, const LinearGradient& gradient);
    void StrokePath(const SkiaPath& path, float width, ARGB color);
    // Scales `source`, a part of the bitmap, into `destination`.
    void DrawBitmap(const SkiaBitmap& bitmap, const RectF& source, const RectF& destination, const BitmapEffects& effects = {});

private:
    void AddPath(const SkiaPath& path);

    std::unique_ptr<cairo_t, void (*)(cairo_t*)> m_context;
};
