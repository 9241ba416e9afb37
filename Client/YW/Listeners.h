// Handlers for events and messages of elements, as functions of their owner. They end with the helper; a handler may end it.
#pragma once

#include "Client/YW/Interfaces.h"

#include <functional>

class CYWEventListenerHelper {
public:
    using Handler = std::function<void(IYWElement* source, IQKData* data)>;

    CYWEventListenerHelper();
    ~CYWEventListenerHelper();
    CYWEventListenerHelper(const CYWEventListenerHelper&) = delete;
    CYWEventListenerHelper& operator=(const CYWEventListenerHelper&) = delete;

    // One handler for each event of an element; a new one replaces the old. False for a null element.
    bool Listen(IYWElement* element, LONG event, Handler handler);
    void RemoveAllListeners();

private:
    class Listener;
    CComPtr<Listener> m_listener;  // made on first need
};

class CYWMessageListenerHelper {
public:
    // Answers whether the message ends here.
    using Handler = std::function<bool(IYWElement* source, const tagBaseArg& message)>;

    CYWMessageListenerHelper();
    ~CYWMessageListenerHelper();
    CYWMessageListenerHelper(const CYWMessageListenerHelper&) = delete;
    CYWMessageListenerHelper& operator=(const CYWMessageListenerHelper&) = delete;

    // Listens to the element and to all below it.
    void AddElement(IYWElement* element);
    // A mouse message of an element below, one that has no handler for it, counts as the element's own.
    bool AddMessage(IYWElement* element, YWMessage message, Handler handler);
    void RemoveAllListeners();

private:
    class Listener;
    CComPtr<Listener> m_listener;  // made on first need
};
