/*
 * Puts pictures and textures on a black window and judges them by element rectangles and single
 * pixels.
 */
#include "Client/Fundus/Buffer.h"
#include "Client/YW/Framework.h"
#include "Tests/Desktop.h"
#include "Tests/SolidPicture.h"

namespace {

constexpr ARGB kBlack = 0xFF000000, kRed = 0xFFFF0000, kBlue = 0xFF0000FF;

class ImagesTest : public DesktopTest {
protected:
    const CComPtr<IYWWnd> window = Show({.kind = Kind::Popup, .size = {200, 200}, .background = {.color = kBlack}});
};

TEST_F(ImagesTest, APictureFromMemoryGivesItsElementItsSize) {
    const auto picture = QueryFor<IYWImageStatic>(BuildLayout(window, {.kind = Kind::ImageStatic, .name = L"picture"}));
    picture->SetPictureBuffer(Util::Data::MakeQKBuffer(SolidPicture(kRed, {80, 40})));
    EXPECT_EQ(RectOf(L"picture"), (RECT{0, 0, 80, 40}));
    EXPECT_EQ(PixelAt({70, 30}), kRed);
    picture->SetScaling(TRUE, 2);
    EXPECT_EQ(RectOf(L"picture"), (RECT{0, 0, 40, 20}));
    // Bytes that are no picture leave nothing of the old one on the screen.
    picture->SetPictureBuffer(Util::Data::MakeQKBuffer("no picture"));
    EXPECT_EQ(PixelAt({10, 10}), kBlack);
}

TEST_F(ImagesTest, EachDrawModeFillsThePlaceInItsWay) {
    // One red column and four blue ones.
    const HGTEXTURE texture = CreateTexture(5, 5);
    TextureLock lock;
    LockTextureBitsEx(texture, &lock, 0);
    for (int i = 0; i < 25; ++i) static_cast<ARGB*>(lock.bmBits)[i] = i % 5 ? kBlue : kRed;
    UnlockTextureBits(texture, 0, 1);
    const auto image = Util::YW::Make<IYWImage>();
    image->SetTexture(texture);
    // This is 21 times the texture, so each of its five columns is 21 wide when scaled, and row 52
    // is the middle.
    const auto frame = BuildLayout(window, {.size = {105, 105}});

    const auto countRed = [&](DrawMode mode) {
        // The frame keeps this mode afterwards, so the single pixels checked below belong to the
        // mode counted last.
        image->SetDrawMode(mode);
        frame->SetBackground(image);
        int red = 0;
        for (int x = 0; x < 105; ++x) red += PixelAt({x, 52}) == kRed;
        return red;
    };
    EXPECT_EQ(countRed(DrawMode::NearestPixel), 21);
    EXPECT_LT(countRed(DrawMode::Scaled), 15) << "its edge is blended";
    // The red column at the edge keeps its width of 1, and the inner part is stretched.
    EXPECT_EQ(countRed(DrawMode::NineSlice), 1);
    EXPECT_EQ(PixelAt({0, 100}), kRed);
    // Unscaled in the middle: (105 - 5) / 2 = 50 is the place of the red column.
    EXPECT_EQ(countRed(DrawMode::Centered), 1);
    EXPECT_EQ(PixelAt({50, 52}), kRed);
}

}  // namespace
