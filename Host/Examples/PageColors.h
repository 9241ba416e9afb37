// The colours that the built-in pages share.
#pragma once

#include "Windows/Types.h"

constexpr DWORD kText = 0xFFEEEEEE, kQuiet = 0xFF9A9AA3, kAccent = 0xFFFF5C38, kGold = 0xFFEBBA73, kCard = 0xFF32323A;
