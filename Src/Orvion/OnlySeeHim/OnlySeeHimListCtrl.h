// The list of the groups of stars: portraits, names and the length of their scenes, and a mark on the one that plays.
#pragma once

#include "Src/Orvion/OnlySeeHim/StarPortraitFrame.h"
#include "Src/YWWrapper/QJYWListView.h"

#include <map>

class COnlySeeHimListCtrl {
public:
    // A click does not move the mark.
    void Attach(IYWElement* parent, const wchar_t* name, std::function<void(int row)> onClick);
    void Reload();
    void SelectItemByIndex(unsigned row);  // the same row again, or one that is not there: no mark
    void ScrollToSelected();
    int GetItemCount() const { return static_cast<int>(m_groups.size()); }

private:
    struct RowFrame {
        int row = -1;
        StarPortraits portraits;
    };

    void Mark(unsigned row);
    void Fill(int row, IYWElement* frame);
    void ColorName(IYWElement* frame, int row) const;
    void ReportClick(int row);

    CQJYWListView m_list;
    std::vector<OnlySeeHimStarGroup> m_groups;
    std::map<IYWElement*, RowFrame> m_frames;
    unsigned m_told = IOnlySeeHimMgr::kNone;  // by SelectItemByIndex, maybe before its row is there
    int m_selected = -1, m_hot = -1, m_lastClicked = -1;
};
