/*
 * Shows a web page in a popup whose window and browser live from one opening to its close.
 * PreparePopup gets the address from the derived class, then makes the window, its elements and
 * the browser in that order, as each needs the one before. OnPopupClosed takes them down again.
 * Moves and page resizes both end in FollowWindow, which brings the arrow and the browser to the
 * new place.
 */
#include "Src/Orvion/TopBarPopups/WebPopup.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Desktop.h"

#include <algorithm>

namespace {
constexpr UINT kCloseMs = 10;
constexpr int64_t kLargestSide = 4000;
}  // namespace

WebPopup::WebPopup(IPlayerWindow& player, const WebPopupKind& kind)
    : PlayerFeature(player), BarPopup(player.Require<IBarPopups>(), kind.row), m_kind(kind) {}

CQJYWWindow* WebPopup::PreparePopup(const BarPopupAnchor& anchor) {
    const std::optional<CString> url = IsCursorIn(anchor.rect) ? GetPageUrl() : std::nullopt;
    if (!url || !m_window.CreateFromLayout(m_player.GetHwnd(), m_kind.layout)) return nullptr;
    m_anchor = anchor.rect;
    m_root.Attach(m_window.GetWnd());
    m_root.ListenToMessage(YWM_MOVED, [this](const tagBaseArg&) { return FollowWindow(), false; });
    m_arrow.Attach(m_window.GetWnd(), m_kind.arrow);
    m_browser = CreateWebBrowser(m_window.GetWnd(), m_kind.browser, m_kind.usesWebView2(), GetPageMethods(), this);
    m_browser->OpenUrl(*url);
    return &m_window;
}

void WebPopup::OnPopupOpened() {
    FollowWindow();
    if (const HWND page = m_browser->GetSingleWnd())
        SetWindowPos(page, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    m_browser->ShowWebkit3SingleWnd();
}

void WebPopup::OnPopupClosed() {
    // A close that is still waiting must not hit the next opening.
    m_closeTimer.Stop();
    m_browser.reset();
    m_root.Release();
    m_arrow.Release();
    m_window.DestroyWindow();
}

void WebPopup::CloseAfterPageCall() {
    // Closing destroys the browser whose page is making this call, so the call gets time to return
    // first.
    m_closeTimer.Start(kCloseMs, [this] { ClosePopup(); });
}

void WebPopup::Resize(int64_t width, int64_t height) {
    m_window.SetSize(static_cast<LONG>(std::min(width, kLargestSide)), static_cast<LONG>(std::min(height, kLargestSide)));
    PlacePopupAgain();
    FollowWindow();
}

// The arrow stays under the button wherever the window has found room, but above the button it would point away.
void WebPopup::FollowWindow() {
    const RECT place = m_window.GetWindowRect();
    // Margins are in layout units, so the pixel distance is unscaled. At 150%, a button centred at
    // 800 and a window starting at 500 give 200.
    const LONG toButton = Util::YW::DPI::UnscaleX((m_anchor.left + m_anchor.right) / 2 - place.left);
    m_arrow.SetHidden(place.top < m_anchor.top);
    m_arrow.SetMargin({toButton - m_arrow.GetSize().cx / 2, m_arrow.GetMargin().top, 0, 0});
    // The window can move before PreparePopup has made the browser.
    if (m_browser) m_browser->UpdateWindowPos();
}
