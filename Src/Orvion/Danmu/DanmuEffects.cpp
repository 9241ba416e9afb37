#include "Src/Orvion/Danmu/DanmuEffects.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"
#include "Client/Streamhost/PlayControl.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

using namespace ZVLQLogic;

namespace {

// Effects are used whatever the error code says.
void SendEffects(int error, const EffectConfig* config) {
    LogInfo(L"errorCode={}", error);
    if (!config) return LogInfo(L"spLQDMEffectConfigRspInfo empty");
    if (config->effects.empty()) return LogInfo(L"spLQDMEffectConfigRspInfo->vec_effects empty");

    Json::Value root;
    root["danmu_key"] = config->danmuKey;
    for (const Effect& effect : config->effects) {
        Json::Value& item = root["effects"].append({});
        item["start_time"] = Json::Int64{effect.startTime};
        item["ent_time"] = Json::Int64{effect.endTime};  // as the renderer spells it
        item["effect_url"] = effect.url;
        Json::Value& resources = item["effect_resources"];
        for (const EffectResource& resource : effect.resources) {
            Json::Value& entry = resources.append({});
            entry["type"] = resource.type;
            entry["url"] = resource.url;
        }
    }
    business::SendDanmuEffectData(WriteIndentedJson(root));
}

}  // namespace

DanmuEffects::DanmuEffects() {
    if (const auto create = FindExport<CreateEffectConfigRequest>(L"LQDataPlugin.dll", "CreateLQDMEffectConfigRequest"))
        m_request = create(SendEffects);
}

void DanmuEffects::Request() const {
    if (!m_request || !business::GetIsDanmuSwitchOpen()) return;
    CComPtr<ILiveMediaInfo> info;
    if (ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->GetLiveMediaInfo(&info);
    CComBSTR key;
    if (info) info->GetDanmuKey(&key);
    if (!key.IsEmpty()) m_request->Request(key.Text(), L"2.1.5");
}
