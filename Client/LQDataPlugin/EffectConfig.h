// The effects that the danmu renderer plays at certain times of a video.
#pragma once

#include <memory>
#include <string>
#include <utility>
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

struct ILQDMEffectConfigCallback {
    virtual void OnLQDMEffectConfigRequestFinish(int error, std::shared_ptr<const EffectConfig> config) = 0;  // may be null

protected:
    ~ILQDMEffectConfigCallback() = default;
};

struct ILQDMEffectConfigRequest {
    using Callback = ILQDMEffectConfigCallback;
    static constexpr const char *CreateExport = "CreateLQDMEffectConfigRequest",
                                *DestroyExport = "DestroyLQDMEffectConfigRequest";

    virtual void Request(const std::pair<std::wstring, std::wstring>& danmuKeyAndVersion) = 0;
    virtual void SetCallback(Callback* callback) = 0;

protected:
    ~ILQDMEffectConfigRequest() = default;
};

}  // namespace ZVLQLogic

namespace Standin {
void SetEffectConfig(ZVLQLogic::EffectConfig config);
}
