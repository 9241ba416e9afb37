/*
 * Drives controls as a user would, with clicks, drags, wheel and keys, and checks what they show
 * and report. Where events matter, the shared EventLog listens to named elements and writes down
 * name, event number and any nFace or nItem value. Take empties the log, so a comparison covers
 * what came since the last one. The onEvent hook runs inside the event, after its entry is
 * written, and lets a test look at a control, change it or destroy it from there.
 */
#include "Client/YW/Framework.h"
#include "Tests/Desktop.h"
#include "Windows/ComObject.h"
#include "Windows/Text.h"

namespace {

// Writes down what elements conclude, by their names: "play:4099 ".
class EventLog final : public IUnknownImpl<IYWEventListener> {
public:
    HRESULT OnEvent(LONG event, IUnknown* source, IQKData* data) override {
        CComBSTR name;
        QueryFor<IYWElement>(source)->GetName(&name);
        text += FormatText(L"%s:%d", name, event);
        for (const wchar_t* value : {L"nFace", L"nItem"}) {
            // The number stays unset unless GetInt returns S_OK, so an event without the value
            // gets no = part.
            int number;
            if (data->GetInt(value, &number) == S_OK) text += FormatText(L"=%d", number);
        }
        text += L' ';
        if (onEvent) onEvent();
        return S_OK;
    }
    std::wstring Take() { return std::exchange(text, {}); }

    std::wstring text;
    std::function<void()> onEvent;
};

class ControlsTest : public DesktopTest {
protected:
    void Listen(const wchar_t* name, std::initializer_list<LONG> events) {
        for (const LONG event : events) Find(name)->AddEventListener(event, log);
    }

    const CComPtr<EventLog> log = MakeCounted<EventLog>();
};

constexpr FaceImages kPlay{L"platformres:ctrl_btn2\\btn_play_normal.svg"}, kPause{L"platformres:ctrl_btn2\\btn_pause_normal.svg"};

// clang-format off
const ElementLayout kButtons{
    .kind = Kind::Popup, .name = L"window", .size = {300, 100}, .background = {.color = 0xFF202020}, .children = {
        {.kind = Kind::Button, .name = L"next", .position = {10, 10}, .size = {60, 30}, .text = L"下一个"},
        {.kind = Kind::Button, .name = L"play", .position = {100, 10}, .images = kPlay, .checkedImages = kPause,
         .tooltip = L"播放", .checkedTooltip = L"暂停"},
    }};
// clang-format on

TEST_F(ControlsTest, EveryQuickClickCountsAndAStrayingPressDoesNot) {
    Show(kButtons);
    Listen(L"next", {YWE_CLICK, YWE_MOUSEENTER, YWE_MOUSELEAVE});
    // A double click counts as two clicks, which makes three with the next one. The pointer enters
    // once, since it stays on the button.
    DoubleClick(L"next");
    Click(L"next");
    EXPECT_EQ(log->Take(), L"next:4103 next:4099 next:4099 next:4099 ");
    // Let go at (290, 90), outside the button's 10 to 70 by 10 to 40, the press ends in a leave
    // without a click.
    Drag(L"next", POINT{290, 90});
    EXPECT_EQ(log->Take(), L"next:4104 ");

    Find(L"next")->SetEnabled(FALSE);
    Click(L"next");
    EXPECT_EQ(log->Take(), L"");
    Find(L"next")->SetEnabled(TRUE);
    Find(L"next")->SetFocus();
    Press(VK_SPACE);
    EXPECT_EQ(log->Take(), L"next:4099 next:4103 ");  // the pointer still rests on it
}

TEST_F(ControlsTest, ToggleButtonTurnsFirstAndLeavesTheRestToItsListeners) {
    Show(kButtons);
    Listen(L"play", {YWE_CLICK, YWE_TOGGLE});
    const auto play = Find<IYWButton>(L"play");
    BOOL duringEvent = FALSE, checked = FALSE;
    // Reads the state while the toggle event is still being delivered, which proves that the
    // button turns before it tells.
    log->onEvent = [&] { play->GetCheck(&duringEvent); };
    Click(L"play");
    play->GetCheck(&checked);
    EXPECT_EQ(log->Take(), L"play:290=1 ");
    EXPECT_TRUE(duringEvent && checked);

    log->onEvent = [&] { play->SetCheck(TRUE); };  // puts back what was
    Click(L"play");
    play->GetCheck(&checked);
    EXPECT_EQ(log->Take(), L"play:290=0 ") << "and states set by code raise nothing";
    EXPECT_TRUE(checked);
}

TEST_F(ControlsTest, ButtonEndsItsOwnWindowInItsClick) {
    const auto window = Show(kButtons);
    Listen(L"play", {YWE_TOGGLE});
    // The button is still inside its own click when its window goes, so its code must not count on
    // the window after raising the event.
    log->onEvent = [&] { window->Destroy(); };
    Click(L"play");
    EXPECT_EQ(Find(L"play"), nullptr);
}

// clang-format off
const ElementLayout kSliders{
    .kind = Kind::Popup, .name = L"window", .size = {300, 200}, .children = {
        {.kind = Kind::Slider, .name = L"brightness", .position = {10, 10}, .size = {212, 20}},
        {.kind = Kind::Slider, .name = L"volume", .position = {250, 10}, .size = {20, 112}},
    }};
// clang-format on

TEST_F(ControlsTest, ANewRangeMovesTheThumb) {
    Show(kSliders);
    const auto slider = Find<IYWSlider>(L"brightness");
    // Position 50 is a quarter of the way here and half of it in the range 0 to 100, so the thumb
    // must move though no new position is set.
    slider->SetRange(0, 200);
    slider->SetPos(50);
    const auto before = Standin::ComposeDesktop().pixels;
    slider->SetRange(0, 100);
    EXPECT_TRUE(Standin::ComposeDesktop().pixels != before);
}

TEST_F(ControlsTest, SliderFollowsMouseWheelAndKeys) {
    Show(kSliders);
    for (const wchar_t* name : {L"brightness", L"volume"}) Listen(name, {YWE_SLIDERMOVED});
    const auto brightness = Find<IYWSlider>(L"brightness"), volume = Find<IYWSlider>(L"volume");
    const auto posOf = [](IYWSlider* slider) {
        int pos = -1;
        slider->GetPos(&pos);
        return pos;
    };
    brightness->SetRange(0, 200);
    // Past the end, so it is cut to 200, and a position set by code raises no event.
    brightness->SetPos(500);
    EXPECT_EQ(posOf(brightness), 200);
    EXPECT_EQ(log->Take(), L"");

    Click(POINT{16 + 50, 20});  // the thumb is 12 wide, so its middle runs from 16 to 216
    EXPECT_EQ(posOf(brightness), 50);
    // Taken 3 right of the thumb's middle, which is at 66. The drag of 20 gives 50 + 20 = 70, not
    // 73, and goes on though the pointer leaves the slider downwards.
    Drag(POINT{16 + 53, 20}, POINT{16 + 73, 100});
    EXPECT_EQ(posOf(brightness), 70) << "a thumb does not jump to the pointer that takes it";
    // Pressed beside the thumb, whose middle is at 86, and let go past the end at 216, so the
    // position stops at 200.
    Drag(POINT{100, 20}, POINT{299, 20});
    EXPECT_EQ(posOf(brightness), 200);
    EXPECT_EQ(log->Take(), L"brightness:1056 brightness:1056 brightness:1056 brightness:1056 ");

    // The middle of this thumb runs from y 16 to 116, and the top is the highest value.
    Click(POINT{260, 16});
    EXPECT_EQ(posOf(volume), 100);
    // Two notches take off 10, so one is worth 5, as is the arrow key below.
    Wheel(L"volume", -2);
    EXPECT_EQ(posOf(volume), 90);
    volume->SetFocus();
    Press(VK_UP);
    EXPECT_EQ(posOf(volume), 95);
}

// clang-format off
const ElementLayout kRadios{
    .kind = Kind::Popup, .name = L"window", .size = {300, 100}, .children = {
        {.kind = Kind::RadioGroup, .name = L"speed", .orientation = Orientation::Horizontal, .children = {
            {.kind = Kind::CheckBox, .name = L"1.0", .text = L"1.0X"},
            {.kind = Kind::CheckBox, .name = L"1.5", .text = L"1.5X"},
            {.kind = Kind::CheckBox, .name = L"2.0", .text = L"2.0X", .hidden = true},
        }},
    }};
// clang-format on

TEST_F(ControlsTest, OneRadioOfAGroupIsChosen) {
    Show(kRadios);
    Listen(L"speed", {YWE_RADIOSELECTED});
    Listen(L"1.5", {YWE_CLICK});
    const auto group = Find<IYWRadioGroup>(L"speed");
    const auto selected = [&] {
        CComBSTR name;
        group->GetSelectedName(&name);
        return std::wstring(name.Text());
    };
    EXPECT_EQ(selected(), L"");
    // The name also finds a hidden radio. A name that is not there leaves the choice as it was,
    // and neither call raises an event.
    group->SelectByName(L"2.0");
    EXPECT_EQ(selected(), L"2.0");
    group->SelectByName(L"no such");
    EXPECT_EQ(selected(), L"2.0");
    EXPECT_EQ(log->Take(), L"");

    std::wstring duringClick;
    // Called for the click of the radio and again for the group's event. Both times 1.5 is already
    // chosen, so a listener of either can ask the group.
    log->onEvent = [&] { duringClick += selected() + L' '; };
    Click(L"1.5");
    EXPECT_EQ(log->Take(), L"1.5:4099 speed:640 ");
    EXPECT_EQ(duringClick, L"1.5 1.5 ");
}

TEST_F(ControlsTest, TextTakesTheRoomOfItsLines) {
    Show({.kind = Kind::Popup,
          .name = L"window",
          .size = {300, 200},
          .children = {
              {.kind = Kind::Static, .name = L"line", .text = L"很长的一行文字很长的一行文字"},
              {.kind = Kind::Static,
               .name = L"wrapped",
               .text = L"很长的一行文字很长的一行文字",
               .wrapWidth = 90,
               .multiLine = true},
              {.kind = Kind::Static,
               .name = L"cut",
               .text = L"很长的一行文字很长的一行文字",
               .wrapWidth = 90,
               .endEllipsis = true},
              {.kind = Kind::Static, .name = L"narrow", .size = {60, 0}, .wrapWidth = 200, .multiLine = true},
          }});
    const RECT line = RectOf(L"line"), wrapped = RectOf(L"wrapped"), cut = RectOf(L"cut");
    // Fourteen characters of 12 each make 168. Within 90 there is room for seven, since 7 * 12 =
    // 84, so the wrapped text needs two lines.
    EXPECT_NEAR(Width(line), 14 * 12, 2);
    EXPECT_EQ(Height(wrapped), 2 * Height(line));
    EXPECT_EQ(Height(cut), Height(line));
    EXPECT_LE(Width(cut), 90);

    Find<IYWStatic>(L"line")->SetText(L"短");
    EXPECT_NEAR(Width(RectOf(L"line")), 12, 1);
    // The given width of 60 wins over wrapWidth 200: five characters fit on a line, so 40 make
    // eight lines and 45 make nine.
    for (const int lines : {8, 9}) {
        Find<IYWStatic>(L"narrow")->SetText(std::wstring(5 * lines, L'字').c_str());
        EXPECT_EQ(Height(RectOf(L"narrow")), lines * Height(line));
    }
}

TEST_F(ControlsTest, LoadingPictureTurnsWhileItIsSeen) {
    Show({.kind = Kind::Popup,
          .name = L"window",
          .size = {100, 100},
          .children = {
              {.kind = Kind::AnimatedPicture, .name = L"loading", .size = {40, 40}, .text = L"sysres:Common/loading.gif"},
          }});
    const ARGB atTop = PixelAt({20 + 8, 7});
    Advance(500);
    EXPECT_NE(PixelAt({20 + 8, 7}), atTop);
}

struct Menu {
    // The key presses in the test count on this order: copy is first, paste is disabled and size
    // is last.
    Menu() {
        CComPtr<IYWMenu> sizes = Util::YW::Make<IYWMenu>(), speeds = Util::YW::Make<IYWMenu>();
        Append(sizes, L"small", L"小窗口");
        Append(speeds, L"fast", L"2.0X");
        menu->SetMinWidth(150);
        Append(menu, L"copy", L"复制");
        Append(menu, L"paste", L"粘贴")->SetEnabled(FALSE);
        Append(menu, L"speed", L"倍速播放")->SetSubMenu(speeds);
        Append(menu, L"size", L"窗口大小")->SetSubMenu(sizes);
    }
    CComPtr<IYWMenuItem> Append(IYWMenu* to, const wchar_t* name, const wchar_t* text) {
        CComPtr<IYWMenuItem> item;
        to->CreateItem(&item);
        item->SetName(name);
        item->SetItemText(text);
        to->AppendItem(item);
        return item;
    }
    const CComPtr<IYWMenu> menu = Util::YW::Make<IYWMenu>();
};

TEST_F(ControlsTest, MenuAnswersWithTheChosenItem) {
    const auto window = Show(kButtons);
    const auto choose = [&](std::function<void()> user) {
        Menu menu;
        menu.menu->Create(window, nullptr);
        menu.menu->SetNotifyTarget(static_cast<IYWEventListener*>(log), 102);
        // Must be posted first, because TrackPopupMenu does not return until the menu has closed.
        // The task runs while it waits.
        Standin::PostTask(std::move(user));
        menu.menu->TrackPopupMenu(400, 300, 0);
        EXPECT_EQ(Find(L"copy"), nullptr) << "the menu is gone";
        return log->Take();
    };
    EXPECT_EQ(choose([&] { Click(L"copy"); }), L"copy:102 ");
    EXPECT_EQ(choose([&] { Click(L"paste"), Press(VK_ESCAPE); }), L"") << "what is disabled cannot be chosen";
    EXPECT_EQ(choose([&] { Click(L"next"); }), L"") << "a click elsewhere closes it";
    EXPECT_EQ(choose([&] { Click(POINT{1000, 900}); }), L"") << "on the bare desktop too";
    EXPECT_EQ(choose([&] { Hover(L"size"), Click(L"small"); }), L"small:102 ");
    EXPECT_EQ(choose([&] { Press(VK_DOWN), Press(VK_RETURN); }), L"copy:102 ");
    EXPECT_EQ(choose([&] {
                  // Up goes to the last item, size, when nothing is selected yet. Right opens its
                  // submenu, and Left or Escape closes that one alone, so Right can open it again.
                  Press(VK_UP), Press(VK_RIGHT), Press(VK_LEFT);
                  EXPECT_TRUE(IsAbsent(L"small"));
                  Press(VK_RIGHT), Press(VK_ESCAPE);
                  EXPECT_TRUE(IsAbsent(L"small"));
                  Press(VK_RIGHT), Press(VK_RETURN);
              }),
              L"small:102 ");

    // On its way into the open menu the pointer may cross another item, but not stay there.
    EXPECT_EQ(choose([&] { Hover(L"size"), Hover(L"speed"), Advance(200), Click(L"small"); }), L"small:102 ");
    EXPECT_EQ(choose([&] {
                  // After 1000 the submenu has followed the pointer, while the 200 above was too
                  // short for that.
                  Hover(L"size"), Hover(L"speed"), Advance(1000);
                  EXPECT_TRUE(IsAbsent(L"small"));
                  Click(L"fast");
              }),
              L"fast:102 ");
    EXPECT_EQ(choose([&] { Hover(L"size"), Click(L"speed"), Click(L"fast"); }), L"fast:102 ");
}

const ElementLayout kRow{
    .name = L"row", .fillParent = true, .children = {{.kind = Kind::Button, .name = L"title", .position = {10, 10}}}};

struct RowTitles final : IUnknownImpl<IYWListViewEvent> {
    HRESULT OnItemEvent(YWListItemEvent* event) override {
        // Counts the calls whose flags have the bit 16, which the test takes for the making of a
        // frame.
        frames += (event->flags & 16) != 0;
        CComPtr<IYWElement> title;
        event->frame->FindChild(L"title", &title);
        // Rows count from 0 and titles from 1, so row 0 is called 第1集. A frame may have served
        // another row before, so the text is set on each call.
        QueryFor<IYWButton>(title)->SetText(FormatText(L"第%d集", event->row + 1).c_str());
        return S_OK;
    }
    int frames = 0;
};

TEST_F(ControlsTest, ListMakesFramesForTheRowsThatAreSeen) {
    Show({.kind = Kind::Popup,
          .name = L"window",
          .size = {300, 200},
          .children = {{.kind = Kind::ListView, .name = L"list", .size = {300, 200}}}});
    Listen(L"list", {YWE_HOTROWCHANGED});
    const auto rows = MakeCounted<RowTitles>();
    const auto list = Find<IYWListView>(L"list");
    const auto rowAt = [&](LONG y) {
        int row, part;
        list->HitTest(50, y, &row, &part);
        return row;
    };
    list->SetEventSink(rows);
    list->SetRowHeight(50);
    list->SetItemLayout(kRow);
    list->SetItemCount(1000);
    // A height of 200 holds four rows of 50, so 1000 items need four frames.
    EXPECT_EQ(rows->frames, 4);
    EXPECT_EQ(rowAt(60), 1);

    Hover(POINT{50, 75});
    EXPECT_EQ(log->Take(), L"list:1160=1 ");
    Wheel(POINT{50, 75}, -3);
    EXPECT_EQ(rowAt(60), 4);
    list->EnsureItemVisible(999, 0);
    EXPECT_EQ(rowAt(199), 999);
    // A scrolled list may show parts of two rows at its edges, which makes five.
    EXPECT_LE(rows->frames, 5) << "frames are used again";

    list->SetItemCount(2);
    // With two items left the list must be back at its start. Row 1 then ends at 100, and below it
    // HitTest gives -1.
    EXPECT_EQ(rowAt(60), 1);
    EXPECT_EQ(rowAt(150), -1);
}

}  // namespace
