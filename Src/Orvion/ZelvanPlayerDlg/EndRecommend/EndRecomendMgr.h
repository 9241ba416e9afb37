// The recommendations around a video that was made small: it fetches them, keeps them and lays them out in three columns.
#pragma once

#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/RecomendColumnList.h"

namespace ENDRECOMEND {

class CEndRecomendMgr {
public:
    CEndRecomendMgr(IYWFrame* bloopers, IYWFrame* recommendations);

    void RequestVideoRecInfo(const CString& vid, const CString& cid);  // a failure leaves the data as they are
    void ChangeVideo(const CString& vid, const CString& cid);
    void ClearRecData();
    bool HasVideos() const { return std::ranges::any_of(m_columns, &CRecomendColumnList::HasVideos); }

    void ShowRecFramePage(bool show);
    void AdjustRecFramePage(bool underFloatingBars);
    bool IsCursorInRecFramePage() const;

private:
    void SetData(const INewEndRecomendDetail::Data& data, const CString& cid);

    CString m_cid;  // of the videos
    bool m_shown = false;
    CQJYWFrame m_lowerPart;
    std::array<CQJYWFrame, 3> m_frames;  // these two as the data's columns
    std::array<CRecomendColumnList, 3> m_columns;
    AliveToken m_request;
};

}  // namespace ENDRECOMEND
