#include "Src/Include/Services/LaunchText.h"

#include "Client/ZelvanBase/ZelvanBase.h"

#include <sstream>

bool IsLaunchCommand(const CString& text, const wchar_t* name) {
    return text.Find(CString(L"zelvan://") + name) >= 0 || text.Find(CString(L"zelvanex://") + name) >= 0;
}

CString GetCommandValue(const CString& text, const wchar_t* key) {
    CString value;
    base::GetKeyValue(text, key, value, L'&');
    return value;
}

CString SetCommandValue(CString text, std::initializer_list<const wchar_t*> keys, const CString& value) {
    bool replaced = false;
    for (const wchar_t* key : keys) {
        CString before;
        if (!base::GetKeyValue(text, key, before, L'&')) continue;
        base::SetKeyValue(text, key, value);
        replaced = true;
    }
    return replaced ? text : text + L"&" + *keys.begin() + value;
}

bool StandsInForLive(const CString& text) {
    return text.Find(L"stag=liveBeforeVideo") >= 0 || text.Find(L"stag=liveEndVideo") >= 0;
}

bool OnlyPlaysById(const CString& text) {
    static constexpr std::wstring_view kStart = L"zelvan://sso/";
    static constexpr std::wstring_view kKeys[] = {L"pid",   L"sid",   L"vid",      L"videoid", L"cid",      L"kloopid",
                                                  L"topid", L"start", L"startpos", L"defn",    L"trace_id", L"scene_id",
                                                  L"atag",  L"stag",  L"login",    L"parent"};
    if (!text.Str().starts_with(kStart)) return false;
    std::wistringstream parts(text.Str().substr(kStart.size()));
    for (std::wstring part; std::getline(parts, part, L'&');) {
        const size_t end = part.find(L'=');
        // A key is also found inside of a value.
        if (!std::ranges::count(kKeys, part.substr(0, end)) || part.find_first_of(L"=/\\", end + 1) != part.npos) return false;
    }
    return true;
}
