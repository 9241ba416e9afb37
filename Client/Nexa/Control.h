// What tests see of the notification hub.
#pragma once

#include <string>
#include <vector>

namespace Standin {

// A name for each subscription, sorted.
std::vector<std::wstring> GetHubSubscriptions();

}  // namespace Standin
