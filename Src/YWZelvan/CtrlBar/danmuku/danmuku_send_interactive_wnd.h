// The popup in which the user chooses role, colour and place of the next danmu. It keeps the choice also without its window.
#pragma once

#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_popup_wnd.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_send_interactive_column.h"

struct DanmuStyleChoice;

namespace Danmuku::ui {

class IStyleChoiceListener {
public:
    // A choice replaces the one before untold; `selected` is false when the user takes a choice back.
    virtual void OnRoleSelected(bool selected, const InterAction::RoleListItem& role) = 0;
    virtual void OnColorSelected(bool selected, const InterAction::ColorDataItem& color) = 0;
    virtual void OnSendPosSelected(DanmuPosition position) = 0;

protected:
    ~IStyleChoiceListener() = default;
};

class danmuku_send_interactive_wnd final : public danmuku_popup_wnd {
public:
    explicit danmuku_send_interactive_wnd(IStyleChoiceListener& listener);

    // It needs both.
    void SetStyleData(std::shared_ptr<InterAction::RoleData> roles, std::shared_ptr<InterAction::ColorData> colors);
    void SetCurrentStyle(const DanmuStyleChoice& choice);  // as if the user had chosen it
    void ClearChoice();                                    // untold

private:
    using Column = danmuku_send_interactive_column;
    using ColorList = std::vector<InterAction::ColorDataItem>;

    void CreateContent(IYWElement* page) override;
    bool HasData() const override;
    Column MakeColorColumn(Column& column, const ColorList& list);
    void ToggleRole(int index);
    void ToggleColor(Column& column, const ColorList& list, int index);
    void ChoosePosition(int index);
    void ShowPosition(int index);

    IStyleChoiceListener& m_listener;
    std::vector<InterAction::RoleListItem> m_roles;
    InterAction::ColorData m_colors;
    Column m_roleColumn, m_vipColorColumn, m_colorColumn;
    CQJYWPlainButton m_positionButtons[3];
    int m_position = 0;
};

}  // namespace Danmuku::ui
