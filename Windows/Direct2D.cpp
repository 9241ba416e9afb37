/*
 * Draws on a Cairo context what is asked for through the Direct2D interfaces. GetDirect2DObject is
 * the way in: it makes a factory, or a render target that in turn makes bitmaps, brushes and
 * effects. A fill puts a path on the context, turns it into the clip and has the brush paint
 * within. Bitmaps can share their picture with a texture or a compatible target, and draw nothing
 * once the graphics generation has moved on. Bitmaps, geometries and effects that are handed in
 * are cast statically to the program's own classes, so no other implementation may be passed.
 */
#include "Windows/Effects.h"

#include <cairo.h>

#include <cmath>

namespace {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

// Borrows the pixels without copying them, so the picture must outlive the surface and any Cairo
// source set from it. Rows lie without gaps, four bytes a pixel.
Surface SurfaceOver(Picture& picture) {
    return {cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(picture.pixels.data()), CAIRO_FORMAT_ARGB32,
                                                picture.width, picture.height, picture.width * 4),
            cairo_surface_destroy};
}

class Bitmap final : public IUnknownImpl<ID2D1Bitmap> {
public:
    explicit Bitmap(std::shared_ptr<Picture> picture) : m_picture(std::move(picture)) {}

    // Null for a size that IsBitmapSize refuses. A new picture starts as zeros, which is fully
    // transparent.
    static CComPtr<Bitmap> Make(SIZE size) {
        if (!IsBitmapSize(size.cx, size.cy)) return nullptr;
        return MakeCounted<Bitmap>(
            std::make_shared<Picture>(Picture{size.cx, size.cy, std::vector<uint32_t>(size.cx * size.cy)}));
    }
    // Null once its device is removed.
    static Picture* PixelsOf(ID2D1Bitmap* bitmap) {
        // Null in, null out. A bitmap made in generation 0 gives its picture until
        // RemoveGraphicsDevices counts up to 1, and null from then on, so whoever draws has to
        // check.
        const auto* const own = static_cast<Bitmap*>(bitmap);
        return own && own->m_generation == Standin::GetGraphicsGeneration() ? own->m_picture.get() : nullptr;
    }

    SIZE GetPixelSize() override { return {m_picture->width, m_picture->height}; }
    void CopyFromMemory(const void* pixels) override {
        // Reads width times height pixels without gaps between the rows: 40,000 bytes for 100 by
        // 100.
        std::memcpy(m_picture->pixels.data(), pixels, m_picture->pixels.size() * 4);
    }

private:
    // For a shared bitmap this is the texture's own picture, so a later copy into the texture
    // shows here without another call.
    const std::shared_ptr<Picture> m_picture;
    const int m_generation = Standin::GetGraphicsGeneration();
};

// What FillPath needs of a brush beyond its public interface: to paint all that the context's clip
// lets through. It may change the context's source, which FillPath restores.
struct Paint {
    virtual void PaintClip(cairo_t* context) = 0;

protected:
    ~Paint() = default;
};

template <class Interface>
class Brush : public IUnknownImpl<Interface>, public Paint {
public:
    void SetOpacity(float opacity) override { m_opacity = opacity; }

protected:
    float m_opacity = 1;
};

class BitmapBrush final : public Brush<ID2D1BitmapBrush> {
public:
    BitmapBrush(ID2D1Bitmap* bitmap, Sampling sampling) : m_bitmap(bitmap), m_sampling(sampling) {}

    CComPtr<ID2D1Bitmap> GetBitmap() override { return m_bitmap; }
    void SetBitmap(ID2D1Bitmap* bitmap) override { m_bitmap = bitmap; }
    void SetTransform(float scaleX, float scaleY, float offsetX, float offsetY) override {
        // Cairo's order is xx, yx, xy, yy, x0, y0. The matrix leads from the bitmap to the target.
        m_transform = {scaleX, 0, 0, scaleY, offsetX, offsetY};
    }

    void PaintClip(cairo_t* context) override {
        Picture* const picture = Bitmap::PixelsOf(m_bitmap);
        // Cairo wants the way back, from the target to the bitmap. With a scale of 2 and an offset
        // of 10, the target's 30 is the bitmap's (30 - 10) / 2 = 10. A scale of 0 has no way back,
        // and then nothing is painted.
        cairo_matrix_t toBitmap = m_transform;
        if (!picture || cairo_matrix_invert(&toBitmap) != CAIRO_STATUS_SUCCESS) return;
        // The context takes its own reference to the surface, so the temporary may end with this
        // line. It also makes a new pattern, so matrix, extend and filter have to be set again on
        // each call.
        cairo_set_source_surface(context, SurfaceOver(*picture).get(), 0, 0);
        cairo_pattern_t* const pattern = cairo_get_source(context);
        cairo_pattern_set_matrix(pattern, &toBitmap);
        // Without this the brush would be transparent beyond the bitmap's edges.
        cairo_pattern_set_extend(pattern, CAIRO_EXTEND_PAD);
        if (m_sampling == Sampling::NearestPixel) cairo_pattern_set_filter(pattern, CAIRO_FILTER_NEAREST);
        cairo_paint_with_alpha(context, m_opacity);
    }

private:
    CComPtr<ID2D1Bitmap> m_bitmap;
    const Sampling m_sampling;
    cairo_matrix_t m_transform{1, 0, 0, 1, 0, 0};
};

class ColorBrush final : public Brush<ID2D1SolidColorBrush> {
public:
    explicit ColorBrush(ARGB color) : m_color(color) {}

    void PaintClip(cairo_t* context) override {
        SetSourceColor(context, m_color);
        cairo_paint_with_alpha(context, m_opacity);
    }

private:
    const ARGB m_color;
};

class PathGeometry final : public IUnknownImpl<ID2D1PathGeometry> {
public:
    void AddLine(float x, float y) override { m_steps.push_back({x, y, false}); }
    void AddArc(float x, float y) override { m_steps.push_back({x, y, true}); }

    // Appends the steps to the context's path. While that is empty, the first line only moves to
    // its point, and cairo_clip closes the figure later, so no step back to the start is needed.
    // An arc must not come first: it would reckon from (0, 0).
    void AddTo(cairo_t* context) const {
        // How far toward the corner the control points of a curve lie that follows a quarter of an ellipse.
        constexpr double kPull = 0.5523;
        double fromX = 0, fromY = 0;
        for (const auto& [x, y, isArc] : m_steps) {
            // Clockwise with y growing downward, an arc sets out level when it goes right and down
            // or left and up, and upright otherwise. From (0, 0) to (10, 10) the corner is (10,
            // 0), and the control points are (5.523, 0) and (10, 4.477).
            const bool startsLevel = (x > fromX) == (y > fromY);
            const double cornerX = startsLevel ? x : fromX, cornerY = startsLevel ? fromY : y;
            if (isArc)
                cairo_curve_to(context, std::lerp(fromX, cornerX, kPull), std::lerp(fromY, cornerY, kPull),
                               std::lerp(x, cornerX, kPull), std::lerp(y, cornerY, kPull), x, y);
            else
                cairo_line_to(context, x, y);
            fromX = x, fromY = y;
        }
    }

private:
    struct Step {
        double x, y;
        bool isArc;
    };
    std::vector<Step> m_steps;
};

class Factory final : public IUnknownImpl<ID2D1Factory1> {
public:
    explicit Factory(bool hasEffects) : m_hasEffects(hasEffects) {}

    // Callers learn whether there are effects by asking for ID2D1Factory1, which is refused
    // without them.
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return m_hasEffects ? FindInterface<ID2D1Factory, ID2D1Factory1>(this, iid, out)
                            : FindInterface<ID2D1Factory>(this, iid, out);
    }
    CComPtr<ID2D1PathGeometry> CreatePathGeometry() override { return MakeCounted<PathGeometry>(); }
    HRESULT RegisterEffectFromString(REFCLSID effect, const std::wstring& document,
                                     std::span<const D2D1_PROPERTY_BINDING> bindings, D2D1EffectFactory* factory) override {
        // The registry belongs to the process, not to this factory, so render targets need no link
        // to the factory to create the effect.
        return Direct2DEffect::Register(effect, document, bindings, factory);
    }
    HRESULT UnregisterEffect(REFCLSID effect) override { return Direct2DEffect::Unregister(effect); }

private:
    const bool m_hasEffects;
};

class RenderTarget final : public IUnknownImpl<ID2D1DeviceContext, ID2D1BitmapRenderTarget> {
public:
    RenderTarget(OwnContext context, float dpi, bool hasEffects, CComPtr<Bitmap> bitmap = nullptr)
        : m_bitmap(std::move(bitmap)), m_context(std::move(context)), m_dpi(dpi), m_hasEffects(hasEffects) {}

    HRESULT QueryInterface(REFIID iid, void** out) override {
        return m_hasEffects ? FindInterface<ID2D1RenderTarget, ID2D1DeviceContext>(this, iid, out)
                            : FindInterface<ID2D1RenderTarget>(this, iid, out);
    }

    CComPtr<ID2D1Bitmap> CreateBitmap(SIZE size, const void* pixels) override {
        const auto bitmap = Bitmap::Make(size);
        if (bitmap) bitmap->CopyFromMemory(pixels);
        return bitmap;
    }
    CComPtr<ID2D1Bitmap> CreateSharedBitmap(ID3DTexture2D& texture) override {
        // No copy: the bitmap holds the texture's picture and keeps it alive even after the
        // texture is gone.
        return MakeCounted<Bitmap>(Standin::GetTexturePixels(texture));
    }
    CComPtr<ID2D1BitmapBrush> CreateBitmapBrush(ID2D1Bitmap* bitmap, Sampling sampling) override {
        return MakeCounted<BitmapBrush>(bitmap, sampling);
    }
    CComPtr<ID2D1SolidColorBrush> CreateSolidColorBrush(ARGB color) override { return MakeCounted<ColorBrush>(color); }
    CComPtr<ID2D1BitmapRenderTarget> CreateCompatibleRenderTarget(SIZE size) override {
        const auto bitmap = Bitmap::Make(size);
        if (!bitmap) return nullptr;
        // PixelsOf cannot give null here, as the bitmap has just been made in the current
        // generation.
        OwnContext context = OpenContext(Bitmap::PixelsOf(bitmap)->pixels.data(), size);
        return MakeCounted<RenderTarget>(std::move(context), m_dpi, m_hasEffects, bitmap);
    }
    CComPtr<ID2D1Effect> CreateEffect(REFCLSID effect) override { return Direct2DEffect::Create(effect); }
    CComPtr<ID2D1Bitmap> GetBitmap() override { return m_bitmap; }

    void FillRoundedRectangle(const RectF& rect, float radiusX, float radiusY, ID2D1Brush& brush) override {
        AddRoundRect(m_context.get(), rect, radiusX, radiusY);
        FillPath(brush);
    }
    void FillGeometry(ID2D1PathGeometry& geometry, ID2D1Brush& brush) override {
        static_cast<PathGeometry&>(geometry).AddTo(m_context.get());
        FillPath(brush);
    }
    void DrawBitmap(ID2D1Bitmap& bitmap, const RectF& destination, float opacity, const RectF& source) override {
        if (const Picture* const picture = Bitmap::PixelsOf(&bitmap))
            DrawPixels(m_context.get(), picture->pixels.data(), bitmap.GetPixelSize(), source, destination, opacity);
    }
    void DrawImage(ID2D1Effect& effect, POINT from) override {
        auto& own = static_cast<Direct2DEffect&>(effect);
        // Null without an input, or with one from before the devices were removed.
        const Picture* const input = Bitmap::PixelsOf(own.GetInput());
        if (!input) return;
        double left, top, right, bottom;
        cairo_clip_extents(m_context.get(), &left, &top, &right, &bottom);
        // From the target's coordinates to the output's: with from.x at 5, a clip from 0 to 100
        // asks for 5 to 105. So Render can leave out what the clip hides.
        const auto ofOutput = [](double visible, LONG start) { return static_cast<LONG>(visible) + start; };
        auto [output, corner] = own.Render(
            *input, {ofOutput(left, from.x), ofOutput(top, from.y), ofOutput(right, from.x), ofOutput(bottom, from.y)}, m_dpi);
        if (output.pixels.empty()) return;
        cairo_save(m_context.get());
        // The way back: output that begins at 8 is drawn at 3 when from.x is 5. The source points
        // into the pixels of output, so the restore below has to drop it before output goes out of
        // scope.
        cairo_set_source_surface(m_context.get(), SurfaceOver(output).get(), corner.x - from.x, corner.y - from.y);
        cairo_paint(m_context.get());
        cairo_restore(m_context.get());
    }

private:
    // Fills the path that the caller has just added. The clip uses the path up, which the restore
    // would not do, since Cairo keeps the path out of its saved state. The restore takes back the
    // clip and the source; without it, each fill would narrow the clip for the next.
    void FillPath(ID2D1Brush& brush) {
        cairo_save(m_context.get());
        cairo_clip(m_context.get());
        // Crosses over from the public interface to Paint, and throws std::bad_cast for a brush
        // that does not have it.
        dynamic_cast<Paint&>(brush).PaintClip(m_context.get());
        cairo_restore(m_context.get());
    }

    const CComPtr<Bitmap> m_bitmap;  // of a compatible target
    // Declared after m_bitmap and so destroyed before it, as the context of a compatible target
    // draws into that bitmap's pixels.
    const OwnContext m_context;
    // Only handed on to effects and compatible targets; nothing here scales by it.
    const float m_dpi;
    const bool m_hasEffects;
};

}  // namespace

// Only the id of ID2D1Factory makes a factory; ID2D1Factory1 is then asked of that factory. A
// render target takes its own reference to the context, so the caller keeps the one it has. A
// temporary holds the new object until the statement ends, and after that it lives through the
// interface that QueryInterface handed out.
HRESULT Standin::GetDirect2DObject(cairo_t* context, float dpi, bool hasEffects, REFIID iid, void** out) {
    if (iid == ID2D1Factory::Iid) return MakeCounted<Factory>(hasEffects)->QueryInterface(iid, out);
    return MakeCounted<RenderTarget>(OwnContext(cairo_reference(context), cairo_destroy), dpi, hasEffects)
        ->QueryInterface(iid, out);
}
