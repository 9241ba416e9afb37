// Minimise, maximise and close. The high-quality player has them on its right panel while that is docked.
#pragma once

#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

class PanelWindowButtons final : private IViewFollower {
public:
    explicit PanelWindowButtons(IPlayerWindow& player) : m_player(player) {}
    ~PanelWindowButtons() { m_player.RemoveFollower(this); }

    // Fills the bar, which shows and hides by itself from now on. The buttons' names begin with the bar's.
    void Create(IYWElement* bar);

private:
    void FollowView() override;
    void Run(CommandId command, DWORD actionId, const wchar_t* report);

    IPlayerWindow& m_player;
    CQJYWElement<IYWFrame> m_bar;
    CQJYWButton m_minimize, m_maximize, m_close;
};
