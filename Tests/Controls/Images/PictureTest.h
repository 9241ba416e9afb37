// A grey window with one picture control of 300 x 200 at its corner, and picture files to show in it.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Larder/WidgetCaches.h"
#include "Client/YW/Framework.h"
#include "Host/Examples/Pictures.h"
#include "Tests/Desktop.h"
#include "Windows/Direct3D.h"
#include "Windows/Files.h"

#include <cairo.h>

#include <filesystem>
#include <fstream>

constexpr ARGB kGrey = 0xFF808080, kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kBlack = 0xFF000000;

// Compares blue, green and red with a tolerance of 6 each for rounding and blending; alpha is left
// out.
MATCHER_P(IsAbout, color, "") {
    return std::ranges::all_of(std::array{0, 8, 16}, [&](int shift) {
        return std::abs(static_cast<int>(arg >> shift & 0xFF) - static_cast<int>(color >> shift & 0xFF)) <= 6;
    });
}

// Stripes of the same width, from left to right or from the top down.
inline std::string StripesPicture(SIZE size, std::vector<ARGB> colors, bool down = false) {
    return DrawPng(size, [&](cairo_t* context) {
        // Kept as a fraction, so stripes that do not divide evenly still fill the whole picture.
        const double step = static_cast<double>(down ? size.cy : size.cx) / colors.size();
        for (size_t i = 0; i < colors.size(); ++i) {
            SetSourceColor(context, colors[i]);
            cairo_rectangle(context, down ? 0 : i * step, down ? i * step : 0, down ? size.cx : step, down ? step : size.cy);
            cairo_fill(context);
        }
    });
}

inline void LoseDevice() {
    Standin::RemoveGraphicsDevices();
    Standin::LoseDirect2DResources();
}

template <class Interface>
class PictureTest : public DesktopTest {
protected:
    static constexpr ElementLayout kWindow{.kind = Kind::Popup, .size = {500, 400}, .background = {.color = kGrey}};

    // In place of the control that is there.
    void MakeControl(SIZE size = {300, 200}) {
        // An existing window is kept, so a test that changes the display scale afterwards must
        // release it first to get one made for that scale.
        if (!window) window = Show(kWindow);
        if (control) control->Destroy();
        control = Util::YW::Make<Interface>(Interface::ClassId);
        control->SetSize(size.cx, size.cy);
        control->Create(window, nullptr);
    }

    std::wstring WriteFile(const std::string& bytes) {
        // A new name for each file makes it a new source, even when the bytes are the same as
        // before.
        const std::wstring path = GetAppDataPath().Str() + L"picture" + std::to_wstring(++m_files);
        std::filesystem::create_directories(NativePath(GetAppDataPath()));
        // The temporary stream closes at the end of this statement, so the file is complete before
        // its path is returned.
        std::ofstream(NativePath(path.c_str()), std::ios::binary) << bytes;
        return path;
    }
    std::wstring Stripes(SIZE size, std::vector<ARGB> colors, bool down = false) {
        return WriteFile(StripesPicture(size, std::move(colors), down));
    }

    // Paints, lets the workers finish what that has started, and paints again.
    void Settle() {
        // One painting may start a load whose result needs another painting, hence more than one
        // round.
        for (int round = 0; round < 3; ++round) {
            Standin::ComposeDesktop();
            Advance(1);
        }
    }
    // Asks for a new painting first, for changes that may not bring one by themselves.
    ARGB RepaintedAt(POINT point) {
        control->Repaint();
        return PixelAt(point);
    }
    // The key under which the caches keep a window's entries.
    HWND Handle() {
        HWND handle{};
        window->GetHwnd(&handle);
        return handle;
    }
    SIZE ControlSize() {
        SIZE size;
        control->GetSize(&size);
        return size;
    }
    static void SetDisplayScale(float scale) {
        Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = scale}});
    }

    CComPtr<IYWWnd> window;
    CComPtr<Interface> control;

private:
    int m_files = 0;
};

// The same test with textures and with Direct2D.
template <class Fixture>
class OnBothRoads : public Fixture, public testing::WithParamInterface<bool> {
protected:
    // Base constructors run first, so the level is set before a derived constructor or SetUp makes
    // a control. GetParam already works here because the parameter is set before the fixture is
    // built.
    OnBothRoads() { Standin::SetAnswer(L"GetDirect2DLevel", HasDirect2D() ? 2 : 0); }
    bool HasDirect2D() const { return GetParam(); }
};

// The empty prefix and the lambda give test names that end in the road, such as /Direct2D, in
// place of a bare index.
#define RUN_ON_BOTH_ROADS(Suite) \
    INSTANTIATE_TEST_SUITE_P(, Suite, testing::Bool(), [](const auto& road) { return road.param ? "Direct2D" : "Textures"; })
