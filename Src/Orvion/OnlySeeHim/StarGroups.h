// The groups of stars whose scenes may be watched alone, as their library holds them for the video that plays.
#pragma once

#include "Client/Streamhost/OnlySeeHim.h"

#include <optional>

IOnlySeeHimMgr* LoadOnlySeeHimMgr();               // null while its library is missing
std::vector<OnlySeeHimStarGroup> GetStarGroups();  // none while they are not ready
std::optional<OnlySeeHimStarGroup> FindStarGroup(unsigned index);

// By the group's type; 0 for an unknown one.
constexpr size_t CountPortraits(const OnlySeeHimStarGroup& group) {
    return group.type >= 1 && group.type <= 3 ? group.type : 0;
}
