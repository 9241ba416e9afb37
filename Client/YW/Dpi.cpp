/*
 * Converts between layout units and pixels with one factor for both axes, asked anew from the
 * desktop window's monitor at each call. It also keeps the flag for ignoring the scale, which the
 * conversions themselves do not read.
 */
#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

#include <cmath>

namespace {

bool s_scaleIgnored = false;

}  // namespace

// Remembers the earlier value instead of assuming false, so nested helpers restore it step by
// step.
CDPIScaleIgnoreHelper::CDPIScaleIgnoreHelper(bool ignore) : m_before(std::exchange(s_scaleIgnored, ignore)) {}

CDPIScaleIgnoreHelper::~CDPIScaleIgnoreHelper() {
    s_scaleIgnored = m_before;
}

namespace Util::YW::DPI {

bool IsScaleIgnore() {
    return s_scaleIgnored;
}

int GetDPIX() {
    return static_cast<int>(std::lround(96 * GetDPIScale()));
}

float GetDPIScale() {
    return GetMonitorDpiScale(MonitorFromWindow(GetDesktopWindow(), MONITOR_DEFAULTTONEAREST));
}

int ScaleX(int value) {
    return static_cast<int>(value * GetDPIScale());
}

int ScaleY(int value) {
    return ScaleX(value);
}

SIZE& ScaleSIZE(SIZE& value) {
    return value = {ScaleX(value.cx), ScaleY(value.cy)};
}

POINT& ScalePOINT(POINT& value) {
    return value = {ScaleX(value.x), ScaleY(value.y)};
}

RECT& ScaleRECT(RECT& value) {
    return value = {ScaleX(value.left), ScaleY(value.top), ScaleX(value.right), ScaleY(value.bottom)};
}

// Both directions cut towards zero, so a round trip can lose a unit: at 1.25, 15 becomes 18, and
// 18 becomes 14.
int UnscaleX(int value) {
    return static_cast<int>(value / GetDPIScale());
}

int UnscaleY(int value) {
    return UnscaleX(value);
}

SIZE& UnscaleSIZE(SIZE& value) {
    return value = {UnscaleX(value.cx), UnscaleY(value.cy)};
}

POINT& UnscalePOINT(POINT& value) {
    return value = {UnscaleX(value.x), UnscaleY(value.y)};
}

RECT& UnscaleRECT(RECT& value) {
    return value = {UnscaleX(value.left), UnscaleY(value.top), UnscaleX(value.right), UnscaleY(value.bottom)};
}

}  // namespace Util::YW::DPI
