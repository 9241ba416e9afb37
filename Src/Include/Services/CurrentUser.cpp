#include "Src/Include/Services/CurrentUser.h"

#include "Client/Keyway/Login.h"
#include "Client/Userbox/UserData.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace {

CString GetUserText(HRESULT (IUserData::*getter)(BSTR*)) {
    CComBSTR text;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) (user->*getter)(&text);
    return text;
}

int GetUserNumber(HRESULT (IUserData::*getter)(int*)) {
    int number = 0;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) (user->*getter)(&number);
    return number;
}

}  // namespace

bool IsUserLoggedIn() {
    int state = ILogin::kLoggedOut;
    if (const CComPtr<ILogin>& login = GetSharedSibling<ILogin>()) login->GetLoginState(&state);
    return state == ILogin::kLoggedIn;
}

CString GetUserVuid() {
    return GetUserText(&IUserData::GetVuid);
}
CString GetUserIdentityType() {
    return GetUserText(&IUserData::GetIdentityType);
}
bool IsFamilySubIdentity() {
    return GetUserIdentityType() == L"2";
}
bool IsUserVip() {
    return GetUserNumber(&IUserData::GetVipState) > 0 || IsFamilySubIdentity();
}
int GetUserVipLevel() {
    return GetUserNumber(&IUserData::GetVipLevel);
}
