// The graphics library's helpers for those who draw into textures themselves. Any thread.
#pragma once

#include "Client/Pictra/Textures.h"

#include <memory>

struct EndTexture {
    void operator()(HGTEXTURE texture) const { ReleaseTexture(texture); }
};
using OwnTexture = std::unique_ptr<Texture, EndTexture>;

// Copies the pixels, each one ORed with the mask; 0xFF000000 makes them opaque. The smaller size counts.
void ARGBOrBitmap_IPP(const BITMAP* source, BITMAP* destination, DWORD mask);
