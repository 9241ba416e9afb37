/*
 * Turns requests to open something into "verb|file|parameters" entries in one list.
 * ShowFileInFolder checks that the file exists and then goes through ShellExecuteW;
 * TakeShellWishes hands the list over and leaves it empty.
 */
#include "Windows/Shell.h"

#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Text.h"

#include <utility>

namespace {

std::vector<std::wstring> wishes;

}  // namespace

HINSTANCE ShellExecuteW(HWND, const wchar_t* verb, const wchar_t* file, const wchar_t* parameters, const wchar_t*, int) {
    // 33 is the smallest result that callers read as success.
    constexpr intptr_t kFileNotFound = 2, kDone = 33;
    if (!file || !*file) return reinterpret_cast<HINSTANCE>(kFileNotFound);
    wishes.push_back((CString(verb) + L"|" + file + L"|" + parameters).Str());
    return reinterpret_cast<HINSTANCE>(kDone);
}

BOOL ShowFileInFolder(const wchar_t* path) {
    if (GetFileAttributesW(path) == INVALID_FILE_ATTRIBUTES) return FALSE;
    ShellExecuteW(nullptr, L"select", path, nullptr, nullptr, 0);
    return TRUE;
}

std::vector<std::wstring> Standin::TakeShellWishes() {
    return std::exchange(wishes, {});
}
