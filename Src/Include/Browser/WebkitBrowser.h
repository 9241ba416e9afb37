// The browser on the framework's own element.
#pragma once

#include "Src/Include/Browser/PageFullScreen.h"
#include "Src/Include/Browser/WebBrowser.h"

class CWebkitBrowser final : public CWebBrowser {
public:
    CWebkitBrowser(IYWElement* parent, const WebBrowserOptions& options, std::vector<HostMethod> methods, IWebkitCallBack* owner);
    ~CWebkitBrowser() override;

    bool IsMenuOpen() const override { return m_menuOpen; }
    void ShowWebkit(int command) override;
    void SetHostWindow(HWND window) override;

private:
    void CreateWebkit();
    void SetUpStatePages();
    void FitErrorImage();
    void ListenToFrame();

    void OnLoadRequested() override;
    void OnMainNavigation() override;
    void OpenApplicationUrl(const CString& url) override;
    bool IsPageVisible() const override;

    void OnDocumentComplete(IQKData* data);
    void OnNavigateComplete(IQKData* data);
    void OnNavigateError(IQKData* data);
    void OnCrash(IQKData* data);
    void OnCertificateError(IQKData* data);
    void OnPluginDownloadComplete(IQKData* data);
    void OnContextMenu(IQKData* data);
    void OnFullscreenModeChange(IQKData* data);

    void CheckLoadCountException();

    CComPtr<IYWWebkit> m_webkit;
    std::unique_ptr<CPageFullScreen> m_fullScreen;
    bool m_menuOpen = false;
    bool m_errorPageShown = false;
    bool m_reloadedForPlugin = false;
    int m_loadCount = 0;
    bool m_loadCountReported = false;
};
