// What the top bar's buttons and its title arrange themselves by.
#pragma once

#include "Windows/Types.h"

enum class TopBarLook { Normal, Compact, FullScreen };

struct TopBarShape {
    TopBarLook look = TopBarLook::Normal;
    LONG width = 0;       // layout units
    LONG panelWidth = 0;  // of the right panel while it is docked below the bar
};
