#include "Src/YWWrapper/QJYWControls.h"

#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

bool CQJYWButton::Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick) {
    Release();
    if (!CQJYWElement::Attach(parent, name)) return false;
    m_messages.AddElement(m_element);
    m_messages.AddMessage(m_element, YWM_KEYDOWN, [](IYWElement*, const tagBaseArg& message) {
        return message.arg[0] == VK_SPACE || message.arg[0] == VK_RETURN;
    });
    m_events.Listen(m_element, YWE_TOGGLE, [onClick](IYWElement* button, IQKData* data) {
        int newFace = 0;
        data->GetInt(L"nFace", &newFace);
        QueryFor<IYWButton>(button)->SetCheck(!newFace);
        if (onClick) onClick();
    });
    if (onClick) m_events.Listen(m_element, YWE_CLICK, [onClick](IYWElement*, IQKData*) { onClick(); });
    return true;
}

void CQJYWButton::Release() {
    m_events.RemoveAllListeners();
    m_messages.RemoveAllListeners();
    CQJYWElement::Release();
}

bool CQJYWButton::GetCheck() const {
    BOOL checked = FALSE;
    if (m_element) m_element->GetCheck(&checked);
    return checked;
}

void CQJYWButton::SetTextColor(DWORD argb) {
    if (!m_element) return;
    m_element->SetNormalTextColor(argb);
    m_element->SetHoverTextColor(argb);
    m_element->SetPressedTextColor(argb);
}

void CQJYWButton::SetImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetNormalImage(MakeImage(images.normal));
    m_element->SetHoverImage(MakeImage(images.hover));
    m_element->SetPressedImage(MakeImage(images.pressed));
}

void CQJYWButton::SetCheckedImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetCheckedNormalImage(MakeImage(images.normal));
    m_element->SetCheckedHoverImage(MakeImage(images.hover));
    m_element->SetCheckedPressedImage(MakeImage(images.pressed));
}

CString CQJYWStatic::GetText() const {
    CComBSTR text;
    if (m_element) m_element->GetText(&text);
    return text;
}

void CQJYWStatic::SetFontSize(double points) {
    if (!m_element) return;
    const auto font = Util::YW::Make<IYWFont>();
    font->SetPointSize(points);
    m_element->SetFont(font);
}
