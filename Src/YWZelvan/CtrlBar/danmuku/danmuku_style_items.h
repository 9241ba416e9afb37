// The items of the emoji picker and the style window, and the chosen role beside the edit box.
#pragma once

#include "Client/Viduvade/DanmukuController.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Danmuku::ui {

// An item shows one entry for as long as it lives, as the last child of its parent.
class base_danmuku_interactive_style : public CQJYWFrame {
public:
    virtual ~base_danmuku_interactive_style() = default;
    virtual void SetSelected(bool /*selected*/) {}
    void SetClickCallback(std::function<void()> onClick);
};

class emoji_danmu_element final : public base_danmuku_interactive_style {
public:
    emoji_danmu_element(IYWElement* parent, const InterAction::EmojiListItem& item);
};

class role_danmu_element final : public base_danmuku_interactive_style {
public:
    role_danmu_element(IYWElement* parent, const InterAction::RoleListItem& item);
    void SetSelected(bool selected) override;
};

class color_danmu_element final : public base_danmuku_interactive_style {
public:
    color_danmu_element(IYWElement* parent, const InterAction::ColorDataItem& item);
    void SetSelected(bool selected) override;

private:
    void AddSparkles(const std::wstring& url);
    void UpdateSparkles();
    void MoveSparkles(uint64_t milliseconds);

    CQJYWFrame m_sparkles[2];
    Helpers::Timer m_sparkleTimer;
};

class danmuku_edit_role_header_area final : private CQJYWFrame {
public:
    // It is there only while a role is chosen.
    void SetRole(IYWElement* parent, const InterAction::RoleListItem& role);
    void AllowName(bool allowed);  // only a role that speaks the danmu shows it

private:
    bool m_speaks = false;
};

}  // namespace Danmuku::ui
