#include "Src/Controls/QrEncoder.h"

#include "Windows/Files.h"
#include "Windows/Text.h"

#include <algorithm>
#include <fstream>
#include <limits>
#include <span>
#include <string>
#include <vector>

namespace {

using Row = std::bitset<QrEncoder::kLargestSize>;

constexpr int kLargestVersion = 40;

// Error-correction codewords of a block, by level and version.
constexpr uint8_t kCorrectionSizes[4][kLargestVersion] = {
    {7,  10, 15, 20, 26, 18, 20, 24, 30, 18, 20, 24, 26, 30, 22, 24, 28, 30, 28, 28,
     28, 28, 30, 30, 26, 28, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30},
    {10, 16, 26, 18, 24, 16, 18, 22, 22, 26, 30, 22, 22, 24, 24, 28, 28, 26, 26, 26,
     26, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28},
    {13, 22, 18, 26, 18, 24, 18, 22, 20, 24, 28, 26, 24, 20, 30, 24, 28, 28, 26, 30,
     28, 30, 30, 30, 30, 28, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30},
    {17, 28, 22, 16, 22, 28, 26, 26, 24, 28, 24, 28, 22, 24, 24, 30, 28, 28, 26, 28,
     30, 24, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30, 30},
};

constexpr uint8_t kBlockCounts[4][kLargestVersion] = {
    {1, 1, 1, 1,  1,  2,  2,  2,  2,  4,  4,  4,  4,  4,  6,  6,  6,  6,  7,  8,
     8, 9, 9, 10, 12, 12, 12, 13, 14, 15, 16, 17, 18, 19, 19, 20, 21, 22, 24, 25},
    {1,  1,  1,  2,  2,  4,  4,  4,  5,  5,  5,  8,  9,  9,  10, 10, 11, 13, 14, 16,
     17, 17, 18, 20, 21, 23, 25, 26, 28, 29, 31, 33, 35, 37, 38, 40, 43, 45, 47, 49},
    {1,  1,  2,  2,  4,  4,  6,  6,  8,  8,  8,  10, 12, 16, 12, 17, 16, 18, 21, 20,
     23, 23, 25, 27, 29, 34, 34, 35, 38, 40, 43, 45, 48, 51, 53, 56, 59, 62, 65, 68},
    {1,  1,  2,  4,  4,  4,  5,  6,  8,  8,  11, 11, 16, 16, 18, 16, 19, 21, 25, 25,
     25, 34, 30, 32, 35, 37, 40, 42, 45, 48, 51, 54, 57, 60, 63, 66, 70, 74, 77, 81},
};

constexpr int SizeOf(int version) {
    return 4 * version + 17;
}

constexpr int AlignmentCount(int version) {
    return version == 1 ? 0 : version / 7 + 2;
}

// All codewords of a symbol: what its modules hold besides the patterns.
constexpr int TotalSize(int version) {
    int modules = (16 * version + 128) * version + 64;
    if (const int count = AlignmentCount(version)) modules -= (25 * count - 10) * count - 55;
    if (version >= 7) modules -= 36;
    return modules / 8;
}

constexpr int CorrectionSize(int version, QrLevel level) {
    return kCorrectionSizes[static_cast<int>(level)][version - 1];
}
constexpr int BlockCount(int version, QrLevel level) {
    return kBlockCounts[static_cast<int>(level)][version - 1];
}
constexpr int DataSize(int version, QrLevel level) {
    return TotalSize(version) - CorrectionSize(version, level) * BlockCount(version, level);
}

enum Mode : uint8_t { Numeric, Alphanumeric, Byte, Kanji };

struct Segment {
    Mode mode;
    std::string_view text;
};

// Versions whose segments begin alike.
struct VersionGroup {
    int first, last;
    int countBits[4];  // by mode
};
constexpr VersionGroup kGroups[] = {{1, 9, {10, 9, 8, 8}}, {10, 26, {12, 11, 16, 10}}, {27, 40, {14, 13, 16, 12}}};

constexpr std::string_view kAlphanumerics = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ $%*+-./:";

bool IsKanji(uint8_t first, uint8_t second) {
    const int pair = first << 8 | second;
    return second >= 0x40 && ((pair >= 0x8140 && pair <= 0x9FFC) || (pair >= 0xE040 && pair <= 0xEBBF));
}

// Runs of characters with the same tightest mode.
std::vector<Segment> SplitByMode(std::string_view data) {
    // Readers take Kanji for characters of another encoding, so a UTF-8 text stays a text of bytes.
    const bool isUtf8 = ToUtf8(FromUtf8(data)) == data;
    std::vector<Segment> segments;
    while (!data.empty()) {
        Mode mode = Byte;
        if (!isUtf8 && data.size() > 1 && IsKanji(data[0], data[1])) {
            mode = Kanji;
        } else if (data[0] >= '0' && data[0] <= '9') {
            mode = Numeric;
        } else if (kAlphanumerics.find(data[0]) != kAlphanumerics.npos) {
            mode = Alphanumeric;
        }
        if (segments.empty() || segments.back().mode != mode) segments.push_back({mode, data.substr(0, 0)});
        const size_t length = mode == Kanji ? 2 : 1;
        std::string_view& text = segments.back().text;
        text = {text.data(), text.size() + length};
        data.remove_prefix(length);
    }
    return segments;
}

// The segments of a text. Each has a head, so short neighbours take fewer bits as one segment of a wider mode.
class Message {
public:
    Message(std::vector<Segment> runs, const VersionGroup& group) : m_segments(std::move(runs)), m_group(group) {
        JoinIntoAlphanumerics();
        JoinIntoBytes();
    }

    const std::vector<Segment>& GetSegments() const { return m_segments; }
    int GetBits() const {
        int bits = 0;
        for (int i = 0; i < Count(); ++i) bits += Bits(i);
        return bits;
    }

private:
    int Count() const { return static_cast<int>(m_segments.size()); }
    bool Is(int index, Mode mode) const { return index >= 0 && index < Count() && m_segments[index].mode == mode; }
    int HeadBits(Mode mode) const { return 4 + m_group.countBits[mode]; }
    int Bits(int index) const { return JoinedBits(index, index, m_segments[index].mode); }

    std::string_view JoinedText(int first, int last) const {
        return {m_segments[first].text.data(), m_segments[last].text.data() + m_segments[last].text.size()};
    }

    int JoinedBits(int first, int last, Mode mode) const {
        // Three digits share ten bits, two alphanumeric characters eleven and the two bytes of a Kanji thirteen.
        constexpr int kSixthsOfABit[] = {20, 33, 48, 39};
        return HeadBits(mode) + (static_cast<int>(JoinedText(first, last).size()) * kSixthsOfABit[mode] + 5) / 6;
    }

    void Join(int first, int last, Mode mode) {
        m_segments[first] = {mode, JoinedText(first, last)};
        m_segments.erase(m_segments.begin() + first + 1, m_segments.begin() + last + 1);
    }

    // Digits beside alphanumeric characters, unless one of the two is better off in the bytes on its other side.
    void JoinIntoAlphanumerics() {
        constexpr int kNever = std::numeric_limits<int>::max();
        for (int at = 0; at + 1 < Count();) {
            const int next = at + 1, before = at - 1, after = at + 2;
            const bool isPair = (Is(at, Numeric) && Is(next, Alphanumeric)) || (Is(at, Alphanumeric) && Is(next, Numeric));
            const int joined = JoinedBits(at, next, Alphanumeric);
            if (!isPair || Bits(at) + Bits(next) <= joined) {
                ++at;
                continue;
            }
            const auto bitsWithBytes = [&](int bytes, int taken, int kept) {
                if (!Is(bytes, Byte)) return kNever;
                const int bits = JoinedBits(std::min(bytes, taken), std::max(bytes, taken), Byte) + Bits(kept);
                return bits > joined + Bits(bytes) ? kNever : bits;
            };
            const int front = bitsWithBytes(before, at, next), back = bitsWithBytes(after, next, at);
            if (front < back)
                Join(before, at, Byte);
            else if (back != kNever)
                Join(next, after, Byte);
            else
                Join(Is(before, Alphanumeric) ? before : at, Is(after, Alphanumeric) ? after : next, Alphanumeric);
        }
    }

    // Bytes before and behind a pair join it, which saves their heads too.
    void JoinIntoBytes() {
        for (int at = 0; at + 1 < Count();) {
            const int next = at + 1;
            const bool bytesBefore = Is(at - 1, Byte), bytesAfter = Is(next + 1, Byte);
            if (Bits(at) + Bits(next) <= JoinedBits(at, next, Byte) - (bytesBefore + bytesAfter) * HeadBits(Byte)) {
                ++at;
                continue;
            }
            const int first = at - bytesBefore;
            Join(first, next + bytesAfter, Byte);
            at = std::max(first - 1, 0);
        }
    }

    std::vector<Segment> m_segments;
    const VersionGroup& m_group;
};

class BitWriter {
public:
    explicit BitWriter(int size) : m_bytes(size) {}

    void Write(int value, int bits) {
        for (; bits-- > 0; ++m_position) m_bytes[m_position / 8] |= (value >> bits & 1) << (7 - m_position % 8);
    }

    void Write(const Segment& segment, int countBits) {
        const std::string_view text = segment.text;
        Write(1 << segment.mode, 4);
        Write(static_cast<int>(segment.mode == Kanji ? text.size() / 2 : text.size()), countBits);
        const auto valueOf = [](char c) { return static_cast<int>(kAlphanumerics.find(c)); };
        switch (segment.mode) {
            case Numeric:
                for (size_t i = 0; i < text.size(); i += 3) {
                    const std::string_view digits = text.substr(i, 3);
                    int value = 0;
                    for (char c : digits) value = value * 10 + c - '0';
                    Write(value, static_cast<int>(digits.size()) * 3 + 1);
                }
                break;
            case Alphanumeric:
                for (size_t i = 0; i + 1 < text.size(); i += 2) Write(valueOf(text[i]) * 45 + valueOf(text[i + 1]), 11);
                if (text.size() % 2) Write(valueOf(text.back()), 6);
                break;
            case Byte:
                for (char c : text) Write(static_cast<uint8_t>(c), 8);
                break;
            case Kanji:
                for (size_t i = 0; i < text.size(); i += 2) {
                    const int high = static_cast<uint8_t>(text[i]), low = static_cast<uint8_t>(text[i + 1]);
                    Write((high - (high < 0xE0 ? 0x81 : 0xC1)) * 0xC0 + low - 0x40, 13);
                }
                break;
        }
    }

    // Ends the message and fills the rest as the standard wants.
    std::vector<uint8_t> Finish() {
        m_position = std::min(m_position + 4, m_bytes.size() * 8);
        for (size_t i = (m_position + 7) / 8, filler = 0xEC; i < m_bytes.size(); ++i, filler ^= 0xEC ^ 0x11)
            m_bytes[i] = static_cast<uint8_t>(filler);
        return std::move(m_bytes);
    }

private:
    std::vector<uint8_t> m_bytes;
    size_t m_position = 0;
};

// Powers of 2 in the field of 256 elements, and their exponents.
struct Field {
    uint8_t powers[510]{}, exponents[256]{};
    constexpr Field() {
        for (int i = 0, power = 1; i < 255; ++i, power = power << 1 ^ (power >> 7) * 0x11D) {
            powers[i] = powers[i + 255] = static_cast<uint8_t>(power);
            exponents[power] = static_cast<uint8_t>(i);
        }
    }
};
constexpr Field kField;

// Reed-Solomon codewords: the remainder of a block's division by (x - 1)(x - 2)(x - 4)...
class ErrorCorrection {
public:
    explicit ErrorCorrection(int size) : m_divisor(size) {
        std::vector<uint8_t> divisor(size);
        divisor.back() = 1;
        for (int root = 0; root < size; ++root) {
            for (int i = 0; i < size; ++i) {
                const uint8_t product = divisor[i] ? kField.powers[kField.exponents[divisor[i]] + root] : 0;
                divisor[i] = product ^ (i + 1 < size ? divisor[i + 1] : 0);
            }
        }
        for (int i = 0; i < size; ++i) m_divisor[i] = kField.exponents[divisor[i]];
    }

    std::vector<uint8_t> Divide(std::span<const uint8_t> block) const {
        std::vector<uint8_t> remainder(m_divisor.size() + 1);
        for (uint8_t codeword : block) {
            const uint8_t factor = codeword ^ remainder[0];
            std::copy(remainder.begin() + 1, remainder.end(), remainder.begin());
            if (factor == 0) continue;
            const uint8_t* product = &kField.powers[kField.exponents[factor]];
            for (size_t i = 0; i < m_divisor.size(); ++i) remainder[i] ^= product[m_divisor[i]];
        }
        remainder.pop_back();
        return remainder;
    }

private:
    std::vector<uint8_t> m_divisor;  // exponents, without the leading 1
};

// Cuts the data into blocks and hands out their codewords in turn.
std::vector<uint8_t> AddErrorCorrection(const std::vector<uint8_t>& data, int version, QrLevel level) {
    const int count = BlockCount(version, level), correctionSize = CorrectionSize(version, level);
    const int shortSize = static_cast<int>(data.size()) / count, shortCount = count - static_cast<int>(data.size()) % count;
    const ErrorCorrection correction(correctionSize);
    std::vector<uint8_t> result(TotalSize(version));
    for (int block = 0, start = 0; block < count; ++block) {
        const int size = shortSize + (block >= shortCount);
        const std::span<const uint8_t> codewords(&data[start], size);
        for (int i = 0; i < size; ++i) result[i * count + block - (i == shortSize ? shortCount : 0)] = codewords[i];
        const std::vector<uint8_t> remainder = correction.Divide(codewords);
        for (int i = 0; i < correctionSize; ++i) result[data.size() + i * count + block] = remainder[i];
        start += size;
    }
    return result;
}

// The rows of a symbol, with light ones around them.
class Rows {
public:
    static constexpr int kBorder = 10;

    Row& operator[](int y) { return m_rows[y + kBorder]; }
    const Row& operator[](int y) const { return m_rows[y + kBorder]; }

private:
    std::array<Row, QrEncoder::kLargestSize + 2 * kBorder> m_rows;
};

class Symbol {
public:
    Symbol(int version, QrLevel level) : m_size(SizeOf(version)), m_level(level) {
        PlaceFinder(3, 3);
        PlaceFinder(m_size - 4, 3);
        PlaceFinder(3, m_size - 4);
        PlaceFormat(0);  // keeps its place free of data
        PlaceAlignments(version);
        for (int i = 8; i < m_size - 8; ++i) {
            Place(i, 6, i % 2 == 0);
            Place(6, i, i % 2 == 0);
        }
        if (version >= 7) PlaceVersion(version);
    }

    // Two columns at a time from the right, upward and downward in turn.
    void PlaceData(const std::vector<uint8_t>& codewords) {
        size_t bit = 0;
        const size_t end = codewords.size() * 8;
        bool upward = true;
        for (int right = m_size - 1; right > 0; right -= 2, upward = !upward) {
            if (right == 6) --right;  // the timing pattern
            for (int i = 0; i < m_size; ++i) {
                const int y = upward ? m_size - 1 - i : i;
                for (int x = right; x > right - 2; --x) {
                    if (m_fixed[y][x] || bit == end) continue;
                    m_dark[y][x] = codewords[bit / 8] >> (7 - bit % 8) & 1;
                    ++bit;
                }
            }
        }
    }

    // Each mask is its own opposite.
    void ApplyMask(int mask) {
        static const MaskRows kRows = MakeMaskRows();
        const Row symbol = FirstModules(m_size);
        for (int y = 0; y < m_size; ++y) m_dark[y] ^= kRows[mask][y % kMaskPeriod] & ~m_fixed[y] & symbol;
        PlaceFormat(mask);
    }

    void ApplyBestMask() {
        int best = 0, least = std::numeric_limits<int>::max();
        for (int mask = 0; mask < 8; ++mask) {
            ApplyMask(mask);
            const int penalty = GetPenalty();
            ApplyMask(mask);
            if (penalty < least) {
                least = penalty;
                best = mask;
            }
        }
        ApplyMask(best);
    }

    const Row& GetRow(int y) const { return m_dark[y]; }

private:
    static constexpr int kMaskPeriod = 12;
    using MaskRows = std::array<std::array<Row, kMaskPeriod>, 8>;

    static Row FirstModules(int count) { return ~Row() >> (QrEncoder::kLargestSize - count); }

    static MaskRows MakeMaskRows() {
        constexpr bool (*kIsFlipped[])(int x, int y) = {
            [](int x, int y) { return (x + y) % 2 == 0; },
            [](int, int y) { return y % 2 == 0; },
            [](int x, int) { return x % 3 == 0; },
            [](int x, int y) { return (x + y) % 3 == 0; },
            [](int x, int y) { return (x / 3 + y / 2) % 2 == 0; },
            [](int x, int y) { return x * y % 2 + x * y % 3 == 0; },
            [](int x, int y) { return (x * y % 2 + x * y % 3) % 2 == 0; },
            [](int x, int y) { return ((x + y) % 2 + x * y % 3) % 2 == 0; },
        };
        MaskRows rows;
        for (int mask = 0; mask < 8; ++mask) {
            for (int y = 0; y < kMaskPeriod; ++y) {
                for (int x = 0; x < QrEncoder::kLargestSize; ++x) rows[mask][y][x] = kIsFlipped[mask](x, y);
            }
        }
        return rows;
    }

    void Place(int x, int y, bool dark) {
        m_dark[y][x] = dark;
        m_fixed[y][x] = true;
    }

    // Rings around the centre, the outermost one is the light separator.
    void PlaceFinder(int centerX, int centerY) {
        for (int y = std::max(centerY - 4, 0); y <= std::min(centerY + 4, m_size - 1); ++y) {
            for (int x = std::max(centerX - 4, 0); x <= std::min(centerX + 4, m_size - 1); ++x) {
                const int ring = std::max(std::abs(x - centerX), std::abs(y - centerY));
                Place(x, y, ring != 2 && ring != 4);
            }
        }
    }

    void PlaceAlignments(int version) {
        const int count = AlignmentCount(version);
        if (count == 0) return;
        const int step = version == 32 ? 26 : (version * 4 + count * 2 + 1) / (count * 2 - 2) * 2;
        const auto centerAt = [&](int i) { return i == 0 ? 6 : m_size - 7 - (count - 1 - i) * step; };
        for (int i = 0; i < count; ++i) {
            for (int j = 0; j < count; ++j) {
                const int centerX = centerAt(i), centerY = centerAt(j);
                if (m_fixed[centerY][centerX]) continue;
                for (int y = -2; y <= 2; ++y) {
                    for (int x = -2; x <= 2; ++x) Place(centerX + x, centerY + y, std::max(std::abs(x), std::abs(y)) != 1);
                }
            }
        }
    }

    void PlaceFormat(int mask) {
        constexpr int kLevelBits[] = {1, 0, 3, 2};
        const int data = kLevelBits[static_cast<int>(m_level)] << 3 | mask;
        int check = data;
        for (int i = 0; i < 10; ++i) check = check << 1 ^ (check >> 9) * 0x537;
        const int bits = (data << 10 | check) ^ 0x5412;
        for (int i = 0; i < 15; ++i) {
            const bool dark = bits >> i & 1;
            const int along = i < 6 ? i : i < 8 ? i + 1 : m_size - 15 + i;  // down column 8
            const int back = i < 8 ? m_size - 1 - i : i < 9 ? 7 : 14 - i;   // left along row 8
            Place(8, along, dark);
            Place(back, 8, dark);
        }
        Place(8, m_size - 8, true);
    }

    void PlaceVersion(int version) {
        int check = version;
        for (int i = 0; i < 12; ++i) check = check << 1 ^ (check >> 11) * 0x1F25;
        const int bits = version << 12 | check;
        for (int i = 0; i < 18; ++i) {
            const int near = i / 3, far = m_size - 11 + i % 3;
            Place(near, far, bits >> i & 1);
            Place(far, near, bits >> i & 1);
        }
    }

    // What makes a symbol hard to read: long runs, blocks, look-alikes of the finder patterns, and too many dark or light
    // modules. All modules of a row are examined at once.
    int GetPenalty() const {
        const Row symbol = FirstModules(m_size), firstColumn = FirstModules(1);
        size_t penalty = 0, lights = 0;
        for (int y = 0; y < m_size; ++y) {
            const Row& row = m_dark[y];
            const Row& below = m_dark[y + 1];
            const auto right = [&](int distance) { return distance < 0 ? row << -distance : row >> distance; };
            const auto down = [&](int distance) -> const Row& { return m_dark[y + distance]; };
            penalty += GetLinePenalty(right, firstColumn, FirstModules(m_size - 4));
            penalty += GetLinePenalty(down, y == 0 ? symbol : Row(), y <= m_size - 5 ? symbol : Row());
            if (y + 1 < m_size)
                penalty += 3 * (~((row ^ below) | (row ^ row >> 1) | (below ^ below >> 1)) & FirstModules(m_size - 1)).count();
            lights += (~row & symbol).count();
        }
        const int percent = static_cast<int>(lights * 100 / (m_size * m_size));
        return static_cast<int>(penalty) + std::abs(50 - percent) / 5 * 10;
    }

    // `ahead` gives the modules at a distance from each module in one direction. `first` are those where the lines begin,
    // `roomy` those with four more after them.
    template <class Ahead>
    static size_t GetLinePenalty(const Ahead& ahead, const Row& first, const Row& roomy) {
        const Row a = ahead(0), b = ahead(1), c = ahead(2), d = ahead(3), e = ahead(4);
        const Row runs = ((a & b & c & d & e) | ~(a | b | c | d | e)) & roomy;
        const Row starts = runs & (first | (ahead(-1) ^ a));
        size_t penalty = runs.count() + 2 * starts.count();

        Row finders = a & ~b & c & d & e & ~ahead(5) & ahead(6);
        if (finders.any()) {
            finders &= ~(ahead(-1) | ahead(7));
            const Row darkBefore = ahead(-2) | ahead(-3) | ahead(-4), darkAfter = ahead(8) | ahead(9) | ahead(10);
            penalty += 40 * (finders & ~(darkBefore & darkAfter)).count();
        }
        return penalty;
    }

    const int m_size;
    const QrLevel m_level;
    Rows m_dark, m_fixed;
};

}  // namespace

bool QrEncoder::EncodeData(std::string_view data, const QrOptions& options) {
    constexpr size_t kMostCharacters = 7089;  // digits in the largest symbol
    if (data.empty() || data.size() > kMostCharacters) return false;
    const std::vector<Segment> runs = SplitByMode(data);
    for (const VersionGroup& group : kGroups) {
        if (options.version > group.last) continue;
        const Message message(runs, group);
        const int bits = message.GetBits();
        int version = std::max(group.first, options.version);
        while (version <= group.last && DataSize(version, options.level) * 8 < bits) ++version;
        if (version > group.last) continue;
        if (options.version != 0 && version != options.version && !options.autoExtend) return false;

        BitWriter writer(DataSize(version, options.level));
        for (const Segment& segment : message.GetSegments()) writer.Write(segment, group.countBits[segment.mode]);
        Symbol symbol(version, options.level);
        symbol.PlaceData(AddErrorCorrection(writer.Finish(), version, options.level));
        if (options.mask < 0) {
            symbol.ApplyBestMask();
        } else {
            symbol.ApplyMask(options.mask);
        }
        m_size = SizeOf(version);
        for (int y = 0; y < m_size; ++y) m_rows[y] = symbol.GetRow(y);
        return true;
    }
    return false;
}

bool QrEncoder::SaveBmp(const wchar_t* path, int minimumWidth, int minimumHeight) const {
    if (!path || !*path || m_size == 0) return false;
    const int width = std::max(minimumWidth, m_size), height = std::max(minimumHeight, m_size), pitch = (width + 31) / 32 * 4;
    constexpr int kHeaderSize = 62, kPixelsPerMetre = 3780;
    const int imageSize = pitch * height;
    std::string file = "BM";
    const auto add = [&](int value, int size) {
        for (; size-- > 0; value >>= 8) file += static_cast<char>(value);
    };
    for (int value : {kHeaderSize + imageSize, 0, kHeaderSize, 40, width, height}) add(value, 4);
    add(1, 2);  // planes
    add(1, 2);  // bits per pixel
    for (int value : {0, imageSize, kPixelsPerMetre, kPixelsPerMetre, 0, 0, 0x000000, 0xFFFFFF}) add(value, 4);
    file.resize(kHeaderSize + imageSize);
    for (int y = 0; y < height; ++y) {
        char* row = &file[kHeaderSize + (height - 1 - y) * pitch];
        for (int x = 0; x < width; ++x) {
            if (!IsDark(x * m_size / width, y * m_size / height)) row[x / 8] |= static_cast<char>(0x80 >> x % 8);
        }
    }
    std::ofstream out(NativePath(path), std::ios::binary);
    return out.write(file.data(), static_cast<std::streamsize>(file.size())).flush().good();
}
