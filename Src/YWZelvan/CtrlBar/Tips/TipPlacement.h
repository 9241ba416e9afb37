// Where tips stand. Rectangles and sizes are screen pixels.
#pragma once

#include "Src/Include/Player/PlayerView.h"

enum class TipPlace { LowerLeft, LowerRight, Center, BottomCenter };

// Always inside the video's area. `picture` is the part of it that plays, which recommendations may have made smaller;
// a lower tip keeps `lift` layout units more below itself.
RECT PlaceTip(TipPlace place, const PlayerView& view, const RECT& picture, SIZE own, LONG lift = 0);

// The widest tip that keeps its distance from both sides.
LONG GetTipRoom(const PlayerView& view);
