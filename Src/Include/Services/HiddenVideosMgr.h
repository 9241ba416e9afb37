#pragma once

#include "Client/Streamhost/HiddenVideos.h"
#include "Src/Include/Services/SharedServices.h"

// Null while its library is missing.
inline IHideHighlight303Mgr* GetHideHighlight303Mgr() {
    const auto getManager = FindExport<GetHideHighlight303MgrExport>(L"Streamhost.dll", "GetHideHighlight303Mgr");
    return getManager ? getManager() : nullptr;
}
