// A window with one browser in it, an owner that writes down what it hears, and the page's side to play.
#pragma once

#include "Client/Answers.h"
#include "Client/Pages/WebPage.h"
#include "Src/Include/Browser/WebBrowser.h"
#include "Tests/Desktop.h"

#include <gmock/gmock.h>

// A host method's reply as a page would print it.
inline std::wstring Printed(const CComVariant& reply) {
    // Numbers get a "#", so the number 1203 prints as "#1203" and the text "1203" as it is. A
    // reply marked VT_VARIANT is read as a flag of success, and a type without a case, such as an
    // empty reply, becomes "none".
    switch (reply.vt) {
        case VT_BSTR: return CString(reply.bstrVal).Str();
        case VT_I4: return FormatText(L"#%d", reply.lVal);
        case VT_BOOL: return reply.boolVal ? L"true" : L"false";
        case VT_VARIANT: return reply.boolVal == VARIANT_TRUE ? L"succeeded" : L"failed";
        default: return L"none";
    }
}

// The fixture is itself the browser's owner: Create passes this, the callbacks record notices
// under "Owner", and Heard() takes them out in order.
class BrowserTest : public DesktopTest, protected IWebkitCallBack {
protected:
    using Texts = std::vector<std::wstring>;
    // Its host ends in the name that the constructor puts on the white list; the other two do not.
    static constexpr const wchar_t* kListed = L"https://v.listed.example/page";
    static constexpr const wchar_t* kUnlisted = L"https://other.example/";
    static constexpr const wchar_t* kUnreachable = L"https://nowhere.invalid/";

    explicit BrowserTest(bool useWebView2 = false) : m_useWebView2(useWebView2) {
        static constexpr ElementLayout kWindow{.kind = Kind::Popup,
                                               .name = L"window",
                                               .size = {440, 340},
                                               .background = {.color = 0xFF26262B},
                                               .children = {{.name = L"frame", .margin = {20, 20, 20, 20}, .fillParent = true}}};
        // The constructor sets the answers but makes no browser, so a test can still change
        // answers, m_options or m_methods before Create hands them over.
        Standin::SetAnswer(L"IsUseWebView2", true);
        Standin::SetAnswer(L"UrlWhiteList", L"listed.example");
        m_window = Show(kWindow, {100, 50});
        m_window->GetHwnd(&m_handle);
    }

    void Create() { m_browser = CreateWebBrowser(m_window, m_options, m_useWebView2, m_methods, this); }
    // Makes a browser only if there is none, so after m_browser.reset() the next Open starts a
    // fresh one.
    void Open(const wchar_t* url = kListed) {
        if (!m_browser) Create();
        m_browser->OpenUrl(url);
        // Runs what is due now without letting time pass.
        Advance(0);
    }

    CComPtr<WebView> Page() { return Standin::FindWebView(); }
    template <class... Arguments>
    std::wstring Call(const wchar_t* name, const Arguments&... arguments) {
        return Printed(Page()->Call(name, arguments...));
    }
    // Plays an event from the page's side and reads back the number that the browser left under
    // the given name, by default whether it cancels.
    int Fire(LONG event, EventValues values, const wchar_t* answer = L"bCancel") {
        return GetEventInt(Page()->Fire(event, values), answer);
    }

    static Texts Take(const wchar_t* records) { return Standin::TakeRecords(records); }
    Texts Heard() { return Take(L"Owner"); }
    static void Hear(const std::wstring& notice) { Standin::Record(L"Owner", {notice}); }

    void OnBeforeNavigate(IQKData*) override { Hear(L"before"); }
    void OnDocumentComplete(IQKData*) override { Hear(L"document"); }
    void OnNavigateComplete(IQKData*) override { Hear(L"complete"); }
    void OnNavigateError(IQKData*) override { Hear(L"error"); }
    void OnPageReady() override { Hear(L"ready"); }
    // The answer depends on the address, so a test chooses it by what it opens: true for
    // kUnlisted, false for others.
    bool OnNewWindow(IQKData* data) override { return GetEventText(data, L"URL") == kUnlisted; }
    void OnWebkitCrash(const CString&, int status, bool reopens) override { Hear(FormatText(L"crash %d %d", status, reopens)); }
    void OnPageMouse(YWMessage id, POINT point) override { Standin::Record(L"PageMouse", {id, point.x, point.y}); }
    void OnPluginDownloadComplete() override { Hear(L"plugin"); }
    void OnCertificateError() override { Hear(L"certificate"); }
    Download OnWebkit3DownloadStarting(const CString& url, const CString&) override {
        // The address picks the outcome here too: kListed is handled by the owner, kUnlisted is
        // cancelled, and any other is allowed.
        return url == kListed ? Download::Handled : url == kUnlisted ? Download::Cancel : Download::Allow;
    }
    // Only an empty rectangle gets true.
    bool OnWebkit3RectChanging(const RECT& rect) override { return IsRectEmpty(&rect); }
    void OnWebkit3InitFailed(const CString&, const CString&, const CString&) override { Hear(L"start failed"); }
    void OnWebkit3RefreshRequest() override { Hear(L"refresh"); }
    void OnWebkit3Close() override { Hear(L"close"); }
    void OnWebkit3CloseBtnClick() override { Hear(L"close button"); }

    const bool m_useWebView2;
    WebBrowserOptions m_options{.frame = L"frame",
                                .errorPageStyle = ErrorPageStyle::Panel,
                                .framework = {.embedType = 42},
                                .webView2 = {.embedType = 42, .loadingBackground = 0xFF191919}};
    std::vector<HostMethod> m_methods;
    CComPtr<IYWWnd> m_window;
    HWND m_handle{};
    // Declared last and therefore destroyed first, while the window, the methods and the options
    // still exist.
    std::unique_ptr<CWebBrowser> m_browser;
};

// The parameter true stands for WebView2, as in the names that the macro below gives.
class BothBrowsersTest : public BrowserTest, public testing::WithParamInterface<bool> {
protected:
    BothBrowsersTest() : BrowserTest(GetParam()) {}
};

// Runs each TEST_P of the fixture twice, with the suffix Framework or WebView2; it has to be used
// once for each fixture.
#define IN_BOTH_BROWSERS(Fixture)                               \
    INSTANTIATE_TEST_SUITE_P(Browser, Fixture, testing::Bool(), \
                             [](const auto& info) { return info.param ? "WebView2" : "Framework"; })
