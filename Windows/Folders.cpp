/*
 * Lists a folder's files under names that NativePath can turn back into the real ones.
 */
#include "Windows/Folders.h"

#include "Windows/Files.h"
#include "Windows/Text.h"

#include <algorithm>
#include <filesystem>

std::vector<std::wstring> ListFiles(const wchar_t* folder) {
    std::vector<std::wstring> names;
    std::error_code error, unknownKind;
    for (std::filesystem::directory_iterator entry(NativePath(folder), error), end; entry != end; entry.increment(error)) {
        const std::string bytes = entry->path().filename().string();
        std::wstring name = FromUtf8(bytes);
        // A backslash fails this test, since a\b comes back as a/b.
        if (entry->is_regular_file(unknownKind) && NativePath(name.c_str()) == bytes) names.push_back(std::move(name));
    }
    std::ranges::sort(names, [](const std::wstring& a, const std::wstring& b) {
        const int order = wcscasecmp(a.c_str(), b.c_str());
        // Names that differ only in case still get a fixed order: A.txt before a.txt.
        return order ? order < 0 : a < b;
    });
    return names;
}
