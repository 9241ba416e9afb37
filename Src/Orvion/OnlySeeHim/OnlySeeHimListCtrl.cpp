/*
 * Shows the star groups as list rows, each filled when the list asks for it. Reload takes a fresh
 * copy of the groups and the manager's selected index; Mark turns an index into the marked row.
 * m_frames remembers which row each frame holds, so that a hover change can recolour names without
 * filling rows again.
 */
#include "Src/Orvion/OnlySeeHim/OnlySeeHimListCtrl.h"

#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr int kRowHeight = 54;
constexpr DWORD kLit = 0xFFFF5945, kPlain = 0xFFDEDEDF;
constexpr const wchar_t* kVariants[] = {L"singleitem", L"doubleitem", L"tripleitem"};

CString JoinNames(const OnlySeeHimStarGroup& group) {
    CString names;
    // Comparing addresses finds the first entry without a counter: two stars A and B give "A、B".
    for (const auto& star : group.stars) names += &star == &group.stars.front() ? star->name : L"、" + star->name;
    return names;
}

uint64_t TotalDuration(const OnlySeeHimStarGroup& group) {
    uint64_t seconds = 0;
    for (const OnlySeeHimSegment& segment : group.segments)
        if (segment.start < segment.end) seconds += segment.end - segment.start;
    return seconds;
}

}  // namespace

void COnlySeeHimListCtrl::Attach(IYWElement* parent, const wchar_t* name, std::function<void(int)> onClick) {
    // The records are keyed by frames of the former list, so they go before a new one is attached.
    m_frames.clear();
    m_list.Attach(parent, name);
    m_list.SetItemTemplate(L"platformxtml:ZelvanControlWnd.xml|OnlySeeHimItemFrame");
    m_list.SetScrollBarStyle(L"seeone_scrollbar");
    m_list.SetRowHeight(kRowHeight);
    m_list.SetScrollStep(kRowHeight);
    m_list.WhenRowShown([this](int row, IYWElement* frame) { Fill(row, frame); });
    m_list.WhenHotRowChanged([this](int row, int) {
        m_hot = row;
        // The row that was hot before has to lose its colour too, hence the pass over all known
        // frames.
        for (const auto& [frame, shown] : m_frames) ColorName(frame, shown.row);
    });
    m_list.WhenClickedInRow(L"btn_item_click", [this, onClick](int row) {
        ReportClick(row);
        onClick(row);
    });
}

void COnlySeeHimListCtrl::Reload() {
    m_groups = GetStarGroups();
    IOnlySeeHimMgr* const manager = LoadOnlySeeHimMgr();
    Mark(manager ? manager->GetSelectedIndex() : IOnlySeeHimMgr::kNone);
}

void COnlySeeHimListCtrl::SelectItemByIndex(unsigned row) {
    // Compared with the last index told, not with the marked row: 2, 2, 2 marks, clears and marks
    // again.
    m_told = row == m_told ? IOnlySeeHimMgr::kNone : row;
    Mark(m_told);
}

void COnlySeeHimListCtrl::Mark(unsigned row) {
    m_selected = row < m_groups.size() ? static_cast<int>(row) : -1;
    m_list.SetItemCount(m_groups.size());
}

void COnlySeeHimListCtrl::ScrollToSelected() {
    if (m_selected >= 0) m_list.SetScrollPos(m_selected * kRowHeight);
}

void COnlySeeHimListCtrl::Fill(int row, IYWElement* frame) {
    const OnlySeeHimStarGroup& group = m_groups[row];
    const size_t count = CountPortraits(group);
    RowFrame& shown = m_frames[frame];
    shown.row = row;
    // The template holds one variant for each number of portraits, and a count of 2 leaves only
    // "doubleitem" visible. An unknown group type counts 0 and hides all three, while names and
    // time are still filled in.
    for (size_t stars = 1; const wchar_t* name : kVariants) {
        CQJYWElement<IYWElement> variant(frame, name);
        const bool fits = stars++ == count;
        variant.SetHidden(!fits);
        if (!fits) continue;
        shown.portraits.Attach(variant.Get(), count, count == 1 ? PortraitMode::Single : PortraitMode::InGroup);
        shown.portraits.Show(group);
        shown.portraits.SetActive(row == m_selected);
        CQJYWElement<IYWElement>(variant.Get(), L"activeflagpic").SetHidden(row != m_selected);
    }
    const CString names = JoinNames(group);
    CQJYWPlainButton(frame, L"btn_item_click").SetTooltip(L"只看 " + names);
    CQJYWStatic(frame, L"starname").SetText(names);
    // Whole minutes, rounded down but at least one: 150 seconds give 2, and 40 seconds give 1.
    CQJYWStatic(frame, L"timeinfo")
        .SetText(FormatText(L"精华版%u分钟", std::max<uint64_t>(TotalDuration(group) / 60, 1)).c_str());
    ColorName(frame, row);
}

void COnlySeeHimListCtrl::ColorName(IYWElement* frame, int row) const {
    CQJYWStatic(frame, L"starname").SetTextColor(row == m_selected || row == m_hot ? kLit : kPlain);
}

// Keeps its own memory of clicks, apart from the mark: three clicks on one row report select,
// cancel, select.
void COnlySeeHimListCtrl::ReportClick(int row) {
    const bool repeats = m_lastClicked == row;
    m_lastClicked = repeats ? -1 : row;
    ReportClickExposure(L"player", L"player", L"play_control_area", repeats ? L"只看他浮层内取消选中" : L"只看他浮层内选中",
                        kClickEvent, L"onlyseehim");
}
