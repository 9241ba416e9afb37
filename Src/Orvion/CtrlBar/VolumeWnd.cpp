/*
 * Runs the volume popup, whose window is built when it is first to be opened. Mouse, wheel and key
 * input arrives in PreMessage, becomes a volume in MouseToVolume or StepVolume, and leaves through
 * SetVolume, which updates the display before the media control. Changes from elsewhere come back
 * through OnCommandValueChanged. Both directions share m_volume, the last volume shown, by which a
 * change already on display is told from a new one.
 */
#include "Src/Orvion/CtrlBar/VolumeWnd.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

#include <algorithm>

namespace {

// The slider ends at kFull, whereas steps by wheel or key go on to kLoudest: from 100 that takes
// another 180 steps of 5.
constexpr LONG kStep = 5, kFull = 100, kLoudest = 1000;
constexpr LONG kBelowTrack = 10, kTrackLength = 110;  // of the slider, layout units
constexpr DWORD kFirstAdjustmentAction = 402;

#define VOLUME(file) L"platformres:ctrlbar_btn\\volume_slider\\" file

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"wndVolume", .size = {58, 163}, .background = {.image = L"platformres:ctrlbar_btn\\wndVolume.gft"},
    .transparent = true, .children = {
        {.name = L"frmVolume", .fillParent = true, .children = {
            {.kind = Kind::Static, .name = L"staticVolume", .anchor = Anchor::TopCenter, .margin = {0, 9, 0, 0}, .autoWidth = true, .autoHeight = true,
             .text = L"100", .textColor = 0xFFFFFFFF, .font = {10.5}},
            {.kind = Kind::Slider, .name = L"sliderVolume", .anchor = Anchor::TopCenter, .size = {28, 132}, .margin = {0, 27, 0, 0}, .cursor = L"hand"},
        }},
    }};

constexpr BarPopupRow kRow{
    .command = CommandId::Mute, .button = L"btnVolume", .gap = 30, .standsOnProgress = true,
    .topics = {.open = L"MouseOverBtnMute", .close = L"HideVolumeWindow", .answer = L"UpdateVolumeWindow"}};
// clang-format on

class VolumePopup final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    // The enabled state of this command serves as the choice of skin; the popup itself has no use
    // for the command otherwise.
    void OnCommandEnabledChanged(CommandId command, bool enabled) override {
        if (command == CommandId::FanDanmuSwitch) m_window.SetSkin(enabled);
    }

    CVolumeWnd m_window{m_player.Require<IBarPopups>(), MediaCtrlKind::Main};
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeVolumePopup(IPlayerWindow& player) {
    return std::make_unique<VolumePopup>(player);
}

CVolumeWnd::CVolumeWnd(IBarPopups& bars, MediaCtrlKind kind) : BarPopup(bars, kRow), ICtrlEventImpl(kind) {}

bool CVolumeWnd::Create() {
    if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), kLayout)) return false;
    ListenWindowEvents();
    m_slider.Attach(m_pWnd, L"sliderVolume");
    m_text.Attach(m_pWnd, L"staticVolume");
    m_slider.Get()->SetVertical(TRUE);
    m_slider.Get()->SetRange(0, kFull);
    // A skin chosen before the window existed was only stored, so it is put on here.
    ApplySkin();
    for (const bool enters : {true, false}) {
        m_events.Listen(m_slider.Get(), enters ? YWE_MOUSEENTER : YWE_MOUSELEAVE, [this, enters](IYWElement*, IQKData*) {
            m_hovered = enters;
            ApplySkin();
        });
    }
    // Comes last because a volume report writes to the slider and the text, which must be attached
    // by then.
    AdviseMediaCtrl();
    return true;
}

// A muted button opens nothing; a page decides that for itself.
CQJYWWindow* CVolumeWnd::PreparePopup(const BarPopupAnchor& anchor) {
    BOOL muted = FALSE;
    // If the button can't be queried, muted stays FALSE and the popup may open.
    if (const auto button = QueryFor<IYWButton>(anchor.button)) button->GetCheck(&muted);
    if (muted || (!m_pWnd && !Create())) return nullptr;
    // The volume is read anew at each opening. If that fails, the slider keeps what it showed
    // before.
    if (LONG volume = 0; m_mediaCtrl && SUCCEEDED(m_mediaCtrl->GetVolume(&volume))) ShowVolume(volume);
    return this;
}

// What stands at the video's right edge gives way.
RECT CVolumeWnd::PlacePopup(const RECT& place, const RECT&) {
    for (const PlayerSubWindow kind : {PlayerSubWindow::RightSlideButton, PlayerSubWindow::CreatorCard}) {
        const HWND window = ZV_GetPlayerSubWindow(kind);
        // Only heights are compared: with place.top at 600, a window that ends at 580 stays and
        // one that ends at 620 is hidden. A window whose rectangle can't be had is passed over.
        if (RECT rect; ::GetWindowRect(window, &rect) && rect.bottom > place.top) ::ShowWindow(window, SW_HIDE);
    }
    return place;
}

void CVolumeWnd::OnPopupOpened() {
    SetCtrlPopWndVisible(true);
}

// The tip is shown separately from the popup's window, so it has to be hidden here as well.
void CVolumeWnd::OnPopupClosed() {
    SetCtrlPopWndVisible(false);
    m_tip.Hide();
}

void CVolumeWnd::SetSkin(bool fanCommunity) {
    m_fanCommunity = fanCommunity;
    ApplySkin();
}

void CVolumeWnd::ApplySkin() {
    IYWSlider* slider = m_slider.Get();
    // Before Create there is no slider; the flags keep their values until Create calls this again.
    if (!slider) return;
    slider->SetTrackImage(MakeImage(VOLUME(L"bg.svg")));
    slider->SetFillImage(MakeImage(m_fanCommunity ? VOLUME(L"zuvi_progress.svg") : VOLUME(L"progress.svg")));
    // The fan community's skin has one thumb for both states, so hovering shows only in the normal
    // skin.
    slider->SetThumbImage(MakeImage(m_fanCommunity ? VOLUME(L"zuvi_thumb_normal.png")
                                    : m_hovered    ? VOLUME(L"thumb_normal_big.svg")
                                                   : VOLUME(L"thumb_normal.svg")));
}

void CVolumeWnd::OnCommandCheckChanged(CommandId command, bool checked) {
    // Holds for a mute from any source, not just from the button below; PreparePopup likewise
    // refuses to open over a muted button.
    if (command == CommandId::Mute && checked) ClosePopup();
}

void CVolumeWnd::OnCommandValueChanged(CommandId command, LONG, double) {
    LONG volume = 0;
    // The value passed in is ignored and the media control is asked instead. After a drag to 40,
    // m_volume is already 40, so the report of 40 ends here.
    if (command != CommandId::Volume || FAILED(m_mediaCtrl->GetVolume(&volume)) || volume == m_volume) return;
    ShowVolume(volume);
    ShowVolumeTip();
}

// Returns true for what it has dealt with and false for what should take its usual course. Wheel
// messages are taken wherever they occur in the window, pointer messages only on the slider.
bool CVolumeWnd::PreMessage(IYWElement* source, const tagBaseArg& message) {
    const bool onSlider = source == m_slider.Get();
    switch (message.id) {
        // Taken from the slider, a press of the mouse comes again as that of a finger.
        case YWM_LBUTTONDOWN:
        case YWM_MOUSEMOVE:
        case YWM_LBUTTONUP: return onSlider;
        // A press is reported and then handled like a drag, so the volume jumps to the pressed
        // point at once and follows from there.
        case YWM_POINTERDOWN:
            if (onSlider) ReportPlayControlClick(L"调整音量");
            [[fallthrough]];
        case YWM_POINTERDRAG:
            if (onSlider) MouseToVolume(static_cast<LONG>(message.arg[2]));
            return onSlider;
        case YWM_MOUSEWHEEL:
            ReportVolumeAdjustOnce();
            if (message.arg[2] != 0) StepVolume(message.arg[2] > 0 ? kStep : -kStep);
            return true;
        case YWM_KEYDOWN:
            ReportVolumeAdjustOnce();
            if (message.arg[0] != VK_UP && message.arg[0] != VK_DOWN) return false;
            StepVolume(message.arg[0] == VK_UP ? kStep : -kStep);
            return true;
        default: return false;
    }
}

// The flag is a static local, so the first adjustment by wheel or key is reported once per
// process, whichever popup it happens in. std::exchange gives back the old value: false the first
// time, true from then on.
void CVolumeWnd::ReportVolumeAdjustOnce() const {
    if (static bool reported = false; std::exchange(reported, true)) return;
    ReportActionId(kFirstAdjustmentAction);
    ReportClick(m_kind == MediaCtrlKind::Main ? L"调整音量" : L"音量");
}

void CVolumeWnd::MouseToVolume(LONG y) {
    // Counts upwards from the lower end of the track. With the slider's bottom at 500 and y at
    // 435, 500 - 435 - 10 = 55 units, and 55 * 100 / 110 gives volume 50. Points beyond either end
    // are clamped, so the mouse can't go above kFull.
    const LONG onTrack = Util::YW::DPI::UnscaleY(m_slider.GetScreenRect().bottom) - y - kBelowTrack;
    SetVolume(std::clamp<LONG>(onTrack * kFull / kTrackLength, 0, kFull));
}

void CVolumeWnd::StepVolume(LONG change) {
    LONG volume = 0;
    if (!m_mediaCtrl || FAILED(m_mediaCtrl->GetVolume(&volume))) return;
    // Steps start from the media control's volume, not the slider's position. So 100 becomes 105,
    // 3 goes down to 0, and 1000 stays 1000.
    SetVolume(std::clamp<LONG>(volume + change, 0, kLoudest));
    ShowVolumeTip();
}

void CVolumeWnd::SetVolume(LONG volume) {
    if (!m_mediaCtrl) return;
    ShowVolume(volume);  // first, so that the media control's report is no news and brings no tip
    m_mediaCtrl->SetVolume(volume);
}

// Needs the attached slider, so it may be called only after Create has succeeded. The text gives
// the real number even above the slider's range.
void CVolumeWnd::ShowVolume(LONG volume) {
    m_volume = volume;
    m_slider.Get()->SetPos(volume);
    m_text.SetText(FormatText(L"%d", volume).c_str());
}

// Beside a pointer at the slider, else above it.
void CVolumeWnd::ShowVolumeTip() {
    if (!IsWindowVisible()) return;
    const RECT slider = m_slider.GetScreenRect(),
               around{slider.left - 10, slider.top - 20, slider.right + 10, slider.bottom + 10};
    const POINT cursor = GetCursorPoint();
    // For a slider at {100, 200, 128, 332} the area around it is {90, 180, 138, 342}. A cursor at
    // (110, 250) puts the tip at (130, 250); one at (300, 300) is outside and puts it at (310,
    // 280).
    const POINT place = PtInRect(&around, cursor) ? POINT{cursor.x + 20, cursor.y} : POINT{cursor.x + 10, cursor.y - 20};
    // At exactly kFull the tip adds that the up key or the wheel raises the volume further, as the
    // slider can't.
    m_tip.ShowTip(FormatText(m_volume == kFull ? L"%d（按↑或滚轮向上继续增大音量）" : L"%d", m_volume).c_str(), place.x, place.y);
}
