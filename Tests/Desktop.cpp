#include "Tests/Desktop.h"

#include "Client/YW/Framework.h"
#include "Windows/Text.h"

#include <filesystem>
#include <iostream>

DesktopTest::DesktopTest() {
    Standin::FreezeClock();
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}}});
}

void DesktopTest::TearDown() {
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
        ADD_FAILURE() << "the table makes no window";
        return nullptr;
    }
    SetWindowPos(handle, nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    window->Show(SW_SHOW);
    Standin::PumpMessages();
    return window;
}

CComPtr<IYWElement> DesktopTest::FindElement(const wchar_t* name) {
    for (const HWND handle : Standin::GetWindowOrder()) {
        const CComPtr<IYWWnd> window = IsWindowVisible(handle) ? Util::YW::WindowFromHandle(handle) : nullptr;
        if (!window) continue;
        CComBSTR own;
        window->GetName(&own);
        if (own == CComBSTR(name)) return window;
        CComPtr<IYWElement> element;
        if (window->FindChild(name, &element) == S_OK) return element;
    }
    return nullptr;
}

RECT DesktopTest::RectOf(const wchar_t* name) {
    RECT rect;
    const CComPtr<IYWElement> element = FindElement(name);
    if (element)
        element->GetScreenRect(&rect);
    else
        ADD_FAILURE() << "no shown window has an element " << ToUtf8(name);
    return rect;
}

POINT DesktopTest::CenterOf(const wchar_t* name) {
    const RECT rect = RectOf(name);
    return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
}

void DesktopTest::Mouse(Target target, std::initializer_list<UINT> presses) {
    const POINT point = PointOf(target);
    Standin::SendMouse(WM_MOUSEMOVE, point);
    for (const UINT message : presses) Standin::SendMouse(message, point);
    Standin::PumpMessages();
}

void DesktopTest::Wheel(Target target, int notches) {
    Hover(target);
    Standin::SendMouse(WM_MOUSEWHEEL, PointOf(target), notches * 120);
    Standin::PumpMessages();
}

void DesktopTest::Press(int key) {
    Standin::SendKey(WM_KEYDOWN, key);
    Standin::SendKey(WM_KEYUP, key);
    Standin::PumpMessages();
}

void DesktopTest::Type(const wchar_t* text) {
    Standin::SendText(text);
    Standin::PumpMessages();
}
