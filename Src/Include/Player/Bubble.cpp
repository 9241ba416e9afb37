#include "Src/Include/Player/Bubble.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

RECT PlaceBubble(const RECT& wanted, const RECT& button, CQJYWElement<IYWFrame> arrow) {
    using Util::YW::DPI::UnscaleX;
    constexpr LONG kRoundEnd = 14;
    const RECT place = KeepOnScreen(wanted, button);
    const LONG toButton = UnscaleX((button.left + button.right) / 2 - place.left);
    const LONG point = std::max(kRoundEnd, std::min(toButton, UnscaleX(Width(place)) - kRoundEnd));
    arrow.SetMargin({point - arrow.GetSize().cx / 2, arrow.GetMargin().top, 0, 0});
    arrow.SetHidden((place.top < button.top) != (wanted.top < button.top));
    return place;
}
