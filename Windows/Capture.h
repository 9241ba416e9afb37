// A window is told when the mouse, which it has held since a press, is no longer its own.
#pragma once

#include "Windows/Types.h"

constexpr UINT WM_CAPTURECHANGED = 0x0215;
