// The graphics library's helpers for those who draw into textures themselves. Any thread.
#pragma once

#include "Client/Pictra/Textures.h"

#include <memory>

struct EndTexture {
    void operator()(HGTEXTURE texture) const { ReleaseTexture(texture); }
};
using OwnTexture = std::unique_ptr<Texture, EndTexture>;

// A texture to show the caller's pixels, which outlive it. Null for a size that no texture can have.
OwnTexture CreateTextureOver(const void* pixels, int width, int height);

// A promise that nothing shows through the texture: it is then copied where it would be blended, in half the time.
void MarkTextureOpaque(HGTEXTURE texture);
bool IsTextureOpaque(HGTEXTURE texture);

// Copies the pixels, each one ORed with the mask; 0xFF000000 makes them opaque. The smaller size counts.
void ARGBOrBitmap_IPP(const BITMAP* source, BITMAP* destination, DWORD mask);
