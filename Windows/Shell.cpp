#include "Windows/Shell.h"

#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Text.h"

#include <utility>

namespace {

std::vector<std::wstring> wishes;

}  // namespace

UINT_PTR SHAppBarMessage(DWORD message, APPBARDATA* data) {
    const RECT origin{0, 0, 1, 1};
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&origin, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT &screen = monitor.rcMonitor, &work = monitor.rcWork;
    if (message != ABM_GETTASKBARPOS || work == screen) return 0;
    data->rc = {work.right < screen.right ? work.right : screen.left, work.bottom < screen.bottom ? work.bottom : screen.top,
                work.left > screen.left ? work.left : screen.right, work.top > screen.top ? work.top : screen.bottom};
    return 1;
}

HINSTANCE ShellExecuteW(HWND, const wchar_t* verb, const wchar_t* file, const wchar_t* parameters, const wchar_t*, int) {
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
