#include "Src/Include/Events/ClientEvents.h"

#include "Client/Corva/Corva.h"

HRESULT CZelvanCommandEvent::Advise(IZelvanCommand* source) {
    const HRESULT advised = DispEventAdvise(source);
    if (advised == S_OK) source->RegisterSink(GetAdviseCookie(), &m_registration);
    return advised;
}

HRESULT CZelvanCommandEvent::Unadvise(IZelvanCommand* source) {
    const DWORD registration = std::exchange(m_registration, 0);
    if (source && registration) source->UnregisterSink(registration);
    return DispEventUnadvise();
}
