// A video frame as a player hands it out: 32-bit pixels, rows top down.
#pragma once

#include "Windows/Com.h"

struct IYWBitmap : virtual IUnknown {
    static constexpr IID Iid = "{7C1B5E36-0A94-4D2F-B8E3-52F6A1C90D47}"_guid;
    virtual HRESULT GetWidth(LONG* width) = 0;
    virtual HRESULT GetHeight(LONG* height) = 0;  // may be below 0
    virtual HRESULT GetPixels(void** pixels) = 0;
};
