// Other films to watch: on the page at the end of a video, and as tiles in recommend mode.
#include "Client/Corva/Corva.h"
#include "Client/Larder/EndRecommendations.h"
#include "Client/Larder/PictureData.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Framework.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

using namespace ENDRECOMEND;

namespace {

using Videos = std::vector<std::shared_ptr<EndRecomendVideoData>>;

// clang-format off
constexpr std::pair<const wchar_t*, const wchar_t*> kFilms[] = {
    {L"大河之源", L"沿着冰川融水走到海边"}, {L"沙漠星空", L"没有灯光的七个夜晚"}, {L"雨林深处", L"树冠上的另一个世界"},
    {L"海岛四季", L"一座灯塔和它的守望者"}, {L"草原牧歌", L"跟着羊群转场"}, {L"极光之下", L"北纬六十九度的冬天"},
    {L"茶山人家", L"一片叶子的一年"}, {L"湖畔晨雾", L"候鸟归来的时候"}, {L"峡谷漂流", L"三百公里的激流"},
    {L"火山脚下", L"灰烬里长出的葡萄"}, {L"梯田岁月", L"从插秧到收割"}, {L"雪原列车", L"开往最北的小站"},
    {L"竹海听风", L"手艺人和他的山"}, {L"古镇夜航", L"摇橹穿过十二座桥"}, {L"盐湖之镜", L"天空落在地上"},
    {L"红叶山径", L"秋天只有两个星期"}, {L"渔港清晨", L"四点钟的集市"}, {L"高原信使", L"一个人的邮路"},
};
// clang-format on

Videos MakeFilms() {
    // Builds new objects on each call, but the ids come from the position in kFilms, so the films
    // of the page, the columns and the known videos match by vid and cid. Inserting a film in the
    // middle renumbers those after it.
    Videos films;
    for (const auto& [title, subtitle] : kFilms) {
        const int number = static_cast<int>(films.size()) + 1;
        // The number drives the rest: film 1 is f0001 with a score of 9.7 and film 18 is f0018
        // with 8.0, so the score falls as the rank goes down. Films 1, 4, 7 and so on wear a
        // badge.
        films.push_back(
            std::make_shared<EndRecomendVideoData>(EndRecomendVideoData{.vid = FormatText(L"f%04d", number),
                                                                        .cid = FormatText(L"film%d", number),
                                                                        .title = title,
                                                                        .subtitle = subtitle,
                                                                        .picUrl = CoverUrl(title),
                                                                        .markPicUrl = number % 3 == 1 ? BadgeUrl(L"独播") : L"",
                                                                        .score = FormatText(L"%.1f", 9.8 - number * 0.1),
                                                                        .rankingIndex = number,
                                                                        .markScale = 2}));
    }
    return films;
}

Videos MakeBloopers() {
    Videos bloopers;
    for (const Episode& episode : GetEpisodes()) {
        // Gives each blooper a length of its own: 95 seconds for the first, shown as 01:35, then
        // 112 for the second, shown as 01:52.
        const int seconds = 95 + 17 * static_cast<int>(bloopers.size());
        // The added letter keeps the blooper's vid apart from that of its episode, while the cid
        // ties it to the series.
        Standin::VideoRecord video{
            .vid = episode.vid + L"b", .cid = kSeriesId, .title = L"花絮：" + episode.subtitle, .duration = seconds};
        bloopers.push_back(std::make_shared<EndRecomendVideoData>(
            EndRecomendVideoData{.vid = video.vid,
                                 .cid = video.cid,
                                 .title = video.title,
                                 .picUrl = episode.cover,
                                 .timeText = FormatText(L"%02d:%02d", seconds / 60, seconds % 60)}));
        // Comes last because it moves the record away, and the entry above still copies from it.
        Standin::AddVideo(std::move(video));
    }
    return bloopers;
}

// clang-format off
constexpr SIZE kCell{186, 140};
// The room for the heading in layout units. ArrangeTiles moves it from above the tiles to below
// them when the heading is hidden.
constexpr LONG kHeading = 40;
// The content block has no width here; ArrangeTiles sets it to whole columns, and the anchor then
// keeps them in the middle.
constexpr ElementLayout kPageLayout{.name = L"endPage", .fillParent = true, .children = {
    {.name = L"endContent", .anchor = Anchor::TopCenterToBottom, .children = {
        {.kind = Kind::Static, .name = L"endHeading", .margin = {5, 4, 0, 0}, .autoWidth = true, .autoHeight = true, .text = L"看完了，再看看这些",
         .textColor = kText, .font = {13}},
        {.kind = Kind::StackPanel, .name = L"endTiles", .fillParent = true, .orientation = Orientation::WrappedRows},
    }},
}};
// The cover is 176 wide with 5 on either side, which makes up the cell's 186. ShowFilms reaches
// the two children by the tile's name, a slash and "cover" or "title".
constexpr ElementLayout kTileLayout{.size = kCell, .cursor = L"hand", .takesMouse = true, .children = {
    {.kind = Kind::ImageStatic, .name = L"cover", .position = {5, 0}, .size = {176, 99}, .background = {.color = 0xFF1F1F1F}},
    {.kind = Kind::Static, .name = L"title", .position = {5, 104}, .size = {176, 22}, .textColor = 0xFFDDDDDD, .font = {10.5}, .endEllipsis = true},
}};
// clang-format on

class EndPage final : public ScriptPage, private IPicDataCallback {
public:
    EndPage() : ScriptPage(kPageLayout) {}
    // The page hands itself to FetchPicture as the callback, so it has to withdraw before it is
    // gone, or a late picture would call into a destroyed object.
    ~EndPage() override {
        if (m_pictures) m_pictures->StopCallbacks(this);
    }

private:
    static constexpr UINT kServerMs = 100;

    // Nothing is shown yet: the page waits until its script function is called with the vid of the
    // ended video. The answer comes after a delay, as from a server, and the vid is copied for it
    // because the arguments are just borrowed for the call. The tiles are in place before success
    // is reported.
    void OnOpen() override {
        OnMessage(L"endPage", YWM_SIZECHANGED, [this](const tagBaseArg&) { ArrangeTiles(); });
        Define("UpdateEndRecommendData", [this](const ScriptValue& arguments) {
            After(kServerMs, [this, vid = arguments[0]["vid"].Text()] {
                ShowFilms(vid);
                Native("OnRequestSuccess");
                ArrangeTiles();
            });
        });
    }

    // In the smallest players the heading gives way, else the titles would lie under the bottom bar.
    void ArrangeTiles() {
        SIZE size;
        GetRoot()->GetSize(&size);
        // At least one column remains however narrow the page is. A width of 1000 gives 5 columns
        // and a heading of 40; a width of 500 gives 2 columns and no heading.
        const LONG columns = std::max<LONG>(size.cx / kCell.cx, 1), above = columns > 2 ? kHeading : 0;
        Find(L"endContent")->SetSize(columns * kCell.cx, 0);
        SetHidden(L"endHeading", above == 0);
        // The margins above and below add up to kHeading in either case, so the height left for
        // the tiles does not depend on the heading.
        Find(L"endTiles")->SetMargin(0, above, 0, kHeading - above);
    }

    // Starts from an empty page, so it can be called again for another video. The film that has
    // just ended is left out; the vid of an episode matches no film, and then the whole list
    // appears.
    void ShowFilms(const CString& endedVid) {
        RemoveChildren(L"endTiles");
        m_tilesByCover.clear();
        for (const auto& film : MakeFilms()) {
            if (film->vid == endedVid.Str()) continue;
            const CString tile = L"end_" + film->vid;
            // Noted before the picture is asked for, because OnGetPicDataFinished finds the tile
            // through this entry.
            m_tilesByCover[film->picUrl] = tile;
            Add(L"endTiles", kTileLayout, tile);
            SetText(tile + L"/title", film->title.c_str());
            OnEvent(tile, YWE_MOUSEENTER, [this, tile] { SetTextColor(tile + L"/title", kAccent); });
            OnEvent(tile, YWE_MOUSELEAVE, [this, tile] { SetTextColor(tile + L"/title", 0xFFDDDDDD); });
            // The handler holds the film itself, which keeps it alive after the list that
            // MakeFilms returned is gone.
            OnMessage(tile, YWM_CLICK, [film](const tagBaseArg&) {
                OpenZelvan(FormatText(L"zelvan://sso/cid=%s&vid=%s", film->cid, film->vid).c_str());
            });
            int status = 0;
            CComBSTR file;
            // A picture can be had in two ways: if a file name comes back from the call, it is
            // passed on at once as though the callback had brought it; if not, the tile keeps its
            // dark background until the callback comes.
            if (m_pictures) m_pictures->FetchPicture(0, film->picUrl.c_str(), this, &status, &file, 0, 0);
            if (!file.IsEmpty()) OnGetPicDataFinished(0, film->picUrl.c_str(), file, 0);
        }
    }

    void OnGetPicDataFinished(int, const wchar_t* url, const wchar_t* file, int) override {
        // An address without a tile is passed over. The check also keeps the lookup from adding an
        // empty entry for it.
        if (m_tilesByCover.contains(url)) SetText(m_tilesByCover[url] + L"/cover", file);
    }

    const CComPtr<IPictureData> m_pictures = CreateSibling<IPictureData>();
    // From a cover's address to the name of its tile. This relies on the films having different
    // covers, which follow from their titles.
    std::map<CString, CString> m_tilesByCover;
};

// Takes the list by value, so a caller can pass a temporary or let its own list be copied.
std::shared_ptr<EndRecomendColumnData> MakeColumn(EndRecomendColumnType type, Videos videos, const wchar_t* title) {
    return std::make_shared<EndRecomendColumnData>(EndRecomendColumnData{type, std::move(videos), title});
}

const AddToWorld world([] {
    Standin::RegisterScriptPage<EndPage>("end-recommand");
    const Videos films = MakeFilms();
    // The films are made known as videos under the same ids that a click on a tile puts into its
    // link.
    for (const auto& film : films) Standin::AddVideo({.vid = film->vid, .cid = film->cid, .title = film->title});
    using enum EndRecomendColumnType;
    // Keyed by the series, so these columns belong to its episodes. The last column holds the same
    // films as the ranking, in reverse order.
    Standin::SetEndRecommendations(
        kSeriesId, {.columns = {MakeColumn(Blooper, MakeBloopers(), L"精彩花絮"), MakeColumn(Ranking, films, L"排行榜"),
                                MakeColumn(Recomend, {films.rbegin(), films.rend()}, L"为你推荐")}});
});

const AddScenes scenes{
    {"end-recommendation", "what to watch when the last episode has ended",
     [](Stage& stage) {
         // Set before playing, so that the end of the episode does not lead on to another video.
         Standin::SetAnswer(L"Delivered/Setup/AutoNext", 0);
         const Episode& last = GetEpisodes().back();
         // Starts one second before the end, so that the two seconds below carry the video past
         // it.
         stage.Play(FormatText(L"%s&start=%d", last.launchText, last.duration - 1));
         stage.Advance(2000);
         // The tile of the first film, which exists once the page's delayed answer has filled it.
         stage.WaitFor(L"end_f0001");
     }},
    {"recommend-mode", "bloopers, a ranking and other films around the small video",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Click(L"Btn_Max");
         // The frame is told to load the recommendations ahead of the click on the mode's button,
         // and gets 100 ms for it.
         tagBaseArg preload{.id = YWM_COMMAND, .arg = {static_cast<INT_PTR>(FrameCommand::PreloadRecommendations)}};
         Util::YW::DispatchFrameMsg(business::GetZelvanPlayerDlgIYWWnd(), &preload);
         stage.Advance(100);
         // The pointer goes back over the video before the button is waited for.
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"CommendModeBtn");
         stage.Click(L"CommendModeBtn");
         stage.WaitFor(L"RankingVideo_frm_1");
     }},
};

}  // namespace
