// What stands behind webinterface::callHandler.
#pragma once

#include "Src/Include/Services/Json.h"

namespace webinterface {

// A handler reads its members with the JSON library's own conversions:
// one of the wrong shape throws, and the bridge answers for it.
using Handler = CComBSTR (*)(const wchar_t* parameter);

// Null for an unknown name.
Handler FindHandler(std::wstring_view name);

CComBSTR OperateGame(const wchar_t* parameter);

// A text that is no JSON reads as one without members.
inline Json::Value ReadParameter(const wchar_t* text) {
    return ParseJson(text).value_or(Json::Value());
}

inline CString ReadText(const Json::Value& parameter, const char* name) {
    return FromUtf8(parameter[name].asString());
}

}  // namespace webinterface
