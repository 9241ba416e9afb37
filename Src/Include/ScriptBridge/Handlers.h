// What stands behind webinterface::callHandler.
#pragma once

#include "Src/Include/Services/Json.h"

namespace webinterface {

// A handler reads its members with the JSON library's own conversions:
// one of the wrong shape throws, and the bridge answers for it.
using Handler = CComBSTR (*)(const wchar_t* parameter);

// Null for an unknown name.
Handler FindHandler(std::wstring_view name);

inline CString ReadText(const Json::Value& parameter, const char* name) {
    return FromUtf8(parameter[name].asString());
}

}  // namespace webinterface
