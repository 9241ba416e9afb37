#include "Windows/Version.h"

#include <map>

namespace {

std::map<std::wstring, std::pair<DWORD, DWORD>>& FileVersions() {
    static std::map<std::wstring, std::pair<DWORD, DWORD>> versions;
    return versions;
}

}  // namespace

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
