// The framework's two browser elements: its own, and the one on the WebView2 runtime.
#pragma once

#include "Client/YW/Interfaces.h"

#include <vector>

// Gets the calls of a page. Position 0 is the page's first argument; `result` may be null.
struct IWebJSHost : virtual IUnknown {
    static constexpr IID Iid = "{6B1E54D3-0C7A-4E8F-9A52-3D84F1C07B26}"_guid;
    virtual HRESULT OnJSInvoke(BSTR name, DISPPARAMS* arguments, VARIANT* result) = 0;
};

// What both elements offer. The events of a navigation follow later, never inside the call.
struct IYWWebElement : virtual IYWControl {
    static constexpr IID Iid = "{C4A70E19-52BD-4F63-8D0B-7E21A9F35C48}"_guid;
    virtual void SetScriptHost(IWebJSHost* sink) = 0;
    virtual void SetContextMenu(BOOL allowed) = 0;
    virtual void SetStatePage(int state) = 0;  // 0: neither the loading nor the failure page
    virtual HRESULT Navigate(const wchar_t* url) = 0;
    virtual HRESULT Reload() = 0;
    virtual HRESULT GetLocationUrl(BSTR* url) = 0;
    virtual HRESULT CallFunction(const wchar_t* name, int count, BSTR* arguments) = 0;  // a missing one is ignored
};

// The comments name what the bag holds and, after the arrow, what the element reads back.
enum WebkitEvent : LONG {
    WKE_NEWWINDOW = 66536,         // URL -> bCancel
    WKE_BEFORENAVIGATE = 66537,    // URL, bMain -> bCancel
    WKE_DOCUMENTCOMPLETE = 66539,  // URL, bMain
    WKE_NAVIGATECOMPLETE = 66540,  // URL, bMain
    WKE_NAVIGATEERROR = 66541,     // URL, bMain, ErrCode
    WKE_CONTEXTMENU = 66543,       // typeFlags, editStateFlags, mediaStateType, linkUrl, sourceUrl
    WKE_PLUGINDOWNLOADED = 66544,  // perhaps no bag
    WKE_ESCAPE = 66546,
    WKE_CRASH = 66548,             // URL, status
    WKE_FULLSCREEN = 66552,        // isFullscreen
    WKE_CERTIFICATEERROR = 66553,  // URL, ErrCode
};

// "typeFlags": what was clicked. "editStateFlags": what a text field can do.
enum WebkitClick { WKC_LINK = 0x4, WKC_MEDIA = 0x8, WKC_SELECTION = 0x10, WKC_EDITABLE = 0x20 };
enum WebkitEditState { WKS_CUT = 0x4, WKS_COPY = 0x8, WKS_PASTE = 0x10, WKS_SELECTALL = 0x40 };

// Some of the values of "ErrCode".
enum WebError {
    kWebHostUnknown = -105,
    kWebOffline = -106,
    kCertificateName = -200,
    kCertificateDate = -201,
    kCertificateRevoked = -206
};

// Create takes a bag with "properties": the texts "UA" and "cachePath", the numbers "windowless" and "blendnone".
struct IYWWebkit : virtual IYWWebElement {
    static constexpr IID Iid = "{2E9028FA-E320-4F46-BF87-1CF3FA04EE8A}"_guid;
    virtual void RegisterHostMethods(const wchar_t** names, int count, BOOL replace) = 0;  // only these reach the sink
    virtual void SetLoadingImage(const wchar_t* path) = 0;
    virtual void SetLoadingText(const wchar_t* text) = 0;
    virtual void SetLoadingTextColor(DWORD argb) = 0;
    virtual void SetFailureImage(const wchar_t* path) = 0;  // empty: none
    virtual void SetFailureText(const wchar_t* text) = 0;
    virtual void SetFailureTextColor(DWORD argb) = 0;
    virtual void SetRetryButtonName(const wchar_t* name) = 0;  // also the name of its style
    virtual void ShowFailurePage() = 0;
    virtual HRESULT ReloadIgnoreCache() = 0;
    virtual HRESULT ExecCommand(const wchar_t* name) = 0;  // "Cut", "Copy", "Paste", "SelectAll", "PageSource"
    virtual void ClearCache() = 0;
    virtual void ShowDevTools() = 0;
    virtual void AfterMove() = 0;  // to another parent
    virtual void SetHostWindow(HWND window) = 0;
};

enum Webkit3Event : LONG {
    WK3E_NEWWINDOW = 66536,  // URL -> bCancel
    WK3E_CLOSEREQUESTED = 66537,
    WK3E_BEFORENAVIGATE = 66538,         // URL, bMain -> bCancel
    WK3E_NAVIGATECOMPLETE = 66539,       // URL, bMain
    WK3E_NAVIGATEERROR = 66540,          // URL, bMain, ErrCode, HttpCode
    WK3E_CHILDBEFORENAVIGATE = 66541,    // URL, bFrameID (64 bits) -> bCancel
    WK3E_CHILDNAVIGATECOMPLETE = 66542,  // bFrameID
    WK3E_CHILDNAVIGATEERROR = 66543,     // bFrameID, ErrCode
    WK3E_DOWNLOADSTARTING = 66544,       // URL, bResultFilePath -> bCancel, bsHandle
    WK3E_CERTIFICATEERROR = 66545,       // URL, ErrCode, Subject, Issuer, DerSN, DisplayName, EncodeRootPem, From, To -> bAllow
    WK3E_DOCUMENTCOMPLETE = 66546,       // URL, bMain
    WK3E_CRASH = 66547,                  // URL, status -> bReopen
    WK3E_INITFAILED = 66548,             // URL, info, ErrCode (a text)
    WK3E_LBUTTONDOWN = 66550,            // URL, X, Y in pixels of the page; so have the next three
    WK3E_LBUTTONUP = 66551,
    WK3E_MOUSEMOVE = 66553,
    WK3E_MOUSEWHEEL = 66555,      // also WheelY
    WK3E_CONSOLELOG = 66556,      // URL, Log
    WK3E_RECTCHANGING = 66558,    // Left, Top, Right, Bottom -> bCancel
    WK3E_VISIBLECHANGED = 66559,  // bVisible
    WK3E_SOURCECHANGED = 66560,   // URL, IsNewDocument
};

// Gets the pictures of a page that has no window, on the user-interface thread.
struct IWebkit3OffScreenImageCallback : virtual IUnknown {
    static constexpr IID Iid = "{04CA2147-EC83-477F-9991-2CC38C29346E}"_guid;
    virtual HRESULT OnSharedHandle(HANDLE texture) = 0;
    virtual HRESULT OnFrameUpdated() = 0;  // the shared texture has new content
    virtual HRESULT OnFrameBuffer(int width, int height, std::shared_ptr<const std::vector<BYTE>> pixels) = 0;  // 4 bytes each
    virtual HRESULT OnCursor(HCURSOR cursor) = 0;
};

// Every name that a page calls reaches its sink. It has no loading or failure page of its own.
struct IYWWebkit3 : virtual IYWWebElement {
    static constexpr IID Iid = "{9F722CEF-F8C1-4DBA-B4C8-FB29CE0DB953}"_guid;
    virtual void SetProxy(const wchar_t* proxy) = 0;
    virtual void SetBkColor(DWORD argb) = 0;
    virtual void SetHostWindow(HWND window) = 0;
    virtual void SetScale(float scale) = 0;
    virtual void SetPreload(HWND window, int mode) = 0;  // mode 1 is off
    virtual void SetDisableSandbox(BOOL on) = 0;
    virtual void SetRemoteDebugging(BOOL on) = 0;
    virtual void SetUseLoadingPage(BOOL on) = 0;
    virtual HRESULT Back() = 0;
    virtual HRESULT Forward() = 0;
    virtual DWORD GetBrowserProcessId() = 0;  // 0: none

    // A page without a window, and its input in pixels of the page.
    virtual BOOL InitOffscreen(IWebkit3OffScreenImageCallback* callback, int framesPerSecond) = 0;
    virtual void LeftButton(int x, int y, BOOL down) = 0;
    virtual void RightButton(int x, int y, BOOL down) = 0;
    virtual void MouseMove(int x, int y) = 0;
};

// For all WebView2 elements that are made from then on.
namespace Util::YW {
void SetWebkit3UserAgentExtra(const wchar_t* text);
void SetWebkit3CachePath(const wchar_t* folder);
void SetWebkit3BrowserExecutableFolder(const wchar_t* folder);
}  // namespace Util::YW
