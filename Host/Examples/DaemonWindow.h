// The client's hidden window, which the player asks for one window or for many.
#pragma once

#include "Windows/Desktop.h"

struct IOrvionModel;

class DaemonWindow {
public:
    static constexpr WPARAM kToSingleWindow = 439, kToManyWindows = 440;

    explicit DaemonWindow(IOrvionModel& model);
    ~DaemonWindow();
    DaemonWindow(const DaemonWindow&) = delete;
    DaemonWindow& operator=(const DaemonWindow&) = delete;

private:
    HWND m_window = nullptr;
};
