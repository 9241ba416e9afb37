// The platform's basic types, records and constants, with the sizes that stored data and callers rely on.
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>

using BOOL = int32_t;
using INT = int32_t;
using LONG = int32_t;
using HRESULT = int32_t;
using UINT = uint32_t;
using DWORD = uint32_t;
using ULONG = uint32_t;
using COLORREF = uint32_t;
using ARGB = uint32_t;
using WORD = uint16_t;
using SHORT = int16_t;
using BYTE = uint8_t;
using ATOM = uint16_t;
using WPARAM = uintptr_t;
using UINT_PTR = uintptr_t;
using LPARAM = intptr_t;
using LRESULT = intptr_t;
using LONG_PTR = intptr_t;
using INT_PTR = intptr_t;
using BSTR = wchar_t*;
using VARIANT_BOOL = int16_t;
using DISPID = LONG;

// Macros, because the C libraries that we call define them the same way.
#ifndef TRUE
#define TRUE 1
#endif
#ifndef FALSE
#define FALSE 0
#endif

constexpr VARIANT_BOOL VARIANT_TRUE = -1, VARIANT_FALSE = 0;

using HWND = struct WindowHandle*;
using HICON = struct IconHandle*;
using HCURSOR = struct CursorHandle*;
using HMONITOR = struct MonitorHandle*;
using HMENU = struct MenuHandle*;
using HINSTANCE = struct ModuleHandle*;
using HMODULE = HINSTANCE;
using HKEY = struct RegistryKeyHandle*;
using HDROP = struct DropHandle*;
using HGLOBAL = struct MemoryBlock*;
using HANDLE = void*;

inline const HANDLE INVALID_HANDLE_VALUE = reinterpret_cast<HANDLE>(-1);

struct POINT {
    LONG x{}, y{};
    bool operator==(const POINT&) const = default;
};
using POINTL = POINT;

struct SIZE {
    LONG cx{}, cy{};
    bool operator==(const SIZE&) const = default;
};

struct RECT {
    LONG left{}, top{}, right{}, bottom{};
    bool operator==(const RECT&) const = default;
};

constexpr LONG Width(const RECT& rect) {
    return rect.right - rect.left;
}
constexpr LONG Height(const RECT& rect) {
    return rect.bottom - rect.top;
}

struct GUID {
    uint32_t data1{};
    uint16_t data2{}, data3{};
    uint8_t data4[8]{};
    auto operator<=>(const GUID&) const = default;
};
using IID = GUID;
using CLSID = GUID;
using REFIID = const IID&;
using REFCLSID = const CLSID&;

// "{A5DFF81A-B003-4967-A286-87EB38041C7C}"_guid
consteval GUID operator""_guid(const char* text, size_t length) {
    uint8_t bytes[16]{};
    int digits = 0;
    for (size_t i = 0; i < length; ++i) {
        const char c = text[i];
        if (c == '{' || c == '}' || c == '-') continue;
        const int value = c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10;
        if (value < 0 || value > 15 || digits == 32) throw "not a GUID";
        bytes[digits / 2] = static_cast<uint8_t>(bytes[digits / 2] << 4 | value);
        ++digits;
    }
    if (digits != 32) throw "not a GUID";
    GUID guid;
    guid.data1 = uint32_t{bytes[0]} << 24 | uint32_t{bytes[1]} << 16 | uint32_t{bytes[2]} << 8 | bytes[3];
    guid.data2 = static_cast<uint16_t>(bytes[4] << 8 | bytes[5]);
    guid.data3 = static_cast<uint16_t>(bytes[6] << 8 | bytes[7]);
    for (int i = 0; i < 8; ++i) guid.data4[i] = bytes[8 + i];
    return guid;
}

constexpr HRESULT Failure(uint32_t code) {
    return static_cast<HRESULT>(code);
}

constexpr HRESULT S_OK = 0, S_FALSE = 1;
constexpr HRESULT E_NOTIMPL = Failure(0x80004001), E_NOINTERFACE = Failure(0x80004002), E_POINTER = Failure(0x80004003),
                  E_FAIL = Failure(0x80004005), E_INVALIDARG = Failure(0x80070057), E_OUTOFMEMORY = Failure(0x8007000E);
constexpr HRESULT DISP_E_BADINDEX = Failure(0x8002000B);
constexpr HRESULT CLASS_E_NOAGGREGATION = Failure(0x80040110), CLASS_E_CLASSNOTAVAILABLE = Failure(0x80040111);
constexpr HRESULT CONNECT_E_NOCONNECTION = Failure(0x80040200), CONNECT_E_CANNOTCONNECT = Failure(0x80040202);
constexpr HRESULT DV_E_FORMATETC = Failure(0x80040064);
constexpr HRESULT DRAGDROP_E_NOTREGISTERED = Failure(0x80040100), DRAGDROP_E_ALREADYREGISTERED = Failure(0x80040101);

constexpr bool SUCCEEDED(HRESULT result) {
    return result >= 0;
}
constexpr bool FAILED(HRESULT result) {
    return result < 0;
}
