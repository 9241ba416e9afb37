// The buttons and the clock of the top bar: what a click does and reports, which of them show, and how close they stand.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWWrapper/QJYWControls.h"

#include <map>
#include <set>
#include <string_view>

enum class TopBarLook { Normal, Compact, FullScreen };

class TopBarButtons {
public:
    void Attach(IYWElement* bar);
    void Release();

    CQJYWButton& operator[](std::wstring_view name) { return m_buttons[name]; }
    void Click(std::wstring_view name);  // as if the user had; the player may be gone afterwards
    void CancelTopmost();                // somebody else has taken the player down from the top

    // What the media control reports. False: no button has that command.
    bool SetVisible(CommandId command, bool visible);
    void SetEnabled(CommandId command, bool enabled);
    void SetChecked(CommandId command, bool checked);

    void SetLook(TopBarLook look);
    void Arrange(LONG width, LONG keptFree);  // after any change of what shows; layout units

private:
    friend class CQKTimerCallback<TopBarButtons>;
    HRESULT OnTimer(UINT);

    void Close();
    void ApplyHidden();
    void TagFavorite();

    std::map<std::wstring_view, CQJYWButton> m_buttons;
    std::set<CommandId> m_invisible{CommandId::Coupon};
    CQJYWStatic m_clock;
    CQJYWElement<IYWFrame> m_leftPanel;
    TopBarLook m_look = TopBarLook::Normal;
    CCtrlFrameMgr m_widthManager;
    CQKTimerCallbackPtr<TopBarButtons> m_timers{this};
    AliveToken m_alive;
};
