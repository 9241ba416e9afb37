#include "Src/Controls/OffscreenDrawing.h"

#include "Windows/Files.h"

LoadedPicture LoadPictureFile(const wchar_t* path, SIZE place) {
    const std::string file = ReadWholeFile(path);
    Picture picture;
    SIZE size;
    if (!ReadPictureSize(file.data(), file.size(), 1, &size) || !DecodePicture(file.data(), file.size(), place, &picture))
        return {};
    return {std::make_shared<SkiaBitmap>(std::move(picture)), size};
}

void DrawThroughTexture(IYWDrawTarget& target, SIZE size, const OffscreenDrawing& draw) {
    const OwnTexture texture = MakeTexture(size);
    DrawIntoTexture(texture.get(), draw);
    PresentTexture(texture.get(), target);
}

OwnTexture MakeTexture(SIZE size) {
    return OwnTexture(CreateTexture(size.cx, size.cy));
}

void DrawIntoTexture(HGTEXTURE texture, const OffscreenDrawing& draw) {
    TextureLock lock;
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
