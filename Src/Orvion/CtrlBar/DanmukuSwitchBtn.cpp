/*
 * Draws the switch for danmu or, in its other skin, for comments, and tracks whether it is on, off
 * or on its way. BeginSwitch enters a waiting state, CancelSwitch goes back from it, and SetOn or
 * SetOff settles it. They all go through Apply, which redraws through ShowState when the state
 * really changes.
 */
#include "Src/Orvion/CtrlBar/DanmukuSwitchBtn.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Colors.h"
#include "Client/YW/Framework.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"

namespace {

struct Skin {
    FaceImages images, checkedImages, dots;
    DWORD onColor;
    const wchar_t *text, *tooltip, *checkedTooltip;
};
constexpr DWORD kOffColor = 0xFFEEEEEE;

// The tooltips name what a click will do, so the unchecked one offers to switch on and the checked
// one to switch off.
constexpr Skin kClassic{{L"platformres:ctrlbar_btn\\bg_dangmu_normal.svg", L"platformres:ctrlbar_btn\\bg_dangmu_hover.svg",
                         L"platformres:ctrlbar_btn\\bg_dangmu_click.svg"},
                        {L"platformres:ctrlbar_btn\\bg_dangmu_normal.svg", L"platformres:ctrlbar_btn\\bg_dangmu_hover.svg",
                         L"platformres:ctrlbar_btn\\bg_dangmu_normal.svg"},
                        {L"platformres:ctrlbar_btn\\dot_normal.svg", L"platformres:ctrlbar_btn\\dot_hover.svg",
                         L"platformres:ctrlbar_btn\\dot_active.svg"},
                        kAccent,
                        L"弹",
                        L"开启弹幕",
                        L"关闭弹幕"};
constexpr Skin kFanCommunity{
    {L"platformres:zuvi\\btn_zuvi_normal.svg", L"platformres:zuvi\\btn_zuvi_hover.svg", L"platformres:zuvi\\btn_zuvi_click.svg"},
    {L"platformres:zuvi\\btn_zuvi_open_normal.svg", L"platformres:zuvi\\btn_zuvi_open_hover.svg",
     L"platformres:zuvi\\btn_zuvi_open_click.svg"},
    {L"platformres:zuvi\\dot_zuvi_normalsvg.svg", L"platformres:zuvi\\dot_zuvi_hover.svg",
     L"platformres:zuvi\\dot_zuvi_click.svg"},
    0xFFFF00A0,
    L"评",
    L"开启评论",
    L"关闭评论"};

}  // namespace

void NotifyDanmuSwitchClick(bool turnsOn) {
    NotifyClickDanmuSetting(L"switch", turnsOn ? L"on" : L"off");
}

bool DanmukuSwitchBtn::Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick) {
    if (!CQJYWButton::Attach(parent, name, std::move(onClick))) return false;
    m_loading = FindElement(m_element, L"Danmuku_Loading_frm");
    // May be null: ShowState then goes without the loading sign.
    SetSkin(false);
    return true;
}

void DanmukuSwitchBtn::SetSkin(bool fanCommunity) {
    // Before Attach the choice is not even remembered, and Attach itself sets the classic skin.
    // Another skin has to be set after it.
    if (!m_element) return;
    m_fanCommunity = fanCommunity;
    const Skin& skin = fanCommunity ? kFanCommunity : kClassic;
    SetImages(skin.images);
    SetCheckedImages(skin.checkedImages);
    // Checked, the dot is lit whatever the pointer does.
    const wchar_t* dots[] = {skin.dots.normal,  skin.dots.hover,   skin.dots.pressed,
                             skin.dots.pressed, skin.dots.pressed, skin.dots.pressed};
    // Faces 0 to 2 are the unchecked ones and follow the pointer; 3 to 5 are the checked ones and
    // share the pressed image.
    for (int face = 0; face < static_cast<int>(std::size(dots)); ++face) m_element->SetIconImage(face, MakeImage(dots[face]));
    SetText(skin.text);
    SetCheckedText(skin.text);
    SetTooltip(skin.tooltip);
    SetCheckedTooltip(skin.checkedTooltip);
    // The text colour depends on the skin as well as the state, so it is set again here.
    ShowState();
}

void DanmukuSwitchBtn::ShowState() {
    const bool isSwitching = m_state == State::SwitchingOn || m_state == State::SwitchingOff;
    if (m_loading) m_loading->SetHidden(!isSwitching);
    // While switching, the check mark and colour stay as they were: from Off to SwitchingOn the
    // button still looks off, with the loading sign added.
    if (isSwitching) return;
    const bool isOn = m_state == State::On;
    SetCheck(isOn);
    SetTextColor(isOn ? (m_fanCommunity ? kFanCommunity : kClassic).onColor : kOffColor);
}

void DanmukuSwitchBtn::Apply(State state) {
    if (std::exchange(m_state, state) != state) ShowState();
}

void DanmukuSwitchBtn::SetOn() {
    // Compared before Apply overwrites the state. Coming from SwitchingOn is reported too, but a
    // cancelled switch-off is not, as CancelSwitch calls Apply directly.
    if (m_state != State::On) business::ReportDanmuSwitchEnable();
    Apply(State::On);
}

void DanmukuSwitchBtn::SetOff() {
    Apply(State::Off);
}

// A second call during a switch changes nothing.
void DanmukuSwitchBtn::BeginSwitch() {
    if (m_state == State::Off)
        Apply(State::SwitchingOn);
    else if (m_state == State::On)
        Apply(State::SwitchingOff);
}

// The waiting state itself tells where to return: SwitchingOn came from Off, SwitchingOff from On.
// In a settled state there is nothing to cancel.
void DanmukuSwitchBtn::CancelSwitch() {
    if (m_state == State::SwitchingOn)
        Apply(State::Off);
    else if (m_state == State::SwitchingOff)
        Apply(State::On);
}
