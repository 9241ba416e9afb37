/*
 * Computes where a picture lies in a box and which part of it is used, by arithmetic without
 * shared state. PlacePicture answers a scale and offsets, while FitPicture answers whole-pixel
 * rectangles in picture and box; both rest on IsWider to find the side that decides. The remaining
 * functions bound a size while keeping its proportions, choose a crop, or lay out rounded corners.
 * Several divide by a side of the picture or box, so those must not be zero.
 */
#include "Src/Controls/Images/PictureGeometry.h"

#include <algorithm>
#include <cmath>

namespace {

// Cut toward zero, and far from the limits of the type whatever the proportions of a picture are.
LONG Whole(double value) {
    // The clamp matters because casting a double beyond the range of LONG is undefined.
    return static_cast<LONG>(std::clamp(value, -1e9, 1e9));
}

// length x numerator / denominator; an extreme picture keeps at least one row or column.
LONG Share(LONG length, LONG numerator, LONG denominator) {
    // Share(100, 1, 1000) is 0.1, cut to 0 and raised to 1. The product is a double, so long sides
    // do not overflow.
    return std::max(Whole(static_cast<double>(length) * numerator / denominator), 1);
}

// The ends of a stretch of this length around the middle of a side.
std::pair<LONG, LONG> AroundMiddle(LONG side, float length) {
    const LONG from = Whole((side - length) / 2);
    // For side 11 and length 0.4 both ends are cut to 5; the second becomes 6, so the stretch is
    // never empty.
    return {from, std::max(Whole((side + length) / 2), from + 1)};
}

}  // namespace

bool IsWider(SIZE picture, SIZE box) {
    // Compares the proportions by cross-multiplying, without division or rounding. Equal
    // proportions count as not wider.
    return int64_t{picture.cx} * box.cy > int64_t{box.cx} * picture.cy;
}

float CoverScale(SIZE picture, SIZE box) {
    // A 400 by 200 picture is wider than a 100 by 100 box, so the height decides: 100 / 200 = 0.5
    // gives 200 by 100 and hides the sides. ContainScale takes the width, 0.25, giving 100 by 50.
    return IsWider(picture, box) ? static_cast<float>(box.cy) / picture.cy : static_cast<float>(box.cx) / picture.cx;
}

float ContainScale(SIZE picture, SIZE box) {
    return IsWider(picture, box) ? static_cast<float>(box.cx) / picture.cx : static_cast<float>(box.cy) / picture.cy;
}

PicturePlacement PlaceCentered(SIZE picture, SIZE box, float scale) {
    // Offsets turn negative where the picture overhangs: 200 across in a box of 100 starts at -50.
    return {scale, scale, (box.cx - picture.cx * scale) / 2, (box.cy - picture.cy * scale) / 2};
}

PicturePlacement PlacePicture(ScaleMode mode, SIZE picture, SIZE box) {
    const float byWidth = static_cast<float>(box.cx) / picture.cx, byHeight = static_cast<float>(box.cy) / picture.cy;
    const float cover = CoverScale(picture, box), contain = ContainScale(picture, box);
    switch (mode) {
        case ScaleMode::Cover: return PlaceCentered(picture, box, cover);
        case ScaleMode::Stretch: return {byWidth, byHeight};
        case ScaleMode::ContainBottomLeft: return {contain, contain, 0, box.cy - picture.cy * contain};
        case ScaleMode::FitHeight: return PlaceCentered(picture, box, byHeight);
        case ScaleMode::Contain: return PlaceCentered(picture, box, contain);
        case ScaleMode::FitWidth: return PlaceCentered(picture, box, byWidth);
    }
    // A mode not handled above covers the box without being centered.
    return {cover, cover};
}

RectF PlacedArea(const PicturePlacement& placement, SIZE picture) {
    return {placement.offsetX, placement.offsetY, picture.cx * placement.scaleX, picture.cy * placement.scaleY};
}

RectF CoveredArea(const PicturePlacement& placement, SIZE picture, SIZE box) {
    const auto [x, y, width, height] = PlacedArea(placement, picture);
    const float left = std::max(x, 0.f), top = std::max(y, 0.f);
    return {left, top, std::min<float>(x + width, box.cx) - left, std::min<float>(y + height, box.cy) - top};
}

PictureRects FitPicture(ScaleMode mode, SIZE picture, SIZE box) {
    const RECT wholePicture{0, 0, picture.cx, picture.cy}, wholeBox{0, 0, box.cx, box.cy};
    if (mode == ScaleMode::Stretch) return {wholePicture, wholeBox};

    // The side that decides the scale is taken as it is: reckoned back through the scale it could lose a pixel.
    const bool contains = mode == ScaleMode::Contain || mode == ScaleMode::ContainBottomLeft;
    // Containing a wider picture or covering with one that is not wider is decided by the width.
    // For 400 by 200 in 100 by 100, Contain goes by width and Cover by height.
    const bool byWidth = mode == ScaleMode::FitWidth || (mode != ScaleMode::FitHeight && IsWider(picture, box) == contains);
    const float scale = PlacePicture(mode, picture, box).scaleX;
    if (contains) {
        const float width = byWidth ? box.cx : picture.cx * scale, height = byWidth ? picture.cy * scale : box.cy;
        if (mode == ScaleMode::ContainBottomLeft) return {wholePicture, {0, Whole(box.cy - height), Whole(width), box.cy}};
        // At 100 by 50 the top margin is 25 and the bottom edge 100 - 25 = 75. Using one margin
        // twice keeps the picture centered despite rounding.
        const LONG x = Whole(box.cx - width) / 2, y = Whole(box.cy - height) / 2;
        return {wholePicture, {x, y, box.cx - x, box.cy - y}};
    }
    // Cover at scale 0.5 needs 100 / 0.5 = 200 of 400 columns, 100 to 300. With FitWidth or
    // FitHeight the stretch can reach outside the picture: FitWidth at 0.25 takes rows -100 to 300
    // of 200.
    const auto [left, right] = AroundMiddle(picture.cx, byWidth ? picture.cx : box.cx / scale);
    const auto [top, bottom] = AroundMiddle(picture.cy, byWidth ? box.cy / scale : picture.cy);
    return {{left, top, right, bottom}, wholeBox};
}

SIZE RaiseToMinimum(SIZE wanted, SIZE minimum) {
    if (wanted.cx < minimum.cx) wanted = {minimum.cx, Share(minimum.cx, wanted.cy, wanted.cx)};
    // Works on the result of the first step and can only enlarge it, so both minimums hold: 50 by
    // 20 with minimum 100 by 100 becomes 100 by 40, then 250 by 100.
    if (wanted.cy < minimum.cy) wanted = {Share(minimum.cy, wanted.cx, wanted.cy), minimum.cy};
    return wanted;
}

SIZE LimitToPicture(SIZE wanted, SIZE picture) {
    if (picture.cx < wanted.cx) wanted = {picture.cx, Share(picture.cx, wanted.cy, wanted.cx)};
    // Only shrinks further, so the limit on the width still holds.
    if (picture.cy < wanted.cy) wanted = {Share(picture.cy, wanted.cx, wanted.cy), picture.cy};
    return wanted;
}

RECT ComputeAspectCropRect(SIZE picture, double aspect) {
    constexpr double kSame = 0.00001;
    const double own = static_cast<double>(picture.cy) / picture.cx;
    SIZE part = picture;
    if (aspect > kSame && std::abs(own - aspect) >= kSame) {
        if (aspect > own)
            part.cx = std::max(Whole(picture.cy / aspect), 1);
        else
            part.cy = std::max(Whole(picture.cx * aspect), 1);
    }
    const LONG x = (picture.cx - part.cx) / 2, y = (picture.cy - part.cy) / 2;
    return {x, y, x + part.cx, y + part.cy};
}

RECT ComputeCoverCropRect(SIZE picture, SIZE target, CropMode mode) {
    const bool contains = mode == CropMode::Contain;
    if (IsWider(picture, target) == contains) {
        // With Contain the rectangle surrounds the picture: 400 by 200 for a square target gives y
        // = -100 and height 400. In other modes a tall picture keeps its top and loses the bottom.
        const LONG height = Share(picture.cx, target.cy, target.cx), y = contains ? (picture.cy - height) / 2 : 0;
        return {0, y, picture.cx, y + height};
    }
    const LONG width = Share(picture.cy, target.cx, target.cy), x = (picture.cx - width) / 2;
    return {x, 0, x + width, picture.cy};
}

RECT MiddleThird(SIZE picture) {
    // The lower bound of 1 leaves a one-pixel side its only pixel instead of an empty range.
    return {picture.cx / 3, picture.cy / 3, std::max(2 * picture.cx / 3, 1), std::max(2 * picture.cy / 3, 1)};
}

std::array<RoundedCorner, 4> RoundCorners(const RectF& rect, const CornerRadii& radii) {
    // Half a side is the most a radius may take, so neighboring arcs cannot overlap: 30 on a side
    // of 40 becomes 20. Negative radii become 0.
    const auto limit = [&](SIZE radius) {
        return SkiaPointF{std::max(std::min<float>(radius.cx, rect.width / 2), 0.f),
                          std::max(std::min<float>(radius.cy, rect.height / 2), 0.f)};
    };
    const float left = rect.x, top = rect.y, right = left + rect.width, bottom = top + rect.height;
    const SkiaPointF a = limit(radii.topLeft), b = limit(radii.topRight), c = limit(radii.bottomRight),
                     d = limit(radii.bottomLeft);
    // Clockwise from the top left, each corner gives the arc's start, its end and the box of its
    // full ellipse, twice the radius each way. Straight lines from one end to the next start close
    // the outline.
    return {{
        {{left, top + a.y}, {left + a.x, top}, {left, top, 2 * a.x, 2 * a.y}},
        {{right - b.x, top}, {right, top + b.y}, {right - 2 * b.x, top, 2 * b.x, 2 * b.y}},
        {{right, bottom - c.y}, {right - c.x, bottom}, {right - 2 * c.x, bottom - 2 * c.y, 2 * c.x, 2 * c.y}},
        {{left + d.x, bottom}, {left, bottom - d.y}, {left, bottom - 2 * d.y, 2 * d.x, 2 * d.y}},
    }};
}
