/*
 * Drives the control wrappers through simulated input on a popup at the desktop's origin and
 * compares what their handlers append to a shared log. The list tests extend the same fixture:
 * their constructor attaches a list view and a row filler, so that setting a count or scrolling
 * fills rows while the test counts the calls.
 */
#include "Client/YW/Description.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWListView.h"
#include "Tests/Desktop.h"

namespace {

class ControlWrapperTest : public DesktopTest {
protected:
    const CComPtr<IYWWnd> window = Show({.kind = Kind::Popup, .size = {300, 200}, .background = {.color = 0xFF000000}});
    std::wstring log;
};

TEST_F(ControlWrapperTest, HandlersHearOfTheWholeElementUntilItIsReleased) {
    BuildLayout(window,
                {.name = L"tile", .size = {100, 100}, .children = {{.kind = Kind::Static, .name = L"title", .text = L"片名"}}});
    CQJYWFrame tile(window, L"tile");
    tile.WhenHovered([&](bool inside) { log += inside ? L"enter " : L"leave "; });
    tile.WhenClicked([&] { log += L"click "; });
    // The click lands on the child, yet it is the handlers of the enclosing tile that log it.
    Click(L"title");
    EXPECT_TRUE(tile.IsUnderCursor());
    Hover(POINT{200, 150});
    // From here on the handlers are silent, so the second click adds nothing to the log.
    tile.Release();
    Click(L"title");
    EXPECT_EQ(log, L"enter click leave ");
}

TEST_F(ControlWrapperTest, AListenerOutlivesAnElementThatWasOnlyRemoved) {
    CYWEventListenerHelper events;
    CQJYWFrame frame;
    frame.CreateChild(window, {10, 20, 60, 50});
    EXPECT_EQ(frame.GetScreenRect(), (RECT{10, 20, 60, 50}));
    events.Listen(frame.Get(), YWE_CLICK, [](IYWElement*, IQKData*) {});
    frame.Destroy();
    EXPECT_TRUE(GetChildren(window).empty());
    events.RemoveAllListeners();  // must not reach for the freed frame
}

TEST_F(ControlWrapperTest, ALinkTellsItsLabelAndMayClearTheText) {
    CQJYWRichStatic text(BuildLayout(window, {.kind = Kind::RichStatic}));
    text.AppendText(L"试看结束，", 0xFFFFFFFF);
    const LONG plainWidth = text.GetSize().cx;
    text.AppendLink(L"开通会员", L"vip", {0xFFFF5C38});
    EXPECT_EQ(RectOf(L"vip").left, plainWidth);
    text.WhenLinkClicked([&](const CString& label) {
        log += label.Str();
        // Empties the text while its own link is still telling of the click, so the wrapper must
        // not rely on the clicked run afterwards.
        text.ClearRuns();
    });
    Click(POINT{5, 5});
    Click(L"vip");
    EXPECT_EQ(log, L"vip");
    EXPECT_EQ(text.GetSize().cx, 0);
}

TEST_F(ControlWrapperTest, RadiosStandSideBySideAndOnlyTheUsersChoiceIsTold) {
    CQJYWRadioButton group(BuildLayout(window, {.kind = Kind::RadioGroup,
                                                .children = {{.kind = Kind::CheckBox, .name = L"slow", .text = L"0.5x"},
                                                             {.kind = Kind::CheckBox, .name = L"fast", .text = L"2x"}}}));
    group.Listen(YWE_RADIOSELECTED, [&] { log += group.GetSelectedName().Str(); });
    // Selecting by code stays silent; otherwise the log would read slowfast.
    group.SelectByName(L"slow");
    Click(L"fast");
    EXPECT_EQ(log, L"fast");
    EXPECT_EQ(RectOf(L"fast").left, RectOf(L"slow").right);
}

// clang-format off
const ElementLayout kRow{.fillParent = true, .children = {
    {.kind = Kind::Static, .name = L"title"},
    {.kind = Kind::Button, .name = L"remove", .position = {100, 0}, .size = {40, 40}},
}};
// clang-format on
const Description kRowDescription(L"platformxtml:Test.xml|Row", kRow);

class ListWrapperTest : public ControlWrapperTest {
protected:
    ListWrapperTest() {
        BuildLayout(window, {.kind = Kind::ListView, .name = L"list", .fillParent = true, .rowHeight = 50});
        list.Attach(window, L"list");
        list.SetItemTemplate(L"platformxtml:Test.xml|Row");
        // Set before a test gives the list a count, because the rows in view are filled then.
        list.WhenRowShown([this](int row, IYWElement* frame) {
            CQJYWStatic(frame, L"title").SetText(std::to_wstring(row).c_str());
            ++filled;
        });
    }

    CQJYWListView list;
    int filled = 0;
};

TEST_F(ListWrapperTest, AClickInAFrameThatIsUsedAgainTellsItsPresentRow) {
    list.WhenClickedInRow(L"remove", [&](int row) {
        log += FormatText(L"%d ", row);
        list.SetItemCount(list.GetItemCount() - 1);
    });
    list.SetItemCount(5000);
    EXPECT_EQ(TextOf(L"title"), L"0");
    list.SetScrollPos(4000 * 50);
    // A height of 200 shows four rows of 50: four filled at the top and four after the jump.
    EXPECT_EQ(filled, 8) << "only the rows that are seen";
    // With the offset at 200000, y 70 falls in row (200000 + 70) / 50 = 4001, and x 120 hits the
    // button that spans 100 to 140.
    Click(POINT{120, 70});
    EXPECT_EQ(log, L"4001 ");
    EXPECT_EQ(list.GetScrollOffset(), 4000 * 50);
}

TEST_F(ListWrapperTest, TheCountMayChangeWhileARowIsFilled) {
    list.WhenRowShown([&](int row, IYWElement*) {
        log += std::to_wstring(row);
        if (row == 1) list.SetItemCount(1);
    });
    list.SetItemCount(100);
    // Row 1 cuts the count to 1 while it is being filled, so filling starts over with row 0 and
    // goes no further. A point at y 60 then lies below the only row.
    EXPECT_EQ(log, L"010");
    EXPECT_EQ(list.HitTest({10, 60}), -1);
}

}  // namespace
