// Turns a text into a QR code (ISO/IEC 18004, Model 2, versions 1 to 40).
#pragma once

#include <array>
#include <bitset>
#include <string_view>

enum class QrLevel { L, M, Q, H };  // rising error correction

struct QrOptions {
    QrLevel level = QrLevel::L;
    int version = 0;         // 1 to 40; 0: the smallest that fits
    bool autoExtend = true;  // takes a larger version when the wanted one is too small
    int mask = -1;           // 0 to 7; -1: the one that reads best
};

class QrEncoder {
public:
    static constexpr int kLargestSize = 177;

    // False, and the former symbol stays, when there is nothing to encode or it does not fit.
    bool EncodeData(std::string_view data, const QrOptions& options = {});

    int GetSize() const { return m_size; }  // modules per side, without a quiet zone; 0 before the first success
    bool IsDark(int x, int y) const { return m_rows[y][x]; }

    // A bitmap with one bit per pixel and at least that size; without one it has a pixel per module.
    bool SaveBmp(const wchar_t* path, int minimumWidth = 0, int minimumHeight = 0) const;

private:
    int m_size = 0;
    std::array<std::bitset<kLargestSize>, kLargestSize> m_rows;
};
