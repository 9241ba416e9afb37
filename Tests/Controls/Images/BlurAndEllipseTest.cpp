/*
 * Draws the blurred and the round picture control and checks single pixels, once with textures and
 * once with Direct2D. A test sets a source, lets Settle paint and decode, then reads colours that
 * follow from where the picture's stripes land. BlurTest listens to its own control, so decodes
 * counts the reports since it was last zeroed.
 */
#include "Client/Fundus/Buffer.h"
#include "Src/Controls/Images/Pictures.h"
#include "Tests/Controls/Images/PictureTest.h"

using testing::ElementsAre;

namespace {

class BlurTest : public OnBothRoads<PictureTest<IZVBlurImageStatic>>, IZVBlurImageDecodeListener {
protected:
    BlurTest() {
        MakeControl();
        control->SetBlurSize(300, 200);
        control->SetDecodeListener(this);
    }
    void OnBlurImageDecoded(IZVBlurImageStatic*) override { ++decodes; }

    int decodes = 0;
};
RUN_ON_BOTH_ROADS(BlurTest);

// The darkened file keeps a third of each colour: 255 / 3 is 0x55 for red, and half of that, 0x2A,
// at the edge between the stripes. Setting the same file again brings no second report.
TEST_P(BlurTest, AFileIsBlurredAndDarkenedAnImageOnlyBlurred) {
    const std::string picture = StripesPicture({600, 400}, {kRed, kBlue});
    const std::wstring file = WriteFile(picture);
    control->SetUrl(file.c_str());
    Settle();
    control->SetUrl(file.c_str());
    Settle();
    EXPECT_EQ(decodes, 1);
    EXPECT_THAT((std::array{PixelAt({0, 0}), PixelAt({150, 100})}), ElementsAre(IsAbout(0xFF550000), IsAbout(0xFF2A002A)));

    const auto buffer = Util::Data::MakeQKBuffer(picture);
    const auto image = Util::YW::Make<IYWImage>();
    image->SetImage(buffer);
    for (IUnknown* const source : std::initializer_list<IUnknown*>{buffer, image}) {
        control->SetImage(source);
        // Emptied before the first painting, so the control must not need these bytes once
        // SetImage has returned.
        buffer->Clear();
        Settle();
        // One sigma from the edge between the colours, 84 of 100 parts are of the nearer one.
        EXPECT_THAT((std::array{PixelAt({0, 0}), PixelAt({180, 100})}), ElementsAre(IsAbout(kRed), IsAbout(0xFF2900D6)));
    }
    EXPECT_EQ(decodes, 3);
}

// Red ends at 150 of 600 and blue starts at 450. Margins of 100 above and below leave 600 x 200,
// whose middle 150 to 450 is green. A left margin of 200 leaves 400 x 400 drawn at 0.75, so x 297
// shows 200 + 396, blue.
TEST_P(BlurTest, TheMiddleWithoutTheMarginsCoversTheControl) {
    control->SetBlurSigma(0, 0);
    control->SetBlurSize(600, 400);
    control->SetImage(Util::Data::MakeQKBuffer(StripesPicture({600, 400}, {kRed, kGreen, kGreen, kBlue})));
    Settle();
    const auto sides = [&] { return std::array{RepaintedAt({2, 100}), PixelAt({297, 100})}; };
    EXPECT_THAT(sides(), ElementsAre(kRed, kBlue));
    control->SetMargins(0, 100, 0, 100);
    EXPECT_THAT(sides(), ElementsAre(kGreen, kGreen));
    control->SetMargins(200, 0, 0, 0);
    EXPECT_THAT(sides(), ElementsAre(kGreen, kBlue));
    control->SetMargins(900, 900, 0, 0);
    EXPECT_THAT(sides(), ElementsAre(kGrey, kGrey));
}

// At 1.5 the blurred picture is 600 x 300 pixels and the left margin 150, so pixel 303 shows 453,
// just inside the blue.
TEST_P(BlurTest, ItsSizeAndMarginsAreLayoutUnits) {
    SetDisplayScale(1.5);
    window.Release();
    MakeControl();
    control->SetBlurSigma(0, 0);
    control->SetBlurSize(400, 200);
    control->SetMargins(100, 0, 0, 0);
    control->SetImage(Util::Data::MakeQKBuffer(StripesPicture({800, 400}, {kRed, kGreen, kGreen, kBlue})));
    Settle();
    EXPECT_THAT((std::array{PixelAt({2, 150}), PixelAt({297, 150}), PixelAt({303, 150})}), ElementsAre(kGreen, kGreen, kBlue));
    SIZE size;
    RECT margins;
    control->GetBlurSize(&size);
    control->GetMargins(&margins);
    EXPECT_EQ(size, (SIZE{400, 200}));
    EXPECT_EQ(margins, (RECT{100, 0, 0, 0}));
}

TEST_P(BlurTest, WithoutAPictureOrASizeItStaysEmptyAndOnlyABrokenFileIsNotTold) {
    EXPECT_EQ(control->SetUrl(nullptr), E_FAIL);
    const std::wstring red = Stripes({30, 20}, {kRed});
    // The broken file also displaces the red one set just before it. The row with zero width comes
    // last because the blur size stays changed.
    const std::pair<std::function<void()>, int> loads[] = {
        {[&] { control->SetUrl(L""); }, 1},
        {[&] { control->SetUrl(red.c_str()), control->SetUrl(WriteFile("no picture").c_str()); }, 0},
        {[&] { control->SetImage(nullptr); }, 1},
        {[&] { control->SetBlurSize(0, 200), control->SetUrl(red.c_str()); }, 1},
    };
    for (const auto& [load, told] : loads) {
        decodes = 0;
        load();
        Settle();
        EXPECT_EQ(decodes, told);
        EXPECT_EQ(PixelAt({150, 100}), kGrey);
    }
}

using EllipseTest = OnBothRoads<PictureTest<IZVEllipseImageStatic>>;
RUN_ON_BOTH_ROADS(EllipseTest);

// The source part is given in fractions: 0.25 to 0.75 of 200 pixels is 50 to 150, red and blue. An
// empty address keeps the picture, a broken file clears it.
TEST_P(EllipseTest, ShowsItsPartOfThePictureRound) {
    SetDisplayScale(1.5);
    MakeControl({40, 40});
    control->SetImageSize(40, 40);
    control->SetSourceRect(0.25, 0.25, 0.75, 0.75);
    for (const SIZE size : {SIZE{200, 100}, SIZE{32, 60}}) {
        control->SetUrl(Stripes(size, {kBlack, kRed, kBlue, kBlack}).c_str());
        control->SetUrl(L"");
        Settle();
        EXPECT_THAT((std::array{PixelAt({2, 29}), PixelAt({56, 29}), PixelAt({4, 4}), PixelAt({59, 29})}),
                    ElementsAre(kRed, kBlue, kGrey, kGrey));
    }
    control->SetEllipseOffset(1, 1);
    EXPECT_THAT((std::array{RepaintedAt({0, 29}), PixelAt({59, 29})}), ElementsAre(kGrey, kBlue));

    control->SetUrl(WriteFile("no picture").c_str());
    Settle();
    EXPECT_EQ(PixelAt({30, 30}), kGrey);
}

// An ellipse with half axes 150 and 100 contains x 10; a circle of radius 100 around the middle
// starts at x 50.
TEST_P(EllipseTest, AWideSizeGivesAnEllipseButWithDirect2DACircle) {
    MakeControl();
    control->SetUrl(Stripes({300, 200}, {kRed}).c_str());
    Settle();
    EXPECT_EQ(PixelAt({150, 100}), kGrey) << "no size yet";
    control->SetImageSize(300, 200);
    control->SetUrl(Stripes({300, 200}, {kRed}).c_str());
    Settle();
    EXPECT_EQ(PixelAt({150, 2}), kRed);
    EXPECT_EQ(PixelAt({10, 100}), HasDirect2D() ? kGrey : kRed);
}

}  // namespace
