#include "Src/InternalInclude/Helpers/MessageWindow.h"

#include "Src/InternalInclude/Helpers/ModuleHold.h"

namespace Helpers::GUI {

BOOL MessageWindow::Create(const wchar_t* title) {
    if (::IsWindow(m_window)) return TRUE;
    // All message windows share the class, so only the first registration counts.
    static constexpr wchar_t kClassName[] = L"{9A4D69C6-D57B-452c-B40D-45AA32580B1E}";
    const WNDCLASSEXW windowClass{.lpfnWndProc = Procedure, .lpszClassName = kClassName};
    if (RegisterClassExW(&windowClass)) AtUnload([] { UnregisterClassW(kClassName, nullptr); });
    m_window = CreateWindowExW(0, kClassName, title, WS_POPUP, 0, 0, 0, 0, HWND_MESSAGE);
    SetWindowLongW(m_window, GWL_USERDATA, reinterpret_cast<LONG_PTR>(this));
    return ::IsWindow(m_window);
}

void MessageWindow::DestroyWindow() {
    ::DestroyWindow(m_window);
    m_window = nullptr;
}

LRESULT MessageWindow::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (auto* self = reinterpret_cast<MessageWindow*>(GetWindowLongW(window, GWL_USERDATA))) {
        const auto found = self->m_handlers.find(message);
        // A copy, because a handler may end the window or add others.
        const auto handlers = found == self->m_handlers.end() ? std::vector<Handler>() : found->second;
        for (const Handler& handler : handlers) {
            if (const std::optional<LRESULT> result = handler(wParam, lParam)) return *result;
            if (!::IsWindow(window)) return 0;
        }
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

}  // namespace Helpers::GUI
