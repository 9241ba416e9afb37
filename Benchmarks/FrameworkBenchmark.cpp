/*
 * Speed goals for the framework's layout, painting, hovering and scrolling. ShowRows builds one
 * window of 30 rows on its first call, and resizing, hovering and repainting all work on it, so
 * each must leave it usable for the others. Resizing is measured against Cairo drawing the same
 * texts, hovering against a repaint of the whole window. ScrollList makes a popup of its own and
 * compares a long list with a short one.
 */
#include "Benchmarks/Goals.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Layout.h"
#include "Windows/Desktop.h"
#include "Windows/Graphics.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <cairo.h>

namespace {

constexpr SIZE kScreen{1920, 1080};
// Each row is 1080 / 30 = 36 pixels high, and with its panel, button and eight texts it has ten
// elements.
constexpr int kRows = 30, kTextsInRow = 8;
constexpr DWORD kRowColor = 0xFF373742, kTextColor = 0xFFEEEEEE;
constexpr wchar_t kText[] = L"第一集 Episode";

constexpr ElementLayout Text() {
    return {.kind = Kind::Static,
            .anchor = Anchor::LeftCenter,
            .margin = {20, 0, 60, 0},
            .text = kText,
            .textColor = kTextColor,
            .font = {.points = 9}};
}

const ElementLayout kWindow{.kind = Kind::Window,
                            .name = L"Rows",
                            .size = kScreen,
                            .children = {{.kind = Kind::StackPanel, .name = L"List", .fillParent = true}}};

// A button and texts: ten elements.
const ElementLayout kRow{
    .kind = Kind::StackPanel,
    .size = {0, kScreen.cy / kRows},
    .orientation = Orientation::Horizontal,
    .background = {.color = kRowColor},
    .children = {{.kind = Kind::Button,
                  .name = L"Play",
                  .anchor = Anchor::LeftCenter,
                  .images = {L"platformres:ctrl_btn2\\btn_play_normal.svg", L"platformres:ctrl_btn2\\btn_play_hover.svg"}},
                 Text(),
                 Text(),
                 Text(),
                 Text(),
                 Text(),
                 Text(),
                 Text(),
                 Text()}};

// A window of 300 elements that fills the screen.
HWND ShowRows() {
    // Kept for the whole run and not destroyed here. The clock and the monitor are set before the
    // window is built.
    static const HWND window = [] {
        Standin::FreezeClock();
        Standin::SetMonitors({{.area = {0, 0, kScreen.cx, kScreen.cy}, .work = {0, 0, kScreen.cx, kScreen.cy}}});
        zv_meta::yw::UIElement builder(kWindow);
        builder.Build(nullptr);
        CComPtr<IYWElement> list;
        builder.GetRoot()->FindChild(L"List", &list);
        for (int row = 0; row < kRows; ++row) zv_meta::yw::UIElement(kRow).Build(list);
        builder.GetRoot()->Show(SW_SHOW);
        HWND handle{};
        builder.GetRoot()->GetHwnd(&handle);
        UpdateWindow(handle);
        return handle;
    }();
    return window;
}

void ResizeWindow(benchmark::State& state) {
    const HWND window = ShowRows();
    int narrower = 0;
    for (auto _ : state) {
        // Alternates between 8 and 0, so the width goes 1912, 1920, 1912 and each turn needs a new
        // layout. The same size again would leave little to measure.
        narrower = 8 - narrower;
        MoveWindow(window, 0, 0, kScreen.cx - narrower, kScreen.cy, TRUE);
        UpdateWindow(window);
    }
}

// The same texts on one filled area, by Cairo alone.
void DrawPlainly(benchmark::State& state) {
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, kScreen.cx, kScreen.cy);
    cairo_t* const context = cairo_create(surface);
    cairo_select_font_face(context, "Noto Sans CJK SC", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(context, 12);
    const std::string text = ToUtf8(kText);
    for (auto _ : state) {
        SetSourceColor(context, kRowColor);
        cairo_paint(context);
        SetSourceColor(context, kTextColor);
        for (int row = 0; row < kRows; ++row)
            for (int column = 0; column < kTextsInRow; ++column) {
                // Columns start 180 pixels apart, the last at 60 + 7 * 180 = 1320. The baseline
                // lies 22 pixels below the top of each 36-pixel row, so row 1 is drawn at 58.
                cairo_move_to(context, 60 + column * 180, row * kScreen.cy / kRows + 22);
                cairo_show_text(context, text.c_str());
            }
    }
    cairo_destroy(context);
    cairo_surface_destroy(surface);
}

const Goal kResize("resize-300-elements", ResizeWindow, DrawPlainly, 2);

void HoverButton(benchmark::State& state) {
    const HWND window = ShowRows();
    CComPtr<IYWElement> button;
    Util::YW::WindowFromHandle(window)->FindChild(L"Play", &button);
    RECT rect;
    button->GetScreenRect(&rect);
    // The outer point lies five pixels right of the button at the same height.
    const POINT inside{rect.left + 5, rect.top + 5}, outside{rect.right + 5, rect.top + 5};
    bool over = false;
    for (auto _ : state) {
        // Each turn enters or leaves the button, so the hover state changes every time; a second
        // move on the same side would not change it.
        over = !over;
        Standin::SendMouse(WM_MOUSEMOVE, over ? inside : outside);
        Standin::PumpMessages();
        UpdateWindow(window);
    }
}

void PaintWindow(benchmark::State& state) {
    const HWND window = ShowRows();
    for (auto _ : state) {
        // UpdateWindow paints only what has been invalidated, so without this line the loop would
        // paint nothing.
        InvalidateRect(window, nullptr, FALSE);
        UpdateWindow(window);
    }
}

// A hover may cost at most a fiftieth of a full repaint, so it fails if one button's change
// repaints the whole window.
const Goal kHover("hover-one-button", HoverButton, PaintWindow, 1.0 / 50);

const ElementLayout kListRow{.fillParent = true, .background = {.color = kRowColor}, .children = {Text()}};

template <int count>
void ScrollList(benchmark::State& state) {
    // The window is not used here, but the first call also freezes the clock and sets the monitor.
    ShowRows();
    const auto window = BuildLayout(nullptr, {.kind = Kind::Popup, .size = {300, 600}});
    const auto list = QueryFor<IYWListView>(BuildLayout(window, {.kind = Kind::ListView, .fillParent = true}));
    list->SetItemLayout(kListRow);
    list->SetItemCount(count);
    window->Show(SW_SHOW);
    HWND handle{};
    window->GetHwnd(&handle);
    int step = 0;
    for (auto _ : state) {
        // Steps through eight positions 50 apart, so the position differs from the last one in
        // every turn. With 5000 rows they run from 100'050 to 100'350 and then back to 100'000.
        list->SetScrollPos(count * 20 + ++step % 8 * 50);  // around its middle
        UpdateWindow(handle);
    }
    window->Destroy();
}

// The cost should hang on the visible rows, not on the count: a hundred times the rows may take
// only 1.2 times as long.
const Goal kScroll("scroll-5000-rows", ScrollList<5000>, ScrollList<50>, 1.2);

}  // namespace
