// What the player kit knows about the computer.
#pragma once

#include "Client/Answers.h"

struct IQpxGlobalSettingMgr {
    bool IsHdrSupported() { return Standin::GetAnswer(L"IsHdrSupported", false); }
};

// Export "GetQpxGlobalSettingMgr" of "QpxPlayer.dll".
using GetQpxGlobalSettingMgrExport = IQpxGlobalSettingMgr*();
