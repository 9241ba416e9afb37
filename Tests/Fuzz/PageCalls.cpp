// Whatever a page hands to a handler or a native, it gets an answer and nothing throws.
// Instrumented: Src/Include/ScriptBridge/WebInterface.cpp Src/Include/ScriptBridge/Handlers.cpp
// Instrumented: Src/Include/ScriptBridge/GameOperations.cpp Src/Include/Services/Json.cpp
// Instrumented: Src/Include/Pages/JsValue.cpp Src/Include/Pages/PXComponentBase.cpp
#include "Client/Corva/Corva.h"
#include "Client/Plexa/Control.h"
#include "Client/ZelvanDownload/Games.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/ScriptBridge/WebInterface.h"
#include "Src/Include/Services/Json.h"
#include "Windows/Standin.h"

#include <fuzzer/FuzzedDataProvider.h>

namespace {

// Those that read their parameter.
constexpr const wchar_t* kHandlers[] = {
    L"login", L"logout", L"switchAccount", L"play", L"search", L"gameOper", L"setAdRecommendationSwitch"};
// MakeValue draws object keys only from here, because random bytes would hardly ever spell one of
// these words.
constexpr const char* kMembers[] = {"parent",    "silent",   "hidephone", "expansion", "lid",     "cid",       "vid",
                                    "startTime", "pid",      "streamid",  "sourceUrl", "keyword", "qs",        "device",
                                    "oper",      "gametype", "gameId",    "gameName",  "gamesrc", "removeTask"};
// Whole string values for case 5 of MakeValue, beside the random strings of case 4.
constexpr const char* kOperations[] = {"download", "resume", "pause",     "cancel", "open",
                                       "install",  "status", "allstatus", "refresh"};

// A native for each kind of parameter, beside the common ones.
struct Window : PXComponentBase {
    // The body runs when the object is already a Window, so a virtual call out of LoadPage reaches
    // the override below. From the base constructor it would not.
    Window() : PXComponentBase({.package = L"fuzz", .saysWindowReady = true}) { LoadPage(nullptr); }
    void registerJavascriptInterface2(JsBridge& bridge) override {
        // "anything" calls back into the page while its own call is still open: member a names the
        // function, the item count is the argument. The comma drops that result and returns the
        // value itself.
        bridge.Add({
            {"numbers", [](int whole, double real, bool flag) { return flag ? whole : real; }},
            {"texts", [](const CString& text, const std::optional<std::string>&) { return text; }},
            {"anything", [this](const JsValue& value) { return CallJsFunction(value["a"], value.Items().size()), value; }},
        });
    }
};

// Mostly well-formed, so that the search gets past the parser.
Json::Value MakeValue(FuzzedDataProvider& input, int depth) {
    Json::Value value;
    // From depth 5 on only the leaves 0 to 5 are drawn, which bounds the recursion. Once the input
    // is used up the provider gives the lowest number and false, so values become null and the
    // loops below end.
    switch (input.ConsumeIntegralInRange(0, depth < 5 ? 8 : 5)) {
        case 0: return value;
        case 1: return input.ConsumeBool();
        // The shift spreads the sizes: by 0 the number keeps all 64 bits, by 32 it fits an int, by
        // 63 only 0 or -1 is left.
        case 2: return input.ConsumeIntegral<int64_t>() >> input.ConsumeIntegralInRange(0, 63);
        case 3: return input.ConsumeFloatingPoint<double>();
        case 4: return input.ConsumeRandomLengthString(64);
        case 5: return input.PickValueInArray(kOperations);
        case 6:
            while (input.ConsumeBool()) value.append(MakeValue(input, depth + 1));
            return value;
        default:
            while (input.ConsumeBool()) {
                const char* name = input.PickValueInArray(kMembers);
                // A name drawn twice replaces its earlier value.
                value[name] = MakeValue(input, depth + 1);
            }
            return value;
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzedDataProvider input(data, size);
    // One byte serves twice: its remainder by 7 picks the handler, and 251 to 255 also set the
    // last argument. So 253 calls "logout" with true, as 253 = 7 * 36 + 1.
    const auto choice = input.ConsumeIntegral<uint8_t>();
    const std::string text = input.ConsumeBool() ? WriteJson(MakeValue(input, 0)) : input.ConsumeRemainingBytesAsString();

    const CComBSTR reply =
        webinterface::callHandler(kHandlers[choice % std::size(kHandlers)], FromUtf8(text).c_str(), choice > 250);
    // A reply whose code is missing or no whole number counts as no answer.
    if (!JsonMember(ParseJson(reply.Text()).value(), "code").isInt()) std::abort();
    const auto games = CreateSibling<IDownloadManager>();
    if (const auto tasks = games->GetTasks(); tasks.size() > 3) games->Cancel(tasks[0].info.gameId, 1);

    const Window window;
    const auto page = Standin::FindScriptPage("fuzz");
    const ScriptValue arguments = ScriptValue::FromJson(text);
    // Each native gets the same list, whether or not it fits the parameters. Nothing here catches,
    // so an exception that escapes ends the process and the fuzzer reports the input.
    for (const auto& [name, native] : page->GetBridge().Members()) native.Apply(arguments.Items());
    return 0;
}
