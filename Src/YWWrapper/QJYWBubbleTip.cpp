#include "Src/YWWrapper/QJYWBubbleTip.h"

#include "Client/Fundus/Assert.h"
#include "Client/YW/Framework.h"
#include "Windows/Tray.h"

namespace {

constexpr UINT kFollowTimer = 201, kFollowMs = 500;
constexpr LONG kLeastWidth = 150, kHeight = 44, kRoom = 24;
constexpr DWORD kColor = 0xFF3A3A44;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"BubbleTip", .size = {kLeastWidth, kHeight}, .transparent = true, .children = {
        {.kind = Kind::Static, .anchor = Anchor::BottomCenter, .text = L"▼", .textColor = kColor, .font = {9}},
        {.margin = {0, 0, 0, 8}, .fillParent = true, .background = {.color = kColor, .corners = {6, 6}}, .children = {
            {.kind = Kind::Static, .name = L"text", .anchor = Anchor::Center, .textColor = 0xFFEEEEEE, .font = {9}},
        }},
    }};
// clang-format on

}  // namespace

void CQJYWBubbleTip::Show(HWND trayWindow, const CString& text, HWND reference) {
    if (!IsWindow(trayWindow)) {
        QK_FAIL(L"m_hWndTray");
        return;
    }
    if (!m_pWnd) {
        if (!CreateFromLayout(nullptr, kLayout)) return;
        ModifyStyleEx(0, WS_EX_TOOLWINDOW);
        m_text.Attach(m_pWnd, L"text");
    }
    const bool isTopmost = GetWindowLongW(reference, GWL_EXSTYLE) & WS_EX_TOPMOST;
    SetWindowPos(m_hWnd, isTopmost ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_tray = trayWindow;
    m_anchor = {-1, -1};
    m_text.SetText(text);
    SetSize(std::max(kLeastWidth, m_text.GetSize().cx + kRoom), kHeight);
    FollowIcon();
    ShowWindow(SW_SHOWNOACTIVATE);
    SetInterval(kFollowTimer, kFollowMs);
}

void CQJYWBubbleTip::FollowIcon() {
    RECT icon;
    if (!GetTrayIconRect(m_tray, &icon)) {
        Close();  // the icon has gone
        return;
    }
    const POINT anchor{(icon.left + icon.right) / 2, icon.top};
    if (std::exchange(m_anchor, anchor) == anchor) return;
    const RECT tip = GetWindowRect();
    SetWindowPos(m_hWnd, nullptr, anchor.x - Width(tip) / 2, anchor.y - Height(tip), 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}
