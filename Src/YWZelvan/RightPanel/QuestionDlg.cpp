#include "Src/YWZelvan/RightPanel/QuestionDlg.h"

#include "Src/Include/Events/ModalWindowNotifier.h"

CQuestionDlg::CQuestionDlg(const Kind& kind, HWND owner, const wchar_t* title, const wchar_t* content, const wchar_t* okText)
    : m_kind(kind) {
    if (!CreateFromXml(owner, kind.description)) return;
    ListenWindowEvents();
    SetTitle(title);
    CQJYWStatic(m_pWnd, kind.content).SetText(content);
    m_ok.Attach(m_pWnd, L"btn_ok");
    m_ok.SetText(okText);
    m_ok.WhenClicked([this] {
        m_agreed = true;
        Close();
    });
    m_cancel.Attach(m_pWnd, L"btn_cancel");
    m_cancel.WhenClicked([this] { Close(); });
}

bool CQuestionDlg::Ask() {
    const CModalWindowNotifier modal(m_kind.modalName);
    if (!m_pWnd) return false;
    CenterWindow(m_hWnd);
    DoModal();
    return m_agreed;
}

bool CQuestionDlg::OnMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id != YWM_WINDOWKEY || message.arg[0] != VK_ESCAPE) return false;
    Close();
    return true;
}
