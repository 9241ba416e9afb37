/*
 * Shows the mute state as the button's check and turns a click into a mute command. The click
 * leaves the check alone: the command goes to the media control, and the check changes when a Mute
 * report reaches OnCommandCheckChanged.
 */
#include "Src/Orvion/CtrlBar/VolumeButton.h"

#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Orvion/CtrlBar/BottomBarLayout.h"

namespace {

constexpr DWORD kMuteAction = 398;

#define CTRLBAR(file) L"platformres:ctrlbar_btn\\" file
constexpr FaceImages kFanVolume{CTRLBAR(L"btn_volume2_normal.svg"), CTRLBAR(L"zuvi_btn_volume_hover.svg"),
                                CTRLBAR(L"zuvi_btn_volume_click.svg")};
constexpr FaceImages kFanMuted{CTRLBAR(L"btn_mute2_normal.svg"), CTRLBAR(L"zuvi_btn_mute_hover.svg"),
                               CTRLBAR(L"zuvi_btn_mute_click.svg")};
#undef CTRLBAR

}  // namespace

void CVolumeButton::Init(IYWElement* parent, const wchar_t* name) {
    // Reports from the media control are asked for only once the button is attached, since they
    // act on it.
    if (m_button.Attach(parent, name, [this] { OnClick(); })) AdviseMediaCtrl();
}

void CVolumeButton::SetSkin(bool fanCommunity) {
    m_button.SetImages(fanCommunity ? kFanVolume : BottomBar::kVolume);
    m_button.SetCheckedImages(fanCommunity ? kFanMuted : BottomBar::kMuted);
}

void CVolumeButton::OnCommandCheckChanged(CommandId command, bool checked) {
    if (command == CommandId::Mute) m_button.SetCheck(checked);
}

void CVolumeButton::OnClick() {
    const bool muted = m_button.GetCheck();
    // The action counts muting only, while the click report below tells both directions apart.
    if (!muted) ReportActionId(kMuteAction);
    ReportClick(muted ? L"取消静音" : L"静音");
    if (m_kind == MediaCtrlKind::Main)
        SetElementReportParams(m_button.Get(), L"volume", muted ? L"1" : L"0", ReportPolicy::Click);
    // Without a media control the click is still reported, but nothing is muted.
    if (m_mediaCtrl) m_mediaCtrl->ExecuteCommand(CommandId::Mute);
}
