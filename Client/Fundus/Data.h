// Data bags: named values that elements, events and layouts hand around. Names are exact.
#pragma once

#include "Windows/Com.h"

// A missing name, or a value of another kind, answers S_FALSE and leaves the place as it was.
struct IQKData : virtual IUnknown {
    static constexpr IID Iid = "{3A1B0C52-6B0D-4C57-9D0E-5E7F3C1A9B41}"_guid;
    virtual HRESULT GetInt(const wchar_t* name, int* value) = 0;
    virtual HRESULT SetInt(const wchar_t* name, int value) = 0;
    virtual HRESULT GetInt64(const wchar_t* name, int64_t* value) = 0;
    virtual HRESULT SetInt64(const wchar_t* name, int64_t value) = 0;
    virtual HRESULT GetString(const wchar_t* name, BSTR* value) = 0;
    virtual HRESULT SetString(const wchar_t* name, const wchar_t* value) = 0;
    virtual HRESULT GetData(const wchar_t* name, IQKData** value) = 0;
    virtual HRESULT SetData(const wchar_t* name, IQKData* value) = 0;
};

namespace Util::Data {
HRESULT CreateQKData(IQKData** out);
}
