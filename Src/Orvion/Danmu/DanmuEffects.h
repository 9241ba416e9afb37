// Fetches the effects that belong to the danmu of the video, and hands them to the renderer.
#pragma once

#include "Client/LQDataPlugin/EffectConfig.h"

class DanmuEffects {
public:
    DanmuEffects();

    // Only while the user's switch is on.
    void Request() const;

private:
    std::unique_ptr<ZVLQLogic::ILQDMEffectConfigRequest> m_request;  // null without the plug-in
};
