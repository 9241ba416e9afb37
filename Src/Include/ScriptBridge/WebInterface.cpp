#include "Src/Include/ScriptBridge/WebInterface.h"

#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/ScriptBridge/Handlers.h"

namespace webinterface {

CComBSTR callHandler(const wchar_t* name, const wchar_t* parameter, bool forward) {
    const std::wstring_view wanted = name ? name : L"";
    if (!parameter) parameter = L"";
    LogInfo(L"name=%s,param=%s", name, parameter);
    if (forward && wanted == L"gameOper" && *parameter) {
        OpenZelvan(L"zelvan://WebCallHandler/handleName=" + base::UrlEncode(name) + L"&handleParams=" +
                   base::UrlEncode(parameter));
        return JsonToBSTR(ReplyData());
    }
    const Handler handler = FindHandler(wanted);
    if (!handler) return JsonToBSTR(ReplyData(-1, L"not found"));
    try {
        return handler(parameter);
    } catch (const std::exception& error) {
        LogWarning(L"handler {} failed: {}", name, error.what());
        return JsonToBSTR(ReplyData(-1, L"exception!"));
    }
}

}  // namespace webinterface
