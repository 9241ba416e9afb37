/*
 * Builds and fills one video tile for any of three kinds: blooper, ranking or recommendation. One
 * layout holds the elements of all kinds, and the row in kKinds decides sizes, colours, which
 * parts are hidden and what is reported. SetItemData fills a tile and may be called again with
 * another video, so a tile is reused rather than rebuilt. Pictures arrive later through
 * KeptPicture, which stores the file's path in the video's own data, so that the next showing
 * needs no download. A click reports where the play came from and then opens the video.
 */
#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/EndRecomendVideoItem.h"

#include "Client/Corva/Corva.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace ENDRECOMEND {
namespace {

using enum EndRecomendColumnType;

// The pause between two attempts to load a picture that failed.
constexpr UINT kRetryMs = 7000;
constexpr DWORD kPlayingTitle = 0xFFFF5838, kTitle = 0xFFEEEEEE, kPlate = 0xCC111111, kScore = 0xFFFF6300;

// clang-format off
constexpr TileKind kKinds[] = {
    {Blooper, L"BlooperVideo", 150, 50, L"@reelboxpluginres:reelboxpanel\\defaultpic.svg", 0xFFFF5838, nullptr, L"花絮区域"},
    {Ranking, L"RankingVideo", 132, 30, L"@reelboxpluginres:reelboxpanel\\defaultpic.png", 0xFFFF0000, L"排行榜", L"排行榜区域"},
    {Recomend, L"RecomendVideo", 150, 50, L"@reelboxpluginres:reelboxpanel\\defaultpic.png", 0xFFFF5838, L"为你推荐", L"为你推荐区域"},
};

// The other methods find these elements by name, so a name changed here must be changed there as
// well. The shadow, play icon, border and score start hidden and are switched on when needed.
void BuildTile(CQJYWFrame& root, IYWElement* panel, const TileKind& kind, const wchar_t* name) {
    root.CreateFromLayout(panel, {.name = name, .size = {180, kind.height}, .margin = {10, 0, 0, 0}, .children = {
        {.kind = Kind::StackPanel, .name = L"videoitem", .autoWidth = true, .autoHeight = true, .cursor = L"hand", .takesMouse = true, .children = {
            {.name = L"imgMovieBg", .size = {180, 100}, .background = {.color = 0xFF1F1F1F}, .children = {
                {.kind = Kind::ImageStatic, .name = L"defaultpic", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
                 .text = kind.defaultPicture},
                {.name = L"imgMovieHolder", .fillParent = true, .children = {
                    {.kind = Kind::Custom, .classId = IZVImageStatic::ClassId, .name = L"imgMovie", .fillParent = true},
                }},
                {.kind = Kind::StackPanel, .name = L"FrmTextWrapper", .anchor = Anchor::BottomLeft, .margin = {4, 0, 0, 4}, .autoWidth = true,
                 .autoHeight = true, .orientation = Orientation::Horizontal, .background = {.color = kPlate}, .hidden = kind.type != Blooper, .children = {
                    {.kind = Kind::Static, .name = L"textTime", .margin = {3, 0, 3, 0}, .autoWidth = true, .autoHeight = true, .style = L"TextTitle"},
                }},
                {.kind = Kind::ImageStatic, .name = L"limitpic", .anchor = Anchor::TopRight, .margin = {0, 4, 4, 0}, .autoWidth = true,
                 .autoHeight = true, .zOrder = 9},
                {.kind = Kind::Static, .name = L"rankingIndex", .anchor = Anchor::TopLeft, .size = {24, 24}, .textColor = 0xFFFFFFFF,
                 .font = {12, L"Microsoft YaHei", 800}, .textAlign = 1, .hidden = kind.type != Ranking},
                {.kind = Kind::StackPanel, .name = L"ScorePanel", .anchor = Anchor::BottomRight, .margin = {0, 0, 4, 4}, .autoWidth = true,
                 .autoHeight = true, .orientation = Orientation::Horizontal, .background = {.color = kPlate}, .hidden = true, .children = {
                    {.kind = Kind::Static, .name = L"txtScore1", .anchor = Anchor::Center, .margin = {5, 0, 0, 0}, .autoWidth = true,
                     .autoHeight = true, .textColor = kScore, .font = {13, L"Tahoma", 500}},
                    {.kind = Kind::Static, .name = L"txtScore2", .anchor = Anchor::Center, .margin = {0, 0, 5, 0}, .autoWidth = true,
                     .autoHeight = true, .textColor = kScore, .font = {10.5, L"Tahoma", 500}},
                }},
                {.name = L"frm_shadow", .fillParent = true, .background = {.color = 0xFF000000}, .opacity = 153, .hidden = true},
                {.kind = Kind::ImageStatic, .name = L"playicon", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
                 .text = L"@reelboxpluginres:ReelboxPanel\\playmask_normal.svg", .hidden = true},
                {.name = L"hightlightborder", .fillParent = true, .background = {.border = kind.highlight}, .hidden = true},
            }},
            {.kind = Kind::StackPanel, .name = L"titlePanel", .size = {180, kind.titleHeight}, .children = {
                {.kind = Kind::Static, .name = L"textTitle", .size = {180, 0}, .autoHeight = true, .style = L"TextTitle", .endEllipsis = true},
                {.kind = Kind::Static, .name = L"txtSubtitle", .size = {180, 0}, .autoHeight = true, .style = L"TextSubTitle",
                 .endEllipsis = true, .hidden = kind.type != Recomend},
            }},
        }},
    }});
}
// clang-format on

DWORD RankingColor(int position) {
    constexpr DWORD kBest[] = {0xFFFF1E0D, 0xFFFF5C38, 0xFFFFB026};
    // Positions count from 1: 1 gives the first colour and 3 the last, while 0, 4 and above get
    // the grey.
    return position >= 1 && position <= 3 ? kBest[position - 1] : 0xFF5A5A62;
}

// A score is digits from 1 to 9, any one character and further digits; the first are written large. 0 for other texts.
size_t CountLargeDigits(std::wstring_view score) {
    if (score.empty()) return 0;
    // The cap at size - 1 always leaves a character for the small part. "9.5" stops at the point
    // and gives 1; a lone "9" is capped to 0 and so counts as no score.
    const size_t count = std::min(score.find_first_not_of(L"123456789"), score.size() - 1);
    // Skips the one free character after the large digits; whatever follows must be digits, or the
    // text is not a score.
    return score.find_first_not_of(L"0123456789", count + 1) == score.npos ? count : 0;
}

// The labels may cut a long text with an ellipsis, so the tooltip carries it in full.
void SetTextWithTooltip(CQJYWStatic&& label, const std::wstring& text) {
    label.SetText(text.c_str());
    label.SetTooltip(text.c_str());
}

}  // namespace

// The result points into a constant table, so it stays valid for the whole run. Null for a type
// without a row.
const TileKind* FindTileKind(EndRecomendColumnType type) {
    const auto kind = std::ranges::find(kKinds, type, &TileKind::type);
    return kind == std::end(kKinds) ? nullptr : kind;
}

void ReportRecommendModeClick(const wchar_t* element) {
    ReportClickExposure(L"player", L"end_recomend", L"recomend_mode", element, kClickEvent, L"end_recomend");
}

// Shows the known file at once and otherwise downloads it, trying again until it arrives. The path
// is held by reference and written when the file comes, so its owner must outlive the load or the
// load must be cancelled first.
void CEndRecomendVideoItem::KeptPicture::Load(const std::wstring& url, std::wstring& path, const PictureSlot::Handler& show) {
    // The picture of the previous video must not arrive late and show on this tile.
    m_slot.Cancel();
    m_retry.Stop();
    // Called with an empty path too, which replaces the previous video's picture while the new one
    // is loading.
    show(path);
    // Nothing to fetch: the file is already known, or there is no address.
    if (!path.empty() || url.empty()) return;
    m_slot.Load(nullptr, url, [this, &path, show](const CString& file) {
        // An empty file name means that the load failed. The timer then asks the slot again every
        // 7 seconds until a file comes or another Load stops it.
        if (file.IsEmpty()) return m_retry.Repeat(kRetryMs, [this] { m_slot.Retry(); });
        m_retry.Stop();
        path = file.Str();
        show(file);
    });
}

CEndRecomendVideoItem::CEndRecomendVideoItem(IYWElement* panel, const TileKind& kind, size_t number) : m_kind(kind) {
    // The number keeps the names apart within a kind: number 3 of the ranking is
    // RankingVideo_frm_3.
    BuildTile(m_root, panel, kind, FormatText(L"%s_frm_%d", kind.name, number).c_str());
    if (m_poster.Attach(m_root.Get(), L"imgMovie")) m_poster.Get()->SetReleaseAfterCache(TRUE);
    m_body.Attach(m_root.Get(), L"videoitem");
    m_body.WhenHovered([this](bool inside) { SetHovered(inside); });
    m_body.ListenToMessage(YWM_CLICK, [this](const tagBaseArg&) { return OnItemClick(), false; });
}

void CEndRecomendVideoItem::SetItemData(const std::shared_ptr<EndRecomendVideoData>& video) {
    m_root.SetHidden(!video);
    // Without a video the tile is only hidden and m_video is kept. When the same video comes back,
    // the tile just reappears, with no new loading and no second report.
    if (!video || video == m_video) return;
    // Holding the data also keeps alive the path fields into which the picture loads write later.
    m_video = video;
    SetTextWithTooltip({m_root.Get(), L"textTitle"}, video->title);
    m_posterFile.Load(video->picUrl, video->picPath, [this](const CString& file) { m_poster.SetUrl(file); });
    if (m_kind.type != Blooper) ShowMarkAndScore();
    ShowOwnPart();
    // A reused tile may still show the hover state of its last video.
    SetHovered(false);
    // Bloopers have no reported column, so their showing is not counted.
    if (!m_kind.reportedColumn) return;
    ReportStatistic(StatisticKind::EndRecommend,
                    FormatText(L"cmd=1&scene=player&pagename=NewEndRecomend&columnname={}&cid={}&vid={}", m_kind.reportedColumn,
                               video->cid, video->vid));
}

void CEndRecomendVideoItem::ShowMarkAndScore() {
    IYWElement* const root = m_root.Get();
    // The load's handler keeps this element, so a tile without it skips the mark and still shows
    // its score.
    if (const auto mark = FindElement<IYWImageStatic>(root, L"limitpic")) {
        // Scaling is switched on only for a factor other than 1.
        mark->SetScaling(m_video->markScale != 1, m_video->markScale);
        m_markFile.Load(m_video->markPicUrl, m_video->markPicPath, [mark](const CString& file) { mark->SetText(file); });
    }
    // "9.5" is split into a large "9" and a small ".5". With 0 large digits the panel is hidden,
    // so the whole text landing in the small label is not seen.
    const size_t large = CountLargeDigits(m_video->score);
    CQJYWStatic(root, L"txtScore1").SetText(m_video->score.substr(0, large).c_str());
    CQJYWStatic(root, L"txtScore2").SetText(m_video->score.substr(large).c_str());
    CQJYWFrame(root, L"ScorePanel").SetHidden(large == 0);
}

// Fills the one element that only this kind shows; BuildTile has hidden those of the other kinds.
void CEndRecomendVideoItem::ShowOwnPart() {
    IYWElement* const root = m_root.Get();
    switch (m_kind.type) {
        case Blooper: CQJYWStatic(root, L"textTime").SetText(m_video->timeText.c_str()); break;
        case Recomend: SetTextWithTooltip({root, L"txtSubtitle"}, m_video->subtitle); break;
        case Ranking:
            CQJYWStatic badge(root, L"rankingIndex");
            badge.SetBackgroundColor(RankingColor(m_video->rankingIndex));
            badge.SetText(std::to_wstring(m_video->rankingIndex).c_str());
    }
}

void CEndRecomendVideoItem::SetHovered(bool hovered) {
    for (const wchar_t* name : {L"frm_shadow", L"playicon"}) CQJYWFrame(m_root.Get(), name).SetHidden(!hovered);
}

// The border and the title colour change together, and false restores both.
void CEndRecomendVideoItem::SetPlaying(bool playing) {
    CQJYWFrame(m_root.Get(), L"hightlightborder").SetHidden(!playing);
    CQJYWStatic(m_root.Get(), L"textTitle").SetTextColor(playing ? kPlayingTitle : kTitle);
}

// A blooper counts as played from wherever its full video was.
void CEndRecomendVideoItem::OnItemClick() {
    // A tile that has not been filled yet ignores clicks.
    if (!m_video) return;
    CString source = XJ_GetSourceInfo();
    // For bloopers the present source is passed on unchanged. The other kinds replace it with
    // their own column, both for this play and as the new source info.
    if (m_kind.reportedColumn) {
        source = FormatText(L"scene=player&pagename=NewEndRecomend&columnname={}", m_kind.reportedColumn);
        ReportStatistic(StatisticKind::EndRecommend,
                        FormatText(L"cmd=2&vid={}&cid={}&{}&version={}&platform=16&serverguid={}", m_video->vid, m_video->cid,
                                   source, XJ_GetProtocolVersion(), XJ_GetServerGuid()));
        XJ_SetSourceInfo(source);
    }
    // Encodes in place, so it must come after the report and XJ_SetSourceInfo, which take the
    // plain text. In the command below, the "&" and "=" of the source would otherwise split it
    // into separate parameters.
    base::FormUrlEncode(source);
    const wchar_t* const area = m_kind.reportedArea;  // the new play may end this tile
    OpenZelvan(FormatText(L"zelvan://sso/cid=%s&vid=%s&playstatisic=%s", EncodeId(m_video->cid.c_str()),
                          EncodeId(m_video->vid.c_str()), source)
                   .c_str());
    // Reported after the opening and from the local copy, as the members may be gone by now.
    ReportRecommendModeClick(area);
}

}  // namespace ENDRECOMEND
