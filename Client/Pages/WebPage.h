// Built-in web pages, and the page's side of a browser element, which tests play too.
//
// An address without a built-in page shows a card with the address. Loads fail offline and for hosts that end in ".invalid".
// Answers: "WebLoadMs"; "WebCertificateError" (a code) with "WebCertificateRoot"; "WebView2FailingStarts" (how many).
// Records: "WebPageFunction" (name|arguments), "WebNewWindow".
#pragma once

#include "Client/Pages/BuiltInPage.h"

using EventValues = std::initializer_list<std::pair<const wchar_t*, FormatArgument>>;

class WebView : public virtual IUnknown {
public:
    virtual CString GetUrl() const = 0;

    // Calls a host method with texts, whole numbers and booleans. Empty when nobody answers.
    template <class... Arguments>
    CComVariant Call(const wchar_t* name, const Arguments&... arguments) {
        return CallWith(name, {CComVariant(arguments)...});
    }
    virtual CComVariant CallWith(const wchar_t* name, std::vector<CComVariant> arguments) = 0;

    // Both answer whether the wrapper let it happen.
    virtual bool GoTo(const wchar_t* url) = 0;
    virtual bool OpenWindow(const wchar_t* url) = 0;
    virtual void SetFullScreen(bool on) = 0;  // only the framework's browser follows
    virtual bool IsFullScreen() = 0;
    virtual void Crash(int status) = 0;
    // Any event of the element; answers its bag as the handlers left it.
    virtual CComPtr<IQKData> Fire(LONG event, EventValues values) = 0;
};

// A page fills its browser, so the root of its layout usually has `fillParent`.
class WebPage : public BuiltInPage {
public:
    using BuiltInPage::BuiltInPage;

protected:
    // The page stands; its own OnOpen binds its clicks and then calls this one, or "OnReady" when it likes.
    void OnOpen() override { Call(L"OnReady"); }
    // A function that the module calls, such as "Zelvan_OnObserve".
    virtual void OnFunction(const CString& /*name*/, const std::vector<CString>& /*arguments*/) {}

    template <class... Arguments>
    CComVariant Call(const wchar_t* name, const Arguments&... arguments) {
        return m_view ? m_view->Call(name, arguments...) : CComVariant();
    }
    CString GetUrl() const { return m_view ? m_view->GetUrl() : CString(); }
    void ToggleFullScreen();

    // What a right click on an element finds, for the browser's menu.
    struct Target {
        CString link{}, picture{};
    };
    void SetTarget(const wchar_t* name, Target target) { m_targets[name] = std::move(target); }

private:
    friend class WebElement;
    Target TargetAt(POINT screenPoint) const;

    std::map<CString, Target> m_targets;
    WebView* m_view = nullptr;  // while the page is shown
};

using WebPageMaker = std::function<std::shared_ptr<WebPage>()>;
std::shared_ptr<WebPage> MakeWebPage(const CString& url);

namespace Standin {

// For every address that begins so; the longest beginning counts.
void RegisterWebPage(const wchar_t* urlStart, WebPageMaker make);
template <class Page>
void RegisterWebPage(const wchar_t* urlStart) {
    RegisterWebPage(urlStart, [] { return std::make_shared<Page>(); });
}

// The newest browser element whose address contains the text; null when there is none.
CComPtr<WebView> FindWebView(const wchar_t* urlPart = L"");

}  // namespace Standin
