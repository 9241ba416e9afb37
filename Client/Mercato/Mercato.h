// The client's business library: questions about the client and the current player, and what the player reports.
#pragma once

#include "Client/Answers.h"
#include "Client/YW/Interfaces.h"

#include <map>

enum class LogLevel;
struct IObserver;

namespace Json {
class Value;
}

namespace business {

// How a request over HTTP ended.
struct CgiHttpRequestStatusInfo {
    std::string url{};
    std::vector<std::string> headers{};
    int error = 0;  // 0: none
    int kind = 1;   // 2 for a request with an object of its own
    int status = 200;
    int64_t elapsedMs = 0;
    bool offline = false;
    std::string text1{}, text2{};  // of the one who asked
};

using Standin::GetAnswer;
using Standin::Record;
using Standin::SetAnswer;

// clang-format off

// Windows of the client. Each may be null, and a handle may be dead.
inline void SetZelvanPlayerDlgHwnd(HWND window) { SetAnswer(L"GetZelvanPlayerDlgHwnd", window); }
inline HWND GetZelvanPlayerDlgHwnd() { return GetAnswer<HWND>(L"GetZelvanPlayerDlgHwnd", nullptr); }
CComPtr<IYWWnd> GetZelvanPlayerDlgIYWWnd();
CComPtr<IYWFrame> GetZelvanPlayerContainerIYWFrame();  // around the video
CComPtr<IYWFrame> GetZelvanMainContainerIYWFrame();    // around that and what covers it
inline HWND GetZelvanDlgHwnd() { return GetAnswer<HWND>(L"GetZelvanDlgHwnd", nullptr); }  // the main window
CComPtr<IYWWnd> GetZelvanDlgIYWWnd();  // the same, when it carries its framework window as property "ZELVAN_DLG_IYWWIN"
inline SIZE GetZelvanDlgWndSizeMax() { return {GetAnswer(L"GetZelvanDlgWndSizeMax", 0), 0}; }  // layout units; only widths are known
inline SIZE GetZelvanDlgWndSizeMid() { return {GetAnswer(L"GetZelvanDlgWndSizeMid", 0), 0}; }
inline HWND GetZelvanMovieTheaterPlayerDlgHwnd() { return GetAnswer<HWND>(L"GetZelvanMovieTheaterPlayerDlgHwnd", nullptr); }
inline HWND GetZelvanDaemonWnd() { return GetAnswer<HWND>(L"GetZelvanDaemonWnd", nullptr); }
inline void SetZelvanTopWindow(HWND window) { SetAnswer(L"GetZelvanTopWindow", window); }
inline HWND GetZelvanTopWindow() { return GetAnswer<HWND>(L"GetZelvanTopWindow", nullptr); }
inline void AddZelvanDlgPopupWindow(HWND window) { Record(L"AddZelvanDlgPopupWindow", {window}); }
inline void RemoveZelvanDlgPopupWindow(HWND window) { Record(L"RemoveZelvanDlgPopupWindow", {window}); }
void BringZelvanDlgPopupWindowNotTopMost(HWND window);  // above the popups that are not topmost
inline void SetRunInModalWindow(bool running) { Record(L"SetRunInModalWindow", {running}); }

// The player's size as the user left it, in layout units; 0, 0 when there is none.
inline bool IsEnableRecordUserPlayerWndSize() { return GetAnswer(L"IsEnableRecordUserPlayerWndSize", false); }
inline void SetEnableRecordUserPlayerWndSize(bool on) { SetAnswer(L"IsEnableRecordUserPlayerWndSize", on); }
void RecordUserPlayerWndSize(SIZE size);
SIZE ReadRecordUserPlayerWndSize();

// The tip that offers the desktop pendant.
inline bool CheckDesktopPendantTipWndCanShow() { return GetAnswer(L"CheckDesktopPendantTipWndCanShow", true); }
void StoreDesktopPendantTipWndShowCount();  // the third time is the last
inline void StoreDesktopPendantTipWndNeverShow() { SetAnswer(L"CheckDesktopPendantTipWndCanShow", false); }
inline bool IsZelvanPlayerMiniModeJumpDesktopPendant() { return GetAnswer(L"IsZelvanPlayerMiniModeJumpDesktopPendant", false); }

// How smoothly the player paints.
void CollectZelvanPlayerDlgDrawFrame();
double GetZelvanPlayerDlgPreSecAverageFps(int seconds);

// Which player plays; ask anew each time.
inline bool UseHighQualityPlayer() { return GetAnswer(L"UseHighQualityPlayer", false); }
inline bool IsOrvionEnableMxpPlayer() { return GetAnswer(L"IsOrvionEnableMxpPlayer", false); }
inline bool IsOrvionEnableWindowlessMode() { return GetAnswer(L"IsOrvionEnableWindowlessMode", false); }
inline bool UseMiniPlayerAsLongVideoPlayer() { return GetAnswer(L"UseMiniPlayerAsLongVideoPlayer", false); }
inline bool IsMainMXPPlayerSubProcessEnable() { return GetAnswer(L"IsMainMXPPlayerSubProcessEnable", false); }
inline bool IsForceUseMXPLegacy() { return GetAnswer(L"IsForceUseMXPLegacy", false); }
inline int GetCacheEnableD2D() { return GetAnswer(L"GetCacheEnableD2D", 0); }  // 0: too slow for the highest speeds
CString ZV_GetTitle();  // of the present video
bool ZV_CheckChid(const wchar_t* chid);  // that camera plays

constexpr int kNoActivePlayer = 0, kOrvionActivePlayer = 1;  // any other number is another player
inline void SetActivePlayerType(int type) { SetAnswer(L"GetActivePlayerType", type); }
inline int GetActivePlayerType() { return GetAnswer(L"GetActivePlayerType", kNoActivePlayer); }
inline void SetIsVodType(bool onDemand) { Record(L"SetIsVodType", {onDemand}); }

// Definitions, "fhd" and the like.
CString GetFormatBtnText(const wchar_t* definition);  // as the button shows it
inline CString GetVFormatChineseName(const wchar_t* definition) { return GetFormatBtnText(definition); }  // as the list does
inline CString GetVFormatBitrateName(const wchar_t* definition) { return GetAnswer(std::wstring(L"GetVFormatBitrateName/") + definition, CString()); }
inline bool CheckAllowLoginPlayVideoFormat() { return GetAnswer(L"CheckAllowLoginPlayVideoFormat", false); }
inline bool IsLoginPlayFormatVideoType(int /*formatKind*/, int /*mode*/) {
    return GetAnswer(L"IsLoginPlayFormatVideoType", false);
}
inline CString GetFavouriteFormat(int /*player*/) { return GetAnswer(L"GetFavouriteFormat", CString(L"auto")); }

// Other switches and texts.
inline bool LoadBoostlyWnd() { return GetAnswer(L"LoadBoostlyWnd", false); }
inline bool EnablePlayerHotReload() { return GetAnswer(L"EnablePlayerHotReload", false); }
inline void RefreshOnlineStatus() { Record(L"RefreshOnlineStatus"); }
inline CString GetChannelInfo() { return GetAnswer(L"GetChannelInfo", CString()); }
inline bool IsCzMiniGameEnable() { return GetAnswer(L"IsCzMiniGameEnable", false); }
inline std::string GetAdSdkVersion() { return ToUtf8(GetAnswer(L"GetAdSdkVersion", std::wstring())); }
inline std::string GetIdora36() { return ToUtf8(GetAnswer(L"GetIdora36", std::wstring())); }
CString GetUserIniFilePath();

// Which windows use the second browser.
inline bool IsUseWebView2() { return GetAnswer(L"IsUseWebView2", false); }
inline bool IsRightPanelBrowserUseWebView2() { return GetAnswer(L"IsRightPanelBrowserUseWebView2", false); }
inline bool IsRightPanelCommentUseWebView2() { return GetAnswer(L"IsRightPanelCommentUseWebView2", false); }
inline bool IsRightPanelComponentsUseWebView2() { return GetAnswer(L"IsRightPanelComponentsUseWebView2", false); }
inline bool IsShareDlgUseWebView2() { return GetAnswer(L"IsShareDlgUseWebView2", false); }
inline bool IsPhoneWatchDlgUseWebView2() { return GetAnswer(L"IsPhoneWatchDlgUseWebView2", false); }
inline bool IsGiveCouponWndUseWebView2() { return GetAnswer(L"IsGiveCouponWndUseWebView2", false); }
inline bool IsPlayerPayBriefUseWebView2() { return GetAnswer(L"IsPlayerPayBriefUseWebView2", false); }

// Addresses of pages.
inline bool IsUrlIsAboutBlank(const wchar_t* url) { return CString(url).CompareNoCase(L"about:blank") == 0; }
bool IsHttpProtocol(const wchar_t* url);  // or https
// Its host is one of the domains of the answer "UrlWhiteList", which commas separate, or lies below one.
bool CheckURLIsInWhiteList(const wchar_t* url);
inline bool RestirctRedirectInWhiteList() { return GetAnswer(L"RestirctRedirectInWhiteList", false); }  // navigations outside the list are cancelled

// Named texts that all modules share. A write with `notify` goes out on the notification hub as "SetInfo_" and the key.
void SetCommonInfo(const wchar_t* key, const wchar_t* value, int notify = 1, IObserver* sender = nullptr);
inline CString GetCommonInfo(const wchar_t* key, const wchar_t* unset = L"") {
    return GetAnswer(std::wstring(L"SetInfo_") + key, CString(unset));
}

// Remote configuration.
inline bool GetRemoteConfigBoolean(const wchar_t* key, bool unset) { return GetAnswer(key, unset); }
inline int GetRemoteConfigInt32(const wchar_t* key, int unset) { return GetAnswer(key, unset); }
inline CString GetRemoteConfig(const wchar_t* key, const wchar_t* unset) { return GetAnswer(key, CString(unset)); }

// Reports.
void ReportHttpCgiRequestStatus(const CgiHttpRequestStatusInfo& info);
void VideoReportEventSafety(const std::string& event, const std::map<std::string, std::string>& values, int number = 100);
void LogPlayStartEvent(const std::map<std::string, std::string>& values);
void LogPlayEndEvent(const std::map<std::string, std::string>& values);
inline void ReportDanmuSwitchEnable() { Record(L"ReportDanmuSwitchEnable"); }
inline void ReportPageDetailExposure(DWORD ms) { Record(L"ReportPageDetailExposure", {ms}); }
inline void ReportNewPageDetailExposure(DWORD ms) { Record(L"ReportNewPageDetailExposure", {ms}); }

// Uploads that log and answers how that went. The place is the caller's.
CString RunUploadLogProcess(HWND window, BOOL quiet, const wchar_t* logName, LogLevel level, const wchar_t* file, int line, const wchar_t* function, int value = 0, const wchar_t* a = L"", const wchar_t* b = L"");
inline void ReportWhitelistUploadLogInfo(const CString& guid, const CString& vuid, const CString& result) {
    Record(L"ReportWhitelistUploadLogInfo", {guid, vuid, result});
}

// clang-format on

// Compact JSON in UTF-8.
std::string GetStringFromJsonNode(const Json::Value& node);

}  // namespace business
