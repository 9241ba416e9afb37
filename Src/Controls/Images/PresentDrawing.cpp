/*
 * Draws one frame into a box of pixels, on a Skia surface or with Direct2D. The Skia way lays
 * black, then perhaps a blurred backdrop, then the sharp frame. The Direct2D way either hands the
 * frame to the gradient effect or fills shapes with brushes from the cache, background first. A
 * false answer tells the caller to try another way.
 */
#include "Src/Controls/Images/PresentDrawing.h"

#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"

namespace {

constexpr ARGB kBlack = 0xFF000000;

// The setting is asked for only when the video is upright; without a stored value there is no
// backdrop.
bool WantsBlurredBackdrop(const PresentLook& look) {
    return look.IsVertical() && business::GetRemoteConfigBoolean(L"pc_card_vertical_video_blur_background", false);
}

// Both sides of the picture must be above 0, as they divide. 1920x1080 in 1000x1000 gives a height
// of 562 at full width, which fits, so y is 219. The products are taken in 64 bits because two
// large sides would overflow a LONG.
RECT FitInside(SIZE picture, SIZE box) {
    const auto heightAtFullWidth = static_cast<LONG>(int64_t{box.cx} * picture.cy / picture.cx);
    const SIZE size = heightAtFullWidth <= box.cy ? SIZE{box.cx, heightAtFullWidth}
                                                  : SIZE{static_cast<LONG>(int64_t{box.cy} * picture.cx / picture.cy), box.cy};
    const LONG x = (box.cx - size.cx) / 2, y = (box.cy - size.cy) / 2;
    return {x, y, x + size.cx, y + size.cy};
}

}  // namespace

void DrawFrameOnBlack(SkiaGraphics& graphics, SIZE size, const VideoFrameBits& bits, const PresentLook& look) {
    const RectF box = WholeArea(size);
    // Comes before the test for a usable frame, so that without one the surface is still black
    // instead of keeping old pixels.
    graphics.FillRect(box, kBlack);
    const SkiaBitmap frame(const_cast<void*>(bits.pixels), bits.width, bits.height);
    if (frame.IsNull()) return;

    RECT place = FitInside(frame.GetSize(), size);
    if (WantsBlurredBackdrop(look)) {
        graphics.DrawBitmap(frame, ToRectF(MiddleThird(frame.GetSize())), box, {.sigmaX = 21, .sigmaY = 21});
        // 720x1280 in a box of 1280x720 with zoom 1: the scale is 0.5625, the width 405 and left
        // 437.5, so the frame goes from 437 to 842 over the full height.
        const float width = bits.width * ContainScale(frame.GetSize(), size) * look.zoom, left = (size.cx - width) / 2;
        place = {static_cast<LONG>(left), 0, static_cast<LONG>(static_cast<LONG>(width) + left), size.cy};
    }
    graphics.SetResizeMethod(ResizeMethod::Smooth);
    graphics.DrawBitmap(frame, frame.GetRect(), ToRectF(place));
}

// Uses neither the cache nor zoom, fill mode or radii.
bool Direct2DFramePainting::DrawThroughEffect(ID2D1Bitmap& frame) const {
    const auto effect = target.CreateGradientEffect();
    if (!effect) return false;
    const RectF box = WholeArea(size);
    target.DrawGradientEffect(*effect, frame,
                              {.renderTargetWidth = box.width, .renderTargetHeight = box.height, .alpha = look.opacity});
    return true;
}

bool Direct2DFramePainting::DrawInShape(ID2D1Bitmap& frame) const {
    if (!cache.HasDirect2DCache()) return false;
    const bool isRounded = look.drawMode == PresentDrawMode::RoundedCorners;
    const bool fitsInside = look.IsVertical() || look.fillMode == PresentFillMode::FitOnBlack;
    // Cover at zoom 1 leaves no room around the frame, so only a frame that fits inside gets a
    // background.
    if (fitsInside) FillBackground(frame, isRounded ? look.radii : CornerRadii{});

    const SIZE picture = frame.GetPixelSize();
    const PicturePlacement placement =
        PlaceCentered(picture, size, (fitsInside ? ContainScale : CoverScale)(picture, size) * look.zoom);
    // Must follow FillBackground: both take the same cached brush, and this call gives it a new
    // bitmap, opacity and placement.
    const auto brush = GetBrush(frame, look.opacity * target.GetOpacity(), placement);
    if (!brush) return false;
    const RectF placed = PlacedArea(placement, picture), fullHeight{placed.x, 0, placed.width, static_cast<float>(size.cy)};
    // For an upright video the radii shape the background alone; the frame on it keeps square
    // corners.
    if (isRounded && !look.IsVertical())
        target.Fill(CoveredArea(placement, picture, size), look.radii, *brush);
    else
        target->FillRectangle(fitsInside && !look.IsVertical() ? placed : fullHeight, *brush);
    return true;
}

void Direct2DFramePainting::FillBackground(ID2D1Bitmap& frame, const CornerRadii& corners) const {
    CComPtr<ID2D1Brush> brush;
    // A null here, whether the backdrop is unwanted or could not be made, leads to plain black.
    if (const auto blurred = WantsBlurredBackdrop(look) && base::GetOsVersion() > 7 ? target.BlurMiddleThird(frame) : nullptr) {
        brush =
            GetBrush(*blurred, look.opacity * kBackdropOpacity, PlacePicture(ScaleMode::Cover, blurred->GetPixelSize(), size));
    } else {
        brush =
            cache.FindOrMake<ID2D1SolidColorBrush>(CacheEntry::ColorBrush, [&] { return target->CreateSolidColorBrush(kBlack); });
        // The cached brush outlives a painting, so its opacity is set each time.
        if (brush) brush->SetOpacity(look.opacity * target.GetOpacity());
    }
    if (brush) target.Fill(WholeArea(size), corners, *brush);
}

CComPtr<ID2D1BitmapBrush> Direct2DFramePainting::GetBrush(ID2D1Bitmap& bitmap, float opacity,
                                                          const PicturePlacement& placement) const {
    const auto brush =
        cache.FindOrMake<ID2D1BitmapBrush>(CacheEntry::PictureBrush, [&] { return target->CreateBitmapBrush(&bitmap); });
    if (!brush) return nullptr;
    // A brush found in the cache may still carry the bitmap of an earlier call, so everything that
    // can differ is set again.
    brush->SetBitmap(&bitmap);
    brush->SetOpacity(opacity);
    PlaceBrush(*brush, placement);
    return brush;
}
