// The popup over the episodes button. Its page offers the episodes of a series, or describes a video that has none.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/DownloadStatusRelay.h"
#include "Src/Include/Pages/PagePopupWnd.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

// clang-format off
constexpr BarPopupRow kRow{
    .command = CommandId::Episodes, .button = L"btnVideoBrief", .gap = 26, .standsOnProgress = true, .watchedByBar = true,
    .topics = {.open = L"MouseOverBtnSeriesSelect", .leave = L"MouseOutBtnSeriesSelect"}};

constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"VideoSeriesSelectWnd", .size = {460, 335}, .transparent = true,
                                .children = {{.name = L"frm_video_info_browser", .fillParent = true}}};
// clang-format on

constexpr SIZE kLargestSmallVideo{460, 270};

// Asked anew at each use. While it is on, a click toggles the right panel and PreparePopup refuses
// the popup, so one button never brings up both.
bool OpensRightPanelInstead() {
    return business::GetRemoteConfigBoolean(L"pc_select_episodes_brief_become_open_right_panel_wnd", false);
}

Json::Value DescribeCurrentVideo(ICtrl* media, const PlayerView& view) {
    const CString cid = zv::detailpage::GetCurrentCid(), vid = VideoInfoHelper::GetCurrentVid();
    const int kind = VideoInfoHelper::GetCurrentVideoKind();
    const bool belongsToColumn = kind == 6 || kind == 10;
    BOOL hasEpisodes = FALSE;
    // Without a media control or a cid nothing is asked and hasEpisodes stays FALSE. Such a video
    // counts as single if it has a vid that isn't in 303 mode.
    if (media && !cid.IsEmpty()) media->QueryCid(cid, &hasEpisodes);
    const bool isSingle = !hasEpisodes && !vid.IsEmpty() && !IsVidIn303Mode(vid);
    // Both sides must be larger than the limit in layout units; equal is not enough. At 150%, a
    // video of 900 by 405 pixels measures 600 by 270, and its height leaves no room.
    const bool hasRoom = Util::YW::DPI::UnscaleX(Width(view.video)) > kLargestSmallVideo.cx &&
                         Util::YW::DPI::UnscaleY(Height(view.video)) > kLargestSmallVideo.cy;
    Json::Value video;
    video["vid"] = ToJson(vid);
    video["cid"] = ToJson(cid);
    video["lid"] = ToJson(belongsToColumn ? zv::detailpage::GetCurrentColumnId() : CString());
    // A single video is small whatever the room. For a series the room decides, except in the high
    // quality view, where it is not counted.
    video["isSmallMode"] = isSingle || (!hasRoom && !view.highQuality);
    video["isSingleVideoMode"] = isSingle;
    if (isSingle) video["title"] = ToJson(zv::detailpage::GetCurrentTitle());
    return video;
}

class VideoSeriesSelectWnd final : public CPagePopupWnd {
public:
    // How the window reaches its controller: onEmpty passes on that the page has nothing to show,
    // and placeAgain follows each size the page sets, since the old place was worked out for the
    // old size.
    struct Owner {
        std::function<void()> onEmpty, placeAgain;
    };

    explicit VideoSeriesSelectWnd(Owner owner)
        : CPagePopupWnd({.package = L"video-brief"}, kLayout, L"frm_video_info_browser"), m_owner(std::move(owner)) {
        ObserveTopic(L"PlayerProgressReady", [] {});  // for the page; the bars place the window
    }

    // Keeps the description as well as sending it, because the page may not have loaded yet.
    // OnPXPageLoaded sends the kept one again.
    void UpdateVideoInfo(Json::Value video) {
        m_video = std::move(video);
        CallJsFunction("UpdateVideoInfo", m_video);
    }
    void ClearVideoAllData() { CallJsFunction("ClearVideoAllData"); }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"setSize",
             [this](int width, int height) {
                 SetSizeForPage(width, height);
                 m_owner.placeAgain();
             }},
            {"onEmpty", [this] { m_owner.onEmpty(); }},
            {"isVisible", [this] { return IsWindowVisible(); }},
        });
    }

    void OnPXPageLoaded(int errorCode) override {
        // A failed load ends here: the page gets no video and the base class isn't told of the
        // load.
        if (errorCode != 0) return LogError(L"[VideoSeriesSelectWnd], load fail");
        UpdateVideoInfo(m_video);
        CPagePopupWnd::OnPXPageLoaded(errorCode);
    }

    const Owner m_owner;
    Json::Value m_video;  // of the last opening
    DownloadStatusRelay m_downloads{L"VideoSeriesSelectWnd", [this](const CString&, const char* status) {
                                        CallJsFunction("updateDownloadStatus", status, false);
                                    }};
};

class CVideoBriefDisplayController final : public PlayerFeature, private BarPopup, private BarCompanion {
public:
    explicit CVideoBriefDisplayController(IPlayerWindow& player)
        : PlayerFeature(player), BarPopup(player.Require<IBarPopups>(), kRow), BarCompanion(player.Require<IBarPopups>()) {
        m_button.Attach(player.Require<IPlayerBars>().GetBarRoot(BarSide::Bottom), kRow.button);
        // With the panel switched off a click does nothing here; the popup is opened through its
        // row instead.
        m_button.WhenClicked([this] {
            if (OpensRightPanelInstead()) m_player.ToggleRightPanel(/*byUser=*/true);
        });
    }

private:
    void OnPopupWanted(const BarPopupAnchor& anchor) override {
        // An anchor without a button comes from the page's own button. Its place is kept so that
        // OnEmpty can open the popup there again; an opening from the bar clears it.
        m_pageButton = anchor.button ? std::nullopt : std::optional(anchor.rect);
        if (!m_repeats && !OpensRightPanelInstead())
            ReportClickExposure(L"player", L"player", L"player_select_page", L"点击选集浮层", kClickEvent, L"player");
    }

    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override {
        // Refused before the window is made, so being offline or using the right panel costs no
        // page.
        if (OpensRightPanelInstead() || !base::GetOnLine()) return nullptr;
        if (!m_window) m_window.emplace(VideoSeriesSelectWnd::Owner{[this] { OnEmpty(); }, [this] { PlacePopupAgain(); }});
        if (!m_window->Create(m_player.GetHwnd())) return nullptr;
        // Sent at each opening, because the window and its page are kept and would otherwise still
        // show the video of the last one.
        UpdateVideoInfo();
        return &*m_window;
    }

    void UpdateVideoInfo() {
        // While this is set, OnEmpty ignores a page that answers from within the call. The former
        // value is put back, not false, so that an inner call can't lift the guard of an outer
        // one.
        const bool wasUpdating = std::exchange(m_updates, true);
        m_window->UpdateVideoInfo(DescribeCurrentVideo(m_player.GetMediaCtrl(), m_player.GetView()));
        m_updates = wasUpdating;
    }

    // Within the video; its right edge wins over its left.
    RECT PlacePopup(const RECT& place, const RECT&) override {
        const RECT& video = m_player.GetView().video;
        // For a video from 300 to 700 and a window 460 wide, the left edge can be 240 at most, so
        // the window sticks out 60 on the left.
        const LONG left = std::min(std::max(place.left, video.left), video.right - Width(place));
        return {left, place.top, left + Width(place), place.bottom};
    }

    void OnPopupOpened() override {
        // A repeat is the same opening to the user and is not reported twice; OnPopupWanted holds
        // back its click report for the same reason.
        if (!m_repeats) ReportExposure(L"player_select_page");
        m_window->TellPageShown(true);
    }
    void OnPopupClosed() override { m_window->TellPageShown(false); }

    // The page has nothing to show and gets the last opening once more. In answer to that opening it would ask for ever.
    void OnEmpty() {
        if (m_repeats || m_updates) return;
        m_repeats = true;
        // An open popup gets the data in place, and the step after opening is called by hand since
        // no opening takes place. A closed one goes through the whole opening again, from the
        // button that was used last.
        if (IsPopupOpen()) {
            UpdateVideoInfo();
            OnPopupOpened();
        } else {
            IBarPopups& popups = m_player.Require<IBarPopups>();
            // Hands over a copy of the rectangle, because the opening leads to OnPopupWanted,
            // which assigns m_pageButton.
            m_pageButton ? popups.OpenAt(kRow.command, RECT(*m_pageButton)) : popups.Open(kRow.command);
        }
        m_repeats = false;
    }

    void ClearAndHide() {
        if (m_window) m_window->ClearVideoAllData();
        // An open popup tells its page through OnPopupClosed; a closed one has no such step, so
        // the page is told directly.
        IsPopupOpen() ? ClosePopup() : HideClosedPage();
    }

    void HideClosedPage() {
        if (m_window) m_window->TellPageShown(false);
    }
    void OnBarPopupsHidden(BarSide side) override {
        if (side == BarSide::Bottom && !IsPopupOpen()) HideClosedPage();  // an open one hears it when it closes
    }

    // A stop also clears the page's data, whereas hiding the bars only closes the popup and leaves
    // the data in the page.
    void OnZelvanPlayerStatus(LONG status) override {
        if (status == PLAYSTATE_STOPPED) ClearAndHide();
    }
    void OnUserClose() override { ClearAndHide(); }
    void OnControlBarState(ULONG request) override {
        if (request == BARS_HIDE) ClosePopup();
    }

    CQJYWPlainButton m_button;
    std::optional<VideoSeriesSelectWnd> m_window;
    std::optional<RECT> m_pageButton;
    bool m_repeats = false, m_updates = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeVideoBrief(IPlayerWindow& player) {
    return std::make_unique<CVideoBriefDisplayController>(player);
}
