// Above the composition: its tabs while the user edits, its name once the picture is made.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

class CDialogueHeadFrame {
public:
    CDialogueHeadFrame(IYWElement* window, std::function<void(Mode)> onTabSelected);

    void SelectTab(Mode mode);  // tells the callback also of the tab that was selected before
    void ShowResultTitle(bool show);

private:
    struct Tab {
        CQJYWPlainButton button;
        CQJYWFrame underline;
    };
    void UpdateLook(Mode mode, bool hovered);

    const std::function<void(Mode)> m_onTabSelected;
    CQJYWStatic m_title;
    CQJYWFrame m_strip;
    std::map<Mode, Tab> m_tabs;
    Mode m_current = Mode::Jigsaw;
};

}  // namespace Dialogue
