// Programs, addresses and folders that are to be opened outside. The wish is kept; nothing is ever started.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <vector>

// Above 32: done.
HINSTANCE ShellExecuteW(HWND owner, const wchar_t* verb, const wchar_t* file, const wchar_t* parameters, const wchar_t* folder,
                        int showCommand);
// The file manager with this file selected; FALSE when the file is missing.
BOOL ShowFileInFolder(const wchar_t* path);

namespace Standin {
// "verb|file|parameters", oldest first; the verb of ShowFileInFolder is "select".
std::vector<std::wstring> TakeShellWishes();
}  // namespace Standin
