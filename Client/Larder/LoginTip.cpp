#include "Client/Larder/LoginTip.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

struct LoginTip final : IUnknownImpl<ILoginTip> {
    HRESULT CanShowLoginTip(BOOL* can) override { return GiveValue<BOOL>(Standin::GetAnswer(L"CanShowLoginTip", true), can); }
    HRESULT NoteLoginTipClosed() override {
        Standin::SetAnswer(L"CanShowLoginTip", false);
        return S_OK;
    }
};

const bool registered =
    (Standin::RegisterModule(ILoginTip::Library, {}, {{ILoginTip::ClassId, GiveSharedObject<LoginTip>}}), true);

}  // namespace
