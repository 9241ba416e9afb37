#include "Src/YWWrapper/QJYWControls.h"

#include "Windows/Desktop.h"
#include "Windows/Ole.h"

namespace {

// What a query of the element writes; empty without an element.
template <class Interface, class Owner, class Value>
auto Read(const CComPtr<Interface>& element, HRESULT (Owner::*query)(Value*)) {
    std::conditional_t<std::is_same_v<Value, BSTR>, CComBSTR, Value> value{};
    if (element) (element.Get()->*query)(&value);
    return value;
}

}  // namespace

// Buttons.

bool CQJYWPlainButton::HasFocus() const {
    return GetFocus() && GetFocus() == GetHostHwnd();
}

bool CQJYWPlainButton::GetCheck() const {
    return Read(m_element, &IYWButton::GetCheck);
}

void CQJYWPlainButton::SetCheck(bool checked) {
    if (m_element) m_element->SetCheck(checked);
}

CString CQJYWPlainButton::GetText() const {
    return Read(m_element, &IYWButton::GetText);
}

void CQJYWPlainButton::SetText(const wchar_t* text) {
    if (m_element) m_element->SetText(text);
}

void CQJYWPlainButton::SetCheckedText(const wchar_t* text) {
    if (m_element) m_element->SetCheckedText(text);
}

void CQJYWPlainButton::SetCheckedTooltip(const wchar_t* text) {
    if (m_element) m_element->SetCheckedTooltip(text);
}

void CQJYWPlainButton::SetTextColors(const FaceColors& colors) {
    if (!m_element) return;
    m_element->SetNormalTextColor(colors.normal);
    m_element->SetHoverTextColor(colors.hover);
    m_element->SetPressedTextColor(colors.pressed);
}

void CQJYWPlainButton::SetImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetNormalImage(MakeImage(images.normal));
    m_element->SetHoverImage(MakeImage(images.hover));
    m_element->SetPressedImage(MakeImage(images.pressed));
}

void CQJYWPlainButton::SetCheckedImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetCheckedNormalImage(MakeImage(images.normal));
    m_element->SetCheckedHoverImage(MakeImage(images.hover));
    m_element->SetCheckedPressedImage(MakeImage(images.pressed));
}

void CQJYWPlainButton::SetIcons(const FaceImages& icons, const FaceImages& checkedIcons) {
    if (!m_element) return;
    int face = 0;
    for (const FaceImages& paths : {icons, checkedIcons})
        for (const wchar_t* path : {paths.normal, paths.hover, paths.pressed}) m_element->SetIconImage(face++, MakeImage(path));
}

void CQJYWPlainButton::SetHotState(bool hot) {
    if (m_element) m_element->SetHotState(hot);
}

bool CQJYWButton::Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick) {
    Release();
    if (!CQJYWElement::Attach(parent, name)) return false;
    m_keyKeeper.AddElement(m_element);
    m_keyKeeper.AddMessage(m_element, YWM_KEYDOWN, [](IYWElement*, const tagBaseArg& message) {
        return message.arg[0] == VK_SPACE || message.arg[0] == VK_RETURN;
    });
    m_faceKeeper.Listen(m_element, YWE_TOGGLE, [this](IYWElement*, IQKData* data) {
        if (data) SetCheck(!GetEventInt(data, L"nFace"));
    });
    if (onClick) WhenClicked(std::move(onClick));
    return true;
}

void CQJYWButton::Release() {
    m_faceKeeper.RemoveAllListeners();
    m_keyKeeper.RemoveAllListeners();
    CQJYWElement::Release();
}

// Texts and pictures.

CString CQJYWStatic::GetText() const {
    return Read(m_element, &IYWStatic::GetText);
}

void CQJYWStatic::SetText(const wchar_t* text) {
    if (m_element) m_element->SetText(text);
}

void CQJYWStatic::SetTextColor(DWORD argb) {
    if (m_element) m_element->SetTextColor(argb);
}

void CQJYWStatic::SetFont(const FontLayout& font) {
    if (m_element) m_element->SetFont(MakeFont(font));
}

void CQJYWStatic::SetWidth(int width) {
    if (m_element) m_element->SetWrapWidth(width);
}

CString CQJYWImageStatic::GetPicture() const {
    return Read(m_element, &IYWStatic::GetText);
}

void CQJYWImageStatic::SetPicture(const wchar_t* path) {
    if (m_element) m_element->SetText(path);
}

void CQJYWImageStatic::SetPictureBuffer(IQKBuffer* encoded) {
    if (m_element) m_element->SetPictureBuffer(encoded);
}

SIZE CQJYWImageStatic::GetNaturalSize() const {
    return Read(m_element, &IYWImageStatic::GetNaturalSize);
}

// Choices.

bool CQJYWCheckBox::GetChecked() const {
    return Read(m_element, &IYWCheckBox::GetChecked);
}

void CQJYWCheckBox::SetText(const wchar_t* caption) {
    if (m_element) m_element->SetText(caption);
}

void CQJYWCheckBox::SetTextColor(DWORD argb) {
    if (m_element) m_element->SetTextColor(argb);
}

CString CQJYWRadioButton::GetSelectedName() const {
    return Read(m_element, &IYWRadioGroup::GetSelectedName);
}

void CQJYWRadioButton::SelectByName(const wchar_t* name) {
    if (m_element) m_element->SelectByName(name);
}

int CQJYWSlider::GetPos() const {
    return Read(m_element, &IYWSlider::GetPos);
}

void CQJYWSlider::SetPos(int pos) {
    if (m_element) m_element->SetPos(pos);
}

void CQJYWSlider::SetRange(int min, int max) {
    if (m_element) m_element->SetRange(min, max);
}

void CQJYWSlider::WhenMoved(std::function<void(int)> handler) {
    Listen(YWE_SLIDERMOVED, [this, handler] { handler(GetPos()); });
}

// Rich texts.

CString CQJYWRichEdit::GetText() const {
    return Read(m_element, &IYWRichEdit::GetText);
}

void CQJYWRichEdit::SetText(const wchar_t* text) {
    if (m_element) m_element->SetText(text);
}

void CQJYWRichEdit::SetHintText(const wchar_t* text) {
    if (m_element) m_element->SetHintText(text);
}

void CQJYWRichEdit::SetTextColor(DWORD argb) {
    if (!m_element) return;
    const CHARFORMATW format{.dwMask = CFM_COLOR, .crTextColor = ToColorRef(argb)};
    m_element->SetDefaultFormat(&format);
    m_element->SetCharFormat(&format);
}

void CQJYWRichStatic::ClearRuns() {
    if (m_element) m_element->ClearRuns();
}

void CQJYWRichStatic::AppendText(const wchar_t* text, DWORD argb, const FontLayout& font) {
    if (m_element) m_element->AppendText(text, argb, MakeFont(font));
}

void CQJYWRichStatic::AppendLink(const wchar_t* text, const wchar_t* label, const FaceColors& colors, const FontLayout& font) {
    if (m_element) m_element->AppendLink(text, MakeFont(font), colors.normal, colors.hover, colors.pressed, label);
}

void CQJYWRichStatic::WhenLinkClicked(std::function<void(const CString&)> handler) {
    ListenWithData(YWE_LINKCLICKED, [handler](IQKData* data) { handler(GetEventText(data, L"strLabel")); });
}

// Scroll views.

void CQJYWScrollView::ScrollTo(LONG x, LONG y) {
    if (m_element) m_element->ScrollTo(x, y);
}
