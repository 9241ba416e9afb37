#include "Windows/Events.h"

#include <algorithm>

HRESULT ConnectionPoint::Advise(IUnknown* sink, DWORD* cookie) {
    if (!sink || !cookie) return E_POINTER;
    *cookie = 0;
    // The sink answers with its dispatch interface for the id of the events.
    CComPtr<IDispatch> receiver;
    if (FAILED(sink->QueryInterface(m_eventIid, receiver.Out()))) return CONNECT_E_CANNOTCONNECT;
    auto slot = std::find(m_sinks.begin(), m_sinks.end(), nullptr);
    if (slot == m_sinks.end()) slot = m_sinks.emplace(m_sinks.end());
    *slot = std::move(receiver);
    *cookie = static_cast<DWORD>(slot - m_sinks.begin()) + 1;
    return S_OK;
}

HRESULT ConnectionPoint::Unadvise(DWORD cookie) {
    if (cookie == 0 || cookie > m_sinks.size() || !m_sinks[cookie - 1]) return CONNECT_E_NOCONNECTION;
    const CComPtr<IDispatch> removed = std::move(m_sinks[cookie - 1]);
    return S_OK;
}

size_t ConnectionPoint::GetSinkCount() const {
    return static_cast<size_t>(std::count_if(m_sinks.begin(), m_sinks.end(), [](const auto& sink) { return sink != nullptr; }));
}

HRESULT ConnectionPoint::FireEvent(DISPID id, std::initializer_list<CComVariant> arguments) {
    std::vector<CComVariant> reversed(std::rbegin(arguments), std::rend(arguments));
    std::vector<VARIANT> values(reversed.begin(), reversed.end());
    const CComPtr<ConnectionPoint> self = this;
    HRESULT result = S_OK;
    // By place, because a sink may join or leave inside its call.
    for (size_t i = 0; i < m_sinks.size(); ++i) {
        const CComPtr<IDispatch> sink = m_sinks[i];
        if (!sink) continue;
        DISPPARAMS parameters{values.data(), nullptr, static_cast<UINT>(values.size()), 0};
        result = sink->Invoke(id, IID_NULL, LOCALE_USER_DEFAULT, DISPATCH_METHOD, &parameters, nullptr, nullptr, nullptr);
    }
    return result;
}

HRESULT EventSource::FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    if (eventIid != m_eventIid) return CONNECT_E_NOCONNECTION;
    return CComPtr<IConnectionPoint>(m_point).CopyTo(out);
}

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

double ToReal(const VARIANT& value) {
    if (value.vt == VT_R4) return value.fltVal;
    if (value.vt == VT_R8) return value.dblVal;
    return static_cast<double>(ToInteger(value));
}
