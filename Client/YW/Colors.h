// Colours that the client's windows share.
#pragma once

#include "Windows/Types.h"

constexpr DWORD kAccent = 0xFFFF5C38;  // what is chosen, hovered or to be clicked
