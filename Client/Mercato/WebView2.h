// What the business library knows of page loads, of the WebView2 runtimes and of their local proxy.
#pragma once

#include "Client/Answers.h"

namespace business {

using Standin::GetAnswer;
using Standin::Record;
using Standin::SetAnswer;

enum class WebLoadKind { StartFailed = 1, Error, NavigateComplete, DocumentComplete, Crash };

struct WebOpenUrlInfo {
    WebLoadKind kind{};
    CString url{};
    int errorCode = 0, httpCode = 0;
    int64_t elapsedMs = 0;
    bool childFrame = false;
    int certificateError = 0;
    CString info{}, errorText{};  // of a failed start
    int embedType = 0;
    int engine = 0;  // 2 the installed runtime, 3 another one
    CString runtimePath{}, runtimeVersion{};
    bool offscreen = false;
};
// Recorded as kind|embed type|address|error code|milliseconds, and as "H5OpenUrlDetails" with the rest.
void ReportH5OpenUrlStatus(const WebOpenUrlInfo& info);

enum class WebView2Type { Official, Green };  // installed on the system; the client's own copy
enum class WebView2FailedStatus { None, NavigationStarted, StartFailed };

struct WebView2Runtime {
    WebView2Type type{};
    CString path{}, version{};
};
std::optional<WebView2Runtime> FindNoFailedWebView2Type();
WebView2FailedStatus GetWebView2TypeFailed(WebView2Type type);
void SetWebView2TypeFailed(const WebView2Runtime& runtime, WebView2FailedStatus status);

// The proxy that was set up for this process.
struct WebView2Proxy {
    CString text{};
    std::vector<unsigned> ports{};
};
std::optional<WebView2Proxy> GetWebView2ProxyServerFlag();
void SetWebView2ProxyServerFlag(const WebView2Proxy& proxy);

bool ValidateRootCertificate(const std::string& pem);  // only the answer "TrustedRootCertificate" is trusted

// clang-format off
inline bool IsInstalledOfficialWebView2() { return GetAnswer(L"IsInstalledOfficialWebView2", true); }
inline bool IsInstalledGreenWebView2() { return GetAnswer(L"IsInstalledGreenWebView2", false); }
inline CString GetOfficialWebView2InstalledVer() { return GetAnswer(L"GetOfficialWebView2InstalledVer", CString(L"120.0")); }
inline CString GetGreenWebView2InstalledVer() { return GetAnswer(L"GetGreenWebView2InstalledVer", CString(L"109.0")); }
inline CString GetGreenWebView2InstalledExecPath(const CString& /*version*/) { return GetAnswer(L"GetGreenWebView2InstalledExecPath", CString()); }
inline int StartInstallWebView2(bool windows10OrLater) { Record(L"StartInstallWebView2", {windows10OrLater}); return 1; }

inline bool IsAllowOffScreenWebView2() { return GetAnswer(L"IsAllowOffScreenWebView2", false); }
inline int GetOffScreenWebView2DefaultFPS(int /*embedType*/, const wchar_t* /*englishName*/) { return GetAnswer(L"GetOffScreenWebView2DefaultFPS", 30); }
inline bool IsDisableSanboxWebView2() { return GetAnswer(L"IsDisableSanboxWebView2", false); }
inline void DisableSanboxWebView2() { SetAnswer(L"IsDisableSanboxWebView2", true); }
inline bool IsEnablePreloadWebView2CacheAbility() { return GetAnswer(L"IsEnablePreloadWebView2CacheAbility", false); }

inline bool IsAllowRunSocks5ProxyServer() { return GetAnswer(L"IsAllowRunSocks5ProxyServer", false); }
inline std::vector<unsigned> GetSocks5ProxyServerRandomPort() { return {41080, 41081}; }
inline int GetSocks5ProxyServerRestartTime() { return GetAnswer(L"GetSocks5ProxyServerRestartTime", 3); }
inline void CheckStartSocks5ProxyServerProcess(HWND /*daemon*/, const std::vector<unsigned>& ports, int restartTime) {
    Record(L"CheckStartSocks5ProxyServerProcess", {ports.size(), restartTime});
}
// clang-format on

}  // namespace business
