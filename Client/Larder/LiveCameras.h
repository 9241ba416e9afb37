// The cameras of a live programme.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <map>
#include <memory>

struct LiveCameraRecord {
    CString name{}, pictureUrl{}, sid{}, chid{}, cornerPictureUrl{};
    int cornerState = 0;  // 1 and 2 show the corner picture
};

struct LiveCameraInfo {
    std::map<int, LiveCameraRecord> cameras{};  // by index
    int refreshInterval = 0;                    // seconds
};

// The record is the receiver's own; null comes with an error.
using LiveCamerasCallback = std::function<void(int requestId, int error, std::shared_ptr<LiveCameraInfo> info)>;

struct ILiveCameraInfoMgr {
    // Answers the id of the request. `done` is called once, later, also when its owner is gone by then.
    virtual int RequestCameras(LiveCamerasCallback done, const wchar_t* dataKey, bool useCache) = 0;

protected:
    ~ILiveCameraInfoMgr() = default;
};
ILiveCameraInfoMgr* GetLiveCamaraInfoMgr();  // null while the answer of this name is false

namespace Standin {
void SetLiveCameras(const CString& dataKey, LiveCameraInfo info);
}
