// How the general picture control draws a decoded frame, on both roads. Lengths are pixels.
#pragma once

#include "Src/Controls/Images/CachedDrawings.h"
#include "Src/Controls/Images/Direct2DTarget.h"
#include "Src/Controls/Images/ImageDecoding.h"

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
    // Without what only Direct2D paints, anew each time: a cached texture or shape outlives changes of these.
    ImageLook CachedPart() const { return {scaleMode, resizeMethod, cutCorner, radius, useRadii, radii}; }
    bool FillsRectangle() const {
        const bool fills = scaleMode == ScaleMode::Cover || scaleMode == ScaleMode::Stretch;
        return fills && !HasCutCorner() && Corners() == CornerRadii{} && edgeFade != 1;
    }
};

// Null when there can be no texture of that size.
OwnTexture DrawImageTexture(const DecodedFrame& frame, SIZE size, const ImageLook& look);

// One painting with Direct2D. What it makes besides the picture's brush it keeps in the cache, and takes from there.
struct Direct2DImagePainting {
    const Direct2DTarget& target;
    CachedDrawings& cache;
    const ImageLook& look;
    const DecodedFrame& frame;
    SIZE size;

    // False: nothing was drawn.
    bool Draw(ID2D1BitmapBrush& picture) const;

private:
    bool FillCutShape(ID2D1BitmapBrush& picture) const;
    bool DrawWithFadedEdges(ID2D1Bitmap& picture) const;
    void FillBackdrop(ID2D1Bitmap& picture) const;
    CComPtr<ID2D1Bitmap> BlurRegion(ID2D1Bitmap& picture) const;
};
