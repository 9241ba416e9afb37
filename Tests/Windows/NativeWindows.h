// A test with a stopped clock and plain windows whose handlers the test gives.
#pragma once

#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

class NativeWindows : public testing::Test {
protected:
    NativeWindows() {
        Standin::FreezeClock();
        WNDCLASSEXW windowClass;
        windowClass.lpszClassName = L"Native";
        windowClass.lpfnWndProc = Procedure;
        // Later tests register the class again, so the result is not checked.
        RegisterClassExW(&windowClass);
    }
    ~NativeWindows() override {
        for (const HWND window : Standin::GetWindowOrder()) DestroyWindow(window);
        // The map and the filter outlive the test object, so both are emptied here for the next
        // test.
        handlers.clear();
        Standin::SetMessageFilter(nullptr);
    }

    struct Options {
        RECT place{0, 0, 100, 100};
        HWND parent{};
        DWORD style = WS_POPUP;
        DWORD exStyle = 0;
    };
    HWND Make(const Options& options) {
        const RECT& place = options.place;
        return CreateWindowExW(options.exStyle, L"Native", L"", options.style, place.left, place.top, Width(place), Height(place),
                               options.parent);
    }

    using Handler = std::function<LRESULT(WPARAM, LPARAM)>;
    // Replaces an earlier handler for the same window and message.
    void Handle(HWND window, UINT message, Handler handler) { handlers[{window, message}] = std::move(handler); }
    void On(HWND window, UINT message, std::function<void(WPARAM)> handler) {
        // Answers 0 for the handler, so DefWindowProcW does not see the message.
        Handle(window, message, [=](WPARAM wParam, LPARAM) { return handler(wParam), 0; });
    }

private:
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        const auto found = handlers.find({window, message});
        // Messages without a handler go the usual way, as do those sent during CreateWindowExW,
        // before a test knows the new window.
        if (found == handlers.end()) return DefWindowProcW(window, message, wParam, lParam);
        // Calls a copy, so the handler may replace its own entry while it runs.
        return Handler(found->second)(wParam, lParam);
    }
    static inline std::map<std::pair<HWND, UINT>, Handler> handlers;
};
