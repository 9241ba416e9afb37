#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_config.h"

#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Windows/Files.h"

namespace Danmuku::logic {
namespace {

using InterAction::ColorDataItem;
using InterAction::RoleListItem;

constexpr size_t kMostEntries = 10;

CString GetHistoryPath() {
    return GetAppDataPath() + L"interaction_history";
}

bool IsSameId(const std::wstring& a, const std::wstring& b) {
    return !a.empty() && CompareIgnoreCase(a.c_str(), b.c_str()) == 0;
}

template <class Item>
unsigned LevelOf(const Item& item) {
    return item.requireVipDegree.vipDegreeLevel;
}

// Where a list has an id: its first item says whether the user may have it, and its last one is selected.
struct Match {
    int index = -1;
    bool forbidden = false;
};

template <class Item>
Match FindId(const std::vector<Item>& items, std::wstring Item::* idOf, const std::wstring& id, unsigned userLevel) {
    Match match;
    for (size_t i = 0; i < items.size(); ++i) {
        if (!IsSameId(id, items[i].*idOf)) continue;
        if (match.index < 0) match.forbidden = LevelOf(items[i]) > userLevel;
        match.index = static_cast<int>(i);
    }
    return match;
}

// The first item of the highest level that the user may have.
template <class Item>
int PickDefault(const std::vector<Item>& items, unsigned userLevel) {
    int best = -1;
    for (size_t i = 0; i < items.size(); ++i) {
        if (LevelOf(items[i]) <= userLevel && (best < 0 || LevelOf(items[i]) > LevelOf(items[best]))) best = static_cast<int>(i);
    }
    return best;
}

}  // namespace

void danmuku_ui_config::LoadData() {
    if (std::exchange(m_loaded, true)) return;
    DanmuSettingHelper::Init();
    const CString path = GetHistoryPath();
    if (!base::CheckFileExist(path) || !base::IsPathIsWritable(path)) return;
    const std::optional<Json::Value> root = ParseJson(ReadWholeFile(path));
    if (!root) return LogError(L"json file error[{}]", path);
    for (const Json::Value& entry : JsonItems(*root, "_0")) {
        if (m_history.size() == kMostEntries - 1) break;  // room for the video to come
        if (!entry.isObject() || !entry["_1"].isString() || !entry["_2"].isString() || !entry["_3"].isString() ||
            !entry["_4"].isBool() || !entry["_5"].isBool())
            continue;
        m_history.push_back({FromUtf8(entry["_1"].asString()), FromUtf8(entry["_2"].asString()), FromUtf8(entry["_3"].asString()),
                             entry["_4"].asBool(), entry["_5"].asBool()});
    }
}

void danmuku_ui_config::SaveData() const {
    if (!m_loaded) return;
    DanmuSettingHelper::WriteConfig();
    const CString path = GetHistoryPath();
    if (base::CheckFileExist(path) && !base::IsPathIsWritable(path)) return;

    Json::Value root;
    for (size_t i = 0; i < std::min(m_history.size(), kMostEntries); ++i) {
        Json::Value& entry = root["_0"].append({});
        entry["_1"] = ToUtf8(m_history[i].cid);
        entry["_2"] = ToUtf8(m_history[i].roleId);
        entry["_3"] = ToUtf8(m_history[i].colorId);
        entry["_4"] = m_history[i].roleChosen;
        entry["_5"] = m_history[i].colorChosen;
    }
    base::CreateFileDirectory(path);
    base::WriteFileToString(path, m_history.empty() ? "" : WriteIndentedJson(root));
}

void danmuku_ui_config::SetInterActionData(std::shared_ptr<InterAction::InterActionData> data) {
    m_data = std::move(data);
    m_current = {};
}

void danmuku_ui_config::SetCurrentCid(const std::wstring& cid) {
    m_current.cid = cid;
    if (const InteractionHistoryEntry* entry = FindEntry(cid)) m_current = *entry;
}

DanmuStyleChoice danmuku_ui_config::GetSavedChoice(const std::wstring& cid, int vipLevel) {
    LoadData();
    const int position = DanmuSettingHelper::Data().sendPos;
    DanmuStyleChoice choice{.sendPosIndex = position == DANMU_TOP ? 1 : position == DANMU_BOTTOM ? 2 : 0};
    if (!m_data || !m_data->colorData || !m_data->roleData) return choice;

    const InteractionHistoryEntry* entry = FindEntry(cid);
    const InteractionHistoryEntry saved = entry && (entry->roleChosen || entry->colorChosen) ? *entry : InteractionHistoryEntry();
    const auto level = static_cast<unsigned>(vipLevel);
    const unsigned levelForDefaults = IsUserVip() ? level : 0;

    const std::vector<RoleListItem>& roles = m_data->roleData->roleListData;
    const Match role = FindId(roles, &RoleListItem::roleId, saved.roleId, level);
    if (role.index >= 0 && !role.forbidden)
        choice.roleIndex = role.index;
    else if (!saved.HasNoRole())
        choice.roleIndex = PickDefault(roles, levelForDefaults);

    const auto& [vipColors, normalColors] = *m_data->colorData;
    const Match vipColor = FindId(vipColors, &ColorDataItem::colorId, saved.colorId, level);
    const Match color = FindId(normalColors, &ColorDataItem::colorId, saved.colorId, level);
    const bool allowed = !vipColor.forbidden && !color.forbidden;
    if (allowed && vipColor.index >= 0)
        choice.vipColorIndex = vipColor.index;
    else if (allowed && color.index >= 0)
        choice.colorIndex = color.index;
    else if (levelForDefaults > 0 && !saved.HasNoColor())
        choice.vipColorIndex = PickDefault(vipColors, levelForDefaults);
    choice.isVipColor = choice.vipColorIndex >= 0;
    return choice;
}

bool danmuku_ui_config::OnColorSelected(bool selected, const ColorDataItem& item) {
    if (m_restoring) return false;
    m_current.colorChosen = true;
    m_current.colorId = selected ? item.colorId : L"";
    UpsertCurrentEntry();
    return true;
}

bool danmuku_ui_config::OnRoleSelected(bool selected, const RoleListItem& item) {
    if (m_restoring) return false;
    m_current.roleChosen = true;
    m_current.roleId = selected ? item.roleId : L"";
    UpsertCurrentEntry();
    return true;
}

void danmuku_ui_config::OnSendPosSelected(int position) const {
    if (!m_restoring) DanmuSettingHelper::Data().sendPos = position;
}

const danmuku_ui_config::InteractionHistoryEntry* danmuku_ui_config::FindEntry(const std::wstring& cid) const {
    const auto found = std::ranges::find_if(m_history, [&](const auto& entry) { return IsSameId(cid, entry.cid); });
    return found == m_history.end() ? nullptr : &*found;
}

void danmuku_ui_config::UpsertCurrentEntry() {
    if (m_current.cid.empty()) return;
    std::erase_if(m_history, [&](const auto& entry) { return IsSameId(m_current.cid, entry.cid); });
    m_history.push_front(m_current);
}

}  // namespace Danmuku::logic
