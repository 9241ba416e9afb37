// The user drags the player by something that lies over it or beside it. It stays where the pointer holds it, also after the
// screen's edge has stopped it. What fills the screen does not move.
#pragma once

#include "Src/Include/Player/PlayerWindow.h"

#include <optional>

class PlayerDrag {
public:
    explicit PlayerDrag(IPlayerWindow& player) : m_player(player) {}

    // Pixels; usually the cursor's place.
    void Begin(POINT pointer);
    void Follow(POINT pointer);
    void End() { m_grip.reset(); }
    bool IsOn() const { return m_grip.has_value(); }

    // By a web page, which shows other cursors over links and texts: a press there is its own.
    void TakePageMouse(YWMessage message);

private:
    IPlayerWindow& m_player;
    std::optional<POINT> m_grip;  // from the window's corner
};
