// The strip with the cameras of a live.
#pragma once

class IPlayerCameras {
public:
    virtual void ClearMultiCamera() = 0;  // the live does not run

protected:
    ~IPlayerCameras() = default;
};
