/*
 * Runs animations on a popup in the test's own time: Advance moves the clock, and the window's
 * rectangle or opacity shows how far it came.
 */
#include "Client/YW/Animation.h"

#include "Tests/Desktop.h"

namespace {

class AnimationTest : public DesktopTest {
protected:
    const CComPtr<IYWWnd> window = Show({.kind = Kind::Popup, .name = L"tip", .size = {100, 50}});
    std::unique_ptr<CYWAnimation> animation = std::make_unique<CYWAnimation>();
    int ends = 0;
};

TEST_F(AnimationTest, GoesStepByStepAndTellsItsEndOnce) {
    animation->MoveAndSize(window, {0, 0, 100, 50}, {200, 100, 400, 200}, -4, [&] { ++ends; });
    Advance(40);
    // Half of the way on each edge: 0 to 200 gives 100, and 100 to 400 gives 250.
    EXPECT_EQ(RectOf(L"tip"), (RECT{100, 50, 250, 125}));
    EXPECT_EQ(ends, 0);
    Advance(1000);
    EXPECT_EQ(RectOf(L"tip"), (RECT{200, 100, 400, 200}));
    EXPECT_EQ(ends, 1);
}

TEST_F(AnimationTest, ANewOneReplacesTheOldAndItsEndMayEndItsOwner) {
    animation->Move(window, {0, 0}, {100, 0}, 10, [&] { ++ends; });
    Advance(60);
    // This end callback deletes the animation that is calling it. The move stops at 30 and its own
    // callback is dropped.
    animation->Fade(window, 255, 40, 10, [&] { animation.reset(); });
    Advance(1000);
    int opacity = 0;
    window->GetOpacity(&opacity);
    EXPECT_EQ(opacity, 40);
    EXPECT_EQ(RectOf(L"tip").left, 30);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(animation, nullptr);
}

TEST_F(AnimationTest, EndsUntoldWithItsElement) {
    animation->Fade(window, 0, 255, 10, [&] { ++ends; });
    window->Destroy();
    Advance(1000);
    EXPECT_FALSE(animation->IsRunning());
    EXPECT_EQ(ends, 0);
}

}  // namespace
