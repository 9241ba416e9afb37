/*
 * Keeps, for each event name, a list of uncounted observer pointers, and calls them when the name
 * is notified. On the user-interface thread NotifyObservers delivers before it returns; from
 * another thread it posts the same delivery as a task. The map has no lock.
 */
#include "Client/Nexa/NotificationHub.h"

#include "Client/Nexa/Control.h"
#include "Client/SharedObject.h"
#include "Windows/Messages.h"

namespace {

class NotificationHub final : public IUnknownImpl<INotificationHub> {
public:
    HRESULT AddObserver(const wchar_t* name, IObserver* observer) override {
        if (!name || !observer) return E_POINTER;
        if (!Observes(name, observer)) m_observers[name].push_back(observer);
        return S_OK;
    }

    HRESULT RemoveObserver(const wchar_t* name, IObserver* observer) override {
        if (!name || !observer) return E_POINTER;
        // "*" is special only here: an observer added under "*" hears just events of that very
        // name. An emptied list stays in the map and does no harm.
        for (auto& [observed, observers] : m_observers)
            if (observed == name || std::wstring_view(name) == L"*") std::erase(observers, observer);
        return S_OK;
    }

    HRESULT NotifyObservers(const wchar_t* name, const wchar_t* value, IObserver*, IObserver*) override {
        if (!name) return E_POINTER;
        // A posted task runs after the caller's texts may be gone, so it needs its own copies; a
        // null value becomes an empty text. The task also holds a counted pointer to the hub.
        const std::wstring nameCopy = name, valueCopy = value ? value : L"";
        if (IsUserInterfaceThread())
            Deliver(nameCopy, valueCopy);
        else
            Standin::PostTask([=, hub = CComPtr<NotificationHub>(this)] { hub->Deliver(nameCopy, valueCopy); });
        return S_OK;
    }

    std::vector<std::wstring> GetSubscriptions() const {
        std::vector<std::wstring> names;
        // A name with three observers appears three times, and one whose list is empty does not
        // appear.
        for (const auto& [name, observers] : m_observers) names.insert(names.end(), observers.size(), name);
        return names;
    }

private:
    bool Observes(const std::wstring& name, IObserver* observer) const {
        const auto found = m_observers.find(name);
        return found != m_observers.end() && std::count(found->second.begin(), found->second.end(), observer) > 0;
    }

    // The loop runs over a copy of the list, since a handler may add or remove observers and so
    // move the list's storage. One that joins meanwhile waits for the next event.
    void Deliver(const std::wstring& name, const std::wstring& value) {
        const auto found = m_observers.find(name);
        if (found == m_observers.end()) return;
        const CComBSTR nameText(name), valueText(value);
        // Those that leave meanwhile are not called, and may be gone.
        for (IObserver* observer : std::vector(found->second))
            if (Observes(name, observer)) observer->Observe(nameText, valueText, VARIANT_FALSE);
    }

    std::map<std::wstring, std::vector<IObserver*>> m_observers;
};

const bool registered =
    (Standin::RegisterModule(INotificationHub::Library, {}, {{INotificationHub::ClassId, GiveSharedObject<NotificationHub>}}),
     true);

}  // namespace

std::vector<std::wstring> Standin::GetHubSubscriptions() {
    return SharedObject<NotificationHub>().GetSubscriptions();
}
