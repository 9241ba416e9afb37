// Reports of what the user sees and clicks.
#pragma once

#include "Client/Corva/Corva.h"
#include "Windows/Text.h"

constexpr const wchar_t* kClickEvent = L"click";
constexpr const wchar_t* kExposureEvent = L"exposure";

// Reports of the player's own page tell whether it is in mini mode.
void ReportClickExposure(const CString& page, const CString& subPage, const CString& module, const CString& element,
                         const CString& eventType, const CString& extra);

// A window, a mode or a button of the player has come into sight.
void ReportExposure(const CString& element);

// A click on the bottom bar or on what belongs to it.
void ReportPlayControlClick(const CString& element);

// Where a window's reports belong.
struct ReportPageInfo {
    void Report(const CString& element, const CString& eventType, const CString& extra) const {
        ReportClickExposure(page, subPage, module, element, eventType, extra);
    }

    CString page, subPage, module;
};

// Lost while the client keeps no statistics.
void ReportStatistic(StatisticKind kind, const std::wstring& query);

// A numbered action of the user. Details are further pairs, each after its "&".
void ReportActionId(DWORD id, const std::wstring& details = {});
void ReportActionValue(DWORD id, DWORD value);

// The token that a query to the reporting platform carries beside its report id; empty for an unknown id. The tokens are
// delivered in "ReportTokens.ini" beside the module.
CString GetReportToken(const CString& reportId);
