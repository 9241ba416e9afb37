// What tests and the host program control of the login.
#pragma once

#include <string>

namespace Standin {

struct User {
    std::wstring vuid{}, loginType{}, identityType{};
    int vipState = 0, vipLevel = 0;  // a state above 0 is a VIP
    std::wstring openId{}, myData{};
};
// Both tell the listeners of the login service.
void LogIn(const User& user);
void LogOut();
// For the user's data service: empty while nobody is logged in.
User GetUser();

}  // namespace Standin
