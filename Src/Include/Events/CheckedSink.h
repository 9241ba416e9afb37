// An event sink that the client counts while it is advised, so that a forgotten one is found.
#pragma once

#include "Client/Corva/Corva.h"

template <class Sink>
class CheckedSink : public Sink {
public:
    ~CheckedSink() { UnadviseChecked(); }

    // Does nothing while advised, or without a source. The tag is kept, not copied.
    void AdviseChecked(IUnknown* source, const wchar_t* tag) {
        if (Sink::DispEventAdvise(source) != S_OK) return;
        m_tag = tag;
        CheckAdvise(tag);
    }
    void UnadviseChecked() {
        if (!Sink::IsAdvised()) return;
        Sink::DispEventUnadvise();
        CheckUnadvise(m_tag);
    }

private:
    const wchar_t* m_tag = nullptr;
};
