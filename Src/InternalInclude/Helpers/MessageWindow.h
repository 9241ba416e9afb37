// A hidden window that brings messages from any thread to functions on the thread that made it.
#pragma once

#include "Windows/Desktop.h"

#include <functional>
#include <map>
#include <optional>
#include <vector>

namespace Helpers::GUI {

class MessageWindow {
public:
    // Without an answer the message goes on to the next handler, at last to the default procedure.
    using Handler = std::function<std::optional<LRESULT>(WPARAM wParam, LPARAM lParam)>;

    MessageWindow() = default;
    MessageWindow(const MessageWindow&) = delete;
    MessageWindow& operator=(const MessageWindow&) = delete;
    ~MessageWindow() { DestroyWindow(); }

    // Answers whether there is a window now. A second call keeps the first window.
    BOOL Create(const wchar_t* title = L"");
    void DestroyWindow();
    void AddMessageHandler(UINT message, Handler handler) { m_handlers[message].push_back(std::move(handler)); }
    HWND GetHandle() const { return m_window; }

private:
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    HWND m_window = nullptr;
    std::map<UINT, std::vector<Handler>> m_handlers;
};

}  // namespace Helpers::GUI
