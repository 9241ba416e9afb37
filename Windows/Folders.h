#pragma once

#include <string>
#include <vector>

// The names of the files in a folder, without its folders, in the order of the system's own file system: by name, whatever the
// case. Empty when it cannot be read. Names that no path can spell, with a backslash or bytes that are no UTF-8, are left out.
std::vector<std::wstring> ListFiles(const wchar_t* folder);
