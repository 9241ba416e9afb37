/*
 * Draws into small bitmaps and checks single pixels whose colour can be worked out beforehand.
 * Most tests use a picture that is red on the left and blue on the right, so the red share alone
 * tells how far an operation mixed or moved the halves. Tolerances leave room for smoothing and
 * for lossy files.
 */
#include "Client/Skia/SaveBitmap.h"
#include "Client/Skia/Skia.h"
#include "Windows/Files.h"
#include "Windows/Text.h"

namespace {

constexpr ARGB kRed = 0xFFFF0000, kBlue = 0xFF0000FF;

// Rows follow each other without padding, so the width is the stride. The position is not checked
// against the size.
uint32_t At(const SkiaBitmap& bitmap, int x, int y) {
    return bitmap.GetPixels()[y * bitmap.GetWidth() + x];
}
int Red(uint32_t pixel) {
    return pixel >> 16 & 0xFF;
}

// Left half red, right half blue.
void FillHalves(SkiaBitmap& bitmap) {
    // Kept as a float, so an odd width is split in the middle of a pixel. The rectangles take
    // width and height, not right and bottom.
    const float half = bitmap.GetWidth() / 2.f, height = static_cast<float>(bitmap.GetHeight());
    SkiaGraphics graphics(bitmap);
    graphics.FillRect({0, 0, half, height}, kRed);
    graphics.FillRect({half, 0, half, height}, kBlue);
}

}  // namespace

TEST(Skia, OutlinesClipFillAndStroke) {
    // The bitmap draws straight into this zeroed vector, so corners that the clip cuts off must
    // still read 0.
    std::vector<uint32_t> pixels(40 * 20);
    SkiaBitmap bitmap(pixels.data(), 40, 20);
    SkiaPath pill;
    pill.AddRoundRect({0, 0, 40, 20}, 10, 10);
    SkiaGraphics graphics(bitmap);
    graphics.SetClipPath(pill);
    graphics.FillRect({0, 0, 40, 20}, LinearGradient{0, 0, 40, 0, {kRed, kBlue}});
    EXPECT_EQ(pixels[0], 0u);
    EXPECT_EQ(pixels[40 * 20 - 1], 0u);
    // The gradient runs over 40 pixels: the centre of pixel 2 lies at 2.5, which leaves 255 * (1 -
    // 2.5 / 40), about 239, of red.
    EXPECT_GT(Red(At(bitmap, 2, 10)), 230);
    EXPECT_NEAR(Red(At(bitmap, 20, 10)), 128, 8);
    EXPECT_LT(Red(At(bitmap, 37, 10)), 25);

    SkiaPath ring;
    ring.AddRoundRect({1, 1, 38, 18}, 9, 9);
    // A stroke of 2 reaches one pixel to either side of an outline that lies one pixel inside, so
    // it fills rows 0 and 19 and leaves the middle alone.
    graphics.StrokePath(ring, 2, 0xFF00FF00);
    EXPECT_EQ(At(bitmap, 20, 0), 0xFF00FF00);
    EXPECT_EQ(At(bitmap, 20, 19), 0xFF00FF00);
    EXPECT_NEAR(Red(At(bitmap, 20, 10)), 128, 8);
}

TEST(Skia, BitmapsAreScaledWithSolidEdges) {
    SkiaBitmap small(4, 2), large(80, 40);
    FillHalves(small);
    SkiaGraphics(large).DrawBitmap(small, small.GetRect(), {0, 0, 80, 40});
    // The outermost pixels must be pure; scaling that took in the transparent surroundings would
    // make them fade.
    EXPECT_EQ(At(large, 0, 0), kRed);
    EXPECT_EQ(At(large, 79, 39), kBlue);

    // A source that reaches beyond the bitmap leaves that part as it was.
    SkiaBitmap beyond(80, 40);
    // Only the lower right quarter of this source lies on the bitmap. At ten times the size it
    // begins at 40, 20 in the target.
    SkiaGraphics(beyond).DrawBitmap(small, {-4, -2, 8, 4}, {0, 0, 80, 40});
    EXPECT_EQ(At(beyond, 39, 39), 0u);
    EXPECT_EQ(At(beyond, 40, 20), kRed);
}

TEST(Skia, BlurSoftensWithoutADarkRim) {
    SkiaBitmap sharp(100, 50), soft(100, 50);
    FillHalves(sharp);
    SkiaGraphics(soft).DrawBitmap(sharp, sharp.GetRect(), soft.GetRect(), {.sigmaX = 5, .sigmaY = 5});
    EXPECT_EQ(At(soft, 0, 0), kRed);
    EXPECT_EQ(At(soft, 99, 49), kBlue);
    // The share of a Gaussian with a standard deviation of 5 that lies beyond the place.
    struct {
        int x;
        // Measured from the centre of the pixel to the border at 50: pixel 44 is 5.5 away, or 1.1
        // deviations, which leaves 0.864 red.
        double share;
    } const cases[] = {{39, 0.982}, {44, 0.864}, {47, 0.691}, {52, 0.309}, {60, 0.018}};
    for (const auto& [x, share] : cases) EXPECT_NEAR(Red(At(soft, x, 25)), 255 * share, 8) << x;
}

TEST(Skia, WhatIsNoBitmapDrawsNothing) {
    for (SIZE size : {SIZE{0, 10}, SIZE{10, -1}, SIZE{32768, 1}, SIZE{20000, 20000}})
        EXPECT_TRUE(SkiaBitmap(size.cx, size.cy).IsNull());
    SkiaBitmap broken("no picture"), bitmap(4, 4);
    EXPECT_TRUE(broken.IsNull());
    SkiaGraphics(bitmap).DrawBitmap(broken, {0, 0, 4, 4}, bitmap.GetRect());
    // A target without pixels has to be tolerated just like a source without them.
    SkiaGraphics(broken).FillRect({0, 0, 4, 4}, kRed);
    EXPECT_EQ(At(bitmap, 2, 2), 0u);
}

TEST(Skia, TextStandsBelowAndRightOfItsCorner) {
    SkiaBitmap bitmap(100, 60);
    SkiaGraphics(bitmap).FillRect(bitmap.GetRect(), kBlue);
    const FontSpec font{.pixels = 26};
    SkiaGraphics(bitmap).DrawString(L"国国", {10, 20}, font, kRed);
    // Starts inside out, so the first pixel that is not blue sets all four sides.
    RECT ink{100, 60, 0, 0};
    for (int y = 0; y < 60; ++y)
        for (int x = 0; x < 100; ++x)
            if (At(bitmap, x, y) != kBlue)
                ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x), std::max(ink.bottom, y)};
    EXPECT_NEAR(ink.left, 10, 4);
    EXPECT_NEAR(ink.right, 10 + MeasureText(font, L"国国", 2).cx, 4);
    EXPECT_NEAR(ink.top, 24, 4);
}

TEST(Skia, BitmapsAreSavedWholeOrNotAtAll) {
    const std::wstring file = FromUtf8(testing::TempDir()) + L"saved-bitmap.jpg";
    Picture picture{64, 32, std::vector<uint32_t>(64 * 32)};
    // Shares the picture's pixels, so filling the bitmap fills the picture that is saved.
    SkiaBitmap bitmap(picture.pixels.data(), picture.width, picture.height);
    FillHalves(bitmap);
    for (const auto& [format, start] : {std::pair{PictureFormat::Jpeg, "\xFF\xD8"}, {PictureFormat::Png, "\x89PNG"}}) {
        ASSERT_TRUE(SaveBitmapFile(picture, format, file.c_str()));
        // Refused without harm to the file just written, which is read back below. The next path
        // treats that file as a folder and fails too.
        EXPECT_FALSE(SaveBitmapFile({}, format, file.c_str()));
        EXPECT_FALSE(SaveBitmapFile(picture, format, (file + L"\\no folder").c_str()));
        const std::string bytes = ReadWholeFile(file.c_str());
        EXPECT_TRUE(bytes.starts_with(start));
        const SkiaBitmap read(bytes);
        ASSERT_EQ(read.GetSize(), bitmap.GetSize());
        EXPECT_GT(Red(At(read, 8, 16)), 245);
        EXPECT_LT(Red(At(read, 56, 16)), 10);
    }
    DeleteFileW(file.c_str());
}
