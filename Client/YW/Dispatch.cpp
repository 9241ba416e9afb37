// The road of messages and events. Handlers may end their own window, element or listener: everything that is still to be
// called is held, and each call is followed by a look whether the target is still there.
#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"

#include <algorithm>

namespace {

// Releases count as well. The range rests on the numbering of the ids, so a new id between the two
// bounds would become a press too.
constexpr bool IsPress(UINT id) {
    return (id >= YWM_LBUTTONDOWN && id <= YWM_RBUTTONUP) || id == YWM_LBUTTONDBLCLK;
}

// Keys and the wheel serve whoever is next above the target when the target has no use for them.
constexpr bool GoesOnToParents(UINT id) {
    return id == YWM_MOUSEWHEEL || id == YWM_KEYDOWN || id == YWM_SYSKEYDOWN;
}

// Decides whose listeners hear a message: for these ids those of the target and of all above it,
// for the others only those of the target. The elements' own handling goes by GoesOnToParents
// instead.
constexpr bool ReachesParents(UINT id) {
    switch (id) {
        case YWM_MOUSEMOVE:
        case YWM_CLICK:
        case YWM_HITTEST:
        case YWM_CAPTIONDOWN:
        case YWM_CAPTIONDBLCLK:
        case YWM_SIZECHANGED:
        case YWM_POINTERDRAG:
        case YWM_POINTERDOWN:
        case YWM_POINTERUP: return true;
        default: return IsPress(id) || GoesOnToParents(id);
    }
}

// Both are held by reference, since a handler called earlier may let go of either.
struct Call {
    CComPtr<Element> at;
    CComPtr<IYWMessageListener> listener;
};

// A listener found at several elements, or added twice to one, is called once per pass, in the
// place where it was found first.
void AddOnce(std::vector<Call>& calls, Element* at, const CComPtr<IYWMessageListener>& listener) {
    if (std::none_of(calls.begin(), calls.end(), [&](const Call& call) { return call.listener == listener; }))
        calls.push_back({at, listener});
}

}  // namespace

HRESULT Element::AddMessageListener(IYWMessageListener* listener) {
    if (!listener) return E_POINTER;
    if (m_destroyed) return E_FAIL;
    m_messageListeners.push_back({listener, false});
    return S_OK;
}

HRESULT Element::RemoveMessageListener(IYWMessageListener* listener) {
    std::erase(m_messageListeners, MessageListener{listener, false});
    return S_OK;
}

// The flag keeps the listener out of the second pass: it gets PreMessage but not OnMessage, while
// one from AddMessageListener gets both.
HRESULT Element::AddPreMessageListener(IYWMessageListener* listener) {
    if (!listener) return E_POINTER;
    if (m_destroyed) return E_FAIL;
    m_messageListeners.push_back({listener, true});
    return S_OK;
}

// The values fill `arg` from the front without a check of the count, so a caller must not pass
// more than `arg` holds.
MessageAnswer Element::Send(YWMessage id, std::initializer_list<INT_PTR> arguments) {
    tagBaseArg message{.id = id};
    std::copy(arguments.begin(), arguments.end(), message.arg);
    return Send(message);
}

// For a click on a button in a panel, PreMessage goes to the listeners of window, panel and
// button, OnMessage to those of button, panel and window, and then the button handles it itself.
// Whoever sets `handled` ends the road there.
MessageAnswer Element::Send(tagBaseArg message) {
    MessageAnswer answer;
    if (m_destroyed) return answer;
    const CComPtr<Element> self = this;
    const CDPIScaleIgnoreResetHelper inUnits;
    const bool up = ReachesParents(message.id);

    // Both lists are complete before the first call, so a listener that a handler adds hears only
    // later messages.
    std::vector<Call> before, after;
    std::vector<Element*> road;
    for (Element* element = this; element; element = up ? element->m_parent : nullptr)
        if (!element->m_messageListeners.empty()) road.push_back(element);
    for (auto element = road.rbegin(); element != road.rend(); ++element)
        for (const MessageListener& row : (*element)->m_messageListeners) AddOnce(before, *element, row.listener);
    // A press that a control uses is not for the bar that holds it.
    const bool endsHere = IsPress(message.id) && HasOwnInput();
    // Listeners of the target itself hear even a press that ends here; only those of its parents
    // are left out.
    for (Element* element : road)
        for (const MessageListener& row : element->m_messageListeners)
            if (!row.onlyPre && (element == this || !endsHere)) AddOnce(after, element, row.listener);

    const auto tell = [&](const std::vector<Call>& calls, auto operation) {
        for (const Call& call : calls) {
            // Looked up again before each call: an earlier handler may have removed the listener
            // or ended its element, which empties this list.
            const auto& listeners = call.at->m_messageListeners;
            if (std::none_of(listeners.begin(), listeners.end(), [&](const auto& row) { return row.listener == call.listener; }))
                continue;
            (call.listener->*operation)(this, &message, &answer.handled, &answer.extra, &answer.result, 0);
            // The end of the target stops the pass as well, even if nobody has set `handled`.
            if (answer.handled || m_destroyed) return true;
        }
        return false;
    };
    // `handledEarly` is copied and not simply set, because the pass also stops when the target was
    // destroyed without anybody handling the message.
    if (tell(before, &IYWMessageListener::PreMessage)) {
        answer.handledEarly = answer.handled;
        return answer;
    }
    if (tell(after, &IYWMessageListener::OnMessage)) return answer;

    const auto address = [](auto& value) { return reinterpret_cast<LPARAM>(&value); };
    // A wheel message that the target leaves unhandled is offered to its parent, and so on up to
    // the root; other ids stop after the target. The first argument remains the original target,
    // so a parent can tell where the message came from.
    for (CComPtr<Element> element = this; element; element = GoesOnToParents(message.id) ? element->m_parent : nullptr) {
        element->HandleMessage(this, &message, address(answer.handled), address(answer.extra), address(answer.result));
        if (answer.handled || element->m_destroyed) break;
    }
    return answer;
}

// The paint argument must be the IYWDrawTarget pointer of a Painter, stored as a number. It is
// cast back to that same type first, as a direct cast to Painter could give a wrong address.
HRESULT Element::HandleMessage(IYWElement*, tagBaseArg* message, LPARAM, LPARAM, LPARAM) {
    switch (message->id) {
        case YWM_PAINT: Paint(*static_cast<Painter*>(reinterpret_cast<IYWDrawTarget*>(message->arg[0]))); break;
        case YWM_MOUSEENTER: RaiseEvent(YWE_MOUSEENTER); break;
        case YWM_MOUSELEAVE: RaiseEvent(YWE_MOUSELEAVE); break;
        case YWM_CLICK: RaiseEvent(YWE_CLICK); break;
    }
    return S_OK;
}

// A pair of event and listener is kept once; adding it again succeeds and changes nothing, so one
// removal is enough.
HRESULT Element::AddEventListener(LONG event, IYWEventListener* listener) {
    if (!listener) return E_POINTER;
    if (m_destroyed) return E_FAIL;
    const EventListener row{event, listener};
    if (std::find(m_eventListeners.begin(), m_eventListeners.end(), row) == m_eventListeners.end())
        m_eventListeners.push_back(row);
    return S_OK;
}

HRESULT Element::RemoveEventListener(LONG event, IYWEventListener* listener) {
    std::erase(m_eventListeners, EventListener{event, listener});
    return S_OK;
}

// Goes through a copy, as listeners may change the list meanwhile, and looks into the real list
// before each call, so that a removed one is skipped. One added during the call waits for the next
// event.
HRESULT Element::FireEvent(LONG event, IQKData* data) {
    if (m_destroyed) return E_FAIL;
    const CComPtr<Element> self = this;
    const CComPtr<IQKData> bag = data;
    for (const EventListener& row : std::vector(m_eventListeners)) {
        if (row.event != event || std::find(m_eventListeners.begin(), m_eventListeners.end(), row) == m_eventListeners.end())
            continue;
        row.listener->OnEvent(event, static_cast<IYWElement*>(this), bag);
        if (m_destroyed) break;
    }
    return S_OK;
}

// Without a listener for this event no bag is made at all.
void Element::RaiseEvent(LONG event, std::initializer_list<std::pair<const wchar_t*, int>> values) {
    if (std::none_of(m_eventListeners.begin(), m_eventListeners.end(), [=](const auto& row) { return row.event == event; }))
        return;
    CComPtr<IQKData> bag;
    Util::Data::CreateQKData(&bag);
    for (const auto& [name, value] : values) bag->SetInt(name, value);
    FireEvent(event, bag);
}
