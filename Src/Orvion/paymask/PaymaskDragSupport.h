// Turns the mouse messages of a web page into the steps of a drag.
#pragma once

#include "Client/YW/Interfaces.h"

#include <optional>

class CPaymaskDragSupport {
public:
    // Over links and texts the page shows other cursors, and a press there is its own.
    static bool IsArrowCursor();

    // The way that the pointer has been dragged since the last step, in pixels.
    std::optional<SIZE> Follow(YWMessage message);
    void End() { m_last.reset(); }

private:
    std::optional<POINT> m_last;
};
