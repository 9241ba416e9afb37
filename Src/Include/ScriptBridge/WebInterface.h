// The handlers that the script of a web page calls by name, with one text in and one text out.
#pragma once

#include "Windows/Com.h"

namespace webinterface {

// Always answers: {"code":-1,...} for an unknown name or a parameter of the wrong shape. With `forward`, the calls that the
// client can carry out itself go there.
CComBSTR callHandler(const wchar_t* name, const wchar_t* parameter, bool forward = false);

}  // namespace webinterface
