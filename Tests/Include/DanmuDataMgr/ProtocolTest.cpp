/*
 * Checks the conversions between the server's JSON and what the renderer gets: an index into
 * sorted segments and a lead comment, a segment reply into a renderer document, and segments made
 * up from a duration alone. The inputs mix good fields with missing, oversized and wrongly typed
 * ones, to pin down which are repaired, which are skipped and which fail the whole reply.
 */
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/Services/Json.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// One line of text per segment, "start end name", so that a failed comparison is readable.
std::vector<std::string> Describe(const DanmuSegments& segments) {
    std::vector<std::string> texts;
    for (const auto& segment : segments)
        texts.push_back(std::to_string(segment->start) + ' ' + std::to_string(segment->end) + ' ' + segment->name);
    return texts;
}

TEST(DanmuProtocolTest, AnIndexGivesSortedSegmentsAndTheLeadBarrage) {
    // Segments are sorted by their start and an entry that is no object is skipped. An end is the
    // start plus the span, held at the largest int: 2147483000 + 30000 would overflow, so it
    // becomes 2147483647. The style comes from the top level and not from the lead comment, and
    // the 4 among the colours is dropped.
    const auto index = ParseDanmuIndex(R"({"segment_span": "30000", "content_style": "bold", "check_up_time": "5000000000",
        "lead_barrage": {"content": "hello", "type": 2, "left_icon_url": "l", "right_icon_url": "r", "activity_type": 3,
                         "activity_url": "a", "back_color": "b", "back_gradient_color": ["c", 4, "d"], "content_style": "not this"},
        "segment_index": {"a": {"segment_start": "60000", "segment_name": "late"}, "b": "skipped",
                          "c": {"segment_start": "0", "segment_name": "early"},
                          "d": {"segment_start": "2147483000", "segment_name": "last"}}})");
    ASSERT_TRUE(index);
    EXPECT_THAT(Describe(index->segments), ElementsAre("0 30000 early", "60000 90000 late", "2147483000 2147483647 last"));
    EXPECT_EQ(index->updateTime, 5'000'000'000);
    EXPECT_EQ(ParseJson(WriteLeadBarrage(index->lead)), ParseJson(R"({"is_first_danmu": 1, "content": "hello", "type": 2,
        "left_icon_url": "l", "right_icon_url": "r", "activity_type": 3, "activity_url": "a", "back_color": "b",
        "content_style": "bold", "back_gradient_color": ["c", "d"]})"));
    // The time is expected as a string; a plain number leaves it unset.
    EXPECT_FALSE(ParseDanmuIndex(R"({"segment_span": "1", "segment_index": {}, "check_up_time": 5})")->updateTime);
}

TEST(DanmuProtocolTest, ASegmentBecomesTheDocumentOfTheRenderer) {
    // Comments are sorted by time, so the second comes out first. The offset of 5000000000 is held
    // at 2147483647, yet create_time repeats it in full and ignores the "1" sent under that name.
    // "12x" gives 12, the level 3 becomes a string, the score passes through a float, and unknown
    // fields vanish.
    const auto document = ConvertDanmuSegment(12345, R"({"barrage_list": [
        {"id": "7", "is_op": 1, "head_url": "h", "time_offset": "5000000000", "up_count": "12x", "bubble_head": "bh",
         "bubble_level": 3, "bubble_id": "bi", "rick_type": 2, "content_style": "s", "user_vip_degree": 4, "content": "弹幕",
         "hot_type": 5, "vuid": "v", "nick": "n", "data_key": "k", "content_score": 0.1, "show_weight": 6, "track_type": 7,
         "show_like_type": 8, "report_like_score": 9, "create_time": "1", "unknown": true,
         "relate_sku_info": [{"sku_type": "1", "sku_relate_id": "6000000000", "other": 1}]},
        {"time_offset": "1500", "relate_sku_info": "none"}]})");
    ASSERT_TRUE(document);
    EXPECT_EQ(*document, WriteIndentedJson(*ParseJson(R"({"time": 12.345, "barrage_list": [
        {"id": "", "is_op": 0, "head_url": "", "time_offset": 1500, "up_count": 0, "bubble_head": "", "bubble_level": "",
         "bubble_id": "", "rick_type": 0, "content_style": "", "user_vip_degree": 0, "content": "", "hot_type": 0, "vuid": "",
         "nick": "", "data_key": "", "content_score": 0.0, "show_weight": 0, "track_type": 0, "show_like_type": 0,
         "report_like_score": 0, "create_time": 1500, "relate_sku_info": null},
        {"id": "7", "is_op": 1, "head_url": "h", "time_offset": 2147483647, "up_count": 12, "bubble_head": "bh",
         "bubble_level": "3", "bubble_id": "bi", "rick_type": 2, "content_style": "s", "user_vip_degree": 4, "content": "弹幕",
         "hot_type": 5, "vuid": "v", "nick": "n", "data_key": "k", "content_score": 0.10000000149011612, "show_weight": 6,
         "track_type": 7, "show_like_type": 8, "report_like_score": 9, "create_time": 5000000000,
         "relate_sku_info": [{"sku_type": 1, "sku_relate_id": 6000000000, "sku_ds_id": 0}]}]})")));
    EXPECT_EQ(ConvertDanmuSegment(30000, R"({"barrage_list": []})"), "{\n\t\"barrage_list\" : null,\n\t\"time\" : 30.0\n}");
}

TEST(DanmuProtocolTest, ASegmentKeepsItsFirstComments) {
    // The content holds an escaped backslash, an escaped quote and then brackets, so whatever cuts
    // the list short has to follow strings and nested lists and cannot just count brackets.
    const std::string comment = R"({"id": "kept", "content": "\\\"]},[{", "relate_sku_info": [{}, {}]},)";
    std::string reply = R"({"barrage_list": [)";
    for (int i = 0; i < 20'000; ++i) reply += comment;
    // The 7 would fail a short list, but it stands behind the limit and is not judged.
    const std::string document = ConvertDanmuSegment(0, reply + R"({"id": "dropped"}, 7], "other": [1, 2]})").value_or("");
    EXPECT_NE(document.find("kept"), document.npos);
    EXPECT_EQ(document.find("dropped"), document.npos);
}

TEST(DanmuProtocolTest, RepliesOfAnyOtherShapeFail) {
    for (const char* reply : {"", "{}", R"({"segment_span": "1", "segment_index": {)", R"({"segment_index": {}})",
                              R"({"segment_span": "1", "segment_index": []})"}) {
        // These replies fail quietly in both functions.
        EXPECT_FALSE(ParseDanmuIndex(reply)) << reply;
        EXPECT_FALSE(ConvertDanmuSegment(0, reply)) << reply;
    }
    for (const char* reply : {"[]", "7", R"({"segment_span": "1", "segment_index": {}, "lead_barrage": {"type": "text"}})",
                              R"({"segment_span": "1", "segment_index": {"a": {"segment_name": {}}}})"}) {
        // Here values have the wrong type, and the index parser throws where the segment converter
        // still just fails. A caller of ParseDanmuIndex has to expect both.
        EXPECT_THROW(ParseDanmuIndex(reply), Json::Exception) << reply;
        EXPECT_FALSE(ConvertDanmuSegment(0, reply)) << reply;
    }
    // One bad comment fails the whole segment. A list that is null fails too, unlike the empty
    // list above.
    for (const char* list :
         {"{}", "null", "[null]", "[7]", R"([{"is_op": "1"}])", R"([{"content": []}])", R"([{"relate_sku_info": [1]}])"})
        EXPECT_FALSE(ConvertDanmuSegment(0, std::string(R"({"barrage_list": )") + list + '}')) << list;
}

TEST(DanmuProtocolTest, WithoutAnIndexSegmentsLastThirtySeconds) {
    // The duration is rounded up: 65,000 needs a third segment that runs to 90,000, past the end,
    // while 60,000 is exactly two.
    EXPECT_THAT(Describe(ConstructDanmuSegments(65000)),
                ElementsAre("0 30000 t/v1/0/30000", "30000 60000 t/v1/30000/60000", "60000 90000 t/v1/60000/90000"));
    EXPECT_EQ(ConstructDanmuSegments(60000).size(), 2u);
}

}  // namespace
