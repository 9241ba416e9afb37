/*
 * Lays a dark veil over the player with a close button, a switch button and a frame for a script
 * page, and feeds that page the hidden videos. ShowAndUpdate makes the window, shows it, asks for
 * the page and sends the data; a page that finishes loading later gets the data from
 * OnPXPageLoaded. Both buttons and the page's own close request end in Leave, which hides the list
 * and then tells the callback which way the user went. FollowView gives buttons and frame the
 * sizes and margins of the current window mode.
 */
#include "Src/Orvion/HideHighlight303/HideHighlight303Dlg.h"

#include "Client/Scribo/Log.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Src/Include/Services/Json.h"

namespace {

struct ButtonSkin {
    FaceImages images;
    SIZE size;
    RECT margin;
};
// The page has a height but no width here, since its frame is anchored to both sides and the
// margins decide the rest.
struct Skin {
    ButtonSkin close, switchVideo;
    LONG pageHeight;
    RECT pageMargin;
};

#define PICTURE(file) L"platformres:hide_highlight_303\\" file

// clang-format off
constexpr FaceImages
    kClose{PICTURE(L"all_hide_videos_close_normal.svg"), PICTURE(L"all_hide_videos_close_hover.svg"), PICTURE(L"all_hide_videos_close_click.svg")},
    kMiniClose{PICTURE(L"all_hide_videos_close_mini_normal.svg"), PICTURE(L"all_hide_videos_close_mini_hover.svg"),
               PICTURE(L"all_hide_videos_close_mini_click.svg")},
    kMiniSwitch{PICTURE(L"back_to_full_mini_normal.png"), PICTURE(L"back_to_full_mini_hover.png"), PICTURE(L"back_to_full_mini_click.png")};

constexpr Skin kNormal    {{kClose,     {24, 24}, {0, 26, 20, 0}}, {kBackToFullVideoImages, {99, 36}, {20, 20, 0, 0}}, 218, {20, 0, 20, 20}};
constexpr Skin kFullScreen{{kClose,     {24, 24}, {0, 86, 30, 0}}, {kBackToFullVideoImages, {99, 36}, {30, 80, 0, 0}}, 222, {140, 0, 140, 60}};
constexpr Skin kMini      {{kMiniClose, {18, 18}, {0, 12, 20, 0}}, {kMiniSwitch,            {99, 30}, {20, 6, 0, 0}},  192, {20, 0, 20, 4}};

// The buttons and the page frame carry no size in the layout; they get it from ApplySkin and
// FollowView.
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"HideHighlight303Dlg", .size = {300, 160}, .transparent = true, .children = {
        {.name = L"AllHideVideosFrame", .fillParent = true, .children = {
            {.name = L"defaultBG", .anchor = Anchor::All, .background = {.color = 0xCC000000}},
            {.name = L"HideVideoListFrm", .anchor = Anchor::BottomLeftToRight},
            {.kind = Kind::Button, .name = L"close", .anchor = Anchor::TopRight, .cursor = L"hand"},
            {.kind = Kind::Button, .name = L"SwitchVideoButton", .anchor = Anchor::TopLeft, .cursor = L"hand"},
        }},
    }};
// clang-format on
#undef PICTURE

void ApplySkin(CQJYWPlainButton& button, const ButtonSkin& skin) {
    button.SetImages(skin.images);
    button.SetSize(skin.size.cx, skin.size.cy);
    button.SetMargin(skin.margin);
}

}  // namespace

CHideHighlight303Wnd::CHideHighlight303Wnd(IPlayerWindow& player, IHideHighlight303WndCallback& callback)
    : COverlayWnd(player, kLayout, PlaceOverPlayer, PlayerSubWindow::HiddenVideosList),
      PXComponentBase({.package = L"playList-303", .bridgeName = "hidehighlight303"}),
      m_callback(callback) {}

void CHideHighlight303Wnd::OnCreate() {
    m_close.Attach(m_pWnd, L"close");
    m_close.WhenClicked([this] {
        // The visibility is read before Leave hides anything. While the switch button is offered,
        // closing the list also means going back to the full video.
        Leave(m_switch.IsVisible());
        ReportPlayControlClick(L"彩蛋列表-关闭按钮");
    });
    m_switch.Attach(m_pWnd, L"SwitchVideoButton");
    m_switch.WhenClicked([this] {
        Leave(true);
        ReportPlayControlClick(L"返回完整版");
    });
    m_pageFrame.Attach(m_pWnd, L"HideVideoListFrm");
    LoadPage(m_pageFrame.Get());
}

// The switch button is set before the window shows, so it does not appear or vanish in view. The
// last call sends nothing while there is no page.
bool CHideHighlight303Wnd::ShowAndUpdate(bool withSwitchButton) {
    if (!EnsureWindow()) return false;
    m_switch.SetHidden(!withSwitchButton);
    ShowWnd(true);
    EnsurePage();
    UpdateHideVideosData();
    return true;
}

// Keeps three parties in step: the overlay's own wish to be seen, the media control, which may be
// absent, and the player's record of what covers it.
void CHideHighlight303Wnd::ShowWnd(bool show) {
    SetWanted(show);
    if (ICtrl* const media = m_player.GetMediaCtrl()) media->SetHiddenVideosListShown(show);
    m_player.SetCover(&Covers::hiddenVideos, show);
}

// Through the veil the pointer could not bring the bars.
void CHideHighlight303Wnd::OnShown(bool shown) {
    if (ICtrl* const media = m_player.GetMediaCtrl()) media->RequestBars(shown ? BARS_SHOW : BARS_SHOW_FOR_A_WHILE);
}

// The callback comes last: if it opened the list again, a later hide would undo that.
void CHideHighlight303Wnd::Leave(bool toFullVideo) {
    ShowWnd(false);
    toFullVideo ? m_callback.OnClickSwitchVideoBtn() : m_callback.OnCloseHideHighligh303Wnd();
}

void CHideHighlight303Wnd::FollowView() {
    COverlayWnd::FollowView();
    const WindowMode mode = m_player.GetView().mode;
    // The mode is remembered only once the window exists, because the first test cuts the second
    // short. The optional starts empty, so the first pass with a window differs from it and
    // applies a skin; later passes do so only when the mode changes.
    if (!m_pWnd || std::exchange(m_skinMode, mode) == mode) return;
    const bool isSmall = mode == WindowMode::Mini || mode == WindowMode::Tiny;
    const Skin& skin = isSmall ? kMini : mode == WindowMode::FullScreen ? kFullScreen : kNormal;
    ApplySkin(m_close, skin.close);
    ApplySkin(m_switch, skin.switchVideo);
    m_pageFrame.SetSize(0, skin.pageHeight);
    m_pageFrame.SetMargin(skin.pageMargin);
}

void CHideHighlight303Wnd::registerJavascriptInterface2(JsBridge& bridge) {
    // The page's own close never asks for the full video, unlike the close button.
    bridge.Add({{"OnHideWindow", [this] { Leave(false); }}});
}

void CHideHighlight303Wnd::OnPXPageLoaded(int errorCode) {
    errorCode == 0 ? UpdateHideVideosData() : LogError(L"[CHideHighlight303Wnd], load fail");
}

void CHideHighlight303Wnd::UpdateHideVideosData() {
    IHideHighlight303Mgr* const manager = HasPage() ? GetHideHighlight303Mgr() : nullptr;
    if (!manager) return;
    Json::Value data;
    // Set up front, so that the page gets an empty array rather than no key when there are no
    // videos.
    Json::Value& videos = data["hide_videos"] = Json::arrayValue;
    for (int index = 0, count = manager->GetCount(); index < count; ++index) {
        const auto item = manager->GetItem(index);
        // An index without an item is skipped, so the array can be shorter than the count.
        if (!item) continue;
        Json::Value& video = videos.append(Json::objectValue);
        video["video_title"] = ToJson(item->title);
        video["video_img_url"] = ToJson(item->pictureUrl);
        video["video_vid"] = ToJson(item->vid);
        // Minutes and seconds without hours: 125 gives "02:05" and 3725 gives "62:05".
        video["video_play_time"] = ToJson(FormatText(L"%02d:%02d", item->playTime / 60, item->playTime % 60).c_str());
    }
    data["view_width"] = m_pageFrame.GetSize().cx;
    data["view_height"] = m_pageFrame.GetSize().cy;
    data["cur_play_vid"] = ToJson(m_player.GetProgram().programId);
    CallJsFunction("UpdateHideHighlight303Data", data);
}
