#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_send_interactive_wnd.h"

#include "Client/Mercato/Danmu.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_config.h"

namespace Danmuku::ui {
namespace {

// clang-format off
constexpr struct PositionButton {
    DanmuPosition position;
    const wchar_t *name, *text, *plain, *lit;
} kPositions[] = {
    {DANMU_SCROLL, L"btnShowScroll", L"滚动", DANMU_PICTURE(L"danmu_position_scroll_normal.svg"), DANMU_PICTURE(L"danmu_position_scroll_hover.svg")},
    {DANMU_TOP, L"btnShowTop", L"顶部", DANMU_PICTURE(L"danmu_position_top_normal.svg"), DANMU_PICTURE(L"danmu_position_top_hover.svg")},
    {DANMU_BOTTOM, L"btnShowBottom", L"底部", DANMU_PICTURE(L"danmu_position_bottom_normal.svg"), DANMU_PICTURE(L"danmu_position_bottom_hover.svg")},
};

constexpr ElementLayout Caption(const wchar_t* text, LONG top) {
    return {.kind = Kind::Static, .margin = {20, top, 0, 7}, .text = text, .textColor = kDanmuCaptionColor, .font = {.points = 9, .weight = 700}};
}

constexpr ElementLayout Button(const PositionButton& row) {
    return {.kind = Kind::Button, .name = row.name, .margin = {20, 0, 0, 0}, .text = row.text, .cursor = L"hand"};
}

constexpr ElementLayout kContent{
    .fillParent = true, .children = {
        {.kind = Kind::StackPanel, .fillParent = true, .children = {
            Caption(L"弹幕角色", 16),
            {.name = L"role_column", .anchor = Anchor::TopLeftToRight, .size = {0, 76}},
            Caption(L"会员专享弹幕颜色", 16),
            {.name = L"vip_color_column", .anchor = Anchor::TopLeftToRight, .size = {0, 30}},
            Caption(L"弹幕颜色", 20),
            {.name = L"color_column", .anchor = Anchor::TopLeftToRight, .size = {0, 30}},
            {.kind = Kind::StackPanel, .name = L"area", .anchor = Anchor::TopLeftToRight, .children = {
                Caption(L"发送弹幕类型", 18),
                {.kind = Kind::StackPanel, .margin = {0, 1, 0, 0}, .orientation = Orientation::Horizontal, .children = {
                    Button(kPositions[0]), Button(kPositions[1]), Button(kPositions[2]),
                }},
            }},
        }},
        {.name = L"line", .anchor = Anchor::BottomLeftToRight, .size = {0, 1}, .margin = {13, 0, 7, 35}, .background = {.color = 0x0EFFFFFF}},
        DanmuSettingsHint(17),
    }};
// clang-format on

}  // namespace

danmuku_send_interactive_wnd::danmuku_send_interactive_wnd(IStyleChoiceListener& listener)
    : danmuku_popup_wnd({L"danmuku_interactive", {364, 364}, L"弹幕样式正在加载...", L"弹幕样式请求有误，请重试"}),
      m_listener(listener),
      m_roleColumn([this](IYWElement* parent, int index) { return std::make_unique<role_danmu_element>(parent, m_roles[index]); },
                   [this](int index) {
                       if (Admits(m_roles[index].requireVipDegree.vipDegreeLevel)) ToggleRole(index);
                   }),
      m_vipColorColumn(MakeColorColumn(m_vipColorColumn, m_colors.vipOnlyColorData)),
      m_colorColumn(MakeColorColumn(m_colorColumn, m_colors.normalColorData)) {}

danmuku_send_interactive_column danmuku_send_interactive_wnd::MakeColorColumn(Column& column, const ColorList& list) {
    return {[&list](IYWElement* parent, int index) { return std::make_unique<color_danmu_element>(parent, list[index]); },
            [this, &column, &list](int index) {
                if (Admits(list[index].requireVipDegree.vipDegreeLevel)) ToggleColor(column, list, index);
            }};
}

void danmuku_send_interactive_wnd::CreateContent(IYWElement* page) {
    BuildLayout(page, kContent);
    m_roleColumn.Create(FindElement(page, L"role_column"), 9);
    m_vipColorColumn.Create(FindElement(page, L"vip_color_column"), 0);
    m_colorColumn.Create(FindElement(page, L"color_column"), 0);
    for (int index = 0; CQJYWPlainButton & button : m_positionButtons) {
        button.Attach(page, kPositions[index].name);
        button.WhenClicked([this, index] { ChoosePosition(index); });
        ++index;
    }
    ShowPosition(m_position);
    CQJYWFrame(page, L"area").SetHidden(business::IsNewDanmuEnable());
}

bool danmuku_send_interactive_wnd::HasData() const {
    return !m_roles.empty() && !(m_colors.vipOnlyColorData.empty() && m_colors.normalColorData.empty());
}

void danmuku_send_interactive_wnd::SetStyleData(std::shared_ptr<InterAction::RoleData> roles,
                                                std::shared_ptr<InterAction::ColorData> colors) {
    const bool isWhole = roles && colors;
    m_roles = isWhole ? roles->roleListData : InterAction::RoleData().roleListData;
    m_colors = isWhole ? *colors : InterAction::ColorData();
    m_roleColumn.SetCount(m_roles.size());
    m_vipColorColumn.SetCount(m_colors.vipOnlyColorData.size());
    m_colorColumn.SetCount(m_colors.normalColorData.size());
    SetState(isWhole ? State::content : State::load_error);
}

void danmuku_send_interactive_wnd::SetCurrentStyle(const DanmuStyleChoice& choice) {
    ClearChoice();
    if (choice.roleIndex >= 0) ToggleRole(choice.roleIndex);
    if (choice.isVipColor)
        ToggleColor(m_vipColorColumn, m_colors.vipOnlyColorData, choice.vipColorIndex);
    else if (choice.colorIndex >= 0)
        ToggleColor(m_colorColumn, m_colors.normalColorData, choice.colorIndex);
    ChoosePosition(choice.sendPosIndex);
}

void danmuku_send_interactive_wnd::ClearChoice() {
    for (Column* column : {&m_roleColumn, &m_vipColorColumn, &m_colorColumn}) column->Select(Column::kNone);
    ShowPosition(0);
}

void danmuku_send_interactive_wnd::ToggleRole(int index) {
    const bool selected = m_roleColumn.GetSelected() != index;
    m_roleColumn.Select(selected ? index : Column::kNone);
    m_listener.OnRoleSelected(selected, m_roles[index]);
}

// One colour of both rows.
void danmuku_send_interactive_wnd::ToggleColor(Column& column, const ColorList& list, int index) {
    const bool selected = column.GetSelected() != index;
    for (Column* each : {&m_vipColorColumn, &m_colorColumn}) each->Select(selected && each == &column ? index : Column::kNone);
    m_listener.OnColorSelected(selected, list[index]);
}

void danmuku_send_interactive_wnd::ChoosePosition(int index) {
    ShowPosition(index);
    m_listener.OnSendPosSelected(kPositions[index].position);
}

// A press shows the opposite of what the button is.
void danmuku_send_interactive_wnd::ShowPosition(int index) {
    constexpr DWORD kPlain = 0xFFCCCCCC;
    m_position = index;
    for (size_t place = 0; place < std::size(kPositions); ++place) {
        const PositionButton& row = kPositions[place];
        const bool isChosen = &row == &kPositions[index];
        m_positionButtons[place].SetTextColors({isChosen ? kAccent : kPlain, kAccent, isChosen ? kPlain : kAccent});
        m_positionButtons[place].SetIcons({isChosen ? row.lit : row.plain, row.lit, isChosen ? row.plain : row.lit});
    }
}

}  // namespace Danmuku::ui
