#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Streamhost/HiddenVideos.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

// Null while its library is missing.
inline IHideHighlight303Mgr* GetHideHighlight303Mgr() {
    const auto getManager = FindExport<GetHideHighlight303MgrExport>(L"Streamhost.dll", "GetHideHighlight303Mgr");
    return getManager ? getManager() : nullptr;
}

// Whether that is one of the hidden videos.
inline bool IsVidIn303Mode(const CString& vid) {
    if (vid.IsEmpty() || !GetConfigInt(L"hide_highlight_303", L"control_switch", 1, ConfigStore::Delivered)) return false;
    IHideHighlight303Mgr* const manager = GetHideHighlight303Mgr();
    return manager && manager->IsHideHighlightVid(vid);
}
