/*
 * Asks the plug-in for the effects of the current danmu key and passes the answer to the renderer
 * as JSON. Request starts this and the callback finishes it; no result is stored in between. A
 * missing plug-in, a closed switch or an empty key ends it before anything is asked.
 */
#include "Src/Orvion/Danmu/DanmuEffects.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"
#include "Client/Streamhost/PlayControl.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/PluginRequest.h"

using namespace ZVLQLogic;

DanmuEffects::DanmuEffects() : m_request(CreatePluginRequest<ILQDMEffectConfigRequest>()) {}

// Effects are used whatever the error code says.
void DanmuEffects::OnLQDMEffectConfigRequestFinish(int error, std::shared_ptr<const EffectConfig> config) {
    LogInfo(L"errorCode={}", error);
    if (!config) return LogInfo(L"spLQDMEffectConfigRspInfo empty");
    if (config->effects.empty()) return LogInfo(L"spLQDMEffectConfigRspInfo->vec_effects empty");

    Json::Value root;
    root["danmu_key"] = config->danmuKey;
    for (const Effect& effect : config->effects) {
        // append returns a reference to the new element inside root, so filling item fills the
        // document itself.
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

void DanmuEffects::Request() {
    if (!m_request || !business::GetIsDanmuSwitchOpen()) return;
    CComPtr<ILiveMediaInfo> info;
    if (ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->GetLiveMediaInfo(&info);
    // Stays empty when there is no live media or no info, so the one test below covers these cases
    // too.
    CComBSTR key;
    if (info) info->GetDanmuKey(&key);
    if (key.IsEmpty()) return;
    // The callback is set first, so that it is in place whenever the answer comes.
    m_request->SetCallback(this);
    m_request->Request({key.Text(), L"2.1.5"});
}
