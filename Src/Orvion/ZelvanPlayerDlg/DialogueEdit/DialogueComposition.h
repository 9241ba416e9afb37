// What the jigsaw and the poster have in common: they follow the picked lines, make a picture and send it on its way.
#pragma once

#include "Client/Larder/Dialogue.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePipeline.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

class CDialogueComposition : public CQJYWFrame {
public:
    virtual ~CDialogueComposition() = default;

    virtual void SetEditable(bool editable) = 0;
    virtual void GeneratePicture() = 0;  // the share callback tells the end
    void ShowCaptureFailedTip();

protected:
    struct Names {
        const wchar_t *frame, *tip, *tipText;
    };
    CDialogueComposition(IYWElement* window, const Names& names, const Edition& edition, ShareCallback onShared);

    Line FindLine(size_t index) const;  // null, and a line in the log, when there is none
    void ShowTip(const wchar_t* text);  // for a second
    void ForgetShare();

    LineList m_lines;
    SharePipeline m_pipeline;

private:
    CQJYWFrame m_tip;
    CQJYWStatic m_tipText;
    Helpers::Timer m_tipTimer;
};

}  // namespace Dialogue
