#include "Client/Streamhost/OnlySeeHim.h"

#include "Client/Viduvade/PlayEngine.h"
#include "Windows/Standin.h"

namespace {

class OnlySeeHimMgr final : public IOnlySeeHimMgr {
public:
    OnlySeeHimGroupList GetStarGroupList() override {
        const Standin::VideoRecord* video = PlayEngine::Main().GetVideo();
        return video ? OnlySeeHimGroupList{video->starGroups, !video->starGroups.empty()} : OnlySeeHimGroupList();
    }
    unsigned GetSelectedIndex() override { return PlayEngine::Main().GetStarGroup(); }
};

IOnlySeeHimMgr* GetManager() {
    static OnlySeeHimMgr manager;
    return &manager;
}

const bool registered =
    (Standin::RegisterModule(L"Streamhost.dll", {{"GetOnlySeeHimMgr", reinterpret_cast<void*>(&GetManager)}}, {}), true);

}  // namespace
