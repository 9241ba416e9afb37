// The size and place of the normal window.
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Rectangles.h"

using namespace Util::YW;

namespace {

struct HighQualitySize {
    LONG leastScreenWidth;
    SIZE size;
};
constexpr HighQualitySize kHighQualitySizes[] = {{1920, {1568, 702}}, {1440, {1256, 526}}, {1280, {1152, 468}}, {0, {1022, 394}}};

struct PendantOrigin {
    const wchar_t* name;
    SIZE size;
    bool withRightPanel;
};
constexpr PendantOrigin kPendantOrigins[] = {{L"pendant_history", {480, 270}, false},
                                             {L"pendant_search", {480, 270}, false},
                                             {L"pendant_wow_long_player", {1110, 624}, true}};

const PendantOrigin* FindPendant(const CString& origin) {
    const auto found = std::ranges::find_if(kPendantOrigins, [&](const PendantOrigin& row) { return origin == row.name; });
    return found == std::end(kPendantOrigins) ? nullptr : found;
}

// The largest size for which the screen and the client's main window have room.
SIZE GetClassicSize(const RECT& work) {
    RECT client;
    const HWND mainWindow = business::GetZelvanDlgHwnd();
    if (!IsIconic(mainWindow) && GetWindowRect(mainWindow, &client)) DPI::UnscaleRECT(client);
    const auto fits = [&](SIZE size, LONG spare) {
        return Width(work) >= size.cx + spare && Height(work) >= size.cy + spare &&
               (IsRectEmpty(&client) || (Width(client) >= size.cx && Height(client) >= size.cy));
    };
    constexpr SIZE kLarge{1360, 750}, kMedium{1024, 565}, kSmall{860, 474};
    return fits(kLarge, 0) ? kLarge : fits(kMedium, 1) ? kMedium : kSmall;
}

SIZE GetHighQualitySize(const RECT& work) {
    return std::ranges::find_if(kHighQualitySizes, [&](const auto& row) { return Width(work) >= row.leastScreenWidth; })->size;
}

// What the normal rectangle holds ready for the right panel, by which only the high-quality window grows.
LONG GetPanelShare(const PlayerGeometry& geometry) {
    return geometry.IsHighQuality() && geometry.HasScreenRoomForRightPanel() ? PlayerGeometry::kWidePanel : 0;
}

// 0 unless the whole text is a number of a sensible length.
LONG ReadLength(const CString& text) {
    return base::IsNumber(text) && text.GetLength() < 9 ? TextToInt(text) : 0;
}

}  // namespace

RECT WindowModes::GetDefaultNormalRect() const {
    const RECT work = m_geometry.GetWorkArea();
    SIZE size = m_geometry.IsHighQuality() ? GetHighQualitySize(work) : GetClassicSize(work);
    // A video without a panel beside it is as high as its width asks for, as long as the episodes have room below.
    constexpr LONG kEpisodesHeight = 160;
    if (!m_geometry.HasScreenRoomForRightPanel())
        size.cy = std::max(size.cy, std::min(Width(work) * 9 / 16, Height(work) - kEpisodesHeight));
    return base::ResizeRect(work, {std::min(size.cx, Width(work)), std::min(size.cy, Height(work))});
}

RECT WindowModes::GetNormalRect() const {
    RECT rect = m_normalRect.value_or(GetDefaultNormalRect());
    const SIZE recorded = business::ReadRecordUserPlayerWndSize();
    if (!m_normalRect && m_geometry.IsHighQuality() && CanRecordUserWndSize() && recorded.cx > 0 && recorded.cy > 0) {
        const RECT work = m_geometry.GetWorkArea();
        rect = base::ResizeRect(work, {std::min(recorded.cx, Width(work)), std::min(recorded.cy, Height(work))});
    }
    const SIZE least = m_player.GetMinSize();
    return base::ResizeRect(rect, {std::max(Width(rect), least.cx), std::max(Height(rect), least.cy)});
}

void WindowModes::RememberNormalRect() {
    m_normalRect = m_player.GetRect();
    m_normalRect->bottom -= m_geometry.GetAddedHeight();
    if (!m_geometry.IsRightPanelFrameShown()) m_normalRect->right += GetPanelShare(m_geometry);
}

void WindowModes::OnSizedByUser() {
    if (IsIn(WindowMode::Mini)) m_miniRect = m_player.GetRect();
    if (IsIn(WindowMode::Normal)) RememberNormalRect();
    RecordUserWndSize();
}

bool WindowModes::CanRecordUserWndSize() const {
    return !FindPendant(m_origin) && business::IsEnableRecordUserPlayerWndSize();
}

void WindowModes::RecordUserWndSize() const {
    const RECT rect = m_player.GetRect();
    if (m_geometry.IsHighQuality() && CanRecordUserWndSize())
        business::RecordUserPlayerWndSize({Width(rect), Height(rect) - m_geometry.GetAddedHeight()});
}

void WindowModes::PrepareToShow(std::optional<SIZE> miniSize, const std::optional<RECT>& miniRect) {
    m_restore = Restore::None;
    if (IsIn(WindowMode::Normal) && !IsZoomed(m_player.GetHwnd()) && !IsIconic(m_player.GetHwnd())) PlaceOnScreen(!miniSize);
    if (miniSize) SetMiniMode(miniRect, *miniSize, true);
}

// In the middle of the screen; with several, of the one where the client's main window is.
void WindowModes::PlaceOnScreen(bool withRightPanel) {
    const bool several = base::GetMonitorCount() > 1;
    const HWND onMonitor = several ? business::GetZelvanDlgHwnd() : m_player.GetHwnd();
    RECT screen = several ? base::GetFullScreenRect(onMonitor) : base::GetWindowWorkArea(onMonitor);
    DPI::UnscaleRECT(screen);
    const RECT normal = GetNormalRect();
    SIZE size{Width(normal), Height(normal) + m_geometry.GetAddedHeight()};
    if (m_geometry.IsHighQuality()) {
        const SIZE video{std::max(Width(normal) - GetPanelShare(m_geometry), PlayerGeometry::kHighQualityMinSize.cx),
                         Height(normal)};
        withRightPanel &= m_geometry.HasScreenRoomForRightPanel() && !PlayerGeometry::IsSmall(video);
        size.cx = std::min(withRightPanel ? size.cx : video.cx, Width(screen));
    }
    m_geometry.DockRightPanel(withRightPanel);
    RECT rect = MoveInto(base::ResizeRect(screen, size), screen);
    if (m_geometry.IsHighQuality()) {  // it leaves room below for its episodes
        const LONG highest = DPI::UnscaleY(base::GetWindowWorkArea(onMonitor).top + GetSystemMetrics(SM_CYFRAME));
        const LONG up = std::clamp(business::GetRemoteConfigInt32(L"pc_player_offset_up_height", 100), 0, Height(screen));
        OffsetRect(&rect, 0, std::max(-up, highest - rect.top));
    }
    m_player.SetRect(rect);
}

void WindowModes::HideForClose() {
    const CZelvanPlayerDlg::ViewChange change(m_player);
    ExitFullWindow();
    // Restored unseen, so that the next play finds it neither minimised nor maximised.
    const HWND window = m_player.GetHwnd();
    const LONG_PTR style = GetWindowLongW(window, GWL_EXSTYLE);
    SetWindowLongW(window, GWL_EXSTYLE, style | WS_EX_LAYERED);
    SetLayeredWindowAttributes(window, 0, 0, LWA_ALPHA);
    if (IsIconic(window)) m_player.ShowWindow(SW_RESTORE);
    if (IsZoomed(window)) m_player.ShowWindow(SW_RESTORE);
    m_geometry.Relayout();  // the place to remember is that of the normal window and its panels
    Hide();
    SetLayeredWindowAttributes(window, 0, 255, LWA_ALPHA);
    SetWindowLongW(window, GWL_EXSTYLE, style);

    ExitMiniMode(true);
    RememberNormalRect();
    if (FindPendant(std::exchange(m_origin, {}))) m_normalRect.reset();  // the pendant's size is not the user's
}

void WindowModes::TakeRequest(const SSOParam& request) {
    const CZelvanPlayerDlg::ViewChange change(m_player);
    if (m_geometry.IsHighQuality()) return ApplyPendantOrigin(request.fromWhere);
    const RECT pixels = request.GetMiniModeRect();
    if (pixels.right <= pixels.left || pixels.bottom <= pixels.top) return;
    const RECT rect = PlayerGeometry::TakePlaceFromHost(pixels);
    if (IsIn(WindowMode::Mini))
        m_player.SetRect(rect);
    else
        SetMiniMode(rect, {}, false);
}

void WindowModes::ApplyPendantOrigin(const CString& origin) {
    if (origin.IsEmpty() && FindPendant(m_origin)) return;
    m_origin = origin;
    const PendantOrigin* pendant = FindPendant(origin);
    if (!pendant) return;
    BecomeNormalWindow();
    if (!pendant->withRightPanel && m_geometry.IsRightPanelFrameShown()) m_player.ToggleRightPanel(/*byUser=*/false);
    m_player.SetRect(base::ResizeRect(m_player.GetRect(), pendant->size));
    if (pendant->withRightPanel && !m_geometry.IsRightPanelFrameShown()) m_player.ToggleRightPanel(/*byUser=*/false);
    CQJYWWindow::CenterWindow(m_player.GetHwnd());
}

bool WindowModes::FitWindowToVideoScale(const CString& size) {
    constexpr double kWidestRatio = 16.0 / 9;
    constexpr LONG kLeastHeight = 270;
    const SIZE recorded = business::ReadRecordUserPlayerWndSize();
    if (!m_geometry.IsHighQuality() || !IsIn(WindowMode::Normal) || m_geometry.IsMaximized() || IsIconic(m_player.GetHwnd()) ||
        (CanRecordUserWndSize() && recorded.cx != 0 && recorded.cy != 0))
        return false;
    const int cut = size.Find(L'_');
    const LONG width = cut < 0 ? 0 : ReadLength(size.Left(cut)), height = ReadLength(size.Mid(cut + 1));
    if (width == 0 || height == 0) return false;

    const double ratio = std::min(static_cast<double>(width) / height, kWidestRatio);
    const RECT window = m_player.GetRect();
    const LONG panel = m_geometry.IsRightPanelFrameShown() ? PlayerGeometry::kWidePanel : 0;
    const LONG below = m_geometry.GetAddedHeight();
    // An upright video gets no higher than the screen.
    const auto video =
        static_cast<LONG>(std::min<double>((Width(window) - panel) / ratio, Height(m_geometry.GetWorkArea()) - below));
    const SIZE fitted = video < kLeastHeight ? SIZE{static_cast<LONG>(kLeastHeight * ratio), kLeastHeight + below}
                                             : SIZE{Width(window), video + below};
    RECT rect = base::ResizeRect(window, fitted);
    const RECT work = m_geometry.GetWorkArea();
    OffsetRect(&rect, 0, std::max(work.top, std::min(rect.top, work.bottom - fitted.cy)) - rect.top);
    m_player.SetRect(rect);
    return true;
}
