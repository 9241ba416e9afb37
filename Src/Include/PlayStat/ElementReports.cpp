/*
 * Hands named report parameters for a UI element to the client's data-report object. The public
 * functions choose the pairs, for a button of the bottom or top bar or for an advertisement, and
 * Describe puts the page id in front and sets the policy. Without a data-report object the call
 * has no effect.
 */
#include "Src/Include/PlayStat/ElementReports.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"

namespace {

using Parameters = std::vector<std::pair<CString, CString>>;

void Describe(IYWElement* element, ReportPolicy policy, Parameters parameters) {
    IDataReport* const report = GetDataReport();
    if (!report) return;
    parameters.insert(parameters.begin(), {L"pgid", L"page_detail_left"});
    report->SetElementReport(element, {.flag = 1,
                                       .policy = policy,
                                       .secondPolicy = policy == ReportPolicy::Exposure ? kSecondPolicyOfExposure : 0,
                                       .parameters = std::move(parameters)});
}

Parameters DescribeButton(const wchar_t* bar, const CString& title, const CString& status, const CString& remark) {
    // The video ids are read at the time of the call, so the pairs describe the video that is
    // current then, not at a later click.
    return {{L"mod_id", bar},
            {L"title", title},
            {L"status", status},
            {L"remark", remark},
            {L"cid", business::ZV_GetIDFromIAllVideoInfo(L"cid")},
            {L"vid", business::ZV_GetIDFromIAllVideoInfo(L"vid")}};
}

}  // namespace

void SetElementReportParams(IYWElement* element, const CString& title, const CString& status, ReportPolicy policy,
                            const CString& remark) {
    Describe(element, policy, DescribeButton(L"bottom", title, status, remark));
}

void TagButtonExposure(IYWElement* element, const CString& title, const CString& status, const CString& remark) {
    Describe(element, ReportPolicy::Exposure, DescribeButton(L"top", title, status, remark));
}

void TagAdExposure(IYWElement* element, const std::array<CString, 5>& texts) {
    // The texts are told apart by position alone; a caller that fills the array in another order
    // still compiles but reports values under the wrong keys.
    const auto& [ptag, task, cube, subTask, trace] = texts;
    Describe(element, ReportPolicy::Exposure,
             {{L"business", L"starlane"},
              {L"ptag", ptag},
              {L"task_id", task},
              {L"f_cubeid", cube},
              {L"sub_task_id", subTask},
              {L"f_traceid", trace}});
}
