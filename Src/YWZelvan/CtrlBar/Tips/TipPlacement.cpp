/*
 * Reckons the screen rectangles of tips from the view of the player, the picture or a button.
 * PlaceTip works out all its places, picks one by the value of the enum and fits it into the
 * video. The bubbles of the title bar hang below their button and are kept on the screen; if the
 * main window has no such button, its width decides.
 */
#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

#include <algorithm>

using Util::YW::DPI::ScaleX;

namespace {

constexpr LONG kBeside = 10, kBelow = 20, kLowerAtRight = 5, kBelowBottomCenter = 119;

}  // namespace

RECT PlaceTip(TipPlace place, const PlayerView& view, const RECT& picture, SIZE own, LONG lift) {
    const RECT& base = view.IsFullScreen() ? view.window : picture;
    // At a scale of 100%, a bottom of 1000, a tip 40 high, a bar of 50 and a lift of 40 give 1000
    // - 40 - 20 - 90 = 850.
    const LONG lower = base.bottom - own.cy - ScaleX(kBelow) - ScaleX(view.barOverVideo + lift);
    const LONG middle = (view.video.left + view.video.right) / 2 - own.cx / 2;
    const POINT corners[] = {
        // In the order of the places.
        {base.left + ScaleX(kBeside), lower},
        {view.video.right - own.cx - ScaleX(kBeside), lower + ScaleX(kLowerAtRight)},
        {middle, (view.window.top + view.window.bottom) / 2 - own.cy / 2},
        {middle, view.window.bottom - own.cy - ScaleX(kBelowBottomCenter)},
    };
    return FitInto(RectAt(corners[static_cast<int>(place)], own), view.video);
}

LONG GetTipRoom(const PlayerView& view) {
    return std::max(Width(view.video) - 2 * ScaleX(kBeside), 0);
}

RECT PlacePendantTip(const RECT& miniModeButton, SIZE own) {
    constexpr LONG kArrowFromMiddle = 60, kGap = 10;
    const LONG middle = miniModeButton.left + Width(miniModeButton) / 2;
    // The bubble's middle lies 60 units left of the button's: at 100%, a button's middle at 520
    // and a width of 200 put the left edge at 360.
    return KeepOnScreen(RectAt({middle - own.cx / 2 - ScaleX(kArrowFromMiddle), miniModeButton.bottom + ScaleX(kGap)}, own),
                        miniModeButton);
}

RECT PlaceSingleWndTipAtPage(const RECT& homeButton, SIZE own) {
    constexpr LONG kArrow = 82;
    return KeepOnScreen(RectAt({homeButton.left + Width(homeButton) / 2 - ScaleX(kArrow), homeButton.bottom}, own), homeButton);
}

RECT PlaceSingleWndTipAtButton(const RECT& homeButton, SIZE own, bool onMainWindow) {
    return KeepOnScreen(RectAt({homeButton.left - (onMainWindow ? 52 : 20), homeButton.bottom}, own), homeButton);
}

RECT PlaceSingleWndTipOnMainWindow(const RECT& window, SIZE own, LONG largeWidth, LONG mediumWidth) {
    // Back to layout units, in which both limits are given: at 150%, 1800 pixels count as 1200.
    const LONG width = Util::YW::DPI::UnscaleX(Width(window));
    return RectAt({window.left + ScaleX(width >= largeWidth ? 175 : width >= mediumWidth ? 123 : 113), window.top}, own);
}
