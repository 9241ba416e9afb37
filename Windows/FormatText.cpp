// Finds the places of a format and fits each to its argument, so that fmt, which prints them, never has a reason to throw.
#include "Windows/Text.h"

#include <fmt/xchar.h>

#include <algorithm>
#include <cwchar>

namespace {

// One place of a format, such as %-5.2f or {:02x}.
struct Place {
    bool left = false, zeros = false, alternate = false;
    int width = 0, precision = -1;
    wchar_t sign = 0, type = 0;  // the sign of positive numbers
};

// Builds a fmt format from the place, in the order that fmt demands, and prints the value with it:
// %-5.2f becomes {:<{}.{}f} with 5 and 2 as further arguments. Zeros go without an alignment,
// because fmt ignores them beside one; > is written out because fmt would set text to the left.
template <class Value>
void Write(fmt::wmemory_buffer& out, const Value& value, const Place& place) {
    const bool zeros = place.zeros && !place.left;
    fmt::basic_memory_buffer<wchar_t, 16> field;
    const auto add = [&](bool wanted, std::wstring_view text) {
        if (wanted) field.append(text);
    };
    add(true, L"{:");
    add(!zeros, place.left ? L"<" : L">");
    add(place.sign, {&place.sign, 1});
    add(place.alternate, L"#");
    add(zeros, L"0");
    add(place.width > 0, L"{}");
    add(place.precision >= 0, L".{}");
    add(place.type, {&place.type, 1});
    add(true, L"}");
    // The inner {} take their arguments in turn, so without a width the precision must come
    // directly after the value.
    fmt::vformat_to(std::back_inserter(out), fmt::wstring_view(field.data(), field.size()),
                    fmt::make_wformat_args(value, place.width > 0 ? place.width : place.precision, place.precision));
}

// Walks the format once, copying plain text and drawing the arguments in order; percent and brace
// places share the one row. Format and arguments are only pointed to and must last until Run
// returns.
class Formatter {
public:
    Formatter(const wchar_t* format, std::initializer_list<FormatArgument> arguments)
        : m_at(format), m_next(arguments.begin()), m_end(arguments.end()) {}

    std::wstring Run() {
        while (true) {
            const wchar_t* special = m_at;
            while (*special && *special != L'%' && *special != L'{') ++special;
            m_result.append(m_at, special);
            m_at = special;
            if (!*m_at) return {m_result.data(), m_result.size()};
            // What is no place stays as text: one character is copied, so the loop moves on. With
            // one argument, "{} {}" prints its value and then " {}".
            if (!(*m_at == L'%' ? PrintPercentPlace() : PrintBracePlace())) m_result.push_back(*m_at++);
        }
    }

private:
    // Both answer false, and take nothing, when the text is no place or no
    // argument is left for it.
    bool PrintPercentPlace() {
        const wchar_t* at = m_at + 1;
        if (*at == L'%') {
            m_result.push_back(L'%');
            m_at = at + 1;
            return true;
        }
        // A * may take an argument before the place proves to be none; it is then given back.
        const FormatArgument* const next = m_next;
        Place place;
        at = ReadNumbers(at, place);
        while (IsOneOf(*at, L"hlLqjzwt")) ++at;
        // Size letters are passed over, since the argument knows its own size.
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

    // Reads flags, width and precision for both kinds of place. Zeros in front are flags, so 08
    // means zeros and width 8. A plus beats a space in either order, because its character code is
    // the larger one.
    const wchar_t* ReadNumbers(const wchar_t* at, Place& place) {
        for (;; ++at) {
            if (*at == L'-')
                place.left = true;
            else if (*at == L'0')
                place.zeros = true;
            else if (*at == L'+')
                place.sign = L'+';
            else if (*at == L' ')
                place.sign = std::max(place.sign, L' ');
            else if (*at == L'#')
                place.alternate = true;
            else
                break;
        }
        at = ReadNumber(at, place.width);
        // Only a * can bring a negative width: -6 means left and 6.
        if (place.width < 0) {
            place.left = true;
            place.width = -place.width;
        }
        if (*at == L'.') {
            // A point without digits means 0, and ReadNumber builds on the value it finds, so the
            // -1 must go first.
            place.precision = 0;
            at = ReadNumber(at + 1, place.precision);
        }
        return at;
    }

    // Caps the value at 65536, so the multiplication cannot overflow. A * without an integer
    // argument is skipped and leaves `number` as it was.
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

    template <size_t N>
    static bool IsOneOf(wchar_t type, const wchar_t (&letters)[N]) {
        // N counts the terminating zero, which must not pass as a letter when a format ends early.
        for (size_t i = 0; i < N - 1; ++i)
            if (letters[i] == type) return true;
        return false;
    }

    // The argument says what is printed; of the place only that counts which fits it.
    void Print(const FormatArgument& argument, const Place& place) {
        using Kind = FormatArgument::Kind;
        // So %s with 42 gives 42, %.2f with the integer 3 gives 3.00, and %c with 65 gives A.
        switch (argument.kind) {
            case Kind::WideText: return PrintText({static_cast<const wchar_t*>(argument.address), argument.size}, place);
            case Kind::NarrowText: return PrintText(FromUtf8({static_cast<const char*>(argument.address), argument.size}), place);
            case Kind::Real: return PrintReal(argument.real, place);
            case Kind::Address: return PrintAddress(reinterpret_cast<uintptr_t>(argument.address), place);
            case Kind::Signed:
            case Kind::Unsigned:
                if (IsOneOf(place.type, L"fFeEgGaA")) return PrintReal(static_cast<double>(argument.integer), place);
                if (IsOneOf(place.type, L"cC")) return PrintText(std::wstring(1, static_cast<wchar_t>(argument.integer)), place);
                return PrintInteger(argument, place);
        }
    }

    void PrintText(std::wstring_view text, const Place& place) {
        if (place.precision >= 0) text = text.substr(0, static_cast<size_t>(place.precision));
        if (place.width == 0) return m_result.append(text);
        // Sign and # are left out, because fmt throws when they come with text.
        Write(m_result, text, {.left = place.left, .width = place.width});
    }

    // An integer is as wide as its argument; the letter says whether its highest bit is a sign.
    void PrintInteger(const FormatArgument& argument, const Place& place) {
        const bool isSigned =
            argument.kind == FormatArgument::Kind::Signed ? !IsOneOf(place.type, L"uoxXp") : IsOneOf(place.type, L"di");
        // Shifting up and back down clears the bits beyond the argument's size or fills them with
        // its sign. With 4 bytes, -1 as %x gives ffffffff, and unsigned 0xFFFFFFFF as %d gives -1.
        const size_t unusedBits = 64 - 8 * argument.size;
        const uint64_t bits = static_cast<uint64_t>(argument.integer) << unusedBits;
        if (isSigned) return PrintDigits(static_cast<int64_t>(bits) >> unusedBits, place);
        PrintDigits(bits >> unusedBits, place);
    }

    // %p gives bare capital digits, 16 of them with 8-byte pointers; a letter that is not for
    // integers gives the form 0x1f.
    void PrintAddress(uint64_t value, Place place) {
        if (place.type == L'p') {
            place.type = L'X';
            place.precision = 2 * sizeof(void*);
        } else if (!IsOneOf(place.type, L"diuoxX")) {
            place.type = L'x';
            place.alternate = true;
        }
        PrintDigits(value, place);
    }

    template <class Integer>
    void PrintDigits(Integer value, const Place& place) {
        Place number = place;
        number.type = place.type == L'p' ? L'x' : IsOneOf(place.type, L"oxX") ? place.type : L'd';
        number.alternate &= IsOneOf(number.type, L"xX");
        // fmt takes no precision for integers, and a sign only for signed ones.
        number.precision = -1;
        if (std::is_unsigned_v<Integer>) number.sign = 0;
        if (number.type == L'd' && !number.sign && place.precision < 0) {  // the usual places need no format of their own
            const fmt::format_int digits(value);
            const int missing = place.width - static_cast<int>(digits.size());
            // %02d of 5 gets its zero here, while %03d of -5 goes through Write, which sets the
            // zero behind the minus: -05.
            const bool lacksLeadingZero = missing == 1 && place.zeros && !place.left && std::cmp_greater_equal(value, 0);
            if (lacksLeadingZero) m_result.push_back(L'0');
            if (lacksLeadingZero || missing <= 0) return m_result.append(digits.data(), digits.data() + digits.size());
        }
        if (place.precision < 0) return Write(m_result, value, number);
        // fmt knows no least count of digits: they are a number filled with zeros, which then takes the place as a text.
        number.left = false;
        number.zeros = true;
        // The width counts a sign and 0x on top of the digits: %.3d of -5 needs 4 and gives -005,
        // %#.4x of 255 needs 6 and gives 0x00ff.
        number.width = place.precision + (std::cmp_less(value, 0) || number.sign) + 2 * number.alternate;
        fmt::wmemory_buffer digits;
        Write(digits, value, number);
        PrintText({digits.data(), digits.size()}, {.left = place.left, .width = place.width});
    }

    void PrintReal(double value, Place place) {
        constexpr int kMostDigits = 100;
        // Other letters leave the form to fmt, so %s of 0.5 gives 0.5. A negative precision passes
        // the limit below unchanged and still means none.
        if (!IsOneOf(place.type, L"fFeEgG")) place.type = 0;
        place.precision = std::min(place.precision, kMostDigits);
        Write(m_result, value, place);
    }

    const wchar_t* m_at;
    const FormatArgument* m_next;
    const FormatArgument* m_end;
    fmt::wmemory_buffer m_result;
};

}  // namespace

// A null format gives an empty text.
std::wstring FormatTextWith(const wchar_t* format, std::initializer_list<FormatArgument> arguments) {
    return format ? Formatter(format, arguments).Run() : std::wstring();
}
