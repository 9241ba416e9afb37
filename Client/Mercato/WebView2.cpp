#include "Client/Mercato/WebView2.h"

#include "Client/ZelvanBase/ZelvanBase.h"

namespace business {
namespace {

std::optional<WebView2Proxy> proxySetup;

const wchar_t* StatusName(WebView2Type type) {
    return type == WebView2Type::Official ? L"OfficialWebView2Status" : L"GreenWebView2Status";
}

}  // namespace

void ReportH5OpenUrlStatus(const WebOpenUrlInfo& info) {
    Record(L"ReportH5OpenUrlStatus", {info.kind, info.embedType, info.url, info.errorCode, info.elapsedMs});
    Record(L"H5OpenUrlDetails", {info.httpCode, info.childFrame, info.certificateError, info.engine, info.runtimeVersion,
                                 info.runtimePath, info.offscreen, info.info, info.errorText});
}

std::optional<WebView2Runtime> FindNoFailedWebView2Type() {
    if (!GetAnswer(L"FindNoFailedWebView2Type", true)) return std::nullopt;
    const auto works = [](WebView2Type type) { return GetWebView2TypeFailed(type) != WebView2FailedStatus::StartFailed; };
    if (IsInstalledOfficialWebView2() && works(WebView2Type::Official))
        return WebView2Runtime{WebView2Type::Official, base::GetOfficialWebview2PathFromReg(), GetOfficialWebView2InstalledVer()};
    const CString version = GetGreenWebView2InstalledVer();
    if (IsInstalledGreenWebView2() && works(WebView2Type::Green))
        return WebView2Runtime{WebView2Type::Green, GetGreenWebView2InstalledExecPath(version), version};
    return std::nullopt;
}

WebView2FailedStatus GetWebView2TypeFailed(WebView2Type type) {
    return GetAnswer(StatusName(type), WebView2FailedStatus::None);
}

void SetWebView2TypeFailed(const WebView2Runtime& runtime, WebView2FailedStatus status) {
    SetAnswer(StatusName(runtime.type), status);
}

std::optional<WebView2Proxy> GetWebView2ProxyServerFlag() {
    return proxySetup;
}

void SetWebView2ProxyServerFlag(const WebView2Proxy& proxy) {
    proxySetup = proxy;
}

bool ValidateRootCertificate(const std::string& pem) {
    return !pem.empty() && FromUtf8(pem) == Standin::FindAnswer(L"TrustedRootCertificate");
}

}  // namespace business
