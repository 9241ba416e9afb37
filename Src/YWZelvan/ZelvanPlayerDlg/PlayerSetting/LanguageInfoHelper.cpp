/*
 * Turns the client's JSON into a list of language versions, keeps it between calls and looks up
 * the version that matches a video.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/LanguageInfoHelper.h"

#include "Client/Scribo/Log.h"
#include "Src/Include/Services/Json.h"

namespace {

std::vector<LanguageInfo> languages;

}  // namespace

void CLanguageInfoHelper::SetLanguageInfo(const CString& json) {
    constexpr const wchar_t* kReader = L"CLanguageInfoHelper::ParseLanguageInfo";
    languages.clear();
    LogInfo(L"[%s]%s", kReader, json);
    const std::optional<Json::Value> root = ParseJson(json.GetString());
    if (!root) return LogInfo(L"[error][%s]parse", kReader);
    if (!JsonMember(*root, "languages").isArray()) return LogInfo(L"[error][%s]No array", kReader);
    for (const Json::Value& item : JsonItems(*root, "languages"))
        languages.push_back({JsonStrictText(item, "name"), JsonStrictText(item, "cid"), JsonStrictText(item, "vid")});
}

void CLanguageInfoHelper::ClearLanguageInfo() {
    languages.clear();
}

std::vector<LanguageInfo> CLanguageInfoHelper::GetLanguageInfo() {
    // Returned as a copy, so a caller's list outlives a later clear.
    return languages;
}

LanguageInfo CLanguageInfoHelper::FindLanguageInfo(const CString& cid, const CString& vid) {
    // An entry that has a vid is matched by it alone. One with cid "a" and an empty vid stands for
    // any video whose cid is "a".
    for (const LanguageInfo& language : languages)
        if (language.vid == vid || (language.vid.IsEmpty() && !language.cid.IsEmpty() && language.cid == cid)) return language;
    return {};
}
