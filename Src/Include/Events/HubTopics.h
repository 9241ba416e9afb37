// The module's way to the client's notification hub. Without the hub nothing is heard or told.
#pragma once

#include "Src/InternalInclude/Helpers/ClientTie.h"
#include "Windows/Com.h"
#include "Windows/Text.h"

#include <functional>

struct IObserver;

void NotifyHub(const wchar_t* name, const wchar_t* value = L"");

// A member of everything that listens to the hub.
class HubTie final : private ClientTie {
public:
    explicit HubTie(IObserver* observer) : m_observer(observer) {}

private:
    void CutClientTie() override;

    IObserver* const m_observer;
};

// The names that one object listens to. It leaves the hub at its end, also inside one of its handlers.
class HubTopics {
public:
    HubTopics();
    ~HubTopics();
    HubTopics(const HubTopics&) = delete;
    HubTopics& operator=(const HubTopics&) = delete;

    // A name has one handler; a second one replaces it.
    void On(const wchar_t* name, std::function<void(const CString& value)> handler);
    void On(const wchar_t* name, std::function<void()> handler);
    void Clear();

    // Tells the hub with this object as the sender.
    void Notify(const wchar_t* name, const wchar_t* value = L"") const;

private:
    class Observer;
    const CComPtr<Observer> m_observer;
};
