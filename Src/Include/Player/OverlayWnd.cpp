#include "Src/Include/Player/OverlayWnd.h"

#include "Client/YW/Framework.h"

std::optional<RECT> PlaceOverPlayer(const PlayerView& view, SIZE) {
    return view.IsMiniOrFullScreen() ? view.window : view.cover;
}

bool IsCoveredByPage(const PlayerView& view) {
    return view.covers.payMask || view.covers.matchScore;
}

COverlayWnd::COverlayWnd(IPlayerWindow& player, const ElementLayout& layout, Place place, std::optional<PlayerSubWindow> kind)
    : m_player(player), m_layout(layout), m_place(std::move(place)), m_kind(kind) {
    m_player.AddFollower(this);
}

COverlayWnd::~COverlayWnd() {
    m_player.RemoveFollower(this);
    DestroyWindow();
}

IYWWnd* COverlayWnd::EnsureWindow() {
    if (m_pWnd || !m_player.GetHwnd() || !CreateFromLayout(m_player.GetHwnd(), m_layout)) return m_pWnd;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    if (m_kind) ZV_SetPlayerSubWindow(*m_kind, m_hWnd);
    ListenWindowEvents();
    OnCreate();
    return m_pWnd;
}

void COverlayWnd::OnDestroy() {
    if (m_kind && ZV_GetPlayerSubWindow(*m_kind) == m_hWnd) ZV_SetPlayerSubWindow(*m_kind, nullptr);
    m_shown = false;
}

void COverlayWnd::SetWanted(bool wanted) {
    m_wanted = wanted;
    FollowView();
}

void COverlayWnd::FollowView() {
    const PlayerView& view = m_player.GetView();
    std::optional<RECT> place;
    if (m_wanted && view.onScreen && EnsureWindow()) {
        SIZE own = GetSize();
        place = m_place(view, Util::YW::DPI::ScaleSIZE(own));
    }
    if (place && *place != GetWindowRect()) {
        // A window that keeps its size goes on following its content.
        SIZE own = GetSize();
        const UINT keepsSize = Util::YW::DPI::ScaleSIZE(own) == SIZE{Width(*place), Height(*place)} ? SWP_NOSIZE : 0;
        SetWindowPos(m_hWnd, nullptr, place->left, place->top, Width(*place), Height(*place),
                     keepsSize | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    }
    if (place.has_value() != IsWindowVisible()) ShowWindow(place ? SW_SHOWNOACTIVATE : SW_HIDE);
    if (std::exchange(m_shown, place.has_value()) != place.has_value()) OnShown(m_shown);
}
