// One tile of the jigsaw: the screenshot of a line, whole or only its subtitle band. It comes from memory, from a file or
// from an address, which the capture service makes when the line has none; what was fetched is written into the line.
#pragma once

#include "Client/LQ/Http.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/JigsawPicture.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

class CDialoguePicFrameItem final : public CQJYWFrame {
public:
    // Told once of a picture that had to be fetched, maybe during LoadPicture. It must not end the tile.
    using LoadedCallback = std::function<void(bool shown)>;

    CDialoguePicFrameItem(IYWElement* parent, JigsawPiece piece, SIZE size, double subtitleRatio, LoadedCallback onLoaded);
    ~CDialoguePicFrameItem();

    void LoadPicture();
    bool IsLoading() const { return !m_loadingLayer.IsHidden(); }
    const JigsawPiece& GetPiece() const { return m_piece; }

    void SetZoom(double zoom);
    void SetExpandable(bool expandable);

private:
    void RequestSubtitleCapture();
    void Download(const std::wstring& url);
    void ShowFile(const std::wstring& url, const CString& file);
    void EndLoading(bool shown);
    void UpdateLook();

    JigsawPiece m_piece;
    const SIZE m_size;
    const double m_subtitleRatio;
    LoadedCallback m_onLoaded;
    double m_zoom = 1;
    bool m_expandable = true;

    CQJYWImageStatic m_picture;
    CQJYWFrame m_loadingLayer;
    PictureSlot m_download;
    std::shared_ptr<LQ::ITask> m_capture;
    AliveToken m_alive;
};

}  // namespace Dialogue
