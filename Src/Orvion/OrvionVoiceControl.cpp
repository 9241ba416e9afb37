#include "Src/Orvion/OrvionVoiceControl.h"

#include "Src/Include/Events/PlayerEvents.h"

COrvionVoiceControl::COrvionVoiceControl() : m_events(*this, COrvionVoiceControlEvent::EventIid) {}

HRESULT COrvionVoiceControl::QueryInterface(REFIID iid, void** out) {
    if (iid == IConnectionPointContainer::Iid) return FindInterface<IConnectionPointContainer>(&m_events, iid, out);
    return FindInterface<IOrvionVoiceControl, IDispatch>(this, iid, out);
}

HRESULT COrvionVoiceControl::Fire(int event, void* value) {
    constexpr DISPID kVoiceControlEvent = 1;
    CComVariant id(event);
    id.vt = VT_INT;
    m_events.FireEvent(kVoiceControlEvent, {id, CComVariant::Reference(value, VT_I4)});
    return S_OK;
}
