// The controls of a window, as its classes hold them. What all elements do is in CQJYWElement.
#pragma once

#include "Client/YW/Listeners.h"
#include "Src/YWWrapper/QJYWElement.h"

using CQJYWCheckBox = CQJYWElement<IYWCheckBox>;
using CQJYWImageStatic = CQJYWElement<IYWImageStatic>;
using CQJYWListView = CQJYWElement<IYWListView>;
using CQJYWRadioButton = CQJYWElement<IYWRadioGroup>;
using CQJYWRichEdit = CQJYWElement<IYWRichEdit>;
using CQJYWRichStatic = CQJYWElement<IYWRichStatic>;
using CQJYWSlider = CQJYWElement<IYWSlider>;

// Space and Enter never click it; they belong to the player. A click on a toggle button leaves it as it was: its owner
// sets the new state, at once or when the command has been carried out.
class CQJYWButton : public CQJYWElement<IYWButton> {
public:
    bool Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick = {});
    void Release();

    bool IsVisible() const { return !IsHidden(); }
    bool GetCheck() const;
    void SetCheck(bool checked) {
        if (m_element) m_element->SetCheck(checked);
    }
    void SetText(const wchar_t* text) {
        if (m_element) m_element->SetText(text);
    }
    void SetCheckedText(const wchar_t* text) {
        if (m_element) m_element->SetCheckedText(text);
    }
    void SetCheckedTooltip(const wchar_t* text) {
        if (m_element) m_element->SetCheckedTooltip(text);
    }
    void SetTextColor(DWORD argb);
    void SetImages(const FaceImages& images);
    void SetCheckedImages(const FaceImages& images);

private:
    CYWEventListenerHelper m_events;
    CYWMessageListenerHelper m_messages;
};

class CQJYWStatic : public CQJYWElement<IYWStatic> {
public:
    CString GetText() const;
    void SetText(const wchar_t* text) {
        if (m_element) m_element->SetText(text);
    }
    void SetTextColor(DWORD argb) {
        if (m_element) m_element->SetTextColor(argb);
    }
    void SetFontSize(double points);
    void SetWidth(int width) {  // the widest line
        if (m_element) m_element->SetWrapWidth(width);
    }
};
