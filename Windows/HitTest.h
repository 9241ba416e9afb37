// A top-level window is asked whether a point of the screen lies on its sizing border, which its children do not cover.
#pragma once

#include "Windows/Types.h"

constexpr UINT WM_NCHITTEST = 0x0084;
constexpr LRESULT HTBORDER = 18;
