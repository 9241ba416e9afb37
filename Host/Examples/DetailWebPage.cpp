// The detail page as a web page: for the live, and for the series when the client wants no script page.
#include "Host/Examples/DetailWebPage.h"

#include "Client/Larder/LiveDetail.h"
#include "Client/Pages/WebPage.h"
#include "Client/Plexa/ScriptValue.h"
#include "Client/Viduvade/Videos.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Quotes.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/Images/Pictures.h"

namespace {

// Fills one page with the video that its address names, and again whenever the player announces
// another. OnOpen registers as an observer and shows the first video; later ones arrive in
// OnFunction as JSON and take the same way through ShowVideo. That method sets the texts, fits the
// cover, tells the hub that the page shows, and hands the client a caption key and, within the
// series, the next episode. The registration at the end points both the series and the live at
// these addresses.
constexpr const wchar_t* kPages = L"https://pages.zelvan.example/detail/";

// clang-format off
constexpr ElementLayout Action(const wchar_t* name, const wchar_t* text) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::TopLeftToRight, .size = {0, 36}, .margin = {0, 12, 0, 0},
            .background = {.color = kCard, .corners = {6, 6}}, .text = text, .textColors = {0xFFDDDDDD, kAccent, kAccent},
            .font = {10}, .cursor = L"hand"};
}

constexpr ElementLayout kPage{.kind = Kind::StackPanel, .name = L"DetailWebPage", .padding = {16, 15, 16, 0}, .fillParent = true,
                              .background = {.color = 0xFF191919}, .children = {
    {.kind = Kind::Static, .name = L"webTitle", .anchor = Anchor::TopLeftToRight, .size = {0, 28}, .textColor = kText,
     .font = {14, L"", 700}, .endEllipsis = true},
    {.kind = Kind::Static, .name = L"webAbout", .anchor = Anchor::TopLeftToRight, .size = {0, 44}, .margin = {0, 8, 0, 0},
     .textColor = 0xFFB8B8C0, .font = {9}, .multiLine = true},
    Action(L"webDialogue", L"看经典台词"),
    Action(L"webMusic", L"在 Tunora 收听原声"),
    {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"webCover", .anchor = Anchor::TopCenter,
     .size = {256, 144}, .margin = {0, 16, 0, 0}, .cursor = L"hand", .takesMouse = true},
}};
// clang-format on

class DetailWebPage final : public WebPage {
public:
    DetailWebPage() : WebPage(kPage) {}

private:
    void OnOpen() override {
        // The address travels as an argument of the call and is therefore encoded.
        OnClick(L"webDialogue", [this] { Call(L"OpenDialogueWebBrowser", base::UrlEncode(kQuotePage).GetString()); });
        OnClick(L"webMusic", [this] { Call(L"WatchOnZelvan", L"Tunora", L"收听原声需要安装 Tunora 客户端。"); });
        OnMessage(L"webCover", YWM_CLICK, [this](const tagBaseArg&) { ToggleFullScreen(); });
        OnMessage(L"DetailWebPage", YWM_SIZECHANGED, [this](const tagBaseArg&) { FitCover(); });
        SetTarget(L"webDialogue", {.link = kQuotePage});
        Call(L"AddObserver", L"onPlayerVideoWillLoad");
        ShowVideo(FindLaunchedVideo(GetUrl().Str()).video);
        WebPage::OnOpen();
    }

    // The first argument names the event and the second holds its JSON. Other events and shorter
    // calls are ignored.
    void OnFunction(const CString&, const std::vector<CString>& arguments) override {
        if (arguments.size() < 2 || arguments[0] != L"onPlayerVideoWillLoad") return;
        const ScriptValue next = ScriptValue::FromJson(ToUtf8(arguments[1].Str()));
        // Both ids go into the query, even when the announcement leaves one of them empty.
        ShowVideo(FindLaunchedVideo(FormatText(L"pid=%s&vid=%s", next["pid"].Text(), next["vid"].Text())).video);
    }

    // As large as the room under the buttons allows.
    void FitCover() {
        // The width is the page's padding of 16 on each side. Of the height, 207 go to what lies
        // above the cover: 15 padding, 28 title, 52 text, 96 buttons and 16 margin.
        constexpr SIZE kAround{32, 224};
        SIZE page;
        Find<IYWFrame>(L"DetailWebPage")->GetSize(&page);
        // Takes the tighter of both limits at 16:9. A page of 400 by 600 gives min(368, 668) = 368
        // and a height of 207; one of 400 by 300 gives 135 by 75. The floor of 16 catches pages
        // smaller than the surroundings, where the result would be negative.
        const LONG width = std::max<LONG>(std::min(page.cx - kAround.cx, (page.cy - kAround.cy) * 16 / 9), 16);
        Find<IYWFrame>(L"webCover")->SetSize(width, width * 9 / 16);
        // There are just two picture sizes, so that resizing asks for another picture only when
        // the width crosses 480.
        const CString cover = CoverUrl(m_title, width > 480 ? SIZE{1280, 720} : SIZE{480, 270});
        // Stores the new address and compares the old one in a single step; an unchanged picture
        // is not loaded again.
        if (std::exchange(m_cover, cover) == cover) return;
        Find<IYWUrlImageStatic>(L"webCover")->SetUrl(cover);
        SetTarget(L"webCover", {.picture = cover});
    }

    void ShowVideo(const Standin::VideoRecord& video) {
        // Must be set before FitCover, which makes the cover's address from it.
        m_title = video.title;
        FitCover();
        Call(L"NotifyObservers", FromUtf8(kDetailWebPageShown).c_str(), L"");
        SetText(L"webTitle", video.title.c_str());
        SetText(L"webAbout", video.pid.empty() ? L"从云海到冰川，摄制组用一年时间走过十二座山。"
                                               : L"海拔四千米的固定机位，全天不间断，等第一缕阳光照到峰顶。");
        CallHandler(L"setCaptionKey", {{"captionKey", video.vid.c_str()}});
        const auto& episodes = GetEpisodes();
        const auto playing = std::ranges::find(episodes, video.vid, &Episode::vid);
        // The distance to the end is 0 for a video outside the series and 1 for the last episode.
        // Neither has a next one, and playing[1] would lie outside the list.
        if (episodes.end() - playing < 2) return;
        const Episode& next = playing[1];
        CallHandler(L"setNextVid", {{"vid", next.vid.c_str()}, {"title", next.title.c_str()}, {"imgUrl", next.cover.c_str()}});
    }

    void CallHandler(const wchar_t* name, const ScriptValue::Object& argument) {
        Call(L"CallHandler", name, FromUtf8(ScriptValue(argument).Json()).c_str());
    }

    std::wstring m_title;
    CString m_cover;
};

// Reads the whole record and writes it back, so that only the page's address changes.
void SetLivePage(const CString& url) {
    LiveDetailRecord live = Standin::GetLiveDetail(kLiveId);
    live.pageUrl = url;
    Standin::SetLiveDetail(kLiveId, live);
}

const AddToWorld world([] {
    Standin::RegisterWebPage<DetailWebPage>(kPages);
    // Both placeholders stay in the stored text; cid comes first, then vid.
    AddServerKey(L"URL_PLAYER_DETAIL_PAGE_VOD", ToUtf8(kPages) + "vod?cid=%s&vid=%s");
    SetLivePage(FormatText(L"%slive?pid=%s", kPages, kLiveId));
});

const AddScenes scenes{
    {"detail-web-panel", "the web page of a live beside it",
     [](Stage& stage) {
         stage.PlayWithPanel(kLive);
         stage.WaitFor(L"webMusic");
     }},
    {"software-download", "the question whether to download the music client",
     [](Stage& stage) {
         stage.PlayWithPanel(kLive);
         stage.WaitFor(L"webMusic");
         stage.OpenModal([&] { stage.Click(L"webMusic"); }, [&] { stage.WaitFor(L"static_content"); });
     }},
    {"page-failure", "a web page that cannot be loaded",
     [](Stage& stage) {
         // The top-level domain "invalid" is reserved and never resolves, so loading fails without
         // depending on a server. It is set before playback opens the panel.
         SetLivePage(L"https://pages.invalid/live");
         stage.PlayWithPanel(kLive);
         stage.WaitFor(L"WebkitFailureText");
     }},
};

}  // namespace
