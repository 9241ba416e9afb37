// The module's way to the controller of the danmu renderer.
#pragma once

#include "Client/Viduvade/DanmukuController.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

// Null while its library is missing.
inline IDanmukuController* GetDanmukuController() {
    const auto getInstance = FindExport<GetDanmukuControllerInstance>(L"Viduvade.dll", "ZV_GetDanmukuControllerInstance");
    return getInstance ? getInstance() : nullptr;
}
