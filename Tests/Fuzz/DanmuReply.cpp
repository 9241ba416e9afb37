// Replies of the danmu server come from outside: whatever they hold, what is made of them has the promised shape.
// Instrumented: Src/Include/DanmuDataMgr/DanmuProtocol.cpp Src/Include/Services/Json.cpp
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/Services/Json.h"

#include <algorithm>

namespace {

void CheckIndex(const std::string& reply) try {
    const std::optional<DanmuIndex> index = ParseDanmuIndex(reply);
    if (!index) return;
    if (!std::is_sorted(index->segments.begin(), index->segments.end(),
                        [](const auto& a, const auto& b) { return a->start < b->start; }))
        __builtin_trap();
    if (!ParseJson(WriteLeadBarrage(index->lead))) __builtin_trap();
} catch (const Json::Exception&) {
}

void CheckSegment(const std::string& reply) {
    const std::optional<std::string> text = ConvertDanmuSegment(0, reply);
    if (!text) return;
    const Json::Value document = ParseJson(*text).value();
    int time = Json::Value::minInt;
    for (const Json::Value& comment : document["barrage_list"]) {
        if (comment.size() != 23 || !comment["content"].isString() || comment["time_offset"].asInt() < time) __builtin_trap();
        time = comment["time_offset"].asInt();
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string text(reinterpret_cast<const char*>(data), size);
    CheckIndex(text);
    CheckSegment(text);

    // The fuzzer would hardly guess the names, so the text also stands for the value of each kind of member.
    for (const std::string name : {"segment_span", "lead_barrage", "check_up_time", "segment_index"})
        CheckIndex(R"({"segment_span": "9", "segment_index": {"a": {"segment_start": "5"}}, ")" + name + "\": " + text + '}');
    CheckIndex(R"({"segment_span": "9", "segment_index": {"a": {"segment_start": "5"}, "b": {"segment_start": )" + text + "}}}");
    CheckSegment(R"({"barrage_list": )" + text + '}');
    for (const std::string name : {"content", "is_op", "time_offset", "content_score", "relate_sku_info"})
        CheckSegment(R"({"barrage_list": [{"time_offset": "5"}, {")" + name + "\": " + text + "}]}");
    return 0;
}
