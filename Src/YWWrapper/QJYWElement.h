// Named elements of a window, as its classes hold them.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Client/YW/Layout.h"
#include "Client/YW/Listeners.h"
#include "Windows/Text.h"

#include <vector>

CComPtr<IYWElement> FindElement(IYWElement* parent, const wchar_t* name);

// The element of that name below the parent. A missing one gives an empty pointer and a line in the log.
template <class Interface>
CComPtr<Interface> FindElement(IYWElement* parent, const wchar_t* name) {
    return QueryFor<Interface>(FindElement(parent, name));
}

// Empty or false for a null element.
CString GetElementName(IYWElement* element);
std::vector<CComPtr<IYWFrame>> GetChildren(IYWFrame* frame);
bool IsCursorOver(IYWElement* element);  // within its rectangle, while it is shown

// The element that gets the keys, in whichever window; empty for none.
CComPtr<IYWElement> GetFocusedElement();

// What an event's bag says; the default when the bag or the name is missing.
int GetEventInt(IQKData* data, const wchar_t* name, int fallback = 0);
CString GetEventText(IQKData* data, const wchar_t* name);

// One element, bound by its name. While none is bound it counts as hidden and every operation does nothing. Its handlers end
// when it is bound anew, released or gone, so for one step a wrapper may be made on the spot:
// `CQJYWStatic(row, L"title").SetText(title)`.
template <class Interface>
class CQJYWElement {
public:
    CQJYWElement() = default;
    explicit CQJYWElement(IYWElement* element) : m_element(QueryFor<Interface>(element)) {}
    CQJYWElement(IYWElement* parent, const wchar_t* name) : m_element(FindElement<Interface>(parent, name)) {}
    CQJYWElement(const CQJYWElement&) = delete;
    CQJYWElement& operator=(const CQJYWElement&) = delete;

    bool Attach(IYWElement* parent, const wchar_t* name) { return Attach(FindElement(parent, name)); }
    bool Attach(IYWElement* element) {
        const CComPtr<Interface> next = QueryFor<Interface>(element);
        Release();
        m_element = next;
        return m_element != nullptr;
    }
    void Release() {
        m_eventHandlers.RemoveAllListeners();
        m_messageHandlers.RemoveAllListeners();
        m_element.Release();
    }
    // For what only this kind of element does; null while none is bound.
    Interface* Get() const { return m_element; }

    // One handler for each event and message; a new one replaces the old.
    void Listen(LONG event, std::function<void()> handler) {
        ListenWithData(event, [handler](IQKData*) { handler(); });
    }
    void ListenWithData(LONG event, std::function<void(IQKData* data)> handler) {
        if (m_element) m_eventHandlers.Listen(m_element, event, [handler](IYWElement*, IQKData* data) { handler(data); });
    }
    // Mouse messages also come from the elements below; a handler answers whether the message ends here.
    void ListenToMessage(YWMessage id, std::function<bool(const tagBaseArg& message)> handler) {
        if (!m_element) return;
        m_messageHandlers.AddElement(m_element);
        m_messageHandlers.AddMessage(m_element, id,
                                     [handler](IYWElement*, const tagBaseArg& message) { return handler(message); });
    }
    // Of a toggle button too.
    void WhenClicked(std::function<void()> handler) {
        Listen(YWE_CLICK, handler);
        Listen(YWE_TOGGLE, handler);
    }
    // Over a child the pointer is still inside.
    void WhenHovered(std::function<void(bool inside)> handler) {
        Listen(YWE_MOUSEENTER, [handler] { handler(true); });
        Listen(YWE_MOUSELEAVE, [handler] { handler(false); });
    }

    CString GetName() const { return GetElementName(m_element); }
    void SetName(const wchar_t* name) {
        if (m_element) m_element->SetName(name);
    }
    void Remove() {  // from its parent
        if (m_element) m_element->Remove();
    }
    HWND GetHostHwnd() const {
        HWND window = nullptr;
        if (m_element) m_element->GetHwnd(&window);
        return window;
    }
    void BeginUpdate() {
        if (m_element) m_element->BeginUpdate();
    }
    void EndUpdate() {
        if (m_element) m_element->EndUpdate();
    }

    void SetHidden(bool hidden) {
        if (m_element) m_element->SetHidden(hidden);
    }
    bool IsHidden() const {
        BOOL hidden = TRUE;
        if (m_element) m_element->IsHidden(&hidden);
        return hidden;
    }
    bool IsShown() const {  // with all its parents and the window
        BOOL shown = FALSE;
        if (m_element) m_element->IsShown(&shown);
        return shown;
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
    bool IsUnderCursor() const { return IsCursorOver(m_element); }

    RECT GetScreenRect() const {  // pixels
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
    RECT GetMargin() const {
        RECT margin;
        if (m_element) m_element->GetMargin(&margin);
        return margin;
    }
    RECT GetLayoutRect() const {  // in the parent
        RECT rect;
        if (m_element) m_element->GetLayoutRect(&rect);
        return rect;
    }
    void SetPosition(LONG x, LONG y) {
        if (m_element) m_element->SetPosition(x, y);
    }
    void SetAnchor(Anchor anchor) {
        if (m_element) m_element->SetAnchor(AnchorName(anchor));
    }
    void SetSizeBound(LONG cx, LONG cy) {
        if (m_element) m_element->SetSizeBound(cx, cy);
    }
    SIZE SizeToContent() {
        if (m_element) m_element->SizeToContent();
        return GetSize();
    }

    void SetBackground(const BackgroundLayout& background) {  // {}: none
        if (m_element) m_element->SetBackground(MakeBackground(background));
    }
    void SetBackgroundImage(const wchar_t* path) { SetBackground({.image = path}); }
    void SetBackgroundColor(DWORD argb) { SetBackground({.color = argb}); }
    void SetOpacity(int alpha) {
        if (m_element) m_element->SetOpacity(alpha);
    }
    int GetOpacity() const {
        int alpha = 0;
        if (m_element) m_element->GetOpacity(&alpha);
        return alpha;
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

private:
    CYWEventListenerHelper m_eventHandlers;
    CYWMessageListenerHelper m_messageHandlers;
};
