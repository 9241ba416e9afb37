/*
 * Prepares the desktop that window tests run on and clears it afterwards. The constructor stops
 * the clock and sets one monitor, Show builds a window from a layout table, and TearDown destroys
 * what is left.
 */
#include "Tests/Desktop.h"

#include <filesystem>
#include <iostream>

DesktopTest::DesktopTest() {
    Standin::FreezeClock();
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}});
}

void DesktopTest::TearDown() {
    // The picture must be taken before the windows are destroyed below.
    if (HasFailure()) {
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        const auto picture =
            std::filesystem::path(ORVION_PICTURES) / (std::string(test.test_suite_name()) + "." + test.name() + ".png");
        std::filesystem::create_directories(picture.parent_path());
        if (Standin::SaveScreenshot(picture)) std::cout << "The desktop at the end: " << picture.string() << '\n';
    }
    for (const HWND window : Standin::GetWindowOrder()) DestroyWindow(window);
}

CComPtr<IYWWnd> DesktopTest::Show(const ElementLayout& layout, POINT corner) {
    zv_meta::yw::UIElement builder(layout);
    EXPECT_TRUE(builder.Build(nullptr));
    const auto window = QueryFor<IYWWnd>(builder.GetRoot());
    HWND handle{};
    if (!window || FAILED(window->GetHwnd(&handle))) {
        // Reported as a failure with a null result, so a caller that goes on must expect null.
        ADD_FAILURE() << "the table makes no window";
        return nullptr;
    }
    // Only moves the window, which keeps the size its table gave it.
    SetWindowPos(handle, nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    window->Show(SW_SHOW);
    Standin::PumpMessages();
    return window;
}
