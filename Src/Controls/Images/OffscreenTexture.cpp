/*
 * Draws with Skia into a texture's locked pixels, and puts a texture on a drawing target.
 */
#include "Src/Controls/Images/OffscreenTexture.h"

void DrawIntoTexture(HGTEXTURE texture, const std::function<void(SkiaGraphics&)>& draw) {
    TextureLock lock;
    // Without the lock draw is not called, and the texture keeps its content.
    if (!LockTextureBitsEx(texture, &lock, 0)) return;
    SkiaBitmap pixels(lock.bmBits, lock.bmWidth, lock.bmHeight);
    SkiaGraphics graphics(pixels);
    draw(graphics);
    UnlockTextureBits(texture, 0, 1);
}

void PresentTexture(HGTEXTURE texture, IYWDrawTarget& target) {
    SIZE size;
    if (!GetTextureSize(texture, &size)) return;
    const RECT place{0, 0, size.cx, size.cy};
    target.DrawTexture(&place, texture, 255);
}
