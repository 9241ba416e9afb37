// The timers of the player's main window.
#pragma once

enum PlayerTimer : unsigned {
    TIMER_HIDE_BARS = 106,   // the mouse has rested on the video
    TIMER_BOTTOM_BAR = 184,  // delayed showing
    TIMER_TOP_BAR = 185,
    TIMER_SIZE_REPORT = 201,
    TIMER_COVERED_CHECK = 205,
    TIMER_STOPPED = 210,     // nothing has played since the stop
    TIMER_LOADING = 215,     // the next picture of the loading animation
    TIMER_SIZE_EVENT = 505,  // repeats the size for the danmu renderer
};

constexpr unsigned kHideBarsMs = 3000, kCoveredCheckMs = 5000;
