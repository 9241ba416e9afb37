/*
 * Checks how element sizes are read and set: in pixels or in units of the monitor's scale, while
 * an update is open, and in a sorted stack. Windows are shown first, and elements are then found
 * by name and measured. Exact expected numbers follow from the scale and the layout given in the
 * test.
 */
#include "Client/YW/Framework.h"
#include "Tests/Desktop.h"

namespace {

class SizesTest : public DesktopTest {};

TEST_F(SizesTest, SizesArePixelsWhileTheScaleIsIgnored) {
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1080}, .scale = 1.5f}});
    Show({.kind = Kind::Popup, .size = {200, 200}, .children = {{.name = L"box", .children = {{.size = {40, 20}}}}}});
    const auto box = Find(L"box");
    SIZE size;
    const CDPIScaleIgnoreHelper inPixels;
    box->CalcSize(-1, -1, &size);
    EXPECT_EQ(size, (SIZE{60, 30}));
    box->SetSize(90, 60);
    box->GetSize(&size);
    EXPECT_EQ(size, (SIZE{90, 60}));
    // At scale 1.5 the 90 by 60 pixels set above read as 60 by 40 units, although inPixels is
    // still in scope.
    const CDPIScaleIgnoreResetHelper inUnits;
    box->GetSize(&size);
    EXPECT_EQ(size, (SIZE{60, 40}));
}

TEST_F(SizesTest, ASizeFromContentCanBeReadInsideAnUpdate) {
    const auto window = Show({.kind = Kind::Popup, .size = {200, 200}, .children = {{.kind = Kind::Static, .name = L"text"}}});
    window->BeginUpdate();
    Find<IYWStatic>(L"text")->SetText(L"第一集");
    Find(L"text")->SizeToContent();
    SIZE size;
    Find(L"text")->GetSize(&size);
    window->EndUpdate();
    EXPECT_GT(size.cx, 0);
    EXPECT_EQ(size.cx, Width(RectOf(L"text")));
}

TEST_F(SizesTest, ASortedStackKeepsEqualChildrenInTheirOrder) {
    const auto window = Show({.kind = Kind::Popup, .size = {200, 200}});
    const auto stack = QueryFor<IYWStackPanel>(BuildLayout(window, {.kind = Kind::StackPanel}));
    // Only the first letter counts, and a1 and a2 give true in either order, so the stack must
    // cope with a comparison that is not strict.
    stack->SetSortProxy([](IYWElement* first, IYWElement* second) {
        CComBSTR a, b;
        first->GetName(&a);
        second->GetName(&b);
        return a.Text()[0] <= b.Text()[0];
    });
    for (const wchar_t* name : {L"c", L"a1", L"a2"}) {
        const auto child = BuildLayout(nullptr, {.name = name, .size = {10, 10}});
        stack->AddChild(child, -1);
    }
    stack->LayoutNow();
    EXPECT_EQ((std::vector{RectOf(L"a1").top, RectOf(L"a2").top, RectOf(L"c").top}), (std::vector{0, 10, 20}));
}

}  // namespace
