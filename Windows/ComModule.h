// A library that serves classes: its object map, class factories, lock count and registration.
#pragma once

#include "Windows/ComObject.h"

#include <vector>

// What the registry says of a class. Without a ProgID the class is not registered.
struct ClassRegistration {
    const wchar_t* progId{};  // with its version: "CQKSliderBar.CQKSliderBar.1"
    const wchar_t* name{};
    const wchar_t* className{};    // under the class id; null: the same name
    const wchar_t* typeLibrary{};  // null: the module's
    const wchar_t* threadingModel = L"apartment";
};

struct ObjectMapEntry {
    CLSID clsid;
    CComObjectRoot* (*make)();  // one of the two
    CComPtr<IUnknown> (*makeSingleton)();
    ClassRegistration registration;
};

// A new object for each request, alone or inside an outer object. Each locks the module.
template <class T>
ObjectMapEntry OrdinaryClass(ClassRegistration registration = {}) {
    return {T::ClassId, [] { return static_cast<CComObjectRoot*>(new T); }, nullptr, registration};
}

// One object, made at the first request and kept. It locks the module while somebody else holds it.
// T is an IUnknownImpl.
template <class T>
    requires(!std::derived_from<T, CComObjectRoot>)
ObjectMapEntry SingletonClass(ClassRegistration registration = {}) {
    return {T::ClassId, nullptr, [] { return CComPtr<IUnknown>(MakeCounted<T>()); }, registration};
}

class CAtlDllModule {
public:
    struct Identity {
        const wchar_t* fileName;
        GUID libraryId, applicationId;
    };
    CAtlDllModule(const Identity& identity, std::vector<ObjectMapEntry> classes);
    ~CAtlDllModule();

    LONG GetLockCount() const;

    HRESULT DllGetClassObject(REFCLSID clsid, REFIID iid, void** out);
    HRESULT DllCanUnloadNow() const { return GetLockCount() == 0 ? S_OK : S_FALSE; }
    HRESULT DllRegisterServer();
    HRESULT DllUnregisterServer();

private:
    class Factory;

    const Identity m_identity;
    const std::vector<ObjectMapEntry> m_classes;
    std::vector<CComPtr<Factory>> m_factories;  // in the order of the classes
    std::atomic<LONG> m_locks{0};
};
