// How the presenting control draws a frame, on both roads. Lengths are pixels.
#pragma once

#include "Src/Controls/Images/CachedDrawings.h"
#include "Src/Controls/Images/Direct2DTarget.h"
#include "Src/Controls/Images/PresentImage.h"

struct PresentLook {
    PresentDrawMode drawMode = PresentDrawMode::Rectangle;
    PresentFillMode fillMode = PresentFillMode::Cover;
    float opacity = 1, zoom = 1;
    CornerRadii radii;
    bool verticalMode = false;
    SIZE videoSize;

    bool IsVertical() const { return verticalMode && videoSize.cx < videoSize.cy; }
};

// Replaces all pixels of a surface of that size.
void DrawFrameOnBlack(SkiaGraphics& graphics, SIZE size, const VideoFrameBits& bits, const PresentLook& look);

// One painting with Direct2D. Its two brushes live in the cache; without that it draws nothing.
struct Direct2DFramePainting {
    const Direct2DTarget& target;
    CachedDrawings& cache;
    const PresentLook& look;
    SIZE size;

    // Both answer whether they have drawn.
    bool DrawThroughEffect(ID2D1Bitmap& frame) const;
    bool DrawInShape(ID2D1Bitmap& frame) const;

private:
    void FillBackground(ID2D1Bitmap& frame, const CornerRadii& corners) const;
    CComPtr<ID2D1BitmapBrush> GetBrush(ID2D1Bitmap& bitmap, float opacity, const PicturePlacement& placement) const;
};
