// The danmu page of the settings. Its controls read and write the danmu settings, and every change takes effect at once.
#pragma once

#include "Src/Include/Events/HubTopics.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

// Follows from its construction on how many lines the renderer has room for.
class CPlayerSettingDanmuSettingFrame : private CQJYWFrame {
public:
    CPlayerSettingDanmuSettingFrame();
    ~CPlayerSettingDanmuSettingFrame();  // sends the reports that still wait

    void Create(IYWElement* parent);
    void Show(bool show);
    void ResetDanmuSetting();

private:
    enum Slider { Lines, Font, Opacity, Speed, SliderCount };

    void AddShowTypes(IYWElement* rows);
    void AddSlider(IYWElement* rows, Slider which);
    void AddColorSwitch(IYWElement* rows);
    void PlaceFontMarks();
    void UpdateFromSetting();
    void UpdateSlider(Slider which);
    void OnSliderMoved(Slider which, int position);

    CQJYWFrame m_showTypeRow, m_colorRow;
    CQJYWButton m_showTypes[3], m_color;
    struct {
        CQJYWSlider slider;
        CQJYWStatic label;
        Helpers::Timer report;  // one for a whole drag
    } m_sliders[SliderCount];
    HubTopics m_hub;
};
