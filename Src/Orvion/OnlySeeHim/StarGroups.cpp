/*
 * Fetches the star groups from a manager exported by Streamhost.dll, and turns a missing manager,
 * an unready list or an index out of range into an empty answer.
 */
#include "Src/Orvion/OnlySeeHim/StarGroups.h"

#include "Src/InternalInclude/Helpers/Siblings.h"

IOnlySeeHimMgr* LoadOnlySeeHimMgr() {
    const auto getManager = FindExport<GetOnlySeeHimMgrExport>(L"Streamhost.dll", "GetOnlySeeHimMgr");
    return getManager ? getManager() : nullptr;
}

std::vector<OnlySeeHimStarGroup> GetStarGroups() {
    IOnlySeeHimMgr* const manager = LoadOnlySeeHimMgr();
    if (!manager) return {};
    const OnlySeeHimGroupList list = manager->GetStarGroupList();
    return list.ready ? list.groups : std::vector<OnlySeeHimStarGroup>();
}

std::optional<OnlySeeHimStarGroup> FindStarGroup(unsigned index) {
    const std::vector<OnlySeeHimStarGroup> groups = GetStarGroups();
    // The group is a copy, but its stars stay shared records.
    return index < groups.size() ? std::optional(groups[index]) : std::nullopt;
}
