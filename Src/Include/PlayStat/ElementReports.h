// Describes the controls of the bars and their popups to the client's data-report object.
#pragma once

#include "Client/DataReport/DataReport.h"

#include <array>

// `title` names the control, such as "volume"; `status` is its state at the click, such as "1"; `remark` says more where the
// state is a text. With the ids of the current video. Nothing happens without a data-report object.
void SetElementReportParams(IYWElement* element, const CString& title, const CString& status, ReportPolicy policy,
                            const CString& remark = {});

// The same for a button of the top bar.
void TagButtonExposure(IYWElement* element, const CString& title, const CString& status, const CString& remark = {});

// The same for the advertisement there, with the texts for reports that came with it.
void TagAdExposure(IYWElement* element, const std::array<CString, 5>& texts);
