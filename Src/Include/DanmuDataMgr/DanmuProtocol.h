// What the danmu server answers, and what the renderer gets of it. The index of a video lists its time segments; a segment
// holds the comments of its time. Texts are UTF-8 and times are milliseconds. Any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct DanmuSegmentInfo {
    enum class State { Idle, Requesting, Received, FromCache };

    int start = -1, end = -1;
    std::string name{};
    State state = State::Idle;
    std::string document{};  // once it is received

    bool Contains(int position) const { return start <= position && position < end; }
};
using DanmuSegments = std::vector<std::shared_ptr<DanmuSegmentInfo>>;  // by their start

// The highlighted comment with which the danmu of a video begin.
struct DanmuLeadBarrageInfo {
    std::string content{};
    int type = 0;
    std::string leftIconUrl{}, rightIconUrl{};
    int activityType = 0;
    std::string activityUrl{}, backColor{}, contentStyle{};
    std::vector<std::string> backGradientColors{};
};

struct DanmuIndex {
    DanmuSegments segments{};
    DanmuLeadBarrageInfo lead{};
    std::optional<int64_t> updateTime{};  // when the comments last changed, in seconds since 1970
};

// Empty for a reply of any other shape. An index with a member of the wrong kind throws the JSON library's exception.
std::optional<DanmuIndex> ParseDanmuIndex(std::string_view reply);
std::optional<std::string> ConvertDanmuSegment(int time, std::string_view reply);

// The segments that the server usually has for a video of that length.
DanmuSegments ConstructDanmuSegments(int duration);

std::string WriteLeadBarrage(const DanmuLeadBarrageInfo& lead);
