/*
 * Copies each frame into the back picture and then swaps it with the front one. The long copy
 * holds the back lock alone, so the front can be shown meanwhile; the swap and Clear take both
 * locks, front first, which rules out a deadlock.
 */
#include "Src/Controls/Images/FrameSlots.h"

#include "Client/Pictra/Bitmaps.h"

bool PresentImage::Assign(const VideoFrameBits& bits, int pitch, DWORD mask) {
    const int64_t count = int64_t{bits.width} * bits.height;
    if (count > m_capacity) {
        std::unique_ptr<uint32_t[]> larger(new (std::nothrow) uint32_t[count]);
        if (!larger) return false;
        m_pixels = std::move(larger);
        m_capacity = count;
    }
    m_size = {bits.width, bits.height};
    // Only a mask that sets every alpha bit proves the pixels opaque. With mask 0 their alpha is
    // unknown and counts as not opaque.
    m_isOpaque = mask >> 24 == 0xFF;
    const BITMAP source{
        .bmWidth = bits.width, .bmHeight = bits.height, .bmWidthBytes = pitch, .bmBits = const_cast<void*>(bits.pixels)};
    BITMAP own{.bmWidth = bits.width, .bmHeight = bits.height, .bmWidthBytes = bits.width * 4, .bmBits = m_pixels.get()};
    ARGBOrBitmap_IPP(&source, &own, mask);
    return true;
}

bool FrameSlots::Push(const VideoFrameBits& bits) {
    // The limit keeps the byte count, at four bytes a pixel, within an int.
    if (!bits.pixels || bits.width < 1 || bits.height < 1 || int64_t{bits.width} * bits.height > INT32_MAX / 4) return false;
    {
        const std::lock_guard back(m_backLock);
        if (!m_back.Assign(bits, bits.width * 4, 0xFF000000)) return false;
    }
    const std::lock_guard front(m_frontLock), back(m_backLock);
    std::swap(m_front, m_back);
    return true;
}

void FrameSlots::Clear() {
    const std::lock_guard front(m_frontLock), back(m_backLock);
    m_front = {};
    m_back = {};
}
