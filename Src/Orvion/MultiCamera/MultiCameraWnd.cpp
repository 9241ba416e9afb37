#include "Src/Orvion/MultiCamera/MultiCameraWnd.h"

#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

using namespace Util::YW;

namespace {

constexpr BarPopupRow kRow{
    .command = CommandId::MultiCamera, .button = L"btnMultiCamera", .gap = 5, .watchedByBar = true, .report = L"hover多视角按钮"};
constexpr LONG kHeight = 166, kBesideTiles = 58, kRightGap = 2, kPointerWidth = 17;
constexpr UINT kIntroductionPauseMs = 1600;

// clang-format off
#define PICTURE(name) L"platformres:ctrlbar_btn\\MultiCamera\\" name ".svg"
constexpr FaceImages kLeftArrow{PICTURE("L_arrow_nor"), PICTURE("L_arrow_hover"), PICTURE("L_arrow_click")};
constexpr FaceImages kRightArrow{PICTURE("R_arrow_nor"), PICTURE("R_arrow_hover"), PICTURE("R_arrow_click")};

constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"MultiCameraWnd", .size = {722, kHeight}, .transparent = true, .children = {
    {.name = L"FrameData", .fillParent = true, .children = {
        {.anchor = Anchor::TopLeftToRight, .size = {0, 156}, .background = {.color = 0xCC000000}, .children = {
            {.kind = Kind::StackPanel, .name = L"frame_multirate", .margin = {34, 24, 0, 0}, .fillParent = true,
             .orientation = Orientation::Horizontal},
            {.kind = Kind::Static, .name = L"MultiCameraTitle", .position = {34, 8}, .autoWidth = true, .autoHeight = true,
             .text = L"多视角", .textColor = 0xFFFFFFFF, .font = {11, L"Microsoft YaHei"}},
            {.kind = Kind::Button, .name = L"goleft", .anchor = Anchor::TopLeft, .size = {28, 156}, .images = kLeftArrow},
            {.kind = Kind::Button, .name = L"goright", .anchor = Anchor::TopRight, .size = {28, 156}, .images = kRightArrow},
            {.kind = Kind::Button, .name = L"MultiCameraExit", .anchor = Anchor::TopRight, .size = {10, 10},
             .images = {PICTURE("btn_exit"), PICTURE("btn_exit"), PICTURE("btn_exit")}, .cursor = L"hand"},
        }},
        {.kind = Kind::ImageStatic, .name = L"image_arrow", .position = {0, 156}, .size = {kPointerWidth, 8}, .text = PICTURE("arrow")},
    }},
    {.name = L"FrameShot", .fillParent = true, .hidden = true, .takesMouse = true},
}};
// clang-format on

void SetArrow(CQJYWButton& arrow, bool hidden, bool enabled, FaceImages images, const wchar_t* disabledImage) {
    if (!enabled) images.normal = disabledImage;
    arrow.SetImages(images);
    arrow.Enable(enabled);
    arrow.SetHidden(hidden);
}

void ReportClick(const wchar_t* element) {
    ReportClickExposure(L"player", L"player", L"multi_camera", element, kClickEvent, L"multi_camera");
}

bool NeedsIntroduction() {
    return GetConfigInt(L"NEWUSER", L"MultiCamera", 0) == 0 || GetConfigInt(L"NEWUSER", L"MultiCameraTest", 0) == 1;
}

}  // namespace

CMultiCameraWnd::CMultiCameraWnd(IPlayerWindow& player)
    : BarPopup(player.Require<IBarPopups>(), kRow),
      BarCompanion(player.Require<IBarPopups>()),
      m_player(player),
      m_tips(player, m_barButton) {
    m_player.AddFollower(this);
    m_barButton.Attach(player.Require<IPlayerBars>().GetBarRoot(BarSide::Bottom), kRow.button);
    for (const YWMessage change : {YWM_LOCATIONCHANGED, YWM_HIDDENCHANGED}) {
        m_barButton.ListenToMessage(change, [this](const tagBaseArg&) {
            if (m_state != State::Hidden) UpdatePosition();
            m_tips.FollowView();
            return false;
        });
    }
    m_barButton.WhenHovered([this](bool inside) {
        if (!inside && m_state == State::OpenedByItself) CloseUnlessHovered();
    });
}

CMultiCameraWnd::~CMultiCameraWnd() {
    m_barButton.Release();
    m_player.RemoveFollower(this);
}

bool CMultiCameraWnd::Create() {
    if (m_pWnd) return true;
    if (!m_player.GetHwnd() || !CreateFromLayout(m_player.GetHwnd(), kLayout)) return false;
    SetTitle(L"MultiCameraWnd");
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_data.Attach(m_pWnd, L"FrameData");
    m_shot.Attach(m_pWnd, L"FrameShot");
    m_pointer.Attach(m_pWnd, L"image_arrow");
    m_left.Attach(m_pWnd, L"goleft", [this] { TurnPage(-1, L"点击左切按钮"); });
    m_right.Attach(m_pWnd, L"goright", [this] { TurnPage(1, L"点击右切按钮"); });
    m_exit.Attach(m_pWnd, L"MultiCameraExit", [this] {
        Hide();
        m_tips.ShowNewUserTip();
    });
    m_shot.ListenToMessage(YWM_MOUSEMOVE, [this](const tagBaseArg&) {
        DispatchFrameCommand(m_player.GetFrameworkWindow(), FrameCommand::ShowCameras, 1, 0);
        StopIntroduction();
        return false;
    });
    return true;
}

// The cameras.

void CMultiCameraWnd::RefreshData(std::shared_ptr<const LiveCameraInfo> info, std::optional<int> playing) {
    if (!Create()) return;
    m_info = std::move(info);
    m_playing = playing;
    if (m_items.empty()) m_awaitsPictures = NeedsIntroduction();
    CQJYWStatic(m_pWnd, L"MultiCameraTitle").SetText(FormatText(L"多视角 ({})", GetCount()).c_str());
    Fill();
}

void CMultiCameraWnd::Clear() {
    Hide();
    m_items.clear();
    m_info.reset();
    m_start = 0;
}

int CMultiCameraWnd::FindPageSize() const {
    const LONG width = DPI::UnscaleX(Width(m_player.GetView().video));
    return std::min(width >= 800 ? 4 : width >= 600 ? 3 : 2, GetCount());
}

// The last page is always full.
void CMultiCameraWnd::Fill() {
    m_pageSize = FindPageSize();
    m_start = std::clamp(m_start, 0, GetCount() - m_pageSize);
    const bool hasOnePage = GetCount() == m_pageSize;
    SetArrow(m_left, hasOnePage, m_start > 0, kLeftArrow, PICTURE("L_arrow_disable"));
    SetArrow(m_right, hasOnePage, m_start + m_pageSize < GetCount(), kRightArrow, PICTURE("R_arrow_disable"));
    m_exit.SetMargin({0, 15, m_pageSize == 2 ? 22 : 32, 0});
    UpdatePosition();

    IMultiCameraItemCallback& owner = *this;
    while (std::ssize(m_items) < m_pageSize)
        m_items.emplace_back(FindElement(m_pWnd, L"frame_multirate"), m_items.size() + 1, owner);
    m_readyPictures.clear();
    auto camera = std::next(m_info->cameras.begin(), m_start);
    for (int i = 0; i < std::ssize(m_items); ++i) {
        m_items[i].SetHidden(i >= m_pageSize);
        if (i >= m_pageSize) continue;
        const auto& [index, record] = *camera++;
        m_items[i].SetSelected(index == m_playing);
        m_items[i].SetData(index, record);
    }
}

void CMultiCameraWnd::TurnPage(int direction, const wchar_t* report) {
    m_start += direction * m_pageSize;
    Fill();
    ReportClick(report);
}

// The mark moves with the next list of cameras.
void CMultiCameraWnd::OnItemSelected(LiveCameraRecord camera) {
    LogInfo(L"click to play sid=[%s], chid=[%s]", camera.sid, camera.chid);
    if (ICtrl* media = m_player.GetMediaCtrl()) media->PlayCamera(camera.sid, camera.chid);
    ReportClick(L"点击机位");
}

// Showing and hiding.

void CMultiCameraWnd::Open(State state) {
    StopIntroduction();
    m_tips.Cancel();
    m_exit.SetHidden(state != State::OpenedByItself);
    m_state = state;
}

void CMultiCameraWnd::PrepareToShow() {
    if (m_playing) m_start = static_cast<int>(std::distance(m_info->cameras.begin(), m_info->cameras.find(*m_playing)));
    Fill();
    ReportExposure(L"multi_camera");
}

void CMultiCameraWnd::OpenByItself() {
    if (m_state != State::Hidden || !m_info) return;
    Open(State::OpenedByItself);
    // The bar had put it above all windows.
    if (!(GetWindowLongW(m_player.GetHwnd(), GWL_EXSTYLE) & WS_EX_TOPMOST))
        SetWindowPos(m_hWnd, HWND_NOTOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    FollowView();
}

void CMultiCameraWnd::OnPopupWanted(const BarPopupAnchor& anchor) {
    m_pageButton = anchor.button ? std::nullopt : std::optional(anchor.rect);
}

// The pointer takes over a strip that has opened by itself only during the introduction.
CQJYWWindow* CMultiCameraWnd::PreparePopup(const BarPopupAnchor&) {
    if (!m_info || (IsWindowVisible() && !m_introducedOver)) return nullptr;
    Open(State::OpenedByUser);
    if (!IsWindowVisible()) PrepareToShow();
    return this;
}

void CMultiCameraWnd::OpenForPointer(std::optional<RECT> pageButton) {
    if (!pageButton) pageButton = m_pageButton;
    IBarPopups& popups = m_player.Require<IBarPopups>();
    pageButton ? popups.OpenAt(kRow.command, *pageButton) : popups.Open(kRow.command);
}

void CMultiCameraWnd::CloseUnlessHovered() {
    if (IsPopupOpen()) return m_player.Require<IBarPopups>().CloseUnlessHovered(kRow.command);
    if (!IsWindowVisible()) return;
    if (!IsHovered()) return Hide();
    if (ICtrl* media = m_player.GetMediaCtrl()) media->SetPopupState(kPopupState, TRUE);
}

// The gap between the strip and its button counts too.
bool CMultiCameraWnd::IsHovered() const {
    const RECT anchor = GetAnchorRect(), strip = GetWindowRect();
    return IsCursorIn(anchor) || IsCursorIn({strip.left, strip.top, strip.right, std::max(strip.bottom, anchor.top)});
}

void CMultiCameraWnd::Hide() {
    m_state = State::Hidden;
    ClosePopup();
    if (ICtrl* media = m_player.GetMediaCtrl(); media && IsWindowVisible()) media->SetPopupState(kPopupState, FALSE);
    ShowWindow(SW_HIDE);
    StopIntroduction();
    m_tips.Cancel();
}

// A strip that has opened by itself comes back with a player that was minimised, and one that waits still comes.
void CMultiCameraWnd::OnBarPopupsHidden(BarSide side) {
    if (side == BarSide::Bottom && IsWindowVisible() && !m_player.GetView().minimized) Hide();
}

void CMultiCameraWnd::FollowView() {
    const PlayerView& view = m_player.GetView();
    if (m_introducedOver && *m_introducedOver != view.video) Hide();
    if (m_state == State::Hidden) return;
    // One that opens by itself waits for the end of a page that covers the player, and of mini mode, where it would do so.
    if (!view.onScreen || IsCoveredByPage(view) || (view.IsMini() && m_state == State::OpenedByItself)) {
        ShowWindow(SW_HIDE);
    } else if (IsWindowVisible()) {
        FindPageSize() == m_pageSize ? UpdatePosition() : Fill();
    } else if (m_state == State::OpenedByItself) {
        PrepareToShow();
        ShowWindow(SW_SHOWNOACTIVATE);
    }
}

// Its place.

// A narrow bar drops its button.
RECT CMultiCameraWnd::GetAnchorRect() const {
    if (m_pageButton) return *m_pageButton;
    const PlayerView& view = m_player.GetView();
    const LONG barTop = view.video.bottom - DPI::ScaleY(view.barOverVideo);
    return m_barButton.IsHidden() ? RECT{view.video.right, barTop, view.video.right, barTop} : m_barButton.GetScreenRect();
}

// Also aims the pointer at the button.
RECT CMultiCameraWnd::FindPlace() {
    const RECT anchor = GetAnchorRect();
    const SIZE size{DPI::ScaleX(kBesideTiles + m_pageSize * CMultiCameraWndItem::kStep), DPI::ScaleY(kHeight)};
    const LONG right = m_player.GetView().video.right - DPI::ScaleX(kRightGap), bottom = anchor.top - DPI::ScaleY(kRow.gap);
    const RECT place = KeepOnScreen(RectAt({right - size.cx, bottom - size.cy}, size), anchor);
    m_pointer.SetHidden(Width(anchor) == 0 || place.top > anchor.top);
    m_pointer.SetPosition(DPI::UnscaleX((anchor.left + anchor.right) / 2 - place.left) - kPointerWidth / 2,
                          m_pointer.GetLayoutRect().top);
    return place;
}

void CMultiCameraWnd::UpdatePosition() {
    if (m_introducedOver) return;
    SetWindowRect(FindPlace());
}

// The introduction.

void CMultiCameraWnd::OnPicReady(int index) {
    m_readyPictures.insert(index);
    if (m_awaitsPictures && std::ssize(m_readyPictures) == m_pageSize) StartIntroduction();
}

void CMultiCameraWnd::StartIntroduction() {
    m_awaitsPictures = false;
    WriteConfigInt(L"NEWUSER", L"MultiCamera", 1);
    if (ICtrl* media = m_player.GetMediaCtrl()) media->SetWindowHint(WINDOWHINT_CAMERAS);
    const auto snapshot = Make<IYWImage>();
    if (!snapshot || !m_shot.Get()) return;
    UpdatePosition();
    snapshot->SetTexture(PrintFrame(m_pWnd));
    m_shot.Get()->SetBackground(snapshot);
    m_shot.SetHidden(false);
    m_data.SetHidden(true);
    m_introducedOver = m_player.GetView().video;

    constexpr LONG kSmallInset = 60;
    const RECT full = GetRect();
    const LONG right = full.right - kSmallInset;
    const RECT small{right - Width(full) * 2 / 5, full.bottom - Height(full) * 2 / 5, right, full.bottom};
    Animate(small, full, true, [=, this] {
        m_pause.Start(kIntroductionPauseMs, [=, this] { Animate(full, small, false, [this] { StopIntroduction(); }); });
    });
}

void CMultiCameraWnd::Animate(const RECT& from, const RECT& to, bool appears, CYWAnimation::OnEnd onEnd) {
    m_fade.Fade(m_pWnd, appears ? 0 : 255, appears ? 255 : 0);
    m_motion.MoveAndSize(m_pWnd, from, to, CYWAnimation::kDefaultSteps, std::move(onEnd));
}

void CMultiCameraWnd::StopIntroduction() {
    if (!std::exchange(m_introducedOver, std::nullopt)) return;
    m_motion.Stop();
    m_fade.Stop();
    m_pause.Stop();
    m_shot.SetHidden(true);
    m_shot.SetBackground({});
    m_data.SetHidden(false);
    SetOpacity(255);
    UpdatePosition();
}
