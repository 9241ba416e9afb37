#pragma once

#include "Windows/Types.h"

// A Gaussian blur with these standard deviations, in place. Beyond the edge the edge pixel repeats, so there is no dark rim.
void BlurPixels(uint32_t* pixels, SIZE size, float sigmaX, float sigmaY);
