/*
 * Holds the two looks of the settings popup as constants and builds the pieces that its pages
 * share. Callers take a look from Get, let it lay out a switch, and put that into a row with
 * AddSettingRow.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

#include "Client/Mercato/Mercato.h"
#include "Src/Include/PlayStat/ClickReports.h"

namespace {

// clang-format off
constexpr PlayerSettingLook kClassic{
    .highQuality = false, .font = {}, .rowHeight = 30, .switchSize = {24, 16},
    .switchImages = {SETTING_PICTURE(L"switch_btn_normal.svg"), SETTING_PICTURE(L"switch_btn_hover.svg"), SETTING_PICTURE(L"switch_btn_active.svg")},
    .radioImages = {SETTING_PICTURE(L"rb_normal.svg"), SETTING_PICTURE(L"rb_hover.svg"), SETTING_PICTURE(L"rb_active.svg")}};

constexpr PlayerSettingLook kHighQuality{
    .highQuality = true, .font = {14}, .rowHeight = 40, .switchSize = {36, 20},
    .switchImages = {SETTING_PICTURE(L"switch_btn_normal_high_quality.svg"), SETTING_PICTURE(L"switch_btn_hover_high_quality.svg"),
                     SETTING_PICTURE(L"switch_btn_active_high_quality.svg")},
    .radioImages = {SETTING_PICTURE(L"rb_normal_high_quality.svg"), SETTING_PICTURE(L"rb_hover_high_quality.svg"),
                    SETTING_PICTURE(L"rb_active_high_quality.svg")}};
// clang-format on

}  // namespace

// Asks on every call which player is in use. Both looks live as long as the program, so a caller
// may keep the reference.
const PlayerSettingLook& PlayerSettingLook::Get() {
    return business::UseHighQualityPlayer() ? kHighQuality : kClassic;
}

const PlayerSettingLook& PlayerSettingLook::Classic() {
    return kClassic;
}

// All faces of a checked switch are the pressed one, so a switch that is on looks the same under
// the mouse.
ElementLayout PlayerSettingLook::Switch(const wchar_t* name, const wchar_t* cursor) const {
    return {.kind = Kind::Button,
            .name = name,
            .anchor = Anchor::RightCenter,
            .size = switchSize,
            .images = switchImages,
            .checkedImages = SameFaces(switchImages.pressed),
            .cursor = cursor,
            .toggle = true};
}

// The width of 0 is left to the anchor, which stretches the row from left to right.
void AddSettingRow(IYWElement* rows, const wchar_t* name, LONG height, std::initializer_list<ElementLayout> content) {
    BuildLayout(rows, {.name = name, .anchor = Anchor::LeftCenterToRight, .size = {0, height}, .children = content});
}

// Page and position are fixed to the player; callers vary only the element, the extra text and the
// module.
void ReportSettingClick(const CString& element, const wchar_t* extra, const wchar_t* module) {
    ReportClickExposure(L"player", L"player", module, element, kClickEvent, extra);
}
