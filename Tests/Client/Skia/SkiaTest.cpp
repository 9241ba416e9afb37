#include "Client/Skia/Skia.h"

namespace {

constexpr ARGB kRed = 0xFFFF0000, kBlue = 0xFF0000FF;

uint32_t At(const SkiaBitmap& bitmap, int x, int y) {
    return bitmap.GetPixels()[y * bitmap.GetWidth() + x];
}
int Red(uint32_t pixel) {
    return pixel >> 16 & 0xFF;
}

// Left half red, right half blue.
void FillHalves(SkiaBitmap& bitmap) {
    const float half = bitmap.GetWidth() / 2.f, height = static_cast<float>(bitmap.GetHeight());
    SkiaGraphics graphics(bitmap);
    graphics.FillRect({0, 0, half, height}, kRed);
    graphics.FillRect({half, 0, half, height}, kBlue);
}

}  // namespace

TEST(Skia, OutlinesClipFillAndStroke) {
    std::vector<uint32_t> pixels(40 * 20);
    SkiaBitmap bitmap(pixels.data(), 40, 20);
    SkiaPath pill;
    pill.AddRoundRect({0, 0, 40, 20}, 10, 10);
    SkiaGraphics graphics(bitmap);
    graphics.SetClipPath(pill);
    graphics.FillRect({0, 0, 40, 20}, LinearGradient{0, 0, 40, 0, {kRed, kBlue}});
    EXPECT_EQ(pixels[0], 0u);
    EXPECT_EQ(pixels[40 * 20 - 1], 0u);
    EXPECT_GT(Red(At(bitmap, 2, 10)), 230);
    EXPECT_NEAR(Red(At(bitmap, 20, 10)), 128, 8);
    EXPECT_LT(Red(At(bitmap, 37, 10)), 25);

    SkiaPath ring;
    ring.AddRoundRect({1, 1, 38, 18}, 9, 9);
    graphics.StrokePath(ring, 2, 0xFF00FF00);
    EXPECT_EQ(At(bitmap, 20, 0), 0xFF00FF00);
    EXPECT_EQ(At(bitmap, 20, 19), 0xFF00FF00);
    EXPECT_NEAR(Red(At(bitmap, 20, 10)), 128, 8);
}

TEST(Skia, BitmapsAreScaledWithSolidEdges) {
    SkiaBitmap small(4, 2), large(80, 40);
    FillHalves(small);
    SkiaGraphics(large).DrawBitmap(small, small.GetRect(), {0, 0, 80, 40});
    EXPECT_EQ(At(large, 0, 0), kRed);
    EXPECT_EQ(At(large, 79, 39), kBlue);

    // A source that reaches beyond the bitmap leaves that part as it was.
    SkiaBitmap beyond(80, 40);
    SkiaGraphics(beyond).DrawBitmap(small, {-4, -2, 8, 4}, {0, 0, 80, 40}, {.alpha = 128});
    EXPECT_EQ(At(beyond, 39, 39), 0u);
    EXPECT_EQ(At(beyond, 40, 20), 0x80800000);
}

TEST(Skia, BlurSoftensWithoutADarkRim) {
    SkiaBitmap sharp(100, 50), soft(100, 50);
    FillHalves(sharp);
    SkiaGraphics(soft).DrawBitmap(sharp, sharp.GetRect(), soft.GetRect(), {.blurX = 5, .blurY = 5});
    EXPECT_EQ(At(soft, 0, 0), kRed);
    EXPECT_EQ(At(soft, 99, 49), kBlue);
    // The share of a Gaussian with a standard deviation of 5 that lies beyond the place.
    struct {
        int x;
        double share;
    } const cases[] = {{39, 0.982}, {44, 0.864}, {47, 0.691}, {52, 0.309}, {60, 0.018}};
    for (const auto& [x, share] : cases) EXPECT_NEAR(Red(At(soft, x, 25)), 255 * share, 8) << x;
}

TEST(Skia, WhatIsNoBitmapDrawsNothing) {
    for (SIZE size : {SIZE{0, 10}, SIZE{10, -1}, SIZE{32768, 1}, SIZE{20000, 20000}})
        EXPECT_TRUE(SkiaBitmap(size.cx, size.cy).IsNull());
    SkiaBitmap broken("no picture", 1), bitmap(4, 4);
    EXPECT_TRUE(broken.IsNull());
    SkiaGraphics(bitmap).DrawBitmap(broken, {0, 0, 4, 4}, bitmap.GetRect());
    SkiaGraphics(broken).FillRect({0, 0, 4, 4}, kRed);
    EXPECT_EQ(At(bitmap, 2, 2), 0u);
}
