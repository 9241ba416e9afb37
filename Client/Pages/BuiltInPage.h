// What stands for a real page here, in the page engine and in the browsers: a layout table with a little code behind it.
// Like a real page it knows nothing of the window around it. Elements go by their names; unknown names are ignored.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Layout.h"
#include "Client/YW/Listeners.h"
#include "Windows/Text.h"

#include <map>

class BuiltInPage : public std::enable_shared_from_this<BuiltInPage> {
public:
    // Its owner holds it in a shared pointer, so that it outlasts a handler of its own that ends its window.
    explicit BuiltInPage(const ElementLayout& layout) : m_layout(layout) {}
    virtual ~BuiltInPage();

    void Open(IYWElement* host);  // builds the elements, also without a host
    void Close();                 // takes them away; no handler runs afterwards
    IYWElement* GetRoot() const { return m_root; }

protected:
    virtual void OnOpen() {}

    template <class Interface = IYWElement>
    CComPtr<Interface> Find(const wchar_t* name) const {
        return QueryFor<Interface>(FindElement(name));
    }
    // Builds a row or a card as the last child. `name` replaces the name of its root; "name/child" finds what is in it.
    void Add(const wchar_t* parent, const ElementLayout& layout, const wchar_t* name);
    void RemoveChildren(const wchar_t* parent);

    void SetText(const wchar_t* name, const wchar_t* text);  // of a label or a button; the path of a picture
    void SetTextColor(const wchar_t* name, DWORD color);
    void SetChecked(const wchar_t* name, bool checked);  // a toggle button or a check box
    void SetHidden(const wchar_t* name, bool hidden);
    void SetEnabled(const wchar_t* name, bool enabled);
    RECT RectOf(const wchar_t* name) const;  // on the screen, pixels

    // One handler for each event or message of an element.
    void OnClick(const wchar_t* name, std::function<void()> handler) { OnEvent(name, YWE_CLICK, std::move(handler)); }
    void OnEvent(const wchar_t* name, LONG event, std::function<void()> handler);
    void OnMessage(const wchar_t* name, YWMessage message, std::function<void(const tagBaseArg&)> handler);
    void After(UINT milliseconds, std::function<void()> task);

private:
    friend class CQKTimerCallback<BuiltInPage>;
    void OnTimer(UINT id);
    CComPtr<IYWElement> FindElement(const wchar_t* name) const;

    const ElementLayout& m_layout;
    CComPtr<IYWElement> m_root;
    CYWEventListenerHelper m_events;
    CYWMessageListenerHelper m_messages;
    std::map<UINT, std::function<void()>> m_tasks;
    UINT m_lastTask = 0;
    CQKTimerCallbackPtr<BuiltInPage> m_timers{this};
};
