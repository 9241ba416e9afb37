#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_emoji_selector_wnd.h"

#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

namespace Danmuku::ui {
namespace {

// clang-format off
constexpr ElementLayout kRule{.anchor = Anchor::Center, .size = {10, 1}, .margin = {4, 0, 4, 0}, .background = {.color = kDanmuNoteColor}};

constexpr ElementLayout kContent{
    .kind = Kind::DockPanel, .fillParent = true, .children = {
        {.dock = Dock::Top, .autoHeight = true, .children = {
            {.kind = Kind::StackPanel, .anchor = Anchor::Center, .margin = {0, 15, 0, 5}, .orientation = Orientation::Horizontal, .children = {
                kRule,
                {.kind = Kind::Static, .text = L"弹幕表情", .textColor = kDanmuCaptionColor, .font = {.points = 10.5, .weight = 700}},
                kRule,
            }},
        }},
        {.kind = Kind::ScrollView, .name = L"emoji_view", .dock = Dock::Fill, .margin = {10, 10, 8, 10}, .scrollBarStyle = L"channel_scrollbar", .children = {
            {.kind = Kind::StackPanel, .name = L"emoji_list", .anchor = Anchor::TopLeftToRight, .autoHeight = true, .orientation = Orientation::WrappedRows},
        }},
    }};
// clang-format on

}  // namespace

danmuku_emoji_selector_wnd::danmuku_emoji_selector_wnd(OnSelected onSelected)
    : danmuku_popup_wnd({L"danmuku_emoji", {352, 162}, L"弹幕表情正在加载...", L"弹幕表情请求有误，请重试"}),
      m_onSelected(std::move(onSelected)) {}

void danmuku_emoji_selector_wnd::CreateContent(IYWElement* page) {
    m_list = FindElement(BuildLayout(page, kContent), L"emoji_list");
    RebuildEmojiList();
}

void danmuku_emoji_selector_wnd::SetEmojiData(std::shared_ptr<InterAction::EmojiData> data) {
    m_data = std::move(data);
    SetState(m_data ? State::content : State::load_error);
    RebuildEmojiList();
}

void danmuku_emoji_selector_wnd::RebuildEmojiList() {
    m_cells.clear();
    if (!m_list || !m_data) return;
    m_list->BeginUpdate();
    for (const InterAction::EmojiListItem& item : m_data->emojiListData) {
        emoji_danmu_element& cell = m_cells.emplace_back(m_list, item);
        cell.SetName(FormatText(L"emoji_list_%d", m_cells.size() - 1).c_str());
        cell.SetClickCallback([this, item] {
            if (Admits(item.requireVipDegree.vipDegreeLevel)) m_onSelected(item);
        });
    }
    m_list->EndUpdate();
}

}  // namespace Danmuku::ui
