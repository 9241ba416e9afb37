// A web page in a frame of a window, in whichever of the two browsers the window gets:
//
//     m_browser = CreateWebBrowser(m_pWnd, kSharePage, business::IsShareDlgUseWebView2(), {
//         {L"Close", [this] { SetTimeout(kCloseTimer, 10); }},
//     });
//     m_browser->OpenUrl(url);
//
// The browser ends with its pointer, which the owner may reset inside any of its methods and notices.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Listeners.h"
#include "Client/YW/Webkit.h"
#include "Src/Include/Browser/HostMethod.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/YWWrapper/QJYWFrame.h"

struct IObserver;
namespace business {
struct WebOpenUrlInfo;
}

// Colours and picture of the failure page. "Floating" is the smaller picture for popups.
enum class ErrorPageStyle { None, Dark, DarkFloating, Clear, ClearFloating, White, WhiteFloating, Panel };

struct WebBrowserOptions {
    const wchar_t* frame;  // the element of the owner's layout that the page fills
    ErrorPageStyle errorPageStyle = ErrorPageStyle::None;
    bool skipWhiteList = false;  // the page may go anywhere, and the host that the owner opened counts as listed

    struct Framework {
        int embedType = 0;  // tells the reports who shows the page
        std::optional<ARGB> background{};
        bool contextMenu = true;
    } framework{};

    enum class AutoFocus { Off, InForeground, Always };  // the keyboard follows the mouse, on Windows 7 and 8
    struct WebView2 {
        int embedType = 30000;
        std::optional<ARGB> loadingBackground{};  // without it there is no loading or failure page
        bool showErrorPage = true;
        ARGB bkColor = 0xFF000000;
        AutoFocus autoFocus = AutoFocus::Off;
        bool ownWindow = false;  // a window of its own over the frame, for owners that are see-through
        bool offscreen = false;
    } webView2{};
};

// What an owner may want to hear besides the calls of its page.
class IWebkitCallBack {
public:
    virtual void OnBeforeNavigate(IQKData* /*data*/) {}  // "bCancel" 1 stops it
    virtual void OnDocumentComplete(IQKData* /*data*/) {}
    virtual void OnNavigateComplete(IQKData* /*data*/) {}
    virtual void OnNavigateError(IQKData* /*data*/) {}
    virtual bool OnNewWindow(IQKData* /*data*/) { return false; }  // true: the browser opens none
    virtual void OnPageReady() {}
    virtual void OnWebkitCrash(const CString& /*url*/, int /*status*/, bool /*reopens*/) {}
    // The left button and moves; pixels of the page.
    virtual void OnPageMouse(YWMessage /*message*/, POINT /*point*/) {}

    // Only from the framework's browser.
    virtual void OnPluginDownloadComplete() {}
    virtual void OnCertificateError() {}

    // Only from WebView2.
    enum class Download { Allow, Cancel, Handled };
    virtual Download OnWebkit3DownloadStarting(const CString& /*url*/, const CString& /*file*/) { return Download::Allow; }
    virtual void OnWebkit3SourceChanged(const CString& /*url*/, bool /*isNewDocument*/) {}
    virtual bool OnWebkit3RectChanging(const RECT& /*rect*/) { return false; }  // true refuses it
    virtual void OnWebkit3MouseWheel(POINT /*point*/, int /*delta*/) {}
    virtual void OnWebkit3InitFailed(const CString& /*url*/, const CString& /*info*/, const CString& /*error*/) {}
    virtual void OnWebkit3RefreshRequest() {}  // the cookies have changed
    virtual void OnWebkit3Close() {}
    virtual void OnWebkit3CloseBtnClick() {}

    virtual ~IWebkitCallBack() = default;
};

class CWebBrowser {
public:
    virtual ~CWebBrowser();

    // Without its frame or its element it stays empty, and every operation does nothing.
    bool IsCreated() const { return m_element != nullptr; }
    bool IsWebView2() const { return QueryFor<IYWWebkit3>(m_element) != nullptr; }
    bool IsPageReady() const { return m_pageReady; }
    virtual bool IsMenuOpen() const { return false; }  // the page's own, or a sheet that was chosen in it
    IYWElement* GetElement() const { return m_element; }
    const CString& GetCurrentUrl() const { return m_lastUrl; }

    // Only http, https and the blank page: false for others. A page outside the white list opens, but it is foreign.
    bool OpenUrl(const wchar_t* url);
    void OpenBlankPage() { OpenUrl(L"about:blank"); }
    void Refresh();
    virtual HRESULT CallJSFunction(const wchar_t* name, std::vector<CString> arguments);  // S_FALSE without an element

    virtual void ShowWebkit(int command);
    virtual void SetHostWindow(HWND window) = 0;

    // For the option `ownWindow`; without it they do nothing. The owner calls them when it is shown, hidden and moved.
    virtual void ShowWebkit3SingleWnd() {}
    virtual void HideWebkit3SingleWnd() {}
    virtual void UpdateWindowPos() {}
    virtual HWND GetSingleWnd() const { return nullptr; }

    // What every page may call, in the order in which the framework's element learns the names.
    static std::span<const HostMethod> GetHostMethods();

protected:
    enum Timer : UINT { kAutoStartTimer = 1, kVisibilityTimer = 264, kFocusTimer };

    struct ErrorPageLook {
        std::optional<ARGB> background, loadingText;
        const wchar_t* image;
    };
    static constexpr ARGB kErrorTextColor = 0xFF888888;
    static constexpr const wchar_t* kFailureText = L"很抱歉，加载失败了";

    CWebBrowser(const WebBrowserOptions& options, int embedType, std::vector<HostMethod> methods, IWebkitCallBack* owner);

    // What the two browsers do each in their own way.
    virtual bool AllowsEveryUrl() const { return false; }
    virtual void OnLoadRequested() {}
    virtual void OnMainNavigation() = 0;
    virtual void OpenApplicationUrl(const CString& url) = 0;
    virtual void Dispatch(HostCall& call);  // of a call that the owner left
    virtual void OnReady();
    virtual void OnHubNotice(const CString& name);
    virtual bool IsPageVisible() const;
    virtual void ReportLoad(business::WebOpenUrlInfo info) const;
    virtual void OnTimer(UINT id);

    // For the adapters.
    void Adopt(IYWWebElement* element);
    void DestroyElement();  // first thing in the destructor: no event comes afterwards
    template <class Browser>
    void Listen(std::initializer_list<std::pair<LONG, void (Browser::*)(IQKData*)>> handlers) {
        for (const auto& [event, handler] : handlers)
            m_events.Listen(m_element, event,
                            [this, handler](IYWElement*, IQKData* data) { (static_cast<Browser*>(this)->*handler)(data); });
    }
    void OnBeforeNavigate(IQKData* data);
    void OnNewWindow(IQKData* data);
    bool CancelIfApplicationUrl(IQKData* data, bool tellOwner);
    void OnMainNavigateComplete(const CString& url);
    // The page that is shown, whatever is on its way: it gets nothing that matters, neither by a call nor by a link.
    bool IsForeign() const;
    bool Subscribe(const CString& name, bool on);
    void CheckVisibilityLater() { m_timers.SetTimeout(kVisibilityTimer, 700); }
    const ErrorPageLook* GetErrorPageLook() const;  // null: the usual one
    int64_t GetElapsedMs() const;                   // since the main frame began to load; 0 when it has not
    HWND GetHostWindow() const { return m_frame.GetHostHwnd(); }
    CString GetHostWindowKind() const;
    static CString GetUserAgentVersion();  // empty when the client does not know it

    const WebBrowserOptions m_options;
    const int m_embedType;
    const std::shared_ptr<const std::vector<HostMethod>> m_ownerMethods;  // shared with their running calls
    IWebkitCallBack& m_owner;

    CQJYWFrame m_frame;
    CComPtr<IYWWebElement> m_element;
    CString m_lastUrl;
    std::optional<uint64_t> m_loadStart;
    bool m_pageReady = false;

    CYWEventListenerHelper m_events;
    CYWMessageListenerHelper m_messages;
    CQKTimerCallbackPtr<CWebBrowser> m_timers{this};
    AliveToken m_alive;

private:
    friend class CQKTimerCallback<CWebBrowser>;
    class Sink;

    struct PageBefore {
        CString url;
        bool isForeign;
    };

    CString GetShownUrl() const;
    bool IsListed(const CString& url) const;
    bool MayCall(const HostCall& call) const;
    bool MayFollow(const CString& link) const;
    void InvokeHostMethod(const wchar_t* name, const DISPPARAMS* arguments, VARIANT* result);
    void Observe(const CString& name, const CString& value, bool flag);
    IObserver* GetObserver() const;
    void WriteAutoStart();

    const CComPtr<Sink> m_sink;
    CString m_ownerUrl;                      // the last that the owner opened
    std::optional<PageBefore> m_pageBefore;  // until that one is shown
    std::optional<bool> m_wantedAutoStart;   // until it is written
};

// Never null. The owner's methods see a call before the browser's own do.
std::unique_ptr<CWebBrowser> CreateWebBrowser(IYWElement* parent, const WebBrowserOptions& options, bool useWebView2,
                                              std::vector<HostMethod> methods = {}, IWebkitCallBack* owner = nullptr);
