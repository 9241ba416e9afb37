// Base of the volume's controls, which follow the main player's media control or the movie theater's.
#pragma once

#include "Src/Include/Events/PlayerEvents.h"

enum class MediaCtrlKind { Main = 1, Theater = 2 };

class ICtrlEventImpl : protected CCtrlEvent, protected CMovieTheaterCtrlEvent {
protected:
    explicit ICtrlEventImpl(MediaCtrlKind kind) : m_kind(kind) {}

    void AdviseMediaCtrl();
    void ReportClick(const wchar_t* element) const;

    const MediaCtrlKind m_kind;
    CComPtr<ICtrl> m_mediaCtrl;  // empty while its library is missing
};
