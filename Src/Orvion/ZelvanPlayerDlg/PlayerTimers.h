// The timers of the player's main window.
#pragma once

enum PlayerTimer : unsigned {
    TIMER_SHOW_BARS = 184,  // when a restored window has taken its place
    TIMER_SIZE_REPORT = 201,
    TIMER_COVERED_CHECK = 205,
    TIMER_STOPPED = 210,     // nothing has played since the stop
    TIMER_LOADING = 215,     // the next picture of the loading animation
    TIMER_SIZE_EVENT = 505,  // repeats the size for the danmu renderer
};

constexpr unsigned kShowBarsMs = 100, kCoveredCheckMs = 5000;
