// The jigsaw: a scrolling stack of screenshots, one for each picked line, in the order of the video.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueComposition.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialoguePicFrameItem.h"

namespace Dialogue {

struct CompositionEvents {
    std::function<void(bool busy)> onBusy;           // screenshots are still on their way
    std::function<void(size_t index)> onLoadFailed;  // that line has none
    ShareCallback onShared;
};

class CDialogueJigsawFrame final : public CDialogueComposition {
public:
    CDialogueJigsawFrame(IYWElement* window, const CompositionEvents& events);

    void Reset();
    void SetVideoSize(SIZE video);
    void SetLineList(LineList lines, double subtitleRatio);
    void ChangePicList(size_t index, bool picked);
    // The video's present picture alone, while there are no lines.
    void ShowSinglePicture(IQKBuffer* picture, uint32_t timeMs);
    void RefreshBufferItem();

    void ShowPreviewControls(bool show);
    void SetEditable(bool editable) override;
    void GeneratePicture() override;

private:
    void AddTile(size_t index, const Line& line);
    void ScrollToTile(size_t index);
    void OnPictureLoaded(size_t index, bool shown);
    void TellBusy();
    void SetFitted(bool fitted);
    void UpdatePreviewControls();

    const CompositionEvents m_events;
    CQJYWPlainButton m_previewButton;
    CQJYWStatic m_previewLabel;
    CQJYWScrollView m_scrollView;
    CQJYWFrame m_panel;

    std::map<size_t, CDialoguePicFrameItem> m_tiles;  // by the index of their line
    SIZE m_tileSize;
    double m_subtitleRatio = 0;
    bool m_editable = true;
    AliveToken m_alive;
};

}  // namespace Dialogue
