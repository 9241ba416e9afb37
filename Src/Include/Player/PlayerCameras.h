// The strip with the cameras of a live.
#pragma once

#include "Windows/Types.h"

class IPlayerCameras {
public:
    virtual void ClearMultiCamera() = 0;  // the live does not run

    // For a page bar, with its button's rectangle in screen pixels. Without `show` the strip stays while the pointer is on it.
    virtual void ShowMultiCameraPanel(bool show, const RECT& button) = 0;
    virtual bool IsMultiCameraWndVisible() const = 0;

protected:
    ~IPlayerCameras() = default;
};
