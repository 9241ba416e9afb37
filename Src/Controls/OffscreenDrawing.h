// What controls that paint with their own pictures need around the drawing library.
#pragma once

#include "Client/Skia/Skia.h"
#include "Client/YW/Interfaces.h"

#include <memory>

// Null for a file that is missing, unreadable or no picture. Any thread.
std::shared_ptr<SkiaBitmap> LoadPictureFile(const wchar_t* path);

// Shows a surface at the corner of the element that is painting.
void PresentSurface(const SkiaBitmap& surface, IYWDrawTarget& target);
