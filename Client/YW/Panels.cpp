/*
 * Measures and places the children of three kinds of panel. MeasureChildren tells how much room
 * the content needs, where a negative length means that no limit is given; PlaceChildren then
 * divides a real rectangle. Both ask RoomOf for each child's size, passing kOwnLength along a
 * direction where the child decides for itself, so a change to one of the pair usually needs the
 * same change in the other. Children that take no room are still placed, but do not move those
 * after them. The scroll view also keeps an offset, which is brought into range during placing.
 */
#include "Client/YW/Panels.h"

#include <algorithm>

namespace {

// Along its side a child is stretched, unless its size there follows the content and an anchor says where it stands.
Hold AlongSide(Hold hold, bool automatic) {
    return automatic && hold != Hold::Position ? hold : Hold::Stretch;
}

// The run itself decides where a child stands, so one that asks for a position of its own goes to
// the start of the line.
Hold AcrossRun(Hold hold) {
    return hold == Hold::Position ? Hold::Start : hold;
}

// With 300 given, a stretched child is measured at 300 and any other at its own length. With a
// negative length there is nothing to stretch to, so the content decides.
LONG LengthAcross(Hold hold, LONG given) {
    return !Stretches(hold) ? kOwnLength : given < 0 ? kContentLength : given;
}

}  // namespace

// Dock panel.

HRESULT DockPanel::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWDockPanel::Iid ? FindInterface<IYWDockPanel>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT DockPanel::SetDock(IYWElement* child, int side) {
    Element* const element = From(child);
    if (!element) return E_POINTER;
    // Checked before the cast. Fill is the upper limit, so a side added after it in the
    // enumeration would be refused here.
    if (side < 0 || side > static_cast<int>(Dock::Fill)) return E_INVALIDARG;
    DockChild(*element, static_cast<Dock>(side));
    return S_OK;
}

// Tracks what the docked sides have used up and, apart from that, the largest extent reached. A
// left child of 50x20, a top child of 100x30 and a filling one of 80x40 need 150x70: the width
// comes from 50 + 100, the height from 30 + 40.
SIZE DockPanel::MeasureChildren(LONG cx, LONG cy) {
    SIZE used, needed;
    for (const auto& child : Children()) {
        if (!TakesRoom(*child)) continue;
        const Dock side = PlacementOf(*child).dock;
        const bool isColumn = side == Dock::Left || side == Dock::Right, isRow = side == Dock::Top || side == Dock::Bottom;
        // Stops at 0, because a negative remainder would be read as no limit at all.
        const auto along = [](LONG given, LONG taken) { return given < 0 ? kContentLength : std::max(given - taken, 0); };
        const SIZE room = RoomOf(*child, isColumn ? kOwnLength : along(cx, used.cx), isRow ? kOwnLength : along(cy, used.cy));
        // Has to come before the sums below, since a child's room starts where the earlier ones
        // end.
        needed = {std::max(needed.cx, used.cx + room.cx), std::max(needed.cy, used.cy + room.cy)};
        if (isColumn) used.cx += room.cx;
        if (isRow) used.cy += room.cy;
    }
    return needed;
}

// The order of the children matters: each gets the full side of what is left, and the remainder
// shrinks after it. Filling children do not shrink it, so several of them share the same
// rectangle.
void DockPanel::PlaceChildren(const RECT& area) {
    RECT left = area;
    for (const auto& child : Children()) {
        const Placement& placement = PlacementOf(*child);
        Holds holds = HoldsOf(placement);
        holds = {AlongSide(holds.x, placement.autoWidth), AlongSide(holds.y, placement.autoHeight)};
        RECT room = left;
        switch (placement.dock) {
            case Dock::Left: room.right = left.left + RoomOf(*child, kOwnLength, Height(left)).cx; break;
            case Dock::Right: room.left = left.right - RoomOf(*child, kOwnLength, Height(left)).cx; break;
            case Dock::Top: room.bottom = left.top + RoomOf(*child, Width(left), kOwnLength).cy; break;
            case Dock::Bottom: room.top = left.bottom - RoomOf(*child, Width(left), kOwnLength).cy; break;
            default: break;
        }
        const bool isColumn = placement.dock == Dock::Left || placement.dock == Dock::Right;
        const bool isRow = placement.dock == Dock::Top || placement.dock == Dock::Bottom;
        // Across its docked side the room was already cut to the child's own length, so it simply
        // fills that.
        PlaceChild(*child, room, {isColumn ? Hold::Stretch : holds.x, isRow ? Hold::Stretch : holds.y});
        if (!TakesRoom(*child)) continue;
        switch (placement.dock) {
            // A child may be larger than the remainder. With 0 to 100 left and a child 130 wide,
            // the remainder ends as 100 to 100, empty but not inverted.
            case Dock::Left: left.left = std::min(room.right, left.right); break;
            case Dock::Right: left.right = std::max(room.left, left.left); break;
            case Dock::Top: left.top = std::min(room.bottom, left.bottom); break;
            case Dock::Bottom: left.bottom = std::max(room.top, left.top); break;
            default: break;
        }
    }
}

// Stack panel.

HRESULT StackPanel::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWStackPanel::Iid ? FindInterface<IYWStackPanel>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT StackPanel::SetOrientation(int mode) {
    // Any other value means vertical and is not reported as an error.
    const bool known = mode == 1 || mode == 3;
    return Change(m_orientation, known ? static_cast<Orientation>(mode) : Orientation::Vertical, Effect::Layout);
}

// Sorts the present children at once through LayoutNow. An empty function ends the sorting but
// does not bring back the earlier order.
HRESULT StackPanel::SetSortProxy(StandsBefore standsBefore) {
    m_standsBefore = std::move(standsBefore);
    return LayoutNow();
}

HRESULT StackPanel::AddChild(IYWElement* child, int position) {
    const HRESULT result = Element::AddChild(child, position);
    // With a sort function set, the given position does not last.
    if (m_standsBefore) SortChildren(m_standsBefore);
    return result;
}

HRESULT StackPanel::LayoutNow() {
    // Sorted anew, because what the function compares may have changed since the children were
    // added.
    if (m_standsBefore) SortChildren(m_standsBefore);
    return Element::LayoutNow();
}

// Also used for placing, so measured and placed rows break alike if the width is the same. A
// negative width gives a single row. Children without room count as 0x0 but stay in their row, so
// that they get placed too.
std::vector<StackPanel::Row> StackPanel::BreakRows(LONG width) const {
    std::vector<Row> rows(1);
    LONG used = 0;
    for (const auto& child : Children()) {
        const SIZE room = TakesRoom(*child) ? RoomOf(*child, kOwnLength, kOwnLength) : SIZE{};
        // The check for used > 0 keeps a child that is too wide from leaving an empty row before
        // it. At width 100, children of 60, 50 and 120 make three rows, the last one overflowing.
        if (width >= 0 && used > 0 && used + room.cx > width) {
            rows.emplace_back();
            used = 0;
        }
        used += room.cx;
        rows.back().children.push_back(child);
        rows.back().height = std::max(rows.back().height, room.cy);
    }
    return rows;
}

SIZE StackPanel::MeasureChildren(LONG cx, LONG cy) {
    SIZE needed;
    if (m_orientation == Orientation::WrappedRows) {
        for (const Row& row : BreakRows(cx)) {
            LONG width = 0;
            for (Element* child : row.children)
                if (TakesRoom(*child)) width += RoomOf(*child, kOwnLength, kOwnLength).cx;
            needed = {std::max(needed.cx, width), needed.cy + row.height};
        }
        return needed;
    }
    const bool vertical = m_orientation == Orientation::Vertical;
    for (const auto& child : Children()) {
        if (!TakesRoom(*child)) continue;
        const Holds holds = HoldsOf(PlacementOf(*child));
        // The share of a filling child is unknown until the panel has its real size, so its
        // content stands in for it here.
        const LONG along = PlacementOf(*child).fillParent ? kContentLength : kOwnLength;
        const SIZE room =
            vertical ? RoomOf(*child, LengthAcross(holds.x, cx), along) : RoomOf(*child, along, LengthAcross(holds.y, cy));
        needed = vertical ? SIZE{std::max(needed.cx, room.cx), needed.cy + room.cy}
                          : SIZE{needed.cx + room.cx, std::max(needed.cy, room.cy)};
    }
    return needed;
}

// Goes over the children twice when they do not wrap: first to find what the fixed ones leave and
// how many want to fill, then to place them all.
void StackPanel::PlaceChildren(const RECT& area) {
    if (m_orientation == Orientation::WrappedRows) {
        LONG y = area.top;
        for (const Row& row : BreakRows(Width(area))) {
            LONG x = area.left;
            for (Element* child : row.children) {
                const LONG right = x + RoomOf(*child, kOwnLength, kOwnLength).cx;
                PlaceChild(*child, {x, y, right, y + row.height}, {Hold::Start, AcrossRun(HoldsOf(PlacementOf(*child)).y)});
                if (TakesRoom(*child)) x = right;
            }
            y += row.height;
        }
        return;
    }
    const bool vertical = m_orientation == Orientation::Vertical;
    const auto roomOf = [&](Element& child) {
        const Holds holds = HoldsOf(PlacementOf(child));
        return vertical ? RoomOf(child, LengthAcross(holds.x, Width(area)), kOwnLength).cy
                        : RoomOf(child, kOwnLength, LengthAcross(holds.y, Height(area))).cx;
    };
    LONG left = vertical ? Height(area) : Width(area);
    int filling = 0;
    for (const auto& child : Children()) {
        if (!TakesRoom(*child)) continue;
        if (PlacementOf(*child).fillParent)
            ++filling;
        else
            left -= roomOf(*child);
    }
    // If the fixed children overflow the panel, the filling ones get length 0 instead of a
    // negative one.
    left = std::max(left, 0);
    LONG at = vertical ? area.top : area.left;
    for (const auto& child : Children()) {
        const Holds holds = HoldsOf(PlacementOf(*child));
        const bool fills = PlacementOf(*child).fillParent && TakesRoom(*child);
        // Dividing the rest anew each time leaves no units over: 100 among three gives 33, 33 and
        // 34. A child that fills was counted above, so the divisor is at least 1 here.
        const LONG length = fills ? left / filling : roomOf(*child);
        const Hold along = fills ? Hold::Stretch : Hold::Start;
        if (vertical)
            PlaceChild(*child, {area.left, at, area.right, at + length}, {AcrossRun(holds.x), along});
        else
            PlaceChild(*child, {at, area.top, at + length, area.bottom}, {along, AcrossRun(holds.y)});
        if (fills) left -= length, --filling;
        if (TakesRoom(*child)) at += length;
    }
}

// Scroll view.

ScrollView::ScrollView() : m_bar(new ScrollBarElement([this](LONG offset) { ScrollTo(m_offset.x, offset); })) {
    m_bar->SetHidden(TRUE);
    m_bar->SetZOrder(1);
    // Goes to the base class because this class's own AddChild puts a child in front as the
    // content.
    Element::AddChild(m_bar, -1);
    SetTakesMouse(TRUE);  // for the wheel
}

HRESULT ScrollView::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWScrollView::Iid ? FindInterface<IYWScrollView>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

// The position is ignored. Content() looks only at the front child, so a new one has to go before
// the bar.
HRESULT ScrollView::AddChild(IYWElement* child, int) {
    return Element::AddChild(child, 0);
}

Element* ScrollView::Content() const {
    return Children().empty() || Children().front() == m_bar ? nullptr : Children().front().Get();
}

bool ScrollView::IsHorizontal() const {
    // The cast gives null for an empty view too, so a true result also means that there is
    // content.
    const auto* const stack = dynamic_cast<StackPanel*>(Content());
    return stack && stack->IsHorizontal();
}

SIZE ScrollView::MeasureContentRoom(LONG cx, LONG cy) const {
    if (!Content()) return {};
    // The content chooses its length in the scrolling direction and may exceed the view; across
    // it, it gets the view's length.
    return IsHorizontal() ? RoomOf(*Content(), kOwnLength, cy) : RoomOf(*Content(), cx, kOwnLength);
}

SIZE ScrollView::MeasureChildren(LONG cx, LONG cy) {
    return MeasureContentRoom(cx, cy);
}

void ScrollView::PlaceChildren(const RECT& area) {
    const SIZE room = MeasureContentRoom(Width(area), Height(area));
    // Content of 500 in a view of 200 allows offsets from 0 to 300; content that fits allows only
    // 0.
    const auto limit = [](LONG offset, LONG content, LONG view) { return std::clamp(offset, 0, std::max(content - view, 0)); };
    // Limited at each placing, so the offset also follows when the content shrinks or the view
    // grows. It is set directly, since Change would ask for another layout in the middle of this
    // one.
    m_offset = {limit(m_offset.x, room.cx, Width(area)), limit(m_offset.y, room.cy, Height(area))};
    const LONG left = area.left - m_offset.x, top = area.top - m_offset.y;
    if (IsHorizontal())
        PlaceChild(*Content(), {left, top, left + room.cx, area.bottom}, {Hold::Start, Hold::Stretch});
    else if (Content())
        PlaceChild(*Content(), {area.left, top, area.right, top + room.cy}, {Hold::Stretch, Hold::Start});
    // Sideways content reports a height of 0 to the bar, which serves only the vertical direction.
    m_bar->Place(area, IsHorizontal() ? 0 : room.cy, m_offset.y);
}

HRESULT ScrollView::ScrollTo(LONG x, LONG y) {
    // The offset may be out of range here, as PlaceChildren is what limits it.
    const HRESULT result = Change(m_offset, {x, y}, Effect::Layout);
    UpdateLayout();
    return result;
}

HRESULT ScrollView::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    switch (message->id) {
        case YWM_MOUSEENTER:
        // Asks where the pointer is instead of relying on which of the two messages came.
        case YWM_MOUSELEAVE: m_bar->SetHidden(!IsPointerInside()); break;
        case YWM_MOUSEWHEEL: {
            constexpr LONG kStep = 50;
            const POINT before = m_offset;
            // A wheel notch is 120, so it moves by 50 units, and turning forward scrolls back.
            // Multiplying first keeps small steps: a delta of 30 still moves by 12.
            const LONG way = -static_cast<LONG>(message->arg[2]) * kStep / 120;
            ScrollTo(before.x + (IsHorizontal() ? way : 0), before.y + (IsHorizontal() ? 0 : way));
            // Compares after the layout has limited the offset, so the flag stays untouched when
            // the content is already at its end.
            if (m_offset != before) *reinterpret_cast<BOOL*>(a) = TRUE;
            break;
        }
    }
    return Element::HandleMessage(target, message, a, b, c);
}
