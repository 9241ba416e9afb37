#include "Client/Streamhost/HiddenVideos.h"

#include "Client/Answers.h"
#include "Windows/Standin.h"

namespace {

class HiddenVideosMgr final : public IHideHighlight303Mgr {
public:
    bool MustDisableButtons() override { return Standin::GetAnswer(L"MustDisableButtons", false); }
};

IHideHighlight303Mgr* GetManager() {
    static HiddenVideosMgr manager;
    return &manager;
}

const bool registered =
    (Standin::RegisterModule(L"Streamhost.dll", {{"GetHideHighlight303Mgr", reinterpret_cast<void*>(&GetManager)}}, {}), true);

}  // namespace
