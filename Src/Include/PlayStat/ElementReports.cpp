#include "Src/Include/PlayStat/ElementReports.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"

void SetElementReportParams(IYWElement* element, const CString& title, const CString& status, ReportPolicy policy,
                            const CString& remark) {
    IDataReport* const report = GetDataReport();
    if (!report) return;
    report->SetElementReport(element, {.policy = policy,
                                       .parameters = {{L"pgid", L"page_detail_left"},
                                                      {L"mod_id", L"bottom"},
                                                      {L"title", title},
                                                      {L"status", status},
                                                      {L"remark", remark},
                                                      {L"cid", business::ZV_GetIDFromIAllVideoInfo(L"cid")},
                                                      {L"vid", business::ZV_GetIDFromIAllVideoInfo(L"vid")}}});
}
