/*
 * Computes, paints and drags the thumb of a scroll bar. Place stores content, view and offset;
 * GetThumb derives the thumb from them each time, and HandleMessage turns a drag back into an
 * offset for m_onMove. A drag does not change m_offset here: the thumb follows when Place is
 * called with the new offset.
 */
#include "Client/YW/ScrollBar.h"

#include "Client/YW/Styles.h"
#include "Windows/Desktop.h"

#include <algorithm>

namespace {

constexpr LONG kWidth = 10, kShortestThumb = 24, kEdge = 2;

}  // namespace

HRESULT ScrollBarElement::SetStyleName(const wchar_t* name) {
    const Style* const style = FindStyle(name);
    // A style without a thumb width leaves the bar as it is.
    if (!style || !style->thumbWidth) return S_OK;
    m_color = style->thumbColor;
    m_hoverColor = style->hoverColor;
    m_thumbWidth = style->thumbWidth;
    return Repaint();
}

void ScrollBarElement::Place(const RECT& view, LONG content, LONG offset) {
    Change(m_content, content, Effect::Repaint);
    Change(m_view, Height(view), Effect::Repaint);
    Change(m_offset, offset, Effect::Repaint);
    const LONG width = content > Height(view) ? kWidth : 0;
    PlaceChild(*this, {view.right - width, view.top, view.right, view.bottom}, {Hold::Stretch, Hold::Stretch});
}

ScrollBarElement::Thumb ScrollBarElement::GetThumb() const {
    const LONG track = Size().cy, hidden = m_content - m_view;
    // Also keeps the divisions below from a zero divisor.
    if (hidden <= 0) return {0, track};
    // A view of 200 in a content of 1000 gives a track of 200 a thumb of 40. At offset 400 of the
    // 800 hidden it begins at 160 * 400 / 800 = 80.
    const LONG length = std::min(track, std::max<LONG>(kShortestThumb, int64_t{track} * m_view / m_content));
    return {static_cast<LONG>(int64_t{track - length} * m_offset / hidden), length};
}

RECT ScrollBarElement::GetPaintedThumb() const {
    const auto [from, length] = GetThumb();
    return {Size().cx - kEdge - m_thumbWidth, from + kEdge, Size().cx - kEdge, from + length - kEdge};
}

bool ScrollBarElement::IsThumbAt(POINT point) const {
    const RECT thumb = GetPaintedThumb();
    return PtInRect(&thumb, PointFrom({.arg = {point.x, point.y}}));
}

void ScrollBarElement::Paint(Painter& painter) {
    const RECT thumb = painter.ToPixels(GetPaintedThumb());
    const LONG corner = Width(thumb) / 2;
    painter.Fill(thumb, IsPointerInside() || IsPressed() ? m_hoverColor : m_color, {corner, corner});
}

HRESULT ScrollBarElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    const auto [from, length] = GetThumb();
    switch (message->id) {
        case YWM_MOUSEENTER:
        case YWM_MOUSELEAVE:
        case YWM_LBUTTONUP: Apply(Effect::Repaint); break;
        case YWM_LBUTTONDOWN: {
            const LONG y = PointFrom(*message).y;
            // A press beside the thumb grips it by its middle.
            m_grip = y >= from && y < from + length ? y - from : length / 2;
            [[fallthrough]];
        }
        case YWM_MOUSEMOVE:
            // The inverse of GetThumb: with 160 of free track and 800 hidden, a thumb dragged to
            // 80 asks for offset 400. The clamp holds the offset between 0 and the hidden length
            // when the pointer leaves the track.
            if (const LONG way = Size().cy - length; IsPressed() && way > 0)
                m_onMove(
                    static_cast<LONG>(int64_t{m_content - m_view} * std::clamp(PointFrom(*message).y - m_grip, 0, way) / way));
            break;
    }
    return Element::HandleMessage(target, message, a, b, c);
}
