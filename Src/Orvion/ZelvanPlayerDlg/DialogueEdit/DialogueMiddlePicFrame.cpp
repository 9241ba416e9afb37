#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueMiddlePicFrame.h"

namespace Dialogue {

void CDialogueMiddlePicFrame::Reset() {
    m_jigsaw.Reset();
    m_poster.Reset();
}

void CDialogueMiddlePicFrame::SwitchTab(Mode mode) {
    m_mode = mode;
    GetEdition(mode).ReportClick(GetEdition(mode).tabReport);
    m_jigsaw.SetHidden(mode != Mode::Jigsaw);
    m_jigsaw.ShowPreviewControls(mode == Mode::Jigsaw);
    m_poster.SetHidden(mode != Mode::Poster);
    m_poster.SetEditMode(mode);
}

void CDialogueMiddlePicFrame::SetLineList(const LineList& lines, double subtitleRatio) {
    m_jigsaw.SetLineList(lines, subtitleRatio);
    m_poster.SetLineList(lines);
}

void CDialogueMiddlePicFrame::OnLinePickChanged(size_t index, bool picked) {
    m_jigsaw.ChangePicList(index, picked);
    m_poster.ChangeTextList(index, picked);
}

void CDialogueMiddlePicFrame::Generate() {
    GetEdition(m_mode).ReportClick(L"生成截图按钮");
    Active().GeneratePicture();
}

}  // namespace Dialogue
