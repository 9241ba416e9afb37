// The versions of the current video that differ in their audio language; one list for the process.
#pragma once

#include "Windows/Text.h"

#include <vector>

// The client's common information that tells them, as {"languages": [{"name", "cid", "vid"}]}.
constexpr const wchar_t* kPlayerLanguageInfo = L"player_language";

struct LanguageInfo {
    CString name, cid;
    CString vid;  // empty for a version that is given by its cid only
};

class CLanguageInfoHelper {
public:
    static void SetLanguageInfo(const CString& json);  // a text of another shape empties the list
    static void ClearLanguageInfo();
    static std::vector<LanguageInfo> GetLanguageInfo();
    // The first that stands for this video; else empty texts.
    static LanguageInfo FindLanguageInfo(const CString& cid, const CString& vid);
};
