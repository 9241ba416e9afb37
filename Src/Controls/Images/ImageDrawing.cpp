/*
 * Paints a decoded frame in one of two ways: DrawImageTexture draws it in memory into a texture,
 * while Direct2DImagePainting fills shapes with a bitmap brush. Draw chooses between a cut shape,
 * faded edges and the ordinary picture with or without a blurred backdrop. Shape, effect and
 * backdrop brush go through the control's cache, so later paintings can reuse them.
 */
#include "Src/Controls/Images/ImageDrawing.h"

namespace {

// Four arcs around the octagon of their ends.
SkiaPath MakeRoundedPath(const RectF& rect, const CornerRadii& radii) {
    SkiaPath path;
    std::vector<SkiaPointF> octagon;
    // Angles run clockwise from the right, so -180 to -90 is the top left corner. The corners have
    // to come in the order top left, top right, bottom right, bottom left. The arcs alone would
    // leave the middle empty, which the octagon fills.
    float start = -180;
    for (const RoundedCorner& corner : RoundCorners(rect, radii)) {
        path.AddArc(corner.oval, start, 90);
        start += 90;
        octagon.insert(octagon.end(), {corner.from, corner.to});
    }
    path.AddPolygon(std::move(octagon));
    return path;
}

// The middle of the picture covers the box. Only a picture that is cut above and below fades, to both sides and the bottom.
GradientConstants ChooseEdgeFade(SIZE picture, SIZE box, float alpha) {
    GradientConstants values{.renderTargetWidth = static_cast<float>(box.cx),
                             .renderTargetHeight = static_cast<float>(box.cy),
                             .alpha = alpha,
                             .scale = CoverScale(picture, box)};
    if (IsWider(picture, box)) {
        // The visible share of the width, centered: a picture of 200 by 100 in a box of 100 by 100
        // at scale 1 gives 0.5, and uBegin becomes 0.25.
        values.viewportRight = box.cx / (values.scale * picture.cx);
        values.uBegin = (1 - values.viewportRight) / 2;
    } else {
        values.viewportBottom = box.cy / (values.scale * picture.cy);
        values.vBegin = (1 - values.viewportBottom) / 2;
        values.left = values.right = 200;
        // Shrinks with the visible share of the height: when half of it shows, this is 120.
        values.bottom = 240 * values.viewportBottom;
    }
    return values;
}

}  // namespace

OwnTexture DrawImageTexture(const DecodedFrame& frame, SIZE size, const ImageLook& look) {
    OwnTexture texture = MakeTexture(size);
    DrawIntoTexture(texture.get(), [&](SkiaGraphics& graphics) {
        const auto [source, destination] = FitPicture(look.scaleMode, frame.bitmap->GetSize(), size);
        graphics.SetResizeMethod(frame.isQrCode ? ResizeMethod::Sharp : look.resizeMethod);
        // The corners are rounded on the area the picture takes, which need not be the whole
        // texture. The cut triangle below is measured from the texture's own corner.
        graphics.SetClipPath(MakeRoundedPath(ToRectF(destination), look.Corners()));
        if (look.HasCutCorner()) {
            SkiaPath triangle;
            triangle.AddPolygon({{0, 0}, {0, static_cast<float>(look.cutCorner.cy)}, {static_cast<float>(look.cutCorner.cx), 0}});
            graphics.SetClipPath(triangle, ClipOperation::CutOut);
        }
        graphics.DrawBitmap(*frame.bitmap, ToRectF(source), ToRectF(destination));
    });
    // Opaque pixels are not enough: rounded corners or uncovered margins leave transparent places
    // in the texture.
    if (frame.isOpaque && look.FillsRectangle()) MarkTextureOpaque(texture.get());
    return texture;
}

// False means that the shape or the effect could not be made and nothing was drawn. A missing
// backdrop is no failure, and the picture is drawn without it. A cut corner goes before faded
// edges, and both leave out the backdrop.
bool Direct2DImagePainting::Draw(ID2D1BitmapBrush& picture) const {
    const CComPtr<ID2D1Bitmap> bitmap = picture.GetBitmap();
    picture.SetOpacity(target.GetOpacity());
    if (look.HasCutCorner()) return FillCutShape(picture);
    if (look.edgeFade == 1) return DrawWithFadedEdges(*bitmap);

    if (look.blurBackdrop) FillBackdrop(*bitmap);
    // In these modes the backdrop carries the rounded corners and the picture on it keeps square
    // ones. The test is a range, so it depends on the order of the ScaleMode values.
    const bool liesOnBackdrop =
        look.blurBackdrop && look.scaleMode >= ScaleMode::ContainBottomLeft && look.scaleMode <= ScaleMode::FitWidth;
    const PicturePlacement placement = PlacePicture(look.scaleMode, bitmap->GetPixelSize(), size);
    PlaceBrush(picture, placement);
    target.Fill(CoveredArea(placement, bitmap->GetPixelSize(), size), liesOnBackdrop ? CornerRadii{} : look.Corners(), picture);
    return true;
}

// This shape knows neither scale modes nor corners of their own.
bool Direct2DImagePainting::FillCutShape(ID2D1BitmapBrush& picture) const {
    // A cached shape is returned without comparing size, radius or cut corner, so the entry has to
    // be dropped when one of them changes.
    const auto shape = cache.FindOrMake<ID2D1PathGeometry>(CacheEntry::Shape, [&] {
        return target.BuildCornerRadiiGeometry(WholeArea(size), {{}, look.radius, look.radius, look.radius}, look.cutCorner);
    });
    if (!shape) return false;
    PlaceBrush(picture, PlacePicture(ScaleMode::Stretch, picture.GetBitmap()->GetPixelSize(), size));
    target->FillGeometry(*shape, picture);
    return true;
}

bool Direct2DImagePainting::DrawWithFadedEdges(ID2D1Bitmap& picture) const {
    const auto effect = cache.FindOrMake<ID2D1Effect>(CacheEntry::Effect, [&] { return target.CreateGradientEffect(); });
    if (!effect) return false;
    // The effect draws without a brush, so the element's opacity has to go into its alpha value.
    target.DrawGradientEffect(*effect, picture, ChooseEdgeFade(picture.GetPixelSize(), size, look.alpha * target.GetOpacity()));
    return true;
}

void Direct2DImagePainting::FillBackdrop(ID2D1Bitmap& picture) const {
    const auto brush = cache.FindOrMake<ID2D1BitmapBrush>(CacheEntry::BackdropBrush, [&] {
        const auto blurred = BlurRegion(picture);
        return blurred ? target->CreateBitmapBrush(blurred) : nullptr;
    });
    if (!brush) return;
    // The cached brush outlives one painting while the element's opacity may change, so it is set
    // each time: at 0.5 it becomes 0.45.
    brush->SetOpacity(kBackdropOpacity * target.GetOpacity());
    PlaceBrush(*brush, PlacePicture(ScaleMode::Cover, brush->GetBitmap()->GetPixelSize(), size));
    target.Fill(WholeArea(size), look.Corners(), *brush);
}

CComPtr<ID2D1Bitmap> Direct2DImagePainting::BlurRegion(ID2D1Bitmap& picture) const {
    // Without effects in Direct2D the same part is blurred in memory from the decoded frame and
    // uploaded. When that bitmap is gone too, the result is null and FillBackdrop draws nothing.
    if (const auto blurred = target.BlurMiddleThird(picture); blurred || !frame.bitmap) return blurred;
    const RECT middle = MiddleThird(frame.bitmap->GetSize());
    SkiaBitmap blurred(Width(middle), Height(middle));
    SkiaGraphics(blurred).DrawBitmap(*frame.bitmap, ToRectF(middle), blurred.GetRect(),
                                     {.sigmaX = kBackdropSigma, .sigmaY = kBackdropSigma});
    return target.Upload(blurred);
}
