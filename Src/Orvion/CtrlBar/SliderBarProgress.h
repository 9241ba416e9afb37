// The seek slider of the bottom bar: it grows under the pointer and shows the time that a click would jump to.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Listeners.h"
#include "Src/Controls/QJYWSliderBar.h"
#include "Src/Include/Player/SeekSlider.h"
#include "Src/Orvion/CtrlBar/ProgressTips.h"

// Adds hover tips and an animated height to the plain slider, and offers both to the rest of the
// player through ISeekSlider.
class CSliderBarProgress final : public CQJYWSliderBar, public ISeekSlider {
public:
    // Position formats the second itself; the other two count back from the local time now.
    enum class TimeMode { Position, Clock, Date };

    bool Create(IYWElement* container, const SliderTextures& textures);
    void SetDuration(double seconds) { m_duration = seconds; }
    void SetTimeMode(TimeMode mode) { m_mode = mode; }
    void SetEnabled(bool enabled);

    CQJYWSliderBar& GetControl() override { return *this; }
    void HideTips() override { m_tips.HideTips(); }
    void Expand() override;
    void Collapse() override;
    // Only sets the flag: releasing the hold does not shrink the slider until Collapse is called.
    void SetHoldExpanded(bool hold) override { m_held = hold; }
    void OnBarShowStateChanged(bool shown) override;

private:
    friend class CQKTimerCallback<CSliderBarProgress>;
    HRESULT OnTimer(UINT id);
    void OnHover(IQKData* values);
    void GrowTo(LONG height);
    CString GetTimeText(int second) const;

    CComPtr<IYWElement> m_container;
    CProgressTips m_tips;
    double m_duration = 0;
    TimeMode m_mode = TimeMode::Position;
    // Both start at the resting height of the .cpp file, so the first tick without a wish has
    // nothing to move.
    LONG m_height = 27, m_wantedHeight = 27;
    bool m_expanding = false, m_held = false, m_hovered = false;
    CYWEventListenerHelper m_events;
    // Declared last and therefore destroyed first, before the fields that OnTimer uses.
    CQKTimerCallbackPtr<CSliderBarProgress> m_timers{this};
};
