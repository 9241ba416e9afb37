/*
 * Answers questions about the surroundings of the process from three sources: a stored command
 * line, the environment, and the window table. The setters in Standin change what the queries tell
 * afterwards. The owner process of a window is kept as a property of that window, so it needs no
 * table here.
 */
#include "Windows/Neighbours.h"

#include "Windows/Messages.h"
#include "Windows/Process.h"
#include "Windows/Text.h"
#include "Windows/WindowTable.h"

namespace {

constexpr const wchar_t* kProcessProperty = L"ProcessId";
std::vector<std::wstring> commandLine{L"Zelvan.exe"};

}  // namespace

std::vector<std::wstring> GetCommandLineItems() {
    return commandLine;
}

void Standin::SetCommandLineItems(std::vector<std::wstring> items) {
    commandLine = std::move(items);
}

std::wstring GetUserNameW() {
    // The variable may be unset, for instance in a bare service environment.
    const char* const name = std::getenv("USER");
    return FromUtf8(name ? name : "user");
}

HWND FindWindowW(const wchar_t* className) {
    for (const Window* window : WindowTable::Desktop().children)
        if (CompareIgnoreCase(window->className.c_str(), className) == 0) return window->handle;
    return nullptr;
}

void EnumChildWindows(HWND parent, const std::function<void(HWND)>& visit) {
    // The handles are copied first, because a visitor may destroy or reorder windows. Children of
    // a child are collected after its own visit, and one that died in it has none.
    std::vector<HWND> children;
    if (const WindowRef window = WindowTable::FindOwn(parent))
        for (const Window* child : window->children) children.push_back(child->handle);
    for (const HWND child : children) {
        visit(child);
        EnumChildWindows(child, visit);
    }
}

DWORD GetWindowProcessId(HWND window) {
    const auto id = static_cast<DWORD>(reinterpret_cast<uintptr_t>(GetPropW(window, kProcessProperty)));
    // A missing property reads as 0. A live window then belongs to this process, while a dead one
    // keeps the 0.
    return id || !IsWindow(window) ? id : GetCurrentProcessId();
}

void Standin::SetWindowProcessId(HWND window, DWORD id) {
    SetPropW(window, kProcessProperty, reinterpret_cast<void*>(uintptr_t{id}));
}

// No window here keeps its caller waiting.
LRESULT SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT) {
    return SendMessageW(window, message, wParam, lParam);
}

BOOL GetWindowPlacement(HWND handle, WINDOWPLACEMENT* placement) {
    const WindowRef window = WindowTable::FindOwn(handle);
    if (!window || !placement) return FALSE;
    // While the window is maximized, its current place is not the one it returns to.
    placement->rcNormalPosition = IsZoomed(handle) ? window->normalPlace : window->place;
    return TRUE;
}
