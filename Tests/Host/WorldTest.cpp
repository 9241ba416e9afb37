/*
 * Checks the example world's servers through real request calls on the test's clock. Each test
 * fetches addresses and compares the bodies, errors or statuses that come back; the world is built
 * in the fixture's constructor, before any request.
 */
#include "Host/Examples/World.h"

#include "Client/Viduvade/Videos.h"
#include "Host/Examples/Pictures.h"
#include "Tests/Desktop.h"

namespace {

class WorldTest : public DesktopTest {
protected:
    WorldTest() { BuildExampleWorld(); }

    LQ::Response Fetch(const std::string& url, const std::string& body = {}) {
        LQ::Response answer;
        // The callback writes to a local, so the clock advances by the full timeout before the
        // function returns.
        LQ::StartRequest({.url = url, .body = body, .timeoutMs = 500}, [&](const LQ::Response& response) { answer = response; });
        Advance(500);
        return answer;
    }
};

TEST_F(WorldTest, ServersAnswerOnTheClock) {
    AddServerKey(L"KEY", "https://a.example/echo/%s",
                 [](const LQ::Request& request) { return Standin::ServerAnswer{request.url}; });
    // One millisecond more than Fetch's timeout of 500, so the timeout comes first.
    Standin::Serve("https://a.example/echo/slow", [](const LQ::Request&) { return Standin::ServerAnswer{.delayMs = 501}; });
    EXPECT_EQ(Fetch("https://a.example/echo/1").body, "https://a.example/echo/1");
    EXPECT_EQ(Fetch("https://a.example/echo/slow").error, LQ::Error::TimeOut);
    EXPECT_EQ(Fetch("https://unknown.example/").status, 404);

    const auto task = LQ::StartRequest({.url = "https://a.example/echo/2"}, [](const LQ::Response&) { ADD_FAILURE(); });
    Advance(10);
    task->Cancel();
    // Gives a cancelled request time in which a late callback would fail the test.
    Advance(500);
}

TEST_F(WorldTest, DrawsThePicturesThatItsAddressesName) {
    for (const auto address : {CoverUrl, PortraitUrl, BadgeUrl}) {
        const std::string file = Fetch(ToUtf8(address(L"雪/山 100%", {120, 60}))).body;
        Picture picture;
        ASSERT_TRUE(DecodePicture(file.data(), file.size(), 1, &picture));
        EXPECT_EQ(SIZE(picture.width, picture.height), SIZE(120, 60));
        // Another name at the same size must give other bytes.
        EXPECT_NE(Fetch(ToUtf8(address(L"云海", {120, 60}))).body, file);
    }
}

TEST_F(WorldTest, EachLiveHasStillsOfItsOwn) {
    std::set<std::string> answers;
    for (const wchar_t* live : {L"pid=summit", L"pid=live1"}) {
        PublishVideo(FindLaunchedVideo(live).video, PLAYTYPE_LIVE, {});
        answers.insert(Fetch("https://capture.example/get_image", R"({"vid":"","capture_infos":[{"width":64,"high":36}]})").body);
    }
    // The set drops equal answers, so two remain only if they differ.
    EXPECT_EQ(answers.size(), 2u);
}

}  // namespace
