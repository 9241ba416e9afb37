#include "Client/Userbox/UserData.h"

#include "Client/Keyway/Control.h"
#include "Client/SharedObject.h"

namespace {

class UserData final : public IUnknownImpl<IUserData> {
public:
    HRESULT GetVuid(BSTR* vuid) override { return GiveText(Standin::GetUser().vuid.c_str(), vuid); }
    HRESULT GetLoginType(BSTR* type) override { return GiveText(Standin::GetUser().loginType.c_str(), type); }
    HRESULT GetIdentityType(BSTR* type) override { return GiveText(Standin::GetUser().identityType.c_str(), type); }
    HRESULT GetOpenId(BSTR* id) override { return GiveText(Standin::GetUser().openId.c_str(), id); }
    HRESULT GetMyData(BSTR* text) override { return GiveText(Standin::GetUser().myData.c_str(), text); }
    HRESULT GetRequestHeader(BSTR* line) override {
        const std::wstring vuid = Standin::GetUser().vuid;
        return GiveText(vuid.empty() ? L"" : (L"Cookie: vuid=" + vuid).c_str(), line);
    }
    HRESULT GetVipState(int* state) override { return GiveValue(Standin::GetUser().vipState, state); }
    HRESULT GetVipLevel(int* level) override { return GiveValue(Standin::GetUser().vipLevel, level); }
    HRESULT GetUserInfoValue(LONG* value) override { return GiveValue(LONG{Standin::GetUser().vipState > 0}, value); }
};

const bool registered =
    (Standin::RegisterModule(IUserData::Library, {}, {{IUserData::ClassId, GiveSharedObject<UserData>}}), true);

}  // namespace
