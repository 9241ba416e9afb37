// The effects that the danmu renderer plays at certain times of a video.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ZVLQLogic {

struct EffectResource {
    int type = 0;
    std::string url{};
};

struct Effect {
    int64_t startTime = 0, endTime = 0;
    std::string url{};
    std::vector<EffectResource> resources{};
};

struct EffectConfig {
    std::string danmuKey{};
    std::vector<Effect> effects{};
};

// Answers come later, on the user-interface thread, and not after its end.
struct ILQDMEffectConfigRequest {
    virtual ~ILQDMEffectConfigRequest() = default;
    virtual void Request(const std::wstring& danmuKey, const std::wstring& version) = 0;
};

// The configuration may be null.
using EffectConfigFinished = std::function<void(int error, const EffectConfig* config)>;

// Export "CreateLQDMEffectConfigRequest" of "LQDataPlugin.dll"; may answer null.
using CreateEffectConfigRequest = std::unique_ptr<ILQDMEffectConfigRequest>(EffectConfigFinished finished);

}  // namespace ZVLQLogic

namespace Standin {
void SetEffectConfig(ZVLQLogic::EffectConfig config);
}
