// A row of the style window: four items of a list between two arrows that turn the pages. At most one entry is selected.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_style_items.h"

namespace Danmuku::ui {

class danmuku_send_interactive_column final {
public:
    static constexpr int kNone = -1;
    using Item = std::unique_ptr<base_danmuku_interactive_style>;
    using MakeItem = std::function<Item(IYWElement* parent, int index)>;

    danmuku_send_interactive_column(MakeItem makeItem, std::function<void(int index)> onClick)
        : m_makeItem(std::move(makeItem)), m_onClick(std::move(onClick)) {}

    // Count and selection may be set before. Arrows and items are named after the host.
    void Create(IYWElement* host, LONG arrowsBottomMargin);
    void SetCount(size_t count);  // of a new list: its first page shows, and nothing is selected
    void Select(int index);
    int GetSelected() const { return m_selected; }

private:
    void ShowPage(int start);

    const MakeItem m_makeItem;
    const std::function<void(int)> m_onClick;
    CString m_name;
    CComPtr<IYWFrame> m_panel;
    CQJYWPlainButton m_left, m_right;
    std::vector<Item> m_items;  // of the page
    int m_count = 0, m_start = 0, m_selected = kNone;
};

}  // namespace Danmuku::ui
