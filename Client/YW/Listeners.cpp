/*
 * Connects functions of an owner with the events and messages of elements. Each helper has one
 * counted listener, whose table maps element and number to a handler; OnEvent and OnMessage look
 * the handler up and call a copy of it. The table also listens for the end of its elements and
 * drops their handlers then. For messages AddElement has to come before AddMessage, which refuses
 * while the table is empty.
 */
#include "Client/YW/Listeners.h"

#include "Client/Fundus/Assert.h"
#include "Windows/ComObject.h"

#include <map>

namespace {

// The mouse messages that a parent hears as its own. That the pointer comes and goes is told to each element itself.
constexpr bool CountsForParents(UINT id) {
    // Both ranges go by the numbers of the messages: a new one numbered between their ends counts
    // for parents as well.
    return id == YWM_MOUSEMOVE || (id >= YWM_MOUSEWHEEL && id <= YWM_LBUTTONDBLCLK) || id == YWM_HITTEST ||
           (id >= YWM_POINTERDRAG && id <= YWM_POINTERUP);
}

// A listener with a handler for each element and number, as long as the element lives. What a handler holds may call back
// when it ends, so handlers leave the table before that.
template <class Interface, class Handler>
class HandlerTable : public IUnknownImpl<Interface, IYWElementDestroyListener> {
public:
    // An element that is watched but has no handler yet already counts as an entry.
    bool IsEmpty() const { return m_handlers.empty(); }

    // False for an element that has ended already.
    bool Watch(IYWElement* element) {
        // One destroy listener for an element is enough, however many handlers it gets.
        if (m_handlers.contains(element)) return true;
        if (FAILED(element->AddDestroyListener(this))) return false;
        m_handlers.try_emplace(element);
        return true;
    }
    void Set(IYWElement* element, LONG id, Handler handler) {
        // The swap puts the old handler into the parameter, so it ends after the table already
        // holds the new one. For an ended element the new handler is dropped.
        if (Watch(element)) std::swap(m_handlers[element][id], handler);
    }
    // A copy, since a handler may replace or remove itself.
    Handler Find(IYWElement* element, LONG id) const {
        const auto own = m_handlers.find(element);
        // An unknown or null element gives an empty function, which callers must test before the
        // call.
        if (own == m_handlers.end()) return {};
        const auto found = own->second.find(id);
        return found == own->second.end() ? Handler() : found->second;
    }
    void RemoveAll() {
        // The table is empty before the first call outwards. The handlers live on in the local map
        // and end on return.
        const auto ended = std::exchange(m_handlers, {});
        for (const auto& [element, own] : ended) {
            element->RemoveDestroyListener(this);
            // A message listener is taken off once for an element, an event listener once for each
            // event number that has a handler.
            if constexpr (std::is_same_v<Interface, IYWMessageListener>)
                element->RemoveMessageListener(this);
            else
                for (const auto& [event, handler] : own) element->RemoveEventListener(event, this);
        }
    }
    HRESULT OnElementDestroyed(IYWElement* element) override {
        // The entry is taken out whole and its handlers end on return, when the table no longer
        // knows the element.
        const auto ended = m_handlers.extract(element);
        return S_OK;
    }

private:
    std::map<IYWElement*, std::map<LONG, Handler>> m_handlers;
};

}  // namespace

class CYWEventListenerHelper::Listener final : public HandlerTable<IYWEventListener, Handler> {
public:
    HRESULT OnEvent(LONG event, IUnknown* source, IQKData* data) override {
        const auto element = QueryFor<IYWElement>(source);
        const Handler handler = Find(element, event);
        if (!handler) return E_NOTIMPL;
        handler(element, data);
        return S_OK;
    }
};

CYWEventListenerHelper::CYWEventListenerHelper() = default;
CYWEventListenerHelper::~CYWEventListenerHelper() {
    // Elements may hold the listener longer than the helper lives. Emptying its table keeps it
    // from calling into an owner that is gone.
    RemoveAllListeners();
}
void CYWEventListenerHelper::RemoveAllListeners() {
    if (m_listener) m_listener->RemoveAll();
}

bool CYWEventListenerHelper::Listen(IYWElement* element, LONG event, Handler handler) {
    if (!element) return QK_FAIL(L"监听事件失败"), false;
    if (!m_listener) m_listener = MakeCounted<Listener>();
    element->AddEventListener(event, m_listener);
    m_listener->Set(element, event, std::move(handler));
    return true;
}

class CYWMessageListenerHelper::Listener final : public HandlerTable<IYWMessageListener, Handler> {
public:
    HRESULT OnMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        const LONG id = static_cast<LONG>(message->id);
        CComPtr<IYWElement> element = source;
        Handler handler = Find(element, id);
        // Climbs until an element has a handler or there is no parent left. If a label lies in a
        // panel and only the panel has a handler for the wheel, turning it over the label calls
        // the panel's. Other messages stop at the element itself.
        while (!handler && element && CountsForParents(message->id)) {
            CComPtr<IYWElement> parent;
            element->GetParent(&parent);
            element = parent;
            handler = Find(element, id);
        }
        if (!handler) return E_NOTIMPL;
        // The handler gets the element where the message arose, not the one it was registered for.
        // The flag is only ever set here, so what another listener answered remains.
        if (handler(source, *message)) *handled = TRUE;
        return S_OK;
    }
    HRESULT PreMessage(IYWElement*, tagBaseArg*, BOOL*, LONG*, LRESULT*, LONG) override { return E_NOTIMPL; }
};

CYWMessageListenerHelper::CYWMessageListenerHelper() = default;
CYWMessageListenerHelper::~CYWMessageListenerHelper() {
    RemoveAllListeners();
}
void CYWMessageListenerHelper::RemoveAllListeners() {
    if (m_listener) m_listener->RemoveAll();
}

void CYWMessageListenerHelper::AddElement(IYWElement* element) {
    if (!element) return;
    if (!m_listener) m_listener = MakeCounted<Listener>();
    // Watching makes the table non-empty, which is what AddMessage asks for.
    if (SUCCEEDED(element->AddMessageListener(m_listener))) m_listener->Watch(element);
}

bool CYWMessageListenerHelper::AddMessage(IYWElement* element, YWMessage message, Handler handler) {
    // Set does not register for messages. An element without an AddElement of its own is heard
    // through one above it that has been added.
    if (!m_listener || m_listener->IsEmpty()) return QK_FAIL(L"没有设置MessageSupporter会导致无法监听到消息"), false;
    if (!element) return false;
    m_listener->Set(element, message, std::move(handler));
    return true;
}
