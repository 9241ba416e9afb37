// The window that a page moves into while it fills its monitor.
#pragma once

#include "Client/YW/Listeners.h"
#include "Client/YW/Webkit.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CPageFullScreen final : public CQJYWWindow {
public:
    CPageFullScreen(IYWFrame* home, IYWWebkit* page);
    ~CPageFullScreen() override { Leave(); }

    void Enter();
    void Leave();

private:
    void FollowHomeWindow();
    void FillMonitor();
    void MovePageTo(IYWFrame* parent);
    void OnTimer(UINT) override { FillMonitor(); }
    bool OnUserClose() override { return Leave(), false; }

    const CComPtr<IYWFrame> m_home;
    const CComPtr<IYWWebkit> m_page;
    CYWMessageListenerHelper m_homeMessages;
    HubTopics m_hub;
};
