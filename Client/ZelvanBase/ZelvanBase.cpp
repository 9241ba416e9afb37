#include "Client/ZelvanBase/ZelvanBase.h"

#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

#include <unistd.h>
#include <filesystem>
#include <fstream>

namespace base {
namespace {

bool IsWordCharacter(wchar_t character) {
    return character == L'_' || (character >= L'0' && character <= L'9') || (character >= L'a' && character <= L'z') ||
           (character >= L'A' && character <= L'Z');
}

int HexDigit(wchar_t character) {
    if (character >= L'0' && character <= L'9') return character - L'0';
    if (character >= L'a' && character <= L'f') return character - L'a' + 10;
    if (character >= L'A' && character <= L'F') return character - L'A' + 10;
    return -1;
}

MONITORINFO MonitorOf(HWND window) {
    MONITORINFO info;
    GetMonitorInfoW(MonitorFromWindow(window, MONITOR_DEFAULTTONEAREST), &info);
    return info;
}

}  // namespace

bool GetKeyValue(const wchar_t* text, const wchar_t* key, CString& value, wchar_t separator) {
    if (!text || !key || !*key) return false;
    const std::wstring_view all = text, wanted = key;
    for (size_t at = all.find(wanted); at != all.npos; at = all.find(wanted, at + 1)) {
        if (at > 0 && IsWordCharacter(wanted[0]) && IsWordCharacter(all[at - 1])) continue;
        const size_t start = at + wanted.size();
        value = all.substr(start, all.find(separator, start) - start);
        return true;
    }
    return false;
}

CString UrlDecode(const wchar_t* text) {
    const std::string coded = ToUtf8(text ? text : L"");
    std::string bytes;
    for (size_t at = 0; at < coded.size(); ++at) {
        const int high = coded[at] == '%' && at + 2 < coded.size() ? HexDigit(coded[at + 1]) : -1;
        const int low = high >= 0 ? HexDigit(coded[at + 2]) : -1;
        const int byte = high * 16 + low;
        // A decoded zero would cut the text for some readers and not for others.
        if (low < 0 || byte == 0) {
            bytes += coded[at];
            continue;
        }
        bytes += static_cast<char>(byte);
        at += 2;
    }
    return FromUtf8(bytes);
}

CString UrlEncode(const wchar_t* text) {
    std::wstring coded;
    for (const char byte : ToUtf8(text ? text : L"")) {
        const bool plain = IsWordCharacter(static_cast<wchar_t>(byte)) || byte == '-' || byte == '.' || byte == '~';
        coded += plain ? std::wstring(1, static_cast<wchar_t>(byte)) : FormatText(L"%%%02X", static_cast<uint8_t>(byte));
    }
    return coded;
}

bool IsNumber(const wchar_t* text) {
    const std::wstring_view digits = text ? text : L"";
    return !digits.empty() && digits.find_first_not_of(L"0123456789") == digits.npos;
}

int GetOsVersion() {
    DWORD major = 0, minor = 0, build = 0;
    GetWindowsVersion(&major, &minor, &build);
    if (major != 6) return static_cast<int>(major);
    return minor == 0 ? 6 : minor == 1 ? 7 : 8;
}

void FocusToTop(HWND window) {
    if (IsIconic(window))
        SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0);
    else if (!IsWindowVisible(window))
        ShowWindow(window, SW_SHOW);
    SetForegroundWindow(window);
    SetFocus(window);
}

void BringWndToTop(HWND window) {
    SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

RECT GetFullScreenRect(HWND window) {
    return MonitorOf(window).rcMonitor;
}
RECT GetWindowWorkArea(HWND window) {
    return MonitorOf(window).rcWork;
}

RECT ResizeRect(const RECT& rect, SIZE size) {
    const LONG left = rect.left + (Width(rect) - size.cx) / 2, top = rect.top + (Height(rect) - size.cy) / 2;
    return {left, top, left + size.cx, top + size.cy};
}

int GetMonitorCount() {
    return GetSystemMetrics(SM_CMONITORS);
}

CString GetModuleFolder() {
    wchar_t path[1024];
    const CString file(path, static_cast<int>(GetModuleFileNameW(nullptr, path, std::size(path))));
    return file.Left(file.ReverseFind(L'\\') + 1);
}

bool CheckFileExist(const wchar_t* path) {
    const DWORD attributes = GetFileAttributesW(path);
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

bool CreateFileDirectory(const wchar_t* filePath) {
    const std::filesystem::path folder = std::filesystem::path(NativePath(filePath)).parent_path();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return std::filesystem::is_directory(folder, error);
}

size_t GetProcessWorkSetUsage() {
    size_t allPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> allPages >> residentPages;
    return residentPages * static_cast<size_t>(sysconf(_SC_PAGESIZE));
}

}  // namespace base
