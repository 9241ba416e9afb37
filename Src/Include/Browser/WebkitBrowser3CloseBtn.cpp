/*
 * Keeps a small popup at the top right corner of a page element and passes on the clicks it gets.
 * While it is shown, a timer runs UpdatePosition, as does every relayout of the page; it moves the
 * popup, corrects its z-order, or hides it when the page is not shown. Hiding stops the timer, and
 * only ShowAndTrack brings the popup back.
 */
#include "Src/Include/Browser/WebkitBrowser3CloseBtn.h"

namespace {

constexpr ElementLayout kLayout{.kind = Kind::Popup,
                                .name = L"WebkitBrowser3CloseBtnDlg",
                                .size = {16, 16},
                                .background = {.image = L"platformres:Common\\web_close.svg"},
                                .cursor = L"hand",
                                .transparent = true};
constexpr UINT kTrackTimer = 100;

}  // namespace

WebkitBrowser3CloseBtn::WebkitBrowser3CloseBtn(IYWElement* page, std::function<void()> onClick) : m_page(page) {
    if (!CreateFromLayout(m_page.GetHostHwnd(), kLayout)) return;
    m_cache.Add(m_hWnd);
    m_button.Attach(m_pWnd);
    m_button.WhenClicked(std::move(onClick));
    m_page.ListenToMessage(YWM_RELAID, [this](const tagBaseArg&) { return UpdatePosition(), false; });
}

void WebkitBrowser3CloseBtn::ShowAndTrack() {
    // The timer starts first because UpdatePosition may call Hide, which kills it. In the other
    // order it would go on ticking for a hidden button.
    SetInterval(kTrackTimer, 100);
    if (UpdatePosition()) ShowWindow(SW_SHOW);
}

void WebkitBrowser3CloseBtn::Hide() {
    KillTimer(kTrackTimer);
    ShowWindow(SW_HIDE);
}

bool WebkitBrowser3CloseBtn::UpdatePosition() {
    if (!m_page.IsShown()) return Hide(), false;
    const RECT page = m_page.GetScreenRect(), own = GetWindowRect();
    const POINT corner{page.right - Width(own), page.top};
    if (corner != POINT{own.left, own.top})
        SetWindowPos(m_hWnd, HWND_NOTOPMOST, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    // Looks at what lies under the button's centre. If that is the owner, the button has sunk
    // behind it and is raised to topmost; any other window may cover it, so topmost is taken away.
    // Without the check the button counts as its own finding and nothing changes.
    const HWND over = m_checksOrder ? WindowFromPoint({corner.x + Width(own) / 2, corner.y + Height(own) / 2}) : m_hWnd;
    if (over != m_hWnd)
        SetWindowPos(m_hWnd, over == GetWindow(m_hWnd, GW_OWNER) ? HWND_TOPMOST : HWND_NOTOPMOST, 0, 0, 0, 0,
                     SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    return true;
}
