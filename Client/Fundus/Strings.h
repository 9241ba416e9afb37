// The client's own texts, by id.
#pragma once

#include "Windows/Text.h"

// The id itself when the set has no such text.
CString QKLoadString(const wchar_t* id, const wchar_t* set);
