#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueHeadFrame.h"

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"

namespace Dialogue {
namespace {

constexpr Mode kOfferedTabs[] = {Mode::Jigsaw};

// clang-format off
constexpr ElementLayout kTab{.size = {0, 34}, .margin = {0, 0, 50, 0}, .children = {
    {.kind = Kind::Button, .name = L"btn", .anchor = Anchor::TopCenter, .font = {13.5, kFace}, .cursor = L"hand"},
    {.name = L"frm_bottomLine", .anchor = Anchor::TopCenter, .size = {24, 3}, .margin = {0, 31, 0, 0}, .background = {.color = kAccent}},
}};
// clang-format on

}  // namespace

CDialogueHeadFrame::CDialogueHeadFrame(IYWElement* window, std::function<void(Mode)> onTabSelected)
    : m_onTabSelected(std::move(onTabSelected)), m_title(window, L"LineTitleName"), m_strip(window, L"DialogueTabContainer") {
    for (const Mode mode : kOfferedTabs) {
        CQJYWFrame root(BuildLayout(m_strip.Get(), kTab));
        root.SetName(FormatText(L"frm_DialoguetabItem_{}", mode).c_str());
        Tab& tab = m_tabs[mode];
        tab.underline.Attach(root.Get(), L"frm_bottomLine");
        tab.button.Attach(root.Get(), L"btn");
        tab.button.SetText(GetEdition(mode).title);
        tab.button.WhenClicked([this, mode] { SelectTab(mode); });
        tab.button.WhenHovered([this, mode](bool inside) { UpdateLook(mode, inside); });
        UpdateLook(mode, false);
    }
}

void CDialogueHeadFrame::SelectTab(Mode mode) {
    m_current = mode;
    for (const Mode offered : kOfferedTabs) UpdateLook(offered, false);
    m_onTabSelected(mode);
}

void CDialogueHeadFrame::UpdateLook(Mode mode, bool hovered) {
    m_tabs[mode].underline.SetHidden(mode != m_current);
    m_tabs[mode].button.SetTextColor(mode == m_current || hovered ? kAccent : kLight);
}

void CDialogueHeadFrame::ShowResultTitle(bool show) {
    m_title.SetText(GetEdition(m_current).title);
    m_title.SetHidden(!show);
    m_strip.SetHidden(show);
}

}  // namespace Dialogue
