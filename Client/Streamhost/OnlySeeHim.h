// The scenes of each star in the video that plays. The media control chooses a group and then skips all others.
#pragma once

#include "Windows/Text.h"

#include <memory>
#include <vector>

struct OnlySeeHimStar {
    CString name{}, pictureUrl{};
    CString localPicturePath{};  // the module writes it when it has fetched the picture
};

struct OnlySeeHimSegment {
    uint64_t start = 0, end = 0;  // seconds
};

struct OnlySeeHimStarGroup {
    int type = 1;  // 1, 2 or 3 stars
    std::vector<std::shared_ptr<OnlySeeHimStar>> stars{};
    std::vector<OnlySeeHimSegment> segments{};
};

struct OnlySeeHimGroupList {
    std::vector<OnlySeeHimStarGroup> groups;
    bool ready = false;
};

struct IOnlySeeHimMgr {
    static constexpr unsigned kNone = 0xFFFFFFFF;
    virtual OnlySeeHimGroupList GetStarGroupList() = 0;
    virtual unsigned GetSelectedIndex() = 0;

protected:
    ~IOnlySeeHimMgr() = default;
};

// Export "GetOnlySeeHimMgr" of "Streamhost.dll".
using GetOnlySeeHimMgrExport = IOnlySeeHimMgr*();
