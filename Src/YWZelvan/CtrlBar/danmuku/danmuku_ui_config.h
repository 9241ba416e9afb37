// Remembers for the last few videos which role and colour the user chose for their danmu.
#pragma once

#include "Client/Viduvade/DanmukuController.h"

#include <deque>

// What the style window selects. Indexes point into the lists of the style data; -1: nothing.
struct DanmuStyleChoice {
    int roleIndex = -1;
    bool isVipColor = false;
    int vipColorIndex = -1, colorIndex = -1;
    int sendPosIndex = 0;  // scroll, top, bottom
    bool operator==(const DanmuStyleChoice&) const = default;
};

namespace Danmuku::logic {

class danmuku_ui_config {
public:
    danmuku_ui_config() = default;
    danmuku_ui_config(const danmuku_ui_config&) = delete;
    danmuku_ui_config& operator=(const danmuku_ui_config&) = delete;
    ~danmuku_ui_config() { SaveData(); }

    // Both also read and write the danmu settings. Only the first call loads, and only what was loaded is saved.
    void LoadData();
    void SaveData() const;

    // For each video, in this order.
    void SetInterActionData(std::shared_ptr<InterAction::InterActionData> data);
    void SetCurrentCid(const std::wstring& cid);
    DanmuStyleChoice GetSavedChoice(const std::wstring& cid, int vipLevel);

    // A choice that is being restored is not recorded again; the answer says whether it was recorded.
    void SetRestoring(bool restoring) { m_restoring = restoring; }
    bool OnColorSelected(bool selected, const InterAction::ColorDataItem& item);
    bool OnRoleSelected(bool selected, const InterAction::RoleListItem& item);
    void OnSendPosSelected(int position) const;

private:
    struct InteractionHistoryEntry {
        std::wstring cid{}, roleId{}, colorId{};
        bool roleChosen = false, colorChosen = false;
        // The user has taken off what was chosen, and gets no default either.
        bool HasNoRole() const { return roleChosen && roleId.empty(); }
        bool HasNoColor() const { return colorChosen && colorId.empty(); }
    };

    const InteractionHistoryEntry* FindEntry(const std::wstring& cid) const;
    void UpsertCurrentEntry();

    std::shared_ptr<InterAction::InterActionData> m_data;
    InteractionHistoryEntry m_current;
    std::deque<InteractionHistoryEntry> m_history;  // the latest first
    bool m_restoring = false, m_loaded = false;
};

}  // namespace Danmuku::logic
