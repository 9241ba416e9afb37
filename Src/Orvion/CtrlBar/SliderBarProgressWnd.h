// The seek slider's own window in a normal classic player: it stands over the lower edge of the video, where the video's
// native window would cover an element.
#pragma once

#include "Src/Include/Player/OverlayWnd.h"

class CSliderBarProgressWnd final : public COverlayWnd {
public:
    explicit CSliderBarProgressWnd(IPlayerWindow& player);

    void HostSlider(IYWElement* slider);  // takes it out of where it is
};
