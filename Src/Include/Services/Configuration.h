// Settings that do not lie in the user's store alone.
#pragma once

#include "Client/Corva/Corva.h"

// A switch that either the delivery or the user may turn on.
inline bool IsOnInEitherStore(const wchar_t* section, const wchar_t* key) {
    return GetConfigInt(section, key, 0, ConfigStore::Delivered) != 0 || GetConfigInt(section, key, 0) != 0;
}

// Addresses and keys that differ from one installation of the service to the next.
inline CString GetDeploymentText(const wchar_t* key, const wchar_t* unset = L"") {
    return GetConfigString(L"Deployment", key, unset, ConfigStore::Delivered);
}
inline DWORD GetDeploymentNumber(const wchar_t* key, DWORD unset) {
    return GetConfigDword(L"Deployment", key, unset, ConfigStore::Delivered);
}
