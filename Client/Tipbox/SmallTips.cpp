/*
 * Registers a Tipbox.dll component that records whether SetPlayCtrl was given a player or null;
 * the pointer itself is neither kept nor used.
 */
#include "Client/Tipbox/SmallTips.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

class SmallTips final : public IUnknownImpl<ISmallTips> {
public:
    HRESULT SetPlayCtrl(IUnknown* player) override {
        Standin::Record(L"SetPlayCtrl", {player != nullptr});
        return S_OK;
    }
};

const bool registered =
    (Standin::RegisterModule(ISmallTips::Library, {}, {{ISmallTips::ClassId, GiveSharedObject<SmallTips>}}), true);

}  // namespace
