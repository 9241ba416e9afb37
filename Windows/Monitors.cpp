// The monitors that make up the desktop.
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"
#include "Windows/WindowTable.h"

#include <ranges>

using namespace WindowTable;
using Standin::MonitorRecord;

namespace {

// The first entry is the main monitor, and the list is never empty, so other code reads entry 0
// unasked. It starts with one screen of 1920 by 1080 whose bottom 40 rows lie outside the work
// area. Pointers into the list end when SetMonitors replaces it.
std::vector<MonitorRecord>& Monitors() {
    static std::vector<MonitorRecord> monitors{{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}};
    return monitors;
}

const MonitorRecord* FindMonitor(HMONITOR monitor) {
    // A handle is the index plus one, which leaves null free for "no monitor". After SetMonitors
    // the same handle means whatever stands at that index now, or nothing if the list has become
    // shorter.
    const size_t number = reinterpret_cast<size_t>(monitor);
    return number >= 1 && number <= Monitors().size() ? &Monitors()[number - 1] : nullptr;
}

int64_t Area(const RECT& rect) {
    return int64_t{Width(rect)} * Height(rect);
}

int64_t SquaredDistance(const RECT& a, const RECT& b) {
    // On each axis this is the gap between the two, or 0 where they overlap. Gaps of 3 and 4 give
    // 9 + 16 = 25. The squares need 64 bits: a gap of 50000 would already overflow 32.
    const int64_t x = std::max({0, a.left - b.right, b.left - a.right}), y = std::max({0, a.top - b.bottom, b.top - a.bottom});
    return x * x + y * y;
}

// A window of which something would be lost that showed before is brought onto the nearest monitor.
RECT KeepWithinReach(const RECT& place, const RECT& seen) {
    // This is the new desktop, so SetMonitors must have replaced the list before it calls here.
    const RECT desktop = Standin::GetDesktopRect();
    RECT still;
    IntersectRect(&still, &seen, &desktop);
    // What counts is the part that showed, so a window that already hung over the edge may stay.
    // If the desktop shrinks from 1920 to 1280 columns, a window at 1000 to 1500 keeps just 1000
    // to 1280 and is fitted into a work area. The nearest monitor always exists, hence no null
    // check.
    return still == seen ? place : FitInto(place, FindMonitor(MonitorFromRect(&place, MONITOR_DEFAULTTONEAREST))->work);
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
    // Without the nearest flag, a window that has no rectangle has no monitor either.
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
        // The larger common area wins, and equal areas are decided by distance. On a full tie the
        // earlier monitor stays: a window split evenly between monitors 0 and 1 has distance 0 to
        // both and belongs to 0. The first round always passes, because its distance is below
        // INT64_MAX.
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
    // The comparison gives 1 for the main monitor, which is the value of MONITORINFOF_PRIMARY.
    info->dwFlags = record == &Monitors()[0];
    return TRUE;
}

float GetMonitorDpiScale(HMONITOR monitor) {
    const MonitorRecord* record = FindMonitor(monitor);
    // An unknown handle gives 0, so check before dividing by the scale.
    return record ? record->scale : 0;
}

namespace Standin {

// The windows go with them. What covered its monitor covers it again, and what a smaller screen has pushed comes back.
void SetMonitors(std::vector<MonitorRecord> monitors) {
    // An empty list would break all code that reads entry 0.
    if (monitors.empty()) return;
    // Both old states must be taken before the exchange: one tells what showed, the other which
    // windows covered a monitor.
    const RECT desktopBefore = GetDesktopRect();
    const std::vector<MonitorRecord> before = std::exchange(Monitors(), std::move(monitors));
    Desktop().place = Monitors()[0].area;
    MarkChanged(GetDesktopRect());

    const auto move = [](HWND window, const RECT& to) {
        SetWindowPos(window, nullptr, to.left, to.top, Width(to), Height(to), SWP_NOZORDER | SWP_NOACTIVATE);
    };
    const auto getSeen = [&](const RECT& place) {
        RECT seen;
        IntersectRect(&seen, &place, &desktopBefore);
        return seen;
    };
    // Owners first, since what they place themselves follows them.
    const std::vector<HWND> order = GetWindowOrder();
    for (const HWND handle : std::views::reverse(order)) {
        // Each handle is looked up anew, since moving one window can run program code that
        // destroys another.
        const WindowRef window = FindOwn(handle);
        if (!window || window->behindOwner) continue;
        // One with a caption merely fits there.
        const auto covered =
            window->Has(WS_CAPTION) ? before.end() : std::ranges::find(before, window->place, &MonitorRecord::area);
        if (window->Has(WS_MAXIMIZE)) {
            // A maximized window gets the new work area at once. Its normal place is corrected
            // separately, so that restoring it later does not put it out of reach.
            window->normalPlace = KeepWithinReach(window->normalPlace, getSeen(window->normalPlace));
            FillWorkArea(window);
        } else if (covered != before.end() && !window->pushed) {
            // The window stays with the monitor of the same index, or goes to the last one. From
            // index 2 of three monitors it moves to index 1 if two are left.
            move(handle, Monitors()[std::min<size_t>(covered - before.begin(), Monitors().size() - 1)].area);
        } else {
            // A window pushed earlier is judged by its place before the first push, not by where
            // it is now. Otherwise several changes in a row would add up and the way back would be
            // lost.
            const Window::Pushed pushed = window->pushed.value_or(Window::Pushed{window->place, getSeen(window->place)});
            const RECT to = KeepWithinReach(pushed.from, pushed.seen);
            move(handle, to);
            if (to != pushed.from && window->place == to) window->pushed = pushed;  // else its program has placed it itself
        }
    }
    // Sent after all moves, so that each program finds the final layout when it asks. The order is
    // fetched again because windows may have gone meanwhile.
    for (const HWND handle : GetWindowOrder()) SendMessageW(handle, WM_DISPLAYCHANGE, 0, 0);
}

RECT GetDesktopRect() {
    RECT whole;
    // The result is the bounding box, which can hold strips that no monitor shows. A screen of
    // 1920 by 1080 beside one of 1280 by 1024 gives 3200 by 1080, with 56 empty rows under the
    // second.
    for (const MonitorRecord& monitor : Monitors()) UnionRect(&whole, &whole, &monitor.area);
    return whole;
}

}  // namespace Standin
