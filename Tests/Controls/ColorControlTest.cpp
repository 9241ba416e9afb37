/*
 * Checks the pixels that a colour swatch paints as a gradient or as a ring, with and without the
 * pointer and a selection. The fixture shows a window holding one swatch and gives it its colours.
 * The tests then choose a style, repaint and read a few fixed points.
 */
#include "Src/Controls/ColorControl.h"

#include "Tests/Desktop.h"

namespace {

constexpr ARGB kBack = 0xFF202020, kLeft = 0xFFFF0000, kRight = 0xFF0000FF, kRing = 0xFF00FF00, kChosen = 0xFFFFFFFF,
               kHot = 0xFFFF5C38;

const ElementLayout kWindow{
    .kind = Kind::Window,
    .size = {100, 60},
    .background = {.color = kBack},
    .children = {
        {.kind = Kind::Custom, .classId = IYWColorControl::ClassId, .name = L"Swatch", .position = {10, 10}, .size = {60, 20}}}};

}  // namespace

class ColorControlTest : public DesktopTest {
protected:
    ColorControlTest() {
        Show(kWindow);
        swatch = Find<IYWColorControl>(L"Swatch");
        swatch->SetGradientStartColor(kLeft);
        swatch->SetGradientEndColor(kRight);
        swatch->SetBorderColor(kRing);
        swatch->SetBorderWidth(2);
        swatch->SetSelectedBorderColor(kChosen);
        swatch->SetSelectedBorderWidth(2);
    }

    ARGB Corner() { return PixelAt({10, 10}); }
    ARGB TopEdge() { return PixelAt({40, 10}); }
    ARGB Middle() { return PixelAt({40, 20}); }

    CComPtr<IYWColorControl> swatch;
};

TEST_F(ColorControlTest, AGradientFillsThePill) {
    EXPECT_EQ(Middle(), kBack);
    swatch->SetDrawStyle(SwatchStyle::Gradient);
    swatch->Repaint();
    EXPECT_EQ(Corner(), kBack);
    // Three pixels into a width of 60 the red is still about 95 percent, or 242. Halfway along,
    // the blue is near 128.
    EXPECT_GT(PixelAt({13, 20}) >> 16 & 0xFF, 230u);
    EXPECT_GT(PixelAt({66, 20}) & 0xFF, 230u);
    EXPECT_NEAR(Middle() & 0xFF, 128, 8);
    EXPECT_NEAR(TopEdge() & 0xFF, 128, 8);
}

TEST_F(ColorControlTest, OutlinesShowThePointerAndTheSelection) {
    for (SwatchStyle style : {SwatchStyle::Gradient, SwatchStyle::Ring}) {
        swatch->SetDrawStyle(style);
        swatch->Repaint();
        // The gradient runs sideways, so the top edge has the colour of the middle below it.
        const ARGB plain = style == SwatchStyle::Ring ? kRing : Middle();
        EXPECT_EQ(TopEdge(), plain);
        EXPECT_EQ(Corner(), kBack);
        Hover(L"Swatch");
        EXPECT_EQ(TopEdge(), kHot);
        swatch->SetSelected(TRUE);
        // The pointer is still over the swatch, so the selection's colour wins over the hot one.
        EXPECT_EQ(TopEdge(), kChosen);
        Hover(POINT{90, 50});
        swatch->SetSelected(FALSE);
        EXPECT_EQ(TopEdge(), plain);
    }
    EXPECT_EQ(Middle(), kBack);
}
