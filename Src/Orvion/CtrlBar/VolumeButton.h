// The volume button: a click mutes, and the pointer opens the volume slider above it.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Listeners.h"
#include "Src/Include/Dialogs/ToolTip.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Orvion/CtrlBar/BarPopup.h"
#include "Src/YWWrapper/QJYWControls.h"

class CVolumeWnd final : public CBarPopup, private CCtrlEvent {
public:
    CVolumeWnd();
    void SetSkin(bool fanCommunity);

private:
    void OnCreated() override;
    void OnShown() override;
    bool IsHeld() const override;
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnCommandValueChanged(CommandId command, LONG code, double value) override;

    void ShowVolume(LONG volume);
    void Step(LONG change);
    void ApplySkin();

    CQJYWSlider m_slider;
    CQJYWStatic m_text;
    CToolTip m_tip;
    CYWEventListenerHelper m_events;
    CComPtr<ICtrl> m_mediaCtrl;
    LONG m_volume = 0;
    bool m_fanCommunity = false, m_hovered = false;
};

class CVolumeButton final : private CCtrlEvent {
public:
    bool Init(IYWElement* parent, const wchar_t* name);
    void SetSkin(bool fanCommunity);
    CQJYWButton& Button() { return m_button; }
    bool IsVolumeWndVisible() const { return m_popup.IsWindowVisible(); }
    void HideVolumeWnd() { m_popup.Hide(); }

private:
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnClick();

    CQJYWButton m_button;  // checked: muted
    CVolumeWnd m_popup;
    CYWEventListenerHelper m_events;
    CComPtr<ICtrl> m_mediaCtrl;
};
