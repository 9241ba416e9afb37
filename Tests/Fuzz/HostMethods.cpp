// A page is outside input: no call of a host method, whatever its arguments, may crash, and none of an unlisted page is served.
// Instrumented: Src/Include/Browser/HostMethod.cpp Src/Include/Browser/HostMethods.cpp Src/Include/Browser/WebBrowser.cpp
// Instrumented: Src/Include/Browser/WebkitBrowser3.cpp Src/Include/Browser/ForeignPage.cpp
#include "Client/Answers.h"
#include "Client/Pages/WebPage.h"
#include "Src/Include/Browser/WebBrowser.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <fuzzer/FuzzedDataProvider.h>

namespace {

constexpr ElementLayout kWindow{.kind = Kind::Popup, .size = {40, 40}, .children = {{.name = L"frame", .fillParent = true}}};

CComPtr<IYWElement> SetUp() {
    Standin::FreezeClock();
    Standin::SetAnswer(L"IsUseWebView2", true);
    Standin::SetAnswer(L"UrlWhiteList", L"listed.example");
    SetTimer(nullptr, 0, 1000, [](UINT_PTR) {  // closes message boxes
        for (const UINT press : {WM_KEYDOWN, WM_KEYUP}) Standin::SendKey(press, VK_ESCAPE);
    });
    return BuildLayout(nullptr, kWindow);
}

std::wstring TakeText(FuzzedDataProvider& input) {
    const std::span<const HostMethod> methods = CWebBrowser::GetHostMethods();
    const size_t index = input.ConsumeIntegralInRange<size_t>(0, methods.size() * 2);
    return index < methods.size() ? methods[index].name : FromUtf8(input.ConsumeRandomLengthString());
}

CComVariant TakeArgument(FuzzedDataProvider& input) {
    switch (input.ConsumeIntegralInRange(0, 7)) {
        case 0: return input.ConsumeIntegral<LONG>();
        case 1: return input.ConsumeBool();
        case 2: return input.ConsumeFloatingPoint<double>();
        case 3: return static_cast<const wchar_t*>(nullptr);
        case 4: return {};
        default: return TakeText(input).c_str();
    }
}

}  // namespace

// The client keeps what pages give it, so nearly every input would start a slow search for leaks. The tests look for those.
extern "C" const char* __asan_default_options() {
    return "detect_leaks=0";
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const CComPtr<IYWElement> window = SetUp();
    FuzzedDataProvider input(data, size);
    const bool listed = input.ConsumeIntegralInRange(0, 7) != 7;
    const auto browser = CreateWebBrowser(window, {.frame = L"frame"}, input.ConsumeBool());
    browser->OpenUrl(listed ? L"https://listed.example/" : L"https://other.example/");
    const CComPtr<WebView> page = Standin::FindWebView();
    while (input.remaining_bytes()) {
        const std::wstring name = TakeText(input);
        std::vector<CComVariant> arguments(input.ConsumeIntegralInRange(0, 7));
        for (CComVariant& argument : arguments) argument = TakeArgument(input);
        if (page->CallWith(name.c_str(), arguments).vt != VT_EMPTY && !listed) __builtin_trap();
    }
    Standin::AdvanceClock(700);
    for (const std::wstring& url : Standin::TakeRecords(L"OpenURLUsingIEW"))
        if (url.find_first_of(L" \"") != url.npos) __builtin_trap();
    return 0;
}
