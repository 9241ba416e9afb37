// A small text beside the pointer that goes by itself.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CToolTip final : public CQJYWWindow {
public:
    ~CToolTip() override { DestroyWindow(); }

    // Screen pixels. The tip stays on its monitor and hides a second after it first showed, also while
    // text or place still change.
    void ShowTip(const CString& text, int x, int y);
    void Hide();

private:
    void OnTimer(UINT) override { Hide(); }

    CQJYWStatic m_text;
};
