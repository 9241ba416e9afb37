// What the two browser elements share. No HTML is read: an address shows the built-in page that is registered for it.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Pages/WebPage.h"
#include "Client/YW/Element.h"
#include "Client/YW/Webkit.h"

class WebElement : public Element, public virtual IYWWebElement, public WebView {
public:
    // The numbers of the events that both kinds fire.
    struct Events {
        LONG newWindow, beforeNavigate, documentComplete, navigateComplete, navigateError, crash, certificateError;
    };

    explicit WebElement(const Events& events);
    ~WebElement() override;

    HRESULT Destroy() override;
    void SetScriptHost(IWebJSHost* sink) override { m_host = sink; }
    void SetContextMenu(BOOL allowed) override { m_hasContextMenu = allowed; }
    HRESULT Navigate(const wchar_t* url) override;
    HRESULT Reload() override { return Navigate(m_wantedUrl); }
    HRESULT GetLocationUrl(BSTR* url) override { return Give(m_url.Str(), url); }
    HRESULT CallFunction(const wchar_t* name, int count, BSTR* arguments) override;

    CString GetUrl() const override { return m_url; }
    CComVariant CallWith(const wchar_t* name, std::vector<CComVariant> arguments) override;
    bool GoTo(const wchar_t* url) override;
    bool OpenWindow(const wchar_t* url) override;
    void SetFullScreen(bool) override {}
    bool IsFullScreen() override { return false; }
    void Crash(int status) override;
    CComPtr<IQKData> Fire(LONG event, EventValues values) override;

    virtual void OnTimer(UINT id);

protected:
    enum Timer : UINT { kStartTimer = 1, kLoadTimer, kFrameTimer };
    enum class Load { Begun, Shown, Failed };

    virtual bool Serves(const wchar_t* /*method*/) const { return true; }
    virtual bool StartBrowser() { return true; }
    virtual void OnLoad(Load state) = 0;
    virtual void OnPageInput(const tagBaseArg& message) = 0;  // mouse and keys, wherever in the page they land
    bool HasOwnInput() const override { return true; }
    void AskForContextMenu();  // about what lies under the cursor

    const CComPtr<Element> m_document = new Element;  // holds the page's elements
    CString m_wantedUrl;
    bool m_hasContextMenu = true;
    CQKTimerCallbackPtr<WebElement> m_timers{this};

private:
    class InputListener;

    bool Answers(LONG event, EventValues values, const wchar_t* key);
    void FinishLoad();
    int GetLoadError();
    void ClosePage();

    const Events m_events;
    const CComPtr<InputListener> m_input;
    CComPtr<IWebJSHost> m_host;
    CString m_url;
    std::shared_ptr<WebPage> m_page;
};

CComPtr<IUnknown> NewWebkitElement();
CComPtr<IUnknown> NewWebkit3Element();
