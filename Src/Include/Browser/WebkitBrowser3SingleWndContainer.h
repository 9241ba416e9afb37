// The WebView2 browser in a window of its own, which lies over one element of its owner. The runtime cannot draw into a
// window that is see-through.
#pragma once

#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Include/Browser/WebkitBrowser3.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CWebkitBrowser3SingleWndContainer final : public CWebkitBrowser3 {
public:
    CWebkitBrowser3SingleWndContainer(IYWElement* parent, const WebBrowserOptions& options, std::vector<HostMethod> methods,
                                      IWebkitCallBack* owner);
    ~CWebkitBrowser3SingleWndContainer() override;

    void ShowWebkit3SingleWnd() override;
    void HideWebkit3SingleWnd() override { m_window.ShowWindow(SW_HIDE); }
    void UpdateWindowPos() override;
    HWND GetSingleWnd() const override { return m_window.GetHwnd(); }

private:
    CQJYWElement<IYWFrame> m_place;
    CQJYWWindow m_window;
    PictureCacheWindow m_cache;
};
