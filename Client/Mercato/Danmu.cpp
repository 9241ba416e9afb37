#include "Client/Mercato/Danmu.h"

#include "Client/Corva/Corva.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Windows/Standin.h"

namespace business {

using Standin::Record;

namespace {

void SendState(const wchar_t* event, const std::string& json, DanmuRenderState state) {
    Record(event, {json});
    DanmuRenderer::Get().SetState(state);
}

}  // namespace

void LaunchCocosSubProcess() {
    Record(L"LaunchCocosSubProcess");
    Standin::PostTask([] {
        const auto hub = CreateSibling<INotificationHub>();
        if (hub && !GetIsCocosEngineReady()) hub->NotifyObservers(L"NotifyCocosEngineReady", L"");
        PlayEngine::Main().AnnounceDanmuSwitch(CommandId::DanmuSwitch);
    });
}

void SendExitCocosProcessEvent(const std::string& text) {
    Record(L"SendExitCocosProcessEvent", {text});
    SetIsCocosEngineReady(false);
}

void SendPlayerVidChangeEvent(const std::string& json) {
    Record(L"SendPlayerVidChangeEvent", {json});
    DanmuRenderer::Get().BeginVideo();
    Standin::LoadDanmuStyleData();
}

void SendPlayerPlayEvent(const std::string& json) {
    SendState(L"SendPlayerPlayEvent", json, DanmuRenderState::Playing);
}

void SendPlayerPauseEvent(const std::string& json) {
    SendState(L"SendPlayerPauseEvent", json, DanmuRenderState::Paused);
}

void SendPlayerResumeEvent(const std::string& json) {
    SendState(L"SendPlayerResumeEvent", json, DanmuRenderState::Playing);
}

void SendPlayerStopEvent(const std::string& json) {
    SendState(L"SendPlayerStopEvent", json, DanmuRenderState::None);
}

void SendPlayerTimeChangeEvent(const std::string& json) {
    Record(L"SendPlayerTimeChangeEvent", {json});
}

void ReportNativeDanmuOpenEnable(bool open) {
    Record(L"ReportNativeDanmuOpenEnable", {open});
    Standin::SetAnswer(L"GetIsDanmuSwitchOpen", open);
    DanmuRenderer::Get().SetOpen(open);
}

void SendDanmuSetting(const std::string& json) {
    Record(L"SendDanmuSetting", {json});
    DanmuRenderer::Get().SetSettings(json);
}

void SendAdaptiveDisplayAreaConfig(const std::string& json) {
    Record(L"SendAdaptiveDisplayAreaConfig", {json});
    DanmuRenderer::Get().SetDisplayArea(json);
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
