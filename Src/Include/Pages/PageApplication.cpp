/*
 * Relaunches the shared page application from OnClosed, provided that hot reload is enabled and
 * the component says its package was updated.
 */
#include "Src/Include/Pages/PageApplication.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"

void PageApplication::OnClosed() {
    if (!business::EnablePlayerHotReload() || !m_app->IsPackageUpdated()) return;
    LogInfo(L"Reload app");
    m_app->ReloadApp();
}

std::unique_ptr<PlayerFeature> MakePageApplication(IPlayerWindow& player) {
    return std::make_unique<PageApplication>(player);
}
