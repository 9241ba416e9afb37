/*
 * Gets the recommendations for a video and spreads them over three columns: bloopers, ranking and
 * recommended videos. The data come from a shared service, either at once from its cache or later
 * through a request, and both ways end in SetData. That also remembers the cid the lists belong
 * to, which ChangeVideo compares later. m_request makes the answers to earlier requests void.
 * Showing, layout and the pointer test work on the same columns and frames.
 */
#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/EndRecomendMgr.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ClickReports.h"

namespace ENDRECOMEND {
namespace {

// clang-format off
constexpr ElementLayout kLowerPart{.kind = Kind::DockPanel, .anchor = Anchor::All, .children = {
    {.name = L"RankingFrame", .dock = Dock::Top, .size = {0, 170}, .takesMouse = true},
    {.name = L"RecomendFrame", .dock = Dock::Fill, .takesMouse = true},
}};
// clang-format on

// Enough for a player that fills the desktop.
INewEndRecomendDetail::Counts CountVideos(SIZE desktop) {
    constexpr int kAboveGrid = 398, kRowHeight = 150;
    // Whole cells only: a desktop 1080 high gives (1080 - 398) / 150 = 4 rows. The lower bounds of
    // 5 and 10 take over on small desktops.
    const int perRow = desktop.cx / CEndRecomendVideoItem::kCellWidth, rows = (desktop.cy - kAboveGrid) / kRowHeight;
    return {.bloopers = 50, .ranking = std::max(perRow, 5), .recommended = std::max(rows * perRow, 10)};
}

}  // namespace

CEndRecomendMgr::CEndRecomendMgr(IYWFrame* bloopers, IYWFrame* recommendations) {
    // The lower part has to exist before the ranking and recommendation frames can be attached by
    // name. The order of the frames must match the data's columns, as SetData pairs them by index.
    m_lowerPart.CreateFromLayout(recommendations, kLowerPart);
    m_frames[0].CreateFromLayout(bloopers, {.name = L"BlooperFrame", .fillParent = true, .takesMouse = true});
    m_frames[1].Attach(m_lowerPart.Get(), L"RankingFrame");
    m_frames[2].Attach(m_lowerPart.Get(), L"RecomendFrame");
    for (size_t i = 0; i < m_frames.size(); ++i) {
        m_columns[i].Create(m_frames[i].Get());
        m_frames[i].ListenToMessage(YWM_MOUSEMOVE, [this, media = ZV_GetMainMediaCtrl()](const tagBaseArg&) {
            // Keeps the media control informed, at each move over a frame, whether the pointer is
            // on the page.
            if (media) media->SetPopupState(L"EndRecommend", IsCursorInRecFramePage());
            return false;
        });
    }
}

void CEndRecomendMgr::RequestVideoRecInfo(const CString& vid, const CString& cid) {
    INewEndRecomendDetail* const detail = GetNewEndRecomendDetail();
    if (!detail) return;
    // An answer still under way for another video would otherwise replace this one's data. It is
    // renewed for a cached hit too.
    m_request.Renew();
    if (const auto cached = detail->FindCached(vid.Str(), cid.Str())) return SetData(cached, cid);
    detail->Request(vid.Str(), cid.Str(), CountVideos(base::GetDesktopResolution()),
                    m_request.Guard([this, cid](bool result, const INewEndRecomendDetail::Data& data) {
                        LogInfo(L"NewEndRecomendData Request finish,result = %d", result);
                        if (result) SetData(data, cid);
                    }));
}

void CEndRecomendMgr::SetData(const INewEndRecomendDetail::Data& data, const CString& cid) {
    m_cid = cid;
    // Missing or invalid data empty the columns, since each gets a null list; the cid is
    // remembered all the same.
    const bool isValid = data && data->status == EndRecomendInfoData::kValid;
    for (size_t i = 0; i < m_columns.size(); ++i) m_columns[i].ResetListData(isValid ? data->columns[i] : nullptr);
}

void CEndRecomendMgr::ChangeVideo(const CString& vid, const CString& cid) {
    // CompareNoCase gives 0 for equal texts, hence the negation. An empty cid is refused because
    // it would match the empty m_cid left by ClearRecData. Only the bloopers follow the video
    // being played.
    if (!cid.IsEmpty() && !cid.CompareNoCase(m_cid)) m_columns[0].ChangeVideo(vid);
}

void CEndRecomendMgr::ClearRecData() {
    // Without this an answer on its way would fill the columns again after they were cleared.
    m_request.Renew();
    if (INewEndRecomendDetail* detail = GetNewEndRecomendDetail()) detail->Clear();
    SetData(nullptr, {});
}

void CEndRecomendMgr::ShowRecFramePage(bool show) {
    // Repeated calls with the same value neither write the status nor report an exposure again.
    if (std::exchange(m_shown, show) == show) return;
    // A page without videos counts as not shown.
    const bool shows = show && HasVideos();
    business::SetCommonInfo(L"EndRecomendStatus", shows ? L"1" : L"0");
    if (shows) ReportExposure(L"end_recomend");
}

// Floating bars stay while the pointer is on the page, so the columns keep clear of them.
void CEndRecomendMgr::AdjustRecFramePage(bool underFloatingBars) {
    constexpr LONG kBottomBar = 60;
    m_columns[0].SetUnderTitleBar(underFloatingBars);
    m_lowerPart.SetMargin({0, 0, 0, underFloatingBars ? kBottomBar : 0});
    // Both changes above alter the room for the tiles, so all columns are laid out again.
    for (CRecomendColumnList& column : m_columns) column.LayoutView();
}

bool CEndRecomendMgr::IsCursorInRecFramePage() const {
    // Frames without videos do not count, even with the pointer over them.
    return HasVideos() && std::ranges::any_of(m_frames, &CQJYWFrame::IsUnderCursor);
}

}  // namespace ENDRECOMEND
