// A small window whose arrow points at a button.
#pragma once

#include "Src/YWWrapper/QJYWElement.h"

// Answers the wanted place, moved onto the button's monitor, and moves the arrow (anchored top left) so that it still points
// at the button. On the button's other side it would point away and is hidden. Screen pixels.
RECT PlaceBubble(const RECT& wanted, const RECT& button, CQJYWElement<IYWFrame> arrow);
