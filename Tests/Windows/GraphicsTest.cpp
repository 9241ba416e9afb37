/*
 * Checks that text is drawn where it was measured. Draw paints a block on an empty canvas, and
 * DrawnRect scans the pixels for the smallest rectangle around the ink, which is then held against
 * MeasureTextBlock. One test compares two ways of drawing the same text, another the treatment of
 * very long ones.
 */
#include "Windows/Graphics.h"

namespace {

// The corner keeps text off the edge, so that ink reaching out of its place still lands on the
// canvas.
constexpr int kCanvas = 400, kCorner = 20;

std::vector<uint32_t> Draw(const TextBlock& block, double left = kCorner) {
    std::vector<uint32_t> pixels(kCanvas * kCanvas);
    DrawTextBlock(OpenContext(pixels.data(), {kCanvas, kCanvas}).get(), block, 0xFF000000, left, kCorner);
    return pixels;
}

// The part of a canvas that a text covers when it is drawn at a corner.
RECT DrawnRect(const TextBlock& block) {
    const std::vector<uint32_t> pixels = Draw(block);
    // Starts inside out, so the first pixel found sets all four sides; an empty canvas returns it
    // unchanged.
    RECT rect{kCanvas, kCanvas, 0, 0};
    for (int i = 0; i < kCanvas * kCanvas; ++i) {
        if (pixels[i] == 0) continue;
        // The right and bottom sides lie one past the last pixel: a lone one at index 8420 is
        // column 20, row 21, and gives {20, 21, 21, 22}.
        rect = {std::min(rect.left, i % kCanvas), std::min(rect.top, i / kCanvas), std::max(rect.right, i % kCanvas + 1),
                std::max(rect.bottom, i / kCanvas + 1)};
    }
    return rect;
}

}  // namespace

// Between pixels a text is drawn from its glyphs, on them from what was kept of it.
TEST(Graphics, KeptTextsLookAsTheirGlyphsDo) {
    const TextBlock blocks[] = {
        {.text = L"弹幕 video"},
        {.font = {.pixels = 40, .weight = 700, .italic = true}, .text = L"jÅf 清晰"},
        {.text = L"first line\n二", .width = 200, .singleLine = false, .align = TextAlign::Center},
    };
    // Black text leaves only alpha to compare; a difference of 2 in 255 is let through.
    const auto isAlike = [](uint32_t a, uint32_t b) {
        return std::abs(static_cast<int>(a >> 24) - static_cast<int>(b >> 24)) <= 2;
    };
    for (const TextBlock& block : blocks)
        EXPECT_TRUE(std::ranges::equal(Draw(block), Draw(block, kCorner + 0.001), isAlike)) << &block - blocks;
}

TEST(Graphics, EndlessTextsAreCut) {
    const std::wstring endless(200'000, L'a'), cut = endless.substr(0, kMostLetters);
    const TextBlock block{.text = endless, .width = 200, .singleLine = false},
        shown{.text = cut, .width = 200, .singleLine = false};
    EXPECT_EQ(MeasureTextBlock(block), MeasureTextBlock(shown));
    // Placing does not cut: there is one entry for each character and one more, 200,001 in all.
    EXPECT_EQ(PlaceCharacters({.text = endless}).size(), endless.size() + 1);
}

TEST(Graphics, TextsAreDrawnWhereTheyWereMeasured) {
    const FontSpec font{.face = L"微软雅黑", .pixels = 14};
    const std::wstring longText = L"弹幕 video 清晰度 which goes on and on and on";
    const int natural = MeasureTextBlock({.font = font, .text = longText}).cx, line = MeasureText(font, L"", 0).cy;
    // The long text has to exceed the widths below, or the cases that cut and wrap it would show
    // nothing.
    EXPECT_GT(natural, 200);
    EXPECT_GE(line, 14);
    struct {
        const char* name;
        TextBlock block;
        // Centred text about 20 wide starts at (200 - 20) / 2 = 90; at the right it starts near
        // 200 - 18 = 182. Hebrew without an alignment stays at the left.
        int left, right, lines;  // of what is drawn, from the corner
    } const cases[] = {
        {"free", {.text = longText}, 0, natural, 1},
        {"line feeds", {.text = L"one\ntwo", .singleLine = false}, 0, MeasureText(font, L"one", 3).cx, 2},
        {"line feeds in one line", {.text = L"one\ntwo"}, 0, MeasureText(font, L"one two", 7).cx, 1},
        {"cut", {.text = longText, .width = 100}, 0, 100, 1},
        {"dots", {.text = longText, .width = 100, .endEllipsis = true}, 0, 100, 1},
        {"wrapped", {.text = longText, .width = 180, .singleLine = false}, 0, 165, 2},
        {"wrapped with dots",
         {.text = longText, .width = 100, .height = 2 * line, .singleLine = false, .endEllipsis = true},
         0,
         100,
         2},
        {"centred", {.text = L"ab", .width = 200, .align = TextAlign::Center}, 90, 110, 1},
        {"right", {.text = L"ab", .width = 200, .align = TextAlign::Right}, 182, 200, 1},
        {"right with dots", {.text = L"ab", .width = 200, .endEllipsis = true, .align = TextAlign::Right}, 182, 200, 1},
        {"Hebrew", {.text = L"אב", .width = 200, .endEllipsis = true}, 0, 18, 1},
        {"Hebrew at the right", {.text = L"אב", .width = 200, .endEllipsis = true, .align = TextAlign::Right}, 182, 200, 1},
    };
    constexpr int kSlack = 15;  // a character and its bearings
    // Each case is copied, since its block still needs the font.
    for (auto [name, block, left, right, lines] : cases) {
        SCOPED_TRACE(name);
        block.font = font;
        const SIZE size = MeasureTextBlock(block);
        EXPECT_EQ(size.cy, lines * line);
        const RECT drawn = DrawnRect(block);
        EXPECT_NEAR(drawn.left, kCorner + left, kSlack);
        EXPECT_NEAR(drawn.right, kCorner + right, kSlack);
        EXPECT_LE(Width(drawn), size.cx);
        EXPECT_GE(drawn.top, kCorner);
        EXPECT_LE(drawn.bottom, kCorner + size.cy);
        // With two lines the ink must be taller than one, which shows that the second was drawn;
        // with one line it must merely exist.
        EXPECT_GT(Height(drawn), (lines - 1) * line);
    }
}
