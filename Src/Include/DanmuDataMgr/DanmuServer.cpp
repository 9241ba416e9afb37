/*
 * Fills a configured address template and begins the request with the timeouts, completion thread
 * and report text of its kind. The public functions choose kind and address; Begin does the rest
 * and reduces each outcome to a body or null. A caller therefore has one failure path, whether the
 * request broke off or could not begin.
 */
#include "Src/Include/DanmuDataMgr/DanmuServer.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/UrlText.h"

namespace DanmuServer {
namespace {

using UtilLQ::Network::CompletionThread;

// The timeouts are functions, so the table can be constant while the values are read anew for each
// request.
struct Kind {
    int (*getTimeout)();
    int (*getAttemptTimeout)();
    CompletionThread thread;
    const char* reportText;
};
constexpr Kind kIndex{business::GetDanmuRequestTotalTimeout, business::GetDanmuSingleRequestStrategyTimeout,
                      CompletionThread::Main, ""};
constexpr Kind kSegment{business::GetDanmuRequestTotalTimeout, business::GetDanmuSingleRequestStrategyTimeout,
                        CompletionThread::Library, "0"};
constexpr Kind kPreDownload{business::GetDanmuPreRequestTotalTimeout, business::GetDanmuSinglePreRequestStrategyTimeout,
                            CompletionThread::Worker, "1"};

Task Begin(const Kind& kind, const std::optional<CString>& url, Horse horse, const Completion& completion) {
    const std::string domain = ToUtf8(GetDeploymentText(L"WebDomain").Str());
    Task task;
    if (url && domain.empty()) LogError(L"no web domain is configured");
    if (url && !domain.empty()) {
        // The body handed on is a pointer into the response, so a completion must copy what it
        // wants to keep after it returns.
        task = UtilLQ::Network::BeginRequest(
            {.url = ToUtf8(url->Str()),
             .headers = {"Referer: " + domain, "origin: " + domain, "Content-Type: application/json"},
             .timeoutMs = kind.getTimeout(),
             .attemptTimeoutMs = kind.getAttemptTimeout()},
            kind.thread,
            [=](const LQ::Response& response) { completion(response.error == LQ::Error::None ? &response.body : nullptr); },
            horse == Horse::Second ? "1" : "0", kind.reportText);
    }
    // Reached without an address, without a domain, or when the request got no id. The failure is
    // dispatched instead of called here, so that a caller on the main thread can first add the
    // task to its race; Lose compares failures with the tasks added.
    if (task.GetTaskId() == 0) LQ_MainThread_Dispatch([=] { completion(nullptr); });
    return task;
}

std::optional<CString> GetSegmentUrl(const CString& vid, const std::string& name) {
    return FillUrlTemplate(GetLiveServerUrl(L"VOD_DANMU_SEGMENT_REQUEST"), EncodeId(vid), name);
}

}  // namespace

Task RequestIndex(const CString& vid, Horse horse, Completion completion) {
    return Begin(kIndex, FillUrlTemplate(GetLiveServerUrl(L"VOD_DANMU_REQUEST"), EncodeId(vid)), horse, completion);
}

Task RequestSegment(const CString& vid, const std::string& name, Horse horse, Completion completion) {
    return Begin(kSegment, GetSegmentUrl(vid, name), horse, completion);
}

// Uses the same address as RequestSegment, but its own timeouts, and always runs as the first
// horse.
Task PreDownloadSegment(const CString& vid, const std::string& name, Completion completion) {
    return Begin(kPreDownload, GetSegmentUrl(vid, name), Horse::First, completion);
}

}  // namespace DanmuServer
