// The switch for danmu: on, off, or on its way between the two, with a look of its own for the fan community.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"

class DanmukuSwitchBtn final : public CQJYWButton {
public:
    enum class State { Off, SwitchingOn, SwitchingOff, On };

    bool Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick);
    void SetSkin(bool fanCommunity);

    void SetOn();
    void SetOff();
    void BeginSwitch();   // shows that it works
    void CancelSwitch();  // back to what it was

private:
    void Apply(State state);
    void ShowState();

    CComPtr<IYWElement> m_loading;
    bool m_fanCommunity = false;
    State m_state = State::Off;
};

// Tells the hub of a click on the switch of either kind of bar.
void NotifyDanmuSwitchClick(bool turnsOn);
