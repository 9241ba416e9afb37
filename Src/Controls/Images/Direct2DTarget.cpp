/*
 * Collects the Direct2D objects behind a drawing target for one painting and makes bitmaps,
 * effects and shapes with them. Of returns an instance only when render target and factory are
 * there, so the other methods use both unchecked. The device context is optional, and
 * CreateGradientEffect gives null without it.
 */
#include "Src/Controls/Images/Direct2DTarget.h"

#include "Client/YW/Devices.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"

std::optional<Direct2DTarget> Direct2DTarget::Of(IYWDrawTarget& target) {
    // Textures are used when RenderKind is below 1, or when there is no wrap device and the
    // Direct2D level is below 2. With a wrap device the level does not matter.
    if (target.RenderKind() < 1 || (!Util::YW::GetUseWrapDevice() && Util::YW::GetDirect2DLevel() < 2)) return std::nullopt;
    Direct2DTarget objects;
    target.GetNative(ID2D1RenderTarget::Iid, objects.m_renderTarget.Out());
    target.GetNative(ID2D1Factory::Iid, objects.m_factory.Out());
    target.GetNative(ID2D1DeviceContext::Iid, objects.m_context.Out());
    objects.m_opacity = target.GetOpacity();
    return objects.m_renderTarget && objects.m_factory ? std::optional(objects) : std::nullopt;
}

CComPtr<ID2D1Bitmap> Direct2DTarget::Upload(const SkiaBitmap& bitmap) const {
    return m_renderTarget->CreateBitmap(bitmap.GetSize(), bitmap.GetPixels());
}

CComPtr<ID2D1Bitmap> Direct2DTarget::BlurMiddleThird(ID2D1Bitmap& bitmap) const {
    const RECT middle = MiddleThird(bitmap.GetPixelSize());
    const auto blurred = m_renderTarget->CreateCompatibleRenderTarget({Width(middle), Height(middle)});
    const auto context = QueryFor<ID2D1DeviceContext>(blurred);
    const auto blur = context ? context->CreateEffect(CLSID_D2D1GaussianBlur) : nullptr;
    if (!blur) return nullptr;
    blur->SetInput(&bitmap);
    blur->SetValue(0, kBackdropSigma);
    context->DrawImage(*blur, {middle.left, middle.top});
    return blurred->GetBitmap();
}

CComPtr<ID2D1Effect> Direct2DTarget::CreateGradientEffect() const {
    if (!m_context) return nullptr;
    // This succeeds once the effect is registered with the factory. Until then it fails, and the
    // lines below register it and ask again.
    if (const auto effect = m_context->CreateEffect(TransparentGradientEffect::ClassId)) return effect;
    const auto factory = QueryFor<ID2D1Factory1>(m_factory);
    if (!factory || FAILED(TransparentGradientEffect::Register(*factory))) return nullptr;
    // The registration leads to code in this module, so it has to end before the module goes. The
    // captured pointer keeps the factory alive until then.
    AtUnload([factory] { factory->UnregisterEffect(TransparentGradientEffect::ClassId); });
    return m_context->CreateEffect(TransparentGradientEffect::ClassId);
}

void Direct2DTarget::DrawGradientEffect(ID2D1Effect& effect, ID2D1Bitmap& bitmap, const GradientConstants& values) const {
    effect.SetInput(&bitmap);
    TransparentGradientEffect::SetValues(effect, values);
    m_context->DrawImage(effect);
}

CComPtr<ID2D1PathGeometry> Direct2DTarget::BuildCornerRadiiGeometry(const RectF& rect, const CornerRadii& radii,
                                                                    SIZE cutCorner) const {
    const auto geometry = m_factory->CreatePathGeometry();
    if (!geometry) return nullptr;
    const auto corners = RoundCorners(rect, radii);
    const bool isCut = cutCorner != SIZE{};
    if (isCut) {
        geometry->AddLine(rect.x, rect.y + cutCorner.cy);
        geometry->AddLine(rect.x + cutCorner.cx, rect.y);
    }
    // The cut has taken the place of the first corner, so the loop starts at the second. With a
    // cut of 10 by 20 in a rectangle at 0, 0 the line runs from 0, 20 to 10, 0, and three arcs
    // follow.
    for (const RoundedCorner& corner : std::span(corners).subspan(isCut)) {
        geometry->AddLine(corner.from.x, corner.from.y);
        geometry->AddArc(corner.to.x, corner.to.y);
    }
    return geometry;
}

void Direct2DTarget::Fill(const RectF& rect, const CornerRadii& radii, ID2D1Brush& brush) const {
    const SIZE first = radii.topLeft;
    // Four equal radii need no path geometry. For others, nothing is drawn when the geometry
    // cannot be made.
    if (radii == CornerRadii{first, first, first, first})
        m_renderTarget->FillRoundedRectangle(rect, first.cx, first.cy, brush);
    else if (const auto geometry = BuildCornerRadiiGeometry(rect, radii))
        m_renderTarget->FillGeometry(*geometry, brush);
}

void PlaceBrush(ID2D1BitmapBrush& brush, const PicturePlacement& placement) {
    brush.SetTransform(placement.scaleX, placement.scaleY, placement.offsetX, placement.offsetY);
}
