// The notification hub: everybody in the client tells everybody about events by name. All its objects are one.
#pragma once

#include "Windows/Com.h"

// Observers are not counted: they leave the hub before they end.
struct IObserver : virtual IUnknown {
    static constexpr IID Iid = "{2030D5BA-C2C9-4A34-B132-332D8B896A07}"_guid;
    virtual HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL flag) = 0;
};

struct INotificationHub : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Nexa.dll";
    static constexpr IID Iid = "{753EAE1B-7514-41B6-846E-2FC9D8E54DD8}"_guid;
    static constexpr CLSID ClassId = "{1FC3F690-77B0-49F0-B288-CCF94A7DD323}"_guid;

    virtual HRESULT AddObserver(const wchar_t* name, IObserver* observer) = 0;
    virtual HRESULT RemoveObserver(const wchar_t* name, IObserver* observer) = 0;  // "*": from all names
    // Reaches every observer of exactly this name, in the order in which they came, before it returns. From other threads
    // it comes later, on the user-interface thread.
    virtual HRESULT NotifyObservers(const wchar_t* name, const wchar_t* value, IObserver* sender = nullptr,
                                    IObserver* other = nullptr) = 0;
};
