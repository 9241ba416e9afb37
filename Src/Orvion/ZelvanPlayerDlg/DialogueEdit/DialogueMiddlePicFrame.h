// The two compositions. Both follow every pick; one of them is seen, and makes the picture.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueJigsawFrame.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialoguePosterFrame.h"

namespace Dialogue {

class CDialogueMiddlePicFrame {
public:
    CDialogueMiddlePicFrame(IYWElement* window, const CompositionEvents& events)
        : m_jigsaw(window, events), m_poster(window, events.onShared) {}

    CDialogueJigsawFrame& Jigsaw() { return m_jigsaw; }
    CDialoguePosterFrame& Poster() { return m_poster; }
    CDialogueComposition& Active() { return m_mode == Mode::Jigsaw ? static_cast<CDialogueComposition&>(m_jigsaw) : m_poster; }

    void Reset();
    void SwitchTab(Mode mode);
    void SetLineList(const LineList& lines, double subtitleRatio);
    void OnLinePickChanged(size_t index, bool picked);
    void Generate();

private:
    CDialogueJigsawFrame m_jigsaw;
    CDialoguePosterFrame m_poster;
    Mode m_mode = Mode::Jigsaw;
};

}  // namespace Dialogue
