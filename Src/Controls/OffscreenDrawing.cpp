#include "Src/Controls/OffscreenDrawing.h"

#include "Windows/Files.h"

std::shared_ptr<SkiaBitmap> LoadPictureFile(const wchar_t* path) {
    auto bitmap = std::make_shared<SkiaBitmap>(ReadWholeFile(path));
    return bitmap->IsNull() ? nullptr : bitmap;
}

void PresentSurface(const SkiaBitmap& surface, IYWDrawTarget& target) {
    const HGTEXTURE texture = CreateTexture(surface.GetWidth(), surface.GetHeight());
    if (!texture) return;
    TextureLock lock;
    LockTextureBitsEx(texture, &lock, 0);
    std::copy_n(surface.GetPixels(), lock.bmWidth * lock.bmHeight, static_cast<uint32_t*>(lock.bmBits));
    UnlockTextureBits(texture, 0, 1);
    const RECT place{0, 0, lock.bmWidth, lock.bmHeight};
    target.DrawTexture(&place, texture, 255);
    ReleaseTexture(texture);
}
