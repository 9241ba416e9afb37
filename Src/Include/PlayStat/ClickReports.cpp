/*
 * Sends click, exposure and action reports to the client's statistics object and looks up the
 * tokens for known report ids. The small helpers fill in fixed fields and end in
 * ReportClickExposure or ReportStatistic, which both drop the report when there is no statistics
 * object. ReportClickExposure also rewrites some fields before it sends them, so the values a
 * caller passes may differ from those reported.
 */
#include "Src/Include/PlayStat/ClickReports.h"

#include "Client/Corva/Corva.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Configuration.h"
#include "Windows/Files.h"

namespace {

// Their exposures are numbered.
bool IsSequencedExposure(const CString& page, const CString& element) {
    if (page == L"player") return element == L"orvion_userenter";
    // On this page everything except "all_channel" is numbered, while on "player" a single element
    // is.
    if (page == L"channel_page") return !(element == L"all_channel");
    return page == L"client" || page == L"channel_list_page" || page == L"search" || page == L"usercenter";
}

constexpr const wchar_t* kReportIds[] = {
    L"z7d00002772", L"z9900002781", L"zdf00002780", L"z4c00002787", L"z6d00002788", L"z4400004139", L"z3a00004585",
    L"zbf00004818", L"ze300004656", L"z7500005069", L"zf000005395", L"z1000005739", L"zbb00005783", L"zeb00006359",
    L"zd200006790", L"z8e00006809", L"z7000006903", L"za500004657", L"z0500008751", L"0b200079787", L"z2f00004954",
    L"zae00004896", L"ze800004940", L"z9000006619", L"z5300004500", L"z5300002782", L"ze900002800", L"z7600005522",
    L"z4b00005063", L"za800005053", L"zf100004644", L"z9f00004863", L"zef00006167", L"z3100005957", L"z1000005958",
};

}  // namespace

void ReportClickExposure(const CString& page, const CString& subPage, const CString& module, const CString& element,
                         const CString& eventType, const CString& extra) {
    IStatistic* const statistic = GetStatisticInst();
    if (!statistic) return;

    CString sentSubPage = subPage, sentElement = element, sentExtra = extra;
    if (page == L"player" && subPage == L"player") {
        sentSubPage = GetMiniModeGStatus() ? L"player_minimode" : L"player_normalmode";
        // The extra "player" stands for the current mode: ReportPlayControlClick in mini mode
        // sends "player_minimode" both as sub page and as extra.
        if (eventType == kClickEvent && extra == L"player") sentExtra = sentSubPage;
    }
    if (eventType == kExposureEvent) {
        if (IsSequencedExposure(page, element)) {
            static int64_t sequence = 0;
            // One count runs through all numbered pages, from 0 in each process. This path returns
            // before the swap below, so element and extra go out as the caller gave them.
            statistic->ReportSequencedExposure(page, sentSubPage, module, element, eventType, extra,
                                               std::to_wstring(sequence++).c_str());
            return;
        }
        // An exposure without extra carries its name there instead: ReportExposure(L"x") sends an
        // empty element and the extra "x".
        if (extra.IsEmpty()) std::swap(sentElement, sentExtra);
    }
    statistic->ReportClickExposure(page, sentSubPage, module, sentElement, eventType, sentExtra);
}

void ReportExposure(const CString& element) {
    ReportClickExposure(L"player", L"", L"", element, kExposureEvent, L"");
}

void ReportPlayControlClick(const CString& element) {
    ReportClickExposure(L"player", L"player", L"play_control_area", element, kClickEvent, L"player");
}

void ReportStatistic(StatisticKind kind, const std::wstring& query) {
    if (IStatistic* const statistic = GetStatisticInst()) statistic->ReportItem(kind, query.c_str());
}

void ReportActionId(DWORD id, const std::wstring& details) {
    // The details follow the id directly, so they need their own "&": ReportActionValue(5, 2)
    // gives "cmd=190&actionid=5&actionvalue=2".
    ReportStatistic(StatisticKind::Action, FormatText(L"cmd=190&actionid={}{}", id, details));
}

void ReportActionValue(DWORD id, DWORD value) {
    ReportActionId(id, FormatText(L"&actionvalue={}", value));
}

CString GetReportToken(const CString& reportId) {
    // An id outside the table ends here, before the file is read.
    if (std::find(std::begin(kReportIds), std::end(kReportIds), reportId) == std::end(kReportIds)) return {};
    const CString path = GetDeploymentText(L"ReportTokens", base::GetModuleFolder() + L"ReportTokens.ini");
    CString token;
    base::GetKeyValue(FromUtf8(ReadWholeFile(path)).c_str(), reportId + L"=", token, L'\n');
    return token.Trim();
}
