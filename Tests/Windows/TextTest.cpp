/*
 * Checks text formatting, UTF-8 conversion, number reading and the string class, mostly by tables
 * of input and expected result. Formatting takes printf places or braces and must cope with
 * arguments that are missing or of the wrong kind. Conversion and number reading give a
 * replacement mark, zero or the nearest limit for bad input instead of failing.
 */
#include "Windows/Text.h"

#include <gtest/gtest.h>
#include <cfloat>
#include <cmath>

namespace {

TEST(Text, FormatsPlacesOfBothKinds) {
    const int minusOne = -1;
    // An argument keeps its own width: the int -1 gives 4294967295 for %u, while 1 << 40 comes out
    // whole. Braces are places only in a text without percent places, so the JSON line keeps its
    // own. 1.005 gives 1.00 because the nearest double lies just below it, and the exact halves
    // 2.25 and 0.25 round to the even digit.
    const std::pair<std::wstring, const wchar_t*> cases[] = {
        {FormatText(L"%s|%ls|%S|%-4s|%4s|%.2s", L"片名", L"b", "c", L"d", L"e", L"fgh"), L"片名|b|c|d   |   e|fg"},
        {FormatText(L"%d %u %ld %I64d %lld", minusOne, minusOne, 7, int64_t{1} << 40, int64_t{-5}),
         L"-1 4294967295 7 1099511627776 -5"},
        {FormatText(L"%02lld:%.2d:%5d:%-5d|%+d", int64_t{3}, 4, -6, 7, 8), L"03:04:   -6:7    |+8"},
        {FormatText(L"%08X %x %#x %02X", 0xFF373742u, minusOne, 255, uint8_t{10}), L"FF373742 ffffffff 0xff 0A"},
        {FormatText(L"%6.3d|%-+6.3d|%04d|% d|%#06x", -7, 7, -7, 7, 255), L"  -007|+007  |-007| 7|0x00ff"},
        {FormatText(L"%p", reinterpret_cast<void*>(0xAB)), L"00000000000000AB"},
        {FormatText(L"%.2f %f %05.1f %g", 1.005, -0.5, 2.25, 1e20), L"1.00 -0.500000 002.2 1e+20"},
        {FormatText(L"%c%c %*d %.*s", L'片', 'x', 4, 1, 2, L"abc"), L"片x    1 ab"},
        {FormatText(L"{} {} {} {:.1f} {:02x}", 1, L"二", 2.5, 0.25, 10), L"1 二 2.5 0.2 0a"},
        {FormatText(L"{\"id\":%d,\"sub\":{\"a\":%s}}", 5, L"{}"), L"{\"id\":5,\"sub\":{\"a\":{}}}"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Text, PrintsWrongArgumentsAndKeepsPlacesWithoutOne) {
    // The argument's kind wins over the letter: text stays text under %d, and 2.5 keeps its
    // fraction there.
    EXPECT_EQ(FormatText(L"%d %s %.1f %d", L"text", 5, 3, 2.5), L"text 5 3.0 2.5");
    // The 1 is used up by %s, so the later places stay as written, as does the "% d" inside "100%
    // done".
    EXPECT_EQ(FormatText(L"%s %d {} 100% done %", 1), L"1 %d {} 100% done %");
    EXPECT_EQ(FormatText(L"[%s] %*d %n", static_cast<const wchar_t*>(nullptr)), L"[] %*d %n");
    // Text that was put in is not searched for places again.
    EXPECT_EQ(FormatText(L"%%s %s", L"%s%n{}"), L"%s %s%n{}");
    // Compares the beginning alone, which leaves open how many digits so large a precision yields.
    EXPECT_EQ(FormatText(L"%.999999999f", 1.0).substr(0, 4), L"1.00");
}

TEST(Text, AnyArgumentFitsAnyPlace) {
    constexpr std::wstring_view kLetters = L"diuoxXcCsSfFeEgGaAp";
    const FormatArgument arguments[] = {INT64_MIN, UINT64_MAX, true, -0.5, HUGE_VAL, L"wide", "narrow", &kLetters};
    for (const wchar_t* flags : {L"", L"-+#0", L"+#030.25", L" 030", L"-30.2", L".0"})
        for (const wchar_t letter : kLetters)
            for (const FormatArgument& argument : arguments) {
                const std::wstring place = L'%' + std::wstring(flags) + letter, text = FormatTextWith(place.c_str(), {argument});
                // A percent sign left over would mean that the place was not filled.
                EXPECT_EQ(text.find(L'%'), text.npos) << ToUtf8(place);
                // Three of the flag sets ask for a width of 30, which is a minimum for whatever
                // kind of argument fills the place.
                EXPECT_GE(text.size(), place.find(L"30") == place.npos ? 0u : 30u) << ToUtf8(place);
            }
}

TEST(Text, ConvertsUtf8BothWays) {
    // These characters take one, two, three and four bytes in UTF-8, but one wchar_t each.
    const std::wstring wide = L"a\u00e9片\U0001F600";
    const std::string narrow = "a\xC3\xA9\xE7\x89\x87\xF0\x9F\x98\x80";
    EXPECT_EQ(FromUtf8(narrow), wide);
    EXPECT_EQ(ToUtf8(wide), narrow);

    // Overlong, cut off, surrogate, too large: each broken byte or beginning is one mark, and what follows is kept.
    EXPECT_EQ(FromUtf8("\xC0\xAF|\xE7\x89|\xED\xA0\x80|\xF5|\xE7"), L"\uFFFD\uFFFD|\uFFFD|\uFFFD\uFFFD\uFFFD|\uFFFD|\uFFFD");
    EXPECT_EQ(ToUtf8(std::wstring{static_cast<wchar_t>(0xD800), static_cast<wchar_t>(0x110000)}), "\xEF\xBF\xBD\xEF\xBF\xBD");
}

TEST(Text, ReadsNumbers) {
    // Columns are the text, then its value as int, int64_t and double. Reading stops at the first
    // character that does not fit: "+7.5e1x" is 7 as a whole number and 75 as a double. Values out
    // of range stop at the limit, so 2147483648 becomes INT32_MAX.
    const std::tuple<const wchar_t*, int32_t, int64_t, double> cases[] = {
        {L" \t-12abc", -12, -12, -12},
        {L"+7.5e1x", 7, 7, 75},
        {L"", 0, 0, 0},
        {nullptr, 0, 0, 0},
        {L"abc", 0, 0, 0},
        {L"2147483648", INT32_MAX, 2147483648, 2147483648.0},
        {L"-9223372036854775808", INT32_MIN, INT64_MIN, -9223372036854775808.0},
        {L"99999999999999999999", INT32_MAX, INT64_MAX, 1e20},
    };
    for (const auto& [text, small, large, real] : cases) {
        EXPECT_EQ(TextToInt(text), small);
        EXPECT_EQ(TextToInt64(text), large);
        EXPECT_EQ(TextToDouble(text), real);
    }
    EXPECT_EQ(TextToDouble(L"1e999"), DBL_MAX);
    EXPECT_EQ(TextToInt("\xE7 5"), 0);
}

TEST(Text, CutsAndSearchesStrings) {
    CString text = L"C:\\films\\Ä片.MP4";
    EXPECT_EQ(text.Find(L"films"), 3);
    EXPECT_EQ(text.Find(L'\\', 3), 8);
    EXPECT_EQ(text.Find(L"x", 99), -1);
    EXPECT_EQ(text.ReverseFind(L'\\'), 8);
    EXPECT_EQ(text.Mid(9, 2), L"Ä片");
    // A negative count and a start past the end both give empty text; 15 - 4 = 11 is where ".MP4"
    // begins.
    EXPECT_EQ(text.Left(-1) + text.Mid(99) + text.Mid(text.GetLength() - 4), L".MP4");
    EXPECT_EQ(text.Left(99), text);
    EXPECT_EQ(text.CompareNoCase(L"c:\\FILMS\\ä片.mp4"), 0);
    // By plain character codes "B" would come first, 66 before 97.
    EXPECT_LT(CString(L"a").CompareNoCase(L"B"), 0);
    EXPECT_EQ(text.MakeLower(), L"c:\\films\\ä片.mp4");
    // The backslashes put in are not replaced again, so two are counted and the call ends.
    EXPECT_EQ(text.Replace(L"\\", L"\\\\"), 2);
    EXPECT_EQ(text, L"c:\\\\films\\\\ä片.mp4");
    EXPECT_EQ(CString(L" \u3000 a b\r\n").Trim(), L"a b");
    EXPECT_EQ(CString(L"  ").Trim(), L"");
    EXPECT_EQ(CString(L"--a-").Trim(L"-"), L"a");
}

}  // namespace
