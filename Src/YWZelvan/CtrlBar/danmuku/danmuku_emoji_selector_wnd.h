// The grid of emoji. It stays open after a choice.
#pragma once

#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_popup_wnd.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_style_items.h"

#include <list>

namespace Danmuku::ui {

class danmuku_emoji_selector_wnd final : public danmuku_popup_wnd {
public:
    using OnSelected = std::function<void(const InterAction::EmojiListItem& emoji)>;
    explicit danmuku_emoji_selector_wnd(OnSelected onSelected);

    void SetEmojiData(std::shared_ptr<InterAction::EmojiData> data);  // empty: it could not be had

private:
    void CreateContent(IYWElement* page) override;
    bool HasData() const override { return m_data && !m_data->emojiListData.empty(); }
    void RebuildEmojiList();

    const OnSelected m_onSelected;
    std::shared_ptr<InterAction::EmojiData> m_data;
    CComPtr<IYWElement> m_list;
    std::list<emoji_danmu_element> m_cells;
};

}  // namespace Danmuku::ui
