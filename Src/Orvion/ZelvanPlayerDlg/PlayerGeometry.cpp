#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

#include <cstdlib>

namespace {

constexpr LONG kSmallPicture = 500;

// A window over the video and its distance from the edges of the video, layout units. The middle needs no distance.
enum class Edge { Near, Middle, Far };
struct Satellite {
    PlayerSubWindow window;
    Edge across, down;
    SIZE margin, marginInFullScreen, marginInMiniMode;
    LONG leastWidth = 0;  // of the video; below it the window hides
};
constexpr Satellite kSatellites[] = {
    {PlayerSubWindow::RightSlideButton, Edge::Far, Edge::Middle, {}, {}, {}},
    {PlayerSubWindow::ViewerCount, Edge::Near, Edge::Near, {20, 0}, {20, 30}, {15, 25}},
    {PlayerSubWindow::CreatorCard, Edge::Far, Edge::Far, {20, 20}, {20, 70}, {20, 70}, 600},
};

LONG PlaceAlong(Edge edge, LONG from, LONG to, LONG size, LONG margin) {
    switch (edge) {
        case Edge::Near: return from + margin;
        case Edge::Far: return to - margin - size;
        default: return from + (to - from - size) / 2;
    }
}

int GetMaximizedBorder() {
    return GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME);
}

}  // namespace

void PlayerGeometry::Relayout() {
    PlayerFrames& frames = m_player.Frames();
    const bool isLarge = frames.playerContainer.GetSize().cx > kSmallPicture;
    frames.largeBackground.SetHidden(!isLarge);
    frames.smallBackground.SetHidden(isLarge);

    const RECT work = base::GetWindowWorkArea(m_player.GetHwnd()), window = m_player.GetWindowRect();
    const bool fills = Width(window) == Width(work) && Height(window) == Height(work);
    if (fills || Width(window) < Width(work) || Height(window) < Height(work)) SetNearlyMaximizedState(fills);
    if (fills) SetWindowPos(m_player.GetHwnd(), nullptr, work.left, work.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    m_player.Notify(L"PlayerDlgMoveOrSizeChange");
}

void PlayerGeometry::SetNearlyMaximizedState(bool on) {
    m_nearlyMaximized = on;
    m_player.TopBar().SetMaxBtnCheck(on);
}

bool PlayerGeometry::IsNearlyMaximized() const {
    const int border = GetMaximizedBorder();
    const RECT work = base::GetWindowWorkArea(m_player.GetHwnd()), window = m_player.GetWindowRect();
    const auto isNear = [](LONG a, LONG b) { return std::abs(a - b) <= 1; };
    return isNear(window.left, work.left - border) && isNear(window.right, work.right + border) &&
           isNear(window.top, work.top - border) && isNear(window.bottom, work.bottom + border);
}

void PlayerGeometry::ShowControlBars(bool show) {
    const bool floating = m_player.IsMiniMode() || m_player.IsFullScreen();
    m_player.Frames().topBar.SetHidden(floating || !show);
    m_player.Frames().bottomBar.SetHidden(floating || !show);
    m_player.TopBar().Relayout();
    m_player.BottomBar().Relayout();
    m_player.TopBar().UpdateDanmuTop(floating && show);
    m_player.BottomBar().ShowBar(floating && show);
    m_player.BottomBar().ShowSliderBarProgressWnd(!floating && show);
    if (!show) m_player.BottomBar().HideAllPopups();
    m_player.UpdateTipsPosition(show);
    PlaceSatellites();
}

// With nothing but its border the panel would only take room from the video.
void PlayerGeometry::UpdateRightPanelFrame(bool show) {
    CQJYWFrame& panel = m_player.Frames().rightPanel;
    int children = 0;
    if (panel.Get()) panel.Get()->GetChildCount(&children);
    panel.SetHidden(!show || children < 2 || m_player.IsMiniMode() || m_player.IsFullScreen());
    m_player.TopBar().Relayout();
    m_player.BottomBar().Relayout();
}

void PlayerGeometry::ToggleRightPanel() {
    UpdateRightPanelFrame(!m_player.IsRightPanelFrameShown());
    PlaceSatellites();
}

void PlayerGeometry::PlaceSatellites() {
    RECT video;
    if (!m_player.GetPlayerMainContainerRect(&video)) return;
    for (const Satellite& satellite : kSatellites) {
        const HWND window = ZV_GetPlayerSubWindow(satellite.window);
        if (!IsWindow(window)) continue;
        if (Width(video) < Util::YW::DPI::ScaleX(satellite.leastWidth)) {
            ShowWindow(window, SW_HIDE);
            continue;
        }
        SIZE margin = m_player.IsMiniMode()                 ? satellite.marginInMiniMode
                      : m_player.Media().IsFullScreenView() ? satellite.marginInFullScreen
                                                            : satellite.margin;
        Util::YW::DPI::ScaleSIZE(margin);
        RECT rect;
        GetWindowRect(window, &rect);
        SetWindowPos(window, nullptr, PlaceAlong(satellite.across, video.left, video.right, Width(rect), margin.cx),
                     PlaceAlong(satellite.down, video.top, video.bottom, Height(rect), margin.cy), 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    }
}

void PlayerGeometry::UpdateTipsPosition(bool) {
    PlaceSatellites();
}
