#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

using namespace Util::YW;

namespace {

constexpr LONG kClassicPanel = 300, kLeastMedium = 849, kLeastWide = 1110;
constexpr LONG kLostToPixels = 1;  // a length that went through pixels and back may be that much smaller
constexpr SIZE kMiniMinSize{420, 236}, kClassicMinSize{720, 415};

// Brings [from, to) into [least, most), as long as it fits.
std::pair<LONG, LONG> FitRange(int64_t from, int64_t to, LONG least, LONG most) {
    const int64_t length = std::clamp<int64_t>(to - from, 0, most - least);
    const int64_t start = std::clamp<int64_t>(from, least, most - length);
    return {start, start + length};
}

// Safe to calculate with.
RECT BringNear(const RECT& pixels) {
    constexpr LONG kFarthest = 1 << 15;
    const auto [left, right] = FitRange(pixels.left, pixels.right, -kFarthest, kFarthest);
    const auto [top, bottom] = FitRange(pixels.top, pixels.bottom, -kFarthest, kFarthest);
    return {left, top, right, bottom};
}

bool IsInSight(const RECT& pixels) {
    constexpr LONG kLeastSeen = 40;
    const RECT near = BringNear(pixels), work = base::GetWorkingAreaFromRect(near);
    RECT seen;
    IntersectRect(&seen, &near, &work);
    return Width(seen) >= kLeastSeen && Height(seen) >= kLeastSeen;
}

}  // namespace

void PlayerGeometry::Bind(bool highQuality, bool withRightPanel) {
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
    m_rightPanel.SetHidden(!withRightPanel);
    if (withRightPanel) m_addedWidth = kWidePanel;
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
    if (mode != WindowMode::Normal) DockRightPanel(false);
}

bool PlayerGeometry::IsMaximized() const {
    if (m_mode == WindowMode::FullScreen) return false;
    const RECT work = base::GetWindowWorkArea(m_window.GetHwnd()), window = m_window.GetWindowRect();
    return IsZoomed(m_window.GetHwnd()) || (Width(window) == Width(work) && Height(window) == Height(work));
}

void PlayerGeometry::Relayout() {
    const HWND window = m_window.GetHwnd();
    if (IsIconic(window)) return;
    // A maximised window hangs over the work area with its border; any other of that size is put on it.
    const LONG border = IsZoomed(window) ? DPI::UnscaleX(GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME)) : 0;
    m_wrapper.SetMargin({border, border, border, border});
    if (const RECT work = base::GetWindowWorkArea(window); IsMaximized() && !IsZoomed(window))
        SetWindowPos(window, nullptr, work.left, work.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (!m_highQuality) return;

    m_bottomPanel.SetSize(0, m_bottomPanelHeight);
    m_bottomPanel.SetHidden(m_bottomPanelHeight <= 0 || IsMaximized() || m_mode == WindowMode::FullScreen);
    FitWindowToBottomPanel();
    FitWindowToRightPanel();
    if (!m_window.IsWindowVisible()) return;  // it has not got its size yet
    if (IsRightPanelFrameShown() && FindSizeClass() == SizeClass::Small) ToggleRightPanelFrame();
    m_sizeClass = FindSizeClass();
    SetMiniModeGStatus(IsSmallSize());
}

SizeClass PlayerGeometry::FindSizeClass() const {
    SIZE video = m_video.GetSize();
    if (IsSqueezedByScreen()) video.cx = kLeastFullSize.cx;
    if (IsSmall(video)) return SizeClass::Small;
    if (video.cx < kLeastMedium) return SizeClass::Narrow;
    if (video.cx < kLeastWide) return SizeClass::Medium;
    return m_mode == WindowMode::FullScreen ? SizeClass::FullScreen : SizeClass::Wide;
}

// The user has docked the panel on a narrow screen. A tiny player would fold it again at once.
bool PlayerGeometry::IsSqueezedByScreen() const {
    return IsRightPanelFrameShown() && !HasScreenRoomForRightPanel() &&
           Width(m_window.GetRect()) >= Width(GetWorkArea()) - kLostToPixels;
}

void PlayerGeometry::Describe(PlayerView& view) const {
    view.highQuality = m_highQuality;
    view.mode = m_mode == WindowMode::Normal && IsSmallSize() ? WindowMode::Tiny : m_mode;
    view.sizeClass = m_sizeClass;
    view.maximized = IsMaximized();
    view.panelDocked = IsRightPanelFrameShown();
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

LONG PlayerGeometry::GetRightPanelWidth() const {
    return m_highQuality ? kWidePanel : kClassicPanel;
}

// On a narrower screen the panel would leave the high-quality player a tiny video.
bool PlayerGeometry::HasScreenRoomForRightPanel() const {
    return !m_highQuality || Width(GetWorkArea()) >= kLeastFullSize.cx + kWidePanel;
}

void PlayerGeometry::UpdateRightPanelFrame(bool show) {
    const bool hasRoom = IsRightPanelFrameShown() || HasScreenRoomForRightPanel();
    DockRightPanel(show && m_mode == WindowMode::Normal && !IsSmallSize() && hasRoom);
}

void PlayerGeometry::ToggleRightPanelFrame() {
    if (m_mode != WindowMode::Normal) return;
    DockRightPanel(!IsRightPanelFrameShown());
    HandOverWindow();
}

void PlayerGeometry::DockRightPanel(bool show) {
    m_rightPanel.SetHidden(!show);
    if (m_highQuality) FitWindowToRightPanel();
}

// The window grows and shrinks by the panel, so that the video keeps its width, unless the screen gives the size.
// At the screen's edge it grows to the left, and when it spans the screen the video gives way.
void PlayerGeometry::FitWindowToRightPanel() {
    const bool docked = IsRightPanelFrameShown();
    if (docked == m_addedWidth.has_value() || m_mode == WindowMode::FullScreen || IsMaximized() || IsIconic(m_window.GetHwnd()))
        return;
    RECT rect = m_window.GetRect();
    if (docked) {
        const RECT work = GetWorkArea();
        m_addedWidth = std::clamp<LONG>(Width(work) - Width(rect), 0, kWidePanel);
        rect.right += *m_addedWidth;
        OffsetRect(&rect, std::min<LONG>(work.right - rect.right, 0), 0);
    } else {
        rect.right -= *std::exchange(m_addedWidth, {});
    }
    m_window.SetRect(rect);
}

// The video keeps its height, unless the user or the screen gives the window's size.
bool PlayerGeometry::SetBottomPanelHeight(LONG height, bool userSizes) {
    const LONG before = std::exchange(m_bottomPanelHeight, height);
    if (userSizes) {
        m_fittedPanelHeight = height;
        m_addedHeight = std::min(m_addedHeight, height);
    }
    if (FitWindowToBottomPanel()) return true;
    m_bottomPanelHeight = before;
    return false;
}

bool PlayerGeometry::FitWindowToBottomPanel() {
    const LONG change = m_bottomPanelHeight - m_fittedPanelHeight;
    if (change == 0 || m_mode == WindowMode::FullScreen || IsMaximized() || IsIconic(m_window.GetHwnd())) return true;
    const RECT before = m_window.GetRect();
    RECT pixels = m_window.GetWindowRect();
    if (std::abs(Height(DPI::UnscaleRECT(pixels)) - Height(before)) > kLostToPixels) return true;  // it is just being restored
    const std::optional<RECT> rect = change > 0 ? Grow(before, change, Height(before) - m_fittedPanelHeight) : Shrink(before);
    if (!rect) return false;
    m_fittedPanelHeight = m_bottomPanelHeight;
    m_addedHeight = std::min(m_addedHeight + Height(*rect) - Height(before), m_bottomPanelHeight);
    m_window.BeginUpdate();
    m_bottomPanel.SetSize(0, m_bottomPanelHeight);
    m_bottomPanel.SetHidden(m_bottomPanelHeight == 0);
    m_window.SetRect(*rect);
    m_window.EndUpdate();
    return true;
}

// Downwards. At the work area's edge the video gives way, and when it would make the player tiny, the window grows upwards.
std::optional<RECT> PlayerGeometry::Grow(RECT window, LONG amount, LONG videoHeight) const {
    window.bottom += amount;
    RECT pixels = window;
    const RECT work = base::GetWorkingAreaFromRect(DPI::ScaleRECT(pixels));
    const LONG excess = window.bottom - (DPI::UnscaleY(work.bottom) - DPI::UnscaleY(GetSystemMetrics(SM_CYFRAME)));
    if (excess <= 0) return window;
    window.bottom -= excess;
    const LONG missing = kLeastFullSize.cy - (videoHeight - excess);
    if (missing <= 0) return window;
    window.top -= missing;
    return window.top > DPI::UnscaleY(work.top) ? std::optional(window) : std::nullopt;
}

// First the video gets back what it gave. One that is too low keeps some of the room, unless the player is too narrow for a full
// one anyway.
RECT PlayerGeometry::Shrink(RECT window) const {
    const RECT before = window;
    const LONG stillAdded = m_bottomPanelHeight == 0 ? 0 : std::min(m_addedHeight, m_bottomPanelHeight);
    window.bottom += stillAdded - m_addedHeight;
    const LONG missing = kLeastFullSize.cy - (Height(window) - m_bottomPanelHeight);
    return missing <= 0 || Width(window) < kLeastFullSize.cx ? window : Grow(window, missing, kLeastFullSize.cy).value_or(before);
}

// The video keeps what it has left when the panel is folded.
void PlayerGeometry::LoseWidth(LONG lost) {
    if (m_addedWidth) m_addedWidth = std::clamp<LONG>(*m_addedWidth - lost, 0, *m_addedWidth);
}

void PlayerGeometry::HandOverWindow() const {
    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
        coordinator->HandOverWindow(WindowFromHandle(m_window.GetHwnd()));
}

RECT PlayerGeometry::GetWorkArea() const {
    RECT area = base::GetWindowWorkArea(m_window.GetHwnd());
    return DPI::UnscaleRECT(area);
}

RECT PlayerGeometry::TakePlaceFromHost(RECT pixels) {
    const RECT near = BringNear(pixels), work = base::GetWorkingAreaFromRect(near);
    const bool fits = Width(near) <= Width(work) && Height(near) <= Height(work);
    return fits && IsInSight(pixels) ? DPI::UnscaleRECT(pixels) : BringIntoWorkArea(pixels);
}

RECT PlayerGeometry::ReturnToPlace(const RECT& units) {
    RECT pixels = units;
    DPI::ScaleRECT(pixels);
    const SIZE screen = base::GetDesktopResolution();
    const bool fits = base::GetMonitorCount() > 1 || (Width(pixels) <= screen.cx && Height(pixels) <= screen.cy);
    return fits && IsInSight(pixels) ? units : BringIntoWorkArea(pixels);
}

RECT PlayerGeometry::BringIntoWorkArea(const RECT& pixels) {
    const RECT near = BringNear(pixels);
    const RECT work = base::GetWorkingAreaFromRect(near);
    const auto [left, right] =
        FitRange(near.left, std::max(near.right, near.left + DPI::ScaleX(kMiniMinSize.cx)), work.left, work.right);
    const auto [top, bottom] =
        FitRange(near.top, std::max(near.bottom, near.top + DPI::ScaleY(kMiniMinSize.cy)), work.top, work.bottom);
    RECT rect{left, top, right, bottom};
    return DPI::UnscaleRECT(rect);
}
