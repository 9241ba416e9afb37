/*
 * Checks the layout rules by tables: a Case holds a parent with its children and the rectangles
 * they should get, and Check builds the elements without a window and compares. The tables go
 * through the plain frame, the dock panel and the stack panel. The last test changes sizes on live
 * elements and shows when that reaches the children, inside and outside an update.
 */
#include "Client/YW/Framework.h"
#include "Client/YW/Layout.h"

#include <gtest/gtest.h>

namespace {

struct Case {
    const char* rule;
    ElementLayout parent;
    // In child order and measured from the parent's corner. A hidden child has its place in the
    // list too.
    std::vector<RECT> children;
    SIZE size{200, 100};  // of the parent afterwards
};

std::ostream& operator<<(std::ostream& out, const RECT& rect) {
    return out << rect.left << ',' << rect.top << ',' << rect.right << ',' << rect.bottom;
}

// The parent is 200 x 100 unless it follows its content.
void Check(const Case& test) {
    SCOPED_TRACE(test.rule);
    zv_meta::yw::UIElement builder(test.parent);
    // A failed ASSERT leaves this function alone, so the caller's loop goes on to the next case.
    ASSERT_TRUE(builder.Build(nullptr));
    const auto parent = QueryFor<IYWFrame>(builder.GetRoot());
    SIZE size;
    parent->GetSize(&size);
    EXPECT_EQ(std::pair(size.cx, size.cy), std::pair(test.size.cx, test.size.cy));
    for (size_t i = 0; i < test.children.size(); ++i) {
        CComPtr<IYWElement> child;
        ASSERT_EQ(parent->GetChildAt(static_cast<int>(i), &child), S_OK);
        RECT rect;
        QueryFor<IYWFrame>(child)->GetLayoutRect(&rect);
        std::ostringstream actual, expected;
        actual << rect;
        expected << test.children[i];
        EXPECT_EQ(actual.str(), expected.str()) << "child " << i;
    }
}

// clang-format off
TEST(Layout, PlainFramePlacesEachChildAlone) {
    // Some of the sums: the anchored child ends at 200 - 5 = 195 and so starts at 165. The centred
    // one has (200 - 30 - 10) / 2 = 80 free on each side, and its margin of 10 puts it at 90. For
    // the size from the shown children, 10 + 20 + 5 makes 35, the taller child is 30, and the
    // padding adds 2 to both: 37 x 32. In sizeBound the 0 leaves the height free, while the width
    // is cut to 40 and the child keeps its 60.
    const Case cases[] = {
        {"position and margin",
         {.size = {200, 100}, .children = {{.position = {10, 20}, .size = {30, 40}, .margin = {1, 2, 50, 50}}}},
         {{11, 22, 41, 62}}},
        {"fill leaves the margins",
         {.size = {200, 100}, .children = {{.size = {5, 5}, .margin = {1, 2, 3, 4}, .fillParent = true}}},
         {{1, 2, 197, 96}}},
        {"negative margins reach out", {.size = {200, 100}, .children = {{.margin = {-10, 0, -20, 0}, .fillParent = true}}},
         {{-10, 0, 220, 100}}},
        {"padding", {.size = {200, 100}, .padding = {5, 6, 7, 8}, .children = {{.fillParent = true}}}, {{5, 6, 193, 92}}},
        {"the anchor wins over the position",
         {.size = {200, 100},
          .children = {{.anchor = Anchor::BottomRight, .position = {3, 3}, .size = {30, 20}, .margin = {0, 0, 5, 6}}}},
         {{165, 74, 195, 94}}},
        {"centred with its margins",
         {.size = {200, 100}, .children = {{.anchor = Anchor::Center, .size = {30, 20}, .margin = {10, 0, 0, 0}}}},
         {{90, 40, 120, 60}}},
        {"stretched in one direction",
         {.size = {200, 100}, .children = {{.anchor = Anchor::BottomLeftToRight, .size = {1, 20}, .margin = {10, 0, 10, 0}},
                                           {.anchor = Anchor::LeftCenterToRight, .size = {0, 20}},
                                           {.anchor = Anchor::TopRightToBottom, .size = {20, 0}}}},
         {{10, 80, 190, 100}, {0, 40, 200, 60}, {180, 0, 200, 100}}},
        {"size from the shown children",
         {.padding = {1, 1, 1, 1}, .children = {{.position = {10, 0}, .size = {20, 20}, .margin = {0, 0, 5, 0}},
                                                {.anchor = Anchor::BottomRight, .size = {10, 30}},
                                                {.size = {90, 90}, .hidden = true}}},
         {{11, 1, 31, 21}, {26, 1, 36, 31}, {1, 1, 91, 91}},
         {37, 32}},
        {"a stretched child counts with its content",
         {.autoWidth = true, .autoHeight = true, 
          .children = {{.size = {50, 50}}, {.size = {99, 99}, .fillParent = true, .children = {{.size = {60, 10}}}}}},
         {{0, 0, 50, 50}, {0, 0, 60, 50}},
         {60, 50}},
        {"largest size from content", {.sizeBound = {40, 0}, .children = {{.size = {60, 30}}}}, {{0, 0, 60, 30}}, {40, 30}},
    };
    for (const Case& test : cases) Check(test);
}

TEST(Layout, DockPanelGivesEachChildItsSide) {
    // Each child takes its side of what is left, so the order decides the corners: Top gets the
    // full 200, Left starts below it at 20, and Bottom starts beside Left at 30. A child without a
    // dock fills the rest. For the size from content, Left and the last child need 30 + 25 = 55,
    // more than the 50 of Top, and the height is 20 + 40. The 99 given to Left does not count.
    const Case cases[] = {
        {"in child order",
         {.kind = Kind::DockPanel, .size = {200, 100},
          .children = {{.dock = Dock::Top, .size = {5, 20}}, {.dock = Dock::Left, .size = {30, 5}},
                       {.dock = Dock::Bottom, .size = {0, 10}}, {.dock = Dock::Right, .size = {40, 0}}, {.size = {1, 1}}}},
         {{0, 0, 200, 20}, {0, 20, 30, 100}, {30, 90, 200, 100}, {160, 20, 200, 90}, {30, 20, 160, 90}}},
        {"a hidden child takes no room but has its size",
         {.kind = Kind::DockPanel, .size = {200, 100},
          .children = {{.dock = Dock::Bottom, .size = {0, 60}, .hidden = true}, {.dock = Dock::Fill}}},
         {{0, 40, 200, 100}, {0, 0, 200, 100}}},
        {"an anchor places what follows its content along the side",
         {.kind = Kind::DockPanel, .size = {200, 100},
          .children = {{.dock = Dock::Right, .anchor = Anchor::RightCenter, .margin = {0, 0, 10, 0}, .autoHeight = true,
                        .children = {{.size = {30, 20}}}}}},
         {{160, 40, 190, 60}}},
        {"size from content",
         {.kind = Kind::DockPanel,
          .children = {{.dock = Dock::Top, .size = {50, 20}},
                       {.dock = Dock::Left, .size = {30, 99}, .children = {{.size = {5, 40}}}},
                       {.children = {{.size = {25, 10}}}}}},
         {{0, 0, 55, 20}, {0, 20, 30, 60}, {30, 20, 55, 60}},
         {55, 60}},
    };
    for (const Case& test : cases) Check(test);
}

TEST(Layout, StackPanelPlacesOneAfterTheOther) {
    // A hidden child gets a rectangle but does not push the next one on: both start at 50. Filling
    // children share what is left, (200 - 50) / 2 = 75 each, and a margin comes off the child's
    // own share, so 125 to 200 becomes 130 to 195. A third 40 does not fit into 100, so it starts
    // a row below the taller of the first two. A child wider than the panel gets its own row and
    // is not cut.
    const Case cases[] = {
        {"vertical; of an anchor only the part across counts",
         {.kind = Kind::StackPanel, .size = {200, 100},
          .children = {{.size = {30, 20}, .margin = {5, 5, 5, 5}}, {.anchor = Anchor::BottomRight, .size = {30, 20}},
                       {.size = {10, 10}, .hidden = true}, {.anchor = Anchor::TopLeftToRight, .size = {1, 10}}}},
         {{5, 5, 35, 25}, {170, 30, 200, 50}, {0, 50, 10, 60}, {0, 50, 200, 60}}},
        {"what fills shares the rest",
         {.kind = Kind::StackPanel, .size = {200, 100}, .orientation = Orientation::Horizontal,
          .children = {{.size = {50, 10}}, {.fillParent = true}, {.margin = {5, 5, 5, 5}, .fillParent = true}}},
         {{0, 0, 50, 10}, {50, 0, 125, 100}, {130, 5, 195, 95}}},
        {"rows that wrap",
         {.kind = Kind::StackPanel, .size = {100, 100}, .orientation = Orientation::WrappedRows,
          .children = {{.size = {40, 20}}, {.size = {40, 30}}, {.size = {40, 10}}, {.size = {150, 10}}}},
         {{0, 0, 40, 20}, {40, 0, 80, 30}, {0, 30, 40, 40}, {0, 40, 150, 50}},
         {100, 100}},
        {"size from content",
         {.kind = Kind::StackPanel, .orientation = Orientation::Horizontal, .children = {{.size = {40, 20}}, {.size = {40, 30}}}},
         {{0, 0, 40, 20}, {40, 0, 80, 30}},
         {80, 30}},
    };
    for (const Case& test : cases) Check(test);
}

// clang-format on

TEST(Layout, SizesCanBeReadAtOnceAndInsideAnUpdateAsTheyWereSet) {
    const ElementLayout layout{.size = {200, 100}, .children = {{.size = {10, 10}}, {.fillParent = true}}};
    zv_meta::yw::UIElement builder(layout);
    builder.Build(nullptr);
    const auto parent = QueryFor<IYWFrame>(builder.GetRoot());
    CComPtr<IYWElement> fixed, filling;
    parent->GetChildAt(0, &fixed);
    parent->GetChildAt(1, &filling);
    const auto sizeOf = [](IYWElement* element) {
        SIZE size;
        element->GetSize(&size);
        return std::pair(size.cx, size.cy);
    };

    // Outside an update the children are laid out by the time their size is read.
    parent->SetSize(300, 100);
    EXPECT_EQ(sizeOf(filling), std::pair(300, 100));
    // Updates nest, and the layout waits for the outer EndUpdate. A size that was set reads back
    // at once, as 20 x 20 does, while one that follows from the layout stays at the old 300 until
    // then.
    parent->BeginUpdate();
    parent->BeginUpdate();
    parent->SetSize(400, 100);
    fixed->SetSize(20, 20);
    parent->EndUpdate();
    EXPECT_EQ(sizeOf(fixed), std::pair(20, 20));
    EXPECT_EQ(sizeOf(filling), std::pair(300, 100));
    parent->EndUpdate();
    EXPECT_EQ(sizeOf(filling), std::pair(400, 100));
}

}  // namespace
