/*
 * Answers questions about the logged-in user for Userbox.dll. Each getter reads Standin::GetUser
 * again, so the object keeps no copy of its own. The two credentials take another path, through
 * GiveCredential.
 */
#include "Client/Userbox/UserData.h"

#include "Client/Answers.h"
#include "Client/Keyway/Control.h"
#include "Client/SharedObject.h"
#include "Client/Userbox/Credentials.h"

namespace {

class UserData final : public IUnknownImpl<IUserData, IUserCredentials> {
public:
    HRESULT GetVuid(BSTR* vuid) override { return GiveText(Standin::GetUser().vuid.c_str(), vuid); }
    HRESULT GetLoginType(BSTR* type) override { return GiveText(Standin::GetUser().loginType.c_str(), type); }
    HRESULT GetIdentityType(BSTR* type) override { return GiveText(Standin::GetUser().identityType.c_str(), type); }
    HRESULT GetOpenId(BSTR* id) override { return GiveText(Standin::GetUser().openId.c_str(), id); }
    HRESULT GetMyData(BSTR* text) override { return GiveText(Standin::GetUser().myData.c_str(), text); }
    HRESULT GetRequestHeader(BSTR* line) override {
        const std::wstring vuid = Standin::GetUser().vuid;
        // A vuid of 42 gives "Cookie: vuid=42", and no vuid gives no header at all. The joined
        // text is a temporary that lasts until GiveText returns.
        return GiveText(vuid.empty() ? L"" : (L"Cookie: vuid=" + vuid).c_str(), line);
    }
    HRESULT GetVipState(int* state) override { return GiveValue(Standin::GetUser().vipState, state); }
    HRESULT GetVipLevel(int* level) override { return GiveValue(Standin::GetUser().vipLevel, level); }
    // Any state above 0 becomes 1; the level does not matter.
    HRESULT GetUserInfoValue(LONG* value) override { return GiveValue(LONG{Standin::GetUser().vipState > 0}, value); }

    HRESULT GetFirstCredential(BSTR* text) override { return GiveCredential(L"GetFirstCredential", text); }
    HRESULT GetSecondCredential(BSTR* text) override { return GiveCredential(L"GetSecondCredential", text); }

private:
    // An empty vuid counts as logged out and gives an empty text, even if an answer of that name
    // has been set.
    static HRESULT GiveCredential(const wchar_t* answer, BSTR* text) {
        return GiveText(Standin::GetUser().vuid.empty() ? CString() : Standin::GetAnswer(answer, CString()), text);
    }
};

const bool registered =
    (Standin::RegisterModule(IUserData::Library, {}, {{IUserData::ClassId, GiveSharedObject<UserData>}}), true);

}  // namespace
