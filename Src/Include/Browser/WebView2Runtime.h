// What a WebView2 element needs around it: a runtime, its loader, a cache folder, a proxy.
#pragma once

#include "Client/Mercato/WebView2.h"
#include "Client/YW/Webkit.h"

bool IsWindows7Or8();

// Before the first element: older systems need another loader under the usual name.
void PrepareWebView2Loader();

// Chooses one that has not failed and tells the framework its folder. False: there is none, and `runtime` stays.
bool ChooseWebView2Runtime(business::WebView2Runtime& runtime);

// In the profile of the user who is logged on, also when the process runs under another account.
CString GetWebkit3CacheFolder();

void SetUpProxy(IYWWebkit3& element);
void SetUpPreload(IYWWebkit3& element);

// The window that the runtime's process has made inside the host; only on Windows 7 and 8.
HWND FindBrowserChildWindow(HWND host, DWORD browserProcess);
