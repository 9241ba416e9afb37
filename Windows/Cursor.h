// Whether the mouse pointer is drawn.
#pragma once

#include "Windows/Types.h"

// Counts up or down and answers the count. The pointer shows while that is not below 0.
int ShowCursor(BOOL show);
