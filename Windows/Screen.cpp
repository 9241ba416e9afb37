// The picture that all windows make together.
#include "Windows/Graphics.h"
#include "Windows/WindowTable.h"

#include <cairo.h>

using namespace WindowTable;
using Standin::PixelBuffer;

namespace {

constexpr uint32_t kBackground = 0xFF24272E, kOpaque = 0xFF000000;

// Kept between calls of ComposeDesktop, which redraws the changed parts alone.
PixelBuffer picture;
std::vector<RECT> changedParts;  // apart from each other
// One rectangle around all parts composed since TakeChangedRect last emptied it.
RECT changedSinceTaken;

// One visible window in the picture.
struct Layer {
    // Borrowed from the window, so a layer must not outlive the composition that collected it.
    const PixelBuffer* pixels;
    POINT origin;
    // In screen coordinates, already clipped by the window's ancestors.
    RECT visible;
    double alpha;
    bool blends;
};

void AddLayers(const Window& window, RECT visible, double alpha, std::vector<Layer>& layers);

// From the bottom to the top.
void AddChildLayers(const Window& parent, const RECT& visible, double alpha, std::vector<Layer>& layers) {
    // The topmost child comes first in the list, so it is walked backwards and later layers paint
    // over earlier ones.
    for (size_t i = parent.children.size(); i > 0; --i) AddLayers(*parent.children[i - 1], visible, alpha, layers);
}

void AddLayers(const Window& window, RECT visible, double alpha, std::vector<Layer>& layers) {
    const RECT rect = ScreenRect(window);
    // `visible` arrives as the parent's visible part. A window outside it is dropped together with
    // all its children.
    if (!window.IsOnScreen() || !IntersectRect(&visible, &visible, &rect)) return;
    // The border of a maximised window lies beyond the work area, and shows on no other monitor.
    if (MONITORINFO monitor;
        window.Has(WS_MAXIMIZE) && GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor))
        IntersectRect(&visible, &visible, &monitor.rcMonitor);
    // Opacity multiplies down the tree: a child with 128 in a parent with 128 shows at about 0.25.
    alpha *= window.alpha / 255.0;
    // A window that has no pixels yet adds no layer, but its children still do.
    if (!window.pixels.pixels.empty())
        layers.push_back({.pixels = &window.pixels,
                          .origin = {rect.left, rect.top},
                          .visible = visible,
                          .alpha = alpha,
                          .blends = window.HasEx(WS_EX_LAYERED) || alpha < 1});
    AddChildLayers(window, visible, alpha, layers);
}

void DrawLayer(cairo_t* context, const Layer& layer, const RECT& part, POINT pictureOrigin) {
    const PixelBuffer& pixels = *layer.pixels;
    // The buffer keeps its size until GetWindowPixels is called again, so it may differ from the
    // window's present size. Clipping to it keeps the row copy below inside the buffer.
    const RECT painted{layer.origin.x, layer.origin.y, layer.origin.x + pixels.width, layer.origin.y + pixels.height};
    RECT rect;
    if (!IntersectRect(&rect, &part, &layer.visible) || !IntersectRect(&rect, &rect, &painted)) return;
    // The same area in two systems: for a layer at (100,50) and an area starting at (120,60),
    // reading starts at (20,10). In the picture, a desktop that begins at x = -1920 puts screen x
    // 0 in column 1920.
    RECT from = rect, to = rect;
    OffsetRect(&from, -layer.origin.x, -layer.origin.y);
    OffsetRect(&to, -pictureOrigin.x, -pictureOrigin.y);
    if (layer.blends)
        return DrawPixels(context, pixels.pixels.data(), {pixels.width, pixels.height}, ToRectF(from), ToRectF(to), layer.alpha);
    // Windows that do not blend are copied row by row, and whatever alpha their pixels hold is
    // overruled.
    for (int y = 0; y < Height(rect); ++y) {
        const uint32_t* const row = pixels.Row(from.top + y) + from.left;
        std::transform(row, row + Width(rect), picture.Row(to.top + y) + to.left, [](uint32_t pixel) { return pixel | kOpaque; });
    }
}

void ComposePart(cairo_t* context, const RECT& part, const std::vector<Layer>& layers, POINT origin) {
    const auto covers = [&](const Layer& layer) {
        RECT common;
        // A blending layer lets through what is below it, so it cannot count as cover.
        return !layer.blends && IntersectRect(&common, &layer.visible, &part) && common == part;
    };
    const auto top = std::find_if(layers.rbegin(), layers.rend(), covers);
    // With nothing to cover the whole part, old pixels could show through gaps or under blending
    // layers, so the background goes first.
    if (top == layers.rend()) {
        for (int y = part.top; y < part.bottom; ++y)
            std::fill_n(picture.Row(y - origin.y) + (part.left - origin.x), Width(part), kBackground);
    }
    // What lies below the last window that covers the part does not show.
    const auto first = top == layers.rend() ? layers.begin() : std::prev(top.base());
    // The base of a reverse iterator lies one past its element, so the step back lands on the
    // covering layer itself. If the fourth of five layers covers the part, the fourth and fifth
    // are drawn.
    std::for_each(first, layers.end(), [&](const Layer& layer) { DrawLayer(context, layer, part, origin); });
}

// Gathers handles instead of painting during the walk, because a WM_PAINT handler may change the
// tree. Parents come before their children.
void CollectForPaint(const Window& window, std::vector<HWND>& handles) {
    if (!window.IsOnScreen()) return;
    if (!IsRectEmpty(&window.invalid)) handles.push_back(window.handle);
    for (const Window* child : window.children) CollectForPaint(*child, handles);
}

}  // namespace

void WindowTable::MarkChanged(const RECT& screenRect) {
    if (IsRectEmpty(&screenRect)) return;
    RECT part = screenRect, common;
    // Keeps the list free of overlaps. With {0,0,10,10} and {20,0,30,10} stored, a new {5,0,25,10}
    // grows to {0,0,25,10}, then to {0,0,30,10}, and one entry remains. Each merge removes an
    // entry, so the restarts come to an end.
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
    // Marks the place that the window has now; a hidden window marks nothing.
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
    // The rectangle is relative to the window's own corner; null means the whole window.
    const RECT whole{0, 0, Width(window->place), Height(window->place)};
    RECT part = whole;
    if (rect) IntersectRect(&part, rect, &whole);
    // One rectangle holds all invalid parts, so two small opposite corners make the whole window
    // invalid. Painting waits for UpdateWindow or ComposeDesktop.
    UnionRect(&window->invalid, &window->invalid, &part);
    return TRUE;
}

BOOL UpdateWindow(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window) return FALSE;
    const bool isPaintable = IsBitmapSize(Width(window->place), Height(window->place));
    // Not an error: a window that cannot be painted now keeps its invalid part for a later call.
    if (IsRectEmpty(&window->invalid) || !isPaintable || !IsWindowVisible(handle) || window->Has(WS_MINIMIZE)) return TRUE;
    // Emptied before the message goes out, so that what the handler invalidates anew is kept for
    // the next round. Meanwhile `painting` holds the part for TakeInvalidRect.
    RECT part = window->painting = std::exchange(window->invalid, {});
    Notify(window, WM_PAINT);
    window->painting = {};
    // Asked after the handler has run, since that may have moved the window.
    const RECT rect = ScreenRect(*window);
    OffsetRect(&part, rect.left, rect.top);
    MarkChanged(part);
    return TRUE;
}

BOOL RedrawWindow(HWND window, const RECT* rect, void*, UINT flags) {
    if ((flags & RDW_INVALIDATE) && !InvalidateRect(window, rect, TRUE)) return FALSE;
    return flags & RDW_UPDATENOW ? UpdateWindow(window) : IsWindow(window);
}

namespace Standin {

PixelBuffer* GetWindowPixels(HWND handle) {
    const WindowRef window = FindOwn(handle);
    if (!window) return nullptr;
    PixelBuffer& buffer = window->pixels;
    buffer.width = Width(window->place);
    buffer.height = Height(window->place);
    // After a change of size everything is painted anew, so nothing has to be cleared.
    buffer.pixels.resize(static_cast<size_t>(buffer.width) * buffer.height);
    return &buffer;
}

RECT TakeInvalidRect(HWND handle) {
    const WindowRef window = FindOwn(handle);
    return window ? std::exchange(window->painting, {}) : RECT();
}

const PixelBuffer& ComposeDesktop() {
    // Painting comes first because UpdateWindow marks the parts that are composed below. What a
    // handler invalidates again can wait for the next call.
    std::vector<HWND> unpainted;
    CollectForPaint(Desktop(), unpainted);
    for (const HWND window : unpainted) UpdateWindow(window);

    const RECT desktop = GetDesktopRect();
    // A new desktop size makes the old rows useless, so the picture is rebuilt and marked whole.
    if (picture.width != Width(desktop) || picture.height != Height(desktop)) {
        picture = {.width = Width(desktop), .height = Height(desktop), .pixels = {}};
        picture.pixels.resize(static_cast<size_t>(picture.width) * picture.height);
        MarkChanged(desktop);
    }
    if (changedParts.empty()) return picture;

    std::vector<Layer> layers;
    AddChildLayers(Desktop(), desktop, 1, layers);
    // The context draws straight into the picture's memory, so the buffer must not be resized
    // while it lives.
    const OwnContext context = OpenContext(picture.pixels.data(), {picture.width, picture.height});
    for (RECT part : std::exchange(changedParts, {})) {
        // Windows may reach beyond the desktop; without this cut the row writes would leave the
        // picture.
        if (!IntersectRect(&part, &part, &desktop)) continue;
        ComposePart(context.get(), part, layers, {desktop.left, desktop.top});
        UnionRect(&changedSinceTaken, &changedSinceTaken, &part);
    }
    return picture;
}

RECT TakeChangedRect() {
    return std::exchange(changedSinceTaken, {});
}

}  // namespace Standin
