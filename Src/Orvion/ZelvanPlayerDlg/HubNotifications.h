// What the client's notification hub tells the player.
#pragma once

#include "Client/Nexa/NotificationHub.h"

class CZelvanPlayerDlg;

class HubNotifications {
public:
    explicit HubNotifications(CZelvanPlayerDlg& player);
    ~HubNotifications();  // leaves the hub

private:
    class Observer;
    CComPtr<Observer> m_observer;
};
