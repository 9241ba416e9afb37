// Device contexts: what an object embedded in a text draws itself on.
#pragma once

#include "Windows/Graphics.h"

constexpr int LOGPIXELSX = 88, LOGPIXELSY = 90;

struct DeviceContext {
    cairo_t* target{};
    FontSpec font{};
    ARGB textColor = 0xFF000000;
};

// From the left top corner and cut at the rectangle; no format but 0 is known. Length -1: up to the terminator. Answers
// the height of the text.
int DrawTextW(HDC context, const wchar_t* text, int length, RECT* rect, UINT format);

// Pixels per inch of the first monitor; a null context will do.
int GetDeviceCaps(HDC context, int index);

// a x b / c, rounded to the nearest; -1 when c is 0.
int MulDiv(int a, int b, int c);
