#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Windows/Rectangles.h"

using namespace Util::YW;

namespace {

constexpr LONG kClassicPanel = 300, kLeastMedium = 849, kLeastWide = 1110;
constexpr SIZE kMiniMinSize{420, 236}, kClassicMinSize{720, 415};

// Brings [from, to) into [-kFarthest, kFarthest), as long as it fits, so that it is safe to calculate with.
std::pair<LONG, LONG> BringNear(int64_t from, int64_t to) {
    constexpr LONG kFarthest = 1 << 15;
    const int64_t length = std::clamp<int64_t>(to - from, 0, 2 * kFarthest);
    const int64_t start = std::clamp<int64_t>(from, -kFarthest, kFarthest - length);
    return {start, start + length};
}

bool IsInSight(const RECT& window, const RECT& work) {
    constexpr LONG kLeastSeen = 40;
    RECT seen;
    IntersectRect(&seen, &window, &work);
    return Width(seen) >= kLeastSeen && Height(seen) >= kLeastSeen;
}

// Beside the episodes; a video that is lower stays so.
LONG GetLeastHeight(const RECT& video) {
    return std::min<LONG>(Height(video), PlayerGeometry::ToPixels(PlayerGeometry::kLeastFullSize).cy);
}

// To the right and down. At the screen's edge it grows to the left, and upwards before the video gets too low.
RECT AddPanels(RECT window, SIZE panels) {
    const RECT work = base::GetWorkingAreaFromRect(window);
    if (panels.cx > 0) {
        window.right += std::clamp<LONG>(Width(work) - Width(window), 0, panels.cx);
        OffsetRect(&window, std::min<LONG>(std::max(work.right - window.right, work.left - window.left), 0), 0);
    }
    if (panels.cy > 0) {
        const LONG least = GetLeastHeight(window);
        window.bottom = std::min<LONG>(window.bottom + panels.cy, work.bottom - GetSystemMetrics(SM_CYFRAME));
        window.top = std::min(window.top, std::max(work.top, window.bottom - panels.cy - least));
    }
    return window;
}

}  // namespace

SIZE PlayerGeometry::ToPixels(SIZE units) {
    const auto toPixels = [](LONG length) {
        const LONG pixels = DPI::ScaleX(length);
        return DPI::UnscaleX(pixels) < length ? pixels + 1 : pixels;
    };
    return {toPixels(units.cx), toPixels(units.cy)};
}

SIZE PlayerGeometry::ToUnits(const RECT& pixels) {
    return {DPI::UnscaleX(Width(pixels)), DPI::UnscaleY(Height(pixels))};
}

void PlayerGeometry::Bind(bool highQuality) {
    const CComPtr<IYWWnd> root = WindowFromHandle(m_window.GetHwnd());
    m_highQuality = highQuality;
    m_wrapper.Attach(root, L"PlayerDlgWrapper");
    m_rightPanel.Attach(root, L"RightPanelWrapper");
    m_video.Attach(root, L"PlayerMainContainerWrapper");
    if (highQuality) {
        m_bottomPanel.Attach(root, L"BottomPanelWrapper");
    } else {
        m_topBar.Attach(root, L"TopCtrlContainer");
        m_bottomBar.Attach(root, L"BottomCtrlContainer");
    }
    SetMode(WindowMode::Normal);
}

void PlayerGeometry::SetMode(WindowMode mode) {
    m_mode = mode;
    m_stands.reset();
    const bool isMini = mode == WindowMode::Mini;
    if (!m_highQuality) SetMiniModeGStatus(isMini);
    // In full screen the screen alone gives the size, also beside the shop.
    const SIZE least = mode == WindowMode::FullScreen ? SIZE{}
                       : isMini                       ? kMiniMinSize
                       : m_highQuality                ? kHighQualityMinSize
                                                      : kClassicMinSize;
    m_window.SetMinSize(least.cx, least.cy);
    m_topBar.SetHidden(mode != WindowMode::Normal);
    m_bottomBar.SetHidden(mode != WindowMode::Normal);
}

bool PlayerGeometry::IsMaximized() const {
    if (m_mode == WindowMode::FullScreen) return false;
    const RECT work = base::GetWindowWorkArea(m_window.GetHwnd()), window = m_window.GetWindowRect();
    return IsZoomed(m_window.GetHwnd()) || (Width(window) == Width(work) && Height(window) == Height(work));
}

void PlayerGeometry::Relayout() {
    const HWND window = m_window.GetHwnd();
    if (IsIconic(window)) return;
    // A maximised window hangs over the work area with its border.
    const LONG border = IsZoomed(window) ? DPI::UnscaleX(GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME)) : 0;
    m_wrapper.SetMargin({border, border, border, border});

    const bool hasPlace = m_mode != WindowMode::FullScreen && !IsZoomed(window);  // else the screen gives one
    if (hasPlace && m_stands) {
        if (FindPlace() != *m_stands)
            m_stands.reset();  // the screens have changed
        else if (m_window.GetWindowRect() != *m_stands)
            Follow(m_window.GetWindowRect());
    }
    if (m_mode == WindowMode::Tiny && !m_sizing && !IsTinyVideo(GetPlace())) {  // the user has made it a normal window
        m_places[0] = m_places[1];
        m_docked = false;
        SetMode(WindowMode::Normal);
    }
    const bool moves = hasPlace && !m_stands;
    if (moves) {
        m_window.BeginUpdate();
        m_window.SetWindowRect(FindPlace());
    }
    m_rightPanel.SetHidden(!m_docked || !HasRightPanel());
    m_bottomPanel.SetSize(0, m_bottomPanelHeight);
    m_bottomPanel.SetHidden(m_bottomPanelHeight <= 0 || IsMaximized() || m_mode == WindowMode::FullScreen);
    if (moves) m_window.EndUpdate();
    m_stands = hasPlace ? std::optional(FindPlace()) : std::nullopt;

    if (!m_highQuality || !m_window.IsWindowVisible()) return;
    m_sizeClass = FindSizeClass();
    SetMiniModeGStatus(IsSmallSize());
}

// A video that gives way to its docked panel makes no tiny player, which would have none.
SizeClass PlayerGeometry::FindSizeClass() const {
    const SIZE video = m_video.GetSize();
    if (IsTinyVideo(video) && m_rightPanel.IsHidden()) return SizeClass::Small;
    if (video.cx < kLeastMedium) return SizeClass::Narrow;
    if (video.cx < kLeastWide) return SizeClass::Medium;
    return m_mode == WindowMode::FullScreen ? SizeClass::FullScreen : SizeClass::Wide;
}

void PlayerGeometry::Describe(PlayerView& view) const {
    view.highQuality = m_highQuality;
    view.mode = !m_highQuality || m_mode == WindowMode::FullScreen ? m_mode
                : IsSmallSize()                                    ? WindowMode::Tiny
                                                                   : WindowMode::Normal;
    view.sizeClass = m_sizeClass;
    view.maximized = IsMaximized();
    view.sizing = m_sizing;
    view.panelDocked = !m_rightPanel.IsHidden();
    view.window = m_window.GetWindowRect();
    view.video = view.cover = m_video.GetScreenRect();
    if (!m_bottomBar.IsHidden()) view.cover.bottom = m_bottomBar.GetScreenRect().bottom;
}

bool PlayerGeometry::IsOverPanel(POINT pixel) const {
    return std::ranges::any_of(std::array{&m_rightPanel, &m_bottomPanel}, [pixel](const CQJYWFrame* panel) {
        const RECT rect = panel->GetScreenRect();
        return !panel->IsHidden() && PtInRect(&rect, pixel);
    });
}

// Places.

void PlayerGeometry::SetPlace(const RECT& bare) {
    const auto [left, right] = BringNear(bare.left, bare.right);
    const auto [top, bottom] = BringNear(bare.top, bare.bottom);
    const RECT place = KeepWithinReach({left, top, right, bottom});
    m_places[IsInSmallMode()] = {.bare = place, .window = place, .panels = {}};
    m_stands.reset();
}

SIZE PlayerGeometry::GetPanels() const {
    return m_highQuality ? ToPixels({m_docked && HasRightPanel() ? kWidePanel : 0, m_bottomPanelHeight}) : SIZE{};
}

RECT PlayerGeometry::FindPlace() const {
    const Place& place = m_places[IsInSmallMode()];
    const SIZE panels = GetPanels();
    return KeepWithinReach(place.panels == panels ? place.window : AddPanels(place.bare, panels));
}

// The screen may have become too small for it, or the host has asked for an absurd one. One of the work area's size stands on it.
RECT PlayerGeometry::KeepWithinReach(const RECT& window) const {
    const RECT work = base::GetWorkingAreaFromRect(window);
    const int monitors = base::GetMonitorCount();
    const SIZE screen = base::GetDesktopResolution();
    SIZE least = m_window.GetMinSize();
    DPI::ScaleSIZE(least);
    const auto fits = [](LONG length, LONG from, LONG to) { return length >= from && length <= std::max(from, to); };
    if (fits(Width(window), least.cx, screen.cx * monitors) && fits(Height(window), least.cy, screen.cy * monitors) &&
        IsInSight(window, work) && (Width(window) != Width(work) || Height(window) != Height(work)))
        return window;
    const SIZE size{std::max(Width(window), least.cx), std::max(Height(window), least.cy)};
    return FitInto(RectAt({window.left, window.top}, size), work);
}

// Whoever has moved or sized the window has given it a new place.
void PlayerGeometry::Follow(const RECT& window) {
    const RECT was = *m_stands;
    Place& place = m_places[IsInSmallMode()];
    const SIZE panels = GetPanels();
    // What a panel has pushed or squeezed is itself again without it, unless just that was moved or sized.
    const auto follow = [&](LONG RECT::* from, LONG RECT::* to, LONG panel) {
        const LONG length = window.*to - window.*from;
        if (window.*from == was.*from && window.*to == was.*to) return;
        const bool isMoved = length == was.*to - was.*from;
        const LONG bare = isMoved ? place.bare.*to - place.bare.*from : length - panel;
        place.bare.*from = window.*from;
        place.bare.*to = window.*from + bare;
    };
    follow(&RECT::left, &RECT::right, panels.cx);
    follow(&RECT::top, &RECT::bottom, panels.cy);
    place.window = window;
    place.panels = panels;
    if (!m_sizing && FindPlace() != window) m_stands.reset();  // to be put within reach, or on the work area that it fills
    if (!m_highQuality) return;

    if (m_mode == WindowMode::Normal && m_docked && IsTinyVideo(place.bare)) {  // beside its panel, whose room it gets
        place.bare.left = window.left;
        place.bare.right = window.right;
        place.panels.cx = 0;
        DockRightPanel(false);
    }
    // Without its episodes a video that is not too narrow has its least full height.
    if (panels.cy > 0 && ToUnits(place.bare).cx >= kLeastFullSize.cx)
        place.bare.bottom = std::max(place.bare.bottom, place.bare.top + ToPixels(kLeastFullSize).cy);
}

// Panels.

bool PlayerGeometry::HasRightPanel() const {
    return m_mode == WindowMode::Normal || (m_mode == WindowMode::Tiny && IsZoomed(m_window.GetHwnd()));
}

void PlayerGeometry::DockRightPanel(bool dock) {
    m_docked = dock;
    m_stands.reset();
}

void PlayerGeometry::UpdateRightPanelFrame() {
    if (HasRightPanel() && !IsSmallSize()) DockRightPanel(m_docked || HasScreenRoomForRightPanel());
}

void PlayerGeometry::ToggleRightPanelFrame() {
    if (!HasRightPanel() || IsSmallSize()) return;
    DockRightPanel(!m_docked);
    HandOverWindow();
}

LONG PlayerGeometry::GetRightPanelWidth() const {
    return m_highQuality ? kWidePanel : kClassicPanel;
}

// On a narrower screen the panel would leave the high-quality player a tiny video.
bool PlayerGeometry::HasScreenRoomForRightPanel() const {
    return !m_highQuality || DPI::UnscaleX(Width(base::GetWindowWorkArea(m_window.GetHwnd()))) >= kLeastFullSize.cx + kWidePanel;
}

// While the user sizes the window, the video gives way.
bool PlayerGeometry::SetBottomPanelHeight(LONG height) {
    const LONG before = std::exchange(m_bottomPanelHeight, height);
    if (m_sizing && m_stands) {
        const RECT window = m_window.GetWindowRect();
        Follow(window);
        RECT& bare = m_places[IsInSmallMode()].bare;
        bare.bottom = bare.top + Height(window) - GetPanels().cy;
        return true;
    }
    const bool hasRoom = height <= before || Height(FindPlace()) - GetPanels().cy >= GetLeastHeight(GetPlace());
    if (!hasRoom) m_bottomPanelHeight = before;
    if (m_bottomPanelHeight != before) m_stands.reset();
    return hasRoom;
}

void PlayerGeometry::HandOverWindow() const {
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
        coordinator->HandOverWindow(WindowFromHandle(m_window.GetHwnd()));
}
