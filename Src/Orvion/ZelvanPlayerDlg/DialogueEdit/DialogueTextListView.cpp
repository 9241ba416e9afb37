/*
 * Shows the lines as rows and keeps the picked indices in m_picks, an ordered set whose first
 * element is the topmost pick. Clicks, a new list and a change of mode all go through
 * ChangeLinePick, which checks the limits, reports the outcome and redraws the row. Scrolling and
 * layout lead to a check whether the first pick is still in view.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueTextListView.h"

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace Dialogue {
namespace {

// The space before the text holds the mark.
constexpr LONG kRowHeight = 50, kBeforeText = 35, kAfterText = 15;
constexpr size_t kMostForJigsaw = 20, kMostForPoster = 6;
constexpr const wchar_t *kTextButton = L"list_item_btn_text", *kMarkButton = L"list_item_btn_Sel";

// clang-format off
constexpr ElementLayout kRow{.name = L"DialogueTextFrameItem", .anchor = Anchor::All, .children = {
    {.name = L"frm_list_item_basic", .margin = {0, 0, 0, 1}, .fillParent = true, .children = {
        {.kind = Kind::Button, .name = kTextButton, .anchor = Anchor::LeftCenter, .margin = {kBeforeText, 0, 0, 0},
         .style = L"Button_DialogueText", .font = {10.5, kFace}, .cursor = L"hand"},
        {.kind = Kind::Button, .name = kMarkButton, .anchor = Anchor::LeftCenter,
         .images = {DIALOGUE_PICTURE(L"brn_selected_before.svg")}, .checkedImages = {DIALOGUE_PICTURE(L"brn_selected_after.svg")}, .cursor = L"hand"},
    }},
}};
// clang-format on

}  // namespace

CDialogueTextListView::CDialogueTextListView(IYWElement* parent, Events events) : m_events(std::move(events)) {
    Attach(parent, L"DialogueTextList");
    SetItemTemplate(kRow);
    SetRowHeight(kRowHeight);
    SetScrollStep(kRowHeight);
    WhenRowShown([this](int row, IYWElement* frame) { FillRow(row, frame); });
    // Text and mark act alike: both turn the pick of their row.
    for (const wchar_t* button : {kTextButton, kMarkButton})
        WhenClickedInRow(button, [this](int row) { ChangeLinePick(row, !m_picks.contains(row)); });
    Listen(YWE_ROWSLAIDOUT, [this] { CheckFirstPickVisible(); });
}

// The picks are cleared before the new line is picked, so the limit can't refuse it. An index past
// the end leaves the list without a pick.
void CDialogueTextListView::ResetDataInfo(LineList lines, size_t currentIndex) {
    m_watchesFirstPick = false;  // until the list has gone to it
    m_lines = std::move(lines);
    m_picks.clear();
    SetItemCount(GetLineCount());
    SetScrollPos(0);
    ChangeLinePick(currentIndex, true);
    FocusOnFirstSelectItem();
    m_watchesFirstPick = true;
    CheckFirstPickVisible();
}

// Takes away the highest index until the rest fits, reporting each removal. Nine ordinary picks
// lose their last three on a poster.
void CDialogueTextListView::SetMode(Mode mode) {
    m_mode = mode;
    while (!IsWithinLimit(m_picks)) ChangeLinePick(*m_picks.rbegin(), false);
}

void CDialogueTextListView::ChangeLinePick(size_t index, bool picked) {
    if (index >= GetLineCount() || picked == m_picks.contains(index)) return;
    // The change is tried on a copy, so a refusal leaves m_picks as it was.
    std::set<size_t> picks = m_picks;
    if (!picks.erase(index)) picks.insert(index);
    if (picked && !IsWithinLimit(picks)) {
        m_events.onRefused(Refusal::TooMany);
    } else if (picks.empty()) {
        m_events.onRefused(Refusal::LastOne);
    } else {
        m_picks = std::move(picks);
        m_events.onPickChanged(index, picked);
    }
    UpdateItem(static_cast<int>(index));  // a mark has turned by itself, also when that is refused
}

// The line without a subtitle takes no room on a poster.
bool CDialogueTextListView::IsWithinLimit(const std::set<size_t>& picks) const {
    if (m_mode == Mode::Jigsaw) return picks.size() <= kMostForJigsaw;
    // The bool counts as 0 or 1: six picks fit, or seven if one of them is the line without a
    // subtitle.
    return picks.size() <=
           kMostForPoster + std::ranges::any_of(picks, [this](size_t index) { return GetLineText(index) == kNoSubtitleText; });
}

std::wstring CDialogueTextListView::GetLineText(size_t index) const {
    return index < GetLineCount() && (*m_lines)[index] ? (*m_lines)[index]->text : L"";
}

void CDialogueTextListView::FillRow(int row, IYWElement* frame) const {
    const CString text = GetLineText(row);
    CQJYWPlainButton button(frame, kTextButton);
    // A list 400 wide leaves 400 - 35 - 15 = 350 for the text; a very narrow one still leaves 1.
    button.SetSizeBound(std::max(GetSize().cx - kBeforeText - kAfterText, 1), 0);
    button.SetText(text);
    button.SetTooltip(text);
    button.SetTextColor(m_picks.contains(row) ? kWhite : kGrey);
    CQJYWPlainButton(frame, kMarkButton).SetCheck(m_picks.contains(row));
}

// With the one that the lower edge cuts.
int CDialogueTextListView::GetRowsInView() const {
    // Rounds up: a height of 400 gives 8 rows, 420 gives 9.
    return (GetSize().cy + kRowHeight - 1) / kRowHeight;
}

// So that about two lines stand above it.
void CDialogueTextListView::FocusOnFirstSelectItem() {
    if (m_picks.empty()) return;
    const int first = static_cast<int>(*m_picks.begin()), last = static_cast<int>(GetLineCount()) - 1;
    // EnsureItemVisible is aimed at a row beyond the pick, on the side the list comes from. With 8
    // rows in view and the list at the top, pick 30 asks for row 35, which leaves rows 28 and 29
    // above it.
    const bool liesBelow = first > GetScrollOffset() / kRowHeight;
    const int rowsBelow = std::max(GetRowsInView() - 3, 0);
    EnsureItemVisible(liesBelow ? std::min(first + rowsBelow, last) : std::max(first - 2, 0));
}

void CDialogueTextListView::CheckFirstPickVisible() const {
    if (!m_watchesFirstPick || m_picks.empty()) return;
    const size_t top = GetScrollOffset() / kRowHeight, first = *m_picks.begin();
    // With an offset of 500 and 8 rows, rows 10 to 17 count as in view.
    if (first < top || first >= top + GetRowsInView()) m_events.onFirstPickOutOfView();
}

}  // namespace Dialogue
