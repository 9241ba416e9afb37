// The strip below a composition: a button that makes the picture, a wait, and then what can be done with the picture.
#pragma once

#include "Src/Include/Events/ClientEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePipeline.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

struct ShareBarEvents {
    std::function<void()> onGenerate, onShareFailed, onReEdit;
};

class CDialogueShareBar final : public CQJYWFrame, private CZelvanAppLoginEvent {
public:
    enum class State { Generate, Generating, Shared };

    CDialogueShareBar(IYWElement* window, const Edition& edition, ShareBarEvents events);

    void Reset();
    void SetState(State state);
    void EnableGenerate(bool enabled) { m_generate.Enable(enabled); }
    void SetShareInfo(const ShareResult& result);

private:
    struct ShareTarget;

    void OnLoginApp(ULONG status) override;
    void ListenToLogin();
    void OnGenerateClick();
    void Generate();
    void ShareTo(const ShareTarget& target) const;
    void UpdateQrFrame();

    static const ShareTarget kTargets[4];

    const Edition& m_edition;
    const ShareBarEvents m_events;
    CQJYWFrame m_generateFrame, m_generatingFrame, m_sharedFrame, m_loginTip;
    CQJYWPlainButton m_generate, m_view, m_reEdit, m_qrButton, m_targets[4];
    // Both bars use these bubbles of the window.
    CQJYWFrame m_qrFrame, m_savePath;

    ShareResult m_result;
    bool m_generatePending = false;  // until the user has logged in
};

// A bar for each composition; the one of the active composition is seen.
class CDialogueBottomShareFrame {
public:
    CDialogueBottomShareFrame(IYWElement* window, const ShareBarEvents& events);

    CDialogueShareBar& Active() { return m_jigsaw.IsHidden() ? m_poster : m_jigsaw; }
    void SetShareMode(Mode mode);
    void EnableGenerate(bool enabled);
    void Reset();

private:
    CDialogueShareBar m_jigsaw, m_poster;
};

}  // namespace Dialogue
