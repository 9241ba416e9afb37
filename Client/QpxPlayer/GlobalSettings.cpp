#include "Client/QpxPlayer/GlobalSettings.h"

#include "Windows/Standin.h"

namespace {

IQpxGlobalSettingMgr* GetManager() {
    static IQpxGlobalSettingMgr manager;
    return &manager;
}

const bool registered =
    (Standin::RegisterModule(L"QpxPlayer.dll", {{"GetQpxGlobalSettingMgr", reinterpret_cast<void*>(&GetManager)}}, {}), true);

}  // namespace
