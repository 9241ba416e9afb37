/*
 * Three goals for the comments that fly over a video. kSegment sets the conversion of a server's
 * reply against plain JSON parsing and writing of the same data, kPicture a play with 300 costly
 * comments against one with none, and kDrag the dragging of a border amid 40 minutes of comments
 * against one minute. The last two drive a whole Stage under a frozen clock and check after the
 * timed loop that the expected comments were on the screen, since an empty picture would be quick
 * for the wrong reason.
 */
#include "Benchmarks/Goals.h"
#include "Client/LQ/Servers.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Viduvade/Control.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Client/Viduvade/TestPicture.h"
#include "Host/Examples/Stage.h"
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Services/Json.h"

#include <json/json.h>

namespace {

// A segment of a much-watched video, with its comments in no order.
const std::string& Reply() {
    // Built on the first call and kept, so both sides of the goal read the same text and neither
    // pays for making it in its timed loop.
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
            // Scatters the times over 30 seconds: 0, 7919, 15838, 23757, then 31676 wraps to 1676.
            // 7919 and 30'000 share no factor, so the 5000 times all differ.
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
    // Converted and parsed once, outside the loop. The reference then does only what no conversion
    // can avoid: parse the input and write a document of the output's shape.
    const Json::Value document = *ParseJson(*ConvertDanmuSegment(0, reply));
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    for (auto _ : state) {
        Json::Value root;
        reader->parse(reply.data(), reply.data() + reply.size(), &root, nullptr);
        benchmark::DoNotOptimize(Json::writeString(Json::StreamWriterBuilder(), document));
    }
}

// One picture of a play whose server sends this many comments, all as costly as can be.
template <int Count>
void PlayWithComments(benchmark::State& state) {
    Standin::FreezeClock();
    Stage stage;
    Standin::Serve("https://danmu.example/segment/", [](const LQ::Request&) {
        std::string text;
        for (int i = 0; i < 1000; ++i) text += "[微笑]aщא好";
        Json::Value reply;
        // Set explicitly, so that with a Count of 0 the reply still holds an empty array instead
        // of lacking the member.
        reply["barrage_list"] = Json::arrayValue;
        for (int i = 0; i < Count; ++i) {
            Json::Value& comment = reply["barrage_list"].append({});
            // Spreads the comments evenly over 30 seconds: with a Count of 300 there is one every
            // 100 ms. With 0 the loop has no turn, so nothing is divided by zero.
            comment["time_offset"] = std::to_string(i * 30'000 / Count);
            comment["content"] = text;
        }
        return Standin::ServerAnswer{WriteJson(reply)};
    });
    stage.Play(kFirstEpisode);
    GetDanmukuController()->SendVodDanmu(L"a0012", L"mountains", {.text = L"[微笑]"});
    stage.Advance(4000);
    for (auto _ : state) {
        Standin::RepaintVideo();
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
    // With a Count of 0 up to two comments may show, which leaves room for the one sent above;
    // with 300 there must be more than two.
    if ((DanmuRenderer::Get().GetShown().size() > 2) != (Count > 0)) state.SkipWithError("other comments than expected");
}

// One picture while the window's border is dragged, amid so many minutes of a much-watched video.
template <int Minutes>
void DragBorder(benchmark::State& state) {
    Standin::FreezeClock();
    Stage stage;
    stage.Play(kFirstEpisode);
    for (int minute = 0; minute < Minutes; ++minute) {
        Json::Value segment;
        for (int i = 0; i < 2000; ++i) {
            Json::Value& comment = segment["barrage_list"].append({});
            // 2000 comments 30 ms apart fill one minute, so the minutes join without a gap: minute
            // 1 runs from 60'000 to 119'970.
            comment["time_offset"] = minute * 60'000 + i * 30;
            comment["content"] = "这一段的配乐太好听了";
        }
        business::SendDanmuData(WriteJson(segment));
    }
    // Half of Minutes * 60'000, the middle of the comments: 1'200'000 for 40 minutes.
    ZV_GetMainMediaCtrl()->SeekToTime(Minutes * 30'000);
    stage.Advance(1000);
    HWND window = nullptr;
    stage.Model().GetHwnd(&window);
    RECT place;
    GetWindowRect(window, &place);
    for (auto _ : state) {
        // Flips one bit of the right edge, so the width changes by two pixels and back, and each
        // turn is a real change of size.
        place.right ^= 2;
        SetWindowPos(window, nullptr, 0, 0, Width(place), Height(place), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
    if (DanmuRenderer::Get().GetShown().size() < 10) state.SkipWithError("no comments");
}

const Goal kDrag("danmu-drag-border", DragBorder<40>, DragBorder<1>, 1.3);
const Goal kPicture("danmu-picture", PlayWithComments<300>, PlayWithComments<0>, 2);
const Goal kSegment("danmu-segment", ConvertSegment, ParseAndWrite, 1.3);

}  // namespace
