/*
 * Shows a window with frames nested in it and checks painted pixels and a screen rectangle.
 */
#include "Client/YW/Framework.h"
#include "Tests/Desktop.h"

namespace {

using WindowTest = DesktopTest;

const ElementLayout kNested{
    .kind = Kind::Window, .name = L"Main", .size = {400, 300}, .background = {.color = 0xFF202020}, .children = {
        {.name = L"Outer", .margin = {10, 10, 10, 10}, .fillParent = true, .background = {.color = 0xFF00FF00}, .children = {
            {.name = L"Inner", .position = {20, 20}, .size = {50, 40}, .background = {.color = 0xFFFF0000}},
        }},
    },
};

TEST_F(WindowTest, PaintsNestedFrames) {
    Show(kNested, {100, 100});
    EXPECT_EQ(PixelAt({105, 105}), 0xFF202020);
    EXPECT_EQ(PixelAt({115, 115}), 0xFF00FF00);
    EXPECT_EQ(PixelAt({135, 135}), 0xFFFF0000);
    // The offsets add up: 100 for the window, 10 for the outer margin and 20 for the position give
    // 130, then 50 by 40.
    EXPECT_EQ(RectOf(L"Inner"), (RECT{130, 130, 180, 170}));
}

}  // namespace
