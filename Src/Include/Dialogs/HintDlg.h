// The module's message box: a text, perhaps with a picture, and up to three buttons.
#pragma once

#include "Src/Include/Dialogs/ModalBox.h"
#include "Src/YWWrapper/QJYWControls.h"

class CHintDlg final : public CModalBox {
public:
    // One of each kind may be set.
    enum Flags : UINT {
        WarningIcon = 0x1,
        QuestionIcon = 0x2,
        SuccessIcon = 0x4,
        InformationIcon = 0x8,
        Ok = 0x100,
        OkCancel = 0x200,
        RetryCancel = 0x400,
        YesNo = 0x800,
        YesNoCancel = 0x1000,
        AbortRetryIgnore = 0x2000,
        CancelRetryContinue = 0x4000,
        FirstIsDefault = 0x1000000,
        SecondIsDefault = 0x2000000,
        ThirdIsDefault = 0x4000000,
    };
    enum Result { OK = 1, Cancel, Retry, Yes, No, Abort, Ignore, Continue };

    CHintDlg(HWND owner, const wchar_t* content, const wchar_t* title, UINT flags);
    ~CHintDlg() override { DestroyWindow(); }

    // Places picture and text; 0 to 10, as the client's dialogs ask for them.
    void AdjustLayout(int preset);
    // Cancel when the box was closed in any other way than by a button.
    Result DoModal();

private:
    void FillButtons(UINT flags);
    void RegisterForReports();

    const UINT m_flags;
    Result m_result = Cancel;
    CQJYWImageStatic m_icon;
    CQJYWStatic m_content;
    CQJYWElement<IYWFrame> m_contentFrame;
    CQJYWPlainButton m_buttons[3], m_close;
};
