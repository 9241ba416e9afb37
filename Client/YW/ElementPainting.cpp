// Painting: parents first, and of what lies behind something opaque nothing.
#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Window.h"
#include "Windows/Standin.h"

#include <cairo.h>
#include <algorithm>

namespace {

constexpr float kDisabledOpacity = 0.4f;

bool Contains(const RECT& outer, const RECT& inner) {
    return outer.left <= inner.left && outer.top <= inner.top && outer.right >= inner.right && outer.bottom >= inner.bottom;
}

}  // namespace

void Element::Paint(Painter&) {}

HRESULT Element::Repaint(const RECT* area) {
    if (m_destroyed) return E_FAIL;
    Invalidate(area ? *area : RECT{0, 0, Size().cx, Size().cy});
    return S_OK;
}

void Element::Invalidate(const RECT& area) {
    RECT visible = area;
    for (const Element* element = this;; element = element->m_parent) {
        const RECT bounds{0, 0, element->Size().cx, element->Size().cy};
        if (element->m_hidden || element->m_updates || !IntersectRect(&visible, &visible, &bounds)) return;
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
    std::stable_sort(children.begin(), children.end(),
                     [](const Element* a, const Element* b) { return a->m_zOrder < b->m_zOrder; });
    return children;
}

// Whether nothing can be seen through it in the parent's clip.
bool Element::Covers(const Painter& parent) const {
    Painter::Place place = parent.m_place;
    if (!parent.Enter(place, m_rect, m_opacity) || place.opacity < 1 || !Contains(place.clip, parent.m_place.clip)) return false;
    if (m_background && m_background->IsOpaque()) return true;
    Painter inside(parent);
    inside.m_place = place;
    return std::any_of(m_children.begin(), m_children.end(),
                       [&](const auto& child) { return !child->m_hidden && child->Covers(inside); });
}

void Element::PaintTree(Painter& painter) {
    const Painter::Place outer = painter.m_place;
    if (painter.Enter(painter.m_place, m_rect, m_opacity)) {
        const std::vector<Element*> children = InPaintOrder();
        const auto covering =
            std::find_if(children.rbegin(), children.rend(), [&](const Element* child) { return child->Covers(painter); });
        const bool startsGrey = m_disabled && (!m_parent || m_parent->IsEnabledInTree());
        if (covering == children.rend() && m_background) m_background->PaintBackground(painter);
        if (startsGrey) painter.m_place.opacity *= kDisabledOpacity;
        if (covering == children.rend()) {
            Send(YWM_PAINT, {reinterpret_cast<INT_PTR>(static_cast<IYWDrawTarget*>(&painter))});
            painter.Finish();
        }
        for (auto child = covering == children.rend() ? children.begin() : covering.base() - 1; child != children.end(); ++child)
            (*child)->PaintTree(painter);
    }
    painter.m_place = outer;
}

void WindowElement::InvalidateArea(const RECT& rect) {
    const RECT pixels = Grid().ToPixels(rect);
    InvalidateRect(m_handle, &pixels, FALSE);
}

void WindowElement::PaintInvalid() {
    if (IsHeld()) return;  // the end of the update marks everything again
    FinishLayout();
    const RECT invalid = Standin::TakeInvalidRect(m_handle);
    Standin::PixelBuffer* const buffer = Standin::GetWindowPixels(m_handle);
    int notPaint = 0;
    if (m_data) m_data->GetInt(L"notPaintFlag", &notPaint);
    if (!buffer || IsRectEmpty(&invalid) || notPaint) return;

    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(buffer->pixels.data()), CAIRO_FORMAT_ARGB32,
                                            buffer->width, buffer->height, buffer->width * 4);
    cairo_t* const context = cairo_create(surface);
    Painter painter(context, Grid(), invalid);
    if (!Covers(painter)) {
        cairo_rectangle(context, invalid.left, invalid.top, Width(invalid), Height(invalid));
        cairo_set_operator(context, CAIRO_OPERATOR_SOURCE);
        cairo_set_source_rgba(context, 0, 0, 0, m_transparent ? 0 : 1);
        cairo_fill(context);
        cairo_set_operator(context, CAIRO_OPERATOR_OVER);
    }
    PaintTree(painter);
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    Send(YWM_PAINTENDED);
}

HGTEXTURE Element::Print() {
    FinishLayout();
    const float scale = Util::YW::DPI::GetDPIScale();
    const RECT pixels = PixelGrid{scale}.ToPixels({0, 0, Size().cx, Size().cy});
    const HGTEXTURE texture = CreateTexture(pixels.right, pixels.bottom);
    TextureLock lock;
    if (!texture || !LockTextureBitsEx(texture, &lock, 0)) return nullptr;
    cairo_surface_t* const surface = cairo_image_surface_create_for_data(
        static_cast<unsigned char*>(lock.bmBits), CAIRO_FORMAT_ARGB32, lock.bmWidth, lock.bmHeight, lock.bmWidthBytes);
    cairo_t* const context = cairo_create(surface);
    Painter painter(context, {scale, Size(), {pixels.right, pixels.bottom}}, pixels);
    painter.m_place.origin = {-m_rect.left, -m_rect.top};
    PaintTree(painter);
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    UnlockTextureBits(texture, 0, 1);
    return texture;
}
