/*
 * Checks how a bar that grows too narrow gives up its buttons by priority and takes them back when
 * there is room. ShownAt fits the registered buttons to a width and lists what is still visible.
 * The last test adds an object that reports its own width and is told through a callback whether
 * to hide.
 */
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Tests/Desktop.h"

namespace {

// A width of 90 and margins of 5 on both sides make a slot of 100, the unit of the sums below.
constexpr ElementLayout Button(const wchar_t* name, LONG width, bool hidden = false) {
    return {.kind = Kind::Button, .name = name, .size = {width, 24}, .margin = {5, 0, 5, 0}, .text = name, .hidden = hidden};
}

const ElementLayout kBar{.kind = Kind::Popup,
                         .name = L"Window",
                         .size = {500, 24},
                         .children = {{.kind = Kind::StackPanel,
                                       .name = L"bar",
                                       .fillParent = true,
                                       .orientation = Orientation::Horizontal,
                                       .children = {Button(L"play", 90), Button(L"stop", 90, true), Button(L"settings", 90),
                                                    Button(L"loop", 90), Button(L"share", 90)}}}};

class CtrlFrameMgrTest : public DesktopTest {
protected:
    CtrlFrameMgrTest() {
        Show(kBar);
        // Objects with priority 0 stay at all widths tried on this bar, and higher numbers go
        // first. The order of adding differs from the order in the layout.
        bar.AddManagedObject(Element(L"play"), 0);
        bar.AddManagedObject(Element(L"stop"), 0);
        bar.AddManagedObject(Element(L"loop"), 70);
        bar.AddManagedObject(Element(L"settings"), 20);
        bar.AddManagedObject(Element(L"share"), 70);
    }

    CComPtr<IYWFrame> Element(const wchar_t* name) { return Find(name); }
    std::wstring ShownAt(int width) {
        bar.AdjustFrame(width);
        std::wstring shown;
        for (const wchar_t* name : {L"play", L"stop", L"settings", L"loop", L"share"}) {
            BOOL hidden = TRUE;
            Element(name)->IsHidden(&hidden);
            if (!hidden) shown += std::wstring(name) + L' ';
        }
        return shown;
    }

    CCtrlFrameMgr bar;
};

TEST_F(CtrlFrameMgrTest, HidesByPriorityAndBringsBack) {
    EXPECT_EQ(ShownAt(400), L"play settings loop share ") << "what fits exactly stays, and what the layout hides stays hidden";
    // Four slots need 400. One pixel less drops both buttons of priority 70 together, although
    // dropping one would do.
    EXPECT_EQ(ShownAt(399), L"play settings ");
    EXPECT_EQ(ShownAt(150), L"play ");
    EXPECT_EQ(ShownAt(10), L"play ");
    EXPECT_EQ(ShownAt(0), L"play ");
    EXPECT_EQ(ShownAt(400), L"play settings loop share ");

    bar.SetObjectHidden(Element(L"loop"), true);
    EXPECT_EQ(ShownAt(300), L"play settings share ");
    bar.SetObjectHidden(Element(L"stop"), false);
    EXPECT_EQ(ShownAt(300), L"play stop settings ");
    // Leaves out play: stop and settings take 200, and true also counts share, which only lack of
    // room hides, but not loop, which the owner hid.
    EXPECT_EQ(bar.GetManagedObjectsWidth({Element(L"play")}, false), 200);
    EXPECT_EQ(bar.GetManagedObjectsWidth({Element(L"play")}, true), 300);
}

// The owner sizes a title itself: it takes the room that is left, but never less than 68.
TEST_F(CtrlFrameMgrTest, ATitleTakesTheRestAndBecomesACoreElementWhenItIsShort) {
    const auto play = Element(L"play"), loop = Element(L"loop"), title = Element(L"settings");
    CCtrlFrameMgr fitted;
    int barWidth = 0, titleWidth = 0;
    bool titleHidden = false;
    fitted.AddManagedObject(play, 0);
    fitted.AddManagedObject(loop, 70);
    fitted.AddManagedObject(
        title, 4,
        [&](bool hide) {
            // Counts hidden objects too, so the room does not depend on whether loop is shown at
            // the moment: 400 - 200 leaves 200, while 250 - 200 leaves 50 and is raised to 68.
            const int room = barWidth - fitted.GetManagedObjectsWidth({title}, true);
            titleWidth = std::max(room, 68);
            titleHidden = hide;
            fitted.SetObjectPriority(title, room > 68 ? 4 : 0);
        },
        [&] { return titleWidth; });

    const auto fit = [&](int width) {
        barWidth = width;
        fitted.AdjustFrame(width);
        BOOL loopHidden = FALSE;
        loop->IsHidden(&loopHidden);
        return std::tuple(titleWidth, titleHidden, loopHidden == TRUE);
    };
    EXPECT_EQ(fit(400), std::tuple(200, false, false));
    // Loop goes, since 100 + 100 + 68 exceeds 250. At 150 even play and the title need 168, so the
    // title is told to hide as well.
    EXPECT_EQ(fit(250), std::tuple(68, false, true));
    EXPECT_EQ(fit(150), std::tuple(68, true, true));
    EXPECT_EQ(fit(400), std::tuple(200, false, false));
}

}  // namespace
