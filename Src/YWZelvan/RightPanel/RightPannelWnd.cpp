/*
 * Shows, places and hides the popup that holds the right panel. Show does nothing until Create has
 * made the window. It derives m_mode from the player's view, tells the player how much width to
 * give up and has Place compute the rectangle, which UpdatePosition does again when the player has
 * moved. In Overlay mode a pointer that leaves starts a timer, and OnTimer then either waits again
 * or asks the owner through m_dismiss to hide the popup.
 */
#include "Src/YWZelvan/RightPanel/RightPannelWnd.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

namespace {

constexpr UINT kLeaveTimer = 1, kLeaveMs = 500;
constexpr LONG kClassicWidth = 300, kHighQualityWidth = 350, kDragBand = 45;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"RightPanelDlg", .size = {350, 120}, .style = L"ZelvanNoFrameWindow",
    .background = {.color = 0xFF26262B}, .transparent = true, .children = {
        {.name = L"RightPanelWrapper", .fillParent = true, .background = {.color = 0xFF26262B}},
    }};
// clang-format on

LONG GetPanelWidth(const PlayerView& view) {
    return Util::YW::DPI::ScaleX(view.highQuality ? kHighQualityWidth : kClassicWidth);
}

}  // namespace

bool CRightPannelWnd::Create() {
    if (m_pWnd) return true;
    if (!m_player.GetHwnd() || !CreateFromLayout(m_player.GetHwnd(), kLayout)) return false;
    m_pWnd->EnableD2D(TRUE);                               // as the player's own window
    if (business::IsUseWebView2()) SetTransparent(false);  // that browser's own window cannot show in a layered one
    m_wrapper.Attach(m_pWnd, L"RightPanelWrapper");
    SetTitle(L"Zelvan");
    ListenWindowEvents();
    m_caches.Add(m_hWnd, PictureCacheWindow::Caches::Both);
    return true;
}

void CRightPannelWnd::Show(bool show) {
    if (!m_pWnd) return;
    const PlayerView& view = m_player.GetView();
    // A request to show while the player is off the screen becomes a hide, so m_mode ends as
    // Hidden and the width asked of the player is 0.
    show &= view.onScreen;
    m_mode = !show ? Mode::Hidden : view.IsFullScreen() || view.maximized ? Mode::Overlay : Mode::Beside;
    // Showing is told in full screen only, hiding in either case, so a state that was set in full
    // screen is cleared even after the player has left it.
    if (ICtrl* media = m_player.GetMediaCtrl(); media && (!show || view.IsFullScreen()))
        media->SetPopupState(L"RightPanel", show);

    m_player.SetPanelPopupWidth(show ? GetPanelWidth(view) : 0);  // it makes room
    if (show) {
        Place();
        ShowWindow(SW_SHOWNOACTIVATE);
        SetWindowRect(GetWindowRect(), ZOrder::Top);
    } else {
        KillTimer(kLeaveTimer);
        // SetAutoHide(false) lasts until the popup hides; the next showing starts with automatic
        // hiding again.
        m_autoHide = true;
        m_drag.End();
        ShowWindow(SW_HIDE);
    }
}

// In shop mode the player has left a strip of the screen for it. Beside a player at the screen's right edge it takes the
// left side, but it never changes sides under the pointer that drags it.
void CRightPannelWnd::Place() {
    const PlayerView& view = m_player.GetView();
    const RECT player = view.IsFullScreen() ? base::GetFullScreenRect(m_player.GetHwnd()) : view.window;
    const LONG width = GetPanelWidth(view);
    const RECT work = base::GetWorkingAreaFromRect(player);
    // With a work area of 0 to 1920 and a width of 350, a player from 1000 to 1700 would need 2050
    // on the right and has 650 on the left, so the popup goes left. For a player from 100 to 1800
    // neither side has room, and it stays right.
    if (!m_drag.IsOn()) m_standsLeft = player.right + width > work.right && player.left - width >= work.left;
    const LONG beside = m_standsLeft ? player.left - width : player.right;
    SetWindowRect(RectAt({m_mode == Mode::Beside ? beside : player.right - width, player.top}, {width, Height(player)}));
}

void CRightPannelWnd::UpdatePosition() {
    if (!IsShown()) return;
    const PlayerView& view = m_player.GetView();
    if (view.onScreen && (m_mode == Mode::Beside || view.shopMode))
        Place();
    else
        Show(false);
}

void CRightPannelWnd::SetAutoHide(bool on) {
    m_autoHide = on;
    on ? StartLeaveCheck() : KillTimer(kLeaveTimer);
}

void CRightPannelWnd::StartLeaveCheck() {
    if (m_mode == Mode::Overlay && m_autoHide) SetTimeout(kLeaveTimer, kLeaveMs);
}

void CRightPannelWnd::OnTimer(UINT) {
    // A disabled window usually has a dialog in front of it, so it must not vanish; each of these
    // cases waits for another interval.
    if (IsUnderCursor() || !IsWindowEnabled(m_hWnd) || m_pageReachesBeyond()) return StartLeaveCheck();
    if (m_player.GetView().shopMode) return;
    m_dismiss();
}

bool CRightPannelWnd::OnMessage(IYWElement* source, const tagBaseArg& message) {
    const bool isOwn = source == static_cast<IYWElement*>(m_pWnd.Get());
    const POINT cursor = GetCursorPoint();
    switch (message.id) {
        case YWM_MOUSEENTER: KillTimer(kLeaveTimer); break;
        case YWM_MOUSELEAVE:
            // Child elements send this as well, and moving from one of them to another does not
            // leave the popup.
            if (!isOwn) break;
            m_drag.End();
            StartLeaveCheck();
            break;
        case YWM_LBUTTONDOWN:
            if (m_mode == Mode::Beside && cursor.y < GetWindowRect().top + kDragBand) m_drag.Begin(cursor);
            break;
        case YWM_LBUTTONUP: m_drag.End(); break;
        case YWM_MOUSEMOVE: m_drag.Follow(cursor); break;  // the popup follows the player
        default: break;
    }
    return false;
}
