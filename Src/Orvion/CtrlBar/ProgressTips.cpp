/*
 * Keeps one popup window that follows the pointer along a slider and carries either a bare time or
 * a thumbnail with the time on it. A hover enters at ShowTips, which builds the window on first
 * use, lets the preview decide between the two frames, fills in the ad line, then sizes and places
 * the window and shows it. That order matters: the size depends on the text and on whether the ad
 * line is hidden, and the steps before showing read an invisible window as a tip that is just
 * coming up.
 */
#include "Src/Orvion/CtrlBar/ProgressTips.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/PlugInAds.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/CtrlBar/ProgressPreview.h"

namespace {

constexpr LONG kEdge = 14;  // pixels
// The layout and ShowTips share these sizes, so the window keeps room for what its frames hold.
constexpr SIZE kTimeBox{74, 29}, kThumbnail{176, 100}, kLargestLogo{140, 24};
constexpr LONG kAdLineHeight = 26, kRoomAroundTime = 20;
constexpr DWORD kPlate = 0xFF26262B, kWhite = 0xFFFFFFFF;

// clang-format off
constexpr ElementLayout Note(const wchar_t* text) {
    return {.kind = Kind::Static, .anchor = Anchor::BottomCenter, .autoWidth = true, .autoHeight = true, .text = text, .textColor = 0xFF7F8385};
}

// The time plate and the thumbnail frame are alternatives, and ShowTips hides one when it shows
// the other. The thumbnail hangs from the bottom edge, which leaves the top 26 units free for the
// ad line. Create attaches to several of these elements by name, so the names must stay the same
// in both places.
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"ZelvanCtrlWndProgressTips", .size = kTimeBox, .transparent = true, .children = {
        {.kind = Kind::StackPanel, .name = L"frmProgressAd", .anchor = Anchor::TopLeftToRight, .size = {0, kAdLineHeight},
         .orientation = Orientation::Horizontal, .hidden = true, .children = {
            {.kind = Kind::ImageStatic, .name = L"imageStaticAdLogo", .anchor = Anchor::LeftCenter, .size = kLargestLogo},
            {.kind = Kind::Static, .name = L"imageStaticAdIcon", .anchor = Anchor::BottomLeft, .margin = {2, 0, 0, 2}, .autoWidth = true,
             .autoHeight = true, .text = L"广告", .textColor = kWhite, .font = {.points = 9, .shadow = true}},
        }},
        {.name = L"frmPreviewPic", .anchor = Anchor::BottomCenter, .size = kThumbnail, .background = {.color = kPlate}, .hidden = true, .children = {
            {.name = L"img_preview", .hidden = true},
            {.fillParent = true, .background = {.border = 0x40FFFFFF}},  // sets it off from the video behind it
            {.name = L"frm_preview_loading", .anchor = Anchor::Center, .size = {80, 40}, .children = {
                {.kind = Kind::AnimatedPicture, .anchor = Anchor::TopCenter, .size = {20, 20}, .text = L"sysres:Common/loading.gif"},
                Note(L"正在加载..."),
            }},
            {.name = L"frm_load_pic_fail", .anchor = Anchor::Center, .size = {60, 50}, .hidden = true, .children = {
                {.anchor = Anchor::TopCenter, .size = {36, 30}, .background = {.image = L"platformres:progress_slider\\loadfail.svg"}},
                Note(L"加载失败"),
            }},
            {.anchor = Anchor::BottomLeft, .size = {66, 24}, .margin = {6, 0, 0, 3}, .children = {
                {.name = L"frm_seek_time_shadow", .fillParent = true, .background = {.color = 0x88000000}},
                {.kind = Kind::Static, .name = L"staticSeekTime", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
                 .textColor = kWhite, .font = {10.5}},
            }},
        }},
        {.name = L"frmSeekTime", .fillParent = true, .background = {.color = kPlate, .corners = {4, 4}}, .children = {
            {.kind = Kind::Static, .name = L"static_seek_time", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
             .textColor = kWhite, .font = {10.5}},
        }},
    }};
// clang-format on

CComPtr<IAdInfo> GetAdInfo() {
    CComPtr<IUnknown> object;
    if (const auto media = CreateSibling<ICtrl>()) media->GetAdObject(&object);
    return QueryFor<IAdInfo>(object);
}

}  // namespace

// Both are defined here because the header only declares CProgressPreview, and a unique_ptr needs
// the complete type to destroy it.
CProgressTips::CProgressTips() = default;

CProgressTips::~CProgressTips() {
    DestroyWindow();
}

bool CProgressTips::Create() {
    if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), kLayout)) return false;
    // WS_EX_TOOLWINDOW keeps the popup out of the taskbar and the Alt+Tab list.
    ModifyStyleEx(0, WS_EX_TOOLWINDOW | WS_EX_TRANSPARENT);
    m_seekTime.Attach(m_pWnd, L"static_seek_time");
    m_pictureTime.Attach(m_pWnd, L"staticSeekTime");
    m_timeFrame.Attach(m_pWnd, L"frmSeekTime");
    m_previewFrame.Attach(m_pWnd, L"frmPreviewPic");
    m_adFrame.Attach(m_pWnd, L"frmProgressAd");
    // The preview works on elements of the window, so it can only be made once the window exists.
    // ShowTips relies on it being there whenever m_pWnd is set.
    m_preview = std::make_unique<CProgressPreview>(m_pWnd);
    return true;
}

void CProgressTips::ShowTips(int second, const CString& text, POINT cursor, const RECT& slider) {
    if (IsPlayPosInPlugInAd(second)) return HideTips();
    if (!m_pWnd && !Create()) return;
    // Only the thumbnail uses the corrected second: at 130 with an offset of 30 it asks for 100,
    // while the text stays as the caller passed it.
    const int shown = second - GetPlugInAdOffset(second);  // the sheets leave advertisements out
    // Failed sheets are asked for again once per appearance of the tip, not on each move of the
    // pointer.
    const bool hasPreview = m_preview->UpdatePreview(shown, /*retries=*/!IsWindowVisible());
    (hasPreview ? m_pictureTime : m_seekTime).SetText(text);
    m_previewFrame.SetHidden(!hasPreview);
    m_timeFrame.SetHidden(hasPreview);
    UpdateAdLine(hasPreview);
    // With a thumbnail the height is 100, or 126 with the ad line. Without one, a text 60 wide
    // gives 60 + 20 = 80, while a text 50 wide gets the minimum of 74.
    Place(hasPreview ? SIZE{kThumbnail.cx, kThumbnail.cy + (m_adFrame.IsHidden() ? 0 : kAdLineHeight)}
                     : SIZE{std::max(kTimeBox.cx, m_seekTime.GetSize().cx + kRoomAroundTime), kTimeBox.cy},
          cursor, slider);
    // It must not activate, or the tip would take the keyboard focus from the player.
    if (!IsWindowVisible()) ShowWindow(SW_SHOWNOACTIVATE);
}

// A logo that shows stays until the tip goes. It is counted when it comes with the tip.
void CProgressTips::UpdateAdLine(bool hasPreview) {
    // While a logo shows, later hovers skip the lookup and the file check. Losing the thumbnail
    // goes on below, finds no info and hides the line.
    if (hasPreview && m_adFrame.IsShown()) return;
    const CComPtr<IAdInfo> info = hasPreview ? GetAdInfo() : nullptr;
    CComBSTR file;
    if (info) info->GetAdLogoPath(1, &file);
    const bool hasLogo = !file.IsEmpty() && base::CheckFileExist(file.Text());
    m_adFrame.SetHidden(!hasLogo);
    if (!hasLogo) return;

    CQJYWImageStatic logo(m_pWnd, L"imageStaticAdLogo");
    logo.SetPicture(file.Text());
    const SIZE own = logo.GetNaturalSize();
    // The height is fixed at 24 and the width follows the picture's proportions: 200 x 48 becomes
    // 100 x 24. A 400 x 40 picture would need 240 and is squeezed to 140. The lower bound of 1
    // prevents a division by zero when the picture has no height.
    logo.SetSize(std::min(kLargestLogo.cx, own.cx * kLargestLogo.cy / std::max(own.cy, 1)), kLargestLogo.cy);
    CQJYWStatic(m_pWnd, L"imageStaticAdIcon").SetHidden(!IsOnInEitherStore(L"AD", L"showAdIcon"));
    // info cannot be null here, since a logo path only comes from it.
    if (!IsWindowVisible()) info->NotifyAdLogoShown(1);
}

// Over a slider that is too short for it, the right end wins.
void CProgressTips::Place(SIZE size, POINT cursor, const RECT& slider) {
    // The cursor and the slider are in pixels, so the size has to be scaled before it is combined
    // with them.
    Util::YW::DPI::ScaleSIZE(size);
    // Unscaled, with a slider from 0 to 1000 and a tip 176 wide: a cursor at 50 would give -38 and
    // is held at 14, and one at 980 would give 892 and is held at 1000 - 14 - 176 = 810.
    const LONG left = std::min(std::max(cursor.x - size.cx / 2, slider.left + kEdge), slider.right - kEdge - size.cx);
    SetWindowRect(KeepOnScreen(RectAt({left, slider.top - size.cy}, size), cursor), ZOrder::Top);
}
