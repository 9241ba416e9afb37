// The thumbnail of the progress tip. A whole sheet lies behind a frame that shows one of its cells. The sheets of all formats
// are fetched side by side, and the finest one that is there shows.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Orvion/CtrlBar/PreviewPicShotData.h"
#include "Src/YWWrapper/QJYWElement.h"

#include <list>
#include <map>

class CProgressPreview {
public:
    explicit CProgressPreview(IYWElement* tip);

    // For a second of the current video. False: it has no thumbnails. What has failed is only asked for again with `retries`.
    bool UpdatePreview(int second, bool retries);

private:
    struct SheetSlot {
        PreviewPicShotInfo info;
        CString url{};
        bool failed = false;
        PictureSlot download{};
    };
    struct DecodedSheet {
        CString file;
        CComPtr<IYWImage> image;
    };

    void FollowVideo();
    void RequestSheet(SheetSlot& slot, bool retries);
    void ShowPreviewPicture();
    void CutPreviewCell(const PreviewPicShotInfo& info, const CString& file);

    CQJYWElement<IYWElement> m_sheet, m_timeShadow, m_loading, m_failure;
    std::optional<CString> m_vid;
    int m_second = 0;
    std::list<SheetSlot> m_slots;        // the coarsest first
    std::map<CString, CString> m_files;  // by address
    std::list<DecodedSheet> m_decoded;   // the one that shows first
};
