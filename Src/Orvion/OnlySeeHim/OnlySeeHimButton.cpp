/*
 * Switches a button between a bare word and a word with portraits, accented only while a selection
 * exists and the mouse is elsewhere.
 */
#include "Src/Orvion/OnlySeeHim/OnlySeeHimButton.h"

#include "Client/YW/Colors.h"

COnlySeeHimButton::COnlySeeHimButton(IYWElement* button) : m_button(button), m_text(button, L"OnlySeeText") {
    m_portraits.Attach(button, 3, PortraitMode::Small);
    m_button.WhenHovered([this](bool inside) { UpdateColor(inside); });
}

void COnlySeeHimButton::SetSelection(const std::optional<OnlySeeHimStarGroup>& group) {
    constexpr LONG kRim = 10;
    m_hasSelection = group.has_value();
    m_text.SetText(group ? L"只看" : L"只看TA");
    m_portraits.Show(group);
    UpdateColor(false);
    // Measured last, because the word and the number of visible portraits both change the
    // content's width.
    m_button.SetSize(CQJYWElement<IYWElement>(m_button.Get(), L"starlist").SizeToContent().cx + kRim, 0);
}

void COnlySeeHimButton::UpdateColor(bool hovered) {
    m_text.SetTextColor(m_hasSelection && !hovered ? kAccent : 0xFFFFFFFF);
}
