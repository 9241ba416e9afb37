// The bubble over the definition button that invites the user to log in. It goes after five seconds.
#pragma once

#include "Src/Include/Player/OverlayWnd.h"
#include "Src/InternalInclude/Helpers/Timer.h"

class PlayerLoginPlayVideoFormatTipsWnd final : private COverlayWnd {
public:
    explicit PlayerLoginPlayVideoFormatTipsWnd(IPlayerWindow& player);

    bool Show();  // false while the button is not to be seen
    void Hide();
    bool IsVisible() const { return IsWanted(); }
    using COverlayWnd::GetHwnd;

private:
    std::optional<RECT> GetButtonRect() const;
    std::optional<RECT> PlaceOverButton(SIZE own) const;
    void UpdatePosition();
    void Destroy();

    Helpers::Timer m_life, m_follow;
};
