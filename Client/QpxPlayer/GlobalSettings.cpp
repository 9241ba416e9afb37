/*
 * Registers the player kit's one settings object under its export name.
 */
#include "Client/QpxPlayer/GlobalSettings.h"

#include "Client/SharedObject.h"

namespace {

const bool registered = ExportManager<IQpxGlobalSettingMgr>(L"QpxPlayer.dll", "GetQpxGlobalSettingMgr");

}  // namespace
