/*
 * Lets the user set the brightness with a slider and shows it as a percentage. A move of the
 * thumb, a drag and a press beside it all end in SetBrightness, which writes the setting and then
 * calls Refresh. Refresh reads the setting back, so the thumb and the text follow what is stored,
 * and the owner can call it to pick up a change made elsewhere.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingBrightSettingFrame.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

#include <algorithm>

namespace {

// In percent. What is stored is the difference from the normal brightness.
constexpr int kNormal = 100, kBrightest = 200;

}  // namespace

void CPlayerSettingBrightSettingFrame::Create(IYWElement* parent) {
    const PlayerSettingLook& look = PlayerSettingLook::Get();
    const bool large = look.highQuality;
    const LONG top = large ? 3 : 0;
    // clang-format off
    CreateFromLayout(parent,
        {.name = large ? L"frmBrightHighQuality" : L"frmBright", .anchor = Anchor::All, .children = {
            {.kind = Kind::Slider, .name = L"sliderBrightness", .anchor = Anchor::LeftCenterToRight, .size = {0, large ? 14 : 10},
             .margin = {0, top, large ? 75 : 35, 0},
             .sliderImages = {SETTING_PICTURE(L"bright_bg_bottom.svg"), SETTING_PICTURE(L"bright_bg_top.svg"),
                              large ? SETTING_PICTURE(L"bright_anchor_normal_big.svg") : SETTING_PICTURE(L"bright_anchor_normal.svg")},
             .cursor = L"hand"},
            {.kind = Kind::Static, .name = L"staticBrightness", .anchor = Anchor::RightCenter, .margin = {0, top, 0, 0},
             .autoWidth = true, .autoHeight = true, .textColor = kSettingTextColor, .font = look.font},
        }});
    // clang-format on
    m_text.Attach(m_element, L"staticBrightness");
    m_slider.Attach(m_element, L"sliderBrightness");
    m_slider.SetRange(0, kBrightest);
    m_slider.WhenMoved([this](int percent) {
        ReportSettingClick(L"调节画面亮度", L"画面亮度设置浮层");
        SetBrightness(percent);
    });

    // The slider is thin, so a finger or a press beside it counts as well.
    ListenToMessage(YWM_POINTERDRAG, [this](const tagBaseArg& message) {
        SetBrightnessAtPoint(message.arg[1]);
        return true;
    });
    ListenToMessage(YWM_LBUTTONDOWN, [this](const tagBaseArg& message) {
        // A press on the slider itself already arrives through WhenMoved, so only one outside it
        // is handled here.
        if (!m_slider.IsUnderCursor()) SetBrightnessAtPoint(message.arg[0]);
        return false;
    });
}

void CPlayerSettingBrightSettingFrame::Refresh() {
    // The sum is taken in 64 bits because a stored number near the limit of int would overflow
    // when 100 is added. A stored -30 gives 70%.
    const int64_t percent = int64_t{GetConfigInt(L"Player", L"brightness", 0)} + kNormal;
    m_slider.SetPos(static_cast<int>(std::clamp<int64_t>(percent, 0, kBrightest)));
    m_text.SetText(FormatText(L"{}%", percent).c_str());
}

void CPlayerSettingBrightSettingFrame::SetBrightness(int percent) {
    WriteConfigInt(L"Player", L"brightness", percent - kNormal);
    Refresh();
}

void CPlayerSettingBrightSettingFrame::SetBrightnessAtPoint(INT_PTR x) {
    // The rectangle comes in pixels while x is in layout units, so it is unscaled before the two
    // are compared.
    RECT slider = m_slider.GetScreenRect();
    Util::YW::DPI::UnscaleRECT(slider);
    // For a slider that starts at 100 and is 300 wide, x = 175 gives 75 * 200 / 300 = 50 percent.
    // A point left or right of it is clamped to the nearer end.
    const INT_PTR percent = Width(slider) > 0 ? (x - slider.left) * kBrightest / Width(slider) : 0;
    SetBrightness(static_cast<int>(std::clamp<INT_PTR>(percent, 0, kBrightest)));
}
