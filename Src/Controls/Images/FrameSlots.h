// Two pictures between a producer's thread and the user-interface thread: one is written while the other is shown.
#pragma once

#include "Src/Controls/Images/PresentImage.h"

#include <mutex>

// Pixels in a buffer that only grows.
class PresentImage {
public:
    // Copies rows that lie `pitch` bytes apart, each pixel ORed with the mask. False when it cannot hold them.
    bool Assign(const VideoFrameBits& bits, int pitch, DWORD mask);
    VideoFrameBits GetBits() const { return {m_size.cy, m_size.cx, m_pixels.get()}; }
    bool IsOpaque() const { return m_isOpaque; }

private:
    std::unique_ptr<uint32_t[]> m_pixels;
    SIZE m_size;
    bool m_isOpaque = false;
    int64_t m_capacity = 0;  // pixels
};

class FrameSlots {
public:
    bool Push(const VideoFrameBits& bits);
    void Clear();

    // No frame takes its place while `use` runs.
    template <class Use>
    void UseFront(Use use) {
        const std::lock_guard front(m_frontLock);
        use(m_front);
    }

private:
    std::mutex m_frontLock, m_backLock;  // taken in this order
    PresentImage m_front, m_back;
};
