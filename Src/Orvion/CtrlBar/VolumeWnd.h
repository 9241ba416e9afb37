// The volume slider above its button. Keys and the wheel go on where the slider ends, and amplify.
#pragma once

#include "Src/Include/Dialogs/ToolTip.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Orvion/CtrlBar/CtrlEventImpl.h"

// Joins three roles: a popup that the bars open and close, the window shown for it, and a listener
// to the media control. The window is missing until the first opening, so SetSkin must work
// without it.
class CVolumeWnd final : private BarPopup, private CQJYWWindow, private ICtrlEventImpl {
public:
    CVolumeWnd(IBarPopups& bars, MediaCtrlKind kind);
    // Closing here, and not in a base's destructor, lets OnPopupClosed still reach this class
    // while m_tip exists.
    ~CVolumeWnd() override { ClosePopup(); }

    void SetSkin(bool fanCommunity);

private:
    CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) override;
    RECT PlacePopup(const RECT& place, const RECT& anchor) override;
    void OnPopupOpened() override;
    void OnPopupClosed() override;
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandValueChanged(CommandId command, LONG code, double value) override;

    bool Create();
    void ApplySkin();
    void ReportVolumeAdjustOnce() const;
    void MouseToVolume(LONG y);  // on the screen, layout units
    void StepVolume(LONG change);
    void SetVolume(LONG volume);
    void ShowVolume(LONG volume);
    void ShowVolumeTip();

    CQJYWSlider m_slider;
    CQJYWStatic m_text;
    CToolTip m_tip;
    CYWEventListenerHelper m_events;
    // The volume last shown; a report that equals it is ignored.
    LONG m_volume = 0;
    bool m_fanCommunity = false, m_hovered = false;
};
