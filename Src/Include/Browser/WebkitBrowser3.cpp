#include "Src/Include/Browser/WebkitBrowser3.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/OffscreenView.h"
#include "Src/Include/Browser/WebView2Runtime.h"
#include "Src/Include/Browser/WebkitBrowser3CloseBtn.h"
#include "Src/Include/ScriptBridge/WebInterface.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Windows/Messages.h"

using business::WebLoadKind;
using AutoFocus = WebBrowserOptions::AutoFocus;

namespace {

constexpr const wchar_t* kCookieUpdate = L"OnWebkit3CookieUpdate";

POINT PointOf(IQKData* data) {
    return {GetEventInt(data, L"X"), GetEventInt(data, L"Y")};
}

}  // namespace

int64_t CWebkitBrowser3::GetEventInt64(IQKData* data, const wchar_t* name) {
    int64_t value = 0;
    if (data) data->GetInt64(name, &value);
    return value;
}

// Making and ending.

CWebkitBrowser3::CWebkitBrowser3(const WebBrowserOptions& options, std::vector<HostMethod> methods, IWebkitCallBack* owner)
    : CWebBrowser(options, options.webView2.embedType, std::move(methods), owner) {}

CWebkitBrowser3::CWebkitBrowser3(IYWElement* parent, const WebBrowserOptions& options, std::vector<HostMethod> methods,
                                 IWebkitCallBack* owner)
    : CWebkitBrowser3(options, std::move(methods), owner) {
    CreateWebkit(parent, options.frame);
}

CWebkitBrowser3::~CWebkitBrowser3() {
    DestroyElement();
}

void CWebkitBrowser3::CreateWebkit(IYWElement* parent, const wchar_t* frame) {
    if (!business::IsUseWebView2()) return LogInfo(L"[error]CWebkitBrowser3::CreateWebkit not allow!!!!!");
    if (!m_frame.Attach(parent, frame)) return;
    PrepareWebView2Loader();
    const auto element = Util::YW::Make<IYWWebkit3>();
    if (!element) return LogInfo(L"[error] CreateObject failed");
    if (m_options.webView2.offscreen && base::IsWin7OrLator() && !StartOffscreen(element)) return;

    Util::YW::SetWebkit3UserAgentExtra(GetUserAgentVersion());
    ChooseWebView2Runtime(m_runtime);
    Util::YW::SetWebkit3CachePath(GetWebkit3CacheFolder());
    m_webkit = element;
    m_webkit->Create(m_frame.Get(), nullptr);
    m_webkit->SetName(L"webview2");
    Adopt(m_webkit);
    ListenToElement();
    Subscribe(kCookieUpdate, true);
    SetUpElement();
    SetUpLoadingFrame();
}

bool CWebkitBrowser3::StartOffscreen(IYWWebkit3* element) {
    if (IsWindows7Or8()) return LogInfo(L"[error] IsAllowWin7GdiCaptureWebView2 false"), false;
    if (!business::IsAllowOffScreenWebView2()) return LogInfo(L"[error] IsAllowOffScreenWebView2 false"), false;
    m_offscreen = COffscreenView::Start(element, m_frame.Get(), business::GetOffScreenWebView2DefaultFPS(m_embedType, L""));
    LogInfo(m_offscreen ? L"[ok] _InitOffScreenMode ok" : L"[error] _InitOffScreenMode failed");
    return m_offscreen != nullptr;
}

void CWebkitBrowser3::ListenToElement() {
    Listen<CWebkitBrowser3>({
        {WK3E_INITFAILED, &CWebkitBrowser3::OnInitFailed},
        {WK3E_BEFORENAVIGATE, &CWebkitBrowser3::OnAnyBeforeNavigate},
        {WK3E_NAVIGATECOMPLETE, &CWebkitBrowser3::OnNavigateComplete},
        {WK3E_NAVIGATEERROR, &CWebkitBrowser3::OnNavigateError},
        {WK3E_CHILDBEFORENAVIGATE, &CWebkitBrowser3::OnChildBeforeNavigate},
        {WK3E_CHILDNAVIGATECOMPLETE, &CWebkitBrowser3::OnChildNavigateComplete},
        {WK3E_CHILDNAVIGATEERROR, &CWebkitBrowser3::OnChildNavigateError},
        {WK3E_DOCUMENTCOMPLETE, &CWebkitBrowser3::OnDocumentComplete},
        {WK3E_NEWWINDOW, &CWebkitBrowser3::OnNewWindow},
        {WK3E_DOWNLOADSTARTING, &CWebkitBrowser3::OnDownloadStarting},
        {WK3E_CLOSEREQUESTED, &CWebkitBrowser3::OnCloseRequested},
        {WK3E_CRASH, &CWebkitBrowser3::OnCrash},
        {WK3E_CERTIFICATEERROR, &CWebkitBrowser3::OnCertificateError},
        {WK3E_VISIBLECHANGED, &CWebkitBrowser3::OnVisibleChanged},
        {WK3E_SOURCECHANGED, &CWebkitBrowser3::OnSourceChanged},
        {WK3E_RECTCHANGING, &CWebkitBrowser3::OnRectChanging},
        {WK3E_LBUTTONDOWN, &CWebkitBrowser3::OnMouse<YWM_LBUTTONDOWN>},
        {WK3E_LBUTTONUP, &CWebkitBrowser3::OnMouse<YWM_LBUTTONUP>},
        {WK3E_MOUSEMOVE, &CWebkitBrowser3::OnMouse<YWM_MOUSEMOVE>},
        {WK3E_MOUSEWHEEL, &CWebkitBrowser3::OnMouseWheel},
        {WK3E_CONSOLELOG, &CWebkitBrowser3::OnConsoleLog},
    });
}

void CWebkitBrowser3::SetUpElement() {
    const ErrorPageLook* const look = GetErrorPageLook();
    SetUpProxy(*m_webkit);
    m_webkit->SetBkColor(look && look->background ? *look->background : m_options.webView2.bkColor);
    SetUpPreload(*m_webkit);
    m_webkit->SetDisableSandbox(business::IsDisableSanboxWebView2());
    m_webkit->SetScale(Util::YW::DPI::GetDPIScale());
    m_webkit->SetContextMenu(TRUE);
    m_webkit->SetRemoteDebugging(GetConfigInt(L"WebView2", L"EnableRemoteDebuggingPort", 0) != 0);
}

void CWebkitBrowser3::SetUpLoadingFrame() {
    const std::optional<ARGB>& background = m_options.webView2.loadingBackground;
    m_webkit->SetUseLoadingPage(background.has_value());
    m_frame.SetBackgroundColor(background.value_or(0));
    if (!background) return;
    m_loadingFrame.Create(m_frame.Get(), [this] { OnErrorRetryBtn(); }, [this] { OnNetRepairBtn(); });
    m_loadingFrame.errorText.SetText(kFailureText);
    if (const ErrorPageLook* const look = GetErrorPageLook()) {
        if (look->loadingText) m_loadingFrame.loadingText.SetTextColor(*look->loadingText);
        m_loadingFrame.errorText.SetTextColor(kErrorTextColor);
        if (IYWImageStatic* const image = m_loadingFrame.errorImage.Get()) image->SetText(look->image);
    }
}

// Navigation.

bool CWebkitBrowser3::AllowsEveryUrl() const {
    return GetConfigInt(L"WebView2", L"allowAllUrl", 0) == 1;
}

void CWebkitBrowser3::Backward() {
    if (!m_webkit || FAILED(m_webkit->Back())) LogInfo(L"Backward failed");
}

void CWebkitBrowser3::Forward() {
    if (!m_webkit || FAILED(m_webkit->Forward())) LogInfo(L"Forward failed");
}

void CWebkitBrowser3::OpenApplicationUrl(const CString& url) {
    OpenZelvan(url);
}

void CWebkitBrowser3::OnAnyBeforeNavigate(IQKData* data) {
    m_navigationStarted = true;
    m_certificateError = 0;
    business::SetWebView2TypeFailed(m_runtime, business::WebView2FailedStatus::NavigationStarted);
    OnBeforeNavigate(data);
}

void CWebkitBrowser3::OnMainNavigation() {
    m_loadingFrame.errorText.SetText(kFailureText);
    m_loadingFrame.Show(CLoadingFrame::State::Loading);
}

void CWebkitBrowser3::OnDocumentComplete(IQKData* data) {
    m_loadingFrame.Show(CLoadingFrame::State::Hidden);
    if (GetEventInt(data, L"bMain"))
        ReportLoad({.kind = WebLoadKind::DocumentComplete, .url = GetEventText(data, L"URL"), .elapsedMs = GetElapsedMs()});
    m_owner.OnDocumentComplete(data);
}

void CWebkitBrowser3::OnNavigateComplete(IQKData* data) {
    m_pageReady = true;
    if (GetEventInt(data, L"bMain")) OnMainNavigateComplete(GetEventText(data, L"URL"));
    m_owner.OnNavigateComplete(data);
}

void CWebkitBrowser3::OnChildBeforeNavigate(IQKData* data) {
    if (!data || CancelIfApplicationUrl(data, false)) return;
    const auto load = m_childLoads.try_emplace(GetEventInt64(data, L"bFrameID"), ChildLoad{GetEventText(data, L"URL")}).first;
    load->second.start = GetTickCount64();
}

std::optional<CWebkitBrowser3::ChildLoad> CWebkitBrowser3::TakeChildLoad(IQKData* data) {
    const int64_t frame = GetEventInt64(data, L"bFrameID");
    if (const auto load = m_childLoads.extract(frame)) return load.mapped();
    LogInfo(L"m_tmChildFrameBeginLoadTime not exist, target frameID[{}]", frame);
    return std::nullopt;
}

void CWebkitBrowser3::OnChildNavigateComplete(IQKData* data) {
    if (const auto load = TakeChildLoad(data))
        ReportLoad({.kind = WebLoadKind::NavigateComplete,
                    .url = load->url,
                    .elapsedMs = static_cast<int64_t>(GetTickCount64() - load->start),
                    .childFrame = true});
}

void CWebkitBrowser3::OnChildNavigateError(IQKData* data) {
    if (const auto load = TakeChildLoad(data))
        ReportLoad({.kind = WebLoadKind::Error,
                    .url = load->url,
                    .errorCode = GetEventInt(data, L"ErrCode"),
                    .childFrame = true,
                    .certificateError = m_certificateError});
}

void CWebkitBrowser3::ReportLoad(business::WebOpenUrlInfo info) const {
    info.engine = m_runtime.type == business::WebView2Type::Official ? 2 : 3;
    info.runtimePath = m_runtime.path;
    info.runtimeVersion = m_runtime.version;
    info.offscreen = m_offscreen != nullptr;
    CWebBrowser::ReportLoad(std::move(info));
}

void CWebkitBrowser3::OnDownloadStarting(IQKData* data) {
    using Download = IWebkitCallBack::Download;
    const Download answer =
        IsForeign() ? Download::Cancel
                    : m_owner.OnWebkit3DownloadStarting(GetEventText(data, L"URL"), GetEventText(data, L"bResultFilePath"));
    if (data && answer != Download::Allow) data->SetInt(answer == Download::Cancel ? L"bCancel" : L"bsHandle", 1);
}

void CWebkitBrowser3::OnSourceChanged(IQKData* data) {
    m_owner.OnWebkit3SourceChanged(GetEventText(data, L"URL"), GetEventInt(data, L"IsNewDocument"));
}

void CWebkitBrowser3::OnConsoleLog(IQKData* data) {
    LogInfo(L"type[{}], url[{}], log:[{}]", m_embedType, GetEventText(data, L"URL"), GetEventText(data, L"Log"));
}

// Calls.

// A page reaches a method by its name or through "CallHandler".
void CWebkitBrowser3::Dispatch(HostCall& call) {
    if (call.Name() != L"CallHandler") return RunMethodOrHandler(call);
    const std::optional<CString> name = call.At<CString>(0);
    if (!name || !call.WantsReply()) return;
    HostCall inner = call.Inner(*name);
    RunMethodOrHandler(inner);
}

void CWebkitBrowser3::RunMethodOrHandler(HostCall& call) {
    if (call.Name() == L"Close") return m_owner.OnWebkit3Close();
    const HostMethod* const method = FindHostMethod(GetHostMethods(), call.Name());
    if (method && method->HasAnswer() && call.Name() != L"CallHandler")
        method->Run(call);
    else if (call.WantsReply())
        call.Reply(webinterface::callHandler(call.Name(), call.At<CString>(0).value_or(L"")));
}

void CWebkitBrowser3::OnReady() {
    m_loadingFrame.Show(CLoadingFrame::State::Hidden);
    CWebBrowser::OnReady();
}

// The runtime must not be called from inside one of its own events.
HRESULT CWebkitBrowser3::CallJSFunction(const wchar_t* name, std::vector<CString> arguments) {
    zv_async::PostTask(m_alive.Guard([this, name = CString(name), arguments] { CWebBrowser::CallJSFunction(name, arguments); }));
    return m_webkit ? S_OK : S_FALSE;
}

void CWebkitBrowser3::OnHubNotice(const CString& name) {
    name == kCookieUpdate ? m_owner.OnWebkit3RefreshRequest() : CWebBrowser::OnHubNotice(name);
}

// On the screen.

void CWebkitBrowser3::SetHostWindow(HWND window) {
    if (m_webkit && IsWindow(window)) m_webkit->SetHostWindow(window);
}

void CWebkitBrowser3::ShowCloseBtn(bool show) {
    if (!show || !m_webkit) return m_closeButton.reset();
    if (!m_closeButton)
        m_closeButton = std::make_unique<WebkitBrowser3CloseBtn>(m_frame.Get(), [this] { m_owner.OnWebkit3CloseBtnClick(); });
    zv_async::PostTask(m_alive.Guard([this] {
        if (m_closeButton) m_closeButton->ShowAndTrack();
    }));
}

void CWebkitBrowser3::OnVisibleChanged(IQKData* data) {
    const bool visible = GetEventInt(data, L"bVisible");
    m_timers.Erase(kFocusTimer);
    if (visible && m_options.webView2.autoFocus != AutoFocus::Off && IsWindows7Or8()) m_timers.SetInterval(kFocusTimer, 200);
    if (m_closeButton) visible ? m_closeButton->ShowAndTrack() : m_closeButton->Hide();
}

void CWebkitBrowser3::OnRectChanging(IQKData* data) {
    const HWND child = FindBrowserChildWindow(GetHostWindow(), m_webkit->GetBrowserProcessId());
    const bool refused = m_owner.OnWebkit3RectChanging(
        {GetEventInt(data, L"Left"), GetEventInt(data, L"Top"), GetEventInt(data, L"Right"), GetEventInt(data, L"Bottom")});
    if (data) data->SetInt(L"bCancel", refused);
    if (child && !refused) RedrawWindow(child, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_INTERNALPAINT | RDW_UPDATENOW);
}

template <YWMessage message>
void CWebkitBrowser3::OnMouse(IQKData* data) {
    m_owner.OnPageMouse(message, PointOf(data));
}

void CWebkitBrowser3::OnMouseWheel(IQKData* data) {
    m_owner.OnWebkit3MouseWheel(PointOf(data), GetEventInt(data, L"WheelY"));
}

void CWebkitBrowser3::OnTimer(UINT id) {
    id == kFocusTimer ? FollowMouseFocus() : CWebBrowser::OnTimer(id);
}

// Older systems send the wheel to the window with the keyboard, not to the one under the mouse.
void CWebkitBrowser3::FollowMouseFocus() {
    const HWND host = GetHostWindow();
    if (QueryFor<IYWEdit>(GetFocusedElement())) return;  // it is being written
    if (!IsPageVisible() || (GetActiveWindow() != host && m_options.webView2.autoFocus != AutoFocus::Always)) return;
    RECT hostRect;
    GetWindowRect(host, &hostRect);
    const HWND target = IsCursorIn(m_frame.GetScreenRect()) ? FindBrowserChildWindow(host, m_webkit->GetBrowserProcessId())
                        : IsCursorIn(hostRect)              ? host
                                                            : nullptr;
    if (target && GetFocus() != target) SetFocus(target);
}
