/*
 * Keeps the sinks of an event interface, calls them in turn, and lists them through enumerators.
 * Advise gives a sink a slot and a cookie, FireEvent walks the slots, and Unadvise empties the
 * slot by its cookie. An event source has one such point and gives it out by the id of its events.
 * Handlers get their numbers out of the arguments through ToInteger and ToReal.
 */
#include "Windows/Events.h"

#include <algorithm>

namespace {

struct Connection {
    CComPtr<IDispatch> sink;
    DWORD cookie;
};
// Taking the entry by value adds a reference, and Detach hands that one to the caller, so the list
// keeps its own.
CONNECTDATA HandOut(Connection connection) {
    return {connection.sink.Detach(), connection.cookie};
}
IConnectionPoint* HandOut(CComPtr<IConnectionPoint> point) {
    return point.Detach();
}

// Walks through a list of its own.
template <class Interface, class Item, class Entry>
class Enumerator final : public IUnknownImpl<Interface> {
public:
    explicit Enumerator(std::vector<Entry> entries, size_t next = 0) : m_entries(std::move(entries)), m_next(next) {}

    HRESULT Next(ULONG count, Item* items, ULONG* given) override {
        // Without `given`, a single item can still be asked for, since S_OK or S_FALSE then tells
        // the count.
        if (!items || (!given && count != 1)) return E_POINTER;
        ULONG found = 0;
        while (found < count && m_next < m_entries.size()) items[found++] = HandOut(m_entries[m_next++]);
        if (given) *given = found;
        return found == count ? S_OK : S_FALSE;
    }
    HRESULT Skip(ULONG count) override {
        const size_t left = m_entries.size() - m_next;
        // Stops at the end, so that m_next does not pass the size and the subtraction above cannot
        // wrap.
        m_next += std::min<size_t>(count, left);
        return count <= left ? S_OK : S_FALSE;
    }
    HRESULT Reset() override {
        m_next = 0;
        return S_OK;
    }
    HRESULT Clone(Interface** out) override { return CComPtr<Interface>(MakeCounted<Enumerator>(m_entries, m_next)).CopyTo(out); }

private:
    const std::vector<Entry> m_entries;
    size_t m_next;
};

}  // namespace

HRESULT ConnectionPoint::GetConnectionPointContainer(IConnectionPointContainer** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    return m_container ? CComPtr<IConnectionPointContainer>(m_container).CopyTo(out) : E_FAIL;
}

HRESULT ConnectionPoint::EnumConnections(IEnumConnections** out) {
    std::vector<Connection> connections;
    // Empty slots count too, so that the cookies are those that Unadvise takes: slots A, empty, C
    // give 1 and 3.
    for (DWORD cookie = 1; const CComPtr<IDispatch>& sink : m_sinks) {
        if (sink) connections.push_back({sink, cookie});
        ++cookie;
    }
    using Connections = Enumerator<IEnumConnections, CONNECTDATA, Connection>;
    return CComPtr<IEnumConnections>(MakeCounted<Connections>(std::move(connections))).CopyTo(out);
}

HRESULT ConnectionPoint::Advise(IUnknown* sink, DWORD* cookie) {
    if (!sink || !cookie) return E_POINTER;
    *cookie = 0;
    // The sink answers with its dispatch interface for the id of the events.
    CComPtr<IDispatch> receiver;
    if (FAILED(sink->QueryInterface(m_eventIid, receiver.Out()))) return CONNECT_E_CANNOTCONNECT;
    // The first empty slot is used again, so a cookie can return: after Unadvise(1) the next sink
    // gets 1.
    auto slot = std::find(m_sinks.begin(), m_sinks.end(), nullptr);
    if (slot == m_sinks.end()) slot = m_sinks.emplace(m_sinks.end());
    *slot = std::move(receiver);
    *cookie = static_cast<DWORD>(slot - m_sinks.begin()) + 1;
    return S_OK;
}

HRESULT ConnectionPoint::Unadvise(DWORD cookie) {
    if (cookie == 0 || cookie > m_sinks.size() || !m_sinks[cookie - 1]) return CONNECT_E_NOCONNECTION;
    // The slot is empty before the reference goes at the end of the scope. The vector keeps its
    // length, so the other cookies stay valid.
    const CComPtr<IDispatch> removed = std::move(m_sinks[cookie - 1]);
    return S_OK;
}

size_t ConnectionPoint::GetSinkCount() const {
    return static_cast<size_t>(std::count_if(m_sinks.begin(), m_sinks.end(), [](const auto& sink) { return sink != nullptr; }));
}

HRESULT ConnectionPoint::FireEvent(DISPID id, std::initializer_list<CComVariant> arguments) {
    // Invoke takes the last argument first: (a, b) goes out as {b, a}. `reversed` owns what the
    // plain copies in `values` point to and must outlive the calls.
    std::vector<CComVariant> reversed(std::rbegin(arguments), std::rend(arguments));
    std::vector<VARIANT> values(reversed.begin(), reversed.end());
    const CComPtr<ConnectionPoint> self = this;
    HRESULT result = S_OK;
    // By place, because a sink may join or leave inside its call.
    for (size_t i = 0; i < m_sinks.size(); ++i) {
        // The copy keeps the sink alive if it leaves during its own call, and stays good when
        // Advise moves the vector.
        const CComPtr<IDispatch> sink = m_sinks[i];
        if (!sink) continue;
        DISPPARAMS parameters{values.data(), nullptr, static_cast<UINT>(values.size()), 0};
        CComVariant answer;
        result = sink->Invoke(id, IID_NULL, LOCALE_USER_DEFAULT, DISPATCH_METHOD, &parameters, &answer, nullptr, nullptr);
    }
    return result;
}

HRESULT EventSource::FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    if (eventIid != m_eventIid) return CONNECT_E_NOCONNECTION;
    return CComPtr<IConnectionPoint>(m_point).CopyTo(out);
}

HRESULT EventSource::EnumConnectionPoints(IEnumConnectionPoints** out) {
    using Points = Enumerator<IEnumConnectionPoints, IConnectionPoint*, CComPtr<IConnectionPoint>>;
    return CComPtr<IEnumConnectionPoints>(MakeCounted<Points>(std::vector<CComPtr<IConnectionPoint>>{m_point})).CopyTo(out);
}

// Fractions are cut towards zero, so -2.7 gives -2; a true VT_BOOL, stored as -1, gives 1. A kind
// not listed, such as text, gives 0.
int64_t ToInteger(const VARIANT& value) {
    switch (value.vt) {
        case VT_I2: return value.iVal;
        case VT_I4:
        case VT_INT: return value.lVal;
        case VT_UI4: return value.ulVal;
        case VT_R4: return static_cast<int64_t>(value.fltVal);
        case VT_R8: return static_cast<int64_t>(value.dblVal);
        case VT_BOOL: return value.boolVal != VARIANT_FALSE;
        default: return 0;
    }
}

// Reals are read directly to keep their fraction; other kinds go through ToInteger.
double ToReal(const VARIANT& value) {
    if (value.vt == VT_R4) return value.fltVal;
    if (value.vt == VT_R8) return value.dblVal;
    return static_cast<double>(ToInteger(value));
}
