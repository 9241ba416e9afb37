// Timers of the core library; its command object makes them.
#pragma once

#include "Windows/Com.h"

// Its event 1 tells the id of a timer that is due.
struct IZelvanTimer : virtual IUnknown {
    static constexpr IID Iid = "{3D8B5F27-41C6-4E9A-A0D3-92E7C15B6F48}"_guid;
    static constexpr IID EventIid = "{7F11F004-1C29-4640-AD79-AD8315F96F5B}"_guid;

    virtual HRESULT StopTimer(int id) = 0;
    virtual HRESULT StartTimer(int milliseconds, int* id) = 0;  // fires once; ids begin at 1
    virtual HRESULT Shutdown() = 0;                             // stops all; call it before the release
};

CComPtr<IZelvanTimer> MakeTimerObject();  // for the command object
