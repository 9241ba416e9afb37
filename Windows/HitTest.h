// What the mouse asks and tells top-level windows.
#pragma once

#include "Windows/Types.h"

// Whether a point of the screen lies on the window's sizing border, which its children do not cover.
constexpr UINT WM_NCHITTEST = 0x0084;
constexpr LRESULT HTBORDER = 18;

// To the active window when nobody gets a press: a menu closes.
constexpr UINT WM_CANCELMODE = 0x001F;

// Menus alone answer it. While one is active, the pointer moves over menus only; a press elsewhere still counts.
constexpr UINT MN_GETHMENU = 0x01E1;

// The window over which the pointer moves at a point of the screen; null for none.
HWND GetHoveredWindow(POINT point);
