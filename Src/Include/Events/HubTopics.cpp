#include "Src/Include/Events/HubTopics.h"

#include "Client/Nexa/NotificationHub.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Windows/ComObject.h"

#include <map>

void NotifyHub(const wchar_t* name, const wchar_t* value) {
    if (HasPlayerEnded()) return;
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>()) hub->NotifyObservers(name, value);
}

void HubTie::CutClientTie() {
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>()) hub->RemoveObserver(L"*", m_observer);
}

class HubTopics::Observer final : public IUnknownImpl<IObserver> {
public:
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL) override {
        const auto found = handlers.find(name ? name : L"");
        if (found == handlers.end()) return S_OK;
        const auto handler = found->second;  // it may end its owner
        handler(CString(value));
        return S_OK;
    }

    std::map<std::wstring, std::function<void(const CString&)>> handlers;
    CComPtr<INotificationHub> hub;  // once a name was subscribed

private:
    const HubTie m_tie{this};
};

HubTopics::HubTopics() : m_observer(MakeCounted<Observer>()) {}

HubTopics::~HubTopics() {
    Clear();
}

void HubTopics::On(const wchar_t* name, std::function<void(const CString&)> handler) {
    if (!m_observer->hub) m_observer->hub = GetSharedSibling<INotificationHub>();
    if (m_observer->hub && m_observer->handlers.insert_or_assign(name, std::move(handler)).second)
        m_observer->hub->AddObserver(name, m_observer);
}

void HubTopics::On(const wchar_t* name, std::function<void()> handler) {
    On(name, [handler = std::move(handler)](const CString&) { handler(); });
}

void HubTopics::Clear() {
    if (!std::exchange(m_observer->handlers, {}).empty()) m_observer->hub->RemoveObserver(L"*", m_observer);
}

void HubTopics::Notify(const wchar_t* name, const wchar_t* value) const {
    if (HasPlayerEnded()) return;
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>()) hub->NotifyObservers(name, value, m_observer);
}
