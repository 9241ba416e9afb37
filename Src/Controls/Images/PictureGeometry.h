// How a picture is cut, scaled and placed in a box. Everything is in pixels, and no size has a side below 1.
#pragma once

#include "Client/Skia/Skia.h"
#include "Src/Controls/Images/Pictures.h"

bool IsWider(SIZE picture, SIZE box);  // in proportion

// The one scale for both directions at which the picture covers the box, or just fits into it.
float CoverScale(SIZE picture, SIZE box);
float ContainScale(SIZE picture, SIZE box);

// A picture's way into a box: first scaled, then moved.
struct PicturePlacement {
    float scaleX = 1, scaleY = 1, offsetX = 0, offsetY = 0;
    bool operator==(const PicturePlacement&) const = default;
};
PicturePlacement PlaceCentered(SIZE picture, SIZE box, float scale);
PicturePlacement PlacePicture(ScaleMode mode, SIZE picture, SIZE box);
// Where a placed picture lies, and the part of the box that it covers.
RectF PlacedArea(const PicturePlacement& placement, SIZE picture);
RectF CoveredArea(const PicturePlacement& placement, SIZE picture, SIZE box);

// The same in whole pixels: which part of the picture goes where. The source may reach beyond the picture.
struct PictureRects {
    RECT source, destination;
    bool operator==(const PictureRects&) const = default;
};
PictureRects FitPicture(ScaleMode mode, SIZE picture, SIZE box);

// The wanted size, made larger in its own proportions until no side is below the minimum.
SIZE RaiseToMinimum(SIZE wanted, SIZE minimum);
// The wanted size, made smaller in its own proportions until the picture need not be enlarged for it.
SIZE LimitToPicture(SIZE wanted, SIZE picture);
// The centred part of the picture whose height is `aspect` times its width; all of it for 0.
RECT ComputeAspectCropRect(SIZE picture, double aspect);
// The part of the picture that has the proportions of the target. For Contain it reaches beyond the picture.
RECT ComputeCoverCropRect(SIZE picture, SIZE target, CropMode mode);
// The ninth in the middle, which backdrops are made of.
RECT MiddleThird(SIZE picture);

struct CornerRadii {
    SIZE topLeft, topRight, bottomRight, bottomLeft;
    bool operator==(const CornerRadii&) const = default;
};

// The corners of a rectangle, clockwise from the top left one, each as the quarter of an ellipse that rounds it.
struct RoundedCorner {
    SkiaPointF from, to;
    RectF oval;
};
std::array<RoundedCorner, 4> RoundCorners(const RectF& rect, const CornerRadii& radii);
