/*
 * Paints the swatch in layers: first the gradient or the ring, then the outline for the pointer,
 * and last the one for the selection, which therefore lies on top. An empty swatch leaves before
 * any drawing is set up.
 */
#include "Src/Controls/ColorControl.h"

#include "Client/YW/Colors.h"
#include "Src/Controls/OffscreenDrawing.h"

HRESULT CYWColorControl::FindOwnInterface(REFIID iid, void** out) {
    const HRESULT result = FindInterface<IYWColorControl>(this, iid, out);
    return result == E_NOINTERFACE ? ButtonElement::FindOwnInterface(iid, out) : result;
}

void CYWColorControl::Paint(Painter& painter) {
    if (m_style == SwatchStyle::Empty) return;
    DrawThroughTexture(painter, painter.Size(), [&](SkiaGraphics& graphics) { DrawSwatch(graphics, painter.Size()); });
}

void CYWColorControl::DrawSwatch(SkiaGraphics& graphics, SIZE size) {
    const RectF area = WholeArea(size);
    // Whole pixels: a height of 25 gives 12. For 60 by 24 the pill has radius 12, and the outline,
    // one pixel further in, is 58 by 22 with radius 11.
    const float radius = static_cast<float>(size.cy / 2);
    SkiaPath outline;
    outline.AddRoundRect({1, 1, area.width - 2, area.height - 2}, radius - 1, radius - 1);
    const auto drawOutline = [&](int width, ARGB color) { graphics.StrokePath(outline, static_cast<float>(width), color); };

    if (m_style == SwatchStyle::Gradient) {
        SkiaPath pill;
        pill.AddRoundRect(area, radius, radius);
        // The clip stays set, so the later outlines of a gradient are cut at the pill's edge too.
        graphics.SetClipPath(pill);
        graphics.FillRect(area, LinearGradient{0, 0, area.width, 0, {m_startColor, m_endColor}});
    } else {
        drawOutline(m_borderWidth, m_borderColor);
    }
    BOOL hovered = FALSE;
    IsHovered(&hovered);
    if (hovered) drawOutline(m_style == SwatchStyle::Gradient ? m_borderWidth : 2, kAccent);
    if (m_selected) drawOutline(m_selectedBorderWidth, m_selectedBorderColor);
}
