// Single questions to a launch text such as "zelvan://sso/cid=...&vid=..."; SSOParam reads one whole.
#pragma once

#include "Windows/Text.h"

bool IsLaunchCommand(const CString& text, const wchar_t* name);    // under either of the client's two schemes
CString GetCommandValue(const CString& text, const wchar_t* key);  // the key with its "="; empty when it is missing
// Under each of the keys that the text has, else under the first, at its end.
CString SetCommandValue(CString text, std::initializer_list<const wchar_t*> keys, const CString& value);
bool StandsInForLive(const CString& text);  // the video that plays before or after a live
bool OnlyPlaysById(const CString& text);    // or asks for the login; no other key, so no file
