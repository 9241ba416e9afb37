#include "Client/YW/CheckBox.h"

CheckBoxElement::CheckBoxElement() {
    const wchar_t* const images[] = {L"sysres:Common/radio.svg", L"sysres:Common/radio_hover.svg", nullptr,
                                     L"sysres:Common/radio_checked.svg"};
    for (int state = 0; state < 4; ++state)
        if (images[state]) SetStateImage(state, images[state]);
}

HRESULT CheckBoxElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWCheckBox::Iid ? FindInterface<IYWCheckBox>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT CheckBoxElement::SetStateImage(int state, const wchar_t* path) {
    if (state < 0 || state >= static_cast<int>(m_images.size())) return E_INVALIDARG;
    return ChangeObject(m_images[state], MakeImage(path ? path : L"").Get(), Effect::Layout);
}

HRESULT CheckBoxElement::SetText(const wchar_t* caption) {
    return Change(m_text, caption ? caption : L"", Effect::Layout);
}

CComPtr<RadioGroupElement> CheckBoxElement::GetGroup() {
    CComPtr<IYWElement> parent;
    GetParent(&parent);
    return dynamic_cast<RadioGroupElement*>(parent.Get());
}

HRESULT CheckBoxElement::SetChecked(BOOL checked) {
    const auto group = GetGroup();
    if (group && checked) group->Choose(*this);
    return Change(m_checked, checked != FALSE, Effect::Repaint);
}

HRESULT CheckBoxElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    if (message->id != YWM_CLICK) return FacedElement::HandleMessage(target, message, a, b, c);
    const CComPtr<Element> self = this;
    const auto group = GetGroup();
    SetChecked(group || !m_checked);
    const HRESULT result = FacedElement::HandleMessage(target, message, a, b, c);
    if (group) group->RaiseEvent(YWE_RADIOSELECTED);
    return result;
}

SIZE CheckBoxElement::MeasureContent(LONG, LONG) {
    SIZE image;
    FindFace(m_images, Normal, m_checked)->CalcSize(-1, -1, &image);
    if (m_text.empty()) return image;
    const SIZE text = MeasureLine(m_font, m_text);
    return {image.cx + std::max(m_textOffset + text.cx, 0), std::max(image.cy, text.cy)};
}

void CheckBoxElement::Paint(Painter& painter) {
    RECT area = ContentArea();
    IYWImage* const image = FindFace(m_images, GetState(), m_checked);
    SIZE size;
    image->CalcSize(-1, -1, &size);
    const LONG top = area.top + (Height(area) - size.cy) / 2;
    const RECT place{area.left, top, area.left + size.cx, top + size.cy};
    image->DrawToTarget(&painter, &place);
    area.left = place.right + m_textOffset;
    DrawLine(painter, area, m_font, m_text, m_textColor, TextAlign::Left);
}

HRESULT RadioGroupElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWRadioGroup::Iid ? FindInterface<IYWRadioGroup>(this, iid, out) : StackPanel::FindOwnInterface(iid, out);
}

std::vector<CheckBoxElement*> RadioGroupElement::GetRadios() const {
    std::vector<CheckBoxElement*> radios;
    for (const auto& child : Children())
        if (const auto radio = dynamic_cast<CheckBoxElement*>(child.Get())) radios.push_back(radio);
    return radios;
}

void RadioGroupElement::Choose(const CheckBoxElement& chosen) {
    for (CheckBoxElement* radio : GetRadios()) radio->Change(radio->m_checked, radio == &chosen, Effect::Repaint);
}

HRESULT RadioGroupElement::GetSelectedName(BSTR* name) {
    for (CheckBoxElement* radio : GetRadios())
        if (radio->m_checked) return radio->GetName(name);
    return Give(std::wstring(), name);
}

HRESULT RadioGroupElement::SelectByName(const wchar_t* name) {
    for (CheckBoxElement* radio : GetRadios()) {
        CComBSTR own;
        radio->GetName(&own);
        if (!own.IsEmpty() && own == CComBSTR(name)) Choose(*radio);
    }
    return S_OK;
}
