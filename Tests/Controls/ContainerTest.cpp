#include "Client/Corva/Corva.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Framework.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Tests/Desktop.h"

namespace {

constexpr ElementLayout kLayout{.kind = Kind::Popup,
                                .name = L"Window",
                                .size = {400, 300},
                                .children = {{.name = L"Place", .margin = {10, 40, 0, 0}, .fillParent = true}}};

class ContainerTest : public DesktopTest {
protected:
    ContainerTest() {
        Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5f}});
        window = Show(kLayout, {100, 100});
        container = Util::YW::Make<IQKZVPYWContainer>(IQKZVPYWContainer::ClassId);
        container->SetFillParent(TRUE);
    }

    // Makes the play control and plays.
    void Play() {
        // Create has to succeed before the play control can be fetched. A failed ASSERT only
        // leaves this helper, so callers wrap Play in ASSERT_NO_FATAL_FAILURE to stop as well.
        ASSERT_EQ(container->Create(Find(L"Place"), nullptr), S_OK);
        container->SetName(L"Container");
        ASSERT_EQ(container->QueryPlayControl(IPlayerCtrl::Iid, player.Out()), S_OK);
        player->GetHwnd(&video);
        Standin::AddVideo({.vid = L"a0012", .duration = 20});
        player->Play(L"zelvan://sso/vid=a0012");
        // Gives the playback time to start before the test goes on.
        Advance(300);
    }
    RECT VideoRect() {
        RECT rect;
        GetWindowRect(video, &rect);
        return rect;
    }
    HWND Host() {
        HWND handle{};
        window->GetHwnd(&handle);
        return handle;
    }

    CComPtr<IYWWnd> window;
    CComPtr<IQKZVPYWContainer> container;
    CComPtr<IPlayerCtrl> player;
    HWND video = nullptr;
};

TEST_F(ContainerTest, TheVideoStaysInItsPlaceAndFillsTheMonitorOnRequest) {
    constexpr RECT kMonitor{0, 0, 1920, 1080};
    EXPECT_EQ(container->SetFullScreen(TRUE), S_FALSE) << "nothing plays yet";
    ASSERT_NO_FATAL_FAILURE(Play());
    EXPECT_EQ(VideoRect(), RectOf(L"Place"));
    EXPECT_TRUE(IsChild(Host(), video) && IsWindowVisible(video));
    SIZE wanted;
    // The container has no size of its own and takes whatever is offered.
    container->CalcSize(123, 45, &wanted);
    EXPECT_EQ(wanted, (SIZE{123, 45}));
    // At scale 1.5 some of these widths are not whole units: 901 pixels are 600.67 units, 903 are
    // 602. The video's window must be rounded just as its element is, or a gap or an overlap of
    // one pixel appears.
    for (const int width : {901, 902, 903, 904}) {
        SetWindowPos(Host(), nullptr, 0, 0, width, 601, SWP_NOMOVE | SWP_NOZORDER);
        EXPECT_EQ(VideoRect(), RectOf(L"Place")) << "to the pixel";
    }

    EXPECT_EQ(container->SetFullScreen(TRUE), S_OK);
    // The whole monitor is covered, down to 1080, not just the work area that ends at 1040.
    EXPECT_EQ(VideoRect(), kMonitor);
    EXPECT_EQ(Standin::GetWindowOrder().front(), video);
    window->SetSize(500, 300);
    Standin::PumpMessages();
    EXPECT_EQ(VideoRect(), kMonitor) << "the window below does not move it";

    EXPECT_EQ(container->SetFullScreen(FALSE), S_OK);
    EXPECT_TRUE(IsChild(Host(), video));
    EXPECT_EQ(VideoRect(), RectOf(L"Place"));

    Find(L"Place")->SetHidden(TRUE);
    EXPECT_FALSE(IsWindowVisible(video));
    Find(L"Place")->SetHidden(FALSE);
    EXPECT_TRUE(IsWindowVisible(video));
}

TEST_F(ContainerTest, CanEndWhileItsVideoPlays) {
    for (const bool fullScreen : {false, true}) {
        for (const bool withWindow : {false, true}) {
            SCOPED_TRACE(testing::Message() << "full screen " << fullScreen << ", with its window " << withWindow);
            ASSERT_NO_FATAL_FAILURE(Play());
            container->SetFullScreen(fullScreen);
            if (withWindow)
                window->Destroy();
            else
                container->Destroy();
            Advance(100);
            EXPECT_FALSE(IsWindow(video));
            EXPECT_EQ(container->SetFullScreen(!fullScreen), S_FALSE);

            // Destroying only the container leaves the window and its Place in use for the next
            // round, but the container has to be made anew each time.
            if (withWindow) window = Show(kLayout, {100, 100});
            container = Util::YW::Make<IQKZVPYWContainer>(IQKZVPYWContainer::ClassId);
            container->SetFillParent(TRUE);
        }
    }
}

TEST_F(ContainerTest, WithoutAWindowTheVideoIsPartOfTheFrame) {
    constexpr ARGB kBlack = 0xFF000000;
    // This has to be chosen before Play, which creates the container's content.
    container->SetHostInElementTree(TRUE);
    ASSERT_NO_FATAL_FAILURE(Play());
    EXPECT_EQ(video, nullptr);
    EXPECT_EQ(container->SetFullScreen(TRUE), S_FALSE);
    const POINT middle = CenterOf(L"Place");
    EXPECT_NE(PixelAt(middle), kBlack);
    // The Place is 390 by 260 units, so a wider picture leaves black bars above and below it, and
    // two pixels under the top lies in the upper bar.
    EXPECT_EQ(PixelAt({middle.x, RectOf(L"Place").top + 2}), kBlack) << "the picture keeps its shape";

    const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl();
    // Packs the message as Windows does, with the turn in the high word of the first value and the
    // screen point in the second, y above x. The result is 0 when the wheel was used and 1 when it
    // was not.
    const auto wheelAt = [&](POINT point, WPARAM delta = 120) {
        return media->ForwardMessage(WM_MOUSEWHEEL, delta << 16, point.y << 16 | point.x);
    };
    EXPECT_EQ(wheelAt(middle), 0);
    EXPECT_EQ(wheelAt(middle, 0), 1) << "it did not turn";
    EXPECT_EQ(wheelAt({middle.x, RectOf(L"Window").top + 5}), 1) << "beside the video";
    // The container refused full screen above, but a double click on the picture still sets the
    // player's own state, which must not outlive the container.
    DoubleClick(middle);
    VARIANT_BOOL fullScreen = VARIANT_FALSE;
    player->IsFullScreen(&fullScreen);
    EXPECT_EQ(fullScreen, VARIANT_TRUE);

    container->Destroy();
    EXPECT_EQ(PixelAt(middle), kBlack);
    player->IsFullScreen(&fullScreen);
    EXPECT_EQ(fullScreen, VARIANT_FALSE) << "the next window starts anew";
}

TEST_F(ContainerTest, ThePictureFollowsTheSettingsAlsoInAPause) {
    ASSERT_NO_FATAL_FAILURE(Play());
    const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl();
    // A paused picture does not change by itself, so a difference can only come from the setting,
    // which has to bring about a new frame on its own.
    media->Pause();
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"ratio", [&] { media->SetVideoScaleMode(VIDEOSCALE_4X3); }},
        {"definition", [&] { media->SetDefinition(L"sd", 0, 1); }},
        {"mute", [&] { media->SetMute(TRUE); }},
        {"speed", [&] { media->ExecuteCommand(CommandId::Speed150); }},
        {"seek", [&] { media->SeekToTime(9000); }},
        {"hidden", [&] { media->HidePicture(TRUE); }},
    };
    for (const auto& [name, change] : changes) {
        // The changes add up, since nothing is undone between them. Hiding the picture comes last
        // because it would cover the effect of the others.
        const std::vector<uint32_t> before = Standin::ComposeDesktop().pixels;
        change();
        EXPECT_TRUE(Standin::ComposeDesktop().pixels != before) << name;
    }
}

TEST_F(ContainerTest, WithoutTheLibraryThereIsNoVideo) {
    // Without the module Create fails, and the container then has no play control to hand out.
    Standin::UnregisterModule(IPlayerCtrl::Library);
    EXPECT_TRUE(FAILED(container->Create(Find(L"Place"), nullptr)));
    EXPECT_EQ(container->QueryPlayControl(IPlayerCtrl::Iid, player.Out()), E_POINTER);
}

}  // namespace
