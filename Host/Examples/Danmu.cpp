// The danmu server with the comments on the series, and the emoji, roles and colours for the user's own.
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

#include <cairo.h>
#include <json/value.h>

#include <cmath>

using namespace Danmuku::InterAction;

namespace {

// One segment holds 30,000 / 750 = 40 comments.
constexpr int kSegmentMs = 30'000, kCommentMs = 750;

// clang-format off
constexpr const char* kComments[] = {
    "来了来了", "这里的云海太美了", "二刷报到", "配乐一响就起鸡皮疙瘩", "好想去一次", "摄影师辛苦了", "前方高能", "每一帧都是壁纸",
    "我的家乡！", "下饭纪录片", "海拔四千米还能走这么快", "哈哈哈哈哈", "旁白的声音真好听", "一个人看的举手", "治愈", "已加入旅行清单",
    "去年走过这条路", "字幕好评", "山就在那里", "这个转场绝了", "陪爸妈一起看", "666", "看得我想辞职去爬山",
};
// An empty entry leaves a comment without a style. The 17 styles and 23 texts repeat at different
// lengths, so the same text comes back in another style.
constexpr const char* kCommentStyles[] = {
    "", "", R"({"color": "FFD25A"})", "", "", "", R"({"color": "7FE0FF"})", "", "", R"({"color": "FF8FA3", "position": 5})",
    "", "", "", R"({"color": "9CF29C"})", "", "", R"({"position": 6})",
};
// clang-format on

std::string LastNameOf(const std::string& url) {
    return url.substr(url.rfind('/') + 1);
}

// Finds the episode by the last part of the URL and lists its segments, whose names lead the
// player to AnswerSegment. An unknown episode gets a 404.
Standin::ServerAnswer AnswerIndex(const LQ::Request& request) {
    const auto episode = std::ranges::find(GetEpisodes(), FromUtf8(LastNameOf(request.url)), &Episode::vid);
    if (episode == GetEpisodes().end()) return {.status = 404};
    Json::Value index;
    index["segment_span"] = std::to_string(kSegmentMs);
    index["check_up_time"] = "0";
    index["lead_barrage"]["content"] = "一起来看《" + ToUtf8(episode->subtitle) + "》";
    // The last segment may reach past the end: 70 seconds give starts at 0, 30000 and 60000, the
    // last one named "t/v1/60000/90000".
    for (int start = 0; start < episode->duration * 1000; start += kSegmentMs) {
        Json::Value& segment = index["segment_index"][std::to_string(start)];
        segment["segment_start"] = std::to_string(start);
        segment["segment_name"] = "t/v1/" + std::to_string(start) + '/' + std::to_string(start + kSegmentMs);
    }
    return {business::GetStringFromJsonNode(index)};
}

// A segment's name closes with its end.
Standin::ServerAnswer AnswerSegment(const LQ::Request& request) {
    // For a URL that ends in 60000 the loop runs from 30000 to 59250.
    const int end = TextToInt(LastNameOf(request.url).c_str());
    // Hashing the whole URL lets episodes differ at the same time, while a segment asked for again
    // in the same run gets the same comments.
    const size_t seed = std::hash<std::string>()(request.url);
    Json::Value segment;
    for (int time = end - kSegmentMs; time < end; time += kCommentMs) {
        // Counts from the start of the video rather than of the segment, so ids do not repeat
        // across segments.
        const size_t number = static_cast<size_t>(time / kCommentMs);
        Json::Value& comment = segment["barrage_list"].append({});
        comment["id"] = std::to_string(number);
        // Shifts each comment within its own 750 ms, which keeps them in order of time. Number 40
        // starts at 30000 and moves by 40 * 271 % 750 = 340, to 30340.
        comment["time_offset"] = std::to_string(time + static_cast<int>(number * 271 % kCommentMs));
        comment["content"] = kComments[(seed % 100 + number) % std::size(kComments)];
        comment["content_style"] = kCommentStyles[number % std::size(kCommentStyles)];
    }
    return {business::GetStringFromJsonNode(segment)};
}

// One emoji of the picker. Its position in kFaces is also its number in the picture's URL, so
// MakeStyleData and AnswerFace must use the same table.
struct Face {
    const wchar_t* name;
    ARGB color;
    double smile;  // below 0 it is sad
    bool eyesShut, mouthOpen;
    unsigned vipLevel = 0;
};
// clang-format off
constexpr Face kFaces[] = {
    {L"微笑", 0xFFFFD25A, 6, false, false},   {L"大笑", 0xFFFFD25A, 12, true, true},    {L"开心", 0xFFFFD25A, 10, false, true},
    {L"满足", 0xFFFFD25A, 6, true, false},    {L"发呆", 0xFFFFD25A, 0, false, false},   {L"睡觉", 0xFFC9D6FF, 0, true, false},
    {L"难过", 0xFFFFD25A, -6, false, false},  {L"大哭", 0xFF8FD3FF, -9, true, true},    {L"生气", 0xFFFF7A5C, -6, false, false},
    {L"害羞", 0xFFFFB3C1, 4, true, false},    {L"惊吓", 0xFFB6E388, -9, false, true},   {L"冷漠", 0xFFC4C9D4, 0, false, false},
    {L"心动", 0xFFFF8FB1, 10, false, true, 1}, {L"得意", 0xFFD2A8FF, 8, true, false, 3}, {L"闪亮", 0xFFFFB02E, 12, true, true, 6},
};
// clang-format on

Standin::ServerAnswer AnswerFace(const LQ::Request& request) {
    // A negative number turns into a huge size_t, so the one comparison below rejects it too.
    const auto index = static_cast<size_t>(TextToInt(LastNameOf(request.url).c_str()));
    if (index >= std::size(kFaces)) return {.status = 404};
    return {DrawPng({72, 72}, [&face = kFaces[index]](cairo_t* context) {
        SetSourceColor(context, face.color);
        cairo_arc(context, 36, 36, 32, 0, 2 * M_PI);
        cairo_fill(context);
        SetSourceColor(context, 0xFF4A3222);
        cairo_set_line_width(context, 4);
        cairo_set_line_cap(context, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(context, CAIRO_LINE_JOIN_ROUND);
        for (const double x : {25, 47}) {
            // A shut eye is a flat stroke 8 wide, an open one an upright stroke 6 high.
            cairo_move_to(context, face.eyesShut ? x - 4 : x, face.eyesShut ? 29 : 26);
            cairo_rel_line_to(context, face.eyesShut ? 8 : 0, face.eyesShut ? 0 : 6);
        }
        // Stroking also clears the path, so the mouth's fill below does not take in the eyes.
        cairo_stroke(context);
        // The corners move against the bend to keep the mouth centred. A smile of 12 starts at y
        // 42 and pulls down towards 57.6; one of -6 starts at 51 and pulls up towards 43.2.
        cairo_move_to(context, 24, 48 - face.smile / 2);
        cairo_rel_curve_to(context, 5, face.smile * 1.3, 19, face.smile * 1.3, 24, 0);
        if (face.mouthOpen) {
            cairo_close_path(context);
            // Preserves the path, since the stroke below still has to outline the open mouth.
            cairo_fill_preserve(context);
        }
        cairo_stroke(context);
    })};
}

Standin::ServerAnswer AnswerSparkle(const LQ::Request&) {
    return {DrawPng({10, 10}, [](cairo_t* context) {
        SetSourceColor(context, 0xFFFFFFFF);
        cairo_arc(context, 5, 5, 4, 0, 2 * M_PI);
        cairo_fill(context);
    })};
}

// Level 0 is open to everyone and has no badge; level 3 gets the badge "V3".
RequireVipDegree ForLevel(unsigned level) {
    return {level, level == 0 ? L"" : BadgeUrl(FormatText(L"V%d", level), {54, 36})};
}

// Builds the emoji, roles and colours that the style and emoji pickers offer, each with the level
// it requires.
std::shared_ptr<InterActionData> MakeStyleData() {
    EmojiData emoji{.normalLimitedNum = 3, .vipLimitedNum = 6};
    for (const Face& face : kFaces) {
        // The pointer difference is the face's index, which AnswerFace reads back from the URL.
        emoji.emojiListData.push_back({FormatText(L"[%s]", face.name),
                                       FormatText(L"https://danmu.example/emoji/%d", &face - kFaces), ForLevel(face.vipLevel)});
    }

    RoleData roles{.roleTitleName = L"角色弹幕"};
    for (const auto& [name, level] :
         {std::pair(L"向导", 0), {L"采药人", 0}, {L"牧民", 0}, {L"摄影师", 1}, {L"队长", 3}, {L"雪豹", 6}}) {
        // The size is taken before the push, so the ids run from role1 to role6.
        roles.roleListData.push_back({.roleId = FormatText(L"role%d", roles.roleListData.size() + 1),
                                      .roleItemName = name,
                                      .rolePicUrl = PortraitUrl(name),
                                      .roleHeadPicUrl = PortraitUrl(name),
                                      .requireVipDegree = ForLevel(level),
                                      .roleType = 1});
    }

    // Equal start and end make a plain colour. The entries with a level are the gradients, and
    // they go to the list for members.
    constexpr struct {
        const wchar_t *id, *name;
        uint32_t start, end;
        unsigned vipLevel = 0;
    } kColors[] = {
        {L"white", L"雪白", 0xFFFFFF, 0xFFFFFF},     {L"red", L"朱红", 0xFF6B6B, 0xFF6B6B},
        {L"yellow", L"明黄", 0xFFD25A, 0xFFD25A},    {L"green", L"草绿", 0x7BE07B, 0x7BE07B},
        {L"blue", L"天蓝", 0x6EC6FF, 0x6EC6FF},      {L"violet", L"丁香", 0xC9A0FF, 0xC9A0FF},
        {L"dawn", L"朝霞", 0xFF6F3C, 0xF0A030, 1},   {L"glacier", L"冰川", 0x39A9F0, 0x7C86FF, 1},
        {L"meadow", L"草甸", 0x86C232, 0x22B48A, 3}, {L"dusk", L"暮色", 0xF0609E, 0x9A6BFF, 5},
        {L"aurora", L"极光", 0x1FC79B, 0xC060F5, 7},
    };
    ColorData colors;
    // Structured bindings follow the order of the fields above, so a new field has to be added in
    // both places.
    for (const auto& [id, name, start, end, vipLevel] : kColors) {
        (vipLevel > 0 ? colors.vipOnlyColorData : colors.normalColorData)
            .push_back({.colorId = id,
                        .colorItemName = name,
                        .requireVipDegree = ForLevel(vipLevel),
                        .gradientColor = {start, end},
                        .color = start,
                        .animationElementUrl = vipLevel == 7 ? L"https://danmu.example/sparkle" : L""});
    }
    return std::make_shared<InterActionData>(std::make_shared<ColorData>(colors), std::make_shared<RoleData>(roles),
                                             std::make_shared<EmojiData>(emoji));
}

// The URL patterns must end in what the answers parse: the episode's vid for the index, the
// segment's end for a segment. The emoji and sparkle addresses must match those in MakeStyleData.
const AddToWorld world([] {
    for (const wchar_t* name : {L"IsNewDanmuEnable", L"IsRaceHorseEnable", L"IsDanmuPreDownloadEnable"})
        Standin::SetAnswer(name, true);
    Standin::SetAnswer(L"Delivered/Deployment/WebDomain", L"https://videos.example");
    AddServerKey(L"VOD_DANMU_REQUEST", "https://danmu.example/index/%s", AnswerIndex);
    AddServerKey(L"VOD_DANMU_SEGMENT_REQUEST", "https://danmu.example/segment/%s/%s", AnswerSegment);
    Standin::Serve("https://danmu.example/emoji/", AnswerFace);
    Standin::Serve("https://danmu.example/sparkle", AnswerSparkle);
    Standin::SetDanmuStyleData(MakeStyleData());
});

const AddScenes scenes{
    {"danmu", "comments cross the video",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Advance(8000);
         // Eight seconds cover ten whole slots of 750 ms, so five comments on screen at once are
         // within reach. The desktop is composed before each count, which is then taken from a
         // fresh frame.
         stage.WaitUntil("several comments", [] {
             Standin::ComposeDesktop();
             return DanmuRenderer::Get().GetShown().size() >= 5;
         });
     }},
};

}  // namespace
