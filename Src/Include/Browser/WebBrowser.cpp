#include "Src/Include/Browser/WebBrowser.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Mercato/WebView2.h"
#include "Client/Nexa/AppInfo.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Browser/SystemStart.h"
#include "Src/Include/Browser/WebkitBrowser.h"
#include "Src/Include/Browser/WebkitBrowser3SingleWndContainer.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Windows/Messages.h"

namespace {

// After these a page may have come into sight or gone out of it.
constexpr std::wstring_view kWindowNotices[] = {L"OnReelboxTabSwitch", L"OnWindowHide", L"OnWindowShow", L"OnWindowMinimized",
                                                L"OnWindowRestored"};

IWebkitCallBack nobody;

}  // namespace

std::unique_ptr<CWebBrowser> CreateWebBrowser(IYWElement* parent, const WebBrowserOptions& options, bool useWebView2,
                                              std::vector<HostMethod> methods, IWebkitCallBack* owner) {
    if (!useWebView2) return std::make_unique<CWebkitBrowser>(parent, options, std::move(methods), owner);
    if (options.webView2.ownWindow)
        return std::make_unique<CWebkitBrowser3SingleWndContainer>(parent, options, std::move(methods), owner);
    return std::make_unique<CWebkitBrowser3>(parent, options, std::move(methods), owner);
}

// What the element and the hub call. It may outlive the browser.
class CWebBrowser::Sink final : public IUnknownImpl<IWebJSHost, IObserver> {
public:
    explicit Sink(CWebBrowser* browser) : browser(browser) {}

    HRESULT OnJSInvoke(BSTR name, DISPPARAMS* arguments, VARIANT* result) override {
        if (browser) browser->InvokeHostMethod(name, arguments, result);
        return S_OK;
    }
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL flag) override {
        if (browser && name && *name) browser->Observe(name, value, flag == VARIANT_TRUE);
        return S_OK;
    }

    CWebBrowser* browser;

private:
    const HubTie m_tie{this};
};

// Making and ending.

CWebBrowser::CWebBrowser(const WebBrowserOptions& options, int embedType, std::vector<HostMethod> methods, IWebkitCallBack* owner)
    : m_options(options),
      m_embedType(embedType),
      m_ownerMethods(std::make_shared<std::vector<HostMethod>>(std::move(methods))),
      m_owner(owner ? *owner : nobody),
      m_sink(MakeCounted<Sink>(this)) {}

CWebBrowser::~CWebBrowser() = default;

void CWebBrowser::Adopt(IYWWebElement* element) {
    m_element = element;
    element->SetScriptHost(m_sink);
}

void CWebBrowser::DestroyElement() {
    m_events.RemoveAllListeners();
    m_messages.RemoveAllListeners();
    m_timers.Erase(0);
    WriteAutoStart();  // a page may ask for it and close at once
    if (std::exchange(m_sink->browser, nullptr)) Subscribe(L"*", false);
    if (const CComPtr<IYWWebElement> element = std::move(m_element)) element->Destroy();
}

CString CWebBrowser::GetUserAgentVersion() {
    int version = 0, protocol = 0;
    if (IAppInfo* const client = GetSharedSibling<IAppInfo>()) {
        client->GetVersion(&version);
        client->GetProtocolVersion(&protocol);
    }
    return version && protocol ? FormatText(L"Zelvan/%d/%d", version, protocol) : L"";
}

const CWebBrowser::ErrorPageLook* CWebBrowser::GetErrorPageLook() const {
    static constexpr ErrorPageLook kLooks[] = {
        {0xFF2E2E36, kErrorTextColor, L"platformres:LeftPanel\\load_fail.png"},
        {0xFF2E2E36, kErrorTextColor, L"platformres:LeftPanel\\load_fail_floating.png"},
        {{}, kErrorTextColor, L"platformres:LeftPanel\\load_fail.png"},
        {{}, kErrorTextColor, L"platformres:LeftPanel\\load_fail_floating.png"},
        {{}, {}, L"platformres:LeftPanel\\load_fail_bgwhite.png"},
        {{}, {}, L"platformres:LeftPanel\\load_fail_bgwhite_floating.png"},
        {0xFF26262B, kErrorTextColor, L"platformres:LeftPanel\\load_fail.png"},
    };
    const ErrorPageStyle style = m_options.errorPageStyle;
    return style == ErrorPageStyle::None ? nullptr : &kLooks[static_cast<int>(style) - 1];
}

// Navigation.

bool CWebBrowser::OpenUrl(const wchar_t* url) {
    if (!url || !*url) return false;
    m_pageReady = false;
    if (!business::IsUrlIsAboutBlank(url) && !business::IsHttpProtocol(url) && !AllowsEveryUrl()) {
        LogInfo(L"strUrl={}, 非http地址", url);
        return false;
    }
    m_pageBefore = {GetShownUrl(), IsForeign()};
    m_ownerUrl = m_lastUrl = url;
    if (!m_options.skipWhiteList && !IsListed(m_lastUrl)) LogInfo(L"url={} not in CheckURLIsInWhiteList", m_lastUrl);
    if (!m_element) {
        LogInfo(L"open url failed[{}]", m_lastUrl);
        return true;
    }
    if (FAILED(m_element->Navigate(m_lastUrl))) LogInfo(L"open url, put_url failed[{}]", m_lastUrl);
    OnLoadRequested();
    return true;
}

void CWebBrowser::Refresh() {
    if (!m_element) return LogInfo(L"Refresh failed");
    m_pageReady = false;
    m_element->Reload();
    OnLoadRequested();
}

// Such addresses never load: they are for the client or for the owner, or a foreign page may not lead there.
bool CWebBrowser::CancelIfApplicationUrl(IQKData* data, bool tellOwner) {
    const CString url = GetEventText(data, L"URL");
    const bool allowed = MayFollow(url), forClient = HasScheme(url, L"zelvan") || HasScheme(url, L"zelvanex");
    if (allowed && !forClient && !HasScheme(url, L"app")) return false;
    data->SetInt(L"bCancel", 1);
    if (!allowed)
        LogWarning(L"{} may not lead to {}", GetShownUrl(), url);
    else if (forClient)
        OpenApplicationUrl(url);
    else if (tellOwner)
        m_owner.OnBeforeNavigate(data);
    return true;
}

void CWebBrowser::OnBeforeNavigate(IQKData* data) {
    if (!data || CancelIfApplicationUrl(data, true)) return;
    const CString url = GetEventText(data, L"URL");
    if (!m_options.skipWhiteList && !IsListed(url) && business::RestirctRedirectInWhiteList()) {
        LogInfo(L"restrict inner navigate m_emEmbedType=[{}], bsUrl=[{}], m_bsLastUrl=[{}]", m_embedType, url, m_lastUrl);
        data->SetInt(L"bCancel", 1);
        return;
    }
    const auto life = m_alive.Watch();
    m_owner.OnBeforeNavigate(data);
    if (life.expired() || !GetEventInt(data, L"bMain") || GetEventInt(data, L"bCancel") == 1) return;
    m_lastUrl = url;
    m_loadStart = GetTickCount64();
    OnMainNavigation();
}

void CWebBrowser::OnMainNavigateComplete(const CString& url) {
    if (url == m_lastUrl) m_pageBefore.reset();
    ReportLoad({.kind = business::WebLoadKind::NavigateComplete, .url = url, .elapsedMs = GetElapsedMs()});
}

void CWebBrowser::OnNewWindow(IQKData* data) {
    if (data && (!MayFollow(GetEventText(data, L"URL")) || m_owner.OnNewWindow(data))) data->SetInt(L"bCancel", 1);
}

int64_t CWebBrowser::GetElapsedMs() const {
    return m_loadStart ? static_cast<int64_t>(GetTickCount64() - *m_loadStart) : 0;
}

void CWebBrowser::ReportLoad(business::WebOpenUrlInfo info) const {
    info.embedType = m_embedType;
    business::ReportH5OpenUrlStatus(info);
}

// From the page.

void CWebBrowser::InvokeHostMethod(const wchar_t* name, const DISPPARAMS* arguments, VARIANT* result) {
    if (!name) return;
    std::span<const VARIANT> values;
    if (arguments && arguments->rgvarg) values = {arguments->rgvarg, arguments->cArgs};
    HostCall call(*this, name, values, result);
    if (!MayCall(call)) return;
    const auto methods = m_ownerMethods;
    if (const HostMethod* const method = FindHostMethod(*methods, call.Name())) {
        const auto life = m_alive.Watch();
        method->Run(call);
        if (!call.IsPassedOn() || life.expired()) return;
    }
    Dispatch(call);
}

void CWebBrowser::Dispatch(HostCall& call) {
    if (const HostMethod* const method = FindHostMethod(GetHostMethods(), call.Name())) method->Run(call);
}

void CWebBrowser::OnReady() {
    m_element->SetStatePage(0);
    m_pageReady = true;
    m_owner.OnPageReady();
}

void CWebBrowser::WriteAutoStart() {
    if (const auto wanted = std::exchange(m_wantedAutoStart, std::nullopt)) CZelvanSystemStart::SetSystemStart(*wanted);
}

// To the page.

HRESULT CWebBrowser::CallJSFunction(const wchar_t* name, std::vector<CString> arguments) {
    const CComPtr<IYWWebElement> element = m_element;
    if (!element) return S_FALSE;
    const std::vector<CComBSTR> texts(arguments.begin(), arguments.end());
    std::vector<BSTR> list(texts.begin(), texts.end());
    return element->CallFunction(name, static_cast<int>(list.size()), list.data());
}

IObserver* CWebBrowser::GetObserver() const {
    return m_sink;
}

bool CWebBrowser::Subscribe(const CString& name, bool on) {
    INotificationHub* const hub = GetSharedSibling<INotificationHub>();
    if (!hub) return false;
    const auto change = on ? &INotificationHub::AddObserver : &INotificationHub::RemoveObserver;
    const HRESULT result = (hub->*change)(name, m_sink);
    if (name == L"onPageShow" || name == L"onPageHide")
        for (const std::wstring_view notice : kWindowNotices) (hub->*change)(notice.data(), m_sink);
    return SUCCEEDED(result);
}

void CWebBrowser::Observe(const CString& name, const CString& value, bool flag) {
    const auto life = m_alive.Watch();
    if (!IsForeign()) CallJSFunction(L"Zelvan_OnObserve", {name, value, flag ? L"1" : L"0"});
    if (!life.expired()) OnHubNotice(name);
}

void CWebBrowser::OnHubNotice(const CString& name) {
    if (std::ranges::count(kWindowNotices, name.Str())) CheckVisibilityLater();
}

void CWebBrowser::OnTimer(UINT id) {
    if (id == kAutoStartTimer) return WriteAutoStart();
    webinterface::ReplyData page;
    page["url"] = ToJson(GetShownUrl());
    CallJSFunction(L"Zelvan_OnObserve", {IsPageVisible() ? L"onPageShow" : L"onPageHide", JsonToBSTR(page), L"0"});
}

// On the screen.

void CWebBrowser::ShowWebkit(int command) {
    if (m_element) m_element->Show(command);
    m_frame.Show(command);
}

bool CWebBrowser::IsPageVisible() const {
    const HWND window = GetHostWindow();
    return m_element && m_frame.IsVisible() && IsWindowVisible(window) && !IsIconic(window);
}

CString CWebBrowser::GetHostWindowKind() const {
    for (const HWND window : {GetHostWindow(), GetWindow(GetHostWindow(), GW_OWNER)}) {
        if (!window) break;
        if (window == business::GetZelvanDlgHwnd()) return L"main";
        if (window == business::GetZelvanPlayerDlgHwnd()) return L"player";
        if (window == business::GetZelvanMovieTheaterPlayerDlgHwnd()) return L"movieTheaterPlayer";
    }
    return {};
}
