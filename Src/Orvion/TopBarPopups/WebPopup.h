// A web page under a button of the top bar. Its window is made for each opening, so the page is always loaded anew.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWWindow.h"

struct WebPopupKind {
    const ElementLayout& layout;
    const wchar_t* arrow;  // its element that points at the button
    BarPopupRow row;
    WebBrowserOptions browser;
    bool (*usesWebView2)();
};

class WebPopup : public PlayerFeature, protected BarPopup, protected IWebkitCallBack {
protected:
    WebPopup(IPlayerWindow& player, const WebPopupKind& kind);

    virtual std::optional<CString> GetPageUrl() const = 0;  // nothing keeps the popup closed
    virtual std::vector<HostMethod> GetPageMethods() { return {}; }

    CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) override;
    void CloseAfterPageCall();
    void Resize(int64_t width, int64_t height);  // layout units

    CQJYWWindow m_window;
    CQJYWElement<IYWFrame> m_root, m_arrow;

private:
    void OnVideoLeft() override { ClosePopup(); }  // its page is about that video
    void OnPopupOpened() override;
    void OnPopupClosed() override;
    bool IsPopupHeld() const override { return m_browser && m_browser->IsMenuOpen(); }  // the menu may reach beyond it
    void FollowWindow();

    const WebPopupKind& m_kind;
    RECT m_anchor;
    std::unique_ptr<CWebBrowser> m_browser;
    Helpers::Timer m_closeTimer;
};
