/*
 * Keeps one shared switch for the GPU cache, read from the configuration and then changed by the
 * notification that the constructor subscribes to.
 */
#include "Src/Controls/Images/ImageCommonManager.h"

#include "Client/Corva/Corva.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"

#include <cwchar>

ZVImageCommonManager& ZVImageCommonManager::GetInstance() {
    return GetModuleObject<ZVImageCommonManager>();
}

ZVImageCommonManager::ZVImageCommonManager()
    : m_hub(CreateSibling<INotificationHub>()), m_cacheDisabled(GetConfigInt(L"D2DFix", L"disblePaintGPUCache", 0) != 0) {
    if (m_hub) m_hub->AddObserver(L"OnSetDisblePaintGPUCache", this);
}

ZVImageCommonManager::~ZVImageCommonManager() {
    if (m_hub) m_hub->RemoveObserver(L"*", this);
}

HRESULT ZVImageCommonManager::Observe(BSTR, BSTR value, VARIANT_BOOL) {
    wchar_t* end = nullptr;
    const long number = value ? std::wcstol(value, &end, 10) : 0;
    // The whole text has to be a number other than 0: "1" disables the cache, "0", "1x" and a null
    // value enable it. On null, `end` is never read.
    m_cacheDisabled = number != 0 && *end == 0;
    return S_OK;
}
