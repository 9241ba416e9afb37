#include "Src/Include/Services/SystemVersion.h"

#include "Src/Include/Services/PathUtils.h"
#include "Windows/Process.h"
#include "Windows/Version.h"

namespace {

// A system that does not tell its version has that of its kernel file.
DWORD GetSystemMajorVersion() {
    if (DWORD major = 0; GetWindowsVersion(&major, nullptr, nullptr)) return major;
    CString folder = GetSystemDirectoryW();
    AppendBackslash(folder);
    return GetFileVersionNumbers(folder + L"ntoskrnl.exe").value_or(FileVersion()).high >> 16;
}

}  // namespace

std::optional<FileVersion> GetFileVersionNumbers(const CString& path) {
    FileVersion version;
    return GetFileVersion(path, &version.high, &version.low) ? std::optional(version) : std::nullopt;
}

bool IsVistaOrLater() {
    return GetSystemMajorVersion() >= 6;
}
