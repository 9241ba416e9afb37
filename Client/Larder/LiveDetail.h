// Details of live programmes.
#pragma once

#include "Windows/Text.h"

#include <memory>

struct LiveDetailRecord {
    int status = 2;  // 1 not started, 3 ended, any other running
    bool fanSupport = false;
    CString cornerPicture;  // address of the picture beside the title
    float cornerRatio = 1;  // its width to its height
};

// Null for an unknown programme.
std::shared_ptr<const LiveDetailRecord> QueryLiveDetail(const wchar_t* pid);

namespace Standin {
void SetLiveDetail(const std::wstring& pid, LiveDetailRecord record);
}
