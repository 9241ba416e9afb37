/*
 * Checks the arithmetic behind painting and decoding without any window. PlacePicture gives scales
 * and an offset, FitPicture the matching source and target rectangles, and the crop functions the
 * part a decoder should read.
 */
#include "Src/Controls/Images/PictureGeometry.h"

// For Cover, 600 x 200 fills 300 x 200 at scale 1, with 150 cut off on each side. FitWidth instead
// extends the source beyond the picture to fill the box. An unknown mode gets Cover's rectangles
// but no offset.
TEST(PictureGeometry, ScaleModesPlaceAWidePicture) {
    constexpr SIZE kPicture{600, 200}, kBox{300, 200};
    constexpr RECT kAll{0, 0, 600, 200}, kWholeBox{0, 0, 300, 200}, kMiddle{150, 0, 450, 200};
    const struct {
        ScaleMode mode;
        PicturePlacement placement;
        PictureRects rects;
    } cases[] = {
        {ScaleMode::Cover, {1, 1, -150, 0}, {kMiddle, kWholeBox}},
        {ScaleMode::Stretch, {0.5, 1, 0, 0}, {kAll, kWholeBox}},
        {ScaleMode::ContainBottomLeft, {0.5, 0.5, 0, 100}, {kAll, {0, 100, 300, 200}}},
        {ScaleMode::FitHeight, {1, 1, -150, 0}, {kMiddle, kWholeBox}},
        {ScaleMode::Contain, {0.5, 0.5, 0, 50}, {kAll, {0, 50, 300, 150}}},
        {ScaleMode::FitWidth, {0.5, 0.5, 0, 50}, {{0, -100, 600, 300}, kWholeBox}},
        {ScaleMode{9}, {1, 1, 0, 0}, {kMiddle, kWholeBox}},
    };
    for (const auto& [mode, placement, rects] : cases) {
        EXPECT_EQ(PlacePicture(mode, kPicture, kBox), placement) << static_cast<int>(mode);
        EXPECT_EQ(FitPicture(mode, kPicture, kBox), rects) << static_cast<int>(mode);
    }
}

// A wide picture is cropped around its middle, a tall one from its top. Limiting and raising keep
// the proportions: the minimum {120, 90} asks for 1.2 and 1.8, and the larger factor gives 180 x
// 90.
TEST(PictureGeometry, CropsForTheDecoder) {
    EXPECT_EQ(ComputeCoverCropRect({1000, 500}, {300, 300}, CropMode::Cover), (RECT{250, 0, 750, 500}));
    EXPECT_EQ(ComputeCoverCropRect({500, 1000}, {300, 300}, CropMode::Cover), (RECT{0, 0, 500, 500}));
    EXPECT_EQ(ComputeCoverCropRect({1000, 500}, {300, 300}, CropMode::Contain), (RECT{0, -250, 1000, 750}));
    EXPECT_EQ(ComputeCoverCropRect({500, 1000}, {300, 300}, CropMode::Contain), (RECT{-250, 0, 750, 1000}));
    EXPECT_EQ(ComputeAspectCropRect({400, 400}, 0.5), (RECT{0, 100, 400, 300}));
    EXPECT_EQ(ComputeAspectCropRect({400, 400}, 2), (RECT{100, 0, 300, 400}));
    EXPECT_EQ(LimitToPicture({400, 400}, {200, 100}), (SIZE{100, 100}));
    EXPECT_EQ(LimitToPicture({42, 42}, {30, 60}), (SIZE{30, 30}));
    EXPECT_EQ(RaiseToMinimum({100, 50}, {120, 0}), (SIZE{120, 60}));
    EXPECT_EQ(RaiseToMinimum({100, 50}, {120, 90}), (SIZE{180, 90}));
}
