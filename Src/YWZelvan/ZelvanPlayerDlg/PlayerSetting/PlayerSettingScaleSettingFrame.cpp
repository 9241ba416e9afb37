/*
 * Offers the picture shapes as radios and passes a choice to the media control. Create builds the
 * radios without marking one, so Refresh has to follow it to show the control's present mode.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingScaleSettingFrame.h"

#include "Client/Viduvade/MediaControl.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

namespace {

constexpr RadioChoice kRadios[] = {
    {L"checkButton_16_9_scale", L"16:9", VIDEOSCALE_16X9},
    {L"checkButton_4_3_scale", L"4:3", VIDEOSCALE_4X3, {18, 0}},
    {L"original_scale", L"原始", VIDEOSCALE_SOURCE, {17, 0}},
    {L"full_scale", L"铺满", VIDEOSCALE_FILL, {17, 0}},
};

// The source mode and any mode without a case of its own share the last name.
const wchar_t* GetReportName(int mode) {
    switch (mode) {
        case VIDEOSCALE_16X9: return L"画面比例16 : 9";
        case VIDEOSCALE_4X3: return L"画面比例4 : 3";
        case VIDEOSCALE_FILL: return L"画面比例铺满";
        default: return L"画面比例原始";
    }
}

void ChooseScale(int mode) {
    ReportSettingClick(GetReportName(mode), L"画面比例设置浮层");
    if (const auto mediaCtrl = ZV_GetMainMediaCtrl()) mediaCtrl->SetVideoScaleMode(mode);
}

}  // namespace

void CPlayerSettingScaleSettingFrame::Create(IYWElement* parent) {
    CreateFromLayout(parent, {.name = PlayerSettingLook::Get().highQuality ? L"frmScaleHighQuality" : L"frmScale",
                              .anchor = Anchor::All,
                              .children = {{.kind = Kind::RadioGroup, .name = L"rbgScale", .anchor = Anchor::LeftCenter}}});
    m_group.Create(m_element, L"rbgScale", kRadios, [this](int mode) {
        // The new mode is stored first, so a click on the radio that is already marked is neither
        // reported nor sent.
        if (std::exchange(m_shownMode, mode) != mode) ChooseScale(mode);
    });
}

void CPlayerSettingScaleSettingFrame::Refresh() {
    // Remains the answer when there is no media control.
    LONG mode = VIDEOSCALE_SOURCE;
    if (const auto mediaCtrl = ZV_GetMainMediaCtrl()) mediaCtrl->GetVideoScaleMode(&mode);
    // A mode that no radio has is shown as the source shape, and mode is changed with it so that
    // m_shownMode matches the marked radio.
    if (!m_group.Select(mode)) m_group.Select(mode = VIDEOSCALE_SOURCE);
    m_shownMode = mode;
}
