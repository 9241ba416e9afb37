#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/RecomendColumnList.h"

#include "Client/Mercato/Mercato.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace ENDRECOMEND {
namespace {

constexpr LONG kTitleBottom = 120, kSubtitleBottom = 140;  // in a tile
constexpr RECT kTitleMargin{0, 15, 0, 15}, kMarginUnderTitleBar{0, 42, 0, 4};

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::DockPanel, .name = L"EndRecomendColumnTemplate", .fillParent = true, .children = {
        {.name = L"ColumnTitleWrapper", .dock = Dock::Top, .margin = kTitleMargin, .autoHeight = true, .children = {
            {.kind = Kind::Static, .name = L"ColumnTitle", .anchor = Anchor::LeftCenter, .margin = {10, 0, 0, 0}, .autoWidth = true,
             .autoHeight = true, .textColor = 0xFFEAEAEA, .font = {12.3}},
        }},
        {.name = L"ColumnAreaWrapper", .dock = Dock::Fill, .children = {
            {.kind = Kind::StackPanel, .name = L"ColumnStackPanel", .anchor = Anchor::TopLeft},
        }},
    }};
// clang-format on

}  // namespace

void CRecomendColumnList::Create(IYWElement* parent) {
    m_root.CreateFromLayout(parent, kLayout);
    m_panel.Attach(m_root.Get(), L"ColumnStackPanel");
}

void CRecomendColumnList::ResetListData(const std::shared_ptr<EndRecomendColumnData>& data) {
    const TileKind* const kind = data && m_panel.Get() ? FindTileKind(data->type) : nullptr;
    if (std::exchange(m_kind, kind) != kind) {
        m_items.clear();
        m_columns = m_rows = 0;
    }
    m_data = data;
    m_playing.reset();
    CQJYWStatic title(m_root.Get(), L"ColumnTitle");
    title.SetHidden(!kind || data->vecData.empty());
    if (!kind) return;
    title.SetText(data->title.c_str());
    const bool isGrid = kind->type == EndRecomendColumnType::Recomend;
    m_panel.Get()->SetOrientation(static_cast<int>(isGrid ? Orientation::WrappedRows : Orientation::Horizontal));
    RefreshColumnItemData();
    LayoutView();
}

void CRecomendColumnList::LayoutView() {
    if (!m_kind || !m_root.IsShown()) return;
    const SIZE size = m_root.GetSize(), most = CQJYWFrame(business::GetZelvanMainContainerIYWFrame()).GetSize();
    if (size.cx <= 0 || size.cy <= 0 || size.cx > most.cx || size.cy > most.cy) return;
    const size_t columns = size.cx / CEndRecomendVideoItem::kCellWidth;
    CQJYWFrame(m_root.Get(), L"ColumnTitleWrapper").SetHidden(columns == 0 && m_columns == 0);
    const LONG room = CQJYWFrame(m_root.Get(), L"ColumnAreaWrapper").GetSize().cy, height = m_kind->height;
    const bool isGrid = m_kind->type == EndRecomendColumnType::Recomend;
    const size_t rows = isGrid ? std::max<LONG>((room + height - kTitleBottom) / height, 1) : 1;
    const bool grows = columns > m_columns || rows > m_rows;
    m_columns = std::max(columns, m_columns);
    m_rows = std::max(rows, m_rows);
    // The last row needs room for its pictures and titles; a line below them shows whole or not at all.
    const LONG above = (m_rows - 1) * height;
    m_panel.SetSize(m_columns * CEndRecomendVideoItem::kCellWidth + 2,
                    above + (room - above < kSubtitleBottom ? kTitleBottom : height));
    if (grows) RefreshColumnItemData();
}

void CRecomendColumnList::SetUnderTitleBar(bool under) {
    CQJYWFrame(m_root.Get(), L"ColumnTitleWrapper").SetMargin(under ? kMarginUnderTitleBar : kTitleMargin);
}

void CRecomendColumnList::ChangeVideo(const CString& vid) {
    if (!m_kind || m_kind->type != EndRecomendColumnType::Blooper) return;
    const auto& videos = m_data->vecData;
    const auto found =
        std::ranges::find_if(videos, [&](const auto& video) { return video && !vid.CompareNoCase(video->vid.c_str()); });
    m_playing.reset();
    if (found != videos.end() && !vid.IsEmpty()) m_playing = found - videos.begin();
    RefreshColumnItemData();
}

// The video that plays comes first, unless that would leave places empty.
void CRecomendColumnList::RefreshColumnItemData() {
    const auto& videos = m_data->vecData;
    const size_t shown = std::min(m_columns * m_rows, videos.size());
    const size_t first = std::min(m_playing.value_or(0), videos.size() - shown);
    CQJYWFrame(m_root.Get(), L"ColumnTitleWrapper").SetHidden(m_columns == 0);
    while (m_items.size() < shown) m_items.emplace_back(m_panel.Get(), *m_kind, m_items.size() + 1);
    for (size_t i = 0; i < m_items.size(); ++i) {
        m_items[i].SetItemData(i < shown ? videos[first + i] : nullptr);
        m_items[i].SetPlaying(first + i == m_playing);
    }
}

}  // namespace ENDRECOMEND
