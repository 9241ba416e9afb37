// The brightness slider. It only stores its value; another library applies it to the picture.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

class CPlayerSettingBrightSettingFrame : private CQJYWFrame {
public:
    void Create(IYWElement* parent);
    void Refresh();

private:
    void SetBrightness(int percent);
    void SetBrightnessAtPoint(INT_PTR x);  // on the screen, layout units

    CQJYWSlider m_slider;
    CQJYWStatic m_text;
};
