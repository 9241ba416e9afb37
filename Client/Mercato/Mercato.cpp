#include "Client/Mercato/Mercato.h"

#include "Client/Corva/Corva.h"
#include "Client/Nexa/NotificationHub.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#include <json/writer.h>
#include <deque>

namespace {

// When the last frames were painted.
std::deque<uint64_t>& FrameTimes() {
    static std::deque<uint64_t> times;
    return times;
}

}  // namespace

namespace business {

CComPtr<IYWWnd> GetZelvanDlgIYWWnd() {
    return static_cast<IYWWnd*>(GetPropW(GetZelvanDlgHwnd(), L"ZELVAN_DLG_IYWWIN"));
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

void SetCommonInfo(const wchar_t* key, const wchar_t* value) {
    const std::wstring name = std::wstring(L"SetInfo_") + key;
    SetAnswer(name, value);
    if (const auto hub = CreateSibling<INotificationHub>()) hub->NotifyObservers(name.c_str(), value);
}

void ReportHttpCgiRequestStatus(const CgiHttpRequestStatusInfo& info) {
    std::string headers;
    for (const std::string& line : info.headers) headers += line + '\n';
    Record(L"ReportHttpCgiRequestStatus",
           {info.url, info.error, info.status, info.elapsedMs, info.offline, info.text1, info.text2, headers});
}

void VideoReportEventSafety(const std::string& event, const std::map<std::string, std::string>& values) {
    std::string text;
    for (const auto& [key, value] : values) text += (text.empty() ? "" : "&") + key + '=' + value;
    Record(L"VideoReportEventSafety", {event, text});
}

std::string GetStringFromJsonNode(const Json::Value& node) {
    Json::StreamWriterBuilder writer;
    writer["commentStyle"] = "None";
    writer["indentation"] = "";
    writer["emitUTF8"] = true;
    return Json::writeString(writer, node);
}

}  // namespace business
