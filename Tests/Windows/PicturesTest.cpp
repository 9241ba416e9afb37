/*
 * Checks that bytes in several formats become the same pixels, and that broken, endless or huge
 * ones are refused. The helpers write one picture, red over blue, in different formats; Decode
 * reads it back and Difference compares colours with a little room for lossy formats. Decode
 * passes PictureOrigin::Resource, under which drawings are accepted; calls without it show how
 * bytes from outside are treated. The decoded pixels are premultiplied, as kHalfGreen is.
 */
#include "Windows/Graphics.h"

#include <webp/encode.h>

#include <thread>

namespace {

constexpr int kWidth = 48, kHeight = 32;
constexpr uint32_t kRed = 0xFFFF0000, kBlue = 0xFF0000FF, kHalfGreen = 0x80008000;  // premultiplied

// Red over blue, with a half transparent green right half where the format can.
std::vector<uint32_t> Pixels(uint32_t right) {
    std::vector<uint32_t> pixels(kWidth * kHeight);
    // Columns from 24 on take the given colour unless it is 0; of the rest, rows 0 to 15 are red,
    // as row 16 begins at index 768.
    for (int i = 0; i < kWidth * kHeight; ++i)
        pixels[i] = i % kWidth >= kWidth / 2 && right ? right : i < kWidth * kHeight / 2 ? kRed : kBlue;
    return pixels;
}

std::string EncodeWebP() {
    // WebP keeps colours apart from alpha, so full green at alpha 0x80 must come back as 0xFF *
    // 0x80 / 0xFF = 0x80, which is kHalfGreen.
    const std::vector<uint32_t> pixels = Pixels(0x8000FF00);  // not premultiplied
    uint8_t* data = nullptr;
    const size_t size =
        WebPEncodeLosslessBGRA(reinterpret_cast<const uint8_t*>(pixels.data()), kWidth, kHeight, kWidth * 4, &data);
    const std::string file(reinterpret_cast<char*>(data), size);
    WebPFree(data);
    return file;
}

std::string EncodeBmp(int bits, bool topDown) {
    const auto number = [](int value, int size) {
        std::string bytes;
        for (; size-- > 0; value >>= 8) bytes += static_cast<char>(value);
        return bytes;
    };
    const std::string palette = bits == 1 ? number(0xFF0000, 4) + number(0x0000FF, 4) : "";
    // The pixels begin after 14 + 40 = 54 bytes of headers, or at 62 with the two palette entries
    // of 4 bytes.
    std::string file = "BM" + number(0, 8) + number(54 + static_cast<int>(palette.size()), 4) + number(40, 4) +
                       number(kWidth, 4) + number(topDown ? -kHeight : kHeight, 4) + number(1, 2) + number(bits, 2) +
                       number(0, 24) + palette;
    for (int i = 0; i < kHeight; ++i) {
        // A file that is not topDown starts with its lowest row, so i = 0 is row 31 and blue.
        const bool red = (topDown ? i : kHeight - 1 - i) < kHeight / 2;
        if (bits == 1) {
            // 48 pixels fill 6 bytes, and 2 more pad the row to a multiple of four.
            file += std::string(kWidth / 8, red ? '\0' : '\xFF') + std::string(2, '\0');
        } else {
            // 24 bits give 144 bytes, which need no padding. With 32 bits the fourth byte is 0,
            // and the picture must still come out opaque.
            for (int x = 0; x < kWidth; ++x) file += number(red ? 0xFF0000 : 0x0000FF, bits / 8);
        }
    }
    return file;
}

const std::string kSvg = R"(<?xml version="1.0"?>
<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 32"><rect width="48" height="16" fill="#f00"/>
<rect width="48" height="16" y="16" fill="#00f"/></svg>)";

bool Decode(std::string_view file, Picture* picture, float scale = 1) {
    return DecodePicture(file.data(), file.size(), scale, picture, PictureOrigin::Resource);
}

int Difference(uint32_t a, uint32_t b) {
    // The largest gap in a single channel counts, alpha included: 0xFFFE0002 is 2 away from kRed.
    int most = 0;
    for (int shift = 0; shift < 32; shift += 8)
        most = std::max(most, std::abs(static_cast<int>(a >> shift & 0xFF) - static_cast<int>(b >> shift & 0xFF)));
    return most;
}

}  // namespace

TEST(Pictures, EveryFormatGivesTheSamePicture) {
    struct {
        const char* name;
        std::string file;
        bool transparent;
    } const cases[] = {
        {"PNG", EncodePng({kWidth, kHeight, Pixels(kHalfGreen)}), true},
        {"JPEG", EncodeJpeg({kWidth, kHeight, Pixels(0)}, 100), false},
        {"WebP", EncodeWebP(), true},
        {"SVG", kSvg, false},
        {"BMP 1", EncodeBmp(1, false), false},
        {"BMP 24", EncodeBmp(24, false), false},
        {"BMP 32", EncodeBmp(32, true), false},
    };
    for (const auto& [name, file, transparent] : cases) {
        SCOPED_TRACE(name);
        SIZE size;
        EXPECT_TRUE(ReadPictureSize(file.data(), file.size(), 1, &size, PictureOrigin::Resource));
        EXPECT_EQ(size, (SIZE{kWidth, kHeight}));
        Picture picture;
        ASSERT_TRUE(Decode(file, &picture));
        ASSERT_EQ((SIZE{picture.width, picture.height}), size);
        const auto at = [&](int x, int y) { return picture.pixels[y * kWidth + x]; };
        EXPECT_LE(Difference(at(2, 2), kRed), 3);
        EXPECT_LE(Difference(at(2, kHeight - 2), kBlue), 3);
        EXPECT_LE(Difference(at(kWidth - 2, 2), transparent ? kHalfGreen : kRed), 3);

        // A download that was cut off is no picture, wherever it ends.
        for (size_t end = 0; end < file.size() * 9 / 10; end += 1 + file.size() / 200) {
            // A block of its own has nothing of the file behind it, so a decoder that reads too
            // far leaves the block instead of finding the rest.
            const std::vector<char> cut(file.begin(), file.begin() + static_cast<ptrdiff_t>(end));
            EXPECT_FALSE(DecodePicture(cut.data(), cut.size(), 1, &picture, PictureOrigin::Resource)) << end;
        }
    }
}

TEST(Pictures, DrawingsFollowTheScale) {
    Picture picture;
    ASSERT_TRUE(Decode(kSvg, &picture, 1.5));
    EXPECT_EQ(picture.width, 72);
    EXPECT_EQ(picture.height, 48);
    // The edge at row 16 moves to 16 * 1.5 = 24, a whole row, so both colours stay pure.
    EXPECT_EQ(picture.pixels[23 * 72], kRed);
    EXPECT_EQ(picture.pixels[24 * 72], kBlue);
}

TEST(Pictures, BytesFromOutsideAreNeverADrawing) {
    Picture picture;
    SIZE size;
    EXPECT_FALSE(DecodePicture(kSvg.data(), kSvg.size(), 1, &picture));
    EXPECT_FALSE(DecodePicture(kSvg.data(), kSvg.size(), SIZE{4, 4}, &picture));
    EXPECT_FALSE(ReadPictureSize(kSvg.data(), kSvg.size(), 1, &size));
}

TEST(Pictures, HugePicturesAreRefused) {
    std::string bitmap = EncodeBmp(1, false);
    // Only the size fields change, so a small file claims over a billion pixels.
    bitmap.replace(18, 8, std::string("\0\x7F\0\0\0\x7F\0\0", 8));  // 32512 x 32512
    Picture picture;
    SIZE size;
    for (const std::string& file :
         {bitmap, std::string(R"(<svg xmlns="http://www.w3.org/2000/svg" width="1e9" height="1e9"/>)")}) {
        EXPECT_FALSE(Decode(file, &picture));
        EXPECT_FALSE(ReadPictureSize(file.data(), file.size(), 1, &size, PictureOrigin::Resource));
    }
}

TEST(Pictures, APhotoThatNeverEndsIsRefused) {
    using namespace std::string_literals;
    // The s keeps what follows a zero byte, where a plain literal would end.
    const std::string start = "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, '\1') +
                              "\xFF\xC2\0\x0B\x08\0\x08\0\x08\x01\x01\x11\0\xFF\xC4\0\x14\0\x01"s + std::string(16, '\0');
    std::string scans = "\xFF\xDA\0\x08\x01\x01\0\0\0\0\x7F"s;  // a grey square of eight pixels
    Picture picture;
    EXPECT_TRUE(Decode(start + scans + "\xFF\xD9", &picture));
    // Ten doublings make 1024 scans, about 11 KB, for the same small square, so a small size alone
    // does not get a photo accepted.
    for (int i = 0; i < 10; ++i) scans += scans;
    EXPECT_FALSE(Decode(start + scans + "\xFF\xD9", &picture));
}

TEST(Pictures, OnlyFarTooLargePhotosComeSmaller) {
    // The smaller sizes are halves or quarters: 10001 x 301 becomes 5001 x 151, rounded up, and
    // another half would be 76 high, below the place of 100.
    const struct {
        SIZE photo, place, decoded;
    } cases[] = {
        {{4000, 2000}, {180, 100}, {1000, 500}}, {{4000, 2000}, {3000, 1500}, {4000, 2000}},
        {{1280, 720}, {18, 10}, {1280, 720}},    {{3840, 2160}, {400, 600}, {1920, 1080}},  // half of that would be too low
        {{10001, 301}, {100, 100}, {5001, 151}},
    };
    for (const auto& [photo, place, decoded] : cases) {
        const Picture picture{photo.cx, photo.cy, std::vector<uint32_t>(photo.cx * photo.cy, kRed)};
        // Both formats must give the same size, so the reduction may not rest on what JPEG alone
        // can do.
        for (const std::string& file : {EncodeJpeg(picture, 90), EncodePng(picture)}) {
            Picture small;
            ASSERT_TRUE(DecodePicture(file.data(), file.size(), place, &small));
            EXPECT_EQ((SIZE{small.width, small.height}), decoded);
            EXPECT_LE(Difference(small.pixels[small.width * small.height / 2], kRed), 3);
        }
    }
}

TEST(Pictures, WorkersDecodeAtTheSameTime) {
    const std::string withText =
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="48" height="32"><text y="20">弹幕</text></svg>)";
    const std::string files[] = {EncodePng({kWidth, kHeight, Pixels(kHalfGreen)}), EncodeJpeg({kWidth, kHeight, Pixels(0)}, 100),
                                 EncodeWebP(), withText};
    std::vector<std::thread> workers;
    for (int worker = 0; worker < 4; ++worker) {
        // Each worker has its own picture and only reads the shared files; the drawing with text
        // brings fonts into play as well.
        workers.emplace_back([&] {
            Picture picture;
            for (const std::string& file : files) EXPECT_TRUE(Decode(file, &picture));
        });
    }
    for (std::thread& worker : workers) worker.join();
}
