// Details of live programmes.
#pragma once

#include "Windows/Text.h"

#include <array>
#include <memory>

struct LiveDetailRecord {
    int status = 2;  // 1 not started, 3 ended, any other running
    bool fanSupport = false;
    CString cornerPicture;  // address of the picture beside the title
    float cornerRatio = 1;  // its width to its height
    int kind = 0;           // 1: the first two ids are the cid and vid that it plays as; 3: the last two
    std::array<CString, 4> ids{};
    CString title{}, pid{};
    std::array<CString, 2> beforeTexts{}, afterTexts{};  // any of them takes the place of the placeholder
    CString pageUrl{};                                   // for the right panel
};

struct IDetailInfoMgr {
    std::shared_ptr<const LiveDetailRecord> QueryLiveDetail(const wchar_t* pid) const;  // null for an unknown programme
};

// Export "GetDetailInfoMgr" of "Larder.dll".
using GetDetailInfoMgrExport = IDetailInfoMgr*();

namespace Standin {
void SetLiveDetail(const std::wstring& pid, LiveDetailRecord record);
LiveDetailRecord GetLiveDetail(const std::wstring& pid);  // one that was set
}  // namespace Standin
