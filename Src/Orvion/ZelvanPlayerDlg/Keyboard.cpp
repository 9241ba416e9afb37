// Whose the keys are while neither a menu nor a dialog is open: the text's that is being written, else the player's.
//
// A text is being written from the moment when it gets the caret until it is sent, or until a press elsewhere in the player's
// windows. Whatever else takes the focus away, it comes back to the text. A web page that was clicked has it in the same way.
#include "Client/YW/Framework.h"
#include "Client/YW/Webkit.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

// The live plug-in's own window then counts as the player's.
bool IsPluginActive() {
    BOOL active = FALSE;
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->GetActiveFlag(&active);
    return active;
}

}  // namespace

bool CZelvanPlayerDlg::TakeMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CComPtr<ICtrl> media = GetMediaCtrl();
    if (!media || !IsWindowEnabled(m_hWnd)) return false;
    const auto isTaken = [&] { return media->ForwardMessage(message, wParam, lParam) == 0; };
    if (message == WM_MOUSEWHEEL) return WindowFromPoint(GetCursorPoint()) == GetPlayCtrlHwnd() && isTaken();

    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK || message == WM_RBUTTONDOWN)
        OnPress();
    else
        FollowWriter();
    if (message == WM_LBUTTONUP) FollowWriterSoon();  // the click may open a text

    if (GetFocus() && !Owns(GetFocus()) && !IsPluginActive()) return false;
    if (message == WM_KEYDOWN && wParam == VK_ESCAPE && Require<IBarPopups>().CloseInputPopup()) return true;
    const CComPtr<IYWElement> focused = GetFocusedElement();
    if (wParam != VK_ESCAPE && QueryFor<IYWEdit>(focused)) return false;
    if (wParam == VK_RETURN && QueryFor<IYWWebkit>(focused)) return false;
    return isTaken();
}

// By now the system has moved the focus to the pressed window.
void CZelvanPlayerDlg::OnPress() {
    RememberWriter();
    const POINT point = GetCursorPoint();
    IBarPopups& popups = Require<IBarPopups>();
    if (!Owns(WindowFromPoint(point)) && !IsPluginActive()) return;
    if (IsInInput(point) || popups.HasInputPopup(/*underCursor=*/true)) return;
    EndWriting();
    popups.CloseInputPopup();
}

// The box in which a text is written also holds its buttons.
bool CZelvanPlayerDlg::IsInInput(POINT point) const {
    if (!IsWriting() || WindowFromPoint(point) != m_writer.GetHostHwnd()) return false;
    const auto isButton = [](IYWElement* element) { return QueryFor<IYWButton>(element) != nullptr; };
    CComPtr<IYWElement> box = m_writer.Get();
    while (box && std::ranges::none_of(GetChildren(QueryFor<IYWFrame>(box)), isButton)) {
        CComPtr<IYWElement> parent;
        box->GetParent(&parent);
        box = parent;
    }
    return IsCursorOver(box);
}

// What the client opens over the player is not among them.
bool CZelvanPlayerDlg::Owns(HWND window) const {
    while (GetWindowLongW(window, GWL_STYLE) & WS_CHILD) window = GetParent(window);
    return CModalScope::HasMade(window, m_hWnd);
}

bool CZelvanPlayerDlg::IsWriting(bool alsoHidden) const {
    return QueryFor<IYWEdit>(m_writer.Get()) && (alsoHidden || m_writer.IsShown());
}

void CZelvanPlayerDlg::EndWriting() {
    RememberWriter();
    const HWND focus = GetFocus();
    if (const auto window = Util::YW::WindowFromHandle(m_writer.GetHostHwnd())) window->SetFocus();  // and no element of it
    if (GetFocus() != focus) SetFocus(focus);
    m_writer.Release();
}

bool CZelvanPlayerDlg::RememberWriter() {
    const CComPtr<IYWElement> focused = GetFocusedElement();
    return (QueryFor<IYWEdit>(focused) || QueryFor<IYWWebkit>(focused)) && Owns(GetFocus()) && m_writer.Attach(focused);
}

void CZelvanPlayerDlg::FollowWriter() {
    if (!RememberWriter() && m_writer.IsShown() && IsWindowEnabled(m_hWnd) && Owns(GetFocus())) m_writer.SetFocus();
}

void CZelvanPlayerDlg::FollowWriterSoon() {
    zv_async::PostTask(m_alive.Guard([this] { FollowWriter(); }));
}
