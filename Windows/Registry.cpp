// The registry, kept in memory.
#include "Windows/Files.h"
#include "Windows/Handles.h"
#include "Windows/LessIgnoreCase.h"
#include "Windows/Process.h"

#include <algorithm>
#include <sstream>
#include <vector>

namespace {

struct RegistryValue {
    DWORD type;
    std::vector<BYTE> data;
};

using RegistryValues = std::map<std::wstring, RegistryValue, LessIgnoreCase>;

// A handle holds the path and not the values, so each call looks the key up anew. After
// RegDeleteTreeW an open handle finds nothing until the key is created again.
struct RegistryKey : HandleObject {
    explicit RegistryKey(std::wstring path) : path(std::move(path)) {}
    const std::wstring path;
};

// By whole path, such as "\80000001\software".
std::map<std::wstring, RegistryValues, LessIgnoreCase>& Registry() {
    static std::map<std::wstring, RegistryValues, LessIgnoreCase> keys{
        {L"\\80000001\\Software\\Microsoft\\Windows\\CurrentVersion\\Run", {}},
        {L"\\80000002\\Software\\Microsoft\\Windows\\CurrentVersion\\Run", {}}};
    return keys;
}

// Every key on the way to `path`, the last one last; none for a dead root.
std::vector<std::wstring> KeysOnPath(HKEY root, const wchar_t* path) {
    std::wstring whole;
    if (root == HKEY_CLASSES_ROOT || root == HKEY_CURRENT_USER || root == HKEY_LOCAL_MACHINE)
        whole = FormatText(L"\\%x", root);
    else if (const auto key = FindHandle<RegistryKey>(root))
        whole = key->path;
    else
        return {};
    // HKEY_CURRENT_USER with "Software\App" gives "\80000001", "\80000001\Software" and
    // "\80000001\Software\App". A null path gives just the key of `root`, which FindValues relies
    // on; doubled or trailing backslashes add nothing.
    std::vector<std::wstring> keys{whole};
    std::wistringstream parts(path ? path : L"");
    for (std::wstring part; std::getline(parts, part, L'\\');)
        if (!part.empty()) keys.push_back(whole += L"\\" + part);
    return keys;
}

// Null for a dead handle or a key without an entry. The pointer leads into a map node, so it holds
// while other keys come and go, until this key is erased.
RegistryValues* FindValues(HKEY key) {
    const auto path = KeysOnPath(key, nullptr);
    const auto found = path.empty() ? Registry().end() : Registry().find(path.back());
    return found == Registry().end() ? nullptr : &found->second;
}

LONG OpenKey(const std::wstring& path, HKEY* key) {
    if (key) *key = static_cast<HKEY>(AddHandle(std::make_shared<RegistryKey>(path)));
    return ERROR_SUCCESS;
}

}  // namespace

LONG RegCreateKeyExW(HKEY root, const wchar_t* path, DWORD, const wchar_t*, DWORD, DWORD, void*, HKEY* key, DWORD*) {
    const auto keys = KeysOnPath(root, path);
    if (keys.empty()) return ERROR_FILE_NOT_FOUND;
    // The index operator adds what is missing and leaves existing keys with their values, so
    // creating a key twice loses nothing.
    for (const std::wstring& each : keys) Registry()[each];
    return OpenKey(keys.back(), key);
}

LONG RegOpenKeyExW(HKEY root, const wchar_t* path, DWORD, DWORD, HKEY* key) {
    // Cleared first, so that a failed open leaves no stale handle with the caller.
    if (key) *key = nullptr;
    const auto keys = KeysOnPath(root, path);
    return !keys.empty() && Registry().contains(keys.back()) ? OpenKey(keys.back(), key) : ERROR_FILE_NOT_FOUND;
}

LONG RegSetValueExW(HKEY key, const wchar_t* name, DWORD, DWORD type, const BYTE* data, DWORD size) {
    RegistryValues* values = FindValues(key);
    if (!values) return ERROR_FILE_NOT_FOUND;
    (*values)[name ? name : L""] = {type, {data, data + size}};
    return ERROR_SUCCESS;
}

LONG RegQueryValueExW(HKEY key, const wchar_t* name, DWORD*, DWORD* type, BYTE* data, DWORD* size) {
    const RegistryValues* values = FindValues(key);
    if (!values || !values->contains(name ? name : L"")) return ERROR_FILE_NOT_FOUND;
    const auto& [storedType, stored] = values->at(name ? name : L"");
    if (type) *type = storedType;
    // Reads the caller's room and stores the true size in one step, before any early return. With
    // 12 bytes stored and room for 8, the caller gets ERROR_MORE_DATA, *size is 12 and the buffer
    // is untouched.
    const DWORD room = size ? std::exchange(*size, static_cast<DWORD>(stored.size())) : 0;
    // Without a buffer this is a question for type and size, and it succeeds.
    if (!data) return ERROR_SUCCESS;
    if (room < stored.size()) return ERROR_MORE_DATA;
    std::copy(stored.begin(), stored.end(), data);
    return ERROR_SUCCESS;
}

LONG RegDeleteValueW(HKEY key, const wchar_t* name) {
    RegistryValues* values = FindValues(key);
    return values && values->erase(name ? name : L"") ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}

LONG RegDeleteTreeW(HKEY root, const wchar_t* path) {
    const auto keys = KeysOnPath(root, path);
    if (keys.empty() || !Registry().contains(keys.back())) return ERROR_FILE_NOT_FOUND;
    // The closing backslash keeps "App" from taking "Apple" along. Entries get one too before the
    // comparison, so the key itself matches as well as all below it.
    const std::wstring below = keys.back() + L"\\";
    std::erase_if(Registry(), [&](const auto& entry) {
        return CompareIgnoreCase((entry.first + L"\\").substr(0, below.size()).c_str(), below.c_str()) == 0;
    });
    return ERROR_SUCCESS;
}

LONG RegCloseKey(HKEY key) {
    // Just the handle goes; the key and its values stay in the table.
    return CloseHandle(key) ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}
