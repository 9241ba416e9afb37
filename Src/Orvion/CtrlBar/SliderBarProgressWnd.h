// The seek slider's own window in a normal player window: it stands over the lower edge of the video, where the video's
// native window would cover an element.
#pragma once

#include "Src/YWWrapper/QJYWWindow.h"

class CSliderBarProgressWnd final : public CQJYWWindow {
public:
    ~CSliderBarProgressWnd() override;

    void Create(IYWWnd* player);
    void HostSlider(IYWElement* slider);  // takes it out of where it is
    void Relayout(const RECT& bar);       // the bar below it, screen pixels
    void Show(bool show) { ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE); }
};
