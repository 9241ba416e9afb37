// Versions of files.
#pragma once

#include "Windows/Types.h"

#include <string>

std::wstring GetSystemDirectoryW();  // without a backslash at the end

// The two halves of the fixed version. FALSE and zeros: the file has no version resource.
BOOL GetFileVersion(const wchar_t* path, DWORD* high, DWORD* low);

namespace Standin {
// No file has a version resource until it is given one.
void SetFileVersion(const std::wstring& path, DWORD high, DWORD low);
}  // namespace Standin
