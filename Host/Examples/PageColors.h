// The colours that the built-in pages share.
#pragma once

#include "Client/YW/Colors.h"
#include "Windows/Types.h"

constexpr DWORD kText = 0xFFEEEEEE, kQuiet = 0xFF9A9AA3, kGold = 0xFFEBBA73, kCard = 0xFF32323A;
