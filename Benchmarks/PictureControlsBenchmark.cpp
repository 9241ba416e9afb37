/*
 * Times two picture controls against Cairo copying a picture of the same size. RepaintPicture
 * loads a file once and then only repaints; PresentFrame hands over a new frame in every turn, so
 * its reference copies the memory too. ControlWindow gives each control a window to fill, and one
 * known colour tells whether the picture arrived.
 */
#include "Benchmarks/Goals.h"
#include "Client/Skia/SaveBitmap.h"
#include "Client/YW/Framework.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Controls/Images/PresentImage.h"
#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Standin.h"

#include <cairo.h>

#include <cstring>
#include <filesystem>

namespace {

constexpr SIZE kSize{1280, 720};
constexpr ARGB kColor = 0xFF336699;
constexpr ElementLayout kWindow{.kind = Kind::Popup, .size = kSize, .background = {.color = 0xFF202020}};

std::vector<uint32_t> MakePixels() {
    return std::vector<uint32_t>(kSize.cx * kSize.cy, kColor);
}

// A shown window that one control fills.
template <class Interface>
class ControlWindow {
public:
    ControlWindow() {
        zv_meta::yw::UIElement builder(kWindow);
        builder.Build(nullptr);
        control->SetFillParent(TRUE);
        control->Create(builder.GetRoot(), nullptr);
        builder.GetRoot()->GetHwnd(&m_handle);
        builder.GetRoot()->Show(SW_SHOW);
    }
    ~ControlWindow() { DestroyWindow(m_handle); }

    void Paint() { UpdateWindow(m_handle); }
    bool ShowsPicture() {
        Paint();
        // Looks at the last pixel, at 1279, 719. The window's background is 0xFF202020, so kColor
        // there means that the picture reaches the far corner.
        return Standin::GetWindowPixels(m_handle)->At(kSize.cx - 1, kSize.cy - 1) == kColor;
    }

    // Made before the constructor's body runs, which already uses it.
    const CComPtr<Interface> control = Util::YW::Make<Interface>(Interface::ClassId);

private:
    HWND m_handle = nullptr;
};

void RepaintPicture(benchmark::State& state) {
    const std::wstring file = (std::filesystem::temp_directory_path() / "repaint-picture.png").wstring();
    SaveBitmapFile({kSize.cx, kSize.cy, MakePixels()}, PictureFormat::Png, file.c_str());
    ControlWindow<IZVImageStatic> window;
    window.control->SetUrl(file.c_str());
    // The picture need not be there when SetUrl returns, so messages are pumped until it shows.
    // The loop below then measures no loading.
    const bool isShown = Standin::PumpUntil([&] { return window.ShowsPicture(); });
    // Deleted before the check, so the file goes away on failure too.
    DeleteFileW(file.c_str());
    if (!isShown) return state.SkipWithError("no picture");
    for (auto _ : state) {
        window.control->Repaint();
        window.Paint();
    }
}

void PresentFrame(benchmark::State& state) {
    ControlWindow<IZVPresentImageStatic> window;
    const auto producer = QueryFor<IZVVideoPresent>(window.control);
    const std::vector<uint32_t> frame = MakePixels();
    for (auto _ : state) {
        producer->PresentBits(frame.data(), kSize.cx, kSize.cy);
        Standin::PumpMessages();
        window.Paint();
    }
    if (!window.ShowsPicture()) state.SkipWithError("no picture");
}

// With true, each turn first copies 1280 * 720 * 4 = 3'686'400 bytes, the price of taking over a
// producer's frame.
template <bool copiesMemoryFirst>
void CopyWithCairo(benchmark::State& state) {
    std::vector<uint32_t> frame = MakePixels(), from = MakePixels(), to = MakePixels();
    const auto surfaceOver = [](std::vector<uint32_t>& pixels) {
        // Cairo draws straight on the vector's memory without a copy, so the vectors must outlive
        // their surfaces and must not grow.
        return cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_ARGB32, kSize.cx,
                                                   kSize.cy, kSize.cx * 4);
    };
    cairo_surface_t *const source = surfaceOver(from), *const target = surfaceOver(to);
    cairo_t* const context = cairo_create(target);
    cairo_set_operator(context, CAIRO_OPERATOR_SOURCE);
    cairo_set_source_surface(context, source, 0, 0);
    for (auto _ : state) {
        if (copiesMemoryFirst) std::memcpy(from.data(), frame.data(), frame.size() * 4);
        cairo_paint(context);
        // Makes the compiler treat the painted memory as read, so the work counts as used.
        benchmark::ClobberMemory();
    }
    cairo_destroy(context);
    cairo_surface_destroy(target);
    cairo_surface_destroy(source);
}

const Goal kRepaint("repaint-picture", RepaintPicture, CopyWithCairo<false>, 1.3);
const Goal kPresent("present-frame", PresentFrame, CopyWithCairo<true>, 2);

}  // namespace
