/*
 * Times a whole status call through the script handler against JsonCpp parsing the same request
 * and writing the same reply. Both sides set the same game task first, so the reply describes one
 * running download.
 */
#include "Benchmarks/Goals.h"
#include "Client/ZelvanDownload/Games.h"
#include "Src/Include/ScriptBridge/WebInterface.h"

#include <json/json.h>

namespace {

// What a page with a running download asks again and again.
constexpr wchar_t kRequest[] = LR"({"oper":"status","gameId":"10086","gametype":3})";

CComBSTR AskForStatus() {
    return webinterface::callHandler(L"gameOper", kRequest);
}

void AddTask() {
    Standin::SetGameTask(
        {.info = {.gameId = L"10086", .gameName = L"示例游戏", .pictureUrl = L"https://example.test/game.png", .gameType = 3},
         .done = 1,
         .total = 3,
         .active = true});
}

void CallHandler(benchmark::State& state) {
    AddTask();
    for (auto _ : state) benchmark::DoNotOptimize(AskForStatus());
}

void ParseAndWrite(benchmark::State& state) {
    AddTask();
    // The reply is fetched once before the timed loop, so the handler's own work stays out of the
    // comparison.
    const std::string request = ToUtf8(kRequest), replyText = ToUtf8(AskForStatus().Text());
    const Json::CharReaderBuilder reading;
    Json::StreamWriterBuilder writing;
    // An empty indentation makes JsonCpp write the whole reply on one line, without line breaks or
    // indents.
    writing["indentation"] = "";
    const auto parse = [&](const std::string& text) {
        Json::Value value;
        std::unique_ptr<Json::CharReader>(reading.newCharReader())
            ->parse(text.data(), text.data() + text.size(), &value, nullptr);
        return value;
    };
    const Json::Value reply = parse(replyText);
    for (auto _ : state) {
        benchmark::DoNotOptimize(parse(request));
        benchmark::DoNotOptimize(Json::writeString(writing, reply));
    }
}

const Goal kHandler("script-handler", CallHandler, ParseAndWrite, 1.5);

}  // namespace
