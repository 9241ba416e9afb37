/*
 * Tests the picture control from loading through decoding, cropping and sizing to painting and
 * caching. ImageStaticTest renews the control before each test and records in finished what each
 * decode reported; its tests mostly concern loading and layout. ImagePaintingTest repeats its
 * tests with textures and with Direct2D, while ImageDirect2DTest fixes the level for effects that
 * need Direct2D. Most checks read pixels of striped pictures, so a wrong crop or scale shows as a
 * wrong colour.
 */
#include "Client/Mercato/Images.h"
#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Controls/Images/PictureTest.h"
#include "Tests/PlayerTest.h"
#include "Tests/ReadQrCode.h"
#include "Tests/SolidPicture.h"

using testing::ElementsAre;

namespace {

class ImageStaticTest : public PictureTest<IZVImageStatic> {
protected:
    void SetUp() override { Renew(); }

    // The handler belongs to one control, so it is added again to each new one. Clearing comes
    // after MakeControl, which drops anything the old control reported while it was destroyed.
    void Renew(SIZE size = {300, 200}) {
        MakeControl(size);
        finished.clear();
        control->AddDecodeFinishedHandler(this, [this](IZVImageStatic&, bool hasPicture) { finished.push_back(hasPicture); });
    }
    void ShowPicture(const std::wstring& source) {
        control->SetUrl(source.c_str());
        Settle();
    }
    SIZE ImageSize() {
        SIZE size;
        control->GetImageSize(&size);
        return size;
    }
    // Adds up both caches so that a test need not know which road it runs on.
    size_t CachedEntries() {
        return Standin::GetDirect2DCacheOf(Handle()).entries + Standin::GetTextureCacheOf(Handle()).entries;
    }

    std::vector<bool> finished;
};

using ImagePaintingTest = OnBothRoads<ImageStaticTest>;
RUN_ON_BOTH_ROADS(ImagePaintingTest);

// A hidden control is not painted and so does not load. Once shown, the first painting starts the
// load: the pixel is still grey, yet the size can be read. Red is replaced before it finishes and
// green is set twice, which leaves one report. Cropping 1000 x 500 to the control's 3:2 gives 750
// x 500.
TEST_F(ImageStaticTest, LoadsWithItsFirstPaintingAndOnlyTheLatestSourceCounts) {
    const std::wstring red = Stripes({1000, 500}, {kRed}), green = Stripes({1000, 500}, {kGreen});
    SIZE size{1, 1};
    control->SetHidden(TRUE);
    ShowPicture(red);
    EXPECT_EQ(control->GetImageSize(&size), E_FAIL);
    EXPECT_EQ(size, SIZE{});

    control->SetHidden(FALSE);
    EXPECT_EQ(PixelAt({150, 100}), kGrey);
    EXPECT_EQ(control->GetImageSize(&size), S_OK);
    ShowPicture(green);
    ShowPicture(green);
    EXPECT_THAT(finished, ElementsAre(true));
    EXPECT_EQ(PixelAt({150, 100}), kGreen);
    EXPECT_EQ(ImageSize(), (SIZE{750, 500}));

    ShowPicture(L"");
    EXPECT_EQ(PixelAt({150, 100}), kGrey);
}

TEST_F(ImageStaticTest, WhatIsNoPictureShowsNothingAndIsTold) {
    // A bitmap header alone: 0x7000 is 28672 pixels each way, which at 32 bits would need over 3
    // GB. The last source below fails for its length, since a QR code holds at most 2953 bytes.
    std::string huge = "BM" + std::string(60, '\0');
    huge[14] = 40, huge[19] = huge[23] = 0x70, huge[28] = 32;
    for (const std::wstring& source :
         {WriteFile(""), WriteFile(SolidPicture(kRed).substr(0, 60)), WriteFile(huge), std::wstring(L"missing.png"),
          std::wstring(L"qrcode://x=1"), L"qrcode://url=" + std::wstring(3000, L'a')}) {
        Renew();
        ShowPicture(source);
        BOOL has = TRUE;
        control->GetHasImage(&has);
        EXPECT_FALSE(has);
        EXPECT_THAT(finished, ElementsAre(false));
        EXPECT_EQ(PixelAt({150, 100}), kGrey);
    }
}

TEST_F(ImageStaticTest, ListenersLeaveOneByOneAndMayEndTheControl) {
    int other = 0;
    control->AddDecodeFinishedHandler(&other, [&](IZVImageStatic&, bool) { ++other; });
    control->RemoveDecodeFinishedHandler(&other);
    // This handler ends the control and drops the test's reference while the control is still
    // notifying. The null control then makes Renew skip Destroy.
    control->AddDecodeFinishedHandler(nullptr, [&](IZVImageStatic& sender, bool) {
        sender.Destroy();
        control.Release();
    });
    EXPECT_EQ(Standin::CountImageStatics(), 1u);
    ShowPicture(Stripes({30, 20}, {kRed}));
    EXPECT_EQ(other, 0);
    EXPECT_THAT(finished, ElementsAre(true));
    EXPECT_EQ(Standin::CountImageStatics(), 0u);
    EXPECT_EQ(Standin::GetTextureCacheOf(Handle()).widgets, 0u);

    Renew();
    control->SetUrl(Stripes({30, 20}, {kRed}).c_str());
    // Starts the decode without a painting, so it is under way when the control is destroyed; its
    // result must not reach the handler.
    control->Load();
    control->Destroy();
    control.Release();
    Settle();
    EXPECT_THAT(finished, ElementsAre());
}

TEST_F(ImageStaticTest, TheDecoderCropsForTheControl) {
    // In the 300 x 600 picture red ends at 200 and blue starts at 400. Cover keeps the top 300 x
    // 200, red alone; Contain widens the crop to 900 x 600, so the left is empty. Without decoding
    // to the element, the painter takes the middle, green. The crop aspect is height by width: 300
    // * 0.75 is 225. In the last row the decode size overrules the aspect, as 0.5 would have given
    // 2000 x 1000.
    const struct {
        std::function<void()> set;
        SIZE shown;
        ARGB top, bottom, left;
        SIZE picture = {300, 600};
    } cases[] = {
        {[] {}, {300, 200}, kRed, kRed, kRed},
        {[&] { control->SetCropMode(CropMode::Contain); }, {900, 600}, kRed, kBlue, kGrey},
        {[&] { control->SetStretchMode(1); }, {300, 600}, kRed, kBlue, kGreen},
        {[&] { control->SetDecodeToElementSize(FALSE); }, {300, 600}, kGreen, kGreen, kGreen},
        {[&] { control->SetDecodeToElementSize(FALSE), control->SetDecodeSize(30, 20); }, {300, 200}, kRed, kRed, kRed},
        {[&] { control->SetDecodeToElementSize(FALSE), control->SetCropAspect(0.75); },
         {300, 225},
         kRed,
         kBlue,
         kGreen,
         {300, 400}},
        {[&] { control->SetDecodeToElementSize(FALSE), control->SetDecodeSize(1000, 750), control->SetCropAspect(0.5); },
         {2000, 1500},
         kRed,
         kBlue,
         kGreen,
         {2000, 1500}},  // a photo that is made smaller as it is read
    };
    for (const auto& [set, shown, top, bottom, left, picture] : cases) {
        Renew();
        set();
        ShowPicture(Stripes(picture, {kRed, kGreen, kBlue}, true));
        EXPECT_EQ(ImageSize(), shown);
        EXPECT_THAT((std::array{PixelAt({150, 5}), PixelAt({150, 195}), PixelAt({5, 100})}), ElementsAre(top, bottom, left));
    }
}

TEST_F(ImageStaticTest, TakesItsSizeFromThePicture) {
    const std::wstring picture = Stripes({400, 300}, {kRed});
    // With one automatic side the other is kept: a height of 150 gives 150 * 400 / 300 = 200 wide.
    // An image scale divides, 400 / 3 becoming 133, but one below 1 does not enlarge.
    const struct {
        bool autoWidth, autoHeight;
        double imageScale;  // 0: the natural size is not scaled
        SIZE size;
    } cases[] = {{true, false, 0, {200, 150}}, {false, true, 0, {100, 75}}, {true, true, 0, {400, 300}},
                 {true, true, 2, {200, 150}},  {true, true, 3, {133, 100}}, {true, true, 0.5, {400, 300}}};
    for (const auto& [autoWidth, autoHeight, imageScale, size] : cases) {
        Renew({100, 150});
        control->SetAutoWidth(autoWidth);
        control->SetAutoHeight(autoHeight);
        control->SetScaleNaturalSize(imageScale != 0);
        control->SetImageScale(imageScale);
        ShowPicture(picture);
        EXPECT_EQ(ControlSize(), size);
        EXPECT_EQ(PixelAt({size.cx - 1, size.cy - 1}), kRed);
    }
}

TEST_F(ImageStaticTest, LengthsFollowTheDisplayUnlessItsScaleIsIgnored) {
    SetDisplayScale(1.5);
    window.Release();
    Renew({100, 100});
    control->SetCornerRadius(4, 4);
    ShowPicture(Stripes({300, 300}, {kRed}));
    SIZE radius;
    {
        const CDPIScaleIgnoreHelper inPixels;
        control->GetCornerRadius(&radius);
        EXPECT_EQ(radius, (SIZE{6, 6}));
        control->SetCornerRadius(3, 3);
        // The cut is not affected by the helper: 20 units are still 30 pixels. The point {13, 13}
        // therefore lies beyond the line x + y = 30 and is grey, while {16, 16} is red.
        control->SetCutCorner(20, 20);
    }
    control->GetCornerRadius(&radius);
    EXPECT_EQ(radius, (SIZE{2, 2}));
    EXPECT_THAT((std::array{RepaintedAt({13, 13}), PixelAt({16, 16}), PixelAt({149, 75})}), ElementsAre(kGrey, kRed, kRed));

    control->SetAutoWidth(TRUE);
    control->SetAutoHeight(TRUE);
    EXPECT_EQ(ControlSize(), (SIZE{200, 200})) << "a pixel of the picture is one of the screen";
    ShowPicture(L"platformres:no such picture.svg");
    EXPECT_EQ(ImageSize(), (SIZE{36, 36})) << "the client's own placeholder, drawn for this display";
}

// Without the computation the getter fails to touch its argument, so color stays 1. Two red pixels
// in the picture must not shift the result at all, and a single pixel is enough to give a colour.
TEST_F(ImageStaticTest, TheKeyColorIgnoresOddSamples) {
    ARGB color = 1;
    control->GetKeyColor(&color);
    EXPECT_EQ(color, 1u);
    control->SetComputeKeyColor(TRUE);
    ShowPicture(WriteFile(DrawPng({300, 200}, [](cairo_t* context) {
        SetSourceColor(context, 0xFF336699);
        cairo_paint(context);
        SetSourceColor(context, kRed);
        cairo_rectangle(context, 291, 99, 2, 1);
        cairo_fill(context);
    })));
    SIZE sampled;
    control->GetKeyColor(&color);
    control->GetKeyColorSampleSize(&sampled);
    EXPECT_EQ(color, 0xFF336699);
    EXPECT_EQ(sampled, (SIZE{300, 200}));

    ShowPicture(Stripes({1, 1}, {kGreen}));
    control->GetKeyColor(&color);
    EXPECT_EQ(color, kGreen);
}

TEST_F(ImageStaticTest, OnlyAPictureThatNobodySawIsReleased) {
    SIZE size;
    control->SetHidden(TRUE);
    control->SetUrl(Stripes({30, 20}, {kRed}).c_str());
    // Loads although the control is hidden, so the picture has never been painted when its release
    // is asked for. After a painting the same call keeps it.
    control->Load();
    Settle();
    control->ReleaseImageIfUnused();
    EXPECT_EQ(control->GetImageSize(&size), E_FAIL);

    control->SetHidden(FALSE);
    Settle();
    control->SetHidden(TRUE);
    control->ReleaseImageIfUnused();
    EXPECT_EQ(ImageSize(), (SIZE{30, 20}));
}

TEST_F(ImageStaticTest, WindowsRegisterWithTheCaches) {
    const auto added = [&] {
        return std::array{Standin::GetDirect2DCacheOf(Handle()).isAdded, Standin::GetTextureCacheOf(Handle()).isAdded};
    };
    {
        PictureCacheWindow registration;
        registration.Add(Handle(), PictureCacheWindow::Caches::Both);
        EXPECT_THAT(added(), ElementsAre(true, true));
        // A second Add replaces the first choice of caches, and the end of the scope takes the
        // window out of both.
        registration.Add(Handle());
        EXPECT_THAT(added(), ElementsAre(true, false));
    }
    EXPECT_THAT(added(), ElementsAre(false, false));
}

TEST_F(PlayerTest, ThePlayerWindowIsKnownToBothPictureCachesUntilItsEnd) {
    const HWND first = PlayerWindow();
    Recreate();
    for (const auto cacheOf : {Standin::GetDirect2DCacheOf, Standin::GetTextureCacheOf}) {
        EXPECT_FALSE(cacheOf(first).isAdded);
        EXPECT_TRUE(cacheOf(PlayerWindow()).isAdded);
    }
}

// At y 110 both fitted placements have picture, since Contain covers rows 50 to 150 and
// ContainBottomLeft 100 to 200. The corner points then tell the two apart. Decoding to the element
// is off because it would crop the picture before the mode could act.
TEST_P(ImagePaintingTest, ScaleModes) {
    control->SetDecodeToElementSize(FALSE);
    ShowPicture(Stripes({600, 200}, {kRed, kGreen, kGreen, kBlue}));
    const struct {
        ScaleMode mode;
        ARGB topLeft, left, bottomRight;
    } cases[] = {{ScaleMode::Cover, kGreen, kGreen, kGreen},         {ScaleMode::Stretch, kRed, kRed, kBlue},
                 {ScaleMode::ContainBottomLeft, kGrey, kRed, kBlue}, {ScaleMode::FitHeight, kGreen, kGreen, kGreen},
                 {ScaleMode::Contain, kGrey, kRed, kGrey},           {ScaleMode::FitWidth, kGrey, kRed, kGrey}};
    for (const auto& [mode, topLeft, left, bottomRight] : cases) {
        control->SetScaleMode(mode);
        EXPECT_THAT((std::array{RepaintedAt({5, 5}), PixelAt({5, 110}), PixelAt({295, 195})}),
                    ElementsAre(topLeft, left, bottomRight))
            << static_cast<int>(mode);
    }
}

// Cropped to 3:2, a 1 x 5000 picture would be two thirds of a pixel high, so rounding must not
// leave an empty crop.
TEST_P(ImagePaintingTest, ExtremePicturesStillCoverTheControl) {
    for (const BOOL toElementSize : {TRUE, FALSE}) {
        for (const SIZE size : {SIZE{1, 1}, SIZE{5000, 1}, SIZE{1, 5000}}) {
            Renew();
            control->SetDecodeToElementSize(toElementSize);
            ShowPicture(Stripes(size, {kRed}));
            EXPECT_THAT((std::array{PixelAt({0, 0}), PixelAt({299, 199})}), ElementsAre(kRed, kRed)) << size.cx << 'x' << size.cy;
        }
    }
}

// The cut runs along x + y = 20, so {3, 3} is gone and {11, 11} stays. A cut with one side of zero
// cuts nothing, and the round corners remain.
TEST_P(ImagePaintingTest, Shapes) {
    ShowPicture(Stripes({300, 200}, {kRed}));
    const auto corners = [&] {
        return std::array{RepaintedAt({3, 3}), PixelAt({296, 3}), PixelAt({296, 196}), PixelAt({3, 196})};
    };
    control->SetCutCorner(20, 20);
    EXPECT_THAT(corners(), ElementsAre(kGrey, kRed, kRed, kRed));
    EXPECT_EQ(PixelAt({11, 11}), kRed);
    control->SetCornerRadius(30, 30);
    EXPECT_THAT(corners(), ElementsAre(kGrey, kGrey, kGrey, kGrey));
    control->SetCutCorner(0, 20);
    EXPECT_THAT(corners(), ElementsAre(kGrey, kGrey, kGrey, kGrey));
    EXPECT_EQ(PixelAt({14, 14}), kRed);  // on the line between the ends of the arc

    control->SetUseCornerRadii(TRUE);
    // Far too large, so it is held to half the control, 150 x 100: the arc starts at x 150 and
    // ends at y 100, and the points just outside it stay red. Corners without a radius of their
    // own are square.
    control->SetTopRightRadius(1000, 1000);
    control->SetBottomLeftRadius(30, 30);
    EXPECT_THAT(corners(), ElementsAre(kRed, kGrey, kRed, kGrey));
    EXPECT_THAT((std::array{PixelAt({148, 0}), PixelAt({299, 102})}), ElementsAre(kRed, kRed));
}

// The scan takes 290 pixels, the code's 190 and a margin of 50 on each side, which must be white
// for the reader. Each colour met is collected, so a smoothed module edge would add a third one.
// The address ends at the unescaped ampersand.
TEST_P(ImagePaintingTest, AQrCodeIsSharpAndCanBeRead) {
    control->SetPosition(50, 50);
    control->SetSize(190, 190);
    const auto white = Util::YW::Make<IYWColor>();
    white->SetColor(0xFFFFFFFF);
    window->SetBackground(white);
    ShowPicture(L"qrcode://url=https%3A%2F%2Fv.example%2Fa%20b&x=2");
    std::set<ARGB> colors;
    const Standin::PixelBuffer& screen = Standin::ComposeDesktop();
    const auto isDark = [&](int x, int y) { return *colors.insert(screen.At(x, y)).first == kBlack; };
    EXPECT_EQ(ReadQrCode(290, isDark), "https://v.example/a b");
    EXPECT_THAT(colors, ElementsAre(kBlack, 0xFFFFFFFF));
}

// Half black over grey 0x80 gives 0x40; drawn twice it would be 0x20. Opacity 128 halves the cover
// again, leaving three quarters of the grey, 0x60.
TEST_P(ImagePaintingTest, ASeeThroughPictureIsDrawnOnceWithOrWithoutCaches) {
    for (const BOOL cached : {TRUE, FALSE}) {
        Renew();
        control->SetUseRenderCache(cached);
        ShowPicture(WriteFile(SolidPicture(0x80000000)));
        EXPECT_THAT(RepaintedAt({150, 100}), IsAbout(0xFF404040));
        EXPECT_EQ(CachedEntries(), cached ? 1u : 0u);
        control->SetOpacity(128);
        EXPECT_THAT(PixelAt({150, 100}), IsAbout(0xFF606060));
    }
}

// With the picture released, the cached drawing is all that is left to paint from. A change that
// keeps the drawing must not decode again, while each loss must bring exactly one more report.
// Growing the control at the end also needs a larger drawing.
TEST_P(ImagePaintingTest, AReleasedPictureIsDecodedAgainWhenItsDrawingIsLost) {
    const std::function<void()> losses[] = {
        LoseDevice,
        Standin::StopDirect2DCaching,
        [&] { control->ResetRenderCache(); },
        [&] { (window = Show(kWindow))->AddChild(control, -1); },
    };
    for (const auto& lose : losses) {
        Renew();
        control->SetReleaseAfterCache(TRUE);
        ShowPicture(Stripes({300, 200}, {kRed}));
        control->SetAlpha(0.5);
        EXPECT_EQ(PixelAt({150, 100}), kRed) << "the drawing is still good";
        Settle();
        EXPECT_EQ(finished.size(), 1u);

        lose();
        control->Repaint();
        Settle();
        EXPECT_EQ(PixelAt({150, 100}), kRed);
        EXPECT_EQ(finished.size(), 2u);
    }
    control->SetSize(400, 300);
    Settle();
    EXPECT_EQ(PixelAt({399, 299}), kRed);
}

// Release after caching reads as off although it was set: without a cached drawing, a released
// picture would leave nothing to repaint from.
TEST_P(ImagePaintingTest, PaintsWhenCachingIsForbidden) {
    NotifyHub(L"OnSetDisblePaintGPUCache", L"1");
    Renew();
    control->SetReleaseAfterCache(TRUE);
    BOOL uses = TRUE, releases = TRUE;
    control->GetUseRenderCache(&uses);
    control->GetReleaseAfterCache(&releases);
    EXPECT_FALSE(uses || releases);
    ShowPicture(Stripes({300, 200}, {kRed}));
    EXPECT_EQ(RepaintedAt({150, 100}), kRed);
    EXPECT_EQ(CachedEntries(), 0u);
}

TEST_P(ImagePaintingTest, PaintsWithoutCaches) {
    const auto missing = [](REFIID, void**) { return E_FAIL; };
    // Replaced before the first painting, so neither cache can be created and the picture has to
    // be kept despite the release setting.
    Standin::RegisterModule(L"Larder.dll", {},
                            {{ICustomD2DWidgetCache::ClassId, missing}, {ICustomGDIWidgetCache::ClassId, missing}});
    control->SetReleaseAfterCache(TRUE);
    ShowPicture(Stripes({300, 200}, {kRed}));
    EXPECT_EQ(RepaintedAt({150, 100}), kRed);
    EXPECT_EQ(CachedEntries(), 0u);
}

class ImageDirect2DTest : public ImageStaticTest {
protected:
    // Runs before SetUp, so the first control already meets this level.
    ImageDirect2DTest() { Standin::SetAnswer(L"GetDirect2DLevel", 2); }
};

// The answers are set before each window is created. Level 1 needs the wrap device as well, level
// 2 does not, and the window's switch can turn Direct2D off at level 3.
TEST_F(ImageDirect2DTest, TheFrameworkAndTheWindowChooseTheRoad) {
    const struct {
        int level;
        bool wrapDevice, windowSwitch, usesDirect2D;
    } cases[] = {{1, false, true, false}, {1, true, true, true}, {2, false, true, true}, {3, false, false, false}};
    for (const auto& [level, wrapDevice, windowSwitch, usesDirect2D] : cases) {
        Standin::SetAnswer(L"GetDirect2DLevel", level);
        Standin::SetAnswer(L"GetUseWrapDevice", wrapDevice);
        Standin::SetAnswer(L"Delivered/Common/QJYWWindowEnableD2D", windowSwitch);
        CQJYWWindow wrapper;
        wrapper.CreateFromLayout(nullptr, kWindow);
        wrapper.ShowWindow(SW_SHOW);
        window = Util::YW::WindowFromHandle(wrapper.GetHwnd());
        Renew();
        ShowPicture(Stripes({30, 20}, {kRed}));
        EXPECT_EQ(Standin::GetDirect2DCacheOf(Handle()).entries, usesDirect2D ? 1u : 0u);
        EXPECT_EQ(Standin::GetTextureCacheOf(Handle()).entries, usesDirect2D ? 0u : 1u);
    }
}

// The fitted picture fills rows 50 to 150, and the backdrop shows the red and blue middle above
// it. It covers nine tenths of the grey: 255 * 0.9 + 128 * 0.1 is 0xF2. At opacity 128 that is
// averaged with grey to 0xB9. The lost device forces the backdrop to be built again.
TEST_F(ImageDirect2DTest, TheBlurredMiddleFillsTheShapeBehindAFittedPicture) {
    for (const bool hasEffects : {true, false}) {
        Standin::SetAnswer(L"HasDirect2DEffects", hasEffects);
        Renew();
        control->SetDecodeToElementSize(FALSE);
        control->SetScaleMode(ScaleMode::Contain);
        control->SetBlurBackdrop(TRUE);
        control->SetCornerRadius(20, 20);
        ShowPicture(Stripes({600, 200}, {kBlack, kRed, kBlue, kBlack}));
        EXPECT_THAT((std::array{PixelAt({1, 1}), PixelAt({50, 20}), PixelAt({0, 50})}),
                    ElementsAre(kGrey, IsAbout(0xFFF20D0D), kBlack));
        EXPECT_NEAR(PixelAt({142, 20}) & 0xFF, 70, 30) << "one sigma from the edge between the colours";

        LoseDevice();
        control->SetOpacity(128);
        EXPECT_THAT(PixelAt({50, 20}), IsAbout(0xFFB94646));
        control->SetOpacity(255);
        EXPECT_THAT(PixelAt({50, 20}), IsAbout(0xFFF20D0D));
    }
}

// The black middle of the tall picture covers the control. It is half faded a fifth of the way in
// from the left, right and bottom, 100 and 60 pixels, but not at the top. For the wide picture
// just the alpha counts, the same at all points.
TEST_F(ImageDirect2DTest, ATallPictureFadesAtItsEdgesAndAWideOneOnlyByItsAlpha) {
    Renew({500, 300});
    control->SetDecodeToElementSize(FALSE);
    control->SetEdgeFade(1);
    ShowPicture(Stripes({250, 300}, {kRed, kBlack, kBlack, kBlue}, true));
    const ARGB half = 0xFF404040;
    EXPECT_THAT((std::array{PixelAt({0, 10}), PixelAt({100, 10}), PixelAt({250, 10}), PixelAt({400, 10}), PixelAt({250, 240})}),
                ElementsAre(IsAbout(kGrey), IsAbout(half), kBlack, IsAbout(half), IsAbout(half)));

    ShowPicture(Stripes({1000, 300}, {kRed, kBlack, kBlack, kBlue}));
    control->SetAlpha(0.5);
    EXPECT_THAT((std::array{PixelAt({0, 0}), PixelAt({499, 299})}), testing::Each(IsAbout(half)));

    Standin::SetAnswer(L"HasDirect2DEffects", false);
    LoseDevice();
    EXPECT_EQ(PixelAt({0, 0}), kBlack) << "through a texture";
}

}  // namespace
