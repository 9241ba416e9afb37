/*
 * Copies 32-bit pixels from one bitmap to another, row by row, with a mask ORed into each.
 */
#include "Client/Pictra/Bitmaps.h"

#include <algorithm>

namespace {

uint32_t* RowOf(const BITMAP& bitmap, LONG y) {
    // Steps by the bitmap's own row length in bytes, which may differ from four times its width.
    return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(bitmap.bmBits) + ptrdiff_t{y} * bitmap.bmWidthBytes);
}

}  // namespace

void ARGBOrBitmap_IPP(const BITMAP* source, BITMAP* destination, DWORD mask) {
    const LONG width = std::min(source->bmWidth, destination->bmWidth);
    for (LONG y = 0; y < std::min(source->bmHeight, destination->bmHeight); ++y) {
        const uint32_t* const from = RowOf(*source, y);
        std::transform(from, from + width, RowOf(*destination, y), [mask](uint32_t pixel) { return pixel | mask; });
    }
}
