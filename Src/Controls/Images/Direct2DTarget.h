// The road with Direct2D: the objects behind the drawing target during one painting, and what several controls draw with them.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Src/Controls/Images/PictureGeometry.h"
#include "Src/Controls/Images/TransparentGradientEffect.h"

class Direct2DTarget {
public:
    // None when the element has to draw through textures.
    static std::optional<Direct2DTarget> Of(IYWDrawTarget& target);

    ID2D1RenderTarget* operator->() const { return m_renderTarget; }
    float GetOpacity() const { return m_opacity; }  // of the element and its parents; brushes have to apply it

    CComPtr<ID2D1Bitmap> Upload(const SkiaBitmap& bitmap) const;
    // Null where Direct2D has no effects.
    CComPtr<ID2D1Bitmap> BlurMiddleThird(ID2D1Bitmap& bitmap) const;
    CComPtr<ID2D1Effect> CreateGradientEffect() const;
    void DrawGradientEffect(ID2D1Effect& effect, ID2D1Bitmap& bitmap, const GradientConstants& values) const;

    // With a cut corner the top left one is no arc but a straight line.
    CComPtr<ID2D1PathGeometry> BuildCornerRadiiGeometry(const RectF& rect, const CornerRadii& radii, SIZE cutCorner = {}) const;
    void Fill(const RectF& rect, const CornerRadii& radii, ID2D1Brush& brush) const;

private:
    CComPtr<ID2D1RenderTarget> m_renderTarget;
    CComPtr<ID2D1Factory> m_factory;
    CComPtr<ID2D1DeviceContext> m_context;  // may be missing
    float m_opacity = 1;
};

constexpr float kBackdropSigma = 3, kBackdropOpacity = 0.9f;

void PlaceBrush(ID2D1BitmapBrush& brush, const PicturePlacement& placement);
