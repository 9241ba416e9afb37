/*
 * Searches and edits CString text, converts between UTF-8 and wide text, compares without regard
 * to case and reads numbers. A wide character holds a whole code point, so no surrogate pairs are
 * made. Bad input gives a usable result: broken sequences become a replacement character and
 * numbers out of range stop at the limit. Case mapping beyond ASCII and the reading of fractions
 * share one fixed locale.
 */
#include "Windows/Text.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <cwchar>
#include <cwctype>

namespace {

// Fixed, so that nothing depends on what the process has set.
locale_t Locale() {
    // Made at the first use and kept for the life of the process.
    static const locale_t locale = newlocale(LC_ALL_MASK, "C.UTF-8", nullptr);
    return locale;
}

wchar_t ToLower(wchar_t character) {
    if (character < 0x80) return character >= L'A' && character <= L'Z' ? character + 32 : character;
    return static_cast<wchar_t>(towlower_l(static_cast<wint_t>(character), Locale()));
}

constexpr wchar_t kBrokenCharacter = 0xFFFD;
constexpr wchar_t kWhiteSpace[] = L" \t\r\n\v\f\u00A0\u3000";

template <class Character>
int64_t ReadInteger(const Character* text, int64_t lowest, int64_t highest) {
    // Reads blanks, one sign and digits up to the first other character: "12px" gives 12, and text
    // without digits gives 0.
    if (!text) return 0;
    while (*text && std::wcschr(kWhiteSpace, static_cast<wchar_t>(*text))) ++text;
    const bool negative = *text == '-';
    if (*text == '-' || *text == '+') ++text;
    int64_t value = 0;
    for (; *text >= '0' && *text <= '9'; ++text) {
        const int digit = static_cast<int>(*text - '0');
        // The value is built below zero, since the lowest int64_t has no positive twin: "-128"
        // runs through -1, -12 and -128.
        if (__builtin_mul_overflow(value, 10, &value) || __builtin_sub_overflow(value, digit, &value))
            return negative ? lowest : highest;
    }
    if (negative) return std::max(value, lowest);
    // Compared before the sign is turned, which would overflow for the lowest value. "3000000000"
    // read as 32 bits is below -2147483647 here and gives 2147483647.
    return value < -highest ? highest : -value;
}

}  // namespace

int CString::Find(const wchar_t* part, int start) const {
    // A miss yields npos, which becomes -1 in the cast to int; a start beyond the end is a miss
    // too.
    return part && start >= 0 ? static_cast<int>(m_text.find(part, static_cast<size_t>(start))) : -1;
}

int CString::Find(wchar_t character, int start) const {
    return start >= 0 ? static_cast<int>(m_text.find(character, static_cast<size_t>(start))) : -1;
}

int CString::ReverseFind(wchar_t character) const {
    return static_cast<int>(m_text.rfind(character));
}

CString CString::Left(int count) const {
    return Mid(0, count);
}

CString CString::Mid(int start) const {
    return Mid(start, GetLength());
}

CString CString::Mid(int start, int count) const {
    // A negative start moves to 0 and does not shorten the count: Mid(-2, 3) of "abcdef" is "abc".
    // A count beyond the end is cut by substr.
    start = std::max(start, 0);
    if (start >= GetLength() || count <= 0) return {};
    return m_text.substr(static_cast<size_t>(start), static_cast<size_t>(count));
}

int CString::Replace(const wchar_t* from, const wchar_t* to) {
    const std::wstring_view old = from ? from : L"", fresh = to ? to : L"";
    // An empty pattern would match everywhere and the search would not move on.
    if (old.empty()) return 0;
    std::wstring result;
    int count = 0;
    size_t start = 0;
    // The search goes on behind the match in the old text, so inserted text is not searched again:
    // "a" to "aa" turns "aaa" into six letters and returns 3.
    for (size_t at; (at = m_text.find(old, start)) != std::wstring::npos; start = at + old.size(), ++count)
        result.append(m_text, start, at - start).append(fresh);
    if (count) m_text = result.append(m_text, start);
    return count;
}

CString& CString::Trim() {
    return Trim(kWhiteSpace);
}

CString& CString::Trim(const wchar_t* characters) {
    if (!characters) return *this;
    // If every character is to go, the search gives npos, and npos + 1 is 0, so the whole text is
    // erased.
    m_text.erase(m_text.find_last_not_of(characters) + 1);
    m_text.erase(0, m_text.find_first_not_of(characters));
    return *this;
}

CString& CString::MakeLower() {
    std::transform(m_text.begin(), m_text.end(), m_text.begin(), ToLower);
    return *this;
}

CString& CString::MakeUpper() {
    std::transform(m_text.begin(), m_text.end(), m_text.begin(),
                   [](wchar_t character) { return towupper_l(static_cast<wint_t>(character), Locale()); });
    return *this;
}

int CString::Compare(const wchar_t* other) const {
    return m_text.compare(other ? other : L"");
}

int CString::CompareNoCase(const wchar_t* other) const {
    return CompareIgnoreCase(m_text.c_str(), other);
}

std::wstring FromUtf8(std::string_view text) {
    // Most texts are ASCII to their end.
    size_t i = std::ranges::find_if(text, [](char byte) { return static_cast<uint8_t>(byte) >= 0x80; }) - text.begin();
    std::wstring result(text.begin(), text.begin() + i);
    result.reserve(text.size());
    while (i < text.size()) {
        const auto first = static_cast<uint8_t>(text[i++]);
        if (first < 0x80) {
            result += static_cast<wchar_t>(first);
            continue;
        }
        // The second byte's range keeps out overlong forms, surrogates and what
        // lies beyond the last character.
        const int more = first >= 0xC2 && first < 0xE0   ? 1
                         : first >= 0xE0 && first < 0xF0 ? 2
                         : first >= 0xF0 && first < 0xF5 ? 3
                                                         : 0;
        // Limits for the second byte alone; the loop below widens them to 0x80..0xBF for those
        // that follow.
        uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
        uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
        // Keeps the payload bits of the first byte. E2 82 AC starts with 2, becomes 0x82 and ends
        // as 0x20AC.
        uint32_t character = first & (0x3F >> more);
        int read = 0;
        for (; read < more && i < text.size(); ++read, low = 0x80, high = 0xBF) {
            const auto byte = static_cast<uint8_t>(text[i]);
            // The offending byte is left unread and starts the next round, so C3 41 gives the
            // replacement character and then "A".
            if (byte < low || byte > high) break;
            character = character << 6 | (byte & 0x3F);
            ++i;
        }
        result += more && read == more ? static_cast<wchar_t>(character) : kBrokenCharacter;
    }
    return result;
}

std::string ToUtf8(std::wstring_view text) {
    std::string result;
    result.reserve(text.size());
    for (const wchar_t wide : text) {
        auto character = static_cast<uint32_t>(wide);
        if (character < 0x80) {
            result += static_cast<char>(character);
            continue;
        }
        if ((character >= 0xD800 && character < 0xE000) || character > 0x10FFFF) character = kBrokenCharacter;
        const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
        // The shift puts the length mark in the low byte and the cast drops the rest: for two more
        // bytes 0xFF00 >> 3 is 0x1FE0, so 0xE0. 0x20AC thus becomes E2 82 AC.
        result += static_cast<char>(0xFF00 >> (more + 1) | character >> 6 * more);
        for (int i = more - 1; i >= 0; --i) result += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
    }
    return result;
}

int CompareIgnoreCase(const wchar_t* a, const wchar_t* b) {
    if (!a) a = L"";
    if (!b) b = L"";
    while (*a && ToLower(*a) == ToLower(*b)) ++a, ++b;
    // The loop also stops where `b` ends first, because its closing 0 differs from the character
    // in `a`. The sign gives the order and 0 means equal.
    return ToLower(*a) - ToLower(*b);
}

int32_t TextToInt(const wchar_t* text) {
    return static_cast<int32_t>(ReadInteger(text, INT32_MIN, INT32_MAX));
}

int32_t TextToInt(const char* text) {
    return static_cast<int32_t>(ReadInteger(text, INT32_MIN, INT32_MAX));
}

int64_t TextToInt64(const wchar_t* text) {
    return ReadInteger(text, INT64_MIN, INT64_MAX);
}

double TextToDouble(const wchar_t* text) {
    const double value = text ? wcstod_l(text, nullptr, Locale()) : 0;
    // NaN must go first, as clamp would let it through. Infinity is held at the largest finite
    // value, so "1e999" gives DBL_MAX.
    return std::isnan(value) ? 0 : std::clamp(value, -DBL_MAX, DBL_MAX);
}

CString GetErrorText(HRESULT code) {
    return FormatText(L"error 0x%08X", code);
}
