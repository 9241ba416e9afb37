#include "Client/Mercato/Mercato.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#include <json/writer.h>
#include <deque>
#include <sstream>

namespace {

// When the last frames were painted.
std::deque<uint64_t>& FrameTimes() {
    static std::deque<uint64_t> times;
    return times;
}

std::string JoinValues(const std::map<std::string, std::string>& values) {
    std::string text;
    for (const auto& [key, value] : values) text += (text.empty() ? "" : "&") + key + '=' + value;
    return text;
}

// In small letters; empty unless it is a plain name, so that no browser can read the address in another way.
std::wstring HostOf(const wchar_t* url) {
    if (!business::IsHttpProtocol(url)) return {};
    std::wstring host = CString(url).MakeLower().Str();
    host.erase(0, host.find(L"//") + 2);
    host = host.substr(0, host.find_first_of(L"/?#"));
    if (const size_t colon = host.find(L':'); colon != host.npos && base::IsNumber(host.c_str() + colon + 1)) host.erase(colon);
    return host.find_first_not_of(L"abcdefghijklmnopqrstuvwxyz0123456789.-_") == host.npos ? host : L"";
}

}  // namespace

namespace business {

CComPtr<IYWWnd> GetZelvanPlayerDlgIYWWnd() {
    return static_cast<IYWWnd*>(GetPropW(GetZelvanPlayerDlgHwnd(), L"ZELVANPLAYER_DLG_IYWWIN"));
}
CComPtr<IYWFrame> GetZelvanPlayerContainerIYWFrame() {
    return static_cast<IYWFrame*>(GetPropW(GetZelvanPlayerDlgHwnd(), L"ZELVANPLAYER_CONTAINER"));
}
CComPtr<IYWFrame> GetZelvanMainContainerIYWFrame() {
    return static_cast<IYWFrame*>(GetPropW(GetZelvanPlayerDlgHwnd(), L"ZELVANPLAYER_MainContainerWrapper"));
}
CComPtr<IYWWnd> GetZelvanDlgIYWWnd() {
    return static_cast<IYWWnd*>(GetPropW(GetZelvanDlgHwnd(), L"ZELVAN_DLG_IYWWIN"));
}

void BringZelvanDlgPopupWindowNotTopMost(HWND window) {
    base::BringWndToTop(window);
}

void StoreDesktopPendantTipWndShowCount() {
    const int count = GetAnswer(L"DesktopPendantTipWndShowCount", 0) + 1;
    SetAnswer(L"DesktopPendantTipWndShowCount", count);
    if (count >= 3) StoreDesktopPendantTipWndNeverShow();
}

CString ZV_GetTitle() {
    const auto video = GetCurrentVideo();
    return video ? video->title : CString();
}

bool ZV_CheckChid(const wchar_t* chid) {
    const auto video = GetCurrentVideo();
    return video && !video->chid.IsEmpty() && video->chid == chid;
}

CString GetUserIniFilePath() {
    return GetAppDataPath() + L"user.ini";
}

bool IsHttpProtocol(const wchar_t* url) {
    const std::wstring start = CString(url).Left(8).MakeLower().Str();
    return start.starts_with(L"http://") || start.starts_with(L"https://");
}

bool CheckURLIsInWhiteList(const wchar_t* url) {
    const std::wstring host = L'.' + HostOf(url);
    std::wistringstream list(GetAnswer(L"UrlWhiteList", CString()).MakeLower().Str());
    for (std::wstring domain; std::getline(list, domain, L',');) {
        if (!domain.empty() && host.ends_with(L'.' + domain)) return true;
    }
    return false;
}

void RecordUserPlayerWndSize(SIZE size) {
    SetAnswer(L"UserPlayerWndWidth", size.cx);
    SetAnswer(L"UserPlayerWndHeight", size.cy);
}

SIZE ReadRecordUserPlayerWndSize() {
    return {GetAnswer(L"UserPlayerWndWidth", 0), GetAnswer(L"UserPlayerWndHeight", 0)};
}

void CollectZelvanPlayerDlgDrawFrame() {
    constexpr uint64_t kLongestQuestion = 60'000;
    std::deque<uint64_t>& times = FrameTimes();
    times.push_back(GetTickCount64());
    while (times.front() + kLongestQuestion < times.back()) times.pop_front();
}

double GetZelvanPlayerDlgPreSecAverageFps(int seconds) {
    if (seconds <= 0) return 0;
    const uint64_t now = GetTickCount64(), span = uint64_t{1000} * static_cast<uint64_t>(seconds);
    const auto frames = std::count_if(FrameTimes().begin(), FrameTimes().end(), [&](uint64_t time) { return now - time < span; });
    return static_cast<double>(frames) / seconds;
}

CString GetFormatBtnText(const wchar_t* definition) {
    static const std::map<std::wstring_view, const wchar_t*> kTexts{{L"sd", L"标清"},   {L"hd", L"高清"}, {L"shd", L"超清"},
                                                                    {L"fhd", L"1080P"}, {L"uhd", L"4K"},  {L"hdr10", L"HDR"}};
    if (!definition) return {};
    const auto found = kTexts.find(definition);
    return found == kTexts.end() ? definition : found->second;
}

void SetCommonInfo(const wchar_t* key, const wchar_t* value, int notify, IObserver* sender) {
    const std::wstring name = std::wstring(L"SetInfo_") + key;
    SetAnswer(name, value);
    const auto hub = notify ? CreateSibling<INotificationHub>() : nullptr;
    if (hub) hub->NotifyObservers(name.c_str(), value, sender);
}

void ReportHttpCgiRequestStatus(const CgiHttpRequestStatusInfo& info) {
    std::string headers;
    for (const std::string& line : info.headers) headers += line + '\n';
    Record(L"ReportHttpCgiRequestStatus",
           {info.url, info.error, info.status, info.elapsedMs, info.offline, info.text1, info.text2, headers, info.kind});
}

CString RunUploadLogProcess(HWND window, BOOL quiet, const wchar_t* logName, LogLevel level, const wchar_t* file, int line,
                            const wchar_t* function, int value, const wchar_t* a, const wchar_t* b) {
    Record(L"RunUploadLogProcess", {window, quiet, logName, level, file, line, function, value, a, b});
    return GetAnswer(L"RunUploadLogProcess", CString());
}

void VideoReportEventSafety(const std::string& event, const std::map<std::string, std::string>& values, int number) {
    Record(L"VideoReportEventSafety", {event, JoinValues(values), number});
}
void LogPlayStartEvent(const std::map<std::string, std::string>& values) {
    Record(L"LogPlayStartEvent", {JoinValues(values)});
}
void LogPlayEndEvent(const std::map<std::string, std::string>& values) {
    Record(L"LogPlayEndEvent", {JoinValues(values)});
}

std::string GetStringFromJsonNode(const Json::Value& node) {
    Json::StreamWriterBuilder writer;
    writer["commentStyle"] = "None";
    writer["indentation"] = "";
    writer["emitUTF8"] = true;
    return Json::writeString(writer, node);
}

}  // namespace business
