// Check boxes, and the group in which one of them is chosen.
#pragma once

#include "Client/YW/Button.h"
#include "Client/YW/Panels.h"

class RadioGroupElement;

class CheckBoxElement final : public FacedElement, public virtual IYWCheckBox {
public:
    CheckBoxElement();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT SetStateImage(int state, const wchar_t* path) override;
    HRESULT SetText(const wchar_t* caption) override;
    HRESULT SetTextColor(DWORD argb) override { return Change(m_textColor, argb, Effect::Repaint); }
    HRESULT SetFont(IYWFont* font) override { return ChangeObject(m_font, font, Effect::Layout); }
    HRESULT SetTextOffset(LONG offset) override { return Change(m_textOffset, offset, Effect::Layout); }
    HRESULT GetChecked(BOOL* checked) override { return Give(m_checked, checked); }
    HRESULT SetChecked(BOOL checked) override;

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;

private:
    friend class RadioGroupElement;

    CComPtr<RadioGroupElement> GetGroup();

    Faces m_images;
    std::wstring m_text;
    CComPtr<IYWFont> m_font;
    ARGB m_textColor = kDefaultTextColor;
    LONG m_textOffset = 6;
    bool m_checked = false;
};

class RadioGroupElement final : public StackPanel, public virtual IYWRadioGroup {
public:
    RadioGroupElement() { SetOrientation(static_cast<int>(Orientation::Horizontal)); }

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT GetSelectedName(BSTR* name) override;
    HRESULT SelectByName(const wchar_t* name) override;

private:
    friend class CheckBoxElement;

    std::vector<CheckBoxElement*> GetRadios() const;
    void Choose(const CheckBoxElement& chosen);
};
