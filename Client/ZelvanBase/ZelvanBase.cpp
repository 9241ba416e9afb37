/*
 * Edits launch texts, percent-codes and decodes them, places windows on monitors, and handles
 * files and process figures. Reading and replacing a key's value both go through FindValue, so
 * they agree on what counts as a key. Both decoders share DecodeBytes, which works on bytes, and
 * turn the result into wide text afterwards. The std::filesystem calls take an error_code, so a
 * failed call shows in the return value. The functions hold no state of their own between calls.
 */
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

// Returns -1 for a character that is no hex digit, which DecodeBytes uses as its sign to leave the
// text alone.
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

// Where the key's value begins; npos without the key.
size_t FindValue(std::wstring_view text, const wchar_t* key) {
    // An empty key would match at position 0, so it is treated as missing, like a null one.
    if (!key || !*key) return text.npos;
    const std::wstring_view wanted = key;
    for (size_t at = text.find(wanted); at != text.npos; at = text.find(wanted, at + 1)) {
        // With "id=" in "vid=a0012" the match at 1 follows the letter "v" and is skipped; "vid="
        // matches at 0 and gives 4, where "a0012" begins.
        if (at == 0 || !IsWordCharacter(wanted[0]) || !IsWordCharacter(text[at - 1])) return at + wanted.size();
    }
    return text.npos;
}

std::string DecodeBytes(std::string_view coded) {
    std::string bytes;
    for (size_t at = 0; at < coded.size(); ++at) {
        // The length test keeps both digits inside the text, so a "%" or "%4" at the end is copied
        // as it stands. "%41" gives 4 * 16 + 1 = 65, the letter "A".
        const int high = coded[at] == '%' && at + 2 < coded.size() ? HexDigit(coded[at + 1]) : -1;
        const int low = high >= 0 ? HexDigit(coded[at + 2]) : -1;
        const int byte = high * 16 + low;
        // A decoded zero would cut the text for some readers and not for others.
        if (low < 0 || byte == 0) {
            bytes += coded[at];
            continue;
        }
        bytes += static_cast<char>(byte);
        // Steps over the two digits; the loop itself steps over the "%". Decoded output is not
        // scanned again, so "%2541" becomes "%41" and not "A".
        at += 2;
    }
    return bytes;
}

HRESULT OpenOutside(const wchar_t* operation, const wchar_t* url) {
    const std::wstring address = CString(url).MakeLower().Str();
    return address.starts_with(L"http://") || address.starts_with(L"https://") ? Standin::Keep(operation, {url}) : E_INVALIDARG;
}

}  // namespace

bool GetKeyValue(const wchar_t* text, const wchar_t* key, CString& value, wchar_t separator) {
    const std::wstring_view all = text ? text : L"";
    const size_t start = FindValue(all, key);
    if (start == all.npos) return false;
    // Without a separator behind the value, find gives npos and substr takes the rest of the text.
    // In "vid=a0012&active=1" the value of "vid=" starts at 4 and the "&" is at 9, so five
    // characters are taken.
    value = all.substr(start, all.find(separator, start) - start);
    return true;
}

// A missing key is not added: the text stays unchanged. The value goes in as given, so one that
// may hold "&" has to be encoded first. Null empties the value but leaves the key.
void SetKeyValue(CString& text, const wchar_t* key, const wchar_t* value) {
    std::wstring all = text.Str();
    const size_t start = FindValue(all, key);
    if (start != all.npos) text = all.replace(start, all.find(L'&', start) - start, value ? value : L"");
}

CString UrlDecode(const wchar_t* text, UINT) {
    return FromUtf8(DecodeBytes(ToUtf8(text ? text : L"")));
}

CString URLDecodeUTF8(const char* text) {
    const std::string bytes = DecodeBytes(text ? text : "");
    const std::wstring decoded = FromUtf8(bytes);
    // Bytes that are no valid UTF-8 do not survive the way to wide text and back, so a difference
    // exposes them.
    return ToUtf8(decoded) == bytes ? decoded : L"";
}

CString UrlEncode(const wchar_t* text, UINT) {
    std::wstring coded;
    // Works byte by byte on the UTF-8 form, so a character outside ASCII becomes several percent
    // sequences.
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
    // Windows 7 reports itself as 6.1 and Windows 8 and 8.1 as 6.2 and 6.3, so the minor number
    // decides. From 10 on the major number is the answer.
    return minor == 0 ? 6 : minor == 1 ? 7 : 8;
}

CString GetOsVersionNumber() {
    DWORD major = 0, minor = 0, build = 0;
    GetWindowsVersion(&major, &minor, &build);
    return FormatText(L"{}.{}.{}", major, minor, build);
}

HRESULT NavigateURL(const wchar_t* url, int) {
    return OpenOutside(L"NavigateURL", url);
}
HRESULT OpenURLUsingIEW(const wchar_t* url) {
    return OpenOutside(L"OpenURLUsingIEW", url);
}

void FocusToTop(HWND window) {
    // A minimized window still counts as visible, so this test has to come first. SendMessageW
    // returns after the window has handled the restore, and the focus is set after that.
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

// A window never goes behind its owner.
void BringBehindTopMostWindow(HWND window) {
    // Leaving the topmost group is skipped when the owner is in it, because the window has to stay
    // above its owner.
    if (!(GetWindowLongW(GetWindow(window, GW_OWNER), GWL_EXSTYLE) & WS_EX_TOPMOST))
        SetWindowPos(window, HWND_NOTOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    BringWndToTop(window);
}

RECT GetFullScreenRect(HWND window) {
    return MonitorOf(window).rcMonitor;
}
RECT GetWindowWorkArea(HWND window) {
    return MonitorOf(window).rcWork;
}

RECT GetWorkingAreaFromRect(const RECT& rect) {
    MONITORINFO info;
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &info);
    return info.rcWork;
}

SIZE GetDesktopResolution() {
    return {GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
}

RECT ResizeRect(const RECT& rect, SIZE size) {
    // Half the difference goes to each side: width 100 and size 40 shift left by 30, size 140 by
    // -20. The result is not clamped to a monitor.
    const LONG left = rect.left + (Width(rect) - size.cx) / 2, top = rect.top + (Height(rect) - size.cy) / 2;
    return {left, top, left + size.cx, top + size.cy};
}

int GetMonitorCount() {
    return GetSystemMetrics(SM_CMONITORS);
}

CString GetModuleFolder(HMODULE) {
    wchar_t path[1024];
    const CString file(path, static_cast<int>(GetModuleFileNameW(nullptr, path, std::size(path))));
    // Without a backslash ReverseFind gives -1, so Left(0) returns an empty folder.
    return file.Left(file.ReverseFind(L'\\') + 1);
}

bool CheckFileExist(const wchar_t* path) {
    const DWORD attributes = GetFileAttributesW(path);
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

CString GetFolderByPath(const wchar_t* path) {
    const std::wstring_view all = path ? path : L"";
    const size_t end = all.find_last_of(L"\\/");
    return all.substr(0, end == all.npos ? 0 : end);
}

CString GetFileNameByPath(const wchar_t* path) {
    const std::wstring_view all = path ? path : L"";
    // Without a separator npos + 1 wraps to 0, so the whole text is the name. A path that ends in
    // a separator gives an empty name.
    return all.substr(all.find_last_of(L"\\/") + 1);
}

bool IsDirectoryExist(const wchar_t* path) {
    std::error_code error;
    return std::filesystem::is_directory(NativePath(path), error);
}

bool IsPathIsWritable(const wchar_t* path) {
    return access(NativePath(path).c_str(), W_OK) == 0;
}

int64_t GetFileSize(const wchar_t* path) {
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(NativePath(path), error);
    // On failure file_size returns the largest uintmax_t, which would become -1 here. A result of
    // 0 can also mean an empty file.
    return error ? 0 : static_cast<int64_t>(size);
}

bool CreateAllDirectory(const wchar_t* folder) {
    std::error_code error;
    std::filesystem::create_directories(NativePath(folder), error);
    // create_directories returns false for a folder that already exists, so success is judged by
    // whether the folder is there afterwards.
    return IsDirectoryExist(folder);
}

bool CreateFileDirectory(const wchar_t* filePath) {
    return CreateAllDirectory(GetFolderByPath(filePath));
}

bool DeleteDirectory(const wchar_t* folder, int) {
    std::error_code error;
    // A path that is no folder is left untouched and counts as success, as `error` stays clear.
    if (IsDirectoryExist(folder)) std::filesystem::remove_all(NativePath(folder), error);
    return !error;
}

bool ReadFileToString(const wchar_t* path, std::string& bytes, int) {
    bytes = ReadWholeFile(path);
    // The size comparison catches a partial read. A missing file has size 0 and would match empty
    // bytes, hence the separate existence test. `bytes` is overwritten even when the result is
    // false.
    return CheckFileExist(path) && static_cast<int64_t>(bytes.size()) == GetFileSize(path);
}

bool WriteFileToString(const wchar_t* path, const std::string& bytes, int) {
    return ReplaceWholeFile(path, bytes);
}

size_t GetProcessWorkSetUsage() {
    size_t allPages = 0, residentPages = 0;
    // The first two fields of statm are total and resident pages, so both must be read in this
    // order. 1000 resident pages of 4096 bytes give 4096000; if the file can't be opened the
    // result is 0.
    std::ifstream("/proc/self/statm") >> allPages >> residentPages;
    return residentPages * static_cast<size_t>(sysconf(_SC_PAGESIZE));
}

}  // namespace base
