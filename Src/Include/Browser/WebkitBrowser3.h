// The browser on the WebView2 runtime.
#pragma once

#include "Client/Mercato/WebView2.h"
#include "Src/Include/Browser/LoadingFrame.h"
#include "Src/Include/Browser/WebBrowser.h"

#include <map>

class COffscreenView;
class WebkitBrowser3CloseBtn;

// The loading frame, the element and the runtime it needs are held side by side, and the private
// handlers tie them together: failures and crashes clear the load state, report to the server side
// through ReportLoad and end in ShowErrorPage or a fresh start.
class CWebkitBrowser3 : public CWebBrowser {
public:
    CWebkitBrowser3(IYWElement* parent, const WebBrowserOptions& options, std::vector<HostMethod> methods,
                    IWebkitCallBack* owner);
    ~CWebkitBrowser3() override;

    HRESULT CallJSFunction(const wchar_t* name, std::vector<CString> arguments) override;  // the page gets it later
    void SetHostWindow(HWND window) override;
    void Backward();
    void Forward();
    void ShowCloseBtn(bool show);

protected:
    // Takes no parent and creates no element. The single-window subclass uses it to build its own
    // window first and then calls CreateWebkit itself.
    CWebkitBrowser3(const WebBrowserOptions& options, std::vector<HostMethod> methods, IWebkitCallBack* owner);
    void CreateWebkit(IYWElement* parent, const wchar_t* frame);

private:
    struct ChildLoad {
        CString url;
        uint64_t start = 0;
    };

    bool StartOffscreen(IYWWebkit3* element);
    void ListenToElement();
    void SetUpLoadingFrame();
    void SetUpElement();

    bool AllowsEveryUrl() const override;
    void OnMainNavigation() override;
    void OpenApplicationUrl(const CString& url) override;
    void Dispatch(HostCall& call) override;
    void RunMethodOrHandler(HostCall& call);
    void OnReady() override;
    void OnHubNotice(const CString& name) override;
    void ReportLoad(business::WebOpenUrlInfo info) const override;
    void OnTimer(UINT id) override;

    void OnAnyBeforeNavigate(IQKData* data);
    void OnNavigateComplete(IQKData* data);
    void OnDocumentComplete(IQKData* data);
    void OnChildBeforeNavigate(IQKData* data);
    void OnChildNavigateComplete(IQKData* data);
    void OnChildNavigateError(IQKData* data);
    std::optional<ChildLoad> TakeChildLoad(IQKData* data);
    void OnDownloadStarting(IQKData* data);
    void OnSourceChanged(IQKData* data);
    void OnCloseRequested(IQKData*) { m_owner.OnWebkit3Close(); }
    void OnConsoleLog(IQKData* data);
    void OnVisibleChanged(IQKData* data);
    void OnRectChanging(IQKData* data);
    template <YWMessage message>
    void OnMouse(IQKData* data);
    void OnMouseWheel(IQKData* data);
    void FollowMouseFocus();

    // Failures and the way out of them.
    void OnNavigateError(IQKData* data);
    void OnCertificateError(IQKData* data);
    void OnCrash(IQKData* data);
    // Counts the crash and may turn the sandbox off, so call it exactly once for each crash.
    bool MayReopenAfterCrash();
    void OnInitFailed(IQKData* data);
    void OnErrorRetryBtn();
    void OnNetRepairBtn();
    void ShowErrorPage(CLoadingFrame::State state);

    static int64_t GetEventInt64(IQKData* data, const wchar_t* name);

    CComPtr<IYWWebkit3> m_webkit;
    // OnInitFailed marks it as failed before it is passed to ChooseWebView2Runtime again.
    business::WebView2Runtime m_runtime;
    CLoadingFrame m_loadingFrame;
    // Both unique_ptr members hold types that are only declared here, so the destructor has to be
    // defined where those types are complete.
    std::unique_ptr<COffscreenView> m_offscreen;
    std::unique_ptr<WebkitBrowser3CloseBtn> m_closeButton;

    // Cleared on a crash, since the frames it is keyed by are gone then.
    std::map<int64_t, ChildLoad> m_childLoads;  // by frame
    // Once set, a failed start is reported at once instead of being retried on another choice of
    // runtime.
    bool m_navigationStarted = false;
    // Also changes the buttons of the error page: with it set, retry chooses the runtime anew and
    // repair starts an installation.
    bool m_initRetried = false;
    // Set when a certificate is refused and sent along with the error report of the main page.
    int m_certificateError = 0;
    // A GetTickCount64 value; empty until the first crash.
    std::optional<uint64_t> m_lastCrash;
    int m_rapidCrashes = 0;
};
