// The editor's right column: the list of lines, or that it is loading or has failed.
#pragma once

#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueTextListView.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

class CDialogueTextFrame final : public CQJYWFrame {
public:
    enum class State { Idle, Loading, Loaded, Failed };

    CDialogueTextFrame(IYWElement* window, std::function<void(size_t index, bool picked)> onPickChanged,
                       std::function<void()> onRetry);

    CDialogueTextListView& List() { return m_list; }
    void SetState(State state);
    void Reset();

private:
    void ShowLimitTip(CDialogueTextListView::Refusal refusal);

    CQJYWFrame m_loading, m_error, m_tip;
    CQJYWPlainButton m_backToTop, m_retry;
    CDialogueTextListView m_list;
    Helpers::Timer m_tipTimer;
};

}  // namespace Dialogue
