// Advertisements that are part of the video itself.
#pragma once

#include <vector>

struct IPlugInAdvertisingMgr {
    virtual bool IsPositionInAd(int second) = 0;
    virtual int GetAdOffset(int second) = 0;  // seconds of advertisement before that position

protected:
    ~IPlugInAdvertisingMgr() = default;
};

// Export "GetPlugInAdvertisingMgr" of "Streamhost.dll".
using GetPlugInAdvertisingMgr = IPlugInAdvertisingMgr*();

namespace Standin {

struct PlugInAd {
    int start, length;  // seconds
};
void SetPlugInAds(std::vector<PlugInAd> ads);
bool HasPlugInAds();

}  // namespace Standin
