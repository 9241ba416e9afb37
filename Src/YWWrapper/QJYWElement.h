// Named elements of a window, as its classes hold them.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Client/YW/Layout.h"
#include "Windows/Text.h"

CComPtr<IYWElement> FindElement(IYWElement* parent, const wchar_t* name);

// The element of that name below the parent. A missing one gives an empty pointer and a line in the log.
template <class Interface>
CComPtr<Interface> FindElement(IYWElement* parent, const wchar_t* name) {
    return QueryFor<Interface>(FindElement(parent, name));
}

// Null for a null path.
CComPtr<IYWImage> MakeImage(const wchar_t* path);

// One element, bound by its name. While none is bound it counts as hidden and every operation does nothing.
template <class Interface>
class CQJYWElement {
public:
    CQJYWElement() = default;
    CQJYWElement(const CQJYWElement&) = delete;
    CQJYWElement& operator=(const CQJYWElement&) = delete;

    bool Attach(IYWElement* parent, const wchar_t* name) {
        m_element = FindElement<Interface>(parent, name);
        return m_element != nullptr;
    }
    void Release() { m_element.Release(); }
    // For what only this kind of element does; null while none is bound.
    Interface* Get() const { return m_element; }

    void SetHidden(bool hidden) {
        if (m_element) m_element->SetHidden(hidden);
    }
    bool IsHidden() const {
        BOOL hidden = TRUE;
        if (m_element) m_element->IsHidden(&hidden);
        return hidden;
    }
    void Show(int command) {
        if (m_element) m_element->Show(command);
    }
    void Enable(bool enabled) {
        if (m_element) m_element->SetEnabled(enabled);
    }
    bool IsEnabled() const {
        BOOL enabled = FALSE;
        if (m_element) m_element->IsEnabled(&enabled);
        return enabled;
    }
    void SetFocus() {
        if (m_element) m_element->SetFocus();
    }

    RECT GetRect() const {  // on the screen, pixels
        RECT rect;
        if (m_element) m_element->GetScreenRect(&rect);
        return rect;
    }
    SIZE GetSize() const {
        SIZE size;
        if (m_element) m_element->GetSize(&size);
        return size;
    }
    void SetSize(LONG cx, LONG cy) {
        if (m_element) m_element->SetSize(cx, cy);
    }
    void SetMargin(const RECT& margin) {
        if (m_element) m_element->SetMargin(margin.left, margin.top, margin.right, margin.bottom);
    }

    void SetStyleName(const wchar_t* style) {
        if (m_element) m_element->SetStyleName(style);
    }
    void SetTooltip(const wchar_t* text) {
        if (m_element) m_element->SetTooltip(text);
    }
    void SetCursor(const wchar_t* name) {
        if (m_element) m_element->SetCursor(name);
    }

protected:
    CComPtr<Interface> m_element;
};
