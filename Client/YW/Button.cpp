#include "Client/YW/Button.h"

#include "Client/YW/Framework.h"
#include "Client/YW/Styles.h"
#include "Windows/Desktop.h"

namespace {

constexpr LONG kGapAfterIcon = 4;

SIZE NaturalSize(IYWImage* image) {
    SIZE size;
    if (image) image->CalcSize(-1, -1, &size);
    return size;
}

}  // namespace

HRESULT FacedElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    switch (message->id) {
        case YWM_LBUTTONDOWN:
        case YWM_LBUTTONUP:
        case YWM_MOUSEENTER:
        case YWM_MOUSELEAVE:
            m_pressedHere = message->id == YWM_LBUTTONDOWN;
            Apply(Effect::Repaint);
            break;
        case YWM_MOUSEMOVE: {
            const RECT all{0, 0, Size().cx, Size().cy};
            if (IsPressed()) Change(m_pressedHere, PtInRect(&all, PointFrom(*message)) != FALSE, Effect::Repaint);
            break;
        }
    }
    return Element::HandleMessage(target, message, a, b, c);
}

FacedElement::State FacedElement::GetState() const {
    if (IsPressed()) return m_pressedHere ? Pressed : Normal;
    return IsPointerInside() ? Hover : Normal;
}

IYWImage* FacedElement::FindFace(const Faces& faces, State state, bool checked) {
    if (checked && faces[3 + state]) return faces[3 + state];
    if (checked && faces[3]) return faces[3];
    return faces[state] ? faces[state] : faces[Normal];
}

HRESULT ButtonElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWButton::Iid ? FindInterface<IYWButton>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT ButtonElement::SetStyleName(const wchar_t* name) {
    const Style* const style = FindStyle(name);
    if (!style) return S_OK;
    const auto setFaces = [](Faces& faces, int first, const FaceImages& paths) {
        for (const wchar_t* path : {paths.normal, paths.hover, paths.pressed}) faces[first++] = MakeImage(path);
    };
    setFaces(m_images, 0, style->images);
    setFaces(m_images, 3, style->checkedImages);
    setFaces(m_icons, 0, style->icons);
    setFaces(m_icons, 3, style->checkedIcons);
    m_imageSize = style->size;
    if (style->textColor) m_textColors = {style->textColor, style->hoverColor, style->hoverColor};
    if (style->font.points) m_font = MakeFont(style->font);
    Apply(Effect::Layout);
    return S_OK;
}

HRESULT ButtonElement::SetText(const wchar_t* text, BOOL) {
    return ChangeContent(m_text, text ? text : L"");
}
HRESULT ButtonElement::SetCheckedText(const wchar_t* text) {
    return ChangeContent(m_checkedText, text ? text : L"");
}
HRESULT ButtonElement::SetCheckedTooltip(const wchar_t* text) {
    return Change(m_checkedTooltip, text ? text : L"", Effect::Repaint);
}

HRESULT ButtonElement::SetIconImage(int face, IYWImage* image) {
    if (face < 0 || face >= static_cast<int>(m_icons.size())) return E_INVALIDARG;
    return ChangeObject(m_icons[face], image, Effect::Layout);
}

std::wstring ButtonElement::GetTooltip() const {
    return m_checked && !m_checkedTooltip.empty() ? m_checkedTooltip : Element::GetTooltip();
}

const std::wstring& ButtonElement::GetCaption() const {
    return m_checked && !m_checkedText.empty() ? m_checkedText : m_text;
}

HRESULT ButtonElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    const bool isOwn = target == static_cast<IYWElement*>(this);
    if (message->id == YWM_KEYDOWN && isOwn && (message->arg[0] == VK_SPACE || message->arg[0] == VK_RETURN)) {
        *reinterpret_cast<BOOL*>(a) = TRUE;
        Send(YWM_CLICK);
        return S_OK;
    }
    if (message->id == YWM_CLICK && IsToggle()) {
        SetCheck(!m_checked);
        RaiseEvent(YWE_TOGGLE, {{L"nFace", m_checked}});
        return S_OK;
    }
    return FacedElement::HandleMessage(target, message, a, b, c);
}

SIZE ButtonElement::MeasureLabel() const {
    const SIZE icon = NaturalSize(FindFace(m_icons, Normal, m_checked));
    if (GetCaption().empty()) return icon;
    const SIZE text = MeasureLine(m_font, GetCaption());
    return {text.cx + (icon.cx ? icon.cx + kGapAfterIcon : 0), std::max(text.cy, icon.cy)};
}

SIZE ButtonElement::MeasureContent(LONG, LONG) {
    const SIZE image = m_imageSize == SIZE{} ? NaturalSize(FindFace(m_images, Normal, m_checked)) : m_imageSize;
    const SIZE label = MeasureLabel();
    return {std::max(image.cx, label.cx), std::max(image.cy, label.cy)};
}

void ButtonElement::Paint(Painter& painter) {
    const State state = m_hot && GetState() == Normal ? Hover : GetState();
    RECT area = ContentArea();
    if (IYWImage* const image = FindFace(m_images, state, m_checked)) image->DrawToTarget(&painter, &area);
    OffsetRect(&area, m_contentOffset.x, m_contentOffset.y);
    if (IYWImage* const icon = FindFace(m_icons, state, m_checked)) {
        const SIZE size = NaturalSize(icon), label = MeasureLabel();
        area.left += (Width(area) - label.cx) / 2;
        area.right = area.left + label.cx;
        const LONG top = area.top + (Height(area) - size.cy) / 2;
        const RECT place{area.left, top, area.left + size.cx, top + size.cy};
        icon->DrawToTarget(&painter, &place);
        area.left = place.right + kGapAfterIcon;
    }
    const ARGB color = m_textColors[state] ? m_textColors[state] : m_textColors[Normal];
    DrawLine(painter, area, m_font, GetCaption(), color, TextAlign::Center);
}
