// For sibling libraries whose objects share one state: everybody gets the same object.
#pragma once

#include "Windows/ComObject.h"
#include "Windows/Standin.h"

template <class Object>
Object& SharedObject() {
    static const CComPtr<Object> object = MakeCounted<Object>();
    return *object;
}

// Answers every wish for the class with that object.
template <class Object>
HRESULT GiveSharedObject(REFIID iid, void** out) {
    return SharedObject<Object>().QueryInterface(iid, out);
}

// Registers the export that hands out a library's one plain object.
template <class Interface, class Manager = Interface>
bool ExportManager(const wchar_t* library, const char* name) {
    static Manager manager;
    Interface* (*const give)() = []() -> Interface* { return &manager; };
    Standin::RegisterModule(library, {{name, reinterpret_cast<void*>(give)}}, {});
    return true;
}

inline HRESULT GiveText(const wchar_t* text, BSTR* out) {
    if (!out) return E_POINTER;
    *out = SysAllocString(text);
    return S_OK;
}

template <class T>
HRESULT GiveValue(T value, T* out) {
    if (!out) return E_POINTER;
    *out = value;
    return S_OK;
}
