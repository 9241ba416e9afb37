// Brings a frame to where it can be drawn: into a bitmap of Direct2D, or from the graphics card into memory.
#pragma once

#include "Src/Controls/Images/Direct2DTarget.h"
#include "Src/Controls/Images/FrameSlots.h"

class FrameTransfer {
public:
    // A frame object goes up once. One that cannot be read leaves the picture before it. Null: there is no picture.
    ID2D1Bitmap* Upload(const Direct2DTarget& target, IZVPresentImageVideoFrame& frame);
    ID2D1Bitmap* Upload(const Direct2DTarget& target, const VideoFrameBits& bits);
    void OnNewFrame() { m_isUploaded = false; }

    // False when the handle leads to no texture. Without Direct3D, or while the producer has the texture, the image stays.
    bool ReadBack(HANDLE shared, PresentImage& image);

private:
    bool CopySharedTexture(const Direct2DTarget& target, HANDLE shared);

    CComPtr<ID2D1Bitmap> m_bitmap;
    CComPtr<ID3DTexture2D> m_bitmapTexture;  // what the bitmap shows, when the frames are textures
    bool m_isUploaded = false;

    CComPtr<ID3DDevice> m_ownDevice;
    CComPtr<ID3DTexture2D> m_staging;
};
