// Where tips stand. Rectangles and sizes are screen pixels.
#pragma once

#include "Src/Include/Player/PlayerView.h"

enum class TipPlace { LowerLeft, LowerRight, Center, BottomCenter };

// Always inside the video's area. `picture` is the part of it that plays, which recommendations may have made smaller;
// a lower tip keeps `lift` layout units more below itself.
RECT PlaceTip(TipPlace place, const PlayerView& view, const RECT& picture, SIZE own, LONG lift = 0);

// The widest tip that keeps its distance from both sides.
LONG GetTipRoom(const PlayerView& view);

// The two bubbles of the title bar point at one of its buttons.
RECT PlacePendantTip(const RECT& miniModeButton, SIZE own);
RECT PlaceSingleWndTipAtPage(const RECT& homeButton, SIZE own);
RECT PlaceSingleWndTipAtButton(const RECT& homeButton, SIZE own, bool onMainWindow);
// Where the client's main window has that button depends on its width, by two widths in layout units.
RECT PlaceSingleWndTipOnMainWindow(const RECT& window, SIZE own, LONG largeWidth, LONG mediumWidth);
