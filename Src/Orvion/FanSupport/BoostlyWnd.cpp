/*
 * Hosts a web page in an overlay window above the player. The browser lives as long as the window:
 * OnCreate makes it and OnDestroy drops it, so OpenUrl first ensures the window and ClosePage
 * checks the browser. Loading a page and showing the window are separate steps, so an opened page
 * can wait unseen until it is wanted.
 */
#include "Src/Orvion/FanSupport/BoostlyWnd.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

namespace {

constexpr UINT kDragMs = 10;
constexpr ElementLayout kContent{
    .name = L"__Frame_1", .fillParent = true, .children = {{.name = L"browser", .anchor = Anchor::All}}};

}  // namespace

CBoostlyWnd::CBoostlyWnd(IPlayerWindow& player, const Identity& identity, Place place, std::vector<HostMethod> methods)
    : COverlayWnd(player, identity.window, std::move(place), identity.subWindow),
      m_identity(identity),
      m_methods(std::move(methods)) {}

void CBoostlyWnd::OnCreate() {
    BuildLayout(m_pWnd, kContent);
    m_browser = CreateWebBrowser(m_pWnd, {.frame = L"browser", .webView2 = {.embedType = m_identity.embedType, .bkColor = 0}},
                                 true, m_methods, this);
    SetNotPaint(true);
}

void CBoostlyWnd::OnDestroy() {
    // The repeating step and the browser both end before the base class finishes its own part.
    m_dragSteps.Stop();
    m_browser.reset();
    COverlayWnd::OnDestroy();
}

void CBoostlyWnd::OpenUrl(const CString& pid) {
    if (EnsureWindow())
        m_browser->OpenUrl(FormatText(L"{}?pid={}", GetLiveServerUrl(m_identity.serverKey), EncodeId(pid)).c_str());
}

void CBoostlyWnd::ClosePage() {
    SetWanted(false);
    if (m_browser) m_browser->OpenBlankPage();
}

// The window paints nothing itself, so what it has uncovered stays until the player is painted again.
void CBoostlyWnd::FollowView() {
    const RECT before = GetWindowRect();
    COverlayWnd::FollowView();
    // A window that stayed in place has uncovered nothing, so the player is spared a repaint.
    if (GetWindowRect() == before) return;
    // The task holds the player's handle and not `this`, so it may run after this object is gone.
    zv_async::PostTask([player = m_player.GetHwnd()] {
        if (IsWindow(player))
            RedrawWindow(player, nullptr, nullptr, RDW_INVALIDATE | RDW_INTERNALPAINT | RDW_ERASE | RDW_UPDATENOW);
    });
}

void CBoostlyWnd::OnShown(bool shown) {
    // A window hidden in mid-drag may get no button-up, so the steps are stopped here as well.
    m_dragSteps.Stop();
    m_browser->ShowWebkit(shown ? SW_SHOW : SW_HIDE);
}

// By the clock, because a quick pointer leaves the small window.
void CBoostlyWnd::OnPageMouse(YWMessage message, POINT) {
    m_drag.TakePageMouse(message);
    if (message == YWM_LBUTTONDOWN) m_dragSteps.Repeat(kDragMs, [this] { m_drag.Follow(GetCursorPoint()); });
    if (message == YWM_LBUTTONUP) m_dragSteps.Stop();
}
