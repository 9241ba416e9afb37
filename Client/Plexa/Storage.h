// Values that script pages and web pages share for the life of the process.
#pragma once

#include "Client/Plexa/Texts.h"
#include "Windows/Com.h"

struct IPXStorage : virtual IUnknown {
    static constexpr IID Iid = "{6B1E4D52-93A7-4C08-B5F1-2D7E8A40C913}"_guid;
    virtual HRESULT GetValue(const char* key, char** value) = 0;  // null when missing; freed with PXFreeUtf8String
    virtual HRESULT SetValue(const char* key, const char* value) = 0;
};

namespace business {
CComPtr<IPXStorage> GetStorage();  // empty while the page engine is missing
}
