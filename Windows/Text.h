// Wide text by value, formatting with typed arguments, and conversions that do not depend on the locale.
#pragma once

#include "Windows/Com.h"

#include <initializer_list>
#include <string>
#include <string_view>

class CString;

template <class T>
concept IntegerOrEnum = std::is_integral_v<T> || std::is_enum_v<T>;

// One argument of a format: any integer, real, text or address.
class FormatArgument {
public:
    enum class Kind { Signed, Unsigned, Real, WideText, NarrowText, Address };

    template <IntegerOrEnum T>
    FormatArgument(T value)
        : kind(std::is_signed_v<T> ? Kind::Signed : Kind::Unsigned), integer(static_cast<int64_t>(value)), size(sizeof(T)) {}
    FormatArgument(double value) : kind(Kind::Real), real(value) {}
    FormatArgument(const wchar_t* value)
        : kind(Kind::WideText), address(value), size(value ? std::wstring_view(value).size() : 0) {}
    FormatArgument(const std::wstring& value) : kind(Kind::WideText), address(value.data()), size(value.size()) {}
    FormatArgument(const CString& value);
    FormatArgument(const CComBSTR& value) : kind(Kind::WideText), address(value.Text()), size(value.Length()) {}
    FormatArgument(const char* value)
        : kind(Kind::NarrowText), address(value), size(value ? std::string_view(value).size() : 0) {}
    FormatArgument(const std::string& value) : kind(Kind::NarrowText), address(value.data()), size(value.size()) {}
    FormatArgument(const void* value) : kind(Kind::Address), address(value) {}

    Kind kind;
    union {
        int64_t integer;
        double real;
        const void* address;
    };
    size_t size = 0;  // bytes of an integer, characters of a text
};

// Understands printf-style places and {} places. Wrong or missing arguments are printed as they are or left out;
// nothing throws and nothing is read that was not given. The format is never a text from outside.
std::wstring FormatTextWith(const wchar_t* format, std::initializer_list<FormatArgument> arguments);

template <class... Arguments>
std::wstring FormatText(const wchar_t* format, const Arguments&... arguments) {
    return FormatTextWith(format, {FormatArgument(arguments)...});
}

class CString {
public:
    CString() = default;
    CString(const wchar_t* text) : m_text(text ? text : L"") {}
    CString(const wchar_t* text, int length) : m_text(text, static_cast<size_t>(length)) {}
    CString(std::wstring text) : m_text(std::move(text)) {}
    CString(std::wstring_view text) : m_text(text) {}
    CString(const CComBSTR& text) : m_text(text.Text(), text.Length()) {}

    operator const wchar_t*() const { return m_text.c_str(); }
    const wchar_t* GetString() const { return m_text.c_str(); }
    const std::wstring& Str() const { return m_text; }
    int GetLength() const { return static_cast<int>(m_text.size()); }
    bool IsEmpty() const { return m_text.empty(); }
    void Empty() { m_text.clear(); }

    template <class... Arguments>
    void AppendFormat(const wchar_t* format, const Arguments&... arguments) {
        m_text += FormatText(format, arguments...);
    }

    // Positions that do not exist give -1 or an empty text.
    int Find(const wchar_t* part, int start = 0) const;
    int Find(wchar_t character, int start = 0) const;
    int ReverseFind(wchar_t character) const;
    CString Left(int count) const;
    CString Mid(int start) const;
    CString Mid(int start, int count) const;
    int Replace(const wchar_t* from, const wchar_t* to);
    CString& Trim();
    CString& Trim(const wchar_t* characters);
    CString& MakeLower();
    CString& MakeUpper();
    int Compare(const wchar_t* other) const;
    int CompareNoCase(const wchar_t* other) const;

    CString& operator+=(const CString& other) { return m_text += other.m_text, *this; }
    CString& operator+=(const wchar_t* other) { return m_text += other ? other : L"", *this; }
    CString& operator+=(wchar_t other) { return m_text += other, *this; }
    friend CString operator+(CString a, const CString& b) { return a += b; }
    friend CString operator+(CString a, const wchar_t* b) { return a += b; }
    friend CString operator+(const wchar_t* a, const CString& b) { return CString(a) += b; }
    friend bool operator==(const CString& a, const CString& b) { return a.m_text == b.m_text; }
    friend bool operator==(const CString& a, const wchar_t* b) { return a.m_text == (b ? b : L""); }
    // Without it a pair or tuple of texts would be ordered by their addresses.
    friend auto operator<=>(const CString& a, const CString& b) { return a.m_text <=> b.m_text; }

private:
    std::wstring m_text;
};

inline FormatArgument::FormatArgument(const CString& value) : FormatArgument(value.Str()) {}

// Broken bytes become U+FFFD.
std::wstring FromUtf8(std::string_view text);
std::string ToUtf8(std::wstring_view text);

// Below, equal or above 0.
int CompareIgnoreCase(const wchar_t* a, const wchar_t* b);

// Leading white space and sign, up to the first other character. No number gives 0; a number that does not fit gives
// the nearest that does.
int32_t TextToInt(const wchar_t* text);
int32_t TextToInt(const char* text);
int64_t TextToInt64(const wchar_t* text);
double TextToDouble(const wchar_t* text);

// A short text for the log.
CString GetErrorText(HRESULT code);
