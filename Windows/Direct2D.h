// As much of Direct2D as the picture controls use, over Cairo. Lengths are pixels; what cannot be made is null. On the
// user-interface thread only.
#pragma once

#include "Windows/Direct2DEffects.h"
#include "Windows/Direct3D.h"

struct ID2D1Bitmap : virtual IUnknown {
    static constexpr IID Iid = "{A2296057-EA42-4099-983B-539FB6505426}"_guid;
    virtual SIZE GetPixelSize() = 0;
    virtual void CopyFromMemory(const void* pixels) = 0;  // all of them
};

struct ID2D1Brush : virtual IUnknown {
    virtual void SetOpacity(float opacity) = 0;
};

// Beyond the bitmap its edges go on.
struct ID2D1BitmapBrush : ID2D1Brush {
    static constexpr IID Iid = "{2CD906AA-12E2-11DC-9FED-001143A055F9}"_guid;
    virtual CComPtr<ID2D1Bitmap> GetBitmap() = 0;
    virtual void SetBitmap(ID2D1Bitmap* bitmap) = 0;
    virtual void SetTransform(float scaleX, float scaleY, float offsetX, float offsetY) = 0;
};

struct ID2D1SolidColorBrush : ID2D1Brush {
    static constexpr IID Iid = "{2CD906A9-12E2-11DC-9FED-001143A055F9}"_guid;
};

// One closed figure, which starts with its first line.
struct ID2D1PathGeometry : virtual IUnknown {
    static constexpr IID Iid = "{2CD906A5-12E2-11DC-9FED-001143A055F9}"_guid;
    virtual void AddLine(float x, float y) = 0;
    virtual void AddArc(float x, float y) = 0;  // a quarter of an upright ellipse, clockwise
};

struct ID2D1Effect : virtual IUnknown {
    static constexpr IID Iid = "{28211A43-7D89-476F-8181-2D6159B220AD}"_guid;
    virtual void SetInput(ID2D1Bitmap* bitmap) = 0;
    virtual HRESULT SetValue(UINT index, const void* data, UINT size) = 0;
    HRESULT SetValue(UINT index, float value) { return SetValue(index, &value, sizeof value); }
};

// Its value 0 is the standard deviation.
constexpr CLSID CLSID_D2D1GaussianBlur = "{1FEB6D69-2FE6-4AC9-8C58-1D7F93E7A6A5}"_guid;

struct ID2D1BitmapRenderTarget;

struct ID2D1RenderTarget : virtual IUnknown {
    static constexpr IID Iid = "{2CD90694-12E2-11DC-9FED-001143A055F9}"_guid;
    virtual CComPtr<ID2D1Bitmap> CreateBitmap(SIZE size, const void* pixels) = 0;  // a copy
    virtual CComPtr<ID2D1Bitmap> CreateSharedBitmap(ID3DTexture2D& texture) = 0;   // shows what the texture holds at any time
    virtual CComPtr<ID2D1BitmapBrush> CreateBitmapBrush(ID2D1Bitmap* bitmap, Sampling sampling = Sampling::Smooth) = 0;
    virtual CComPtr<ID2D1SolidColorBrush> CreateSolidColorBrush(ARGB color) = 0;
    virtual CComPtr<ID2D1BitmapRenderTarget> CreateCompatibleRenderTarget(SIZE size) = 0;

    // Edges are smooth.
    virtual void FillRoundedRectangle(const RectF& rect, float radiusX, float radiusY, ID2D1Brush& brush) = 0;
    void FillRectangle(const RectF& rect, ID2D1Brush& brush) { FillRoundedRectangle(rect, 0, 0, brush); }
    void FillEllipse(const RectF& rect, ID2D1Brush& brush) { FillRoundedRectangle(rect, rect.width, rect.height, brush); }
    virtual void FillGeometry(ID2D1PathGeometry& geometry, ID2D1Brush& brush) = 0;
    virtual void DrawBitmap(ID2D1Bitmap& bitmap, const RectF& destination, float opacity, const RectF& source) = 0;
};

struct ID2D1BitmapRenderTarget : virtual ID2D1RenderTarget {
    static constexpr IID Iid = "{2CD90695-12E2-11DC-9FED-001143A055F9}"_guid;
    virtual CComPtr<ID2D1Bitmap> GetBitmap() = 0;
};

// Render targets answer it where Direct2D has effects.
struct ID2D1DeviceContext : virtual ID2D1RenderTarget {
    static constexpr IID Iid = "{E8F7FE7A-191C-466D-AD95-975678BDA998}"_guid;
    virtual CComPtr<ID2D1Effect> CreateEffect(REFCLSID effect) = 0;
    // The effect's output, with that point of it at the target's corner.
    virtual void DrawImage(ID2D1Effect& effect, POINT from = {}) = 0;
};

struct ID2D1Factory : virtual IUnknown {
    static constexpr IID Iid = "{06152247-6F50-465A-9245-118BFD3B6007}"_guid;
    virtual CComPtr<ID2D1PathGeometry> CreatePathGeometry() = 0;
};

struct ID2D1Factory1 : ID2D1Factory {
    static constexpr IID Iid = "{BB12D362-DAEE-4B9A-AA1D-14BA401CFA1F}"_guid;
    // The document gives the defaults of the properties, the bindings their order.
    virtual HRESULT RegisterEffectFromString(REFCLSID effect, const std::wstring& document,
                                             std::span<const D2D1_PROPERTY_BINDING> bindings, D2D1EffectFactory* factory) = 0;
    virtual HRESULT UnregisterEffect(REFCLSID effect) = 0;
};

namespace Standin {

// The render target, device context or factory for a context of Cairo.
HRESULT GetDirect2DObject(cairo_t* context, float dpi, bool hasEffects, REFIID iid, void** out);

}  // namespace Standin
