// Tells the hub which local file plays, and holds the web view of the local panel's second page, which may ask for the name.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"

class CLocalRightPanelBrowser final : private IWebkitCallBack {
public:
    void SetCurLocalProgramName(const CString& path);
    void NotifyVideoChange();

    // Shows the page in the panel's frame "MoreList" instead of "PlayList". No control of the panel offers that.
    void Select(IYWElement* panel);
    void SetHostWnd(HWND window);
    void Refresh();  // while the page loads, as soon as it has

private:
    void OnNavigateComplete(IQKData* data) override;
    void OnNavigateError(IQKData*) override { m_loaded = false; }
    void OnWebkitCrash(const CString&, int, bool) override { m_loaded = false; }
    void CallHandler(HostCall& call) const;

    CString m_fileName;
    CQJYWFrame m_frame;
    std::unique_ptr<CWebBrowser> m_browser;
    bool m_loaded = false, m_refreshWaits = false;
};
