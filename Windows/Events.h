// Events between COM objects: a source keeps its sinks in a connection point, a sink is its handlers and a table.
#pragma once

#include "Windows/ComObject.h"

#include <array>
#include <optional>
#include <span>
#include <string>
#include <vector>

struct CONNECTDATA {
    IUnknown* pUnk{};
    DWORD dwCookie{};
};

// What Next gives carries a reference; S_FALSE when there were fewer.
template <class Interface, class Item>
struct IEnumerator : IUnknown {
    virtual HRESULT Next(ULONG count, Item* items, ULONG* given) = 0;
    virtual HRESULT Skip(ULONG count) = 0;
    virtual HRESULT Reset() = 0;
    virtual HRESULT Clone(Interface** out) = 0;
};
struct IEnumConnections : IEnumerator<IEnumConnections, CONNECTDATA> {
    static constexpr IID Iid = "{B196B287-BAB4-101A-B69C-00AA00341D07}"_guid;
};
struct IEnumConnectionPoints : IEnumerator<IEnumConnectionPoints, IConnectionPoint*> {
    static constexpr IID Iid = "{B196B285-BAB4-101A-B69C-00AA00341D07}"_guid;
};

// The sinks of one event interface.
class ConnectionPoint final : public IUnknownImpl<IConnectionPoint> {
public:
    explicit ConnectionPoint(REFIID eventIid, IConnectionPointContainer* container = nullptr)
        : m_eventIid(eventIid), m_container(container) {}
    HRESULT GetConnectionInterface(IID* eventIid) override { return eventIid ? (*eventIid = m_eventIid, S_OK) : E_POINTER; }
    HRESULT GetConnectionPointContainer(IConnectionPointContainer** out) override;
    HRESULT Advise(IUnknown* sink, DWORD* cookie) override;
    HRESULT Unadvise(DWORD cookie) override;
    HRESULT EnumConnections(IEnumConnections** out) override;

    // Calls every sink in order, with the arguments in natural order. Answers the last result, S_OK without sinks.
    HRESULT FireEvent(DISPID id, std::initializer_list<CComVariant> arguments = {});
    size_t GetSinkCount() const;
    REFIID GetEventIid() const { return m_eventIid; }
    void LeaveContainer() { m_container = nullptr; }  // the point may outlive it

private:
    IID m_eventIid;
    IConnectionPointContainer* m_container;
    std::vector<CComPtr<IDispatch>> m_sinks;  // a removed sink leaves an empty slot; the cookie is the slot's number from 1
};

// Base of event sources. An object lists it among its interfaces as IConnectionPointContainer.
class EventSource : public virtual IConnectionPointContainer {
public:
    explicit EventSource(REFIID eventIid) : m_eventIid(eventIid), m_point(MakeCounted<ConnectionPoint>(eventIid, this)) {}
    HRESULT FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) override;
    HRESULT EnumConnectionPoints(IEnumConnectionPoints** out) override;

    HRESULT FireEvent(DISPID id, std::initializer_list<CComVariant> arguments = {}) {
        const CComPtr<ConnectionPoint> point = m_point;  // a sink may end the source
        return point->FireEvent(id, arguments);
    }
    size_t GetSinkCount() const { return m_point->GetSinkCount(); }

protected:
    ~EventSource() { m_point->LeaveContainer(); }

private:
    IID m_eventIid;
    CComPtr<ConnectionPoint> m_point;
};

// The events of an object that a host calls by position: a member with a full table of its own, which counts and answers
// as that object.
class HostEventSource final : public EventSource {
public:
    HostEventSource(IUnknown& owner, REFIID eventIid) : EventSource(eventIid), m_owner(owner) {}
    HRESULT QueryInterface(REFIID iid, void** out) override { return m_owner.QueryInterface(iid, out); }
    ULONG AddRef() override { return m_owner.AddRef(); }
    ULONG Release() override { return m_owner.Release(); }

private:
    IUnknown& m_owner;
};

int64_t ToInteger(const VARIANT& value);
double ToReal(const VARIANT& value);

// Gives an event's argument in the type that the handler takes.
template <class T>
T FromVariant(const VARIANT& value) {
    if constexpr (std::is_same_v<T, bool>)
        return ToInteger(value) != 0;
    else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>)
        return static_cast<T>(ToInteger(value));
    else if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(ToReal(value));
    else if constexpr (std::is_same_v<T, CComVariant>)
        return value;
    else if constexpr (std::is_same_v<T, IDispatch*>)
        return value.vt == VT_DISPATCH ? value.pdispVal : nullptr;
    else if constexpr (std::is_same_v<T, IUnknown*>)
        return value.vt == VT_DISPATCH  ? static_cast<IUnknown*>(value.pdispVal)
               : value.vt == VT_UNKNOWN ? value.punkVal
                                        : nullptr;
    else if constexpr (std::is_pointer_v<T> && !std::is_same_v<T, const wchar_t*>)
        return value.vt & VT_BYREF ? static_cast<T>(value.byref) : nullptr;
    else
        return T(value.vt == VT_BSTR && value.bstrVal ? value.bstrVal : L"");
}

// A row of a sink's event table.
template <class Sink>
struct EventRow {
    DISPID id;
    UINT argumentCount;
    void (*call)(Sink& sink, const VARIANT* lastArgument);
};

template <auto Handler>
struct EventCall;

template <class Sink, class... Arguments, void (Sink::*Handler)(Arguments...)>
struct EventCall<Handler> {
    using SinkType = Sink;
    static constexpr UINT kCount = sizeof...(Arguments);
    static void Call(Sink& sink, const VARIANT* arguments) {
        [&]<size_t... I>(std::index_sequence<I...>) {
            (sink.*Handler)(FromVariant<std::decay_t<Arguments>>(arguments[kCount - 1 - I])...);
        }(std::index_sequence_for<Arguments...>());
    }
};

template <auto Handler>
constexpr auto On(auto id) {
    using Call = EventCall<Handler>;
    return EventRow<typename Call::SinkType>{static_cast<DISPID>(id), Call::kCount, &Call::Call};
}

// Receives a source's events. `Sink` names its event interface as EventIid and its handlers in a static Events() table:
//   static constexpr auto Events() { return std::array{On<&CCtrlEvent::OnCommandEnabled>(1)}; }
// The source does not keep the sink alive; the sink leaves it on destruction, also from inside a handler.
template <class Sink>
class EventSink {
public:
    EventSink() = default;
    EventSink(const EventSink&) = delete;
    EventSink& operator=(const EventSink&) = delete;
    ~EventSink() { DispEventUnadvise(); }

    // A second call while advised changes nothing.
    HRESULT DispEventAdvise(IUnknown* source) {
        if (IsAdvised()) return S_FALSE;
        const CComPtr<IConnectionPointContainer> container = QueryFor<IConnectionPointContainer>(source);
        if (!container) return source ? E_NOINTERFACE : E_POINTER;
        CComPtr<IConnectionPoint> point;
        const HRESULT found = container->FindConnectionPoint(Sink::EventIid, &point);
        if (FAILED(found)) return found;
        const auto receiver = MakeCounted<Receiver>(static_cast<Sink*>(this));
        const HRESULT advised = point->Advise(receiver, &m_cookie);
        if (FAILED(advised)) return advised;
        m_receiver = receiver;
        m_point = point;
        return S_OK;
    }
    HRESULT DispEventUnadvise() {
        if (!IsAdvised()) return S_FALSE;
        m_receiver->sink = nullptr;
        m_receiver.Release();
        return CComPtr<IConnectionPoint>(std::move(m_point))->Unadvise(m_cookie);
    }
    bool IsAdvised() const { return m_point != nullptr; }
    DWORD GetAdviseCookie() const { return m_cookie; }

private:
    struct Receiver final : IUnknownImpl<IDispatchImpl<IDispatch>> {
        explicit Receiver(Sink* owner) : sink(owner) {}
        HRESULT QueryInterface(REFIID iid, void** out) override {
            return FindInterface<IDispatch>(this, iid == Sink::EventIid ? IDispatch::Iid : iid, out);
        }
        HRESULT Invoke(DISPID id, REFIID, DWORD, WORD, DISPPARAMS* arguments, VARIANT*, EXCEPINFO*, UINT*) override {
            static constexpr auto kEvents = Sink::Events();
            const UINT given = arguments ? arguments->cArgs : 0;
            for (const auto& row : kEvents) {
                if (row.id != id || !sink) continue;
                if (given < row.argumentCount) return E_INVALIDARG;
                // Arguments beyond those that the handler takes are for newer sinks; they stand in front.
                row.call(*sink, given ? arguments->rgvarg + (given - row.argumentCount) : nullptr);
                break;
            }
            return S_OK;
        }
        Sink* sink;
    };

    CComPtr<Receiver> m_receiver;
    CComPtr<IConnectionPoint> m_point;
    DWORD m_cookie = 0;
};
