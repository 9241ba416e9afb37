// A title over a row or a grid of tiles. It makes as many as there is room for, and keeps them when the room shrinks.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/EndRecomendVideoItem.h"

#include <deque>

namespace ENDRECOMEND {

class CRecomendColumnList {
public:
    void Create(IYWElement* parent);
    void ResetListData(const std::shared_ptr<EndRecomendColumnData>& data);  // null empties the column
    bool HasVideos() const { return m_kind && !m_data->vecData.empty(); }
    void LayoutView();
    void SetUnderTitleBar(bool under);
    void ChangeVideo(const CString& vid);  // bloopers bring the one that plays into view

private:
    void RefreshColumnItemData();

    std::shared_ptr<EndRecomendColumnData> m_data;
    const TileKind* m_kind = nullptr;  // null without data that can be shown
    CQJYWFrame m_root;
    CQJYWElement<IYWStackPanel> m_panel;
    std::deque<CEndRecomendVideoItem> m_items;
    size_t m_columns = 0, m_rows = 0;  // the most that there was room for
    std::optional<size_t> m_playing;   // among the data's videos
};

}  // namespace ENDRECOMEND
