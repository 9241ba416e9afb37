#include "Src/Include/PlayStat/ElementReports.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"

namespace {

void Describe(const wchar_t* bar, IYWElement* element, const CString& title, const CString& status, ReportPolicy policy,
              const CString& remark) {
    IDataReport* const report = GetDataReport();
    if (!report) return;
    report->SetElementReport(element, {.flag = 1,
                                       .policy = policy,
                                       .secondPolicy = policy == ReportPolicy::Exposure ? kSecondPolicyOfExposure : 0,
                                       .parameters = {{L"pgid", L"page_detail_left"},
                                                      {L"mod_id", bar},
                                                      {L"title", title},
                                                      {L"status", status},
                                                      {L"remark", remark},
                                                      {L"cid", business::ZV_GetIDFromIAllVideoInfo(L"cid")},
                                                      {L"vid", business::ZV_GetIDFromIAllVideoInfo(L"vid")}}});
}

}  // namespace

void SetElementReportParams(IYWElement* element, const CString& title, const CString& status, ReportPolicy policy,
                            const CString& remark) {
    Describe(L"bottom", element, title, status, policy, remark);
}

void TagButtonExposure(IYWElement* element, const CString& title, const CString& status, const CString& remark) {
    Describe(L"top", element, title, status, ReportPolicy::Exposure, remark);
}
