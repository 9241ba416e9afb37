#pragma once

#include "Client/Userbox/UserData.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

// "cz", "xj" or "phone"; empty while nobody is logged in.
inline CString GetUserLoginType() {
    CComBSTR type;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) user->GetLoginType(&type);
    return type.Text();
}
