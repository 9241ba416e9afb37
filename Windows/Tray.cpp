#include "Windows/Tray.h"

#include "Windows/Desktop.h"

#include <map>

namespace {

std::map<HWND, RECT>& Icons() {
    static std::map<HWND, RECT> icons;
    return icons;
}

}  // namespace

BOOL GetTrayIconRect(HWND trayWindow, RECT* iconRect) {
    if (!iconRect) return FALSE;
    const auto found = Icons().find(trayWindow);
    *iconRect = found != Icons().end() && IsWindow(trayWindow) ? found->second : RECT();
    return !IsRectEmpty(iconRect);
}

RECT GetNotificationAreaRect() {
    constexpr SIZE kSize{240, 40};
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromWindow(GetDesktopWindow(), MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& screen = monitor.rcMonitor;
    return {screen.right - kSize.cx, screen.bottom - kSize.cy, screen.right, screen.bottom};
}

void Standin::SetTrayIcon(HWND trayWindow, const RECT& iconRect) {
    Icons()[trayWindow] = iconRect;
}
