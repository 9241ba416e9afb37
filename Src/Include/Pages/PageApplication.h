#pragma once

#include "Src/Include/Pages/PXAppComponent.h"
#include "Src/Include/Player/PlayerFeature.h"

// The player's shared page application: `m_player.Require<PageApplication>().GetAppComponent()`. It is made before all other
// features and ends after them.
class PageApplication final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;
    const std::shared_ptr<PXAppComponent>& GetAppComponent() const { return m_app; }

private:
    void OnClosed() override;

    const std::shared_ptr<PXAppComponent> m_app = std::make_shared<PXAppComponent>();
};
