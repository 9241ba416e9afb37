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

// Of all monitors on which it stands, less a border, so that no window that merely fills it counts as maximised.
RECT FindScreen(const RECT& window) {
    const RECT first = base::GetWorkingAreaFromRect(RectAt({window.left, window.top}, {1, 1}));
    const RECT last = base::GetWorkingAreaFromRect(RectAt({window.right - 1, window.bottom - 1}, {1, 1}));
    RECT both;
    UnionRect(&both, &first, &last);
    both.bottom -= GetSystemMetrics(SM_CYFRAME);
    return both;
}

// To the right, and to the left at the screen's edge.
void AddRightPanel(RECT& window, LONG width, const RECT& screen) {
    window.right += std::clamp<LONG>(Width(screen) - Width(window), 0, width);
    OffsetRect(&window, std::min<LONG>(std::max(screen.right - window.right, screen.left - window.left), 0), 0);
}

// Beside the episodes; a video that is lower stays so.
LONG GetLeastHeight(const RECT& video) {
    return std::min<LONG>(Height(video), PlayerGeometry::ToPixels(kLeastFullVideo).cy);
}

// Down, and upwards before the video gets too low.
void AddEpisodes(RECT& window, LONG height, const RECT& screen) {
    const LONG least = GetLeastHeight(window);
    window.bottom = std::min(window.bottom + height, screen.bottom);
    window.top = std::min(window.top, std::max(screen.top, window.bottom - height - least));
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
    if (IsIconic(window)) {
        m_stands = {};
        return;
    }
    // A maximised window hangs over the work area with its border.
    const bool hasPlace = !IsZoomed(window);
    const LONG border = hasPlace ? 0 : DPI::UnscaleX(GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME));
    m_wrapper.SetMargin({border, border, border, border});

    // Whoever has moved or sized it has given it a new place, unless that was the screen.
    const RECT rect = m_window.GetWindowRect();
    if (hasPlace && m_mode != WindowMode::FullScreen && rect != m_stands.window && FindStand() == m_stands) Follow(rect);
    if (m_mode == WindowMode::Tiny && m_drag == UserDrag::None && !IsTinyVideo(GetPlace())) {  // to a normal window
        m_places[0] = m_places[1];
        m_docked = false;
        SetMode(WindowMode::Normal);
    }
    m_stands = hasPlace ? FindStand() : Stand{};
    const bool moves = hasPlace && m_drag != UserDrag::Sizes && m_stands.window != rect;
    if (moves) {
        m_window.BeginUpdate();
        m_window.SetWindowRect(m_stands.window);
    }
    m_rightPanel.SetHidden(!m_docked || !HasRightPanel());
    m_bottomPanel.SetSize(0, m_bottomPanelHeight);
    m_bottomPanel.SetHidden(m_bottomPanelHeight <= 0 || IsMaximized() || m_mode == WindowMode::FullScreen);
    if (moves) m_window.EndUpdate();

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
    view.sizing = m_drag != UserDrag::None;
    view.shopMode = m_shopMode;
    view.panelPopupWidth = m_panelPopupWidth;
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

// The host may ask for an absurd one, which then comes onto the screen.
void PlayerGeometry::SetPlace(const RECT& bare) {
    const auto [left, right] = BringNear(bare.left, bare.right);
    const auto [top, bottom] = BringNear(bare.top, bare.bottom);
    const RECT asked{left, top, right, bottom}, work = base::GetWorkingAreaFromRect(asked), within = KeepWithinReach(asked);
    const bool fits = within == asked && Width(asked) <= Width(work) && Height(asked) <= Height(work);
    const bool waitsForRoom = !fits && !IsInSmallMode();  // a larger screen shows the whole normal window
    const RECT place = fits || waitsForRoom ? within : FitInto(within, work);
    m_places[IsInSmallMode()] = {
        .bare = place, .window = place, .panels = {}, .screen = waitsForRoom ? place : FindScreen(place)};
}

SIZE PlayerGeometry::GetPanels() const {
    if (!m_highQuality) return {m_mode == WindowMode::Mini ? m_panelPopupWidth : 0, 0};
    return ToPixels({m_docked && HasRightPanel() ? kWidePanel : 0, m_bottomPanelHeight});
}

PlayerGeometry::Stand PlayerGeometry::FindStand() const {
    if (m_mode != WindowMode::FullScreen) return {FindPlace(GetPanels()), FindScreen(m_places[IsInSmallMode()].window)};
    RECT monitor = base::GetFullScreenRect(m_window.GetHwnd());
    if (m_shopMode) monitor.right -= DPI::ScaleX(m_highQuality ? kWidePanel : kClassicPanel);
    return {monitor, monitor};
}

// Each panel changes the window along its own axis only. Another screen shows as much of it as that for which it was given.
RECT PlayerGeometry::FindPlace(SIZE panels) const {
    const Place& place = m_places[IsInSmallMode()];
    const RECT screen = FindScreen(place.window);
    RECT window;
    for (const auto& [from, to, length] : {kAcross, kDown}) {
        const RECT& given = place.panels.*length == panels.*length ? place.window : place.bare;
        const bool showsAsMuch =
            std::max(given.*from, place.screen.*from) >= screen.*from && std::min(given.*to, place.screen.*to) <= screen.*to;
        const RECT shown = showsAsMuch ? given : FitInto(given, screen);
        window.*from = shown.*from;
        window.*to = shown.*to;
    }
    // That of the mini player stands beside it, on the left if there is room only there.
    const bool isBeside = m_mode == WindowMode::Mini;
    const LONG width = Width(window);
    if (panels.cx > 0 && panels.cx != place.panels.cx && (!isBeside || window.left - panels.cx < screen.left))
        AddRightPanel(window, panels.cx, screen);
    if (isBeside) window.right = window.left + width;
    if (panels.cy > 0 && panels.cy != place.panels.cy) AddEpisodes(window, panels.cy, screen);
    return KeepWithinReach(window);
}

// The user or a folded panel may have left too little of it. One of the work area's size stands on it.
RECT PlayerGeometry::KeepWithinReach(const RECT& window) const {
    const RECT work = base::GetWorkingAreaFromRect(window);
    SIZE least = m_window.GetMinSize();
    DPI::ScaleSIZE(least);
    const SIZE size{std::max(Width(window), least.cx), std::max(Height(window), least.cy)};
    if (size == SIZE{Width(work), Height(work)}) return work;
    return RectAt(KeepTitleOnScreen(RectAt({window.left, window.top}, size)), size);
}

// Gives it this place along an axis, with the panel that it has there now.
void PlayerGeometry::Give(const Axis& axis, const RECT& window, LONG bare) {
    const auto& [from, to, length] = axis;
    Place& place = m_places[IsInSmallMode()];
    const RECT screen = FindScreen(window);
    place.window.*from = place.bare.*from = window.*from;
    place.window.*to = window.*to;
    place.bare.*to = window.*from + bare;
    place.panels.*length = GetPanels().*length;
    place.screen.*from = screen.*from;
    place.screen.*to = screen.*to;
}

void PlayerGeometry::Follow(const RECT& rect) {
    const RECT window = KeepWithinReach(rect), &was = m_stands.window, bare = FindPlace({});
    const SIZE panels = m_mode == WindowMode::Mini ? SIZE{} : GetPanels();
    for (const Axis& axis : {kAcross, kDown}) {
        const auto& [from, to, panel] = axis;
        const auto isSame = [&](const RECT& a, const RECT& b) { return a.*from == b.*from && a.*to == b.*to; };
        if (isSame(window, was) && isSame(FindScreen(window), FindScreen(was))) continue;
        // What a panel has pushed or squeezed is itself again without it, unless just that was moved or sized.
        const LONG length = window.*to - window.*from;
        const bool isMoved = length == was.*to - was.*from;
        if (!isMoved && m_drag != UserDrag::None) m_drag = UserDrag::Sizes;
        Give(axis, window, isMoved ? bare.*to - bare.*from : length - panels.*panel);
    }
    if (!m_highQuality) return;

    if (m_mode == WindowMode::Normal && m_docked && IsTinyVideo(GetPlace())) {  // beside its panel, whose room it gets
        m_docked = false;
        Give(kAcross, window, Width(window));
    }
    // Without its episodes a video that is not too narrow has its least full height.
    RECT& place = m_places[IsInSmallMode()].bare;
    if (panels.cy > 0 && ToUnits(place).cx >= kLeastFullVideo.cx)
        place.bottom = std::max(place.bottom, place.top + ToPixels(kLeastFullVideo).cy);
}

// Panels.

bool PlayerGeometry::HasRightPanel() const {
    return m_mode == WindowMode::Normal || (m_mode == WindowMode::Tiny && IsZoomed(m_window.GetHwnd()));
}

void PlayerGeometry::UpdateRightPanelFrame() {
    if (HasRightPanel() && !IsSmallSize()) DockRightPanel(m_docked || HasScreenRoomForRightPanel());
}

void PlayerGeometry::ToggleRightPanelFrame() {
    if (!HasRightPanel() || IsSmallSize()) return;
    DockRightPanel(!m_docked);
    HandOverWindow();
}

// On a narrower screen the panel would leave the high-quality player a tiny video.
bool PlayerGeometry::HasScreenRoomForRightPanel() const {
    return !m_highQuality || DPI::UnscaleX(Width(base::GetWindowWorkArea(m_window.GetHwnd()))) >= kLeastFullVideo.cx + kWidePanel;
}

// While the user sizes the window, the video gives way.
bool PlayerGeometry::SetBottomPanelHeight(LONG height) {
    const LONG before = std::exchange(m_bottomPanelHeight, height);
    if (m_drag == UserDrag::Sizes) {
        Give(kDown, m_stands.window, Height(m_stands.window) - GetPanels().cy);
        return true;
    }
    // If the user left the video too low above the episodes, they open next time below the window as it is without them.
    if (Place& place = m_places[IsInSmallMode()]; Height(place.window) - place.panels.cy < GetLeastHeight(place.bare)) {
        place.window.bottom = place.bare.bottom;
        place.panels.cy = 0;
    }
    const SIZE panels = GetPanels();
    const bool hasRoom = height <= before || Height(FindPlace(panels)) - panels.cy >= GetLeastHeight(GetPlace());
    if (!hasRoom) m_bottomPanelHeight = before;
    return hasRoom;
}

void PlayerGeometry::HandOverWindow() const {
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
        coordinator->HandOverWindow(WindowFromHandle(m_window.GetHwnd()));
}
