#include "Src/Controls/Images/ImageDrawing.h"

namespace {

// Four arcs around the octagon of their ends.
SkiaPath MakeRoundedPath(const RectF& rect, const CornerRadii& radii) {
    SkiaPath path;
    std::vector<SkiaPointF> octagon;
    float start = -180;
    for (const RoundedCorner& corner : RoundCorners(rect, radii)) {
        path.AddArc(corner.oval, start, 90);
        start += 90;
        octagon.insert(octagon.end(), {corner.from, corner.to});
    }
    path.AddPolygon(std::move(octagon));
    return path;
}

}  // namespace

OwnTexture DrawImageTexture(const DecodedFrame& frame, SIZE size, const ImageLook& look) {
    OwnTexture texture = MakeTexture(size);
    DrawIntoTexture(texture.get(), [&](SkiaGraphics& graphics) {
        const auto [source, destination] = FitPicture(look.scaleMode, frame.bitmap->GetSize(), size);
        graphics.SetResizeMethod(frame.isQrCode ? ResizeMethod::Sharp : look.resizeMethod);
        graphics.SetClipPath(MakeRoundedPath(ToSkiaRectF(destination), look.Corners()));
        if (look.HasCutCorner()) {
            SkiaPath triangle;
            triangle.AddPolygon({{0, 0}, {0, static_cast<float>(look.cutCorner.cy)}, {static_cast<float>(look.cutCorner.cx), 0}});
            graphics.SetClipPath(triangle, ClipOperation::CutOut);
        }
        graphics.DrawBitmap(*frame.bitmap, ToSkiaRectF(source), ToSkiaRectF(destination));
    });
    return texture;
}
