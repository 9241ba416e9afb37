#include "Client/LQDataPlugin/EffectConfig.h"

#include "Client/Answers.h"
#include "Windows/Standin.h"

using namespace ZVLQLogic;

namespace {

EffectConfig& KnownConfig() {
    static EffectConfig config;
    return config;
}

class EffectConfigRequest final : public ILQDMEffectConfigRequest {
public:
    explicit EffectConfigRequest(EffectConfigFinished finished)
        : m_finished(std::make_shared<EffectConfigFinished>(std::move(finished))) {}

    void Request(const std::wstring& danmuKey, const std::wstring& version) override {
        Standin::Record(L"RequestEffectConfig", {danmuKey, version});
        Standin::PostTask([key = ToUtf8(danmuKey), finished = std::weak_ptr(m_finished)] {
            const bool known = key == KnownConfig().danmuKey;
            if (const auto stillWanted = finished.lock()) (*stillWanted)(known ? 0 : 1, known ? &KnownConfig() : nullptr);
        });
    }

private:
    std::shared_ptr<EffectConfigFinished> m_finished;
};

std::unique_ptr<ILQDMEffectConfigRequest> Create(EffectConfigFinished finished) {
    return std::make_unique<EffectConfigRequest>(std::move(finished));
}

const bool registered =
    (Standin::RegisterModule(L"LQDataPlugin.dll", {{"CreateLQDMEffectConfigRequest", reinterpret_cast<void*>(&Create)}}, {}),
     true);

}  // namespace

void Standin::SetEffectConfig(EffectConfig config) {
    KnownConfig() = std::move(config);
}
