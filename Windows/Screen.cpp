// Monitors, rectangles and the picture that all windows make together.
#include "Windows/WindowTable.h"

using namespace WindowTable;
using Standin::MonitorRecord;
using Standin::PixelBuffer;

namespace {

constexpr uint32_t kBackground = 0xFF24272E, kOpaque = 0xFF000000;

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

PixelBuffer picture;
std::vector<RECT> changedParts;  // apart from each other
RECT changedSinceTaken;

// One visible window in the picture.
struct Layer {
    const PixelBuffer* pixels;
    POINT origin;
    RECT visible;
    uint32_t alpha;
    bool blends;
};

void AddLayers(const Window& window, RECT visible, uint32_t alpha, std::vector<Layer>& layers);

// From the bottom to the top.
void AddChildLayers(const Window& parent, const RECT& visible, uint32_t alpha, std::vector<Layer>& layers) {
    for (size_t i = parent.children.size(); i > 0; --i) AddLayers(*parent.children[i - 1], visible, alpha, layers);
}

void AddLayers(const Window& window, RECT visible, uint32_t alpha, std::vector<Layer>& layers) {
    const RECT rect = ScreenRect(window);
    if (!window.IsOnScreen() || !IntersectRect(&visible, &visible, &rect)) return;
    alpha = alpha * window.alpha / 255;
    if (!window.pixels.pixels.empty())
        layers.push_back({.pixels = &window.pixels,
                          .origin = {rect.left, rect.top},
                          .visible = visible,
                          .alpha = alpha,
                          .blends = window.HasEx(WS_EX_LAYERED) || alpha < 255});
    AddChildLayers(window, visible, alpha, layers);
}

// Each channel x factor / 255, two channels at a time.
uint32_t Scale(uint32_t pixel, uint32_t factor) {
    uint32_t even = (pixel & 0xFF00FF) * factor + 0x800080, odd = (pixel >> 8 & 0xFF00FF) * factor + 0x800080;
    even = (even + (even >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
    odd = (odd + (odd >> 8 & 0xFF00FF)) & 0xFF00FF00;
    return even | odd;
}

void DrawLayer(const Layer& layer, const RECT& part, POINT pictureOrigin) {
    RECT rect;
    if (!IntersectRect(&rect, &part, &layer.visible)) return;
    const int width = std::min(Width(rect), layer.origin.x + layer.pixels->width - rect.left);
    const int bottom = std::min(rect.bottom, layer.origin.y + layer.pixels->height);
    for (int y = rect.top; y < bottom; ++y) {
        const uint32_t* from =
            &layer.pixels->pixels[static_cast<size_t>(y - layer.origin.y) * layer.pixels->width + (rect.left - layer.origin.x)];
        uint32_t* to = &picture.pixels[static_cast<size_t>(y - pictureOrigin.y) * picture.width + (rect.left - pictureOrigin.x)];
        if (!layer.blends) {
            for (int x = 0; x < width; ++x) to[x] = from[x] | kOpaque;
        } else {
            for (int x = 0; x < width; ++x) {
                const uint32_t pixel = layer.alpha == 255 ? from[x] : Scale(from[x], layer.alpha);
                to[x] = pixel + Scale(to[x], 255 - (pixel >> 24));
            }
        }
    }
}

void ComposePart(const RECT& part, const std::vector<Layer>& layers, POINT origin) {
    const auto covers = [&](const Layer& layer) {
        RECT common;
        return !layer.blends && IntersectRect(&common, &layer.visible, &part) && common == part;
    };
    const auto top = std::find_if(layers.rbegin(), layers.rend(), covers);
    const size_t first = top == layers.rend() ? 0 : static_cast<size_t>(layers.rend() - top) - 1;
    if (top == layers.rend()) {
        for (int y = part.top; y < part.bottom; ++y) {
            uint32_t* row = &picture.pixels[static_cast<size_t>(y - origin.y) * picture.width + (part.left - origin.x)];
            std::fill(row, row + Width(part), kBackground);
        }
    }
    for (size_t i = first; i < layers.size(); ++i) DrawLayer(layers[i], part, origin);
}

void CollectForPaint(const Window& window, std::vector<HWND>& handles) {
    if (!window.IsOnScreen()) return;
    if (!IsRectEmpty(&window.invalid)) handles.push_back(window.handle);
    for (const Window* child : window.children) CollectForPaint(*child, handles);
}

}  // namespace

void WindowTable::MarkChanged(const RECT& screenRect) {
    if (IsRectEmpty(&screenRect)) return;
    RECT part = screenRect, common;
    for (size_t i = 0; i < changedParts.size();) {
        if (!IntersectRect(&common, &changedParts[i], &part)) {
            ++i;
            continue;
        }
        UnionRect(&part, &part, &changedParts[i]);
        changedParts.erase(changedParts.begin() + static_cast<ptrdiff_t>(i));
        i = 0;  // the larger part may meet the others
    }
    changedParts.push_back(part);
}

void WindowTable::MarkChanged(const Window& window) {
    if (window.IsOnScreen()) MarkChanged(ScreenRect(window));
}

BOOL SetLayeredWindowAttributes(HWND handle, COLORREF, BYTE alpha, DWORD flags) {
    const WindowRef window = FindOwn(handle);
    if (!window || !window->HasEx(WS_EX_LAYERED)) return FALSE;
    if (flags & LWA_ALPHA) window->alpha = alpha;
    MarkChanged(*window);
    return TRUE;
}

BOOL InvalidateRect(HWND handle, const RECT* rect, BOOL) {
    const WindowRef window = FindOwn(handle);
    if (!window) return FALSE;
    const RECT whole{0, 0, Width(window->place), Height(window->place)};
    RECT part = whole;
    if (rect) IntersectRect(&part, rect, &whole);
    UnionRect(&window->invalid, &window->invalid, &part);
    return TRUE;
}

BOOL UpdateWindow(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window) return FALSE;
    if (IsRectEmpty(&window->invalid) || !IsWindowVisible(handle) || window->Has(WS_MINIMIZE)) return TRUE;
    RECT part = window->painting = std::exchange(window->invalid, {});
    Notify(window, WM_PAINT);
    window->painting = {};
    const RECT rect = ScreenRect(*window);
    OffsetRect(&part, rect.left, rect.top);
    MarkChanged(part);
    return TRUE;
}

BOOL RedrawWindow(HWND window, const RECT* rect, void*, UINT flags) {
    if ((flags & RDW_INVALIDATE) && !InvalidateRect(window, rect, TRUE)) return FALSE;
    return flags & RDW_UPDATENOW ? UpdateWindow(window) : IsWindow(window);
}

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

HMONITOR MonitorFromWindow(HWND window, DWORD flags) {
    RECT rect;
    return GetWindowRect(window, &rect) ? MonitorFromRect(&rect, flags) : nullptr;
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

BOOL PtInRect(const RECT* rect, POINT point) {
    return rect && point.x >= rect->left && point.x < rect->right && point.y >= rect->top && point.y < rect->bottom;
}

BOOL IsRectEmpty(const RECT* rect) {
    return !rect || rect->right <= rect->left || rect->bottom <= rect->top;
}

BOOL OffsetRect(RECT* rect, int dx, int dy) {
    if (!rect) return FALSE;
    *rect = {rect->left + dx, rect->top + dy, rect->right + dx, rect->bottom + dy};
    return TRUE;
}

BOOL IntersectRect(RECT* result, const RECT* a, const RECT* b) {
    if (!result || !a || !b) return FALSE;
    const RECT common{std::max(a->left, b->left), std::max(a->top, b->top), std::min(a->right, b->right),
                      std::min(a->bottom, b->bottom)};
    *result = IsRectEmpty(&common) ? RECT() : common;
    return !IsRectEmpty(result);
}

BOOL UnionRect(RECT* result, const RECT* a, const RECT* b) {
    if (!result || !a || !b) return FALSE;
    if (IsRectEmpty(a))
        *result = *b;
    else if (IsRectEmpty(b))
        *result = *a;
    else
        *result = {std::min(a->left, b->left), std::min(a->top, b->top), std::max(a->right, b->right),
                   std::max(a->bottom, b->bottom)};
    return !IsRectEmpty(result);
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

PixelBuffer* GetWindowPixels(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window) return nullptr;
    const int width = Width(window->place), height = Height(window->place);
    PixelBuffer& buffer = window->pixels;
    if (buffer.width != width || buffer.height != height)
        buffer = {.width = width, .height = height, .pixels = std::vector<uint32_t>(static_cast<size_t>(width) * height)};
    return &buffer;
}

RECT TakeInvalidRect(HWND handle) {
    const WindowRef window = FindOwn(handle);
    return window ? std::exchange(window->painting, {}) : RECT();
}

const PixelBuffer& ComposeDesktop() {
    std::vector<HWND> unpainted;
    CollectForPaint(Desktop(), unpainted);
    for (const HWND window : unpainted) UpdateWindow(window);

    const RECT desktop = GetDesktopRect();
    if (picture.width != Width(desktop) || picture.height != Height(desktop)) {
        picture = {.width = Width(desktop), .height = Height(desktop), .pixels = {}};
        picture.pixels.resize(static_cast<size_t>(picture.width) * picture.height);
        MarkChanged(desktop);
    }
    if (changedParts.empty()) return picture;

    std::vector<Layer> layers;
    AddChildLayers(Desktop(), desktop, 255, layers);
    for (RECT part : std::exchange(changedParts, {})) {
        if (!IntersectRect(&part, &part, &desktop)) continue;
        ComposePart(part, layers, {desktop.left, desktop.top});
        UnionRect(&changedSinceTaken, &changedSinceTaken, &part);
    }
    return picture;
}

RECT TakeChangedRect() {
    return std::exchange(changedSinceTaken, {});
}

}  // namespace Standin
