#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"

#include "Client/YW/Framework.h"

#include <algorithm>

using Util::YW::DPI::ScaleX;

namespace {

constexpr LONG kBeside = 10, kBelow = 20, kLowerAtRight = 5, kBelowBottomCenter = 119;

RECT KeepInside(POINT corner, SIZE own, const RECT& area) {
    const LONG width = std::min(own.cx, Width(area)), height = std::min(own.cy, Height(area));
    const LONG left = std::clamp(corner.x, area.left, area.right - width);
    const LONG top = std::clamp(corner.y, area.top, area.bottom - height);
    return {left, top, left + width, top + height};
}

}  // namespace

RECT PlaceTip(TipPlace place, const PlayerView& view, const RECT& picture, SIZE own, LONG lift) {
    const RECT& base = view.IsFullScreen() ? view.window : picture;
    const LONG lower = base.bottom - own.cy - ScaleX(kBelow) - ScaleX(view.barOverVideo + lift);
    const LONG middle = (view.video.left + view.video.right) / 2 - own.cx / 2;
    const POINT corners[] = {
        // In the order of the places.
        {base.left + ScaleX(kBeside), lower},
        {view.video.right - own.cx - ScaleX(kBeside), lower + ScaleX(kLowerAtRight)},
        {middle, (view.window.top + view.window.bottom) / 2 - own.cy / 2},
        {middle, view.window.bottom - own.cy - ScaleX(kBelowBottomCenter)},
    };
    return KeepInside(corners[static_cast<int>(place)], own, view.video);
}

LONG GetTipRoom(const PlayerView& view) {
    return std::max(Width(view.video) - 2 * ScaleX(kBeside), 0);
}
