// What the business library knows about danmu, and its way to their renderer. Texts are UTF-8, mostly JSON.
#pragma once

#include "Client/Answers.h"

namespace business {

// clang-format off

// Switches; ask anew each time. Without the new renderer nothing is downloaded.
inline bool IsNewDanmuEnable() { return Standin::GetAnswer(L"IsNewDanmuEnable", false); }
inline bool IsRaceHorseEnable() { return Standin::GetAnswer(L"IsRaceHorseEnable", false); }
inline bool IsDanmuCustomConstructSegmentEnable() { return Standin::GetAnswer(L"IsDanmuCustomConstructSegmentEnable", false); }
inline bool IsDanmuRetryTimerEnable() { return Standin::GetAnswer(L"IsDanmuRetryTimerEnable", false); }
inline bool IsDanmuPreDownloadEnable() { return Standin::GetAnswer(L"IsDanmuPreDownloadEnable", false); }
inline bool IsDanmuPreDownloadRequestMoreEnable() { return Standin::GetAnswer(L"IsDanmuPreDownloadRequestMoreEnable", false); }

// Seconds.
inline int GetRaceHorseTimeout() { return Standin::GetAnswer(L"GetRaceHorseTimeout", 3); }
inline int GetDanmuRetryMaxIntervalTime() { return Standin::GetAnswer(L"GetDanmuRetryMaxIntervalTime", 16); }
inline int GetDanmuPreDownloadVidUpdateDiffTime() { return Standin::GetAnswer(L"GetDanmuPreDownloadVidUpdateDiffTime", 86400); }

// Milliseconds for a whole request and for one attempt of it.
inline int GetDanmuRequestTotalTimeout() { return Standin::GetAnswer(L"GetDanmuRequestTotalTimeout", 10000); }
inline int GetDanmuSingleRequestStrategyTimeout() { return Standin::GetAnswer(L"GetDanmuSingleRequestStrategyTimeout", 5000); }
inline int GetDanmuPreRequestTotalTimeout() { return Standin::GetAnswer(L"GetDanmuPreRequestTotalTimeout", 10000); }
inline int GetDanmuSinglePreRequestStrategyTimeout() { return Standin::GetAnswer(L"GetDanmuSinglePreRequestStrategyTimeout", 5000); }

// Segments.
inline int GetDanmuPreDownloadSegmentCount() { return Standin::GetAnswer(L"GetDanmuPreDownloadSegmentCount", 3); }
inline int GetDanmuPreDownloadRequestMoreCount() { return Standin::GetAnswer(L"GetDanmuPreDownloadRequestMoreCount", 3); }
inline int GetDanmuPreDownloadRequestMoreIntervalCount() { return Standin::GetAnswer(L"GetDanmuPreDownloadRequestMoreIntervalCount", 5); }
inline int GetDanmuPreDownloadParallelTaskCount() { return Standin::GetAnswer(L"GetDanmuPreDownloadParallelTaskCount", 2); }

// Reports.
struct CacheReport { std::string source, detail; };
inline void ReportDataFromCache(const CacheReport& report) { Standin::Record(L"ReportDataFromCache", {report.source, report.detail}); }
inline void ReportDanmuPublish() { Standin::Record(L"ReportDanmuPublish"); }

// The user's switch, as it was last reported.
inline bool GetIsDanmuSwitchOpen() { return Standin::GetAnswer(L"GetIsDanmuSwitchOpen", false); }
void ReportNativeDanmuOpenEnable(bool open);

// clang-format on

// For the renderer.
void SendDanmuSetting(const std::string& json);
void SendDanmuData(const std::string& json);         // the comments of a segment
void SendInstantDanmuData(const std::string& json);  // one that shows at once

}  // namespace business
