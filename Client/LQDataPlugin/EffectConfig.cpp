#include "Client/LQDataPlugin/EffectConfig.h"

#include "Client/LQDataPlugin/PluginRequest.h"

using namespace ZVLQLogic;

namespace {

std::shared_ptr<const EffectConfig>& KnownConfig() {
    static auto config = std::make_shared<const EffectConfig>();
    return config;
}

class EffectConfigRequest final : public PluginRequest<ILQDMEffectConfigRequest> {
public:
    void Request(const std::pair<std::wstring, std::wstring>& danmuKeyAndVersion) override {
        const auto& [danmuKey, version] = danmuKeyAndVersion;
        Standin::Record(L"RequestEffectConfig", {danmuKey, version});
        AnswerLater([key = ToUtf8(danmuKey)](Callback& callback, bool succeeds) {
            const bool known = succeeds && key == KnownConfig()->danmuKey;
            callback.OnLQDMEffectConfigRequestFinish(known ? 0 : 1, known ? KnownConfig() : nullptr);
        });
    }
};

const bool registered = ExportRequest<ILQDMEffectConfigRequest, EffectConfigRequest>();

}  // namespace

void Standin::SetEffectConfig(EffectConfig config) {
    KnownConfig() = std::make_shared<const EffectConfig>(std::move(config));
}
