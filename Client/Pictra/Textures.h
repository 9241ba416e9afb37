// The client's graphics library: textures are pixel buffers with one owner. Any thread, one thread per texture at
// a time.
#pragma once

#include "Windows/Types.h"

using HGTEXTURE = struct Texture*;

struct BITMAP {
    LONG bmType{}, bmWidth{}, bmHeight{}, bmWidthBytes{};
    WORD bmPlanes{}, bmBitsPixel = 32;
    void* bmBits{};
};

struct TextureLock : BITMAP {};

// Zeroed pixels; null for sides outside 1 to 32767 or more than 256 MB.
HGTEXTURE CreateTexture(int width, int height);
BOOL LockTextureBitsEx(HGTEXTURE texture, TextureLock* lock, int flags);
// The pixel address stays valid until the texture is freed.
void UnlockTextureBits(HGTEXTURE texture, int reserved, int changed);
BOOL GetTextureSize(HGTEXTURE texture, SIZE* size);
void ReleaseTexture(HGTEXTURE texture);
