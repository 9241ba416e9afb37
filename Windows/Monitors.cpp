// The monitors that make up the desktop.
#include "Windows/WindowTable.h"

using namespace WindowTable;
using Standin::MonitorRecord;

namespace {

std::vector<MonitorRecord>& Monitors() {
    static std::vector<MonitorRecord> monitors{{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}};
    return monitors;
}

const MonitorRecord* FindMonitor(HMONITOR monitor) {
    const size_t number = reinterpret_cast<size_t>(monitor);
    return number >= 1 && number <= Monitors().size() ? &Monitors()[number - 1] : nullptr;
}

int64_t Area(const RECT& rect) {
    return int64_t{Width(rect)} * Height(rect);
}

int64_t SquaredDistance(const RECT& a, const RECT& b) {
    const int64_t x = std::max({0, a.left - b.right, b.left - a.right}), y = std::max({0, a.top - b.bottom, b.top - a.bottom});
    return x * x + y * y;
}

}  // namespace

int GetSystemMetrics(int index) {
    switch (index) {
        case SM_CXSCREEN: return Width(Monitors()[0].area);
        case SM_CYSCREEN: return Height(Monitors()[0].area);
        case SM_CXFRAME:
        case SM_CYFRAME:
        case SM_CXPADDEDBORDER: return 4;
        case SM_CMONITORS: return static_cast<int>(Monitors().size());
    }
    return 0;
}

BOOL SystemParametersInfoW(UINT action, UINT, void* data, UINT) {
    if (action != SPI_GETWORKAREA || !data) return FALSE;
    *static_cast<RECT*>(data) = Monitors()[0].work;
    return TRUE;
}

// Nearest to no window is the main monitor, which has the desktop's origin.
HMONITOR MonitorFromWindow(HWND window, DWORD flags) {
    RECT rect;
    if (!GetWindowRect(window, &rect) && flags != MONITOR_DEFAULTTONEAREST) return nullptr;
    return MonitorFromRect(&rect, flags);
}

HMONITOR MonitorFromRect(const RECT* rect, DWORD flags) {
    if (!rect) return nullptr;
    size_t best = 0;
    int64_t bestShare = 0, bestDistance = INT64_MAX;
    for (size_t i = 0; i < Monitors().size(); ++i) {
        RECT common;
        IntersectRect(&common, rect, &Monitors()[i].area);
        const int64_t share = Area(common), distance = SquaredDistance(*rect, Monitors()[i].area);
        if (share < bestShare || (share == bestShare && distance >= bestDistance)) continue;
        best = i;
        bestShare = share;
        bestDistance = distance;
    }
    return bestShare > 0 || flags == MONITOR_DEFAULTTONEAREST ? reinterpret_cast<HMONITOR>(best + 1) : nullptr;
}

BOOL GetMonitorInfoW(HMONITOR monitor, MONITORINFO* info) {
    const MonitorRecord* record = FindMonitor(monitor);
    if (!record || !info) return FALSE;
    info->rcMonitor = record->area;
    info->rcWork = record->work;
    info->dwFlags = record == &Monitors()[0];
    return TRUE;
}

float GetMonitorDpiScale(HMONITOR monitor) {
    const MonitorRecord* record = FindMonitor(monitor);
    return record ? record->scale : 0;
}

namespace Standin {

void SetMonitors(std::vector<MonitorRecord> monitors) {
    if (monitors.empty()) return;
    Monitors() = std::move(monitors);
    Desktop().place = Monitors()[0].area;
    MarkChanged(GetDesktopRect());
}

RECT GetDesktopRect() {
    RECT whole;
    for (const MonitorRecord& monitor : Monitors()) UnionRect(&whole, &whole, &monitor.area);
    return whole;
}

}  // namespace Standin
