/*
 * Runs the popup with the star groups: it creates the window on first use, fills the list when it
 * is out of date, and fits height, position and arrow to the rows and the button. A chosen row
 * goes to the media control as a group index. The mark isn't moved here but follows through
 * UpdateSelectState.
 */
#include "Src/Orvion/OnlySeeHim/OnlySeeHimWnd.h"

#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

using namespace Util::YW;

namespace {

constexpr LONG kWidth = 240, kScrollingHeight = 274, kRimHeight = 58, kHeightOfRow = 55, kInsideVideo = 10;
constexpr int kMostRowsInView = 4;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"OnlySeeHimWindow", .size = {kWidth, kScrollingHeight},
    .background = {.image = L"platformres:videobrieffloatingwindow\\bg_frame.gft"}, .transparent = true, .children = {
        {.kind = Kind::ListView, .name = L"starsFrame", .margin = {35, 31, 22, 23}, .fillParent = true},
        {.kind = Kind::ImageStatic, .name = L"image_arrow", .anchor = Anchor::BottomLeft, .size = {12, 6}, .margin = {19, 0, 0, 16}, .zOrder = 9,
         .background = {.image = L"platformres:videobrieffloatingwindow\\bg_arrow.svg"}},
    }};

constexpr BarPopupRow kRow{
    .command = CommandId::OnlySeeHim, .button = L"btn_OnlySee", .gap = -6, .watchedByBar = true, .report = L"hover只看他"};
// clang-format on

}  // namespace

COnlySeeHimWnd::COnlySeeHimWnd(IPlayerWindow& player) : BarPopup(player.Require<IBarPopups>(), kRow), m_player(player) {}

bool COnlySeeHimWnd::Create() {
    if (!CreateFromLayout(m_player.GetHwnd(), kLayout)) return false;
    // A new window starts with an unfilled list, even if an earlier Reload cleared the flag.
    m_listDirty = true;
    m_list.Attach(m_pWnd, L"starsFrame", [this](int row) {
        if (ICtrl* const media = m_player.GetMediaCtrl()) media->SelectOnlySeeHimGroup(row);
        ClosePopup();
    });
    return true;
}

CQJYWWindow* COnlySeeHimWnd::PreparePopup(const BarPopupAnchor&) {
    if (!m_pWnd && !Create()) return nullptr;
    if (m_listDirty) Reload();
    return this;
}

// A closed popup only remembers the change and reloads at its next opening. An open one is placed
// again, since another number of rows may change its height.
void COnlySeeHimWnd::MarkListDirty() {
    m_listDirty = true;
    if (!IsPopupOpen()) return;
    Reload();
    PlacePopupAgain();
}

void COnlySeeHimWnd::Reload() {
    m_listDirty = false;
    m_list.Reload();
    const int rows = m_list.GetItemCount();
    // Three rows give 58 + 3 * 55 = 223. Above four rows the height is fixed and the rest is
    // reached by scrolling.
    SetSize(kWidth, rows > kMostRowsInView ? kScrollingHeight : kRimHeight + rows * kHeightOfRow);
}

// The arrow points at the button also when the window has to keep inside the video or on the screen.
RECT COnlySeeHimWnd::PlacePopup(const RECT& place, const RECT& anchor) {
    const LONG left = std::min(place.left, m_player.GetView().video.right - DPI::ScaleX(kInsideVideo) - Width(place));
    const RECT moved = KeepOnScreen({left, place.top, left + Width(place), place.bottom}, anchor);
    CQJYWElement<IYWElement> arrow(m_pWnd, L"image_arrow");
    RECT margin = arrow.GetMargin();
    // With a button centred at 500, a window at 400, no scaling and an arrow 12 wide, the margin
    // is 100 - 6 = 94.
    margin.left = DPI::UnscaleX((anchor.left + anchor.right) / 2 - moved.left) - arrow.GetSize().cx / 2;
    arrow.SetMargin(margin);
    // The arrow sits at the lower edge, so it would point away from a button that is above the
    // window.
    arrow.SetHidden(moved.top > anchor.top);
    return moved;
}

void COnlySeeHimWnd::OnPopupOpened() {
    ReportExposure(L"onlyseehim");
    m_list.ScrollToSelected();
}
