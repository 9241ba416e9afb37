#pragma once

#include "Client/YW/Element.h"

// The place of the video in a window: it makes the client's play control and keeps its native window on its own rectangle.
struct IQKZVPYWContainer : virtual IYWControl {
    static constexpr IID Iid = "{F0AA90F4-5D2A-448C-975B-ED3800E7E2CC}"_guid;
    static constexpr CLSID ClassId = "{05A00016-FECD-42A1-A22F-10230F30144E}"_guid;
    // Before Create, which makes the play control: TRUE lets it paint into the element's frame, without a native window.
    virtual HRESULT SetHostInElementTree(BOOL on) = 0;
    virtual HRESULT QueryPlayControl(REFIID iid, void** out) = 0;
    // Lifts the native window over the whole monitor and puts it back. S_FALSE without one.
    virtual HRESULT SetFullScreen(BOOL on) = 0;
};
