/*
 * Checks a video control on screen: frames reach it either as pixels pushed through PresentBits or
 * as frame objects set with SetVideoFrame, and the tests then compare single pixels of the result.
 * The fixture makes a new control for each test and queries it for the interface that the pushes
 * go through. PixelAt looks at what is there, while RepaintedAt forces a painting first, so the
 * choice between them decides what a check proves. The PresentPaintingTest cases ask HasDirect2D
 * where the two roads differ.
 */
#include "Src/Controls/Images/PresentImage.h"
#include "Tests/Controls/Images/PictureTest.h"

#include <thread>

using testing::ElementsAre;

namespace {

// Stripes of the same width from left to right.
struct MemoryFrame : IZVPresentImageVideoFrame {
    MemoryFrame(SIZE size, const std::vector<ARGB>& colors) : size(size) {
        // Evaluated from left to right, so the column is multiplied before it is divided. With 600
        // columns and 3 colors, column 199 gives 597 / 600 = 0 and column 200 gives 600 / 600 = 1.
        for (int i = 0; i < size.cx * size.cy; ++i) pixels.push_back(colors[i % size.cx * colors.size() / size.cx]);
    }
    VideoFrameKind GetFrameKind() override { return VideoFrameKind::Memory; }
    HANDLE GetSharedHandle() override { return nullptr; }
    // Height comes first. The pointer leads into this frame's own vector, and the count tells a
    // test how often the control fetched the pixels.
    VideoFrameBits GetFrameBits() override { return ++reads, VideoFrameBits{size.cy, size.cx, pixels.data()}; }

    SIZE size;
    std::vector<uint32_t> pixels;
    int reads = 0;
};

// Has no bits to offer, so its picture can come only from the handle.
struct TextureFrame : IZVPresentImageVideoFrame {
    explicit TextureFrame(HANDLE handle) : handle(handle) {}
    VideoFrameKind GetFrameKind() override { return VideoFrameKind::SharedTexture; }
    HANDLE GetSharedHandle() override { return handle; }
    VideoFrameBits GetFrameBits() override { return {}; }

    HANDLE handle;
};

class PresentImageTest : public PictureTest<IZVPresentImageStatic> {
protected:
    void SetUp() override {
        MakeControl();
        producer = QueryFor<IZVVideoPresent>(control);
    }
    void Push(SIZE size, const std::vector<ARGB>& colors) {
        // The temporary frame dies at the end of this statement, so a later painting cannot rely
        // on this pointer.
        EXPECT_TRUE(producer->PresentBits(MemoryFrame(size, colors).pixels.data(), size.cx, size.cy));
        Standin::PumpMessages();
    }
    // The caller must hold the result to keep working with the texture, for example to take its
    // keyed mutex.
    Standin::SharedTexture Share(SIZE size, ARGB color, bool hasKeyedMutex) {
        const auto shared = Standin::ShareTexture({size.cx, size.cy, MemoryFrame(size, {color}).pixels}, hasKeyedMutex);
        control->SetUseVideoFrame(true);
        control->SetVideoFrame(std::make_shared<TextureFrame>(shared.handle), true);
        return shared;
    }
    SIZE WantedSize() {
        SIZE size;
        producer->GetPresentSize(&size.cx, &size.cy);
        return size;
    }

    CComPtr<IZVVideoPresent> producer;
};

using PresentPaintingTest = OnBothRoads<PresentImageTest>;
RUN_ON_BOTH_ROADS(PresentPaintingTest);

TEST_F(PresentImageTest, TellsTheProducerWhichSizeItWants) {
    EXPECT_EQ(WantedSize(), (SIZE{300, 200}));
    // At 1600 x 900 the width is cut to 1280, and the height follows: 900 * 1280 / 1600 = 720.
    window->SetSize(1700, 1000);
    control->SetSize(1600, 900);
    Settle();
    EXPECT_EQ(WantedSize(), (SIZE{1280, 720}));
    control->SetLimitWidth(FALSE);
    RepaintedAt({});
    EXPECT_EQ(WantedSize(), (SIZE{1600, 900}));

    control->SetForceScale(TRUE);
    // The first two widths give 16:9 heights, as 864 * 9 / 16 = 486. For 1000 that would be 562.5,
    // and the height is reported as 0.
    for (const SIZE size : {SIZE{864, 486}, SIZE{1920, 1080}, SIZE{1000, 0}}) {
        control->SetMaxWidth(size.cx);
        EXPECT_EQ(WantedSize(), size);
    }
    // In vertical mode a wide video changes nothing, while an upright one is wanted in its own
    // size.
    control->SetVerticalMode(TRUE);
    control->SetVideoSize(1280, 720);
    EXPECT_EQ(WantedSize(), (SIZE{1000, 0}));
    control->SetVideoSize(720, 1280);
    EXPECT_EQ(WantedSize(), (SIZE{720, 1280}));
}

TEST_P(PresentPaintingTest, ShowsTheLatestPushedFrameOpaque) {
    EXPECT_EQ(PixelAt({150, 100}), kGrey);
    Push({600, 400}, {kRed});
    Push({300, 200}, {kGreen});
    EXPECT_EQ(PixelAt({299, 199}), kGreen);
    control->SetOpacity(128);
    // At 128 of 255 about half of the grey shines through: red and blue come to 0x40, green to
    // 0xC0.
    EXPECT_THAT(PixelAt({150, 100}), IsAbout(0xFF40C040));
    control->SetOpacity(255);
    // Both colors have an alpha of 0 and must still come out opaque.
    Push({30, 20}, {0x00FF0000, 0x000000FF});
    EXPECT_THAT((std::array{PixelAt({0, 0}), PixelAt({299, 199})}), ElementsAre(kRed, kBlue));

    const uint32_t pixel = kGreen;
    // The last two sizes overflow 32 bits when counted in bytes: 0x8000 * 0x8000 * 4 wraps to 0,
    // and 0x40000001 * 4 wraps to 4, just the one pixel passed here.
    for (const SIZE size : {SIZE{0, 1}, SIZE{1, -1}, SIZE{0x8000, 0x8000}, SIZE{0x40000001, 1}})
        EXPECT_FALSE(producer->PresentBits(&pixel, size.cx, size.cy));
    // A refused push leaves the former frame in place.
    EXPECT_EQ(RepaintedAt({0, 0}), kRed);

    control->ResetPresent();
    EXPECT_EQ(PixelAt({150, 100}), kGrey);
}

TEST_P(PresentPaintingTest, FrameObjectsTakeThePlaceOfPushedFrames) {
    struct Callback : IZVPresentImageStaticCallback {
        void OnPresentPaint(IZVPresentImageStatic*) override { ++paintings; }
        int paintings = 0;
    } callback;
    Push({30, 20}, {kRed});
    control->SetCallback(&callback);
    control->SetVideoFrame(std::make_shared<MemoryFrame>(SIZE{30, 20}, std::vector{kGreen}), true);
    // A frame object stays unseen until SetUseVideoFrame turns frame objects on.
    EXPECT_EQ(PixelAt({150, 100}), kRed);
    control->SetUseVideoFrame(true);
    EXPECT_EQ(RepaintedAt({150, 100}), kGreen);

    const auto blue = std::make_shared<MemoryFrame>(SIZE{30, 20}, std::vector{kBlue});
    // With false no painting is asked for, so green stays until the next repaint.
    control->SetVideoFrame(blue, false);
    EXPECT_EQ(PixelAt({150, 100}), kGreen);
    EXPECT_EQ(RepaintedAt({150, 100}), kBlue);
    EXPECT_EQ(RepaintedAt({150, 100}), kBlue);
    // With Direct2D the second painting reuses what the first one read; without it each painting
    // reads the bits again.
    EXPECT_EQ(blue->reads, HasDirect2D() ? 1 : 2);
    EXPECT_EQ(callback.paintings, 4);

    LoseDevice();
    EXPECT_EQ(PixelAt({150, 100}), kBlue);
    // Without a frame object the control falls back to the red frame pushed at the start, which it
    // has kept.
    control->SetVideoFrame(nullptr, true);
    EXPECT_EQ(PixelAt({150, 100}), kRed);
    // The callback is a local of this test and dies before the control does, so it must be
    // detached.
    control->SetCallback(nullptr);
}

TEST_P(PresentPaintingTest, AWideFrameFitsOnBlack) {
    control->SetFillMode(PresentFillMode::FitOnBlack);
    // 600 x 200 shrinks by half to 300 x 100, which leaves black bands of 50 rows: the picture
    // covers rows 50 to 149.
    Push({600, 200}, {kRed, kGreen, kBlue});
    EXPECT_THAT((std::array{PixelAt({5, 49}), PixelAt({5, 50}), PixelAt({295, 149}), PixelAt({295, 150})}),
                ElementsAre(kBlack, kRed, kBlue, kBlack));
}

TEST_P(PresentPaintingTest, AnUprightVideoStandsOnBlackOrOnItsBlurredMiddle) {
    control->SetVerticalMode(TRUE);
    control->SetVideoSize(720, 1280);
    // 300 x 600 shrinks to 100 x 200 and stands in columns 100 to 199, so column 50 shows the
    // background.
    Push({300, 600}, {kRed, kGreen, kGreen, kGreen, kGreen, kBlue});
    // Braces are evaluated from left to right, so the one repaint comes before the two plain
    // looks.
    const auto row = [&] { return std::array{RepaintedAt({50, 100}), PixelAt({102, 0}), PixelAt({198, 199})}; };
    EXPECT_THAT(row(), ElementsAre(kBlack, kRed, kBlue));
    Standin::SetAnswer(L"pc_card_vertical_video_blur_background", true);
    EXPECT_THAT(row(), ElementsAre(IsAbout(HasDirect2D() ? 0xFF0DF20D : kGreen), kRed, kBlue));
}

TEST_P(PresentPaintingTest, AnotherThreadPushesWhileTheControlIsResizedAndDestroyed) {
    std::atomic<int> pushed = 0;
    // The thread takes over the fixture's reference, so it can go on pushing after the test has
    // released the control. Each frame has a single color and the colors alternate, which makes a
    // mixture of two frames visible.
    std::jthread thread([&pushed, producer = std::move(producer)](std::stop_token stop) {
        while (!stop.stop_requested()) {
            SIZE size;
            producer->GetPresentSize(&size.cx, &size.cy);
            const std::vector<uint32_t> pixels(size.cx * size.cy, pushed % 2 ? kRed : kBlue);
            producer->PresentBits(pixels.data(), size.cx, size.cy);
            ++pushed;
            pushed.notify_one();
        }
    });
    const auto awaitFrame = [&] {
        // The first change of the counter may end a push that began with the old size; the second
        // belongs to a push begun after this call.
        for (int frame = 0; frame < 2; ++frame) pushed.wait(pushed);
    };
    for (int side = 40; side < 70; ++side) {
        control->SetSize(side, side);
        control->UpdateLayout();
        awaitFrame();
        // Both corners are read from one composed picture, otherwise a frame arriving in between
        // could make them differ.
        const Standin::PixelBuffer& screen = (control->Repaint(), Standin::ComposeDesktop());
        EXPECT_NE(screen.At(0, 0), kGrey);
        EXPECT_EQ(screen.At(0, 0), screen.At(side - 1, side - 1)) << "two frames in one picture";
    }
    control->Destroy();
    control.Release();
    awaitFrame();
    // Assigning an empty jthread requests the stop and joins, so no push can follow the last
    // pumping of messages.
    thread = {};
    Standin::PumpMessages();
    EXPECT_EQ(Standin::GetDirect2DCacheOf(Handle()).widgets, 0u);
}

TEST_P(PresentPaintingTest, ASharedTextureIsCopiedWhenItsProducerHasHandedItOver) {
    Standin::InstallDirect3D();
    const auto red = Share({60, 40}, kRed, false);
    EXPECT_EQ(PixelAt({150, 100}), kRed);

    const auto green = Share({30, 20}, kGreen, true);
    const auto mutex = QueryFor<IDXGIKeyedMutex>(green.texture);
    // The test plays the producer: while it holds the mutex the control cannot copy green and
    // keeps showing red. Releasing with key 1 hands the texture over.
    ASSERT_TRUE(mutex->AcquireSync(0));
    EXPECT_EQ(PixelAt({150, 100}), kRed);
    mutex->ReleaseSync(1);
    control->SetVideoFrame(std::make_shared<TextureFrame>(green.handle), true);
    EXPECT_EQ(PixelAt({150, 100}), kGreen);
    // Key 0 is free again, so the control gave the texture back after copying. Green must now be
    // painted from the copy, as the test holds the mutex.
    EXPECT_TRUE(mutex->AcquireSync(0));
    EXPECT_EQ(RepaintedAt({150, 100}), kGreen);

    for (const HANDLE nothing : {HANDLE{}, INVALID_HANDLE_VALUE}) {
        control->SetVideoFrame(std::make_shared<TextureFrame>(nothing), true);
        EXPECT_EQ(PixelAt({150, 100}), HasDirect2D() ? kGreen : kGrey);
    }
    const auto blue = Share({30, 20}, kBlue, false);
    EXPECT_EQ(PixelAt({150, 100}), kBlue);
    LoseDevice();
    EXPECT_EQ(PixelAt({150, 100}), kBlue);
}

TEST_F(PresentImageTest, ReadsTexturesBackWithWhateverDeviceThereIs) {
    Push({30, 20}, {kRed});
    const auto green = Share({30, 20}, kGreen, false);
    EXPECT_EQ(PixelAt({150, 100}), kRed);
    Standin::InstallDirect3D(0x9300);
    EXPECT_EQ(RepaintedAt({150, 100}), kGreen);

    Standin::RemoveGraphicsDevices();
    const auto blue = Share({30, 20}, kBlue, false);
    // The first painting after the removal shows no frame, the next one shows blue.
    EXPECT_EQ(PixelAt({150, 100}), kGrey);
    EXPECT_EQ(RepaintedAt({150, 100}), kBlue);
}

TEST_F(PresentImageTest, DrawingModesOfDirect2D) {
    Standin::SetAnswer(L"GetDirect2DLevel", 3);
    control->SetTopLeftRadius(30, 30);
    Push({600, 200}, {kRed, kGreen, kGreen, kBlue});
    // The changes add up from row to row. At first the frame's middle 300 columns are shown, so
    // column 2 is column 152 of the frame, which is green. Half opacity over grey gives 0x40 and
    // 0xBF. An unknown mode shows the whole frame between black bands, at full opacity.
    const struct {
        std::function<void()> change;
        ARGB topLeft, right;
    } steps[] = {
        {[] {}, kGreen, kGreen},
        {[&] { control->SetDrawMode(PresentDrawMode::RoundedCorners); }, kGrey, kGreen},
        {[&] { control->SetPresentOpacity(0.5); }, kGrey, 0xFF40BF40},
        {[&] { control->SetDrawMode(PresentDrawMode::GradientEffect); }, 0xFFBF4040, 0xFF40BF40},
        {[&] { Standin::SetAnswer(L"HasDirect2DEffects", false); }, 0xFF40BF40, 0xFF40BF40},
        {[&] { control->SetDrawMode(PresentDrawMode{7}); }, kBlack, kBlue},
        {[&] { control->SetDrawMode(PresentDrawMode::RoundedCorners), control->SetZoom(0.25); }, kGrey, kGrey},
    };
    for (const auto& [change, topLeft, right] : steps) {
        change();
        EXPECT_THAT((std::array{RepaintedAt({2, 2}), PixelAt({295, 100})}), ElementsAre(IsAbout(topLeft), IsAbout(right)));
    }
}

}  // namespace
