#include "Src/Controls/Images/PresentDrawing.h"

#include "Client/Mercato/Mercato.h"

namespace {

constexpr ARGB kBlack = 0xFF000000;

bool WantsBlurredBackdrop(const PresentLook& look) {
    return look.IsVertical() && business::GetRemoteConfigBoolean(L"pc_card_vertical_video_blur_background", false);
}

RECT FitInside(SIZE picture, SIZE box) {
    const auto heightAtFullWidth = static_cast<LONG>(int64_t{box.cx} * picture.cy / picture.cx);
    const SIZE size = heightAtFullWidth <= box.cy ? SIZE{box.cx, heightAtFullWidth}
                                                  : SIZE{static_cast<LONG>(int64_t{box.cy} * picture.cx / picture.cy), box.cy};
    const LONG x = (box.cx - size.cx) / 2, y = (box.cy - size.cy) / 2;
    return {x, y, x + size.cx, y + size.cy};
}

}  // namespace

void DrawFrameOnBlack(SkiaGraphics& graphics, SIZE size, const VideoFrameBits& bits, const PresentLook& look) {
    const RectF box = ToSkiaRectF({0, 0, size.cx, size.cy});
    graphics.FillRect(box, kBlack);
    const SkiaBitmap frame(const_cast<void*>(bits.pixels), bits.width, bits.height);
    if (frame.IsNull()) return;

    RECT place = FitInside(frame.GetSize(), size);
    if (WantsBlurredBackdrop(look)) {
        const RECT middle{bits.width / 3, bits.height / 3, 2 * bits.width / 3, 2 * bits.height / 3};
        graphics.DrawBitmap(frame, ToSkiaRectF(middle), box, {.blurX = 21, .blurY = 21});
        const float width = bits.width * ContainScale(frame.GetSize(), size) * look.zoom, left = (size.cx - width) / 2;
        place = {static_cast<LONG>(left), 0, static_cast<LONG>(static_cast<LONG>(width) + left), size.cy};
    }
    graphics.SetResizeMethod(ResizeMethod::Smooth);
    graphics.DrawBitmap(frame, frame.GetRect(), ToSkiaRectF(place));
}
