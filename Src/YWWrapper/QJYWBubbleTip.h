// A tip that points at the client's icon in the notification area and follows it.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CQJYWBubbleTip final : public CQJYWWindow {
public:
    ~CQJYWBubbleTip() override { DestroyWindow(); }

    // The tip stays above a reference window that is topmost.
    void Show(HWND trayWindow, const CString& text, HWND reference = nullptr);

private:
    void OnTimer(UINT) override { FollowIcon(); }
    void FollowIcon();

    HWND m_tray = nullptr;
    POINT m_anchor{-1, -1};
    CQJYWStatic m_text;
};
