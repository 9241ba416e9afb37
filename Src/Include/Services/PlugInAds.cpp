#include "Src/Include/Services/PlugInAds.h"

#include "Client/Streamhost/PlugInAdvertising.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace {

IPlugInAdvertisingMgr* GetPlugInAds() {
    if (GetConfigInt(L"plug_in_advertising_repair_1", L"control_switch", 0, ConfigStore::Delivered) == 0) return nullptr;
    const auto getManager = FindExport<GetPlugInAdvertisingMgr>(L"Streamhost.dll", "GetPlugInAdvertisingMgr");
    return getManager ? getManager() : nullptr;
}

}  // namespace

bool IsPlayPosInPlugInAd(int position) {
    IPlugInAdvertisingMgr* const ads = GetPlugInAds();
    return ads && ads->IsPositionInAd(position);
}

int GetPlugInAdOffset(int position) {
    IPlugInAdvertisingMgr* const ads = GetPlugInAds();
    return ads ? ads->GetAdOffset(position) : 0;
}
