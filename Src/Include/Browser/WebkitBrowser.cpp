#include "Src/Include/Browser/WebkitBrowser.h"

#include "Client/Corva/Corva.h"
#include "Client/Fundus/Assert.h"
#include "Client/Mercato/WebView2.h"
#include "Client/Scribo/Log.h"
#include "Client/Scribo/LogUpload.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/ContextMenu.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

using business::WebLoadKind;

namespace {

enum class PageStatistic { LoadCount = 282, Open = 295, Failure = 296, LoadTime = 297 };

void Report(PageStatistic command, const CString& url, int embedType, int64_t elapsedMs = 0) {
    const std::wstring time = command == PageStatistic::LoadTime ? FormatText(L"int_2=%u&", elapsedMs) : L"";
    ReportStatistic(StatisticKind::PageLoad,
                    FormatText(L"int_1=%u&%scmd=%u&url=%s", embedType, time, command, base::UrlEncode(url)));
}

void ReportCrash(const CString& url, int embedType) {
    ReportStatistic(StatisticKind::PageCrash, FormatText(L"cmd=240&url=%s&webkittype=%u", base::UrlEncode(url), embedType));
}

CComPtr<IQKData> MakeCreationBag(const CString& version) {
    static CString userAgent;  // one for the process, since the elements share their engine
    if (userAgent.IsEmpty())
        for (const CString& part : {version, GetConfigString(L"UserAgent", L"CommonUserAgent56", L"", ConfigStore::Delivered)})
            if (!part.IsEmpty()) userAgent += L" " + part;
    CComPtr<IQKData> properties, bag;
    Util::Data::CreateQKData(&properties);
    Util::Data::CreateQKData(&bag);
    if (!userAgent.IsEmpty()) properties->SetString(L"UA", userAgent);
    properties->SetString(L"cachePath", GetAppDataPath() + L"webkit_cache\\");
    properties->SetInt(L"windowless", TRUE);
    properties->SetInt(L"blendnone", FALSE);
    bag->SetData(L"properties", properties);
    return bag;
}

}  // namespace

CWebkitBrowser::CWebkitBrowser(IYWElement* parent, const WebBrowserOptions& options, std::vector<HostMethod> methods,
                               IWebkitCallBack* owner)
    : CWebBrowser(options, options.framework.embedType, std::move(methods), owner) {
    if (m_frame.Attach(parent, options.frame)) CreateWebkit();
}

CWebkitBrowser::~CWebkitBrowser() {
    DestroyElement();
}

void CWebkitBrowser::CreateWebkit() {
    m_webkit = Util::YW::Make<IYWWebkit>();
    if (!m_webkit) return LogInfo(L"[error]CWebkitBrowser::CreateWebkit: CreateObject faild");
    m_webkit->Create(m_frame.Get(), MakeCreationBag(GetUserAgentVersion()));
    Adopt(m_webkit);
    m_webkit->SetContextMenu(m_options.framework.contextMenu);
    Listen<CWebkitBrowser>({
        {WKE_BEFORENAVIGATE, &CWebkitBrowser::OnBeforeNavigate},
        {WKE_NAVIGATECOMPLETE, &CWebkitBrowser::OnNavigateComplete},
        {WKE_NAVIGATEERROR, &CWebkitBrowser::OnNavigateError},
        {WKE_DOCUMENTCOMPLETE, &CWebkitBrowser::OnDocumentComplete},
        {WKE_NEWWINDOW, &CWebkitBrowser::OnNewWindow},
        {WKE_CRASH, &CWebkitBrowser::OnCrash},
        {WKE_PLUGINDOWNLOADED, &CWebkitBrowser::OnPluginDownloadComplete},
        {WKE_CONTEXTMENU, &CWebkitBrowser::OnContextMenu},
        {WKE_FULLSCREEN, &CWebkitBrowser::OnFullscreenModeChange},
        {WKE_ESCAPE, &CWebkitBrowser::OnFullscreenModeChange},
        {WKE_CERTIFICATEERROR, &CWebkitBrowser::OnCertificateError},
    });
    std::vector<const wchar_t*> names;
    for (const std::span<const HostMethod> table : {GetHostMethods(), std::span<const HostMethod>(*m_ownerMethods)})
        for (const HostMethod& method : table) names.push_back(method.name);
    m_webkit->RegisterHostMethods(names.data(), static_cast<int>(names.size()), TRUE);
    SetUpStatePages();
    ListenToFrame();
}

void CWebkitBrowser::SetUpStatePages() {
    m_webkit->SetLoadingImage(L"platformres:Common\\loading.gif");
    m_webkit->SetLoadingText(L"正在加载，请稍候...");
    m_webkit->SetFailureText(kFailureText);
    m_webkit->SetRetryButtonName(L"WebkitBrowserButtonRetry");
    if (const ErrorPageLook* const look = GetErrorPageLook()) {
        if (look->background) m_frame.SetBackgroundColor(*look->background);
        if (look->loadingText) m_webkit->SetLoadingTextColor(*look->loadingText);
        m_webkit->SetFailureTextColor(kErrorTextColor);
    }
    if (m_options.framework.background) m_frame.SetBackgroundColor(*m_options.framework.background);
    FitErrorImage();
}

void CWebkitBrowser::FitErrorImage() {
    constexpr int kLeastHeight = 50;
    const ErrorPageLook* const look = GetErrorPageLook();
    const wchar_t* const image = look ? look->image : L"platformres:Common\\no_result.svg";
    m_webkit->SetFailureImage(m_frame.GetSize().cy >= kLeastHeight ? image : L"");
}

void CWebkitBrowser::ListenToFrame() {
    m_messages.AddElement(m_frame.Get());
    m_messages.AddMessage(m_frame.Get(), YWM_SIZECHANGED,
                          [this](IYWElement*, const tagBaseArg&) { return FitErrorImage(), false; });
    m_messages.AddElement(m_webkit);
    for (const YWMessage id : {YWM_LBUTTONDOWN, YWM_LBUTTONUP, YWM_MOUSEMOVE})
        m_messages.AddMessage(m_webkit, id, [this, id](IYWElement*, const tagBaseArg&) {
            POINT point = GetCursorPoint();
            Util::YW::ScreenPoint2ClientPoint(&point, m_webkit);
            m_owner.OnPageMouse(id, point);
            return false;
        });
}

// On the screen.

void CWebkitBrowser::ShowWebkit(int command) {
    CheckVisibilityLater();
    CWebBrowser::ShowWebkit(command);
}

void CWebkitBrowser::SetHostWindow(HWND window) {
    if (m_webkit) m_webkit->SetHostWindow(window);
}

// The client's main window lays its tabs over each other.
bool CWebkitBrowser::IsPageVisible() const {
    if (!CWebBrowser::IsPageVisible()) return false;
    if (GetHostWindowKind() != L"main") return true;
    RECT rect;
    CComPtr<IYWFrame> window, top;
    m_webkit->GetScreenRect(&rect);
    m_webkit->GetTopFrame(&window);
    top.Attach(Util::YW::TopFrameFromPoint({rect.left + Width(rect) / 2, rect.top + Height(rect) / 2}, window));
    CComPtr<IYWElement> element = top;
    while (element && element != m_webkit.Get()) CComPtr<IYWElement>(element)->GetParent(&element);
    return element || !top;
}

void CWebkitBrowser::OnFullscreenModeChange(IQKData* data) {
    if (!GetEventInt(data, L"isFullscreen")) {
        if (m_fullScreen) m_fullScreen->Leave();
        return;
    }
    if (!m_fullScreen) m_fullScreen = std::make_unique<CPageFullScreen>(m_frame.Get(), m_webkit);
    m_fullScreen->Enter();
}

void CWebkitBrowser::OnContextMenu(IQKData* data) {
    if (!data) return;
    const auto life = m_alive.Watch();
    m_menuOpen = true;
    ShowPageMenu(m_webkit, data);
    if (!life.expired()) m_menuOpen = false;
}

// Loading.

void CWebkitBrowser::OnLoadRequested() {
    CheckLoadCountException();
    Report(PageStatistic::Open, m_lastUrl, m_embedType);
}

// A page that loads without end is reported once, with the log.
void CWebkitBrowser::CheckLoadCountException() {
    constexpr int kMost = 100000, kUploadCode = -7001;
    if (m_loadCountReported ||
        m_loadCount++ <=
            std::clamp(GetConfigInt(L"AutoLog", L"WebkitLoadCountException", kMost, ConfigStore::Delivered), 100, kMost))
        return;
    m_loadCountReported = true;
    LogInfo(L"too many loads: m_emEmbedType=%d, m_bsLastUrl=%s", m_embedType, m_lastUrl);
    if (const auto log = CreateSibling<ILogUpload>()) log->Upload(kUploadCode);
    Report(PageStatistic::LoadCount, m_lastUrl, m_embedType);
}

void CWebkitBrowser::OpenApplicationUrl(const CString& url) {
    static const std::map<int, int> kSourceOfEmbedType{{32, 6}, {11, 14}};
    if (kSourceOfEmbedType.contains(m_embedType)) SetLastOpenOrvionSource(kSourceOfEmbedType.at(m_embedType));
    AsynOpenSSO(url);
}

void CWebkitBrowser::OnMainNavigation() {
    m_errorPageShown = false;
    m_webkit->SetFailureText(kFailureText);
}

void CWebkitBrowser::OnDocumentComplete(IQKData* data) {
    if (!data) return static_cast<void>(QK_FAIL(L"pData"));
    const auto life = m_alive.Watch();
    m_owner.OnDocumentComplete(data);
    if (life.expired()) return;
    ReportLoad({.kind = WebLoadKind::DocumentComplete, .url = GetEventText(data, L"URL"), .elapsedMs = GetElapsedMs()});
    if (GetEventInt(data, L"bMain") && !m_errorPageShown) m_webkit->SetStatePage(0);
}

void CWebkitBrowser::OnNavigateComplete(IQKData* data) {
    if (!data) return;
    const CString url = GetEventText(data, L"URL");
    if (GetEventInt(data, L"bMain")) {
        CheckLoadCountException();
        Report(PageStatistic::LoadTime, url, m_embedType, GetElapsedMs());
        OnMainNavigateComplete(url);
        m_loadStart.reset();
    }
    const auto life = m_alive.Watch();
    m_errorPageShown = url.Find(L"res://") >= 0;  // the element's own
    if (m_errorPageShown) {
        LogInfo(L"[error]CWebkitBrowser::OnYWEvent_Portal_Complete strUrl[%s]", url);
        m_owner.OnNavigateError(data);
    } else {
        m_pageReady = true;
    }
    if (!life.expired()) m_owner.OnNavigateComplete(data);
}

// Failures.

void CWebkitBrowser::OnNavigateError(IQKData* data) {
    const int isMain = GetEventInt(data, L"bMain"), error = GetEventInt(data, L"ErrCode");
    LogInfo(L"m_emEmbedType=%d, bMainPage=%d, dwErrCode=%d", m_embedType, isMain, error);
    if (!isMain) return;
    const CString url = GetEventText(data, L"URL");
    m_errorPageShown = true;
    m_loadStart.reset();
    Report(PageStatistic::Failure, url, m_embedType);
    ReportLoad({.kind = WebLoadKind::Error, .url = url, .errorCode = error});
    m_owner.OnNavigateError(data);
}

void CWebkitBrowser::OnCrash(IQKData* data) {
    if (!data) return;
    const CString url = GetEventText(data, L"URL");
    const int status = GetEventInt(data, L"status");
    LogInfo(L"m_emEmbedType=%d, bstrUrl=%s, YWTerminationStatus=%d", m_embedType, url, status);
    m_pageReady = false;
    m_loadStart.reset();
    m_fullScreen.reset();
    ReportCrash(url, m_embedType);
    CheckLoadCountException();
    Report(PageStatistic::Failure, url, m_embedType);
    ReportLoad({.kind = WebLoadKind::Crash, .url = url});
    m_owner.OnWebkitCrash(url, status, false);
}

void CWebkitBrowser::OnCertificateError(IQKData* data) {
    constexpr int kOwnerExplainsDates = 33;
    const int error = GetEventInt(data, L"ErrCode");
    LogInfo(L"m_emEmbedType=%d, nCertError=%d", m_embedType, error);
    ReportLoad({.kind = WebLoadKind::Error, .url = GetEventText(data, L"URL"), .errorCode = error, .certificateError = true});
    if (error != kCertificateDate) return;
    if (m_embedType == kOwnerExplainsDates) return m_owner.OnCertificateError();
    m_webkit->SetFailureText(L"系统时间设置有误，请更新系统时间");
    m_webkit->ShowFailurePage();
}

void CWebkitBrowser::OnPluginDownloadComplete(IQKData*) {
    if (!std::exchange(m_reloadedForPlugin, true)) {
        LogInfo(L"ReloadIgnoreCache m_emEmbedType=%d, bstrUrl=%s", m_embedType, m_lastUrl);
        m_webkit->ReloadIgnoreCache();
        OnLoadRequested();
    }
    m_owner.OnPluginDownloadComplete();
}
