// A close button at the top right corner of a WebView2 page. It is a window, since no element can lie over the runtime's.
#pragma once

#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"

class WebkitBrowser3CloseBtn final : public CQJYWWindow {
public:
    WebkitBrowser3CloseBtn(IYWElement* page, std::function<void()> onClick);

    // Topmost only while nothing covers the page's corner.
    void SetZOrderCheck(bool on) { m_checksOrder = on; }
    void ShowAndTrack();
    void Hide();

private:
    void OnTimer(UINT) override { UpdatePosition(); }
    bool UpdatePosition();  // false: the page is not shown

    CQJYWElement<IYWFrame> m_page, m_button;
    PictureCacheWindow m_cache;
    bool m_checksOrder = false;
};
