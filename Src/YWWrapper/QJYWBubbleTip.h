// A tip that points at the client's icon in the notification area and follows it.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CQJYWBubbleTip final : public CQJYWWindow {
public:
    ~CQJYWBubbleTip() override { DestroyWindow(); }

    // The tip stays above a reference window that is topmost, and places its arrow by it. With a link value it looks like a
    // link. Without an icon it points at a place beside the clock.
    bool Show(HWND trayWindow, const CString& text, HWND reference = nullptr, LONG link = 0);

private:
    void OnTimer(UINT) override { FollowIcon(); }
    void FollowIcon();
    void PlaceArrow();

    HWND m_tray = nullptr, m_reference = nullptr;
    POINT m_anchor{-1, -1};
    CQJYWStatic m_text, m_arrow;
};
