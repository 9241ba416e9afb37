#pragma once

#include "Client/Mercato/Mercato.h"

enum class Exposure { Begins, Ends };

// For what floats over the bottom bar; the title is UTF-8.
inline void ReportFloatExposure(const char* title, Exposure moment) {
    business::VideoReportEventSafety(
        moment == Exposure::Ends ? "dt_imp_end" : "dt_imp",
        {{"dt_pgid", "page_detail_left"}, {"dt_eid", "hover"}, {"pgid", "page_detail_left"}, {"eid", "hover"}, {"title", title}});
}
