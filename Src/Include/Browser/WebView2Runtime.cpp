#include "Src/Include/Browser/WebView2Runtime.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Files.h"
#include "Windows/Neighbours.h"
#include "Windows/Process.h"

using namespace business;

namespace {

std::optional<WebView2Runtime> FindUntriedRuntime() {
    const WebView2FailedStatus official = GetWebView2TypeFailed(WebView2Type::Official);
    const WebView2FailedStatus green = GetWebView2TypeFailed(WebView2Type::Green);
    LogInfo(L"FindNoErrorWebView2Type failed, officialFailedStatus[{}], greenFailedStatus[{}]", official, green);
    if (official == WebView2FailedStatus::None && IsInstalledOfficialWebView2())
        return WebView2Runtime{WebView2Type::Official, base::GetOfficialWebview2PathFromReg(), GetOfficialWebView2InstalledVer()};
    const CString version = GetGreenWebView2InstalledVer();
    if (green == WebView2FailedStatus::None && IsInstalledGreenWebView2() && !version.IsEmpty())
        return WebView2Runtime{WebView2Type::Green, GetGreenWebView2InstalledExecPath(version), version};
    LogInfo(L"all webview2 failed.");
    return std::nullopt;
}

CString ReplaceUserFolderInPath(const CString& path, const CString& user) {
    const CString users = L"\\Users\\";
    const int start = path.Find(users);
    const int end = start < 0 ? -1 : path.Find(L'\\', start + users.GetLength());
    return end < 0 ? path : path.Left(start) + users + user + path.Mid(end);
}

// Null unless the module runs in the client's process, which owns that window.
HWND GetOwnDaemonWindow() {
    const HWND daemon = GetZelvanDaemonWnd();
    if (GetWindowProcessId(daemon) == GetCurrentProcessId()) return daemon;
    LogInfo(L"BUG！！！ the daemon window is not of this process");
    return nullptr;
}

bool StartProxyProcess(const std::vector<unsigned>& ports) {
    const HWND daemon = ports.empty() ? nullptr : GetOwnDaemonWindow();
    if (daemon) CheckStartSocks5ProxyServerProcess(daemon, ports, GetSocks5ProxyServerRestartTime());
    return daemon;
}

WebView2Proxy LoadSocks5Proxy() {
    if (const std::optional<WebView2Proxy> known = GetWebView2ProxyServerFlag()) {
        if (!known->text.IsEmpty()) StartProxyProcess(known->ports);
        return *known;
    }
    const unsigned fixedPort = GetConfigInt(L"Socks5Server", L"Port", 0);
    WebView2Proxy proxy{.ports = fixedPort ? std::vector{fixedPort} : GetSocks5ProxyServerRandomPort()};
    if (!StartProxyProcess(proxy.ports)) return proxy;
    for (const unsigned port : proxy.ports)
        proxy.text.AppendFormat(L"%ssocks5://127.0.0.1:%u", proxy.text.IsEmpty() ? L"\"" : L",", port);
    proxy.text += fixedPort ? L"\"" : L",direct://\"";
    LogInfo(L"SOCKS5 proxy server cmd[{}]", proxy.text);
    return proxy;
}

}  // namespace

bool IsWindows7Or8() {
    return base::IsWin7OrLator() && !base::IsWin10OrLator();
}

void PrepareWebView2Loader() {
    static bool prepared = false;
    const CString olderLoader = base::GetExeFolder() + L"Viewloader7.dll";
    if (base::IsWin10OrLator() || prepared || !base::CheckFileExist(olderLoader)) return;
    MoveFileExW(olderLoader, base::GetExeFolder() + L"WebView2Loader.dll", MOVEFILE_REPLACE_EXISTING);
    prepared = true;
}

bool ChooseWebView2Runtime(WebView2Runtime& runtime) {
    std::optional<WebView2Runtime> choice = FindNoFailedWebView2Type();
    if (!choice) choice = FindUntriedRuntime();
    if (choice) runtime = *choice;
    if (const CString configured = GetConfigString(L"WebView2", L"BrowserPath", L""); !configured.IsEmpty())
        runtime.path = configured;
    LogInfo(L"current webview2 type[{}], ver[{}], path[{}], disable sanbox[{}]", runtime.type, runtime.version, runtime.path,
            IsDisableSanboxWebView2());
    if (!runtime.path.IsEmpty() && base::IsDirectoryExist(runtime.path))
        Util::YW::SetWebkit3BrowserExecutableFolder(runtime.path);
    return choice.has_value();
}

CString GetWebkit3CacheFolder() {
    static const CString folder = [] {
        const CString own = GetAppDataPath() + L"\\Webkit3\\Cache", user = base::GetCurSessionUserName(),
                      account = GetUserNameW();
        if (!base::IsEnableUAC() || user.IsEmpty() || account.IsEmpty() || user == account) return own;
        const CString users = ReplaceUserFolderInPath(own, user);
        base::CreateAllDirectory(users);
        return users;
    }();
    return folder;
}

void SetUpProxy(IYWWebkit3& element) {
    if (!IsAllowRunSocks5ProxyServer()) return SetWebView2ProxyServerFlag({});
    const WebView2Proxy proxy = LoadSocks5Proxy();
    SetWebView2ProxyServerFlag(proxy);
    element.SetProxy(proxy.text);
}

void SetUpPreload(IYWWebkit3& element) {
    constexpr int kOff = 1, kThroughDaemon = 2;
    const HWND daemon = IsEnablePreloadWebView2CacheAbility() ? GetOwnDaemonWindow() : nullptr;
    element.SetPreload(daemon, daemon ? kThroughDaemon : kOff);
}

HWND FindBrowserChildWindow(HWND host, DWORD browserProcess) {
    if (!IsWindows7Or8() || !browserProcess) return nullptr;
    HWND found = nullptr;
    EnumChildWindows(host, [&](HWND window) {
        if (found || GetWindowProcessId(window) != browserProcess) return;
        EnumChildWindows(window, [&](HWND inner) {
            if (GetWindowProcessId(inner) == browserProcess) found = window;
        });
    });
    return found;
}
