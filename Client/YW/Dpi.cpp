#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

#include <utility>

namespace Util::YW {

namespace {

bool s_scaleIgnored = false;

int Scale(int value) {
    return static_cast<int>(value * DPI::GetDPIScale());
}

int Unscale(int value) {
    return static_cast<int>(value / DPI::GetDPIScale());
}

}  // namespace

namespace DPI {

float GetDPIScale() {
    return GetMonitorDpiScale(MonitorFromWindow(GetDesktopWindow(), MONITOR_DEFAULTTONEAREST));
}

bool IsScaleIgnore() {
    return s_scaleIgnored;
}

int ScaleX(int value) {
    return Scale(value);
}

int ScaleY(int value) {
    return Scale(value);
}

int ScaleINT(int value) {
    return Scale(value);
}

LONG ScaleLONG(LONG value) {
    return Scale(value);
}

UINT ScaleUINT(UINT value) {
    return static_cast<UINT>(Scale(static_cast<int>(value)));
}

SIZE& ScaleSIZE(SIZE& value) {
    return value = {Scale(value.cx), Scale(value.cy)};
}

POINT& ScalePOINT(POINT& value) {
    return value = {Scale(value.x), Scale(value.y)};
}

RECT& ScaleRECT(RECT& value) {
    return value = {Scale(value.left), Scale(value.top), Scale(value.right), Scale(value.bottom)};
}

int UnscaleX(int value) {
    return Unscale(value);
}

int UnscaleY(int value) {
    return Unscale(value);
}

LONG UnscaleLONG(LONG value) {
    return Unscale(value);
}

SIZE& UnscaleSIZE(SIZE& value) {
    return value = {Unscale(value.cx), Unscale(value.cy)};
}

POINT& UnscalePOINT(POINT& value) {
    return value = {Unscale(value.x), Unscale(value.y)};
}

RECT& UnscaleRECT(RECT& value) {
    return value = {Unscale(value.left), Unscale(value.top), Unscale(value.right), Unscale(value.bottom)};
}

}  // namespace DPI

CDPIScaleIgnoreHelper::CDPIScaleIgnoreHelper() : m_before(std::exchange(s_scaleIgnored, true)) {}
CDPIScaleIgnoreHelper::~CDPIScaleIgnoreHelper() {
    s_scaleIgnored = m_before;
}

CDPIScaleIgnoreResetHelper::CDPIScaleIgnoreResetHelper() : m_before(std::exchange(s_scaleIgnored, false)) {}
CDPIScaleIgnoreResetHelper::~CDPIScaleIgnoreResetHelper() {
    s_scaleIgnored = m_before;
}

}  // namespace Util::YW
