// What controls that paint with their own pictures need around the drawing library.
#pragma once

#include "Client/Pictra/Bitmaps.h"
#include "Client/Skia/Skia.h"
#include "Client/YW/Interfaces.h"

#include <memory>

struct LoadedPicture {
    std::shared_ptr<SkiaBitmap> bitmap;
    SIZE size;  // the picture's own; the bitmap may be smaller
};

// No bitmap for a file that is missing, unreadable or no picture. A photo that is far too large for its place comes smaller.
// Any thread.
LoadedPicture LoadPictureFile(const wchar_t* path, SIZE place = {});

// A control draws into a texture of its own size and shows that at its corner.
using OffscreenDrawing = std::function<void(SkiaGraphics& graphics)>;
void DrawThroughTexture(IYWDrawTarget& target, SIZE size, const OffscreenDrawing& draw);

// The same in steps, for those that keep their texture. A new one is transparent. A size that none can have gives null, with
// which nothing is drawn.
OwnTexture MakeTexture(SIZE size);
void DrawIntoTexture(HGTEXTURE texture, const OffscreenDrawing& draw);
void PresentTexture(HGTEXTURE texture, IYWDrawTarget& target);
