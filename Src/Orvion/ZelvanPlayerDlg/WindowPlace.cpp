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

// 0 unless the whole text is a number of a sensible length.
LONG ReadLength(const CString& text) {
    return base::IsNumber(text) && text.GetLength() < 9 ? TextToInt(text) : 0;
}

}  // namespace

// Of the normal window without panels, in pixels. The tables hold the right panel too where the screen has room for it.
SIZE WindowModes::GetDefaultSize(bool asRecorded) const {
    RECT work = base::GetWindowWorkArea(m_player.GetHwnd());
    DPI::UnscaleRECT(work);
    SIZE size = m_geometry.IsHighQuality() ? GetHighQualitySize(work) : GetClassicSize(work);
    const bool hasPanelRoom = m_geometry.HasScreenRoomForRightPanel();
    // A video without a panel beside it is as high as its width asks for, as long as the episodes have room below.
    constexpr LONG kEpisodesHeight = 160;
    if (!hasPanelRoom) size.cy = std::max(size.cy, std::min(Width(work) * 9 / 16, Height(work) - kEpisodesHeight));
    // One that fills the screen would look maximised.
    if (size.cx >= Width(work) && size.cy >= Height(work)) size = kLeastFullVideo;
    const SIZE recorded = business::ReadRecordUserPlayerWndSize();
    if (asRecorded && m_geometry.IsHighQuality() && CanRecordUserWndSize() && recorded.cx > 0 && recorded.cy > 0) size = recorded;
    size = {std::min(size.cx, Width(work)), std::min(size.cy, Height(work))};
    const SIZE beside{size.cx - PlayerGeometry::kWidePanel, size.cy};
    const bool holdsPanel = m_geometry.IsHighQuality() && hasPanelRoom && !PlayerGeometry::IsTinyVideo(beside);
    return PlayerGeometry::ToPixels(holdsPanel ? beside : size);
}

// The normal window with its panels, as far as the screen has room.
void WindowModes::PlaceAround(const RECT& area, SIZE video, bool withRightPanel) {
    m_geometry.SetMode(WindowMode::Normal);
    m_geometry.DockRightPanel(withRightPanel && m_geometry.HasScreenRoomForRightPanel() &&
                              !PlayerGeometry::IsTinyVideo(RectAt({}, video)));
    const SIZE panels = m_geometry.GetPanels();
    const RECT window =
        MoveInto(base::ResizeRect(area, {video.cx + panels.cx, video.cy + panels.cy}), base::GetWorkingAreaFromRect(area));
    m_geometry.SetPlace(RectAt({window.left, window.top}, video));
}

bool WindowModes::CanRecordUserWndSize() const {
    return !FindPendant(m_origin) && business::IsEnableRecordUserPlayerWndSize();
}

void WindowModes::RecordUserWndSize() const {
    if (!m_geometry.IsHighQuality() || !CanRecordUserWndSize()) return;
    const SIZE video = PlayerGeometry::ToUnits(m_geometry.GetPlace());
    business::RecordUserPlayerWndSize({video.cx + (m_geometry.GetPanels().cx ? PlayerGeometry::kWidePanel : 0), video.cy});
}

void WindowModes::PrepareToShow(std::optional<SIZE> miniSize, const std::optional<RECT>& miniRect) {
    const HWND window = m_player.GetHwnd();
    if (!IsIn(WindowMode::Mini) && !IsIn(WindowMode::FullScreen) && !IsZoomed(window) && !IsIconic(window)) {
        m_geometry.SetMode(WindowMode::Normal);
        const RECT& place = m_geometry.GetPlace();
        PlaceOnScreen({Width(place), Height(place)}, !miniSize);
    }
    if (miniSize) SetMiniMode(miniRect, *miniSize, true);
}

void WindowModes::PlaceFirst(bool withRightPanel) {
    PlaceOnScreen(GetDefaultSize(/*asRecorded=*/true), withRightPanel);
}

// In the middle of the screen; with several, of the one where the client's main window is.
void WindowModes::PlaceOnScreen(SIZE video, bool withRightPanel) {
    const bool several = base::GetMonitorCount() > 1, highQuality = m_geometry.IsHighQuality();
    const HWND onMonitor = several ? business::GetZelvanDlgHwnd() : m_player.GetHwnd();
    PlaceAround(several ? base::GetFullScreenRect(onMonitor) : base::GetWindowWorkArea(onMonitor), video,
                withRightPanel || !highQuality);
    if (!highQuality) return;
    RECT place = m_geometry.GetPlace();  // it leaves room below for its episodes
    const LONG highest = base::GetWindowWorkArea(onMonitor).top + GetSystemMetrics(SM_CYFRAME);
    const LONG up = DPI::ScaleY(std::clamp(business::GetRemoteConfigInt32(L"pc_player_offset_up_height", 100), 0, 1 << 15));
    OffsetRect(&place, 0, std::max(-up, highest - place.top));
    m_geometry.SetPlace(place);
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
    Hide();
    SetLayeredWindowAttributes(window, 0, 255, LWA_ALPHA);
    SetWindowLongW(window, GWL_EXSTYLE, style);

    ExitMiniMode(true);
    if (FindPendant(std::exchange(m_origin, {}))) PlaceFirst(true);  // the pendant's size is not the user's
}

void WindowModes::TakeRequest(const SSOParam& request) {
    const CZelvanPlayerDlg::ViewChange change(m_player);
    if (m_geometry.IsHighQuality()) return ApplyPendantOrigin(request.fromWhere);
    const RECT pixels = request.GetMiniModeRect();
    if (pixels.right <= pixels.left || pixels.bottom <= pixels.top) return;
    if (IsIn(WindowMode::Mini))
        m_geometry.SetPlace(pixels);
    else
        SetMiniMode(pixels, {}, false);
}

void WindowModes::ApplyPendantOrigin(const CString& origin) {
    if (origin.IsEmpty() && FindPendant(m_origin)) return;
    m_origin = origin;
    const PendantOrigin* pendant = FindPendant(origin);
    if (!pendant) return;
    BecomeNormalWindow();
    PlaceAround(base::GetWindowWorkArea(nullptr), PlayerGeometry::ToPixels(pendant->size), pendant->withRightPanel);
    m_geometry.HandOverWindow();
}

bool WindowModes::FitWindowToVideoScale(const CString& size) {
    constexpr double kWidestRatio = 16.0 / 9;
    const SIZE recorded = business::ReadRecordUserPlayerWndSize();
    if (!m_geometry.IsHighQuality() || IsIn(WindowMode::FullScreen) || m_geometry.IsMaximized() || IsIconic(m_player.GetHwnd()) ||
        (CanRecordUserWndSize() && recorded.cx != 0 && recorded.cy != 0))
        return false;
    const int cut = size.Find(L'_');
    const LONG width = cut < 0 ? 0 : ReadLength(size.Left(cut)), height = ReadLength(size.Mid(cut + 1));
    if (width == 0 || height == 0) return false;

    const double ratio = std::min(static_cast<double>(width) / height, kWidestRatio);
    const RECT window = m_player.GetWindowRect();
    const SIZE panels = m_geometry.GetPanels();
    // Beside the docked panel the video stays a full one. An upright one fills the screen's height but for the border, so that
    // the window does not count as maximised.
    RECT work = base::GetWindowWorkArea(m_player.GetHwnd());
    work.bottom -= GetSystemMetrics(SM_CYFRAME);
    const SIZE least = PlayerGeometry::ToPixels(panels.cx ? kLeastFullVideo : PlayerGeometry::kHighQualityMinSize);
    const LONG leastAcross = std::max(least.cx, static_cast<LONG>(least.cy * ratio));
    LONG across = Width(window) - panels.cx;
    if (across < leastAcross && leastAcross + panels.cx <= Width(work)) across = leastAcross;
    const LONG down = std::max(static_cast<LONG>(std::min<double>(across / ratio, Height(work) - panels.cy)), least.cy);
    const SIZE fitted{across + panels.cx, down + panels.cy};
    const RECT place = m_geometry.FindPlace({});  // whose middle it keeps, also where its episodes have no room
    RECT rect = base::ResizeRect({window.left, place.top, window.right, place.bottom + panels.cy}, fitted);
    OffsetRect(&rect, 0, std::max(work.top, std::min(rect.top, work.bottom - fitted.cy)) - rect.top);
    m_player.SetWindowRect(rect);
    return true;
}
