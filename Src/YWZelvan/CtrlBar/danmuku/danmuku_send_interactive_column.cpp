#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_send_interactive_column.h"

#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

#include <algorithm>

namespace Danmuku::ui {
namespace {

constexpr int kPlaces = 4;

}  // namespace

void danmuku_send_interactive_column::Create(IYWElement* host, LONG arrowsBottomMargin) {
    m_name = GetElementName(host);
    // clang-format off
    m_panel = BuildLayout(host, {.kind = Kind::StackPanel, .anchor = Anchor::All, .margin = {20, 0, 0, 0}, .orientation = Orientation::Horizontal});
    m_left.Attach(BuildLayout(host, {.kind = Kind::Button, .name = m_name + L"_left", .anchor = Anchor::LeftCenter, .margin = {4, 0, 7, arrowsBottomMargin},
        .images = {DANMU_PICTURE(L"left-icon-normal.svg"), DANMU_PICTURE(L"left-icon-hover.svg"), DANMU_PICTURE(L"left-icon-hover.svg")}, .cursor = L"hand"}));
    m_right.Attach(BuildLayout(host, {.kind = Kind::Button, .name = m_name + L"_right", .anchor = Anchor::RightCenter, .margin = {0, 0, 4, arrowsBottomMargin},
        .images = {DANMU_PICTURE(L"right-icon-normal.svg"), DANMU_PICTURE(L"right-icon-hover.svg"), DANMU_PICTURE(L"right-icon-hover.svg")},
        .cursor = L"hand"}));
    // clang-format on
    m_left.WhenClicked([this] { ShowPage(m_start - kPlaces); });
    m_right.WhenClicked([this] { ShowPage(m_start + kPlaces); });
    ShowPage(0);
}

void danmuku_send_interactive_column::SetCount(size_t count) {
    m_count = static_cast<int>(count);
    m_selected = kNone;
    ShowPage(0);
}

void danmuku_send_interactive_column::Select(int index) {
    m_selected = index;
    for (int shown = m_start; const Item& item : m_items) item->SetSelected(shown++ == index);
}

// The last page ends with the last entry, and may repeat some of the page before.
void danmuku_send_interactive_column::ShowPage(int start) {
    if (!m_panel) return;
    const int lastStart = std::max(m_count - kPlaces, 0);
    m_start = std::clamp(start, 0, lastStart);
    m_items.clear();
    for (int index = m_start; index < std::min(m_start + kPlaces, m_count); ++index) {
        const Item& item = m_items.emplace_back(m_makeItem(m_panel, index));
        item->SetName(FormatText(L"%s_%d", m_name, index).c_str());
        item->SetMargin({0, 0, 20, 0});
        item->SetClickCallback([this, index] { m_onClick(index); });
    }
    Select(m_selected);
    m_left.SetHidden(lastStart == 0);
    m_left.Enable(m_start > 0);
    m_right.SetHidden(lastStart == 0);
    m_right.Enable(m_start < lastStart);
}

}  // namespace Danmuku::ui
