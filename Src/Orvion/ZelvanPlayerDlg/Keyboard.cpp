#include "Src/Orvion/ZelvanPlayerDlg/Keyboard.h"

#include "Client/YW/Framework.h"
#include "Client/YW/Webkit.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Windows/Desktop.h"

namespace {

bool IsText(IYWElement* element) {
    return QueryFor<IYWEdit>(element) != nullptr;
}

bool IsPage(IYWElement* element) {
    return QueryFor<IYWWebkit>(element) != nullptr;
}

HWND WindowOf(IYWElement* element) {
    HWND window{};
    if (element) element->GetHwnd(&window);
    return window;
}

// The box in which a text is written also holds its buttons.
bool IsCursorInInputOf(IYWElement* text) {
    if (!IsText(text) || WindowFromPoint(GetCursorPoint()) != WindowOf(text)) return false;
    CComPtr<IYWElement> box = text;
    const auto isButton = [](IYWElement* element) { return QueryFor<IYWButton>(element) != nullptr; };
    while (box && std::ranges::none_of(GetChildren(QueryFor<IYWFrame>(box)), isButton)) {
        CComPtr<IYWElement> parent;
        box->GetParent(&parent);
        box = parent;
    }
    return IsCursorOver(box);
}

}  // namespace

bool Keyboard::IsWriting() const {
    return IsText(m_writer);
}

bool Keyboard::Take(UINT message, WPARAM wParam, LPARAM lParam, ICtrl& media) {
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK || message == WM_RBUTTONDOWN)
        OnPress();
    else
        FollowWriter();
    if (message == WM_LBUTTONUP) FollowWriterSoon();  // the click may open a text
    if (message == WM_KEYDOWN && wParam == VK_ESCAPE && m_player.Find<IBarPopups>()->CloseInputPopups()) return true;
    return IsForPlay(message, wParam) && media.ForwardMessage(message, wParam, lParam) == 0;
}

// By now the system has moved the focus to the pressed window.
void Keyboard::OnPress() {
    RememberWriter();
    IBarPopups& popups = *m_player.Find<IBarPopups>();
    const bool isElsewhere = !popups.IsCursorInInputPopup() && !IsCursorInInputOf(m_writer);
    if (!isElsewhere || !Owns(WindowFromPoint(GetCursorPoint()))) return;
    EndWriting();
    popups.CloseInputPopups();
}

void Keyboard::EndWriting() {
    RememberWriter();
    const CComPtr<IYWElement> writer = std::exchange(m_writer, nullptr);
    const HWND focus = GetFocus();
    if (const auto window = Util::YW::WindowFromHandle(WindowOf(writer))) window->SetFocus();  // and no element of it
    if (GetFocus() != focus) SetFocus(focus);
}

bool Keyboard::IsForPlay(UINT message, WPARAM wParam) {
    if (message == WM_MOUSEWHEEL) return WindowFromPoint(GetCursorPoint()) == m_player.GetPlayCtrlHwnd();
    BOOL pluginActive = FALSE;
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->GetActiveFlag(&pluginActive);
    if (GetFocus() && !Owns(GetFocus()) && !pluginActive) return false;
    const CComPtr<IYWElement> focused = GetFocusedElement();
    return IsText(focused) ? wParam == VK_ESCAPE : wParam != VK_RETURN || !IsPage(focused);
}

// What the client opens over the player is not among them.
bool Keyboard::Owns(HWND window) const {
    while (GetWindowLongW(window, GWL_STYLE) & WS_CHILD) window = GetParent(window);
    return CModalScope::HasMade(window, m_player.GetHwnd());
}

bool Keyboard::RememberWriter() {
    const CComPtr<IYWElement> focused = GetFocusedElement();
    if (!(IsText(focused) || IsPage(focused)) || !Owns(GetFocus())) return false;
    m_writer = focused;
    return true;
}

void Keyboard::FollowWriter() {
    BOOL shown = FALSE;
    if (!RememberWriter() && m_writer) m_writer->IsShown(&shown);
    if (shown && IsWindowEnabled(m_player.GetHwnd()) && Owns(GetFocus())) m_writer->SetFocus();
}

void Keyboard::FollowWriterSoon() {
    zv_async::PostTask(m_alive.Guard([this] { FollowWriter(); }));
}
