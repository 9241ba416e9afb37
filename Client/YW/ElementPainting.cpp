// Painting: parents first, and of what lies behind something opaque nothing.
#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Window.h"
#include "Windows/Standin.h"

#include <cairo.h>
#include <algorithm>
#include <memory>

namespace {

constexpr float kDisabledOpacity = 0.4f;

// Lets a Region free its cairo region on every way out of a function.
struct EndRegion {
    void operator()(cairo_region_t* region) const { cairo_region_destroy(region); }
};
using Region = std::unique_ptr<cairo_region_t, EndRegion>;

// A RECT has edges and cairo wants lengths: {10, 10, 30, 20} becomes {10, 10, 20, 10}.
cairo_rectangle_int_t ToCairo(const RECT& rect) {
    return {rect.left, rect.top, Width(rect), Height(rect)};
}

Region MakeRegion(const RECT& rect) {
    const cairo_rectangle_int_t whole = ToCairo(rect);
    return Region(cairo_region_create_rectangle(&whole));
}

}  // namespace

void Element::Paint(Painter&) {}

// True promises that every pixel gets covered, because Cover then keeps whatever lies behind from
// being painted. A kind that cannot promise it has to stay with false.
bool Element::PaintsOpaquely(SIZE) const {
    return false;
}

HRESULT Element::Repaint(const RECT* area) {
    if (m_destroyed) return E_FAIL;
    Invalidate(area ? *area : RECT{0, 0, Size().cx, Size().cy});
    return S_OK;
}

// Climbs to the window, cutting the area to each element on the way and shifting it into the
// parent's coordinates. An area of {0, 0, 50, 20} in an element at left 90 of a parent 100 wide
// ends as 90 to 100. The root's own position is not added, since the window's area starts at its
// corner.
void Element::Invalidate(const RECT& area) {
    RECT visible = area;
    for (const Element* element = this;; element = element->m_parent) {
        const RECT bounds{0, 0, element->Size().cx, element->Size().cy};
        const bool isHidden = element->m_hidden && element->m_parent;  // a hidden window keeps its pixels for the next time
        if (isHidden || element->m_updates || !IntersectRect(&visible, &visible, &bounds)) return;
        if (!element->m_parent) break;
        OffsetRect(&visible, element->m_rect.left, element->m_rect.top);
    }
    if (WindowElement* const window = Window()) window->InvalidateArea(visible);
}

std::vector<Element*> Element::InPaintOrder() const {
    std::vector<Element*> children;
    children.reserve(m_children.size());
    for (const auto& child : m_children)
        if (!child->m_hidden) children.push_back(child);
    const auto isBelow = [](const Element* a, const Element* b) { return a->m_zOrder < b->m_zOrder; };
    // Equal orders keep their order in the tree, so a later sibling lies above an earlier one.
    if (!std::is_sorted(children.begin(), children.end(), isBelow)) std::stable_sort(children.begin(), children.end(), isBelow);
    return children;
}

// What is disabled is faint, and so is everything in it; its background stays.
float Element::ContentOpacity() const {
    // Only the outermost disabled element dims, because opacities multiply on the way down: two of
    // them would give 0.16.
    return m_disabled && (!m_parent || m_parent->IsEnabledInTree()) ? kDisabledOpacity : 1;
}

// Takes away what the element covers for everything behind it.
void Element::Cover(cairo_region_t* visible, const Painter& painter, Painter::Place place) const {
    // Anything translucent lets the background through, so it covers nothing, nor do its children.
    if (m_hidden || !painter.Enter(place, m_rect, m_opacity) || place.opacity < 1) return;
    const cairo_rectangle_int_t area = ToCairo(place.clip);
    const SIZE pixels{Width(place.area), Height(place.area)};
    // A disabled element still covers with an opaque background, which is not dimmed. Without one
    // its content has to be opaque and undimmed; failing that, each child is asked for its own
    // part.
    if ((m_background && m_background->IsOpaque()) || (ContentOpacity() == 1 && PaintsOpaquely(pixels)))
        cairo_region_subtract_rectangle(visible, &area);
    else if (ContentOpacity() == 1)
        for (const auto& child : m_children) child->Cover(visible, painter, place);
}

// Goes over the children twice: from the top to find what is hidden behind others, then from the
// bottom to paint. In between the element paints itself, if something of it is left to see.
void Element::PaintTree(Painter& painter) {
    const Painter::Place outer = painter.m_place;
    if (painter.Enter(painter.m_place, m_rect, m_opacity)) {
        // The background is painted with the place as entered, the content with this dimmed copy.
        Painter::Place inside = painter.m_place;
        inside.opacity *= ContentOpacity();
        const Region visible = MakeRegion(inside.clip);
        const std::vector<Element*> children = InPaintOrder();
        // Counted, because the paint message runs handlers that may remove a child before its
        // turn.
        std::vector<CComPtr<Element>> seen;  // from the top
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            Painter::Place place = inside;
            if (!painter.Enter(place, (*child)->m_rect, (*child)->m_opacity)) continue;
            const cairo_rectangle_int_t area = ToCairo(place.clip);
            // Tested before the child covers anything itself, so only siblings above it can rule
            // it out.
            if (cairo_region_contains_rectangle(visible.get(), &area) == CAIRO_REGION_OVERLAP_OUT) continue;
            seen.emplace_back(*child);
            (*child)->Cover(visible.get(), painter, inside);
        }
        painter.m_visible = visible.get();
        if (!cairo_region_is_empty(visible.get()) && m_background) m_background->PaintBackground(painter);
        painter.m_place = inside;
        if (!cairo_region_is_empty(visible.get()))
            Send(YWM_PAINT, {reinterpret_cast<INT_PTR>(static_cast<IYWDrawTarget*>(&painter))});
        painter.Finish();
        for (auto child = seen.rbegin(); child != seen.rend(); ++child) (*child)->PaintTree(painter);
    }
    painter.m_place = outer;
}

void WindowElement::InvalidateArea(const RECT& rect) {
    const RECT pixels = Grid().ToPixels(rect);
    // FALSE keeps Windows from erasing the background first, which would flicker.
    InvalidateRect(m_handle, &pixels, FALSE);
}

void WindowElement::PaintInvalid() {
    if (IsHeld()) return;  // the end of the update marks everything again
    // Has to come before the invalid area is taken, since placing elements marks more of it.
    FinishLayout();
    const RECT invalid = Standin::TakeInvalidRect(m_handle);
    Standin::PixelBuffer* const buffer = Standin::GetWindowPixels(m_handle);
    int notPaint = 0;
    if (m_data) m_data->GetInt(L"notPaintFlag", &notPaint);
    if (!buffer || IsRectEmpty(&invalid)) return;
    // A window that paints nothing itself still shows its browser, which is an element here and no window of its own.
    const auto background = m_background;
    // Taken away before Cover runs, or an opaque background that is not painted would still count
    // as covering.
    if (notPaint) m_background = nullptr;

    const OwnContext context = OpenContext(buffer->pixels.data(), {buffer->width, buffer->height});
    Painter painter(context.get(), Grid(), invalid);
    painter.m_allowsDirect2D = m_allowsDirect2D;
    const Region bare = MakeRegion(invalid);
    // Leaves in "bare" what no opaque element covers, so that only this is cleared to black. A
    // transparent window is cleared to 0 in the whole invalid area, as old pixels would otherwise
    // shine through.
    if (!m_transparent) Cover(bare.get(), painter, painter.m_place);
    painter.Clear(bare.get(), m_transparent ? 0 : 0xFF000000);
    PaintTree(painter);
    if (notPaint) m_background = background;
    if (m_tooltip) ScheduleHover();  // what it explains may have changed
    Send(YWM_PAINTENDED);
}

HGTEXTURE Element::Print() {
    FinishLayout();
    const float scale = Util::YW::DPI::GetDPIScale();
    const RECT pixels = PixelGrid{scale}.ToPixels({0, 0, Size().cx, Size().cy});
    const HGTEXTURE texture = CreateTexture(pixels.right, pixels.bottom);
    TextureLock lock;
    if (!texture || !LockTextureBitsEx(texture, &lock, 0)) return nullptr;
    const OwnContext context = OpenContext(lock.bmBits, {lock.bmWidth, lock.bmHeight});
    Painter painter(context.get(), {scale, Size(), {pixels.right, pixels.bottom}}, pixels);
    // PaintTree adds the element's own corner, so it is taken off here. An element at 30, 40
    // starts at -30, -40 and lands at 0, 0 of the texture.
    painter.m_place.origin = {-m_rect.left, -m_rect.top};
    PaintTree(painter);
    UnlockTextureBits(texture, 0, 1);
    return texture;
}
