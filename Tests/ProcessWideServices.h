#pragma once

#include "Src/Controls/ImageCommonManager.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"

// What stays until the process ends, once a player has needed it, is not left behind by that player.
inline void StartProcessWideServices() {
    WhitelistUploadLogMgr::GetInstance().CheckUploadLog(UploadLogEvent::AtOnce);
    ZVImageCommonManager::GetInstance();
}
