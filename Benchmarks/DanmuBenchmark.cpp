#include "Benchmarks/Goals.h"
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/Services/Json.h"

#include <json/json.h>

namespace {

// A segment of a much-watched video, with its comments in no order.
const std::string& Reply() {
    static const std::string reply = [] {
        Json::Value root;
        for (int i = 0; i < 5000; ++i) {
            Json::Value& comment = root["barrage_list"].append({});
            for (const char* name : {"head_url", "bubble_head", "bubble_level", "bubble_id", "content_style", "nick"})
                comment[name] = "";
            for (const char* name : {"id", "vuid", "up_count", "data_key", "create_time"})
                comment[name] = std::to_string(70'000'000 + i);
            for (const char* name : {"is_op", "rick_type", "user_vip_degree", "hot_type", "show_weight", "track_type",
                                     "show_like_type", "report_like_score"})
                comment[name] = i % 3;
            comment["time_offset"] = std::to_string(i * 7919 % 30'000);
            comment["content"] = "这一段的配乐太好听了，再看一遍";
            comment["content_score"] = 52.5;
            comment["relate_sku_info"] = Json::arrayValue;
        }
        return WriteJson(root);
    }();
    return reply;
}

void ConvertSegment(benchmark::State& state) {
    const std::string& reply = Reply();
    for (auto _ : state) benchmark::DoNotOptimize(ConvertDanmuSegment(0, reply).value());
}

void ParseAndWrite(benchmark::State& state) {
    const std::string& reply = Reply();
    const Json::Value document = *ParseJson(*ConvertDanmuSegment(0, reply));
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    for (auto _ : state) {
        Json::Value root;
        reader->parse(reply.data(), reply.data() + reply.size(), &root, nullptr);
        benchmark::DoNotOptimize(Json::writeString(Json::StreamWriterBuilder(), document));
    }
}

const Goal kSegment("danmu-segment", ConvertSegment, ParseAndWrite, 1.3);

}  // namespace
