// One tile of the recommendations. A click asks the client to play its video.
#pragma once

#include "Client/Larder/EndRecommendations.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace ENDRECOMEND {

// What differs between the tiles of the three columns.
struct TileKind {
    EndRecomendColumnType type;
    const wchar_t* name;
    LONG height, titleHeight;
    const wchar_t* defaultPicture;
    DWORD highlight;
    const wchar_t* reportedColumn;  // null: its tiles have no statistics of their own
    const wchar_t* reportedArea;
};
const TileKind* FindTileKind(EndRecomendColumnType type);  // null for an unknown type

// A click in recommend mode.
void ReportRecommendModeClick(const wchar_t* element);

class CEndRecomendVideoItem {
public:
    static constexpr LONG kCellWidth = 190;

    // It becomes the last child of the panel, until its end. `number` counts from 1.
    CEndRecomendVideoItem(IYWElement* panel, const TileKind& kind, size_t number);

    void SetItemData(const std::shared_ptr<EndRecomendVideoData>& video);  // null hides the tile
    void SetPlaying(bool playing);

private:
    // A picture whose file is kept in the video's record, and that is asked for until it is there.
    class KeptPicture {
    public:
        void Load(const std::wstring& url, std::wstring& path, const PictureSlot::Handler& show);

    private:
        PictureSlot m_slot;
        Helpers::Timer m_retry;
    };

    void SetHovered(bool hovered);
    void ShowMarkAndScore();
    void ShowOwnPart();
    void OnItemClick();

    const TileKind& m_kind;
    std::shared_ptr<EndRecomendVideoData> m_video;
    CQJYWFrame m_root, m_body;
    CQJYWPicture<IZVImageStatic> m_poster;
    KeptPicture m_posterFile, m_markFile;
};

}  // namespace ENDRECOMEND
