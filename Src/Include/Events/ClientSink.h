// The base of the module's event sinks. The client counts the advised ones by their tags, so that a forgotten one is found.
#pragma once

#include "Client/Corva/Corva.h"
#include "Src/InternalInclude/Helpers/ClientTie.h"
#include "Windows/Events.h"

template <class Sink>
class ClientSink : public EventSink<Sink>, private ClientTie {
public:
    ~ClientSink() { DispEventUnadvise(); }

    // Does nothing while advised, or without a source.
    HRESULT DispEventAdvise(IUnknown* source, const CString& tag = {}) {
        const HRESULT advised = EventSink<Sink>::DispEventAdvise(source);
        if (advised == S_OK && !tag.IsEmpty()) CheckAdvise(m_tag = tag);
        return advised;
    }
    HRESULT DispEventUnadvise() {
        if (const CString tag = std::exchange(m_tag, CString()); !tag.IsEmpty()) CheckUnadvise(tag);
        return EventSink<Sink>::DispEventUnadvise();
    }

protected:
    using ClientTie::OutlivePlayer;

private:
    void CutClientTie() override { DispEventUnadvise(); }

    CString m_tag;
};
