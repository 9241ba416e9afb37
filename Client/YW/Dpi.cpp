#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

namespace Util::YW::DPI {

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
