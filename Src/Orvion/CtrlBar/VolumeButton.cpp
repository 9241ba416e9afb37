#include "Src/Orvion/CtrlBar/VolumeButton.h"

#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Orvion/CtrlBar/BottomBarLayout.h"

namespace {

constexpr LONG kStep = 5, kFull = 100;
constexpr LONG kBesideCursor = 20;
constexpr DWORD kMuteAction = 398;

#define VOLUME(file) L"platformres:ctrlbar_btn\\volume_slider\\" file
#define BUTTON(file) L"platformres:ctrlbar_btn\\" file

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"wndVolume", .size = {58, 163}, .background = {.image = BUTTON(L"wndVolume.gft")},
    .transparent = true, .children = {
        {.name = L"frmVolume", .fillParent = true, .children = {
            {.kind = Kind::Static, .name = L"staticVolume", .anchor = Anchor::TopCenter, .margin = {0, 9, 0, 0}, .autoWidth = true, .autoHeight = true,
             .text = L"100", .textColor = 0xFFFFFFFF, .font = {10.5}},
            {.kind = Kind::Slider, .name = L"sliderVolume", .anchor = Anchor::TopCenter, .size = {28, 132}, .margin = {0, 27, 0, 0}, .cursor = L"hand"},
        }},
    }};
// clang-format on

const ReportPageInfo kReport{L"player", L"player", L"play_control_area"};

}  // namespace

CVolumeWnd::CVolumeWnd() : CBarPopup(kLayout) {}

void CVolumeWnd::OnCreated() {
    m_slider.Attach(m_pWnd, L"sliderVolume");
    m_text.Attach(m_pWnd, L"staticVolume");
    m_slider.Get()->SetVertical(TRUE);
    m_slider.Get()->SetRange(0, kFull);
    ApplySkin();
    m_events.Listen(m_slider.Get(), YWE_SLIDERMOVED, [this](IYWElement*, IQKData*) {
        int volume = 0;
        m_slider.Get()->GetPos(&volume);
        kReport.Report(L"调整音量", kClickEvent, L"player");
        if (m_mediaCtrl) m_mediaCtrl->SetVolume(volume);
    });
    for (const bool enters : {true, false}) {
        m_events.Listen(m_slider.Get(), enters ? YWE_MOUSEENTER : YWE_MOUSELEAVE, [this, enters](IYWElement*, IQKData*) {
            m_hovered = enters;
            ApplySkin();
        });
    }
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (m_mediaCtrl) DispEventAdvise(m_mediaCtrl);
}

void CVolumeWnd::SetSkin(bool fanCommunity) {
    m_fanCommunity = fanCommunity;
    ApplySkin();
}

void CVolumeWnd::ApplySkin() {
    IYWSlider* slider = m_slider.Get();
    if (!slider) return;
    slider->SetTrackImage(MakeImage(VOLUME(L"bg.svg")));
    slider->SetFillImage(MakeImage(m_fanCommunity ? VOLUME(L"zuvi_progress.svg") : VOLUME(L"progress.svg")));
    slider->SetThumbImage(MakeImage(m_fanCommunity ? VOLUME(L"zuvi_thumb_normal.png")
                                    : m_hovered    ? VOLUME(L"thumb_normal_big.svg")
                                                   : VOLUME(L"thumb_normal.svg")));
}

bool CVolumeWnd::IsHeld() const {
    CComPtr<IYWElement> captured;
    if (m_pWnd) m_pWnd->GetCaptureElement(&captured);
    return captured != nullptr;
}

void CVolumeWnd::OnShown() {
    LONG volume = 0;
    if (m_mediaCtrl && SUCCEEDED(m_mediaCtrl->GetVolume(&volume))) ShowVolume(volume);
}

void CVolumeWnd::ShowVolume(LONG volume) {
    m_volume = volume;
    m_slider.Get()->SetPos(volume);
    m_text.SetText(FormatText(L"%d", volume).c_str());
}

void CVolumeWnd::OnCommandValueChanged(CommandId command, LONG, double value) {
    if (command != CommandId::Volume) return;
    const LONG volume = static_cast<LONG>(value);
    const bool changed = volume != m_volume;
    ShowVolume(volume);
    if (!changed || !IsWindowVisible() || IsHeld()) return;
    // Keys and the wheel go on where the slider ends.
    POINT cursor;
    GetCursorPos(&cursor);
    m_tip.ShowTip(FormatText(volume == kFull ? L"%d（按↑或滚轮向上继续增大音量）" : L"%d", volume).c_str(),
                  cursor.x + kBesideCursor, cursor.y);
}

// Wheel and keys also amplify, which the slider cannot show.
bool CVolumeWnd::PreMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id == YWM_MOUSEWHEEL) {
        Step(message.arg[2] > 0 ? kStep : -kStep);
        return true;
    }
    if (message.id == YWM_KEYDOWN && (message.arg[0] == VK_UP || message.arg[0] == VK_DOWN)) {
        Step(message.arg[0] == VK_UP ? kStep : -kStep);
        return true;
    }
    return false;
}

void CVolumeWnd::Step(LONG change) {
    LONG volume = 0;
    if (m_mediaCtrl && SUCCEEDED(m_mediaCtrl->GetVolume(&volume))) m_mediaCtrl->SetVolume(volume + change);
}

bool CVolumeButton::Init(IYWElement* parent, const wchar_t* name) {
    if (!m_button.Attach(parent, name, [this] { OnClick(); })) return false;
    m_events.Listen(m_button.Get(), YWE_MOUSEENTER, [this](IYWElement*, IQKData*) {
        if (!m_button.GetCheck()) m_popup.ShowAbove(m_button.Get());
    });
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (m_mediaCtrl) DispEventAdvise(m_mediaCtrl);
    return true;
}

void CVolumeButton::SetSkin(bool fanCommunity) {
    constexpr FaceImages kFanVolume{BUTTON(L"btn_volume2_normal.svg"), BUTTON(L"zuvi_btn_volume_hover.svg"),
                                    BUTTON(L"zuvi_btn_volume_click.svg")},
        kFanMuted{BUTTON(L"btn_mute2_normal.svg"), BUTTON(L"zuvi_btn_mute_hover.svg"), BUTTON(L"zuvi_btn_mute_click.svg")};
    m_button.SetImages(fanCommunity ? kFanVolume : BottomBar::kVolume);
    m_button.SetCheckedImages(fanCommunity ? kFanMuted : BottomBar::kMuted);
    m_popup.SetSkin(fanCommunity);
}

void CVolumeButton::OnCommandCheckChanged(CommandId command, bool checked) {
    if (command != CommandId::Mute) return;
    m_button.SetCheck(checked);
    if (checked) m_popup.Hide();
}

void CVolumeButton::OnClick() {
    const bool muted = m_button.GetCheck();
    if (!muted) ReportActionId(kMuteAction);
    kReport.Report(muted ? L"取消静音" : L"静音", kClickEvent, L"player");
    SetElementReportParams(m_button.Get(), L"volume", muted ? L"1" : L"0", ReportPolicy::Click);
    if (m_mediaCtrl) m_mediaCtrl->ExecuteCommand(CommandId::Mute);
}
