#include "Client/Mercato/Danmu.h"

#include "Client/Viduvade/DanmuRenderer.h"

namespace business {

using Standin::Record;

void ReportNativeDanmuOpenEnable(bool open) {
    Record(L"ReportNativeDanmuOpenEnable", {open});
    Standin::SetAnswer(L"GetIsDanmuSwitchOpen", open);
    DanmuRenderer::Get().SetOpen(open);
}

void SendDanmuSetting(const std::string& json) {
    Record(L"SendDanmuSetting", {json});
    DanmuRenderer::Get().SetSettings(json);
}

void SendDanmuData(const std::string& json) {
    Record(L"SendDanmuData", {json.size()});  // the texts are too long and too many to keep
    DanmuRenderer::Get().AddSegment(json);
}

void SendInstantDanmuData(const std::string& json) {
    Record(L"SendInstantDanmuData", {json});
    DanmuRenderer::Get().AddLead(json);
}

}  // namespace business
