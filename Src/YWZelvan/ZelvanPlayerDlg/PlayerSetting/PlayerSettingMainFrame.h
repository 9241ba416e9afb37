// The first page of the settings: speeds, the way to the danmu page and the switches. The rows for picture scale, brightness
// and language have containers that others fill.
#pragma once

#include "Src/Include/Events/PlayerEvents.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingRadioGroup.h"

class CPlayerSettingMainFrame : private CQJYWFrame, private CCtrlEvent {
public:
    void Init(IYWElement* container, std::function<void()> showDanmuPage);
    void Show(bool show);
    void SetOnlineVideoMode(bool online);
    LONG FitRows(LONG room);  // answers what they need

private:
    enum Switch { Loop, MultiWindow, Skip, Enhancement, RememberSize, SwitchCount };

    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandVisibleChanged(CommandId command, bool visible) override;
    void OnZelvanPlayerGetVInfo() override { UpdateSuperResolution(); }
    void OnZelvanPlayerStatus(LONG status) override;
    void OnSuperResolutionDisabled() override { m_switches[Enhancement].button.Enable(false); }
    void OnSuperResolutionChanged(const CString&, bool) override { UpdateSuperResolution(); }

    void AddSpeedRows();
    void AddDanmuRow(std::function<void()> showDanmuPage);
    void AddSwitch(Switch which);
    void Update();
    void UpdateSpeeds(bool live);
    void UpdateSuperResolution();
    void EnableDanmuEntry(bool enabled);

    CComPtr<ICtrl> m_mediaCtrl;  // empty while its library is missing
    CQJYWFrame m_rows, m_danmuRow;
    CSettingRadioGroup m_speeds, m_longPressSpeeds;
    CQJYWButton m_danmuEntry;
    struct {
        CQJYWFrame row;
        CQJYWButton button;
    } m_switches[SwitchCount];
};
