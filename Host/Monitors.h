#pragma once

#include "Windows/Standin.h"

#include <vector>

// Divides a desktop of this size into monitors that stand side by side, one for each scale.
inline void DivideDesktop(SIZE size, const std::vector<float>& scales) {
    const LONG count = static_cast<LONG>(scales.size());
    std::vector<Standin::MonitorRecord> monitors;
    for (LONG index = 0; index < count; ++index) {
        const RECT area{size.cx * index / count, 0, size.cx * (index + 1) / count, size.cy};
        monitors.push_back({.area = area, .work = area, .scale = scales[index]});
    }
    Standin::SetMonitors(std::move(monitors));
}
