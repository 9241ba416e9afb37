#include "Src/Orvion/CtrlBar/BarPopup.h"

#include "Client/Corva/Corva.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Framework.h"

namespace {

constexpr UINT kWatchTimer = 2, kWatchMs = 200;
constexpr LONG kAboveAnchor = 30;

}  // namespace

void CBarPopup::ShowAbove(IYWElement* anchor) {
    m_anchor = anchor;
    if (!anchor) return;
    if (!m_pWnd) {
        HWND owner{};
        anchor->GetHwnd(&owner);
        if (!CreateFromLayout(owner, m_layout)) return;
        ModifyStyleEx(0, WS_EX_TOOLWINDOW);
        ListenWindowEvents();
        OnCreated();
    }
    OnShown();
    Place();
    if (!IsWindowVisible()) ShowWindow(SW_SHOWNOACTIVATE);
    SetCtrlPopWndVisible(true);
    if (const auto media = ZV_GetMainMediaCtrl()) media->SetPopupState(L"PopWnd", 1);
    SetInterval(kWatchTimer, kWatchMs);
}

void CBarPopup::Hide() {
    KillTimer(kWatchTimer);
    if (!IsWindowVisible()) return;
    ShowWindow(SW_HIDE);
    SetCtrlPopWndVisible(false);
    if (const auto media = ZV_GetMainMediaCtrl()) media->SetPopupState(L"PopWnd", 0);
}

void CBarPopup::Place() {
    RECT anchor;
    m_anchor->GetScreenRect(&anchor);
    const RECT popup = GetWindowRect();
    const LONG bottom = anchor.top - Util::YW::DPI::ScaleY(kAboveAnchor);
    SetWindowPos(m_hWnd, HWND_TOPMOST, (anchor.left + anchor.right - Width(popup)) / 2, bottom - Height(popup), 0, 0,
                 SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

// The gap between the popup and its button counts as inside.
bool CBarPopup::IsCursorNear() const {
    POINT cursor;
    GetCursorPos(&cursor);
    RECT anchor;
    m_anchor->GetScreenRect(&anchor);
    RECT popup = GetWindowRect();
    popup.bottom = std::max(popup.bottom, anchor.top);
    return PtInRect(&anchor, cursor) || PtInRect(&popup, cursor);
}

void CBarPopup::OnTimer(UINT id) {
    if (id == kWatchTimer && !IsCursorNear() && !IsHeld()) Hide();
}
