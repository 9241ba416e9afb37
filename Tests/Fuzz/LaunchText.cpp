// Launch texts come from outside: none may crash the parser or fill a field that it does not name.
// Instrumented: Src/Include/Services/SSOParam.cpp Client/ZelvanBase/ZelvanBase.cpp Windows/Text.cpp
#include "Src/Include/Services/SSOParam.h"

#include <algorithm>
#include <utility>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const CString text = FromUtf8({reinterpret_cast<const char*>(data), size}).c_str();
    const SSOParam param = SSOParam::Parse(text);
    param.GetMiniModeRect();

    const auto names = [&](const wchar_t* key) { return text.Find(key) >= 0; };
    const std::pair<const wchar_t*, const CString&> fields[] = {
        {L"pid=", param.pid},           {L"id=", param.vid},       {L"id=", param.cid},    {L"tvid=", param.tvid},
        {L"trace_id=", param.traceId},  {L"url=", param.url},      {L"defn=", param.defn}, {L"locallnk=", param.localLnk},
        {L"receiver=", param.receiver}, {L"msg=", param.toastMsg},
    };
    for (const auto& [key, value] : fields)
        if (!value.IsEmpty() && !names(key)) __builtin_trap();
    if (!std::ranges::all_of(param.sid.Str(), [](wchar_t c) { return c >= L'0' && c <= L'9'; })) __builtin_trap();
    return 0;
}
