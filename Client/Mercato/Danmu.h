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

// The renderer hears of a play only while the user's switch is on; of advertisements at all; and gets its segment anew when the
// network is back.
inline bool IsDanmuSwitchOptimizeEnable() { return Standin::GetAnswer(L"IsDanmuSwitchOptimizeEnable", false); }
inline bool IsDanmuAdOptimizeEnable() { return Standin::GetAnswer(L"IsDanmuAdOptimizeEnable", false); }
inline bool IsDanmuNetOptimizeEnable() { return Standin::GetAnswer(L"IsDanmuNetOptimizeEnable", false); }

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

// The renderer is a process of its own. Once it is up it says "NotifyCocosEngineReady" on the notification hub.
void LaunchCocosSubProcess();
void SendExitCocosProcessEvent(const std::string& text);
inline bool GetIsCocosEngineReady() { return Standin::GetAnswer(L"GetIsCocosEngineReady", false); }
inline void SetIsCocosEngineReady(bool ready) { Standin::SetAnswer(L"GetIsCocosEngineReady", ready); }
inline void SendAllMsgInMsgQueue() { Standin::Record(L"SendAllMsgInMsgQueue"); }  // what has waited for it

// What the client wants it to know.
inline int GetCocosFps() { return Standin::GetAnswer(L"GetCocosFps", 60); }
inline std::string GetDanmuFillUpConfigString() { return ToUtf8(Standin::GetAnswer(L"GetDanmuFillUpConfigString", std::wstring())); }
inline std::string GetTabInfoJsonString() { return ToUtf8(Standin::GetAnswer(L"GetTabInfoJsonString", std::wstring())); }
inline void SendCocosFpsEvent(const std::string& json) { Standin::Record(L"SendCocosFpsEvent", {json}); }
inline void SendDanmuFillUpConfig(const std::string& json) { Standin::Record(L"SendDanmuFillUpConfig", {json}); }
inline void SendDanmuReportTabInfoConfig(const std::string& text) { Standin::Record(L"SendDanmuReportTabInfoConfig", {text}); }
inline void SendDanmuRichData(const std::string& text) { Standin::Record(L"SendDanmuRichData", {text}); }
inline void SendDanmuEffectData(const std::string& json) { Standin::Record(L"SendDanmuEffectData", {json}); }
inline void NotifyCocosUpdateLoginInfo() { Standin::Record(L"NotifyCocosUpdateLoginInfo"); }

// Its picture.
inline void SendPlayerSizeChangeEvent(const std::string& json) { Standin::Record(L"SendPlayerSizeChangeEvent", {json}); }
void SendAdaptiveDisplayAreaConfig(const std::string& json);
inline void SendResetSharedHandleEvent(const std::string& text) { Standin::Record(L"SendResetSharedHandleEvent", {text}); }

// clang-format on

// The play; each carries {"cur_pos", "total_len"} in milliseconds.
void SendPlayerVidChangeEvent(const std::string& json);
void SendPlayerPlayEvent(const std::string& json);
void SendPlayerPauseEvent(const std::string& json);
void SendPlayerResumeEvent(const std::string& json);
void SendPlayerStopEvent(const std::string& json);
void SendPlayerTimeChangeEvent(const std::string& json);

// What it draws.
void SendDanmuSetting(const std::string& json);
void SendDanmuData(const std::string& json);         // the comments of a segment
void SendInstantDanmuData(const std::string& json);  // one that shows at once

}  // namespace business
