/*
 * Registers the sink a second time at its source, with the cookie of the first advise; Unadvise
 * takes back both, starting with the source's own list.
 */
#include "Src/Include/Events/ClientEvents.h"

HRESULT CZelvanCommandEvent::Advise(IZelvanCommand* source, const CString& tag) {
    const HRESULT advised = DispEventAdvise(source, tag);
    if (advised == S_OK) {
        m_source = source;
        source->RegisterSink(GetAdviseCookie(), &m_registration);
    }
    return advised;
}

HRESULT CZelvanCommandEvent::Unadvise() {
    if (const CComPtr<IZelvanCommand> source = std::move(m_source)) source->UnregisterSink(m_registration);
    return DispEventUnadvise();
}
