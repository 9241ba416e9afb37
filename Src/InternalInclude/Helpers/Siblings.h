// Objects and exports of the client's other libraries, any of which may be missing.
#pragma once

#include "Client/Corva/Corva.h"
#include "Windows/Process.h"

// An object of a sibling library that the whole module shares. It is made on first need; while its library is missing the
// answer is null and the next need tries again.
template <class Interface>
const CComPtr<Interface>& GetSharedSibling() {
    static CComPtr<Interface> object;
    if (!object) object = CreateSibling<Interface>();
    return object;
}

// An export of a sibling library; null while the library is missing.
template <class Function>
Function* FindExport(const wchar_t* library, const char* name) {
    return reinterpret_cast<Function*>(GetProcAddress(LoadLibraryW(library), name));
}
