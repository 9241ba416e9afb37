// Whether pictures may be kept in the memory of the graphics card: the configuration says so at first, a notification later.
#pragma once

#include "Client/Nexa/NotificationHub.h"
#include "Windows/ComObject.h"

#include <atomic>

class ZVImageCommonManager final : public IUnknownImpl<IObserver> {
public:
    static ZVImageCommonManager& GetInstance();
    ZVImageCommonManager();
    ~ZVImageCommonManager() override;

    bool IsPaintGPUCacheDisabled() const { return m_cacheDisabled; }

    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL flag) override;

private:
    CComPtr<INotificationHub> m_hub;
    std::atomic<bool> m_cacheDisabled;
};
