#include "Client/Pictra/Textures.h"

#include "Windows/Graphics.h"

struct Texture {
    int width, height;
    std::vector<uint32_t> pixels;
};

HGTEXTURE CreateTexture(int width, int height) {
    if (!IsBitmapSize(width, height)) return nullptr;
    return new Texture{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height)};
}

BOOL LockTextureBitsEx(HGTEXTURE texture, TextureLock* lock, int) {
    if (!texture) return FALSE;
    *lock = {};
    lock->bmWidth = texture->width;
    lock->bmHeight = texture->height;
    lock->bmWidthBytes = texture->width * 4;
    lock->bmBits = texture->pixels.data();
    return TRUE;
}

void UnlockTextureBits(HGTEXTURE, int, int) {}

BOOL GetTextureSize(HGTEXTURE texture, SIZE* size) {
    if (!texture) return FALSE;
    *size = {texture->width, texture->height};
    return TRUE;
}

void ReleaseTexture(HGTEXTURE texture) {
    delete texture;
}
