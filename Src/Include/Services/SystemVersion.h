// Which Windows this is.
#pragma once

#include "Windows/Text.h"

#include <optional>

// As the resource stores it: major and minor in the high half, build and revision in the low one.
struct FileVersion {
    DWORD high = 0, low = 0;
};
std::optional<FileVersion> GetFileVersionNumbers(const CString& path);  // empty without a version resource

// False also when the version cannot be found out.
bool IsVistaOrLater();
