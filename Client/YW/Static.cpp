/*
 * Measures and paints a text, a picture, and a picture that turns. GetBlock describes the text for
 * both measuring and painting, so that the two agree on wrapping. ImageStaticElement keeps the
 * path as its text but takes size and pixels from m_image. TurningPictureElement drives itself:
 * Paint asks for a timeout, and OnTimer moves the step on and repaints, which leads to Paint
 * again.
 */
#include "Client/YW/Static.h"

#include "Client/Fundus/Buffer.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Styles.h"

#include <cairo.h>
#include <numbers>

namespace {

// Steps of 12 degrees, so a full turn takes about a second.
constexpr int kTurnSteps = 30, kStepMilliseconds = 33;

}  // namespace

HRESULT StaticElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWStatic::Iid ? FindInterface<IYWStatic>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT StaticElement::SetStyleName(const wchar_t* name) {
    const Style* const style = FindStyle(name);
    // A style without a text colour changes neither colour nor font.
    if (!style || !style->textColor) return S_OK;
    SetTextColor(style->textColor);
    return SetFont(MakeFont(style->font));
}

HRESULT StaticElement::SetText(const wchar_t* text, BOOL) {
    if (!text) text = L"";
    if (const size_t letters = std::wcslen(text); letters > kMostLetters)
        LogWarning(L"of a text of %zu letters only the first %zu are shown", letters, kMostLetters);
    // How high a text that wraps is depends on the room that it has.
    return m_singleLine ? ChangeContent(m_text, text) : Change(m_text, text, Effect::Layout);
}

HRESULT StaticElement::SetTextAlign(int align) {
    // Every value but 1 and 2 means left.
    return Change(m_align, align == 1 ? TextAlign::Center : align == 2 ? TextAlign::Right : TextAlign::Left, Effect::Repaint);
}

TextBlock StaticElement::GetBlock(float scale, LONG width) const {
    const LONG limit = static_cast<LONG>(m_wrapWidth * scale);
    // The narrower of room and wrap width counts: at scale 1.5 a wrap width of 200 is 300 pixels,
    // which replaces -1 or 400 but not 250.
    if (limit > 0 && (width < 0 || width > limit)) width = limit;
    return {.font = FontObject::GetSpec(m_font, scale),
            .text = m_text,
            .width = width,
            .singleLine = m_singleLine,
            .endEllipsis = m_endEllipsis,
            .align = m_align};
}

SIZE StaticElement::MeasureContent(LONG cx, LONG) {
    const float scale = Util::YW::DPI::GetDPIScale();
    return ToLayoutUnits(MeasureTextBlock(GetBlock(scale, cx < 0 ? -1 : static_cast<LONG>(cx * scale))));
}

void StaticElement::Paint(Painter& painter) {
    if (m_text.empty()) return;
    const RECT area = painter.ToPixels(ContentArea());
    TextBlock block = GetBlock(painter.Scale(), Width(area));
    block.height = Height(area);
    // A wrap width can make the block narrower than the area, so the block itself is moved too:
    // 300 pixels in 400 go in by 50 when centred and by 100 on the right.
    const LONG besides = Width(area) - block.width, below = Height(area) - MeasureTextBlock(block).cy;
    const LONG indent = m_align == TextAlign::Left ? 0 : m_align == TextAlign::Center ? besides / 2 : besides;
    // Only a single line is centred in the height; lines that wrap begin at the top.
    DrawBlock(painter, block, m_font, m_color, {area.left + indent, area.top + (m_singleLine ? below / 2 : 0)});
}

HRESULT ImageStaticElement::FindOwnInterface(REFIID iid, void** out) {
    const bool isPicture =
        iid == IYWImageStatic::Iid || iid == IYWImageStatic::PictureClassId || iid == IYWImageStatic::AnimatedClassId;
    return isPicture ? FindInterface<IYWImageStatic>(this, IYWImageStatic::Iid, out) : StaticElement::FindOwnInterface(iid, out);
}

HRESULT ImageStaticElement::SetText(const wchar_t* path, BOOL redraw) {
    // Must be measured before SetPath, as only a change of size needs a new layout.
    const SIZE before = MeasureContent(-1, -1);
    m_image->SetPath(path);  // again for the same path, whose file may be another now
    Apply(MeasureContent(-1, -1) == before ? Effect::Repaint : Effect::Layout);
    return StaticElement::SetText(path, redraw);
}

HRESULT ImageStaticElement::SetPictureBuffer(IQKBuffer* encoded) {
    return ShowPicture(encoded);
}

HRESULT ImageStaticElement::ShowPicture(IUnknown* picture) {
    const HRESULT result = m_image->SetImage(picture);
    // Clears the path, which no longer names what is shown. It has to be the base version: the one
    // of this class would set the empty path on m_image, over the new picture.
    StaticElement::SetText(L"", TRUE);
    Apply(Effect::Layout);
    return result;
}

HRESULT ImageStaticElement::SetDrawMode(DrawMode mode) {
    m_image->SetDrawMode(mode);
    return Repaint();
}

HRESULT ImageStaticElement::SetScaling(BOOL on, double factor) {
    const HRESULT result = m_image->SetDensity(on ? factor : 1);
    Apply(Effect::Layout);
    return result;
}

HRESULT ImageStaticElement::GetNaturalSize(SIZE* size) {
    return m_image->CalcSize(-1, -1, size);
}

SIZE ImageStaticElement::MeasureContent(LONG, LONG) {
    SIZE size;
    m_image->CalcSize(-1, -1, &size);
    return size;
}

void ImageStaticElement::Paint(Painter& painter) {
    const RECT area = ContentArea();
    m_image->DrawToTarget(&painter, &area);
}

void TurningPictureElement::Paint(Painter& painter) {
    cairo_t* context = painter.Context();
    const SIZE size = painter.Size();
    cairo_save(context);
    // cairo turns about the origin, so the centre is moved there and back again.
    cairo_translate(context, size.cx / 2.0, size.cy / 2.0);
    cairo_rotate(context, 2 * std::numbers::pi * m_step / kTurnSteps);
    cairo_translate(context, -size.cx / 2.0, -size.cy / 2.0);
    ImageStaticElement::Paint(painter);
    cairo_restore(context);
    m_timers.SetTimeout(1, kStepMilliseconds);  // the next step comes only while somebody sees this one
}

HRESULT TurningPictureElement::OnTimer(UINT) {
    m_step = (m_step + 1) % kTurnSteps;
    return Repaint();
}
