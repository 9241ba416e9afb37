// How the presenting control draws a frame, on both roads. Lengths are pixels.
#pragma once

#include "Src/Controls/Images/CachedDrawings.h"
#include "Src/Controls/Images/PictureGeometry.h"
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
