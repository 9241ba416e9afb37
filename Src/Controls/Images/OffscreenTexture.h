// The road without Direct2D: a control draws into a texture of its own size and hands that to the drawing target.
#pragma once

#include "Client/Pictra/Bitmaps.h"
#include "Client/Skia/Skia.h"
#include "Client/YW/Interfaces.h"

// Null for a size that no texture can have.
inline OwnTexture MakeTexture(SIZE size) {
    return OwnTexture(CreateTexture(size.cx, size.cy));
}

// Draws over what the texture holds; a new one is transparent.
void DrawIntoTexture(HGTEXTURE texture, const std::function<void(SkiaGraphics&)>& draw);
// At the corner of the element that is painting. A null texture shows nothing.
void PresentTexture(HGTEXTURE texture, IYWDrawTarget& target);
