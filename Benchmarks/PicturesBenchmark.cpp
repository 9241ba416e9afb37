/*
 * Times decoding a full HD photo into a SkiaBitmap against libjpeg alone, with a tenth more time
 * allowed. Both read the one JPEG that Photo makes on its first call.
 */
#include "Benchmarks/DecodeJpeg.h"
#include "Benchmarks/Goals.h"
#include "Client/Skia/Skia.h"

#include <cmath>
#include <random>

namespace {

// Soft shapes under the noise of a camera.
const std::string& Photo() {
    static const std::string photo = [] {
        Picture picture{1920, 1080, std::vector<uint32_t>(1920 * 1080)};
        // The default seed is fixed, so every run decodes the same photo.
        std::minstd_rand noise;
        for (int i = 0; i < 1920 * 1080; ++i) {
            // The waves stay between 30 and 210, and the noise adds at most 11, so grey fits in
            // one byte. A grey of 160 becomes red 160, green 140 and blue 80.
            const double shape = 120 + 50 * std::sin(i % 1920 * 0.01) + 40 * std::cos(i / 1920 * 0.013);
            const auto grey = static_cast<uint32_t>(shape + noise() % 12);
            picture.pixels[i] = grey << 16 | (grey * 7 / 8) << 8 | grey / 2;
        }
        return EncodeJpeg(picture, 85);
    }();
    return photo;
}

void DecodeIntoBitmap(benchmark::State& state) {
    const std::string& photo = Photo();
    for (auto _ : state) {
        const SkiaBitmap bitmap(photo);
        if (bitmap.IsNull()) return state.SkipWithError("not decoded");
        benchmark::DoNotOptimize(bitmap.GetPixels());
    }
}

void DecodeWithLibraryAlone(benchmark::State& state) {
    const std::string& photo = Photo();
    for (auto _ : state) benchmark::DoNotOptimize(DecodeJpeg(photo));
}

const Goal kDecode("decode-jpeg", DecodeIntoBitmap, DecodeWithLibraryAlone, 1.1);

}  // namespace
