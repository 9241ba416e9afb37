#include "Src/Include/Services/LaunchText.h"

#include "Client/ZelvanBase/ZelvanBase.h"

bool IsLaunchCommand(const CString& text, const wchar_t* name) {
    return text.Find(CString(L"zelvan://") + name) >= 0 || text.Find(CString(L"zelvanex://") + name) >= 0;
}

CString GetCommandValue(const CString& text, const wchar_t* key) {
    CString value;
    base::GetKeyValue(text, key, value, L'&');
    return value;
}

bool StandsInForLive(const CString& text) {
    return text.Find(L"stag=liveBeforeVideo") >= 0 || text.Find(L"stag=liveEndVideo") >= 0;
}
