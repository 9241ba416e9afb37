// How an element gets its size and place: children are measured once, then the tree is placed from the top, and what
// changed is told afterwards.
#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Window.h"

#include <algorithm>

using namespace Util::YW;

namespace {

struct PlacedElement {
    CComPtr<Element> element;
    bool moved, sized;
};

// Filled while a tree is placed; null at other times.
std::vector<PlacedElement>* s_placed = nullptr;

// A bound of 0 or less sets no limit: a length of 300 stays 300 with bound 0 and becomes 200 with
// bound 200.
LONG Limit(LONG length, LONG bound) {
    return bound > 0 ? std::min(length, bound) : length;
}

}  // namespace

// Measuring.

SIZE Element::MeasureContent(LONG, LONG) {
    return {};
}

// Padding is taken off before anything inside is measured and added again to the answer. The
// element's own content and its children share the same inner room, so the larger of the two
// counts in each direction. With cx 100 and 10 of padding on either side both get 80; if they
// answer 50 and 70, the width is 90. A negative length goes inward as kOwnLength.
SIZE Element::MeasureInside(LONG cx, LONG cy) {
    const RECT& padding = m_placement.padding;
    const LONG besideX = padding.left + padding.right, besideY = padding.top + padding.bottom;
    const LONG innerX = cx < 0 ? kOwnLength : std::max(cx - besideX, 0), innerY = cy < 0 ? kOwnLength : std::max(cy - besideY, 0);
    const SIZE own = MeasureContent(innerX, innerY);
    const SIZE children = m_children.empty() ? SIZE{} : MeasureChildren(innerX, innerY);
    return {std::max(own.cx, children.cx) + besideX, std::max(own.cy, children.cy) + besideY};
}

// Answers are kept under the lengths that were asked for, before a set size replaces them.
// RequestLayout has to empty them whenever something changes that a size depends on, or the old
// answer is given again.
SIZE Element::Measure(LONG cx, LONG cy) {
    for (const Measured& known : m_measured)
        if (known.size.cx >= 0 && known.cx == cx && known.cy == cy) return known.size;
    // A set size stands in only for kOwnLength. With kContentLength, an automatic direction or a
    // set size of 0, the length stays open and the content decides.
    const auto set = [](LONG given, bool automatic, LONG size) {
        return given == kOwnLength && !automatic && size > 0 ? size : given;
    };
    const LONG knownX = set(cx, m_placement.autoWidth, m_placement.size.cx);
    const LONG knownY = set(cy, m_placement.autoHeight, m_placement.size.cy);
    SIZE size{knownX, knownY};
    if (knownX < 0 || knownY < 0) {
        SIZE content = MeasureInside(knownX, knownY);
        const LONG limited = Limit(content.cx, m_placement.bound.cx);
        // A narrower width can make the content higher, so the height has to come from a second
        // measuring. Content of 300 by 20 under a bound of 200 is measured again at 200; if that
        // answers 40 for the height, the result is 200 by 40.
        if (knownX < 0 && limited < content.cx) content = MeasureInside(limited, knownY);
        if (knownX < 0) size.cx = limited;
        if (knownY < 0) size.cy = Limit(content.cy, m_placement.bound.cy);
    }
    // The older answer is the one that gets overwritten, so two different questions can alternate
    // without measuring anew.
    std::swap(m_measured[0], m_measured[1]);
    m_measured[0] = {cx, cy, size};
    return size;
}

// Asks for the content directly and not through Measure, so neither the set size nor the bound has
// a say and no answer is kept. Negative lengths mean "not given" and are not scaled.
HRESULT Element::CalcSize(LONG cx, LONG cy, SIZE* size) {
    // Has to be read before the reset helper below exists, since from then on the answer is false.
    const bool inPixels = DPI::IsScaleIgnore();
    const auto proposed = [=](LONG length) { return inPixels && length >= 0 ? DPI::UnscaleX(length) : length; };
    const CDPIScaleIgnoreResetHelper inUnits;
    SIZE natural = MeasureInside(proposed(cx), proposed(cy));
    return Give(inPixels ? DPI::ScaleSIZE(natural) : natural, size);
}

// The child is measured without its margins, and they are added to what it answers. For cx 100 and
// margins of 5 and 5 it is asked about 90; a negative length is passed on as it is.
SIZE Element::RoomOf(Element& child, LONG cx, LONG cy) {
    const RECT& margin = child.m_placement.margin;
    const LONG besideX = margin.left + margin.right, besideY = margin.top + margin.bottom;
    const SIZE size = child.Measure(cx < 0 ? cx : std::max(cx - besideX, 0), cy < 0 ? cy : std::max(cy - besideY, 0));
    return {size.cx + besideX, size.cy + besideY};
}

// Children lie over one another here, so the extent is the furthest right and bottom edge and not
// a sum. Two children that need 60 and 80 make it 80.
SIZE Element::MeasureChildren(LONG cx, LONG cy) {
    SIZE extent;
    for (const auto& child : m_children) {
        if (!TakesRoom(*child)) continue;
        const Holds holds = HoldsOf(child->m_placement);
        // A stretching child takes the length that its parent has. If the parent has none yet,
        // kContentLength makes Measure pass over the child's set size.
        const auto length = [](Hold hold, LONG given) {
            return !Stretches(hold) ? kOwnLength : given < 0 ? kContentLength : given;
        };
        const SIZE room = RoomOf(*child, length(holds.x, cx), length(holds.y, cy));
        const POINT position = holds.x == Hold::Position ? child->m_placement.position : POINT{};
        extent.cx = std::max(extent.cx, position.x + room.cx);
        extent.cy = std::max(extent.cy, position.y + room.cy);
    }
    return extent;
}

// Placing.

void Element::PlaceChild(Element& child, const RECT& room, Holds holds) {
    const Placement& placement = child.m_placement;
    const RECT& margin = placement.margin;
    const Span roomX{room.left, room.right}, roomY{room.top, room.bottom};
    const auto place = [&](SIZE size) {
        const Span x = PlaceInRoom(holds.x, roomX, size.cx, placement.position.x, margin.left, margin.right);
        const Span y = PlaceInRoom(holds.y, roomY, size.cy, placement.position.y, margin.top, margin.bottom);
        return RECT{x.from, y.from, x.to, y.to};
    };
    // The empty size serves to learn the lengths of the directions that stretch. They then go into
    // Measure, so that a height taken from the content suits the width the child really gets. If
    // both directions stretch, this rectangle is final and nothing is measured.
    RECT rect = place({});
    if (!Stretches(holds.x) || !Stretches(holds.y))
        rect =
            place(child.Measure(Stretches(holds.x) ? Width(rect) : kOwnLength, Stretches(holds.y) ? Height(rect) : kOwnLength));
    child.MoveTo(rect);
}

// Each child gets the same whole area, and hidden ones are placed too; MoveTo then leaves their
// insides for later.
void Element::PlaceChildren(const RECT& area) {
    for (const auto& child : m_children) PlaceChild(*child, area, HoldsOf(child->m_placement));
}

// Works only while FinishLayout has s_placed set, because the change is recorded there. The
// rectangle is relative to the parent, so a mere move leaves the children's rectangles right and
// asks for no new placing of them.
void Element::MoveTo(const RECT& rect) {
    const bool moved = rect.left != m_rect.left || rect.top != m_rect.top;
    const bool sized = Width(rect) != Width(m_rect) || Height(rect) != Height(m_rect);
    // From here on the placed size is the true one, so GetSize no longer has to answer with a size
    // that was only asked for.
    m_sizeSet = m_sizedToContent = false;
    if (moved || sized) {
        // Marked once with the old rectangle and once with the new one; without the first, the
        // picture would remain at the old place.
        Invalidate({0, 0, Size().cx, Size().cy});
        m_rect = rect;
        Invalidate({0, 0, Size().cx, Size().cy});
        s_placed->push_back({this, moved, sized});
        m_justPlaced = true;
    }
    m_layoutPending |= sized;
    // What nobody sees is placed when somebody asks or when it is shown.
    if (!m_hidden) PlaceInside();
}

// An element inside an update keeps its pending mark, and the FinishLayout at the end of the
// update picks it up. Being hidden is not checked here, which lets FinishLayout place the inside
// of a hidden element that somebody asks about.
void Element::PlaceInside() {
    if (!m_layoutPending || m_updates) return;
    m_layoutPending = false;
    PlaceChildren(ContentArea());
}

// Padding larger than the element gives an empty area, never a reversed one: width 10 with 8 on
// both sides gives left 8 and right 8.
RECT Element::ContentArea() const {
    const RECT& padding = m_placement.padding;
    return {padding.left, padding.top, std::max(Size().cx - padding.right, padding.left),
            std::max(Size().cy - padding.bottom, padding.top)};
}

RECT Element::GetRootRect() {
    const SIZE size = Measure(kOwnLength, kOwnLength);
    const POINT at = m_placement.position;
    return {at.x, at.y, at.x + size.cx, at.y + size.cy};
}

// A parent's size can depend on this element, so the kept answers go all the way up to the root.
// Siblings and descendants keep theirs, which is why a change deep down does not measure the whole
// tree again.
void Element::RequestLayout() {
    for (Element* element = this; element; element = element->m_parent) {
        for (Measured& known : element->m_measured) known = {};
        element->m_layoutPending = true;
    }
    Root().ScheduleLayout();
}

void Element::FinishLayout() {
    // A call that comes while a tree is being placed returns at once, and so does one inside an
    // update; the caller then reads the rectangles as they stand.
    if (s_placed || IsHeld()) return;
    const CDPIScaleIgnoreResetHelper inUnits;
    std::vector<PlacedElement> placed;
    s_placed = &placed;
    Element& root = Root();
    if (root.m_layoutPending) root.MoveTo(root.GetRootRect());
    // MoveTo stops at hidden elements, so the way from the root to this element is walked again.
    // It has to go from the top, because each step settles the size that the next one is placed
    // in.
    std::vector<Element*> road;
    for (Element* element = this; element; element = element->m_parent) road.push_back(element);
    for (auto element = road.rbegin(); element != road.rend(); ++element) (*element)->PlaceInside();
    // Cleared before any message goes out, so that a handler can change things and finish a layout
    // of its own, with its own list.
    s_placed = nullptr;
    const CComPtr<WindowElement> window = Window();
    if (window && !placed.empty()) window->ScheduleHover();

    std::vector<CComPtr<Element>> below;  // everything below what was placed, each element once
    for (const PlacedElement& row : placed) {
        // Only placed elements without a placed ancestor add their children. If both an element
        // and its grandchild were placed, the grandchild is reached through the first and is not
        // listed twice.
        const Element* above = row.element->m_parent;
        while (above && !above->m_justPlaced) above = above->m_parent;
        if (!above) below.insert(below.end(), row.element->m_children.begin(), row.element->m_children.end());
    }
    // The marks go before the first handler runs, or a layout inside a handler would take them for
    // its own.
    for (const PlacedElement& row : placed) row.element->m_justPlaced = false;
    if (window) window->TellPlace();
    for (const PlacedElement& row : placed) {
        // The size is read when the message is sent, so after an earlier handler's change it tells
        // the newest one.
        if (row.sized) row.element->Send(YWM_SIZECHANGED, {row.element->Size().cx, row.element->Size().cy});
        if (row.moved) row.element->Send(YWM_LOCATIONCHANGED);
    }
    for (const auto& element : below) element->TellAll(YWM_RELAID, {});
}

// Updates.

bool Element::IsHeld() const {
    const Element* element = this;
    while (element && !element->m_updates) element = element->m_parent;
    return element;
}

HRESULT Element::BeginUpdate() {
    if (m_destroyed) return E_FAIL;
    ++m_updates;
    return S_OK;
}

// Answers S_FALSE when no update is open. While an outer one on this element or on a parent goes
// on, nothing else happens and the work is left to its end.
HRESULT Element::EndUpdate() {
    if (m_destroyed) return E_FAIL;
    if (m_updates == 0) return S_FALSE;
    if (--m_updates > 0 || IsHeld()) return S_OK;
    // Invalidate drops everything during an update, so the whole element is marked now. This has
    // to follow the count going down, or it would be dropped as well.
    Invalidate({0, 0, Size().cx, Size().cy});
    FinishLayout();
    return S_OK;
}

void Element::Apply(Effect effect) {
    if (effect == Effect::Layout) RequestLayout();
    if (effect != Effect::None) Invalidate({0, 0, Size().cx, Size().cy});
}

// Does only what is pending, while LayoutNow first discards the measurements of this element and
// its parents.
HRESULT Element::UpdateLayout() {
    if (m_destroyed) return E_FAIL;
    FinishLayout();
    return S_OK;
}

HRESULT Element::LayoutNow() {
    if (m_destroyed) return E_FAIL;
    RequestLayout();
    FinishLayout();
    return S_OK;
}

// Size rules.

HRESULT Element::SetSize(LONG cx, LONG cy) {
    if (DPI::IsScaleIgnore()) cx = DPI::UnscaleX(cx), cy = DPI::UnscaleY(cy);
    // Compared before Change stores the new size. It lets GetSize answer with the set size until
    // the element is placed.
    m_sizeSet |= m_placement.size != SIZE{cx, cy};
    return Change(m_placement.size, {cx, cy}, Effect::Layout);
}

HRESULT Element::SetSizeBound(LONG cx, LONG cy) {
    return Change(m_placement.bound, {cx, cy}, Effect::Layout);
}

HRESULT Element::SetPosition(LONG x, LONG y) {
    return Change(m_placement.position, {x, y}, Effect::Layout);
}

HRESULT Element::GetMargin(RECT* margin) {
    return Give(m_placement.margin, margin);
}

HRESULT Element::SetMargin(LONG left, LONG top, LONG right, LONG bottom) {
    return Change(m_placement.margin, {left, top, right, bottom}, Effect::Layout);
}

HRESULT Element::SetPadding(LONG left, LONG top, LONG right, LONG bottom) {
    return Change(m_placement.padding, {left, top, right, bottom}, Effect::Layout);
}

HRESULT Element::SetAnchor(const wchar_t* anchor) {
    return Change(m_placement.anchor, AnchorFromName(anchor), Effect::Layout);
}

HRESULT Element::SetFillParent(LONG on) {
    return Change(m_placement.fillParent, on != 0, Effect::Layout);
}

HRESULT Element::GetAutoWidth(LONG* on) {
    return Give(m_placement.autoWidth, on);
}

HRESULT Element::SetAutoWidth(LONG on) {
    return Change(m_placement.autoWidth, on != 0, Effect::Layout);
}

HRESULT Element::GetAutoHeight(LONG* on) {
    return Give(m_placement.autoHeight, on);
}

HRESULT Element::SetAutoHeight(LONG on) {
    return Change(m_placement.autoHeight, on != 0, Effect::Layout);
}

// If the layout reaches the element, MoveTo clears the flag again. Inside an update it stays, and
// GetSize then measures instead of reading the old rectangle.
HRESULT Element::SizeToContent() {
    m_sizedToContent = true;
    return LayoutNow();
}

// Queries.

HRESULT Element::GetSize(SIZE* size) {
    FinishLayout();
    SIZE current = Size();
    if (m_sizedToContent) {
        const Holds holds = HoldsOf(m_placement);
        // A direction that stretches keeps its placed length, because its content does not decide
        // it.
        current = Measure(Stretches(holds.x) ? current.cx : kOwnLength, Stretches(holds.y) ? current.cy : kOwnLength);
    }
    // Matters inside an update: after SetSize(120, 0) on an element of 80 by 30 the answer is 120
    // by 30.
    if (m_sizeSet && m_placement.size.cx > 0) current.cx = m_placement.size.cx;
    if (m_sizeSet && m_placement.size.cy > 0) current.cy = m_placement.size.cy;
    if (!DPI::IsScaleIgnore()) return Give(current, size);
    // The pixels that it paints, which depend on its place.
    const WindowElement* const window = Window();
    if (!window) return Give(DPI::ScaleSIZE(current), size);
    const POINT origin = OriginInWindow();
    const RECT pixels = window->Grid().ToPixels({origin.x, origin.y, origin.x + current.cx, origin.y + current.cy});
    return Give({Width(pixels), Height(pixels)}, size);
}

HRESULT Element::GetLayoutRect(RECT* rect) {
    FinishLayout();
    return Give(m_rect, rect);
}

HRESULT Element::GetRectInWindow(RECT* rect) {
    FinishLayout();
    const POINT origin = OriginInWindow();
    return Give({origin.x, origin.y, origin.x + Size().cx, origin.y + Size().cy}, rect);
}

HRESULT Element::GetScreenRect(RECT* rect) {
    FinishLayout();
    WindowElement* const window = Window();
    if (!window) return Give({}, rect);
    const POINT origin = OriginInWindow();
    return Give(window->ToScreen({origin.x, origin.y, origin.x + Size().cx, origin.y + Size().cy}), rect);
}
