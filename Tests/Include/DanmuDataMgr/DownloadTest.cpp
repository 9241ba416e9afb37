/*
 * Runs the comment downloader against a local HTTP server and checks which paths it asks for,
 * when, and what it hands to the renderer. The server answers on its own threads and notes each
 * path under a lock, while the downloader's callbacks count indexes and queue deliveries on the
 * main thread. A test scripts faults with Spoil, asks for a video and then for segments, moves the
 * clock with Advance and compares the paths. Since requests are real and only timers follow the
 * clock, a test has to wait for requests to end before it advances to a retry. The second fixture
 * adds fetching ahead into a cache on disk.
 */
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Danmu.h"
#include "Src/Include/DanmuDataMgr/DanmuDataMgr.h"
#include "Src/Include/Services/Json.h"
#include "Tests/Desktop.h"
#include "Tests/HttpServer.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>

#include <filesystem>

using Standin::PumpUntil;
using Standin::SetAnswer;
using Standin::TakeRecords;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// In milliseconds: 30 segments of 30 seconds make 900,000, and segment i covers i * 30,000 up to
// the start of the next.
constexpr int kSpan = 30'000, kSegments = 30, kDuration = kSpan * kSegments;

// Every video has segments "s0", "s1" and so on, each with one comment that tells its path.
class DanmuDownloadTest : public DesktopTest, private IDanmuDataRequestCallback {
protected:
    // Hangs holds the answer back until Release, Status sends 404, Nonsense an empty object and
    // WrongKind an array. The last two differ for an index: the empty object simply fails to
    // parse, while the array makes ParseDanmuIndex throw.
    enum class Fault { None, Hangs, Status, Nonsense, WrongKind };

    DanmuDownloadTest() {
        SetAnswer(L"IsNewDanmuEnable", true);
        SetAnswer(L"Delivered/Deployment/WebDomain", L"https://videos.example");
        SetAnswer(L"ServerUrl/VOD_DANMU_REQUEST", m_server.Url("/%s"));
        // An index address takes one part and a segment address two. Answer tells them apart by
        // that second slash.
        SetAnswer(L"ServerUrl/VOD_DANMU_SEGMENT_REQUEST", m_server.Url("/%s/%s"));
        m_server.Get("/.*", [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); });
    }
    ~DanmuDownloadTest() override {
        // The downloader goes first, so that no callback reaches a fixture that is being taken
        // apart. Release then frees handlers that still hang, which would otherwise keep their
        // server threads waiting.
        danmu.reset();
        Release();
        Advance(0);
    }

    // For the next requests of that path.
    void Spoil(const std::string& path, std::deque<Fault> faults) {
        const std::lock_guard guard(m_lock);
        // Replaces what was left for the path. Each request uses up one fault from the front, and
        // once none is left the answers are good: {Hangs, Status} holds the first, refuses the
        // second and serves the third.
        m_faults[path] = std::move(faults);
    }
    void Release() {
        const std::lock_guard guard(m_lock);
        // Never taken back within a test: a Hangs that is met after this no longer waits.
        m_isReleased = true;
        m_released.notify_all();
    }

    void Start(const wchar_t* vid) {
        // Waits for one more index than before and not for a total, so it also works for a second
        // video. The path of the index is then dropped, leaving later checks with segments only.
        const int before = indexes;
        danmu->Request(vid);
        ASSERT_TRUE(PumpUntil([&] { return indexes > before; }));
        Asked(1);
    }
    // What the renderer gets for that position.
    std::string Fetch(int position, bool seek = false) {
        // Returns the oldest delivery, which can belong to an earlier request that was still under
        // way.
        danmu->RequestSegment(kDuration, position, seek);
        return NextDelivery();
    }
    std::string NextDelivery() {
        if (!PumpUntil([&] { return !delivered.empty(); })) return "nothing";
        const std::string first = delivered.front();
        delivered.pop_front();
        return first;
    }
    // The paths since the last call, once there are that many.
    std::vector<std::string> Asked(size_t count) {
        // The result is ignored on purpose: after a timeout the caller gets the shorter list, and
        // its comparison shows what is missing.
        PumpUntil([&] {
            const std::lock_guard guard(m_lock);
            return m_asked.size() >= count;
        });
        const std::lock_guard guard(m_lock);
        return std::exchange(m_asked, {});
    }
    std::vector<std::string> AskedSoFar() {
        Settle();
        return Asked(0);
    }
    // Until the downloader has dealt with the ends of that many requests.
    void WaitForEnds(size_t count) {
        size_t ends = 0;
        ASSERT_TRUE(PumpUntil([&] {
            for (const std::wstring& report : TakeRecords(L"ReportHttpCgiRequestStatus"))
                ends += report.find(L"/|") == report.npos;
            return ends >= count;
        }));
        // One look can find several reports at once, so more ends than expected fail here.
        EXPECT_EQ(ends, count);
        Settle();
    }
    httplib::Request LastRequest() {
        const std::lock_guard guard(m_lock);
        return m_lastRequest;
    }
    std::filesystem::path Cache() const { return NativePath(GetAppDataPath() + L"danmu_cache_dir"); }

    // Optional, so that a test can end the downloader while requests are under way. The cast has
    // to stand inside the class because the interface is a private base.
    std::optional<CDanmuDataRequest> danmu{static_cast<IDanmuDataRequestCallback&>(*this)};
    int indexes = 0;
    std::deque<std::string> delivered;

private:
    // A request of our own goes the whole way behind whatever was begun before.
    void Settle() {
        // Work that is already due starts its requests now, ahead of ours. The second call deals
        // with whatever their ends have queued.
        Advance(0);
        bool done = false;
        UtilLQ::Network::BeginRequest({.url = m_server.Url("/")}, UtilLQ::Network::CompletionThread::Main,
                                      [&](const auto&) { done = true; });
        PumpUntil([&] { return done; });
        Advance(0);
    }

    void OnRequestIndexFinish() override { ++indexes; }
    void OnRequestSegmentContentFinish(bool success, const std::string& document) override {
        EXPECT_TRUE(IsUserInterfaceThread());
        const Json::Value root = ParseJson(document).value_or(Json::Value());
        // The time is cut to whole seconds, so 12.9 reads as 12. A document that does not parse
        // becomes a null value and reads as " at 0", which fails the comparison without an
        // exception.
        delivered.push_back(
            success ? root["barrage_list"][0]["content"].asString() + " at " + std::to_string(root["time"].asInt()) : "failed");
    }

    void Answer(const httplib::Request& request, httplib::Response& response) {
        if (request.path == "/") return;
        std::unique_lock guard(m_lock);
        // Noted before any wait, so a test can see a request that hangs.
        m_asked.push_back(request.path);
        m_lastRequest = request;
        std::deque<Fault>& faults = m_faults[request.path];
        const Fault fault = faults.empty() ? Fault::None : faults.front();
        if (!faults.empty()) faults.pop_front();
        // Waiting gives up the lock, which lets other requests be answered and lets Release in.
        if (fault == Fault::Hangs) m_released.wait(guard, [this] { return m_isReleased; });
        if (fault == Fault::Status) response.status = 404;

        Json::Value reply;
        // "/v1" has its last slash at 0 and is an index; "/v1/s0" has it at 3 and is a segment.
        if (request.path.rfind('/') > 0) {
            reply["barrage_list"][0]["content"] = request.path;
        } else {
            reply["segment_span"] = std::to_string(kSpan);
            reply["lead_barrage"]["content"] = "lead of " + request.path;
            // Only "/fresh" was updated just now, which makes its comments too new for the cache;
            // the others date from 0.
            reply["check_up_time"] = std::to_string(request.path == "/fresh" ? GetUnixTimeMs() / 1000 : 0);
            for (int i = 0; i < kSegments; ++i) {
                Json::Value& segment = reply["segment_index"][std::to_string(i)];
                segment["segment_start"] = std::to_string(i * kSpan);
                segment["segment_name"] = "s" + std::to_string(i);
            }
        }
        if (fault == Fault::Nonsense) reply = Json::objectValue;
        if (fault == Fault::WrongKind) reply = Json::arrayValue;
        response.set_content(WriteJson(reply), "application/json");
    }

    // Guards the fields from here to m_lastRequest, which the server's threads share with the
    // test.
    std::mutex m_lock;
    std::condition_variable m_released;
    bool m_isReleased = false;
    std::map<std::string, std::deque<Fault>> m_faults;
    std::vector<std::string> m_asked;
    httplib::Request m_lastRequest;
    // Declared last and so destroyed first, while the lock and the condition its handlers use
    // still exist.
    HttpServer m_server;
};

TEST_F(DanmuDownloadTest, EachSegmentIsAskedForOnce) {
    Start(L"v1");
    danmu->SendLeadBarrage();
    EXPECT_THAT(TakeRecords(L"SendInstantDanmuData"), ElementsAre(HasSubstr(L"lead of /v1")));

    // Both positions lie in s0. The second request comes while the first is under way and adds
    // nothing, so the one delivery tells the first position, 1 second.
    danmu->RequestSegment(kDuration, 1000, false);
    EXPECT_EQ(Fetch(2000), "/v1/s0 at 1");
    const httplib::Request request = LastRequest();
    EXPECT_EQ(request.get_header_value("Referer"), "https://videos.example");
    EXPECT_EQ(request.get_header_value("origin"), "https://videos.example");
    EXPECT_EQ(request.get_header_value("Content-Type"), "application/json");

    danmu->RequestSegment(kDuration, 29999, false);
    EXPECT_THAT(delivered, IsEmpty());
    // A seek delivers a segment again from memory, still with the time of its first request.
    // 400,000 / 30,000 is 13.3, hence s13 below, and the end of the video lies in no segment.
    EXPECT_EQ(Fetch(5000, true), "/v1/s0 at 1");
    EXPECT_EQ(Fetch(30000), "/v1/s1 at 30");
    EXPECT_EQ(Fetch(400000, true), "/v1/s13 at 400");
    EXPECT_EQ(Fetch(31000), "/v1/s1 at 30");
    danmu->RequestSegment(kDuration, kDuration, true);
    EXPECT_THAT(AskedSoFar(), ElementsAre("/v1/s0", "/v1/s1", "/v1/s13"));
}

TEST_F(DanmuDownloadTest, NothingIsAskedWithoutTheNewRendererOrAUsableAddress) {
    SetAnswer(L"IsDanmuCustomConstructSegmentEnable", true);
    SetAnswer(L"IsNewDanmuEnable", false);
    danmu->Request(L"v1");
    danmu->RequestSegment(kDuration, 0, true);
    EXPECT_THAT(AskedSoFar(), IsEmpty());

    SetAnswer(L"IsNewDanmuEnable", true);
    SetAnswer(L"IsDanmuRetryTimerEnable", true);
    const CString usable = GetLiveServerUrl(L"VOD_DANMU_REQUEST");
    // The extra %n and %s make the address unusable, so no request goes out. The retry timer runs
    // all the same, and after 1000 ms it finds the address repaired.
    SetAnswer(L"ServerUrl/VOD_DANMU_REQUEST", usable + L"%n%s");
    danmu->Request(L"v1");
    EXPECT_THAT(AskedSoFar(), IsEmpty());
    SetAnswer(L"ServerUrl/VOD_DANMU_REQUEST", usable);
    Advance(1000);
    EXPECT_THAT(Asked(1), ElementsAre("/v1"));
}

TEST_F(DanmuDownloadTest, WithoutAnIndexItMakesUpTheSegments) {
    SetAnswer(L"IsDanmuCustomConstructSegmentEnable", true);
    Spoil("/v1", {Fault::Nonsense});
    danmu->Request(L"v1");
    WaitForEnds(1);
    // A failed index is not announced by itself. The made-up one counts as finished when the first
    // segment is wanted, and 31,000 falls into the one from 30,000 to 60,000.
    EXPECT_EQ(indexes, 0);
    EXPECT_EQ(Fetch(31000), "/v1/t/v1/30000/60000 at 31");
    EXPECT_EQ(indexes, 1);
    danmu->SendLeadBarrage();
    EXPECT_EQ(JsonText(*ParseJson(TakeRecords(L"SendInstantDanmuData").at(0).c_str()), "content"), L"故事精彩纷呈，弹幕注入灵魂");
}

TEST_F(DanmuDownloadTest, ASlowAnswerLosesTheRace) {
    SetAnswer(L"IsRaceHorseEnable", true);
    Spoil("/v1", {Fault::Hangs});
    danmu->Request(L"v1");
    EXPECT_THAT(Asked(1), ElementsAre("/v1"));
    Advance(2999);
    EXPECT_THAT(AskedSoFar(), IsEmpty());
    // Clears the earlier reports, so that the check further down sees just the two second
    // requests; the two first ones still hang.
    TakeRecords(L"ReportHttpCgiRequestStatus");
    Advance(1);
    ASSERT_TRUE(PumpUntil([&] { return indexes == 1; }));

    // The second request asks for the place that play has reached.
    Spoil("/v1/s0", {Fault::Hangs});
    // 29,000 lies in s0, but after the 3000 ms until the second request play is at 32,000, which
    // is in s1.
    danmu->RequestSegment(kDuration, 29000, false);
    EXPECT_THAT(Asked(2), ElementsAre("/v1", "/v1/s0"));
    Advance(3000);
    EXPECT_EQ(NextDelivery(), "/v1/s1 at 32");
    EXPECT_THAT(TakeRecords(L"ReportHttpCgiRequestStatus"), ElementsAre(HasSubstr(L"|1||"), HasSubstr(L"|1|0|")));

    // The losers stay silent, and their segment can be asked for again. A quick answer needs no second request.
    Release();
    EXPECT_EQ(Fetch(10000, true), "/v1/s0 at 10");
    Advance(3000);
    EXPECT_THAT(AskedSoFar(), ElementsAre("/v1/s1", "/v1/s0"));
    EXPECT_THAT(delivered, IsEmpty());
    EXPECT_EQ(indexes, 1);
}

TEST_F(DanmuDownloadTest, AFailedSecondRequestWaitsForTheFirst) {
    SetAnswer(L"IsRaceHorseEnable", true);
    SetAnswer(L"IsDanmuRetryTimerEnable", true);
    Spoil("/v1", {Fault::Hangs, Fault::Status});
    danmu->Request(L"v1");
    Asked(1);
    Advance(3000);
    WaitForEnds(1);
    // Long enough for a retry after the 404, but none may start while the first request can still
    // answer.
    Advance(1000);
    EXPECT_THAT(AskedSoFar(), ElementsAre("/v1"));
    Release();
    EXPECT_TRUE(PumpUntil([&] { return indexes == 1; }));
}

TEST_F(DanmuDownloadTest, TheIndexIsTriedAgainAfterGrowingWaits) {
    SetAnswer(L"IsDanmuRetryTimerEnable", true);
    SetAnswer(L"GetDanmuRetryMaxIntervalTime", 4);
    // Four failures: the waits after the first three are 1, 2 and 4 seconds. The next would exceed
    // the limit of 4, so after the fourth failure even a minute brings no request.
    Spoil("/v1", {Fault::Status, Fault::Nonsense, Fault::Status, Fault::Status});
    danmu->Request(L"v1");
    for (const uint32_t wait : {1000, 2000, 4000}) {
        WaitForEnds(1);
        Advance(wait - 1);
        EXPECT_THAT(AskedSoFar(), ElementsAre("/v1")) << wait;
        Advance(1);
    }
    WaitForEnds(1);
    Advance(60'000);
    EXPECT_THAT(AskedSoFar(), ElementsAre("/v1"));

    // An index of the wrong kind is final: it is not tried again.
    Spoil("/v2", {Fault::WrongKind});
    danmu->Request(L"v2");
    WaitForEnds(1);
    Advance(60'000);
    EXPECT_THAT(AskedSoFar(), ElementsAre("/v2"));
    EXPECT_EQ(indexes, 0);
}

TEST_F(DanmuDownloadTest, ASegmentIsTriedAgainEverySecond) {
    SetAnswer(L"IsDanmuRetryTimerEnable", true);
    Start(L"v1");
    // Uses up the end of the index request, so that the next wait counts the segment alone.
    WaitForEnds(1);
    Spoil("/v1/s0", {Fault::Status, Fault::Nonsense});
    danmu->RequestSegment(kDuration, 4000, false);
    WaitForEnds(1);
    EXPECT_THAT(delivered, IsEmpty());
    Advance(1000);
    // The 404 passed in silence, while an answer without comments is reported as failed. Both are
    // followed by another try, which keeps the position first asked for.
    EXPECT_EQ(NextDelivery(), "failed");
    Advance(1000);
    EXPECT_EQ(NextDelivery(), "/v1/s0 at 4");
}

TEST_F(DanmuDownloadTest, NothingOfThePreviousVideoArrivesInTheNewOne) {
    for (const wchar_t* name : {L"IsRaceHorseEnable", L"IsDanmuRetryTimerEnable", L"IsDanmuPreDownloadEnable"})
        SetAnswer(name, true);
    SetAnswer(L"GetDanmuPreDownloadSegmentCount", 1);
    Spoil("/failing", {Fault::Status});
    // Leaves a retry due in a second, which the next video has to cancel.
    danmu->Request(L"failing");
    WaitForEnds(1);
    Start(L"v1");
    Spoil("/v1/s0", {Fault::Hangs});
    Spoil("/v1/s1", {Fault::Hangs});
    danmu->RequestSegment(kDuration, 0, true);
    Asked(2);
    Spoil("/slow", {Fault::Hangs});
    danmu->Request(L"slow");
    // There is no index for the new video yet, so this must ask for nothing, neither here nor from
    // the segments of v1.
    danmu->RequestSegment(kDuration, 90'000, true);
    EXPECT_THAT(Asked(1), ElementsAre("/slow"));

    Start(L"fresh");
    Release();
    Advance(10'000);
    EXPECT_THAT(AskedSoFar(), IsEmpty());
    EXPECT_EQ(Fetch(0), "/fresh/s0 at 0");
    // Only v1 and fresh count; the index of slow arrived after its video was replaced.
    EXPECT_EQ(indexes, 2);
    EXPECT_FALSE(std::filesystem::exists(Cache()));
}

TEST_F(DanmuDownloadTest, ItMayEndWithRequestsUnderWay) {
    for (const wchar_t* name : {L"IsRaceHorseEnable", L"IsDanmuPreDownloadEnable"}) SetAnswer(name, true);
    Start(L"v1");
    // The loop below pumps no messages, so the request has reached the server but this thread has
    // dealt with no answer when the downloader goes.
    danmu->RequestSegment(kDuration, 0, true);
    while (LastRequest().path == "/v1") std::this_thread::yield();
    danmu.reset();
    Advance(5000);
    AskedSoFar();
    EXPECT_THAT(delivered, IsEmpty());
}

class DanmuCacheTest : public DanmuDownloadTest {
protected:
    DanmuCacheTest() { SetAnswer(L"IsDanmuPreDownloadEnable", true); }

    void StartAndFill(const wchar_t* vid) {
        Start(vid);
        Fetch(0, true);
        // Five requests end: the index, s0 and the three segments fetched ahead, s1 to s3. Start
        // has already taken the path of the index, which leaves four.
        WaitForEnds(5);
        Asked(4);
    }
};

TEST_F(DanmuCacheTest, ASegmentThatWasFetchedAheadNeedsNoRequest) {
    StartAndFill(L"v1");
    EXPECT_EQ(ReadWholeFile(FromUtf8((Cache() / "v1/30000_60000").native()).c_str()),
              ConvertDanmuSegment(30000, R"({"barrage_list": [{"content": "/v1/s1"}]})"));
    // The file was written with the start of its segment as the time, so 30 and not 45 shows that
    // it came from the cache. Moving to s1 shifts the three ahead by one, hence s4.
    EXPECT_EQ(Fetch(45000), "/v1/s1 at 30");
    EXPECT_THAT(TakeRecords(L"ReportDataFromCache"), ElementsAre(L"danmu_pre_download|"));
    WaitForEnds(1);
    EXPECT_THAT(Asked(1), ElementsAre("/v1/s4"));

    // The next video wipes the cache, and its own comments are too new for it.
    Start(L"fresh");
    EXPECT_EQ(Fetch(45000), "/fresh/s1 at 45");
    EXPECT_THAT(AskedSoFar(), ElementsAre("/fresh/s1"));
    EXPECT_FALSE(std::filesystem::exists(Cache()));
}

TEST_F(DanmuCacheTest, ALocalFileWipesItToo) {
    StartAndFill(L"v1");
    danmu->Request(L"");
    EXPECT_THAT(AskedSoFar(), IsEmpty());
    EXPECT_FALSE(std::filesystem::exists(Cache()));
}

TEST_F(DanmuCacheTest, WhatFailedOrWasDamagedComesFromTheServer) {
    Spoil("/v1/s3", {Fault::Nonsense});
    StartAndFill(L"v1");
    SetAnswer(L"IsDanmuPreDownloadEnable", false);
    std::filesystem::resize_file(Cache() / "v1/30000_60000", 20);
    std::filesystem::remove(Cache() / "v1/60000_90000");
    // The index still counts both as cached, so these requests find a file cut short and a missing
    // one and deliver nothing. After that the segments are asked for normally, as the times 31 and
    // 61 show.
    for (const int position : {30'000, 60'000}) danmu->RequestSegment(kDuration, position, false);
    Advance(0);
    EXPECT_THAT(delivered, IsEmpty());
    EXPECT_EQ(Fetch(31'000), "/v1/s1 at 31");
    EXPECT_EQ(Fetch(61'000), "/v1/s2 at 61");
    EXPECT_EQ(Fetch(91'000), "/v1/s3 at 91");
}

TEST_F(DanmuCacheTest, OnlyTwoAreFetchedAtATime) {
    Start(L"v1");
    Spoil("/v1/s1", {Fault::Hangs});
    Spoil("/v1/s2", {Fault::Hangs});
    Fetch(0, true);
    // s0 is wanted now and does not count towards the two; s1 and s2 fill both places, so s3 has
    // to wait for Release.
    EXPECT_THAT(Asked(3), UnorderedElementsAre("/v1/s0", "/v1/s1", "/v1/s2"));
    EXPECT_THAT(AskedSoFar(), IsEmpty());
    Release();
    EXPECT_THAT(Asked(1), ElementsAre("/v1/s3"));
}

TEST_F(DanmuCacheTest, ItLooksFurtherAheadUntilASeek) {
    SetAnswer(L"IsDanmuPreDownloadRequestMoreEnable", true);
    StartAndFill(L"v1");
    const auto furthest = [&](int segment, bool seek, size_t requests) {
        Fetch(segment * kSpan, seek);
        WaitForEnds(requests);
        int last = 0;
        // The number begins after the five characters of "/v1/s".
        for (const std::string& path : Asked(requests)) last = std::max(last, std::stoi(path.substr(5)));
        return last;
    };
    // Playing on widens the reach: 3 segments ahead at s3, 5 at s6 and s9, 7 at s12. A seek to s22
    // puts it back to 3, and at s28 the video ends with s29.
    EXPECT_EQ(furthest(3, false, 3), 6);
    EXPECT_EQ(furthest(6, false, 5), 11);
    EXPECT_EQ(furthest(9, false, 3), 14);
    EXPECT_EQ(furthest(12, false, 5), 19);
    EXPECT_EQ(furthest(22, true, 4), 25);
    EXPECT_EQ(furthest(28, true, 2), 29);
}

TEST_F(DanmuCacheTest, AVidNeverLeadsOutOfTheCacheOrTheAddress) {
    danmu->Request(L"..\\x?y");
    ASSERT_TRUE(PumpUntil([&] { return indexes == 1; }));
    EXPECT_EQ(Fetch(0, true), "/..\\x?y/s0 at 0");
    // Just the index and s0: nothing is fetched ahead for a name that cannot be a folder in the
    // cache. The question mark arrives as part of the path, so it was escaped in the address.
    EXPECT_EQ(AskedSoFar().size(), 2u);
    EXPECT_FALSE(std::filesystem::exists(Cache().parent_path() / "x?y"));
}

}  // namespace
