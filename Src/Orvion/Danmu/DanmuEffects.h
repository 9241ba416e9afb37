// Fetches the effects that belong to the danmu of the video, and hands them to the renderer.
#pragma once

#include "Client/LQDataPlugin/EffectConfig.h"

class DanmuEffects : private ZVLQLogic::ILQDMEffectConfigCallback {
public:
    DanmuEffects();

    // Only while the user's switch is on.
    void Request();

private:
    void OnLQDMEffectConfigRequestFinish(int error, std::shared_ptr<const ZVLQLogic::EffectConfig> config) override;

    const std::shared_ptr<ZVLQLogic::ILQDMEffectConfigRequest> m_request;  // null without the plug-in
};
