#include "Src/YWZelvan/RightPanel/QuestionDlg.h"

CQuestionDlg::CQuestionDlg(const Kind& kind, HWND owner, const wchar_t* title, const wchar_t* content, const wchar_t* okText)
    : m_kind(kind) {
    if (!Create(owner, kind.description)) return;
    SetTitle(title);
    CQJYWStatic(m_pWnd, kind.content).SetText(content);
    m_ok.Attach(m_pWnd, L"btn_ok");
    m_ok.SetText(okText);
    m_ok.WhenClicked([this] {
        m_agreed = true;
        Close();
    });
    m_ok.SetFocus();
    m_cancel.Attach(m_pWnd, L"btn_cancel");
    m_cancel.WhenClicked([this] { Close(); });
}

bool CQuestionDlg::Ask() {
    AwaitAnswer(m_kind.modalName);
    return m_agreed;
}
