// A small window over the player for the web service's own quote page. It shows when the page is ready.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

class IDialogueWebBrowserCallback {
public:
    virtual void OnPageShown() = 0;  // or the failure page; not while one only loads
    virtual bool CompareCid(const CString& id) const = 0;
    virtual void CenterWebBrowser() = 0;

protected:
    ~IDialogueWebBrowserCallback() = default;
};

class CDialogueWebBrowser final : public CQJYWWindow, private IWebkitCallBack {
public:
    explicit CDialogueWebBrowser(IDialogueWebBrowserCallback& callback);
    ~CDialogueWebBrowser() override { DestroyWindow(); }

    void OpenUrl(HWND owner, const CString& url);  // makes the window unless it is there
    void SetPlayerOnScreen(bool onScreen);         // it never shows without the player

private:
    bool Create(HWND owner);
    std::vector<HostMethod> MakeCommands();
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnPageReady() override;
    void OnNavigateError(IQKData*) override { OnPageReady(); }
    void OnTimer(UINT id) override;
    bool OnUserClose() override;
    void OnDestroy() override;

    bool IsInDragBand(POINT screenPoint) const;
    void BecomeTopWindow();
    void ChangeSize(int pageWidth, int pageHeight);
    void CloseAndResume();
    void Download(const CString& url);
    void OnDownloadEnded(bool saved);

    IDialogueWebBrowserCallback& m_callback;
    std::unique_ptr<CWebBrowser> m_browser;
    CQJYWPlainButton m_closeButton;
    bool m_pageReady = false, m_playerOnScreen = true;
    HubTopics m_hub;
    AliveToken m_alive;  // a download outlasts the window
};
