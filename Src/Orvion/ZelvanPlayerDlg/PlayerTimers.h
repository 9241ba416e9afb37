// The timers of the player's main window.
#pragma once

enum PlayerTimer : unsigned {
    TIMER_HIDE_BARS = 106,      // after a click on the video
    TIMER_TASKBAR = 119,
    TIMER_BOTTOM_BAR = 184,     // delayed showing
    TIMER_TOP_BAR = 185,
    TIMER_SIZE_REPORT = 201,
    TIMER_COVERED_CHECK = 205,
    TIMER_STOPPED = 210,        // nothing has played since the stop
    TIMER_LOADING = 215,        // the next picture of the loading animation
    TIMER_END_PANEL = 300,
    TIMER_SMALL_TIPS = 302,
    TIMER_SATELLITES = 501,
    TIMER_SIZE_EVENT = 505,     // repeats the size for the danmu renderer
};
