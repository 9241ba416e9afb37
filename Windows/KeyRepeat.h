// A key message tells whether the key was down before, as it is while a held one repeats.
#pragma once

#include "Windows/Types.h"

constexpr WORD KF_REPEAT = 0x4000;  // in the upper half of the lParam

constexpr bool IsKeyRepeat(LPARAM param) {
    return param >> 16 & KF_REPEAT;
}
