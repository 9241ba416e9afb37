/*
 * Times the composing of a full-screen desktop against the same blending by Cairo. ShowFrame
 * stacks a player, its video child and a layered window above them, then invalidates the video and
 * composes in each turn. PaintWithCairo copies one surface and blends another over it, and the
 * goal allows 1.3 times its time.
 */
#include "Benchmarks/Goals.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <cairo.h>

#include <algorithm>

namespace {

constexpr SIZE kScreen{1920, 1080};
// The overlay's colour is premultiplied, as Cairo's ARGB32 wants it: no channel exceeds the alpha
// of 0x40. Over the video colour it gives about 0xFF2C2824; red, for one, is 0x20 + 0x10 * 191 /
// 255 = 0x2C.
constexpr uint32_t kVideoColor = 0xFF102030, kOverlayColor = 0x40201000;

HWND ShowFilled(uint32_t color, DWORD exStyle, DWORD style, HWND parent) {
    // A class name can be registered only once, so the three windows share this one registration.
    static const ATOM windowClass = [] {
        WNDCLASSEXW plain;
        plain.lpszClassName = L"Filled";
        return RegisterClassExW(&plain);
    }();
    const HWND window = windowClass
                            ? CreateWindowExW(exStyle, L"Filled", L"", style | WS_VISIBLE, 0, 0, kScreen.cx, kScreen.cy, parent)
                            : nullptr;
    std::ranges::fill(Standin::GetWindowPixels(window)->pixels, color);
    return window;
}

// A new video frame on the whole screen, with a see-through window above it.
void ShowFrame(benchmark::State& state) {
    Standin::SetMonitors({{.area = {0, 0, kScreen.cx, kScreen.cy}, .work = {0, 0, kScreen.cx, kScreen.cy}}});
    const HWND player = ShowFilled(kVideoColor, 0, WS_POPUP, nullptr);
    const HWND video = ShowFilled(kVideoColor, 0, WS_CHILD, player);
    ShowFilled(kOverlayColor, WS_EX_LAYERED, WS_POPUP, player);
    for (auto _ : state) {
        InvalidateRect(video, nullptr, FALSE);
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
    // Takes the video with it as its child and the overlay as a popup it owns, so no window is
    // left for the next repetition.
    DestroyWindow(player);
}

void PaintWithCairo(benchmark::State& state) {
    const auto makeSurface = [](uint32_t color) {
        cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, kScreen.cx, kScreen.cy);
        std::fill_n(reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface)), kScreen.cx * kScreen.cy, color);
        cairo_surface_mark_dirty(surface);
        return surface;
    };
    cairo_surface_t* const surfaces[] = {makeSurface(0), makeSurface(kVideoColor), makeSurface(kOverlayColor)};
    cairo_t* const screen = cairo_create(surfaces[0]);
    for (auto _ : state) {
        cairo_set_operator(screen, CAIRO_OPERATOR_SOURCE);
        cairo_set_source_surface(screen, surfaces[1], 0, 0);
        cairo_paint(screen);
        // The video is opaque and can be copied with SOURCE; the overlay needs OVER to let it
        // shine through.
        cairo_set_operator(screen, CAIRO_OPERATOR_OVER);
        cairo_set_source_surface(screen, surfaces[2], 0, 0);
        cairo_paint(screen);
    }
    cairo_destroy(screen);
    for (cairo_surface_t* const surface : surfaces) cairo_surface_destroy(surface);
}

const Goal kShowFrame("compose-full-screen", ShowFrame, PaintWithCairo, 1.3);

}  // namespace
