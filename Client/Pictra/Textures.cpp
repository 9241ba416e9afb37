/*
 * Keeps textures as plain 32-bit pixel buffers, either their own or the caller's. Locking just
 * hands out the buffer's address, so what is written there is in the texture at once.
 */
#include "Client/Pictra/Textures.h"

#include "Client/Pictra/Bitmaps.h"
#include "Windows/Graphics.h"

struct Texture {
    int width, height;
    std::vector<uint32_t> own;
    // Relies on `own` being declared before it. CreateTextureOver sets this pointer itself and
    // leaves `own` empty; a copied Texture would still point into the buffer of the first.
    const void* pixels = own.data();
    bool isOpaque = false;
};

HGTEXTURE CreateTexture(int width, int height) {
    if (!IsBitmapSize(width, height)) return nullptr;
    return new Texture{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height)};
}

OwnTexture CreateTextureOver(const void* pixels, int width, int height) {
    return OwnTexture(IsBitmapSize(width, height) ? new Texture{width, height, {}, pixels} : nullptr);
}

BOOL LockTextureBitsEx(HGTEXTURE texture, TextureLock* lock, int) {
    if (!texture) return FALSE;
    *lock = {};
    lock->bmWidth = texture->width;
    lock->bmHeight = texture->height;
    // Rows follow each other without gaps: a width of 100 gives 400 bytes.
    lock->bmWidthBytes = texture->width * 4;
    lock->bmBits = const_cast<void*>(texture->pixels);
    return TRUE;
}

void UnlockTextureBits(HGTEXTURE, int, int) {}

BOOL GetTextureSize(HGTEXTURE texture, SIZE* size) {
    if (!texture) return FALSE;
    *size = {texture->width, texture->height};
    return TRUE;
}

void MarkTextureOpaque(HGTEXTURE texture) {
    if (texture) texture->isOpaque = true;
}

bool IsTextureOpaque(HGTEXTURE texture) {
    return texture && texture->isOpaque;
}

void ReleaseTexture(HGTEXTURE texture) {
    delete texture;
}
