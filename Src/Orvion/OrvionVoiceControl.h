#pragma once

#include "Src/Orvion/IOrvionVoiceControl.h"
#include "Windows/Events.h"

class COrvionVoiceControl final : public IUnknownImpl<IDispatchImpl<IOrvionVoiceControl>> {
public:
    COrvionVoiceControl();
    HRESULT QueryInterface(REFIID iid, void** out) override;
    HRESULT Fire(int event, void* value) override;

private:
    HostEventSource m_events;
};
