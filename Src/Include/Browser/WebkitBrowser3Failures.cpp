// What the WebView2 browser does when a page cannot be shown.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/WebView2Runtime.h"
#include "Src/Include/Browser/WebkitBrowser3.h"
#include "Windows/Messages.h"

using business::WebLoadKind;
using State = CLoadingFrame::State;

// With error pages turned off in the options, the loading frame is hidden instead, whatever the
// state asked for.
void CWebkitBrowser3::ShowErrorPage(State state) {
    m_loadingFrame.Show(m_options.webView2.showErrorPage ? state : State::Hidden);
}

void CWebkitBrowser3::OnNavigateError(IQKData* data) {
    const CString url = GetEventText(data, L"URL");
    const int isMain = GetEventInt(data, L"bMain"), error = GetEventInt(data, L"ErrCode"),
              httpCode = GetEventInt(data, L"HttpCode");
    LogInfo(L"emEmbedType=[{}], bMainPage=[{}], dwErrCode=[{}], strUrl[{}], httpCode=[{}]", m_embedType, isMain, error, url,
            httpCode);
    if (isMain) {
        // Only a failure of the main page ends the measured load and is reported. The report
        // includes the certificate error kept by OnCertificateError, which is 0 if there was none.
        m_loadStart.reset();
        ReportLoad({.kind = WebLoadKind::Error,
                    .url = url,
                    .errorCode = error,
                    .httpCode = httpCode,
                    .certificateError = m_certificateError});
    }
    ShowErrorPage(State::Error);
    m_owner.OnNavigateError(data);
}

// Sets bAllow when the page may load in spite of the error. Otherwise it leaves the event as it
// is, keeps the error for the later load report and shows the error page with a text about the
// certificate.
void CWebkitBrowser3::OnCertificateError(IQKData* data) {
    if (!data) return;
    const CString url = GetEventText(data, L"URL");
    const int error = GetEventInt(data, L"ErrCode");
    LogInfo(
        L"emEmbedType=[{}], url=[{}], suject=[{}], issuer=[{}], dersn=[{}], displayName=[{}], from=[{}], to=[{}], "
        L"nCertError=[{}]",
        m_embedType, url, GetEventText(data, L"Subject"), GetEventText(data, L"Issuer"), GetEventText(data, L"DerSN"),
        GetEventText(data, L"DisplayName"), GetEventInt64(data, L"From"), GetEventInt64(data, L"To"), error);
    // A trusted root does not make up for these.
    const bool isBeyondRoot = error == kCertificateName || error == kCertificateDate || error == kCertificateRevoked;
    // For a wrong name, a wrong date or a revoked certificate the root is not even looked at,
    // because the && stops before the check.
    const bool trusted = !isBeyondRoot && business::ValidateRootCertificate(ToUtf8(GetEventText(data, L"EncodeRootPem").Str()));
    if (trusted || GetConfigInt(L"WebView2", L"allowCertError", 0) == 1) {
        LogInfo(trusted ? L"cert error, local verify pass" : L"cert error, but debug pass");
        data->SetInt(L"bAllow", 1);
        return;
    }
    LogInfo(L"cert error, verify failed, url[{}]", url);
    m_certificateError = error;
    m_loadingFrame.errorText.SetText(L"很抱歉，加载失败了（证书校验错误）");
    ShowErrorPage(State::Error);
}

void CWebkitBrowser3::OnCrash(IQKData* data) {
    const CString url = GetEventText(data, L"URL");
    const int status = GetEventInt(data, L"status");
    LogInfo(L"m_emEmbedType=%d, bstrUrl=%s, YWTerminationStatus=%d", m_embedType, url, status);
    // The page is gone, so its readiness, its running load and the loads of its child frames are
    // dropped before anything else is decided.
    m_pageReady = false;
    m_loadStart.reset();
    m_childLoads.clear();
    // Kept in a variable because the call counts the crash; the error page, the event, the report
    // and the owner must all see the same answer.
    const bool reopens = MayReopenAfterCrash();
    if (!reopens) ShowErrorPage(State::ErrorWithRepair);
    if (reopens && data) data->SetInt(L"bReopen", 1);
    // For a crash, elapsedMs holds no time but 1 if the page reopens and 0 if it does not.
    ReportLoad({.kind = WebLoadKind::Crash, .url = url, .errorCode = status, .elapsedMs = reopens});
    m_owner.OnWebkitCrash(url, status, reopens);
}

// Crashes in quick succession often come from the sandbox, so it gets one more try without.
bool CWebkitBrowser3::MayReopenAfterCrash() {
    // With the defaults of 500 ms and 1, crashes at 0, 300, 600 and 900 ms give counts of 0, 1, 2
    // and 3. The first two simply reopen, the third turns the sandbox off and reopens, and the
    // fourth is refused. cmp_less compares by value, so a negative configured time makes no crash
    // count as rapid instead of turning into a huge unsigned number.
    const uint64_t now = GetTickCount64();
    if (m_lastCrash && std::cmp_less(now - *m_lastCrash, business::GetRemoteConfigInt32(L"pc_min_time_crash_WebView2", 500)))
        ++m_rapidCrashes;
    m_lastCrash = now;
    if (m_rapidCrashes <= business::GetRemoteConfigInt32(L"pc_max_count_crash_WebView2", 1)) return true;
    // With the sandbox already off there is nothing left to try, so the error page with the repair
    // button follows.
    if (business::IsDisableSanboxWebView2()) return false;
    LogInfo(L"DisableSanboxWebView2 m_emEmbedType=%d", m_embedType);
    business::DisableSanboxWebView2();
    m_webkit->SetDisableSandbox(TRUE);
    return true;
}

void CWebkitBrowser3::OnInitFailed(IQKData* data) {
    const CString url = GetEventText(data, L"URL"), info = GetEventText(data, L"info"), error = GetEventText(data, L"ErrCode");
    LogInfo(L"webview2 type[{}], ver[{}], path[{}], disable sanbox[{}], retried[{}], url[{}], info[{}], error[{}], type[{}]",
            m_runtime.type, m_runtime.version, m_runtime.path, business::IsDisableSanboxWebView2(), m_initRetried, url, info,
            error, m_embedType);
    // Recorded before the runtime is chosen again below.
    business::SetWebView2TypeFailed(m_runtime, business::WebView2FailedStatus::StartFailed);
    if (!m_initRetried && !m_navigationStarted) {
        // Set before the new attempt, so that if this one fails too, the next call goes on to the
        // report and the error page instead of trying for ever.
        m_initRetried = true;
        const bool found = ChooseWebView2Runtime(m_runtime);
        LogInfo(L"retry init webview2 type suc [{}]", found);
        // A retry stays silent: neither the report nor the owner hears of the first failure.
        if (found) return Refresh();
    }
    ReportLoad({.kind = WebLoadKind::StartFailed, .url = url, .info = info, .errorText = error});
    ShowErrorPage(State::ErrorWithRepair);
    m_owner.OnWebkit3InitFailed(url, info, error);
}

void CWebkitBrowser3::OnErrorRetryBtn() {
    // The choice is made inside the argument of the log call, so the log line cannot be removed
    // without losing it.
    if (m_initRetried) LogInfo(L"init webview2 type [{}]", ChooseWebView2Runtime(m_runtime));
    Refresh();
}

void CWebkitBrowser3::OnNetRepairBtn() {
    // Here too the argument does the work and starts the installation. The repair dialog opens in
    // either case.
    if (m_initRetried) LogInfo(L"start install webview2 [{}]", business::StartInstallWebView2(base::IsWin10OrLator()));
    OpenZelvan(L"zelvan://repaircomplain/repairAndFeedbackDlgTabIndex=1");
}
