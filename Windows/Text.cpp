#include "Windows/Text.h"

#include <algorithm>
#include <cfloat>
#include <charconv>
#include <cmath>
#include <cwchar>
#include <cwctype>

namespace {

// One place of a format, such as %-5.2f or {:02x}.
struct Place {
    bool left = false, zeros = false, plus = false, space = false, alternate = false;
    int width = 0, precision = -1;
    wchar_t type = 0;
};

class Formatter {
public:
    Formatter(const wchar_t* format, std::initializer_list<FormatArgument> arguments)
        : m_at(format), m_next(arguments.begin()), m_end(arguments.end()) {
        size_t size = std::wcslen(format) + 16;
        for (const FormatArgument& argument : arguments) size += argument.size;
        m_result.reserve(size);
    }

    std::wstring Run() {
        while (true) {
            const wchar_t* special = m_at;
            while (*special && *special != L'%' && *special != L'{') ++special;
            m_result.append(m_at, special);
            m_at = special;
            if (!*m_at) return std::move(m_result);
            if (!(*m_at == L'%' ? PrintPercentPlace() : PrintBracePlace())) m_result += *m_at++;
        }
    }

private:
    // Both answer false, and take nothing, when the text is no place or no
    // argument is left for it.
    bool PrintPercentPlace() {
        const wchar_t* at = m_at + 1;
        if (*at == L'%') {
            m_result += L'%';
            m_at = at + 1;
            return true;
        }
        const FormatArgument* const next = m_next;
        Place place;
        at = ReadNumbers(at, place);
        while (IsOneOf(*at, L"hlLqjzwt")) ++at;
        if (*at == L'I') at += std::wcsncmp(at, L"I64", 3) == 0 || std::wcsncmp(at, L"I32", 3) == 0 ? 3 : 1;
        place.type = *at;
        if (!IsOneOf(*at, L"diuoxXcCsSfFeEgGaAp") || m_next == m_end) {
            m_next = next;
            return false;
        }
        m_at = at + 1;
        Print(*m_next++, place);
        return true;
    }

    bool PrintBracePlace() {
        const wchar_t* at = m_at + 1;
        Place place;
        if (*at == L':') {
            at = ReadNumbers(at + 1, place);
            if (*at && std::wcschr(L"dxXcsfFeEgG", *at)) place.type = *at++;
        }
        if (*at != L'}' || m_next == m_end) return false;
        m_at = at + 1;
        Print(*m_next++, place);
        return true;
    }

    const wchar_t* ReadNumbers(const wchar_t* at, Place& place) {
        for (;; ++at) {
            if (*at == L'-')
                place.left = true;
            else if (*at == L'0')
                place.zeros = true;
            else if (*at == L'+')
                place.plus = true;
            else if (*at == L' ')
                place.space = true;
            else if (*at == L'#')
                place.alternate = true;
            else
                break;
        }
        at = ReadNumber(at, place.width);
        if (place.width < 0) {
            place.left = true;
            place.width = -place.width;
        }
        if (*at == L'.') {
            place.precision = 0;
            at = ReadNumber(at + 1, place.precision);
        }
        return at;
    }

    const wchar_t* ReadNumber(const wchar_t* at, int& number) {
        constexpr int kLargest = 1 << 16;
        if (*at == L'*') {
            const bool given = m_next != m_end && m_next->kind <= FormatArgument::Kind::Unsigned;
            if (given) number = static_cast<int>(std::clamp<int64_t>((m_next++)->integer, -kLargest, kLargest));
            return at + 1;
        }
        for (; *at >= L'0' && *at <= L'9'; ++at) number = std::min(number * 10 + (*at - L'0'), kLargest);
        return at;
    }

    void Print(const FormatArgument& argument, const Place& place) {
        using Kind = FormatArgument::Kind;
        const size_t start = m_result.size();
        switch (argument.kind) {
            case Kind::WideText:
                PrintText({static_cast<const wchar_t*>(argument.address), argument.size}, place);
                break;
            case Kind::NarrowText:
                PrintText(FromUtf8({static_cast<const char*>(argument.address), argument.size}), place);
                break;
            case Kind::Real:
                PrintReal(argument.real, place);
                break;
            case Kind::Address:
                PrintAddress(reinterpret_cast<uintptr_t>(argument.address), place);
                break;
            case Kind::Signed:
            case Kind::Unsigned:
                if (IsOneOf(place.type, L"fFeEgGaA"))
                    PrintReal(static_cast<double>(argument.integer), place);
                else if (IsOneOf(place.type, L"cC"))
                    m_result += static_cast<wchar_t>(argument.integer);
                else
                    PrintInteger(argument, place);
        }
        const size_t printed = m_result.size() - start, width = static_cast<size_t>(place.width);
        if (printed < width) m_result.insert(place.left ? m_result.size() : start, width - printed, L' ');
    }

    template <size_t N>
    static bool IsOneOf(wchar_t type, const wchar_t (&letters)[N]) {
        for (size_t i = 0; i < N - 1; ++i)
            if (letters[i] == type) return true;
        return false;
    }

    void PrintText(std::wstring_view text, const Place& place) {
        m_result += place.precision < 0 ? text : text.substr(0, static_cast<size_t>(place.precision));
    }

    // An integer is as wide as its argument; the letter says whether its highest
    // bit is a sign.
    void PrintInteger(const FormatArgument& argument, const Place& place) {
        const bool isSigned =
            argument.kind == FormatArgument::Kind::Signed ? !IsOneOf(place.type, L"uoxXp") : IsOneOf(place.type, L"di");
        const size_t unusedBits = 64 - 8 * argument.size;
        const uint64_t value = static_cast<uint64_t>(argument.integer) << unusedBits;
        const bool negative = isSigned && value >> 63;
        PrintDigits((negative ? 0 - value : value) >> unusedBits, negative, place);
    }

    void PrintAddress(uintptr_t value, Place place) {
        if (place.type == L'p') {
            place.type = L'X';
            place.precision = 2 * sizeof(void*);
        } else if (!IsOneOf(place.type, L"diuoxX")) {
            place.type = L'x';
            place.alternate = true;
        }
        PrintDigits(value, false, place);
    }

    void PrintDigits(uint64_t value, bool negative, const Place& place) {
        const bool hexadecimal = IsOneOf(place.type, L"xXp");
        char digits[24];
        char* end = std::to_chars(digits, std::end(digits), value, hexadecimal ? 16 : place.type == L'o' ? 8 : 10).ptr;
        if (place.type == L'X') std::transform(digits, end, digits, [](char c) { return c >= 'a' ? c - 32 : c; });
        const bool marked = hexadecimal && place.alternate;
        PrintNumber(marked ? "0x" : SignOf(negative, place), {digits, end}, place, place.precision);
    }

    void PrintReal(double value, const Place& place) {
        constexpr int kMostDigits = 100;
        char digits[512];
        const double magnitude = std::fabs(value);
        const int precision = place.precision < 0 ? 6 : std::min(place.precision, kMostDigits);
        const auto format = IsOneOf(place.type, L"fF")   ? std::chars_format::fixed
                            : IsOneOf(place.type, L"eE") ? std::chars_format::scientific
                                                         : std::chars_format::general;
        const bool shortest = place.precision < 0 && !IsOneOf(place.type, L"fFeEgG");
        const char* end = shortest ? std::to_chars(digits, std::end(digits), magnitude).ptr
                                   : std::to_chars(digits, std::end(digits), magnitude, format, precision).ptr;
        PrintNumber(SignOf(std::signbit(value), place), {digits, end}, place, -1);
    }

    static std::string_view SignOf(bool negative, const Place& place) {
        return negative ? "-" : place.plus ? "+" : place.space ? " " : "";
    }

    void PrintNumber(std::string_view prefix, std::string_view digits, const Place& place, int leastDigits) {
        int zeros = leastDigits - static_cast<int>(digits.size());
        if (leastDigits < 0 && place.zeros && !place.left) zeros = place.width - static_cast<int>(prefix.size() + digits.size());
        for (const char character : prefix) m_result += character;
        if (zeros > 0) m_result.append(static_cast<size_t>(zeros), L'0');
        for (const char digit : digits) m_result += digit;
    }

    const wchar_t* m_at;
    const FormatArgument* m_next;
    const FormatArgument* m_end;
    std::wstring m_result;
};

// Fixed, so that nothing depends on what the process has set.
locale_t Locale() {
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
    if (!text) return 0;
    while (*text && std::wcschr(kWhiteSpace, static_cast<wchar_t>(*text))) ++text;
    const bool negative = *text == '-';
    if (*text == '-' || *text == '+') ++text;
    int64_t value = 0;
    for (; *text >= '0' && *text <= '9'; ++text) {
        const int digit = static_cast<int>(*text - '0');
        if (__builtin_mul_overflow(value, 10, &value) || __builtin_sub_overflow(value, digit, &value))
            return negative ? lowest : highest;
    }
    if (negative) return std::max(value, lowest);
    return value < -highest ? highest : -value;
}

// Without room it answers the size only; too little room is an error.
template <class Text, class Character>
int CopyOut(const Text& text, Character* out, int count) {
    const int size = static_cast<int>(text.size());
    if (count == 0) return size;
    if (!out || count < size) return 0;
    std::copy(text.begin(), text.end(), out);
    return size;
}

}  // namespace

std::wstring FormatTextWith(const wchar_t* format, std::initializer_list<FormatArgument> arguments) {
    return format ? Formatter(format, arguments).Run() : std::wstring();
}

int CString::Find(const wchar_t* part, int start) const {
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
    start = std::max(start, 0);
    if (start >= GetLength() || count <= 0) return {};
    return m_text.substr(static_cast<size_t>(start), static_cast<size_t>(count));
}

CString CString::Right(int count) const {
    return Mid(GetLength() - std::max(count, 0));
}

int CString::Replace(const wchar_t* from, const wchar_t* to) {
    const std::wstring_view old = from ? from : L"", fresh = to ? to : L"";
    if (old.empty()) return 0;
    std::wstring result;
    int count = 0;
    size_t start = 0;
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

int MultiByteToWideChar(UINT, DWORD, const char* text, int length, wchar_t* out, int count) {
    if (!text) return 0;
    return CopyOut(FromUtf8({text, length < 0 ? std::strlen(text) + 1 : static_cast<size_t>(length)}), out, count);
}

int WideCharToMultiByte(UINT, DWORD, const wchar_t* text, int length, char* out, int count, const char*, BOOL* replaced) {
    if (replaced) *replaced = FALSE;
    if (!text) return 0;
    return CopyOut(ToUtf8({text, length < 0 ? std::wcslen(text) + 1 : static_cast<size_t>(length)}), out, count);
}

std::wstring FromUtf8(std::string_view text) {
    std::wstring result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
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
        uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
        uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
        uint32_t character = first & (0x3F >> more);
        int read = 0;
        for (; read < more && i < text.size(); ++read, low = 0x80, high = 0xBF) {
            const auto byte = static_cast<uint8_t>(text[i]);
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
        result += static_cast<char>(0xFF00 >> (more + 1) | character >> 6 * more);
        for (int i = more - 1; i >= 0; --i) result += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
    }
    return result;
}

int CompareIgnoreCase(const wchar_t* a, const wchar_t* b) {
    if (!a) a = L"";
    if (!b) b = L"";
    while (*a && ToLower(*a) == ToLower(*b)) ++a, ++b;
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
    return std::isnan(value) ? 0 : std::clamp(value, -DBL_MAX, DBL_MAX);
}

CString GetErrorText(HRESULT code) {
    return FormatText(L"error 0x%08X", code);
}
