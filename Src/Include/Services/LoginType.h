#pragma once

#include "Src/Include/Services/SharedServices.h"

// "cz", "xj" or "phone"; empty while nobody is logged in.
inline CString GetUserLoginType() {
    CComBSTR type;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) user->GetLoginType(&type);
    return type.Text();
}
