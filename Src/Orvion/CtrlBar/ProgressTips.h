// The time under the pointer, above the seek slider.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CProgressTips final : public CQJYWWindow {
public:
    ~CProgressTips() override { DestroyWindow(); }

    // At the cursor, above the slider and within its ends; both in pixels. No tip stands over an inserted advertisement.
    void ShowTips(int second, const CString& text, POINT cursor, const RECT& slider);
    void HideTips() { ShowWindow(SW_HIDE); }

private:
    CQJYWStatic m_seekTime;
};
