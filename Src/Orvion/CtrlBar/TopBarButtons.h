// The buttons and the clock of the top bar: what a click does and reports, which of them show, and how close they stand.
#pragma once

#include "Src/Include/Player/PlayerWindow.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/CtrlBar/TopBarShape.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWWrapper/QJYWControls.h"

#include <map>
#include <set>
#include <string_view>

class TopBarButtons {
public:
    TopBarButtons(IPlayerWindow& player, CCtrlFrameMgr& widths) : m_player(player), m_widths(widths) {}

    void Attach(IYWElement* bar);

    CQJYWButton& operator[](std::wstring_view name) { return m_buttons[name]; }
    void Click(std::wstring_view name);  // as if the user had; the player may be gone afterwards
    bool CancelTopmost();                // false: the button was not checked

    // What the media control reports. False: no button has that command.
    bool SetVisible(CommandId command, bool visible);
    void SetEnabled(CommandId command, bool enabled);
    void SetChecked(CommandId command, bool checked);

    void Arrange(const TopBarShape& shape);  // after any change of what shows

private:
    void SetLook(TopBarLook look);
    void UpdateClock();
    void ApplyHidden();
    void TagFavorite();

    IPlayerWindow& m_player;
    CCtrlFrameMgr& m_widths;
    std::map<std::wstring_view, CQJYWButton> m_buttons;
    std::set<CommandId> m_invisible{CommandId::Coupon};
    CQJYWStatic m_clock;
    CQJYWElement<IYWFrame> m_leftPanel;
    TopBarLook m_look = TopBarLook::Normal;
    Helpers::Timer m_clockTimer;
    AliveToken m_alive;
};
