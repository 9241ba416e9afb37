// What the client's notification hub tells the player.
#pragma once

#include "Client/Nexa/NotificationHub.h"
#include "Windows/ComObject.h"

class CZelvanPlayerDlg;

class HubNotifications final : public IUnknownImpl<IObserver> {
public:
    explicit HubNotifications(CZelvanPlayerDlg& player);
    ~HubNotifications() override;  // leaves the hub

private:
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL flag) override;

    CZelvanPlayerDlg& m_player;
};
