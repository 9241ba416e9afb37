#include "Src/YWWrapper/QJYWBubbleTip.h"

#include "Client/Fundus/Assert.h"
#include "Client/YW/Colors.h"
#include "Client/YW/Framework.h"
#include "Windows/Tray.h"

namespace {

constexpr UINT kFollowTimer = 201, kFollowMs = 500;
constexpr LONG kLeastWidth = 150, kHeight = 56, kRoom = 24;
constexpr DWORD kColor = 0xFF3A3A44, kTextColor = 0xFFEEEEEE, kLinkColor = kAccent;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"BubbleTip", .size = {kLeastWidth, kHeight}, .transparent = true, .children = {
        {.kind = Kind::Static, .name = L"arrow", .anchor = Anchor::BottomRight, .margin = {0, 0, 15, 8}, .text = L"▼",
         .textColor = kColor, .font = {9}},
        {.margin = {0, 0, 0, 18}, .fillParent = true, .background = {.color = kColor, .corners = {6, 6}}, .children = {
            {.kind = Kind::Static, .name = L"text", .anchor = Anchor::Center, .font = {9}},
        }},
    }};
// clang-format on

RECT GetIconRect(HWND trayWindow) {
    constexpr LONG kClockWidth = 85, kIconHeight = 20;
    if (RECT icon; GetTrayIconRect(trayWindow, &icon)) return icon;
    const RECT area = GetNotificationAreaRect();
    return {area.right - kClockWidth, area.top, area.right - kClockWidth, area.top + kIconHeight};
}

}  // namespace

bool CQJYWBubbleTip::Show(HWND trayWindow, const CString& text, HWND reference, LONG link) {
    if (!IsWindow(trayWindow)) {
        QK_FAIL(L"m_hWndTray");
        return false;
    }
    if (!m_pWnd) {
        if (!CreateFromLayout(nullptr, kLayout)) return false;
        m_text.Attach(m_pWnd, L"text");
        m_arrow.Attach(m_pWnd, L"arrow");
    }
    const bool isTopmost = GetWindowLongW(reference, GWL_EXSTYLE) & WS_EX_TOPMOST;
    SetWindowPos(m_hWnd, isTopmost ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_tray = trayWindow;
    m_reference = reference;
    m_anchor = {-1, -1};
    m_text.SetText(text);
    m_text.SetTextColor(link ? kLinkColor : kTextColor);
    m_text.SetCursor(link ? L"hand" : nullptr);
    SetSize(std::max(kLeastWidth, m_text.GetSize().cx + kRoom), kHeight);
    FollowIcon();
    ShowWindow(SW_SHOWNOACTIVATE);
    SetInterval(kFollowTimer, kFollowMs);
    return true;
}

void CQJYWBubbleTip::FollowIcon() {
    const RECT icon = GetIconRect(m_tray);
    const POINT anchor{(icon.left + icon.right) / 2, (icon.top + icon.bottom) / 2};
    if (std::exchange(m_anchor, anchor) == anchor) return;
    PlaceArrow();
    const RECT tip = GetWindowRect(), arrow = m_arrow.GetScreenRect();
    SetWindowPos(m_hWnd, nullptr, tip.left + anchor.x - (arrow.left + arrow.right) / 2, tip.top + anchor.y - arrow.bottom, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CQJYWBubbleTip::PlaceArrow() {
    RECT window;
    if (!::GetWindowRect(m_reference, &window) || PtInRect(&window, m_anchor)) return;
    const bool reachesRight = window.right > m_anchor.x;
    const bool isAbove = reachesRight && window.left < m_anchor.x && window.top < m_anchor.y;
    m_arrow.SetMargin({0, 0, reachesRight ? 8 : 15, isAbove ? 12 : 8});
}
