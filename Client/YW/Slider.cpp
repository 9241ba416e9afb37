/*
 * Maps values to places along the slider and back, paints by these places and moves the thumb for
 * mouse, wheel and keys. PlaceOf and ValueAt count from the end with the smallest value, the
 * bottom of a vertical slider, so GetThumbRect and PlaceFrom turn y around for it. What the user
 * does passes through MoveByUser, which raises YWE_SLIDERMOVED only if the value changed; SetPos
 * alone raises nothing.
 */
#include "Client/YW/Slider.h"

#include "Client/YW/Colors.h"
#include "Windows/Desktop.h"

#include <cairo.h>
#include <algorithm>

namespace {

// Sliders without pictures.
constexpr ARGB kTrackColor = 0x33FFFFFF, kFillColor = kAccent, kThumbColor = 0xFFFFFFFF;
constexpr LONG kTrackWidth = 4;
constexpr SIZE kThumbSize{12, 12};

constexpr int kStepsInRange = 20;

}  // namespace

HRESULT SliderElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWSlider::Iid ? FindInterface<IYWSlider>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT SliderElement::SetBackground(IUnknown* background) {
    return ChangeObject(m_behind, QueryFor<IYWBackground>(background).Get(), Effect::Repaint);
}

HRESULT SliderElement::SetFillImage(IYWImage* image) {
    return ChangeObject(m_fill, QueryFor<IYWBackground>(image).Get(), Effect::Repaint);
}

HRESULT SliderElement::SetPos(int pos) {
    // The filled part follows the thumb, so a different filled value must be set after the
    // position.
    SetFilledValue(pos);
    return Change(m_pos, std::clamp(pos, m_min, m_max), Effect::Repaint);
}

HRESULT SliderElement::SetRange(int min, int max) {
    Change(m_min, min, Effect::Repaint);
    // A max below min becomes min, since std::clamp needs its bounds in order. Both limits must be
    // set before the two values are clamped to them.
    Change(m_max, std::max(min, max), Effect::Repaint);
    SetFilledValue(m_filled);
    return Change(m_pos, std::clamp(m_pos, m_min, m_max), Effect::Repaint);
}

SIZE SliderElement::GetThumbSize() const {
    SIZE size = kThumbSize;
    if (m_thumb) m_thumb->CalcSize(-1, -1, &size);
    return size;
}

LONG SliderElement::PlaceOf(int value) const {
    const SIZE thumb = GetThumbSize();
    const LONG thumbLength = IsVertical() ? thumb.cy : thumb.cx, run = std::max(GetLength() - thumbLength, 0);
    // Half a thumb stays free at both ends. A thumb of 12 on a length of 112 has a run of 100, so
    // value 30 of 0 to 100 lies at 6 + 30 = 36.
    return thumbLength / 2 + (m_max > m_min ? static_cast<LONG>(int64_t{run} * (value - m_min) / (m_max - m_min)) : 0);
}

int SliderElement::ValueAt(LONG place) const {
    const LONG first = PlaceOf(m_min), run = PlaceOf(m_max) - first;
    if (run <= 0) return m_min;
    const int64_t way = std::clamp(place - first, 0, run);
    // Half the run is added to round to the nearest value: in a range of 0 to 10 with a run of
    // 100, a way of 36 gives (360 + 50) / 100 = 4.
    return m_min + static_cast<int>((way * (m_max - m_min) + run / 2) / run);
}

RECT SliderElement::GetThumbRect() const {
    const SIZE thumb = GetThumbSize();
    const LONG place = PlaceOf(m_pos);
    const LONG x = (IsVertical() ? Size().cx / 2 : place) - thumb.cx / 2,
               y = (IsVertical() ? Size().cy - place : Size().cy / 2) - thumb.cy / 2;
    return {x, y, x + thumb.cx, y + thumb.cy};
}

void SliderElement::Paint(Painter& painter) {
    const SIZE size = Size();
    const RECT all{0, 0, size.cx, size.cy};
    const RECT line = IsVertical() ? RECT{(size.cx - kTrackWidth) / 2, 0, (size.cx + kTrackWidth) / 2, size.cy}
                                   : RECT{0, (size.cy - kTrackWidth) / 2, size.cx, (size.cy + kTrackWidth) / 2};
    const auto fillLine = [&](ARGB color) {
        const RECT pixels = painter.ToPixels(line);
        const LONG corner = std::min(Width(pixels), Height(pixels)) / 2;
        painter.Fill(pixels, color, {corner, corner});
    };
    // With a fill picture the background lies under everything; without one it is held back here
    // and serves as the fill below.
    if (m_fill && m_behind) m_behind->PaintBackground(painter);
    if (m_track)
        m_track->DrawToTarget(&painter, &all);
    else
        fillLine(kTrackColor);

    const LONG filled = PlaceOf(m_filled);
    const RECT part = painter.ToPixels(IsVertical() ? RECT{0, size.cy - filled, size.cx, size.cy} : RECT{0, 0, filled, size.cy});
    cairo_t* const context = painter.Context();
    // The fill is drawn whole and clipped, so a growing value uncovers more of it instead of
    // stretching it. The restore must come before the thumb, or the clip would cut that too.
    cairo_save(context);
    cairo_rectangle(context, part.left, part.top, Width(part), Height(part));
    cairo_clip(context);
    if (const auto& fill = m_fill ? m_fill : m_behind)
        fill->PaintBackground(painter);
    else
        fillLine(kFillColor);
    cairo_restore(context);

    const RECT thumb = GetThumbRect();
    const LONG grown = IsPointerInside() || IsPressed() ? 1 : 0;
    if (m_thumb)
        m_thumb->DrawToTarget(&painter, &thumb);
    else
        painter.FillEllipse(painter.ToPixels({thumb.left - grown, thumb.top - grown, thumb.right + grown, thumb.bottom + grown}),
                            kThumbColor);
}

LONG SliderElement::PlaceFrom(const tagBaseArg& point) const {
    return IsVertical() ? Size().cy - PointFrom(point).y : PointFrom(point).x;
}

// A place serves for several values; the thumb keeps its own until it really moves.
void SliderElement::MoveThumb(LONG place) {
    // With a range of 0 to 1000 and a run of 100, the value 305 lies at the same place as 300;
    // without this test a mere press on the thumb would set 300.
    if (place != PlaceOf(m_pos)) MoveByUser(ValueAt(place));
}

void SliderElement::MoveByUser(int value) {
    const int before = m_pos;
    SetPos(value);
    if (m_pos != before) RaiseEvent(YWE_SLIDERMOVED);
}

HRESULT SliderElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    const int step = std::max((m_max - m_min) / kStepsInRange, 1);
    int way = 0;
    switch (message->id) {
        case YWM_MOUSEENTER:
        case YWM_MOUSELEAVE: Apply(Effect::Repaint); break;
        case YWM_LBUTTONDOWN: {
            const RECT thumb = GetThumbRect();
            // On the thumb the grip keeps the distance to its middle, so that it does not jump;
            // beside it the middle comes to the pointer.
            m_grip = PtInRect(&thumb, PointFrom(*message)) ? PlaceFrom(*message) - PlaceOf(m_pos) : 0;
            MoveThumb(PlaceFrom(*message) - m_grip);
            break;
        }
        case YWM_MOUSEMOVE:
            if (IsPressed()) MoveThumb(PlaceFrom(*message) - m_grip);
            break;
        // A wheel notch is 120 and makes one step; a turn that comes to less than 1 leaves way at
        // 0.
        case YWM_MOUSEWHEEL: way = static_cast<int>(message->arg[2]) * step / 120; break;
        case YWM_KEYDOWN:
            if (message->arg[0] == VK_RIGHT || message->arg[0] == VK_UP) way = step;
            if (message->arg[0] == VK_LEFT || message->arg[0] == VK_DOWN) way = -step;
            break;
    }
    if (!way) return Element::HandleMessage(target, message, a, b, c);
    *reinterpret_cast<BOOL*>(a) = TRUE;
    MoveByUser(m_pos + way);
    return S_OK;
}
