// The panel's two modal questions. Only "btn_ok" is a yes.
#pragma once

#include "Src/Include/Dialogs/ModalBox.h"
#include "Src/YWWrapper/QJYWControls.h"

class CQuestionDlg final : public CModalBox {
public:
    struct Kind {
        const wchar_t* description;
        const wchar_t* content;    // the element for the text
        const wchar_t* modalName;  // as the hub hears of it
    };
    static constexpr Kind kSoftWareDownload{L"platformxtml:ZelvanWnd.xml|SoftWareDownloadDlg", L"static_content", L"MessageBox"};
    static constexpr Kind kClearLocalList{L"platformxtml:ZelvanWnd.xml|LocalPlayPanelClearConfirmDlg", L"static_confirm_content",
                                          L"LocalPlayPanelClearConfirmDlg"};

    CQuestionDlg(const Kind& kind, HWND owner, const wchar_t* title, const wchar_t* content, const wchar_t* okText);
    bool Ask();

private:
    const Kind& m_kind;
    CQJYWPlainButton m_ok, m_cancel;
    bool m_agreed = false;
};
