// How the general picture control draws a decoded frame, on both roads. Lengths are pixels.
#pragma once

#include "Src/Controls/Images/CachedDrawings.h"
#include "Src/Controls/Images/ImageDecoding.h"
#include "Src/Controls/Images/PictureGeometry.h"

struct ImageLook {
    ScaleMode scaleMode = ScaleMode::Cover;
    ResizeMethod resizeMethod = ResizeMethod::Default;
    SIZE cutCorner, radius;
    bool useRadii = false;
    CornerRadii radii;
    bool blurBackdrop = false;
    LONG edgeFade = 0;
    float alpha = 1;

    bool operator==(const ImageLook&) const = default;
    bool HasCutCorner() const { return cutCorner.cx >= 1 && cutCorner.cy >= 1; }
    CornerRadii Corners() const { return useRadii ? radii : CornerRadii{radius, radius, radius, radius}; }
    bool FillsRectangle() const {
        const bool fills = scaleMode == ScaleMode::Cover || scaleMode == ScaleMode::Stretch;
        return fills && !HasCutCorner() && Corners() == CornerRadii{} && edgeFade != 1;
    }
};

// Null when there can be no texture of that size.
OwnTexture DrawImageTexture(const DecodedFrame& frame, SIZE size, const ImageLook& look);
