#include "Windows/Blur.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

// Three box passes come close to a Gaussian blur. Beyond its ends a line goes on with its last pixel.
void BlurLine(uint32_t* pixels, int count, ptrdiff_t step, int radius, std::vector<uint32_t>& before) {
    before.resize(count);
    for (int pass = 0; pass < 3; ++pass) {
        for (int i = 0; i < count; ++i) before[i] = pixels[i * step];
        uint32_t sums[4]{};
        const auto add = [&](int index, uint32_t times) {
            const uint32_t pixel = before[std::clamp(index, 0, count - 1)];
            for (int channel = 0; channel < 4; ++channel) sums[channel] += times * (pixel >> channel * 8 & 0xFF);
        };
        const uint32_t size = 2 * radius + 1;
        for (int i = -radius; i <= radius; ++i) add(i, 1);
        for (int i = 0; i < count; ++i) {
            uint32_t pixel = 0;
            for (int channel = 0; channel < 4; ++channel) pixel |= (sums[channel] + size / 2) / size << channel * 8;
            pixels[i * step] = pixel;
            add(i + radius + 1, 1);
            add(i - radius, -1);
        }
    }
}

}  // namespace

void BlurPixels(uint32_t* pixels, SIZE size, float sigmaX, float sigmaY) {
    const auto radiusOf = [](float sigma) { return static_cast<int>(std::lround((std::sqrt(4 * sigma * sigma + 1) - 1) / 2)); };
    std::vector<uint32_t> buffer;
    for (int y = 0; y < size.cy; ++y) BlurLine(pixels + ptrdiff_t{y} * size.cx, size.cx, 1, radiusOf(sigmaX), buffer);
    for (int x = 0; x < size.cx; ++x) BlurLine(pixels + x, size.cy, size.cx, radiusOf(sigmaY), buffer);
}
