// Who is logged in. Nobody: empty texts, 0 and false.
#pragma once

#include "Windows/Text.h"

bool IsUserLoggedIn();
CString GetUserVuid();
CString GetUserIdentityType();
bool IsFamilySubIdentity();
bool IsUserVip();  // members of a family account count as well
int GetUserVipLevel();
