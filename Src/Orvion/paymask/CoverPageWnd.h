// A web page that lies over the video and the bottom bar, in mini mode and full screen over the whole player. It pauses the
// video, and the user can drag the player by it.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerDrag.h"
#include "Src/YWWrapper/QJYWControls.h"

class CCoverPageWnd : public COverlayWnd, protected IWebkitCallBack {
public:
    void Show(bool show);  // nothing without a window
    void FollowView() override;

protected:
    struct Identity {
        ElementLayout window;
        const wchar_t* rootFrame;
        PlayerSubWindow subWindow;
        bool Covers::* cover;
    };
    // The derived window calls DestroyWindow in its destructor.
    CCoverPageWnd(IPlayerWindow& player, const Identity& identity);

    bool Recreate();  // hidden, in the place of the one before
    void CreateBrowser(bool useWebView2, std::vector<HostMethod> methods);
    void ShowWithPlayer();
    static void TellMediaCtrl(bool pageShown);

    virtual void OnCloseButton() = 0;
    virtual void OnCovers(bool /*covers*/) {}  // a minimised player stays covered
    virtual bool HidesTitleBar() const { return false; }
    void OnDestroy() override;

    CQJYWPlainButton m_closeButton;
    CQJYWFrame m_background;
    std::unique_ptr<CWebBrowser> m_browser;  // as long as the window exists

private:
    void OnCreate() override;
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnPageMouse(YWMessage message, POINT point) override;
    bool HasTitleBarAbove() const;
    void FollowPointer();

    const Identity& m_identity;
    PlayerDrag m_drag{m_player};
    POINT m_lastPointer;
    CYWMessageListenerHelper m_pageMessages;
};
