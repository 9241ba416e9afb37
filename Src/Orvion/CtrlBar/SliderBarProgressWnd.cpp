/*
 * Gives the slider an overlay window and the rule for where it stands; COverlayWnd gets both the
 * layout and that rule.
 */
#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

#include "Client/YW/Framework.h"
#include "Src/Orvion/CtrlBar/CtrlWndController.h"

namespace {

constexpr LONG kHeight = 32, kAboveBar = 19;

constexpr ElementLayout kLayout{.kind = Kind::Popup,
                                .name = L"SliderBarProgressWnd",
                                .size = {1000, kHeight},
                                .background = {.color = 0x01FFFFFF},
                                .transparent = true};

std::optional<RECT> PlaceOnDockedBar(const PlayerView& view, SIZE) {
    // No rectangle means there is no place for the window in this view.
    if (view.mode != WindowMode::Normal || !HasRoomForBar(view, BarSide::Bottom) || view.covers.hiddenVideos) return std::nullopt;
    const LONG top = view.video.bottom - Util::YW::DPI::ScaleY(kAboveBar);
    // Unscaled, a video ending at 700 gives 681 to 713, so 13 units hang below its edge.
    return RECT{view.video.left, top, view.video.right, top + Util::YW::DPI::ScaleY(kHeight)};
}

}  // namespace

CSliderBarProgressWnd::CSliderBarProgressWnd(IPlayerWindow& player)
    : COverlayWnd(player, kLayout, PlaceOnDockedBar, PlayerSubWindow::ThinProgress) {}

void CSliderBarProgressWnd::HostSlider(IYWElement* slider) {
    // Without a window the slider stays where it is.
    if (IYWWnd* window = EnsureWindow()) window->AddChild(slider, 0);
    SetWanted(true);
}
