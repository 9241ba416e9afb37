/*
 * Shows a long list through a small set of row frames that are handed from row to row as it
 * scrolls. Changes of count, row height, offset or size end in ShowRows, which repeats AssignRows
 * until nobody has asked for another round and then lays out. AssignRows decides which row has
 * which frame and lets the sink fill it; PlaceChildren turns index and offset into positions. They
 * share m_rows, where index -1 marks a frame that is free for another row.
 */
#include "Client/YW/ListView.h"

#include "Client/YW/Description.h"

#include <algorithm>

// Tells its list where the pointer is.
class ListViewElement::RowElement final : public Element {
public:
    explicit RowElement(ListViewElement* list) : m_list(list) {}

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override {
        // m_list is a plain pointer, so a row outside a window leaves the list alone.
        const bool isInList = Window() != nullptr;
        if (isInList && message->id == YWM_MOUSEENTER) m_list->SetHotFrame(this);
        if (isInList && message->id == YWM_MOUSELEAVE) m_list->SetHotFrame(nullptr);
        return Element::HandleMessage(target, message, a, b, c);
    }

private:
    ListViewElement* const m_list;
};

// The bar moves the list through SetScrollPos, the same way as the wheel does, so both are clamped
// alike. It stays hidden until the pointer enters.
ListViewElement::ListViewElement() : m_bar(new ScrollBarElement([this](LONG offset) { SetScrollPos(offset); })) {
    m_bar->SetHidden(TRUE);
    m_bar->SetZOrder(1);
    AddChild(m_bar, -1);
}

HRESULT ListViewElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWListView::Iid ? FindInterface<IYWListView>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT ListViewElement::SetItemTemplate(const wchar_t* reference) {
    const ElementLayout* const row = Description::Find(reference);
    return row ? SetItemLayout(*row) : E_INVALIDARG;
}

HRESULT ListViewElement::SetItemLayout(const ElementLayout& row) {
    // Just the address is kept: the layout has to outlive the list or be replaced before it ends.
    m_rowLayout = &row;
    if (m_rows.empty()) return S_OK;
    // The table is emptied before the frames are destroyed, so whatever runs meanwhile finds no
    // ended frame in it.
    for (const Row& old : std::exchange(m_rows, {})) old.frame->Destroy();
    return SetItemCount(m_count);
}

HRESULT ListViewElement::GetScrollBar(int index, IYWElement** bar) {
    return index == 1 ? CComPtr<IYWElement>(m_bar).CopyTo(bar) : E_INVALIDARG;
}

HRESULT ListViewElement::SetEventSink(IYWListViewEvent* sink) {
    m_sink = sink;
    return S_OK;
}

// Rows.

HRESULT ListViewElement::SetItemCount(int count) {
    // A negative count is taken as 0. The count itself changes at once even within an update; only
    // the filling waits for EndUpdate.
    m_count = std::max(count, 0);
    if (m_updates)
        m_fillAtEnd = true;
    else
        ShowRows(true);
    return S_OK;
}

HRESULT ListViewElement::SetRowHeight(int height) {
    // AssignRows divides by the height, so 0 must not get in.
    if (height <= 0) return E_INVALIDARG;
    m_rowHeight = height;
    ShowRows(false);
    return S_OK;
}

HRESULT ListViewElement::BeginUpdate() {
    ++m_updates;
    return Element::BeginUpdate();
}

HRESULT ListViewElement::EndUpdate() {
    // Only the outermost end fills, and only if a count was set meanwhile. A surplus call does not
    // take m_updates below 0.
    if (m_updates > 0 && --m_updates == 0 && std::exchange(m_fillAtEnd, false)) ShowRows(true);
    return Element::EndUpdate();
}

CComPtr<Element> ListViewElement::MakeFrame() {
    const CComPtr<Element> frame = new RowElement(this);
    AddChild(frame, -1);
    if (m_rowLayout) BuildLayout(frame, *m_rowLayout);
    return frame;
}

void ListViewElement::Fill(const Row& row, bool isNew) {
    YWListItemEvent event{.flags = YWLI_FILLROW | (isNew ? YWLI_FRAMEMADE : 0), .row = row.index, .value = 0, .frame = row.frame};
    // The local pointer keeps the sink alive if it replaces itself through SetEventSink during the
    // call.
    if (const CComPtr<IYWListViewEvent> sink = m_sink) sink->OnItemEvent(&event);
}

void ListViewElement::ShowRows(bool again) {
    if (IsDestroyed()) return;
    // What the sink and the listeners change meanwhile waits for a round of its own.
    if (std::exchange(m_showing, true)) {
        // Requests made during a round merge into one, and a plain one cannot weaken a filling
        // one: SetItemCount followed by SetScrollPos from within the sink gives a single round
        // with true.
        m_nextRound = again || m_nextRound.value_or(false);
        return;
    }
    const CComPtr<Element> self = this;
    // The loop tests whether a round is waiting, not its value, so a round with false runs too.
    // The request is taken out before AssignRows so that a new one can be noted.
    for (m_nextRound = again; m_nextRound && !IsDestroyed();) AssignRows(*std::exchange(m_nextRound, {}));
    m_showing = false;
    // The pointer may rest while its frame gets another row. If the frame under it goes from row 3
    // to row 12, this raises the event with 12 and 3.
    SetHotFrame(m_hotFrame);
    Apply(Effect::Layout);
    UpdateLayout();
    RaiseEvent(YWE_ROWSLAIDOUT);
}

void ListViewElement::AssignRows(bool again) {
    const LONG view = Size().cy;
    // With 100 rows of 40 and a view of 100 the greatest offset is 3900; a list shorter than the
    // view stays at 0.
    m_offset = std::clamp<LONG>(m_offset, 0, std::max(m_count * m_rowHeight - view, 0));
    // The end is rounded up to take in a row that is cut off. Offset 50, view 100 and height 40
    // give first 1 and end 189 / 40 = 4, so rows 1 to 3.
    const int first = m_offset / m_rowHeight, end = std::min((m_offset + view + m_rowHeight - 1) / m_rowHeight, m_count);
    // Frames that went out of view are freed first, so the loop below can use them before it makes
    // new ones.
    for (Row& row : m_rows)
        if (row.index < first || row.index >= end) row.index = -1;
    // The sink runs inside this loop and may shrink the list or destroy it, hence the repeated
    // checks.
    for (int index = first; index < end && index < m_count && !IsDestroyed(); ++index) {
        auto row = std::ranges::find(m_rows, index, &Row::index);
        const bool isShown = row != m_rows.end();
        if (isShown && !again) continue;
        if (!isShown) row = std::ranges::find(m_rows, -1, &Row::index);
        const bool isNew = row == m_rows.end();
        if (isNew) {
            const CComPtr<Element> frame = MakeFrame();
            row = m_rows.insert(m_rows.end(), {frame, index});
        }
        row->index = index;
        // The sink may change m_rows, for instance through SetItemLayout; the copy keeps index and
        // frame valid during the call.
        Fill(Row(*row), isNew);
    }
    // Spare frames are hidden and kept. The loop runs over a copy, so it holds even if hiding one
    // leads back into the list.
    for (const Row& row : std::vector(m_rows)) row.frame->SetHidden(row.index < 0);
}

void ListViewElement::PlaceChildren(const RECT& area) {
    for (const Row& row : m_rows) {
        // Row 3 with height 40 and offset 50 is placed 70 below the top of the area.
        const LONG top = area.top + row.index * m_rowHeight - m_offset;
        if (row.index >= 0)
            PlaceChild(*row.frame, {area.left, top, area.right, top + m_rowHeight}, {Hold::Stretch, Hold::Stretch});
    }
    m_bar->Place(area, m_count * m_rowHeight, m_offset);
}

HRESULT ListViewElement::UpdateItem(int index) {
    const auto row = std::ranges::find(m_rows, index, &Row::index);
    // Also keeps out -1, which would have matched a free frame above. A valid row without a frame
    // is a success: it is filled when it comes into view.
    if (index < 0 || index >= m_count) return E_INVALIDARG;
    if (row != m_rows.end()) Fill(Row(*row), false);
    return S_OK;
}

HRESULT ListViewElement::HitTest(LONG x, LONG y, int* row, int* part) {
    if (!row || !part) return E_POINTER;
    // At offset 50 a y of 70 is place 120, which is row 3 at height 40. Below the last row, or
    // outside the view, the row is -1.
    const LONG place = y + m_offset;
    const bool isInside = x >= 0 && x < Size().cx && y >= 0 && y < Size().cy && place < m_count * m_rowHeight;
    *row = isInside ? place / m_rowHeight : -1;
    *part = 0;
    return S_OK;
}

void ListViewElement::SetHotFrame(const Element* frame) {
    m_hotFrame = frame;
    // The frame's address is only compared, so one that has left m_rows simply gives row -1.
    const auto row = std::ranges::find_if(m_rows, [=](const Row& candidate) { return frame && candidate.frame == frame; });
    const int before = std::exchange(m_hotRow, row == m_rows.end() ? -1 : row->index);
    if (m_hotRow != before) RaiseEvent(YWE_HOTROWCHANGED, {{L"nItem", m_hotRow}, {L"nOldItem", before}});
}

// Scrolling.

HRESULT ListViewElement::SetScrollPos(int y) {
    m_offset = y;
    ShowRows(false);
    return S_OK;
}

HRESULT ListViewElement::EnsureItemVisible(int row, int) {
    if (row < 0 || row >= m_count) return E_INVALIDARG;
    const LONG top = row * m_rowHeight;
    UpdateLayout();  // a list that was just made has no height yet
    // Moves as little as needed. With height 40 and view 100, row 5 has top 200: from offset 0 the
    // list goes to 140, from 300 to 200. If the row is higher than the view, its top wins.
    return SetScrollPos(std::min(std::max(m_offset, top + m_rowHeight - Size().cy), top));
}

HRESULT ListViewElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    switch (message->id) {
        case YWM_SIZECHANGED: ShowRows(false); break;
        case YWM_MOUSEENTER:
        case YWM_MOUSELEAVE: m_bar->SetHidden(!IsPointerInside()); break;
        case YWM_MOUSEWHEEL: {
            const LONG before = m_offset;
            // 120 in arg[2] make one scroll step, and a positive value moves towards the start.
            SetScrollPos(m_offset - static_cast<LONG>(message->arg[2]) * m_scrollStep / 120);
            // Compared after clamping, so a turn of the wheel at either end of the list leaves the
            // caller's flag as it was.
            if (m_offset != before) *reinterpret_cast<BOOL*>(a) = TRUE;
            break;
        }
    }
    return Element::HandleMessage(target, message, a, b, c);
}
