#include "Windows/Version.h"

#include "Windows/Process.h"
#include "Windows/Standin.h"

#include <map>

namespace {

struct Version {
    DWORD major = 10, minor = 0, build = 19045;
} windowsVersion;

std::map<std::wstring, std::pair<DWORD, DWORD>>& FileVersions() {
    static std::map<std::wstring, std::pair<DWORD, DWORD>> versions;
    return versions;
}

}  // namespace

void Standin::SetWindowsVersion(DWORD major, DWORD minor, DWORD build) {
    windowsVersion = {major, minor, build};
}

BOOL GetWindowsVersion(DWORD* major, DWORD* minor, DWORD* build) {
    if (major) *major = windowsVersion.major;
    if (minor) *minor = windowsVersion.minor;
    if (build) *build = windowsVersion.build;
    return windowsVersion.major != 0;
}

std::wstring GetSystemDirectoryW() {
    return L"C:\\Windows\\System32";
}

BOOL GetFileVersion(const wchar_t* path, DWORD* high, DWORD* low) {
    const auto found = FileVersions().find(path);
    const bool known = found != FileVersions().end();
    *high = known ? found->second.first : 0;
    *low = known ? found->second.second : 0;
    return known;
}

void Standin::SetFileVersion(const std::wstring& path, DWORD high, DWORD low) {
    FileVersions()[path] = {high, low};
}
