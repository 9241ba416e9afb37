/*
 * Builds radios from a table of choices and ties each to its number. Clicks pass that number to
 * the owner's handler, while Select goes the other way, from a number to the radio's name.
 * Highlight colours the captions that lie on pictures after every hover, click and selection.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingRadioGroup.h"

#include "Client/YW/Framework.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

#include <algorithm>

namespace {

constexpr FaceImages kCaptionImages{SETTING_PICTURE(L"spped_normal.svg"), SETTING_PICTURE(L"spped_active.svg"),
                                    SETTING_PICTURE(L"spped_active.svg")};

// A text offset of 0 means an ordinary radio with its caption beside the picture.
bool IsCaptionOnPicture(const RadioChoice& choice) {
    return choice.textOffset != 0;
}

ElementLayout LayoutOf(const RadioChoice& choice) {
    const PlayerSettingLook& look = PlayerSettingLook::Get();
    const FaceImages& images = IsCaptionOnPicture(choice) ? kCaptionImages : look.radioImages;
    // At 96 dots per inch or below nothing is added. Above it, a margin of 3 with a shift of -1
    // becomes 2.
    const LONG shift = Util::YW::DPI::GetDPIX() > 96 ? choice.shiftWhenScaled : 0;
    return {.kind = Kind::CheckBox,
            .name = choice.name,
            .anchor = Anchor::LeftCenter,
            .size = {choice.width, 0},
            .margin = {choice.margin.x + shift, choice.margin.y, 0, 0},
            .text = choice.caption,
            .textColor = kSettingTextColor,
            .font = look.font,
            .textOffset = IsCaptionOnPicture(choice) ? std::optional(choice.textOffset) : std::nullopt,
            .images = images,
            .checkedImages = SameFaces(images.pressed),
            .cursor = L"hand"};
}

}  // namespace

void CSettingRadioGroup::Create(IYWElement* parent, const wchar_t* name, std::span<const RadioChoice> choices,
                                std::function<void(int)> onChosen) {
    // Lets the group be created again without keeping the radios of the last time.
    m_radios.clear();
    Attach(parent, name);
    for (const RadioChoice& choice : choices) {
        // The hover handler keeps this reference. A deque leaves its elements in place when it
        // grows at the end; a vector could move them.
        Radio& radio = m_radios.emplace_back(choice);
        radio.box.Attach(BuildLayout(m_element, LayoutOf(choice)));
        radio.box.WhenHovered([this, &radio](bool inside) { Highlight(inside ? &radio : nullptr); });
        radio.box.WhenClicked([this, onChosen, value = choice.value] {
            // Called with no hovered radio, so the colours follow the checked state alone until
            // the mouse enters a radio again.
            Highlight();
            onChosen(value);
        });
    }
}

bool CSettingRadioGroup::Select(int value) {
    const auto found = std::ranges::find(m_radios, value, [](const Radio& radio) { return radio.choice.value; });
    if (found == m_radios.end()) return false;
    SelectByName(found->choice.name);
    Highlight();
    return true;
}

// The result of the search is used unchecked, so a value outside the table given to Create must
// not be passed.
CQJYWCheckBox& CSettingRadioGroup::RadioOf(int value) {
    return std::ranges::find(m_radios, value, [](const Radio& radio) { return radio.choice.value; })->box;
}

void CSettingRadioGroup::Highlight(const Radio* hovered) {
    for (Radio& radio : m_radios) {
        if (IsCaptionOnPicture(radio.choice))
            radio.box.SetTextColor(&radio == hovered || radio.box.GetChecked() ? kAccent : kSettingTextColor);
    }
}
