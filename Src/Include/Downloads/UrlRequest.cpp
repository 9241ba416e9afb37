/*
 * Starts HTTP requests and wraps the caller's completion, so that an answer which was not
 * cancelled is timed, reported, logged on failure and then handed over. BeginRequest builds two
 * layers: finished only picks the thread, and complete does the work there. The flag shared with
 * LQUrlTaskVisitor lets Cancel silence even an answer that is already queued.
 */
#include "Src/Include/Downloads/UrlRequest.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Windows/Messages.h"

#include <strings.h>

namespace UtilLQ::Network {
namespace {

void LogFailure(const std::string& url, const LQ::Response& response) {
    constexpr std::string_view kCookie = "Set-Cookie";
    webinterface::ReplyData record;
    for (const std::string& line : response.headers) {
        // Header names may come in any case. Of a cookie line only the name is logged, not the
        // value.
        const bool isCookie = strncasecmp(line.c_str(), kCookie.data(), kCookie.size()) == 0;
        record["header"].append(isCookie ? std::string(kCookie) : GetLoggedUrl(line));  // a line may hold an address
    }
    LogInfo(L"url={}, errcode.major={},errcode.other={}, header={} ", GetLoggedUrl(url), response.error, response.status,
            WriteJson(record));
}

}  // namespace

bool IsHttpDnsEnabled() {
    // Both settings must be other than 0; each counts as 1 when it is missing.
    static const bool enabled =
        GetConfigDword(L"httpdns", L"enable", 1, ConfigStore::Delivered) != 0 && GetConfigDword(L"httpdns", L"enable", 1) != 0;
    return enabled;
}

std::string GetLoggedUrl(const std::string& url) {
    // Without a '?' find gives npos and the whole text is returned; a/b?c=1 becomes a/b.
    return url.substr(0, url.find('?'));
}

void LQUrlTaskVisitor::Cancel() {
    if (!m_task) return;
    *m_cancelled = true;
    // The flag is set before this, so a completion that starts during the call already finds it.
    m_task->Cancel();
}

LQUrlTaskVisitor BeginRequest(LQ::Request request, CompletionThread thread, std::function<void(const LQ::Response&)> completion,
                              const std::string& reportText1, const std::string& reportText2) {
    request.httpDns = IsHttpDnsEnabled();
    const auto cancelled = std::make_shared<std::atomic<bool>>(false);
    // start is taken now and compared in the completion, so the reported time includes any wait
    // for the chosen thread.
    auto complete = [=, module = HoldModule(), url = request.url, start = GetTickCount64()](const LQ::Response& response) {
        if (*cancelled) return;
        const bool failed = response.error != LQ::Error::None;
        business::CgiHttpRequestStatusInfo info{.url = url,
                                                .headers = response.headers,
                                                .error = static_cast<int>(response.error),
                                                .status = failed ? response.status : 200,
                                                .elapsedMs = static_cast<int64_t>(GetTickCount64() - start),
                                                .offline = !base::GetOnLine(),
                                                .text1 = reportText1,
                                                .text2 = reportText2};
        LQ_MainThread_Dispatch(HoldingModule([info = std::move(info)] { business::ReportHttpCgiRequestStatus(info); }));
        if (failed) LogFailure(url, response);
        completion(response);
    };
    // The dispatched lambdas copy the response, because the reference need not hold once the
    // library's call has returned.
    auto finished = [thread, complete = std::move(complete)](const LQ::Response& response) {
        if (thread == CompletionThread::Library)
            complete(response);
        else if (thread == CompletionThread::Main)
            LQ_MainThread_Dispatch([=] { complete(response); });
        else
            LQ_WorkThread_Dispatch([=] { complete(response); });
    };
    return {LQ::StartRequest(std::move(request), std::move(finished)), cancelled};
}

}  // namespace UtilLQ::Network
