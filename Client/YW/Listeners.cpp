#include "Client/YW/Listeners.h"

#include "Client/Fundus/Assert.h"
#include "Windows/ComObject.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// The handlers of elements, by element and event or message.
template <class Handler>
class HandlerTable {
public:
    void Set(IYWElement* element, LONG id, Handler handler) { m_handlers[{element, id}] = std::move(handler); }
    // A copy, since a handler may replace or remove itself.
    Handler Find(IYWElement* element, LONG id) const {
        const auto found = m_handlers.find({element, id});
        return found == m_handlers.end() ? Handler() : found->second;
    }
    void Forget(IYWElement* element) {
        std::erase_if(m_handlers, [=](const auto& row) { return row.first.first == element; });
    }
    void Clear() { m_handlers.clear(); }
    auto begin() const { return m_handlers.begin(); }
    auto end() const { return m_handlers.end(); }

private:
    std::map<std::pair<IYWElement*, LONG>, Handler> m_handlers;
};

constexpr bool IsMouseMessage(UINT id) {
    return (id >= YWM_MOUSEMOVE && id <= YWM_LBUTTONDBLCLK) || id == YWM_HITTEST ||
           (id >= YWM_POINTERDRAG && id <= YWM_POINTERUP);
}

}  // namespace

class CYWEventListenerHelper::Listener final : public IUnknownImpl<IYWEventListener, IYWElementDestroyListener> {
public:
    void Listen(IYWElement* element, LONG event, Handler handler) {
        const bool known =
            std::any_of(handlers.begin(), handlers.end(), [=](const auto& row) { return row.first.first == element; });
        if (!known && FAILED(element->AddDestroyListener(this))) return;  // it has ended already
        element->AddEventListener(event, this);
        handlers.Set(element, event, std::move(handler));
    }
    void RemoveAll() {
        const auto old = std::exchange(handlers, {});
        for (const auto& [key, handler] : old) {
            key.first->RemoveEventListener(key.second, this);
            key.first->RemoveDestroyListener(this);
        }
    }
    HRESULT OnEvent(LONG event, IUnknown* source, IQKData* data) override {
        const auto element = QueryFor<IYWElement>(source);
        const Handler handler = handlers.Find(element, event);
        if (!handler) return E_NOTIMPL;
        handler(element, data);
        return S_OK;
    }
    HRESULT OnElementDestroyed(IYWElement* element) override {
        handlers.Forget(element);
        return S_OK;
    }

private:
    HandlerTable<Handler> handlers;
};

CYWEventListenerHelper::CYWEventListenerHelper() = default;
CYWEventListenerHelper::~CYWEventListenerHelper() {
    RemoveAllListeners();
}
void CYWEventListenerHelper::RemoveAllListeners() {
    if (m_listener) m_listener->RemoveAll();
}

bool CYWEventListenerHelper::Listen(IYWElement* element, LONG event, Handler handler) {
    if (!element) return QK_FAIL(L"监听事件失败"), false;
    if (!m_listener) m_listener = MakeCounted<Listener>();
    m_listener->Listen(element, event, std::move(handler));
    return true;
}

class CYWMessageListenerHelper::Listener final : public IUnknownImpl<IYWMessageListener, IYWElementDestroyListener> {
public:
    void Watch(IYWElement* element) {
        if (!watched.contains(element) && SUCCEEDED(element->AddDestroyListener(this))) watched.insert(element);
    }
    void RemoveAll() {
        handlers.Clear();
        for (IYWElement* element : std::exchange(watched, {})) {
            element->RemoveMessageListener(this);
            element->RemoveDestroyListener(this);
        }
    }
    HRESULT OnMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        const LONG id = static_cast<LONG>(message->id);
        CComPtr<IYWElement> element = source;
        Handler handler = handlers.Find(element, id);
        while (!handler && element && IsMouseMessage(message->id)) {
            CComPtr<IYWElement> parent;
            element->GetParent(&parent);
            element = parent;
            handler = handlers.Find(element, id);
        }
        if (!handler) return E_NOTIMPL;
        if (handler(source, *message)) *handled = TRUE;
        return S_OK;
    }
    HRESULT PreMessage(IYWElement*, tagBaseArg*, BOOL*, LONG*, LRESULT*, LONG) override { return E_NOTIMPL; }
    HRESULT OnElementDestroyed(IYWElement* element) override {
        handlers.Forget(element);
        watched.erase(element);
        return S_OK;
    }

    std::set<IYWElement*> watched;
    HandlerTable<Handler> handlers;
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
    if (SUCCEEDED(element->AddMessageListener(m_listener))) m_listener->Watch(element);
}

bool CYWMessageListenerHelper::AddMessage(IYWElement* element, YWMessage message, Handler handler) {
    if (!m_listener || m_listener->watched.empty()) return QK_FAIL(L"没有设置MessageSupporter会导致无法监听到消息"), false;
    if (!element) return false;
    m_listener->Watch(element);
    m_listener->handlers.Set(element, message, std::move(handler));
    return true;
}
