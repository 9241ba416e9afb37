/*
 * Translates between the server's JSON and the program's own types and documents. An index reply
 * becomes sorted segments and a lead barrage; a segment reply is cut to a limit, has each comment
 * converted to a fixed set of members, and is written out as one document in order of time. When
 * the server gives no index, segments can be constructed from the duration alone.
 * ConvertDanmuSegment turns JSON exceptions into an empty result, while ParseDanmuIndex lets them
 * through to its caller.
 */
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"

#include "Client/Scribo/Log.h"
#include "Src/Include/Services/Json.h"

#include <algorithm>
#include <cfloat>
#include <climits>
#include <ranges>

// A member of the wrong kind spoils the whole reply, so members are read with the JSON library's own conversions, which throw.
namespace {

// The server writes long numbers as texts.
int64_t ReadDecimal64(const Json::Value& text) {
    // A missing member reads as an empty text and gives 0, and "12abc" gives 12. An array or
    // object throws in asString.
    return std::strtoll(text.asString().c_str(), nullptr, 10);
}

int NearestInt(int64_t number) {
    // Limits instead of wrapping: 3,000,000,000 becomes 2,147,483,647.
    return static_cast<int>(std::clamp<int64_t>(number, INT_MIN, INT_MAX));
}

DanmuLeadBarrageInfo ReadLeadBarrage(const Json::Value& root) {
    const Json::Value& lead = root["lead_barrage"];
    // Missing members become empty texts and zeros. Note that content_style comes from the root,
    // not from lead_barrage.
    DanmuLeadBarrageInfo info{.content = lead["content"].asString(),
                              .type = lead["type"].asInt(),
                              .leftIconUrl = lead["left_icon_url"].asString(),
                              .rightIconUrl = lead["right_icon_url"].asString(),
                              .activityType = lead["activity_type"].asInt(),
                              .activityUrl = lead["activity_url"].asString(),
                              .backColor = lead["back_color"].asString(),
                              .contentStyle = root["content_style"].asString()};
    for (const Json::Value& color : JsonItems(lead, "back_gradient_color")) {
        // Unlike the members above, a colour of the wrong kind is skipped and does not spoil the
        // reply.
        if (color.isString()) info.backGradientColors.push_back(color.asString());
    }
    return info;
}

// Every comment costs hundreds of bytes from its reading on, even if "{}" is all that the server sends of it, so those beyond
// the limit never reach the JSON library. They are what stands between two commas, two brackets deep. Nothing behind them counts.
std::string KeepFirstComments(std::string_view reply) {
    constexpr size_t kMostComments = 20'000;
    size_t depth = 0, count = 0;
    for (size_t i = 0; i < reply.size(); ++i) {
        switch (reply[i]) {
            // Skips a whole string, so that commas and brackets in a comment's text do not count.
            // A backslash also skips the character behind it, so an escaped quote does not end the
            // string.
            case '"':
                while (++i < reply.size() && reply[i] != '"') i += reply[i] == '\\';
                break;
            case '[':
            case '{':
                // Each container at this depth counts from zero, so members of an earlier list or
                // object do not use up the limit.
                if (++depth == 2) count = 0;
                break;
            case ']':
            case '}': --depth; break;
            case ',':
                // The comma that completes the limit is where the text is cut, and the added
                // brackets close the list and the root. With a limit of 2,
                // {"barrage_list":[{},{},{}]} would be cut at its second comma and become
                // {"barrage_list":[{},{}]}.
                if (depth != 2 || ++count < kMostComments) break;
                LogWarning(L"of the comments of a segment only the first {} are kept", kMostComments);
                return std::string(reply.substr(0, i)) + "]}";
        }
    }
    return std::string(reply);
}

// How a member of a comment becomes the member of the same name in the document.
void ToText(Json::Value& value) {
    // Null becomes an empty text and a number its digits; an array or object throws.
    if (!value.isString()) value = value.asString();
}
void ToInteger(Json::Value& value) {
    value = value.asInt();
}
void DecimalToInteger(Json::Value& value) {
    value = NearestInt(ReadDecimal64(value));
}
void DecimalToInteger64(Json::Value& value) {
    value = Json::Int64{ReadDecimal64(value)};
}
void ToScore(Json::Value& value) {
    // Limited before the cast, since casting a double outside the range of float is undefined.
    value = static_cast<float>(std::clamp<double>(value.asDouble(), -FLT_MAX, FLT_MAX));
}
void ToGoods(Json::Value& value) {
    constexpr int kMostGoods = 20;
    // Starts as null and turns into an array with the first append, so a comment without goods
    // gets null here, not an empty array.
    Json::Value list;
    // Anything but an array is replaced by the null value, which has no items to walk over.
    for (const Json::Value& read : (value.isArray() ? value : Json::Value::nullSingleton()) | std::views::take(kMostGoods)) {
        Json::Value& goods = list.append({});
        for (const char* name : {"sku_type", "sku_relate_id", "sku_ds_id"}) goods[name] = Json::Int64{ReadDecimal64(read[name])};
    }
    value = std::move(list);
}

// The table of these is sorted by name so that ConvertComment can walk it in step with a comment's
// members. An entry out of order would cost only speed, as the lookup by name takes over where the
// walk stops.
struct CommentField {
    const char* name;
    void (*convert)(Json::Value& value);
};
// clang-format off
constexpr CommentField kCommentFields[] = {  // by name, as the JSON library keeps members
    {"bubble_head", ToText},               {"bubble_id", ToText},                 {"bubble_level", ToText},
    {"content", ToText},                   {"content_score", ToScore},            {"content_style", ToText},
    {"create_time", DecimalToInteger64},   {"data_key", ToText},                  {"head_url", ToText},
    {"hot_type", ToInteger},               {"id", ToText},                        {"is_op", ToInteger},
    {"nick", ToText},                      {"relate_sku_info", ToGoods},          {"report_like_score", ToInteger},
    {"rick_type", ToInteger},              {"show_like_type", ToInteger},         {"show_weight", ToInteger},
    {"time_offset", DecimalToInteger},     {"track_type", ToInteger},             {"up_count", DecimalToInteger},
    {"user_vip_degree", ToInteger},        {"vuid", ToText},
};
// clang-format on

// In place, since a segment has thousands of comments.
void ConvertComment(Json::Value& comment) {
    // A null has to be refused here, since the next line would turn it into an object without
    // complaint.
    if (!comment.isObject()) Json::throwRuntimeError("a comment is no object");
    // The server's own create_time is replaced by the still unconverted time_offset. Each is then
    // converted by its own rule, to 64 bits and to int. The const access reads a missing
    // time_offset as null.
    comment[Json::StaticString("create_time")] = std::as_const(comment)["time_offset"];
    // The usual comment has exactly these members, and one walk finds them all.
    std::span<const CommentField> fields = kCommentFields;
    // Say a comment has an extra member foo between data_key and head_url. The walk converts
    // everything up to data_key and stops at foo, where head_url was expected; the loop below then
    // converts the fields from head_url on.
    for (auto member = comment.begin(); member != comment.end() && !fields.empty(); ++member, fields = fields.subspan(1)) {
        const char *end = nullptr, *const name = member.memberName(&end);
        if (std::string_view(name, end) != fields.front().name) break;
        fields.front().convert(*member);
    }
    // Looking up a missing member creates it as null, and the conversion makes that an empty text,
    // a zero or, for the goods, null.
    for (const CommentField& field : fields) field.convert(comment[Json::StaticString(field.name)]);
    // All known members exist by now, so an equal count proves that there are no others. Otherwise
    // the known ones are moved to a new object and the rest is dropped.
    if (comment.size() == std::size(kCommentFields)) return;

    Json::Value known;
    for (const CommentField& field : kCommentFields) known[Json::StaticString(field.name)] = std::move(comment[field.name]);
    comment = std::move(known);
}

}  // namespace

// Gives nothing if the reply is not JSON or lacks the span or the segment object. Members of the
// wrong kind throw a Json::Exception, which the caller must catch.
std::optional<DanmuIndex> ParseDanmuIndex(std::string_view reply) {
    const std::optional<Json::Value> root = ParseJson(reply);
    if (!root) return {};
    if (!root->isMember("segment_span")) {
        LogError(L"segment_span is not member of root");
        return {};
    }
    const Json::Value& segments = (*root)["segment_index"];
    if (!segments.isObject()) return {};

    DanmuIndex index{.lead = ReadLeadBarrage(*root)};
    // Kept in 64 bits so that start + span cannot overflow before it is limited: 2,147,480,000 +
    // 30,000 ends at INT_MAX.
    const int64_t span = NearestInt(ReadDecimal64((*root)["segment_span"]));
    for (const Json::Value& segment : segments) {
        if (!segment.isObject()) continue;
        const int start = NearestInt(ReadDecimal64(segment["segment_start"]));
        index.segments.push_back(std::make_shared<DanmuSegmentInfo>(
            DanmuSegmentInfo{.start = start, .end = NearestInt(start + span), .name = segment["segment_name"].asString()}));
    }
    // Looking ahead takes the following entries of the list as the next ones to play, so the order
    // matters.
    std::ranges::sort(index.segments, {}, &DanmuSegmentInfo::start);
    // Without a text here updateTime stays empty, and the caller then does not allow caching
    // ahead.
    if (const Json::Value& time = (*root)["check_up_time"]; time.isString()) index.updateTime = ReadDecimal64(time);
    return index;
}

// The time does not select or shift any comment. It is only written to the end of the document in
// seconds, so 61,500 becomes 61.5.
std::optional<std::string> ConvertDanmuSegment(int time, std::string_view reply) try {
    std::optional<Json::Value> root = ParseJson(KeepFirstComments(reply));
    if (!root) return {};
    // The access is const because the other operator[] would create the missing member, and the
    // message below could no longer tell the two cases apart.
    if (!std::as_const(*root)["barrage_list"].isArray()) {
        LogError(root->isMember("barrage_list") ? L"barrage_list not Array" : L"barrage_list is not member of root");
        return {};
    }
    // Each comment is written while it is at hand; sorting the values themselves would scatter them over the memory.
    std::vector<std::pair<int, std::string>> byTime;
    for (Json::Value& read : (*root)["barrage_list"]) {
        // Moved out of the list, so the memory of each comment is released as soon as its text is
        // written.
        Json::Value comment = std::move(read);
        ConvertComment(comment);
        byTime.emplace_back(comment["time_offset"].asInt(), WriteIndentedJson(comment));
    }
    // Stable, so comments with the same time_offset keep the server's order.
    std::ranges::stable_sort(byTime, {}, [](const auto& entry) { return entry.first; });

    // The same bytes as the JSON library writes for the whole document.
    std::string document = "{\n\t\"barrage_list\" : ";
    const char* separator = "\n\t[";
    for (const auto& [offset, comment] : byTime) {
        // The first comment gets the opening bracket and the later ones a comma, because exchange
        // returns the old separator and leaves the comma for the next round.
        document += std::exchange(separator, ",");
        // Every line of a comment is indented by two more tabs, to fit its depth in the document.
        for (const auto line : std::views::split(comment, '\n')) document.append("\n\t\t").append(line.data(), line.size());
    }
    document.append(byTime.empty() ? "null" : "\n\t]").append(",\n\t\"time\" : ").append(WriteJson(time / 1000.0)).append("\n}");
    return document;
} catch (const Json::Exception&) {
    LogError(L"ParseVodDanmuSegmentData exception");
    return {};
}

DanmuSegments ConstructDanmuSegments(int duration) {
    constexpr int kSpan = 30'000;
    DanmuSegments segments;
    for (int start = 0, end = 0; start < duration; start = end) {
        // A duration of 70,000 gives 0 to 30,000, 30,000 to 60,000 and 60,000 to 90,000, so the
        // last segment may reach beyond the end. Near INT_MAX the end is limited to that value,
        // which also ends the loop. A duration of 0 or less gives no segments.
        end = NearestInt(int64_t{start} + kSpan);
        const std::string name = "t/v1/" + std::to_string(start) + '/' + std::to_string(end);
        segments.push_back(std::make_shared<DanmuSegmentInfo>(DanmuSegmentInfo{start, end, name}));
    }
    return segments;
}

std::string WriteLeadBarrage(const DanmuLeadBarrageInfo& lead) {
    Json::Value danmu;
    danmu["is_first_danmu"] = 1;
    danmu["content"] = lead.content;
    danmu["type"] = lead.type;
    danmu["left_icon_url"] = lead.leftIconUrl;
    danmu["right_icon_url"] = lead.rightIconUrl;
    danmu["activity_type"] = lead.activityType;
    danmu["activity_url"] = lead.activityUrl;
    danmu["back_color"] = lead.backColor;
    danmu["content_style"] = lead.contentStyle;
    // Access creates the member, so without colours it is still written, as null.
    Json::Value& colors = danmu["back_gradient_color"];
    for (const std::string& color : lead.backGradientColors) colors.append(color);
    return WriteIndentedJson(danmu);
}
