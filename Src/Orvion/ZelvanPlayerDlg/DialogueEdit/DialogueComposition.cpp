#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueComposition.h"

#include "Client/Scribo/Log.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"

namespace Dialogue {

CDialogueComposition::CDialogueComposition(IYWElement* window, const Names& names, const Edition& edition, ShareCallback onShared)
    : CQJYWFrame(window, names.frame),
      m_pipeline(edition, std::move(onShared)),
      m_tip(Get(), names.tip),
      m_tipText(Get(), names.tipText) {}

Line CDialogueComposition::FindLine(size_t index) const {
    const size_t count = m_lines ? m_lines->size() : 0;
    if (index >= count)
        LogError(L"wrong code,dialogueIndex={} is large than infosize={}", index, count);
    else if (!(*m_lines)[index])
        LogError(L"wrong code,dialogue[{}] info is null", index);
    else
        return (*m_lines)[index];
    return nullptr;
}

void CDialogueComposition::ShowCaptureFailedTip() {
    ShowTip(kCaptureFailedText);
}

void CDialogueComposition::ShowTip(const wchar_t* text) {
    m_tipText.SetText(text);
    m_tip.SetHidden(false);
    m_tipTimer.Start(1000, [this] { m_tip.SetHidden(true); });
}

void CDialogueComposition::ForgetShare() {
    m_pipeline.Cancel();
    m_tipTimer.Stop();
    m_tip.SetHidden(true);
}

}  // namespace Dialogue
