/*
 * Passes on the star groups of the playing video and the group that PlayEngine has chosen.
 */
#include "Client/Streamhost/OnlySeeHim.h"

#include "Client/SharedObject.h"
#include "Client/Viduvade/PlayEngine.h"

namespace {

class OnlySeeHimMgr final : public IOnlySeeHimMgr {
public:
    OnlySeeHimGroupList GetStarGroupList() override {
        const Standin::VideoRecord* video = PlayEngine::Main().GetVideo();
        // The groups are copied but their stars are shared, so a picture path written there
        // reaches the record too.
        return video ? OnlySeeHimGroupList{video->starGroups, !video->starGroups.empty()} : OnlySeeHimGroupList();
    }
    unsigned GetSelectedIndex() override { return PlayEngine::Main().GetStarGroup(); }
};

const bool registered = ExportManager<IOnlySeeHimMgr, OnlySeeHimMgr>(L"Streamhost.dll", "GetOnlySeeHimMgr");

}  // namespace
