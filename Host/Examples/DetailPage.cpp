// The detail page in the right panel, as a script page: the series with its episodes, its shop, and a viewer for pictures.
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/Videos.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/Images/Pictures.h"

#include <sstream>

namespace {

// Shows one of three layers that share a panel: the details of the playing video, a shop, and a
// viewer for stills. The player drives it through the functions defined in OnOpen, OpenShop and
// OpenViewer, and the page reports back through Native calls. ShowVideo sets m_playing, which
// decides between the series with its episode list and a plain title with a duration; progress,
// scrolling and the layout for small windows all depend on it. Episode rows and goods are added
// once and afterwards only updated. The viewer keeps its own list of addresses and a position in
// it.
constexpr SIZE kCover{96, 54}, kStill{272, 153};
// ScrollToPlaying computes offsets from the row height alone, so the rows must follow each other
// without gaps.
constexpr LONG kRowHeight = 66, kLeastHeightForIntroduction = 380;

// clang-format off
constexpr ElementLayout Label(const wchar_t* name, RECT margin, LONG height, double points, DWORD color, const wchar_t* text = nullptr) {
    // Sizes above 11 points come out bold: a title of 14 gets weight 700, while 10.5 and 11 stay
    // at 400.
    return {.kind = Kind::Static, .name = name, .anchor = Anchor::TopLeftToRight, .size = {0, height}, .margin = margin, .text = text,
            .textColor = color, .font = {points, L"", points > 11 ? 700 : 400}, .endEllipsis = true, .mouseTransparent = true};
}

constexpr ElementLayout Link(const wchar_t* name, const wchar_t* text, Anchor anchor = Anchor::TopRight, RECT margin = {0, 18, 16, 0}) {
    return {.kind = Kind::Button, .name = name, .anchor = anchor, .size = {76, 24}, .margin = margin,
            .background = {.color = kCard, .corners = {12, 12}}, .text = text, .textColors = {0xFFCCCCD2, kAccent, kAccent},
            .font = {9}, .cursor = L"hand"};
}

// The row height leaves 6 above and below the cover: 6 + 54 + 6 = 66.
constexpr ElementLayout kCoverPicture{.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"cover",
                                      .position = {8, 6}, .size = kCover, .background = {.color = 0xFF1C1C20}, .mouseTransparent = true};

// The three layers are siblings and start hidden. The viewer comes last, has a background and
// takes the mouse, so it can open over the details without hiding them first.
constexpr ElementLayout kPage{.name = L"DetailPage", .fillParent = true, .children = {
    {.kind = Kind::DockPanel, .name = L"details", .fillParent = true, .hidden = true, .children = {
        {.dock = Dock::Top, .size = {0, 74}, .children = {
            Label(L"detailTitle", {16, 15, 96, 0}, 28, 14, kText),
            Link(L"detailShop", L"周边好物"),
            Label(L"detailFacts", {16, 48, 16, 0}, 18, 9, kQuiet),
        }},
        {.name = L"detailSeries", .dock = Dock::Top, .size = {0, 84}, .children = {
            {.kind = Kind::Static, .anchor = Anchor::TopLeftToRight, .size = {0, 40}, .margin = {16, 0, 16, 0},
             .text = L"从云海到冰川，摄制组用一年时间走过十二座山，记下山里的四季和住在那里的人。", .textColor = 0xFFB8B8C0,
             .font = {9}, .multiLine = true},
            {.anchor = Anchor::TopLeftToRight, .size = {0, 1}, .margin = {16, 46, 16, 0}, .background = {.color = 0xFF38383F}},
            Label(L"", {16, 57, 16, 0}, 22, 11, kText, L"选集"),
        }},
        {.kind = Kind::ScrollView, .name = L"detailScroll", .dock = Dock::Fill, .scrollBarStyle = L"channeltab_scrollbar", .children = {
            {.kind = Kind::StackPanel, .name = L"detailEpisodes", .anchor = Anchor::TopLeftToRight, .autoHeight = true},
        }},
    }},
    {.name = L"shop", .fillParent = true, .hidden = true, .children = {
        Label(L"shopTitle", {16, 15, 96, 0}, 28, 14, kText),
        Link(L"shopClose", L"返回选集"),
        {.kind = Kind::StackPanel, .name = L"shopGoods", .anchor = Anchor::TopLeftToRight, .margin = {0, 56, 0, 0}, .autoHeight = true},
    }},
    {.name = L"viewer", .fillParent = true, .background = {.color = 0xFF26262B}, .hidden = true, .takesMouse = true, .children = {
        Label(L"", {16, 15, 96, 0}, 28, 14, kText, L"剧照"),
        Link(L"viewerClose", L"返回选集"),
        {.anchor = Anchor::Center, .size = {kStill.cx, kStill.cy + 32}, .margin = {0, 20, 0, 0}, .children = {
            {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"viewerPicture", .size = kStill,
             .background = {.color = 0xFF1C1C20}},
            {.kind = Kind::Static, .name = L"viewerCount", .anchor = Anchor::BottomLeftToRight, .size = {0, 24}, .textColor = kQuiet,
             .font = {9}, .textAlign = 1},
            Link(L"viewerPrevious", L"上一张", Anchor::BottomLeft, {}),
            Link(L"viewerNext", L"下一张", Anchor::BottomRight, {}),
        }},
    }},
}};

// An episode, or something to buy.
constexpr ElementLayout kRow{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight}, .margin = {8, 0, 8, 0}, .children = {
    {.name = L"plate", .fillParent = true, .background = {.color = kCard, .corners = {6, 6}}, .hidden = true, .mouseTransparent = true},
    kCoverPicture,
    Label(L"title", {114, 11, 8, 0}, 22, 10.5, kText),
    Label(L"note", {114, 35, 8, 0}, 18, 9, kQuiet),
}};
// clang-format on

std::wstring FormatTime(int seconds) {
    // Minutes are not carried into hours: 3725 seconds become 62:05.
    return FormatText(L"%02d:%02d", seconds / 60, seconds % 60);
}

class DetailPage final : public ScriptPage {
public:
    DetailPage() : ScriptPage(kPage) {}

private:
    void OnOpen() override {
        // The fourth argument is handed back with the report only after ShowVideo has filled the
        // page.
        Define("openBriefPageWithCidVid", [this](const ScriptValue& arguments) {
            ShowVideo(arguments[0].Text().Str(), arguments[1].Text().Str());
            Native("reportFullLoadTime", arguments[3]);
        });
        // Here the video comes as a single text, which is resolved to a record first; ShowVideo
        // then takes its cid and vid like the other ways in.
        Define("openVideoDetail", [this](const ScriptValue& arguments) {
            const Standin::VideoRecord video = FindLaunchedVideo(arguments[0].Text().Str()).video;
            ShowVideo(video.cid, video.vid);
            Native("reportNewFullLoadTime", arguments[2]);
        });
        Define("openBriefPage", [this](const ScriptValue& arguments) {
            const ScriptValue& video = arguments[0]["videoInfo"];
            ShowVideo(video["cid"].Text().Str(), video["vid"].Text().Str());
        });
        // The page keeps its content between openings, so there is nothing to load and only the
        // completion is reported.
        Define("reopenLastBriefPage", [this] { Native("loadCompleted"); });
        // Only the layers are hidden. m_playing and the rows stay, ready for the next ShowVideo.
        Define("clear", [this] {
            for (const wchar_t* part : {L"details", L"viewer"}) SetHidden(part, true);
        });
        Define("onProgressDidChange", [this](const ScriptValue& arguments) { ShowProgress(arguments[0].Int()); });
        OnMessage(L"DetailPage", YWM_SIZECHANGED, [this](const tagBaseArg&) { FitToWindow(); });
        // ScrollToPlaying computes with m_playing and must not run while it is null.
        OnMessage(L"detailScroll", YWM_SIZECHANGED, [this](const tagBaseArg&) {
            if (m_playing) ScrollToPlaying();
        });
        OpenShop();
        OpenViewer();
    }

    void OpenShop() {
        Define("showShop", [this](const ScriptValue& arguments) { ShowShop(arguments[0].Text()); });
        Define("hideShop", [this] { HideShop(); });
        // The click only asks the player for the shop mode; the shop layer appears when "showShop"
        // is called.
        OnClick(L"detailShop", [this] { Native("enterFullScreenShopMode", L"周边好物"); });
        OnClick(L"shopClose", [this] {
            HideShop();
            Native("openRightPanel");  // the player hides it with the shop
        });
    }

    void OpenViewer() {
        Define("openImageViewer", [this](const ScriptValue& arguments) { ShowViewer(arguments[0].Text(), arguments[1].Int()); });
        Define("closeImageViewer", [this] { SetHidden(L"viewer", true); });
        OnClick(L"viewerClose", [this] { SetHidden(L"viewer", true); });
        // The size is added before 1 is taken off, so the unsigned index never drops below zero:
        // from still 0 of 12 it asks for 11. ShowStill wraps the other end.
        OnClick(L"viewerPrevious", [this] { ShowStill(m_still + m_stills.size() - 1); });
        OnClick(L"viewerNext", [this] { ShowStill(m_still + 1); });
    }

    // Beside the small window the episodes need all the room.
    void FitToWindow() {
        // The introduction shows only for an episode and from a height of 380: at 379 it is
        // hidden. ShowVideo calls this too, because m_playing may have changed without a change of
        // size.
        SIZE size;
        GetRoot()->GetSize(&size);
        SetHidden(L"detailSeries", !m_playing || size.cy < kLeastHeightForIntroduction);
    }

    // Gives the row's name or, with a part, the path to one of its children, such as
    // "episode-a0014/title".
    static CString RowOf(const Episode& episode, const wchar_t* part = L"") { return L"episode-" + episode.vid + part; }

    // Serves episodes and goods alike. The picture text is what CoverUrl makes an address from,
    // and the cover is requested at twice its shown size, 192 by 108.
    void AddRow(const wchar_t* list, const CString& name, const std::wstring& picture, const CString& title,
                const CString& note) {
        Add(list, kRow, name);
        SetText(name + L"/title", title);
        SetText(name + L"/note", note);
        if (const auto cover = Find<IYWUrlImageStatic>(name + L"/cover"))
            cover->SetUrl(CoverUrl(picture, {kCover.cx * 2, kCover.cy * 2}).c_str());
    }

    // The handlers keep references to the episodes, so the list behind GetEpisodes must outlive
    // the page and must not move its elements.
    void AddEpisodes() {
        for (int number = 1; const Episode& episode : GetEpisodes()) {
            const CString row = RowOf(episode);
            AddRow(L"detailEpisodes", row, episode.subtitle, FormatText(L"第%d集 %s", number++, episode.subtitle), L"");
            Find(row)->SetCursor(L"hand");
            Find(row)->SetTakesMouse(TRUE);
            OnMessage(row, YWM_CLICK, [&episode](const tagBaseArg&) { ChooseVideo(kSeriesId, episode.vid); });
            OnEvent(row, YWE_MOUSEENTER, [this, &episode] { SetHidden(RowOf(episode, L"/plate"), false); });
            // m_playing is read when the pointer leaves, not when the row is made, so the plate
            // stays on whichever episode is playing by then.
            OnEvent(row, YWE_MOUSELEAVE, [this, &episode] { SetHidden(RowOf(episode, L"/plate"), &episode != m_playing); });
        }
    }

    // Looks the vid up among the episodes. If it is found, the panel shows the series and its
    // list; otherwise m_playing becomes null, the list and the shop button are hidden, and the
    // record's own title and duration appear. Both ways end with "loadCompleted".
    void ShowVideo(const std::wstring& cid, const std::wstring& vid) {
        const Standin::VideoRecord video = FindLaunchedVideo(L"cid=" + cid + L"&vid=" + vid).video;
        const auto& episodes = GetEpisodes();
        const auto playing = std::ranges::find(episodes, vid, &Episode::vid);
        m_playing = playing == episodes.end() ? nullptr : &*playing;
        SetText(L"detailTitle", m_playing ? kSeriesTitle : video.title.c_str());
        SetText(L"detailFacts", m_playing ? L"9.4分 · 纪录片 · 2025 · 全12集" : FormatTime(video.duration).c_str());
        for (const wchar_t* part : {L"detailScroll", L"detailShop"}) SetHidden(part, !m_playing);
        // Must follow the assignment of m_playing, which it reads.
        FitToWindow();
        SetHidden(L"details", false);
        if (m_playing) ShowEpisodes();
        Native("loadCompleted");
    }

    void ShowEpisodes() {
        const auto& episodes = GetEpisodes();
        // The first episode's row stands for all of them: if it is there, the rows were added
        // earlier and only need new colours and notes.
        if (!Find(RowOf(episodes.front()))) AddEpisodes();
        for (const Episode& episode : episodes) {
            SetHidden(RowOf(episode, L"/plate"), &episode != m_playing);
            SetTextColor(RowOf(episode, L"/title"), &episode == m_playing ? kAccent : kText);
            // Every note goes back to the plain duration, which also clears the progress text of
            // the episode that played before.
            SetText(RowOf(episode, L"/note"), FormatTime(episode.duration).c_str());
            Native("setVideoListCache", episode.vid.c_str());
        }
        // Comes after the loop, which would otherwise overwrite the progress with the duration.
        ShowProgress(0);
        ScrollToPlaying();
        // The last episode has no successor, and this return keeps m_playing[1] below within the
        // list.
        if (m_playing == &episodes.back()) return;
        const Episode& next = m_playing[1];
        Native("setNextCidVid", kSeriesId, next.vid.c_str(), next.title.c_str(), next.cover.c_str());
    }

    void ScrollToPlaying() {
        const auto view = Find<IYWScrollView>(L"detailScroll");
        // Lays out first, so that the size and the scroll range take in rows that were just added
        // or shown.
        view->UpdateLayout();
        SIZE size;
        POINT offset;
        view->GetSize(&size);
        if (size.cy < kRowHeight) return;  // a change of the window's mode passes through such sizes
        view->GetScrollPos(&offset);
        const LONG top = static_cast<LONG>(m_playing - GetEpisodes().data()) * kRowHeight;
        // Scrolls no further than needed to show the whole row. For the fifth row, top is 264; in
        // a view 200 high, an offset of 0 becomes 264 + 66 - 200 = 130, an offset of 300 becomes
        // 264, and anything from 130 to 264 stays.
        view->ScrollTo(0, std::min(std::max(offset.y, top + kRowHeight - size.cy), top));
    }

    // Progress for a video outside the series is ignored, as it has no row to show it.
    void ShowProgress(int second) {
        if (!m_playing) return;
        SetText(RowOf(*m_playing, L"/note"),
                FormatText(L"正在播放 %s / %s", FormatTime(second), FormatTime(m_playing->duration)).c_str());
    }

    void ShowShop(const CString& title) {
        constexpr std::pair<const wchar_t*, const wchar_t*> kGoods[] = {
            {L"摄影画册", L"¥128"}, {L"手绘地图", L"¥45"}, {L"保温水壶", L"¥89"}, {L"明信片", L"¥19"}};
        // The name of an article serves as element name, picture text and title at once. The names
        // must therefore differ, and finding one means that a second opening adds nothing.
        for (const auto& [name, price] : kGoods)
            if (!Find(name)) AddRow(L"shopGoods", name, name, name, price);
        SetText(L"shopTitle", title);
        for (const wchar_t* part : {L"details", L"viewer"}) SetHidden(part, true);
        SetHidden(L"shop", false);
    }

    // Runs for the player's "hideShop" and for the page's own button. It brings back the details
    // but not a viewer that was open before the shop.
    void HideShop() {
        SetHidden(L"shop", true);
        SetHidden(L"details", false);
        Native("exitFullScreenShopMode");
    }

    // The addresses are encoded, with commas between them.
    void ShowViewer(const CString& addresses, int first) {
        // Stills already loaded are left alone, and the list stays filled, which ShowStill needs
        // for its division.
        if (addresses.IsEmpty()) return;
        m_stills.clear();
        std::wistringstream list(addresses.Str());
        // Splits before decoding, so an encoded comma inside an address does not cut it in two. A
        // comma at the very end adds no empty still.
        for (std::wstring address; std::getline(list, address, L',');) m_stills.push_back(base::UrlDecode(address.c_str()));
        // An index out of range opens the nearest still: of three, 5 gives the last and -1 the
        // first.
        ShowStill(std::clamp<int>(first, 0, std::ssize(m_stills) - 1));
        SetHidden(L"viewer", false);
        Native("openRightPanel");
    }

    // The remainder makes the viewer go round: after the last of 12 stills, index 12 becomes 0.
    // The list must not be empty. The count shown starts at 1.
    void ShowStill(size_t index) {
        m_still = index % m_stills.size();
        if (const auto picture = Find<IYWUrlImageStatic>(L"viewerPicture")) picture->SetUrl(m_stills[m_still]);
        SetText(L"viewerCount", FormatText(L"%d / %d", m_still + 1, m_stills.size()).c_str());
    }

    // Points into the list of GetEpisodes, or is null when the video is no episode. Comparing
    // addresses is therefore enough to tell the playing episode.
    const Episode* m_playing = nullptr;
    // Decoded addresses, replaced as a whole by ShowViewer before the viewer becomes visible.
    std::vector<CString> m_stills;
    size_t m_still = 0;
};

const AddToWorld world([] {
    for (const char* package : {"500", "video-detail", "video-detail-legacy"}) Standin::RegisterScriptPage<DetailPage>(package);
});

const AddScenes scenes{
    {"detail-panel", "the series beside the video, with another episode chosen",
     [](Stage& stage) {
         stage.PlayWithPanel(kFirstEpisode);
         stage.Click(L"episode-a0014");
         // The row was visible before the click already, so the media control's vid is what shows
         // that the episode changed.
         stage.WaitUntil("the third episode", [&] {
             CComBSTR vid;
             ZV_GetMainMediaCtrl()->GetVid(&vid);
             return vid == CComBSTR(L"a0014") && stage.IsShown(L"episode-a0014");
         });
     }},
    {"floating-panel", "the right panel over the full screen",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.DoubleClick(stage.VideoPoint());
         stage.Notify(L"ShowRightPanel", L"1");
         stage.Hover(L"episode-a0013");
         stage.WaitFor(L"RightPanelDlg");
     }},
    {"floating-panel-mini", "the right panel beside the small window",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Click(L"Btn_MiniMode");
         stage.Notify(L"ShowRightPanel", L"1");
         stage.WaitFor(L"RightPanelDlg");
     },
     Variants::Classic},
    {"image-viewer", "stills of the series in the right panel",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // Index 1 opens the second still. Each address is encoded before the separating comma is
         // added, as ShowViewer expects.
         CString command = L"zelvan://openPlayListImageViewer/index=1&images=";
         for (const Episode& episode : GetEpisodes())
             command += base::UrlEncode(CoverUrl(episode.subtitle, {kStill.cx * 2, kStill.cy * 2}).c_str()) + L",";
         stage.Model().OpenSSO(CComBSTR(command));
         stage.WaitFor(L"viewerPicture");
     }},
    {"shop-mode", "the series' shop beside a narrower full screen",
     [](Stage& stage) {
         stage.PlayWithPanel(kFirstEpisode);
         // The button is hidden unless an episode plays, hence the episode in the panel first.
         stage.Click(L"detailShop");
         stage.WaitFor(L"shopGoods");
     }},
};

}  // namespace
