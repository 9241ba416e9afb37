/*
 * Encodes texts as QR symbols and reads them back with a separate reader, so that an error in the
 * encoder cannot cancel itself out. Read renders the modules for that reader, and SizeOf turns an
 * expected version into a symbol size. Further tests cover the choice of version, refused texts
 * and the saved bitmap.
 */
#include "Src/Controls/QrEncoder.h"

#include "Tests/ReadQrCode.h"
#include "Windows/Graphics.h"

#include <filesystem>
#include <fstream>
#include <random>

namespace {

std::string Read(const QrEncoder& code) {
    constexpr int kScale = 2, kBorder = 4;
    // Each module becomes 2 x 2 pixels inside a light border of 4 modules. Pixel 7 gives 7 / 2 - 4
    // = -1, still border, and pixel 8 gives module 0; the range check keeps IsDark from being
    // asked outside the symbol.
    return ReadQrCode((code.GetSize() + 2 * kBorder) * kScale, [&](int x, int y) {
        const int column = x / kScale - kBorder, row = y / kScale - kBorder;
        return std::min(column, row) >= 0 && std::max(column, row) < code.GetSize() && code.IsDark(column, row);
    });
}

int SizeOf(int version) {
    // Version 1 has 21 modules a side and version 40 has 177.
    return 4 * version + 17;
}

}  // namespace

TEST(QrEncoder, EveryVersionLevelAndMaskCanBeRead) {
    for (int version = 1; version <= 40; ++version) {
        for (QrLevel level : {QrLevel::L, QrLevel::M, QrLevel::Q, QrLevel::H}) {
            QrEncoder code;
            // Runs through -1 to 7: version 8 gives mask 7, version 9 gives -1, which is none of
            // the eight masks.
            const int mask = version % 9 - 1;
            ASSERT_TRUE(code.EncodeData("v" + std::to_string(version), {.level = level, .version = version, .mask = mask}));
            EXPECT_EQ(code.GetSize(), SizeOf(version));
            EXPECT_EQ(Read(code), "v" + std::to_string(version)) << static_cast<int>(level);
        }
    }
}

TEST(QrEncoder, TextsTakeTheSmallestSymbol) {
    struct {
        std::string text;
        QrLevel level;
        int version;
        // Only the row of raw bytes sets this: its two pairs are Shift JIS characters, which the
        // reader returns as UTF-8.
        std::string read = text;
    } const cases[] = {
        {"HELLO WORLD", QrLevel::M, 1},
        {"01234567", QrLevel::H, 1},
        {std::string(41, '7'), QrLevel::L, 1},
        {std::string(42, '7'), QrLevel::L, 2},
        {"ab12", QrLevel::L, 1},
        {"ab123456789012345678901234567", QrLevel::L, 1},  // too long as bytes alone
        {"https://v.example.com/x/cover/abc123def4567/a0012bcd3ef.html", QrLevel::L, 4},
        {"弹幕 video", QrLevel::L, 1},
        {"\x93\x5F\xE4\xAA", QrLevel::L, 1, "点茗"},
        {std::string(7089, '7'), QrLevel::L, 40},
        {std::string(2953, 'a'), QrLevel::L, 40},
        {std::string(1852, 'A'), QrLevel::H, 40},
    };
    for (const auto& [text, level, version, read] : cases) {
        QrEncoder code;
        ASSERT_TRUE(code.EncodeData(text, {.level = level})) << text;
        EXPECT_EQ(code.GetSize(), SizeOf(version)) << text;
        EXPECT_EQ(Read(code), read);
    }
}

TEST(QrEncoder, MixedTextsReadAsTheyWere) {
    std::mt19937 random(1);
    for (int round = 0; round < 60; ++round) {
        std::string text;
        // Odd rounds have runs of 1 to 4 characters, even ones of 1 to 15, so that changing the
        // mode pays off in some places and not in others.
        for (int run = 0; run < 12; ++run) text.append(1 + random() % (round % 2 ? 4 : 15), "7Aa"[random() % 3]);
        QrEncoder code;
        ASSERT_TRUE(code.EncodeData(text));
        EXPECT_EQ(Read(code), text);
    }
}

TEST(QrEncoder, WhatDoesNotFitLeavesTheFormerSymbol) {
    QrEncoder code;
    EXPECT_FALSE(code.SaveBmp(L"none.bmp"));
    ASSERT_TRUE(code.EncodeData("kept"));
    std::string alternating;
    while (alternating.size() < 20000) alternating += "1A";
    // 2954 letters and 7090 digits are each one more than the largest symbol holds.
    for (const std::string& text : {std::string(), std::string(2954, 'a'), std::string(7090, '7'), alternating})
        EXPECT_FALSE(code.EncodeData(text));
    EXPECT_FALSE(code.EncodeData(std::string(300, 'a'), {.version = 5, .autoExtend = false}));
    EXPECT_EQ(Read(code), "kept");
    // The same text fits once the version may grow: 5 is then only the least version, and 11 is
    // taken.
    EXPECT_TRUE(code.EncodeData(std::string(300, 'a'), {.version = 5}));
    EXPECT_EQ(code.GetSize(), SizeOf(11));
}

TEST(QrEncoder, TheBitmapShowsTheSymbol) {
    QrEncoder code;
    ASSERT_TRUE(code.EncodeData("https://example.com"));
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "code.bmp";
    for (int scale : {1, 3}) {
        const int side = code.GetSize() * scale;
        // Zero for both sides means one pixel per module.
        ASSERT_TRUE(code.SaveBmp(file.wstring().c_str(), scale == 1 ? 0 : side, scale == 1 ? 0 : side));
        std::ifstream stream(file, std::ios::binary);
        const std::string data(std::istreambuf_iterator<char>(stream), {});
        Picture picture;
        ASSERT_TRUE(DecodePicture(data.data(), data.size(), 1, &picture));
        // The bitmap has no border, so pixel and module differ only by the scale.
        ASSERT_EQ(picture.width, side);
        ASSERT_EQ(picture.height, side);
        for (int y = 0; y < side; ++y) {
            for (int x = 0; x < side; ++x) {
                ASSERT_EQ(picture.pixels[y * side + x], code.IsDark(x / scale, y / scale) ? 0xFF000000 : 0xFFFFFFFF);
            }
        }
    }
    std::filesystem::remove(file);
    EXPECT_FALSE(code.SaveBmp(L""));
    EXPECT_FALSE(code.SaveBmp(L"/no/such/folder/code.bmp"));
}
