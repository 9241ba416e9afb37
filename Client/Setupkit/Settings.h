// The client's settings as an object, over the same configuration as the core library.
#pragma once

#include "Client/Corva/Corva.h"
#include "Windows/Com.h"

struct ISettings : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Setupkit.dll";
    static constexpr IID Iid = "{50C368EF-AC1F-4E90-917B-F6819E1143A2}"_guid;
    static constexpr CLSID ClassId = "{A1810EF1-C890-4A09-99A6-8877ACB7CA57}"_guid;
    static constexpr IID EventIid = "{993CD6AE-509B-45E0-AE33-01DF3DC0E797}"_guid;  // 1: a value changed (key)

    // A missing setting leaves `value` as it was.
    virtual HRESULT GetConfigInt(const wchar_t* section, const wchar_t* key, int* value, ConfigStore store) = 0;
    virtual HRESULT GetConfigString(const wchar_t* section, const wchar_t* key, BSTR* value) = 0;
};
