#include "Src/YWWrapper/ModalScope.h"

#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#include <algorithm>

namespace {

std::vector<HWND>& Windows() {
    static std::vector<HWND> windows;
    return windows;
}

// The running ones, the innermost last.
std::vector<CModalScope*>& Scopes() {
    static std::vector<CModalScope*> scopes;
    return scopes;
}

bool BelongsTo(HWND window, HWND other) {
    while (window && window != other) window = GetWindow(window, GW_OWNER);
    return window;
}

}  // namespace

CModalScope::CModalScope(HWND owner, HWND window) : m_owner(owner), m_window(window) {
    for (const HWND other : std::vector(Windows()))  // a drag that ends now may bring new ones
        if (other != owner && IsWindowEnabled(other) && Blocks(other)) Disable(other);
    EnableWindow(window, TRUE);  // made while another dialog was waiting
    Scopes().push_back(this);
    KeepInFront();
}

// The innermost does not always end first: the quote editor can close under a message.
CModalScope::~CModalScope() {
    std::erase(Scopes(), this);
    for (const HWND window : m_waiting) Release(window);
    if (IsWindowEnabled(m_owner)) Release(m_owner);
}

// A dialog of the system or of the client is not the module's to stop, even when a question of the module stood over it.
bool CModalScope::Blocks(HWND window) const {
    return std::ranges::count(Windows(), window) && !(m_window && BelongsTo(window, m_window));
}

// It goes on waiting for another dialog that would have stopped it, too.
void CModalScope::Release(HWND window) {
    const auto other = std::ranges::find_if(Scopes(), [=](const CModalScope* each) { return each->Blocks(window); });
    if (other == Scopes().end())
        EnableWindow(window, TRUE);
    else
        (*other)->Disable(window);
}

void CModalScope::Disable(HWND window) {
    EnableWindow(window, FALSE);
    m_waiting.push_back(window);
}

// One of the system's is the only window over its owner that takes input.
HWND CModalScope::GetDialog() const {
    if (m_window) return IsWindow(m_window) ? m_window : nullptr;
    HWND window = m_owner ? GetTopWindow(nullptr) : nullptr;
    while (window && (GetWindow(window, GW_OWNER) != m_owner || !IsWindowVisible(window) || !IsWindowEnabled(window)))
        window = GetWindow(window, GW_HWNDNEXT);
    return window;
}

HWND CModalScope::FindDialog() {
    HWND dialog = nullptr;
    for (auto scope = Scopes().rbegin(); scope != Scopes().rend() && !dialog; ++scope) dialog = (*scope)->GetDialog();
    return dialog;
}

void CModalScope::CloseOver(HWND window) {
    for (const CModalScope* scope : std::vector<CModalScope*>(Scopes().rbegin(), Scopes().rend())) {
        if (!std::ranges::count(Scopes(), scope) || !BelongsTo(scope->m_owner, window)) continue;
        if (const HWND dialog = scope->GetDialog(); IsWindowVisible(dialog)) SendMessageW(dialog, WM_CLOSE, 0, 0);
    }
}

// What is made over a window that waits waits with it.
void CModalScope::AddWindow(HWND window, HWND owner) {
    std::erase_if(Windows(), [](HWND other) { return !IsWindow(other); });
    Windows().push_back(window);
    const auto scope = std::ranges::find_if(Scopes(), [=](const CModalScope* each) {
        return owner && (owner == each->m_owner || std::ranges::count(each->m_waiting, owner));
    });
    if (scope != Scopes().end()) (*scope)->Disable(window);
    KeepInFront();
}

bool CModalScope::HasMade(HWND window, HWND owner) {
    return std::ranges::count(Windows(), window) && BelongsTo(window, owner);
}

void CModalScope::DestroyWindows() {
    for (const HWND window : std::vector(Windows())) DestroyWindow(window);
}

void CModalScope::KeepInFront() {
    const HWND dialog = FindDialog();
    if (!dialog) return;
    const bool amongTopmost = std::ranges::any_of(
        Windows(), [](HWND window) { return IsWindowVisible(window) && (GetWindowLongW(window, GWL_EXSTYLE) & WS_EX_TOPMOST); });
    SetWindowPos(dialog, amongTopmost ? HWND_TOPMOST : HWND_TOP, 0, 0, 0, 0,
                 SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}
