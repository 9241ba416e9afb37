// The poster: one picture with up to six of the picked lines written over it.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueComposition.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PosterPictures.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PosterText.h"

namespace Dialogue {

class CDialoguePosterFrame final : public CDialogueComposition {
public:
    CDialoguePosterFrame(IYWElement* window, ShareCallback onShared);

    void Reset();
    void SetEditMode(Mode mode);
    void SetLineList(LineList lines);
    void ChangeTextList(size_t index, bool picked);
    void SetLocalPicBuffer(IQKBuffer* frame) { m_pictures.SetLocalPicBuffer(frame); }
    void SetPosterPhotoInfo(const DialoguePosterPhotoInfo& info) { m_pictures.SetPosterPhotoInfo(info); }

    void SetEditable(bool editable) override;
    void GeneratePicture() override;

private:
    void BuildBigPreview(CQJYWFrame& preview) const;

    PosterPictures m_pictures;
    PosterText m_text;
    std::set<size_t> m_picked;  // also those without a text
    int m_savedFontSize = 1;
};

}  // namespace Dialogue
