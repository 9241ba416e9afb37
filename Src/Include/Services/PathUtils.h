// Folder paths in one form.
#pragma once

#include "Windows/Text.h"

// Single backslashes only.
void NormalizePathSeparators(CString& path);
// The same with a backslash at the end.
void AppendBackslash(CString& path);
// From the last dot on, in small letters; the whole path when it has none.
CString GetLowerExtension(const CString& path);
