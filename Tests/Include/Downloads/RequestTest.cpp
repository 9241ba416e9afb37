/*
 * Runs network requests from end to end against servers on this machine and checks answers, files,
 * threads, logs and the picture and union downloaders built on them. HttpServer gives well-formed
 * answers, while RawServer sends exact bytes for those that are cut, wrong or endless. Most tests
 * call Fetch, which starts a request and pumps the main thread's messages until its completion has
 * run there. Bodies may go to a file sink, and the tests then compare the target file with its old
 * content. A handler held in /slow goes on only after Release, which the fixture also calls at its
 * end.
 */
#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/LQ/Servers.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Downloads/PicDownloadMgr.h"
#include "Src/Include/Downloads/UnionInfo.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/InternalInclude/Helpers/GenericFileStreamReader.h"
#include "Tests/HttpServer.h"
#include "Tests/SolidPicture.h"
#include "Windows/Files.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

using namespace UtilLQ::Network;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Answers every request with these bytes, and then with the endless ones while somebody listens, and hangs up.
class RawServer {
public:
    explicit RawServer(std::string answer, std::string endless = {}) {
        // The port stays zero, so the system picks a free one; getsockname then reads it back for
        // the address in url.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(m_socket, reinterpret_cast<sockaddr*>(&address), size), 0);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(m_socket, 4);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        // The thread gets its own copies of both strings, because the constructor's parameters are
        // gone while it still serves.
        m_thread = std::jthread([=, this] {
            for (int peer; (peer = accept(m_socket, nullptr, nullptr)) >= 0; close(peer)) {
                char request[4096];
                recv(peer, request, sizeof request, 0);
                // The first round sends the answer, later ones the endless bytes. An empty string
                // makes send return 0, which ends the loop at once. When the client has hung up,
                // MSG_NOSIGNAL turns the signal that would end the process into an error result.
                for (auto* bytes = &answer; send(peer, bytes->data(), bytes->size(), MSG_NOSIGNAL) > 0;) bytes = &endless;
            }
        });
    }
    ~RawServer() {
        // Wakes the thread out of accept, which then fails and ends its loop. The socket is closed
        // only after the join, so that its number cannot be reused while the thread still calls
        // accept on it.
        shutdown(m_socket, SHUT_RDWR);
        m_thread.join();
        close(m_socket);
    }

    std::string url;

private:
    const int m_socket = socket(AF_INET, SOCK_STREAM, 0);
    std::jthread m_thread;
};

class RequestTest : public testing::Test {
protected:
    RequestTest() {
        std::filesystem::create_directories(m_folder);
        // Points the application data at the test's own folder, so that what is stored there goes
        // away with it.
        Standin::SetAnswer(L"GetAppDataPath", m_folder.native() + "/");
        server.Get("/picture",
                   [](const httplib::Request&, httplib::Response& response) { response.set_content("picture", "image/png"); });
        server.Get("/photo", [this](const httplib::Request&, httplib::Response& response) {
            ++photoRequests;
            response.set_content(photo, "image/png");
        });
        server.Get("/slow", [this](const httplib::Request&, httplib::Response& response) {
            std::unique_lock guard(m_lock);
            // The flag is kept besides the signal, so a request that arrives after Release does
            // not wait at all.
            m_released.wait(guard, [this] { return m_isReleased; });
            response.set_content("late", "text/plain");
        });
    }
    ~RequestTest() override {
        // Has to come first: the server is destroyed after this body, and a handler may still be
        // waiting in /slow.
        Release();
        std::filesystem::remove_all(m_folder);
    }

    // Lets the slow answers go.
    void Release() {
        const std::lock_guard guard(m_lock);
        m_isReleased = true;
        m_released.notify_all();
    }

    // The completion is asked for on the main thread, so it runs inside PumpUntil and can write to
    // the local result without a lock. If it does not come, the check fails and an empty response
    // is returned.
    LQ::Response Fetch(LQ::Request request) {
        std::optional<LQ::Response> result;
        BeginRequest(std::move(request), CompletionThread::Main, [&](const LQ::Response& response) { result = response; });
        EXPECT_TRUE(Standin::PumpUntil([&] { return result.has_value(); }));
        return result.value_or(LQ::Response());
    }

    CString PathOf(const char* name) { return FromUtf8((m_folder / name).native()); }
    // A file that cannot be opened reads as an empty string.
    std::string ContentOf(const CString& path) {
        std::ifstream file(NativePath(path));
        return {std::istreambuf_iterator(file), {}};
    }
    size_t CountFiles() {
        const std::filesystem::directory_iterator files(m_folder);
        return static_cast<size_t>(std::distance(begin(files), end(files)));
    }

private:
    const std::filesystem::path m_folder = std::filesystem::temp_directory_path() / "requests";
    std::mutex m_lock;
    std::condition_variable m_released;
    bool m_isReleased = false;

protected:
    std::atomic<int> photoRequests{0};
    const std::string photo = SolidPicture(0xFFFF0000);
    // Declared last so that it is destroyed first, while the lock, the flag and the photo its
    // handlers use still exist.
    HttpServer server;
};

TEST_F(RequestTest, FollowsRedirectsUnpacksAndReplacesTheFile) {
    server.Get("/moved", [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/packed"); });
    server.Get("/packed", [](const httplib::Request& request, httplib::Response& response) {
        // The server packs what the client says it can unpack.
        response.set_content(std::string(50'000, request.get_header_value("Accept-Encoding").empty() ? '?' : 'x'), "text/plain");
    });
    // These folders do not exist yet, so the sink has to create them. In the second round the file
    // is there with other content and has to be replaced.
    const CString target = PathOf("new/folder/file");
    for (int i = 0; i < 2; ++i) {
        const auto sink = std::make_shared<Helpers::GenericFileStreamReader>(target);
        EXPECT_EQ(Fetch({.url = server.Url("/moved"), .bodySink = sink}).error, LQ::Error::None);
        EXPECT_EQ(ContentOf(target), std::string(50'000, 'x'));
        std::ofstream(NativePath(target)) << "old";
    }
}

TEST_F(RequestTest, AFailedDownloadLeavesTheOldFileWhole) {
    server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
        // Promises 100 bytes, sends 6 and gives up, so the client can tell from the length that
        // the rest is missing.
        response.set_content_provider(100, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
            sink.write("a part", 6);
            return false;
        });
    });
    server.Get("/local",
               [](const httplib::Request&, httplib::Response& response) { response.set_redirect("file:///etc/hostname"); });
    server.Get("/endless", [](const httplib::Request&, httplib::Response& response) {
        response.set_chunked_content_provider("image/png",
                                              [](size_t, httplib::DataSink& sink) { return sink.write("more and more ", 14); });
    });
    const struct {
        std::string url;
        LQ::Error error;
        rlim_t diskSpace = RLIM_INFINITY;
    } cases[] = {
        {server.Url("/cut"), LQ::Error::Connection},          {server.Url("/missing"), LQ::Error::Status},
        {server.Url("/local"), LQ::Error::Connection},        {server.Url("/endless"), LQ::Error::TooLarge},
        {server.Url("/picture"), LQ::Error::Storage, 3},      {server.Url("/slow"), LQ::Error::TimeOut},
        {"http://127.0.0.1:1/closed", LQ::Error::Connection},
    };
    const CString target = PathOf("file");
    std::ofstream(NativePath(target)) << "old";
    // A write beyond the file size limit raises this signal, which would end the process. Ignored,
    // it lets the write fail with an error that the request can report as Storage: the limit is 3
    // bytes and "picture" has 7.
    std::signal(SIGXFSZ, SIG_IGN);
    for (const auto& [url, error, diskSpace] : cases) {
        // Only the soft limit is lowered. The hard one stays unlimited, so the soft one can be
        // raised again after the request.
        const rlimit limit{diskSpace, RLIM_INFINITY}, noLimit{RLIM_INFINITY, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
        const auto sink = std::make_shared<Helpers::GenericFileStreamReader>(target);
        // Only the slow case should run out of time; the others get a minute, so that their own
        // error comes first.
        const int timeoutMs = error == LQ::Error::TimeOut ? 50 : 60'000;
        const LQ::Response response = Fetch({.url = url, .bodySink = sink, .timeoutMs = timeoutMs, .mostBytes = 1000});
        sink->Close(false);
        setrlimit(RLIMIT_FSIZE, &noLimit);
        EXPECT_EQ(response.error, error) << url;
        EXPECT_EQ(ContentOf(target), "old") << url;
        // The one file is the target itself, so no partial download was left beside it.
        EXPECT_EQ(CountFiles(), 1u) << url;
    }
    // An address that is not for the network is refused at the start: there is no task, and its id
    // is 0.
    EXPECT_EQ(BeginRequest({.url = "file:///etc/hostname"}, CompletionThread::Main, {}).GetTaskId(), 0);
}

TEST_F(RequestTest, TheResolverSwitchOfTheFirstRequestHoldsForAll) {
    Standin::Serve("https://switch.example/", [](const LQ::Request& request) {
        return Standin::ServerAnswer{.body = request.httpDns ? "on" : "off", .delayMs = 0};
    });
    EXPECT_EQ(Fetch({.url = "https://switch.example/"}).body, "on");
    // The setting is turned off between two requests, yet the second still goes out with the
    // switch on.
    WriteConfigInt(L"httpdns", L"enable", 0);
    EXPECT_EQ(Fetch({.url = "https://switch.example/"}).body, "on");
}

TEST_F(RequestTest, TheDeliveredResolverSwitchBeatsTheUsers) {
    // The delivered value says off and the user's says on; off has to win.
    Standin::SetAnswer(L"Delivered/httpdns/enable", 0);
    WriteConfigInt(L"httpdns", L"enable", 1);
    EXPECT_FALSE(UtilLQ::Network::IsHttpDnsEnabled());
}

TEST_F(RequestTest, AnswersComeWithoutTheDataManager) {
    Standin::UnregisterModule(L"Larder.dll");
    EXPECT_EQ(Fetch({.url = server.Url("/picture")}).body, "picture");
}

TEST_F(RequestTest, OnlyAWholeAnswerReplacesTheFile) {
    // The length is given because the bytes contain zeros, at which a plain C string would end.
    const std::string packed("\x1f\x8b\x08\0\0\0\0\0\0\x03\xcb\x4b\x2d\x07\0\x45\x44\xe3\x6b\x03\0\0\0", 23);  // "new"
    const std::string ok = "HTTP/1.1 200 OK\r\n", gzip = ok + "Content-Encoding: gzip\r\n\r\n";
    const std::string part = "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes 0-2/9\r\n\r\nnew";
    // Two rows replace the file: the whole packed answer, and the part that was asked for with a
    // Range header. The same part without that header is a Status error. An answer without a body
    // gives Storage even when its status is a success, so an empty download does not wipe the
    // file.
    const struct {
        const char* name;
        std::string answer;
        LQ::Error error;
        std::string endless{}, header = "X-Kind: any";
    } cases[] = {
        {"whole and packed", gzip + packed, LQ::Error::None},
        {"cut in the header", ok + "Content-Type: image/png\r\n", LQ::Error::Connection},
        {"cut in a line of it", ok + "Content-Ty", LQ::Error::Connection},
        {"cut in the packed body", gzip + packed.substr(0, 13), LQ::Error::Connection},
        {"nothing, and that packed", gzip, LQ::Error::Storage},
        {"not packed as it says", gzip + "plain text", LQ::Error::Connection},
        {"a part that nobody asked for", part, LQ::Error::Status},
        {"a part that was asked for", part, LQ::Error::None, "", "Range: bytes=0-2"},
        {"nothing", "HTTP/1.1 204 No Content\r\n\r\n", LQ::Error::Storage},
        {"endless trailers", ok + "Transfer-Encoding: chunked\r\n\r\n3\r\nnew\r\n0\r\n", LQ::Error::TooLarge,
         "X-More: and more\r\n"},
    };
    const CString target = PathOf("file");
    for (const auto& [name, answer, error, endless, header] : cases) {
        const RawServer raw(answer, endless);
        // Written anew for each row, since a row that succeeds has replaced it.
        std::ofstream(NativePath(target)) << "old";
        const auto sink = std::make_shared<Helpers::GenericFileStreamReader>(target);
        // No byte limit is given here, yet the endless trailers, which follow a complete body,
        // still have to end as TooLarge.
        EXPECT_EQ(Fetch({.url = raw.url, .headers = {header}, .bodySink = sink, .timeoutMs = 8000}).error, error) << name;
        // Closing with false after a success does not undo it: the new content is expected to
        // stay.
        sink->Close(false);
        EXPECT_EQ(ContentOf(target), error == LQ::Error::None ? "new" : "old") << name;
    }
}

TEST_F(RequestTest, ABrokenAnswerIsFetchedAgainFromItsBeginning) {
    std::atomic<int> tries{0};
    server.Get("/flaky", [&](const httplib::Request&, httplib::Response& response) {
        const std::string body = ++tries == 1 ? "the first and longer try" : "second";
        const bool whole = tries > 1;
        // The first try has 24 bytes but announces 25 and then fails; the second sends its 6
        // whole. The strings are captured by copy because the provider runs after this handler has
        // returned.
        response.set_content_provider(body.size() + !whole, "text/plain", [=](size_t, size_t, httplib::DataSink& sink) {
            sink.write(body.data(), body.size());
            return whole;
        });
    });
    const CString target = PathOf("file");
    std::ofstream(NativePath(target)) << "kept:and the rest";
    for (int i = 0; i < 2; ++i) {
        // Resumes behind the 5 bytes of "kept:". The longer text of the broken try and the old
        // tail must both be gone, and GetCount gives only the 6 bytes of "second". In the second
        // round the server's answer is whole from the start, so the same result is checked without
        // a retry.
        const auto sink = std::make_shared<Helpers::GenericFileStreamReader>(target, true, 5);
        EXPECT_EQ(Fetch({.url = server.Url("/flaky"), .bodySink = sink}).error, LQ::Error::None);
        EXPECT_EQ(ContentOf(target), "kept:second") << "a resumed download goes on where it was, without a tail";
        EXPECT_EQ(sink->GetCount(), 6u);
        std::ofstream(NativePath(target)) << "kept:and the rest";
    }
}

TEST_F(RequestTest, AnAttemptThatHangsGivesWayToTheNextWhileThereIsTime) {
    std::atomic<int> tries{0};
    server.Get("/hangs-once", [&](const httplib::Request&, httplib::Response& response) {
        // The first try is sent on to the address that hangs, later ones to the picture, so the
        // request succeeds only if it starts again from the original address.
        response.set_redirect(++tries == 1 ? "/slow" : "/picture");
    });
    EXPECT_EQ(Fetch({.url = server.Url("/hangs-once"), .attemptTimeoutMs = 300}).body, "picture");
    // Attempts of 40 ms repeat only within the 100 ms of the whole request; after that the answer
    // is TimeOut.
    EXPECT_EQ(Fetch({.url = server.Url("/slow"), .timeoutMs = 100, .attemptTimeoutMs = 40}).error, LQ::Error::TimeOut);
}

TEST(WorkThread, KeepsTheOrderOfItsTasks) {
    std::vector<int> done;
    LQ_WorkThread_Dispatch([&] {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        // The condition stays false, so only the clock ends this wait. If the tasks ran side by
        // side, the second would be done first.
        Standin::WaitOnClock(lock, 50, [] { return false; });
        done.push_back(1);
    });
    LQ_WorkThread_Dispatch([&] { done.push_back(2); });
    Standin::AdvanceClock(100);
    EXPECT_THAT(done, ElementsAre(1, 2));
}

TEST_F(RequestTest, PostsOverTheSameConnectionWithItsHeaders) {
    HttpServer patientServer(2);
    std::string received;
    std::set<int> ports;
    patientServer.Post("/form", [&](const httplib::Request& request, httplib::Response&) {
        received = request.get_header_value("X-Kind") + request.get_header_value("X-Other") + request.body;
        ports.insert(request.remote_port);
    });
    Fetch({.url = patientServer.Url("/form"), .body = "first"});
    // X-Other is expected to be missing, so what arrives is "a" and the body. The body starts with
    // a zero byte and needs its explicit length of 5, which makes 6 in all.
    Fetch({.url = patientServer.Url("/form"),
           .headers = {"X-Kind: a", "X-Bad: b\r\nX-Other: c"},
           .body = std::string("\0body", 5)});
    EXPECT_EQ(received, std::string("a\0body", 6)) << "a line break begins no other header";
    // A new connection would come from another port, so one port for both posts means that the
    // connection was reused.
    EXPECT_EQ(ports.size(), 1u);
}

TEST_F(RequestTest, CompletesOnTheChosenThreadAndReports) {
    // Throws away records of earlier requests, so that the count at the end covers just the three
    // made here.
    Standin::TakeRecords(L"ReportHttpCgiRequestStatus");
    const auto mainThread = std::this_thread::get_id();
    for (const CompletionThread thread : {CompletionThread::Library, CompletionThread::Main, CompletionThread::Worker}) {
        std::atomic<bool> done{false};
        std::thread::id completedOn;
        BeginRequest(
            {.url = server.Url("/picture")}, thread,
            [&](const LQ::Response&) {
                completedOn = std::this_thread::get_id();
                // Set after the thread id: the main thread reads the id only once it has seen this
                // flag, so the two do not race.
                done = true;
            },
            "text");
        EXPECT_TRUE(Standin::PumpUntil([&] { return done.load(); }));
        EXPECT_EQ(completedOn == mainThread, thread == CompletionThread::Main);
    }
    // Lets reports that are still queued arrive before they are counted.
    Standin::PumpMessages();
    EXPECT_THAT(Standin::TakeRecords(L"ReportHttpCgiRequestStatus"), testing::SizeIs(3));
}

TEST_F(RequestTest, ACancelledRequestNeverCompletes) {
    bool completed = false;
    const auto complete = [&](const LQ::Response&) { completed = true; };
    LQUrlTaskVisitor running = BeginRequest({.url = server.Url("/slow")}, CompletionThread::Main, complete);
    // This one ends at the server, but nobody pumps messages in the loop below, so its completion
    // stays queued for the main thread. Cancel has to stop that too, not only a transfer that is
    // still running.
    LQUrlTaskVisitor finished = BeginRequest({.url = server.Url("/picture")}, CompletionThread::Main, complete);
    while (finished.GetStatus() != LQ::TaskStatus::Finished) std::this_thread::yield();
    running.Cancel();
    finished.Cancel();  // its end waits in the queue
    Release();
    // Pumps the main thread until a later request is complete, which gives a wrongly kept
    // completion the chance to show itself.
    Fetch({.url = server.Url("/picture")});
    EXPECT_FALSE(completed);
}

TEST_F(RequestTest, TheLogTellsFailuresButNoSecrets) {
    // The secret is hidden in the query, a cookie and a redirect address. The log may name the
    // path, the status and the header, but not these values.
    server.Get("/denied", [](const httplib::Request&, httplib::Response& response) {
        response.status = 403;
        response.set_header("Set-Cookie", "session=secret");
        response.set_header("Location", "/login?ticket=secret");
    });
    std::wstring log;
    Standin::SetLogReader([&](const std::wstring& line) { log += line; });
    Fetch({.url = server.Url("/denied?token=secret")});
    // The reader writes to a local string, so it must be gone before the test returns.
    Standin::SetLogReader(nullptr);
    EXPECT_THAT(ToUtf8(log), AllOf(HasSubstr("/denied"), HasSubstr("403"), HasSubstr("Set-Cookie"), Not(HasSubstr("secret"))));
}

struct PictureOwner : IPicDownloadMgrCallback {
    void OnPicDownloadFinished(CPicDownloadMgr* manager) override { states.push_back(manager->GetDownloadState()); }
    std::vector<PicDownloadState> states;
};

TEST_F(RequestTest, PicturesComeFromTheNetworkOnceAndFromTheirFallback) {
    PictureOwner owner;
    CPicDownloadMgr pictures(&owner);
    const CString url = FromUtf8(server.Url("/photo")), missing = FromUtf8(server.Url("/missing"));

    // The first address fails and the second is used, but the owner is told once, of the final
    // state.
    EXPECT_EQ(pictures.Download(missing, url), PicDownloadState::Downloading);
    EXPECT_TRUE(Standin::PumpUntil([&] { return !owner.states.empty(); }));
    EXPECT_THAT(owner.states, ElementsAre(PicDownloadState::Done));
    EXPECT_EQ(ContentOf(pictures.GetLocalPicPath()), photo);

    // A picture on disk is answered at once by the return value, and the owner is told as well:
    // one call from before and two from here make three.
    EXPECT_EQ(pictures.Download(url), PicDownloadState::Done) << "it is on disk";
    EXPECT_EQ(pictures.Download(url), PicDownloadState::Done);
    EXPECT_EQ(owner.states.size(), 3u);
    // Text that is no address falls through to the second one, which is already on disk, so the
    // server still counts a single request.
    EXPECT_EQ(pictures.Download(L"no address", url), PicDownloadState::Done);
    EXPECT_EQ(photoRequests, 1);
}

TEST_F(RequestTest, WhatCannotBeShownIsAFailedPicture) {
    // All three are sent as image/png, so the type alone does not make a picture. The last one is
    // a real picture of 8192 x 2048 = 16,777,216 pixels and fails for its size.
    const std::pair<const char*, std::string> answers[] = {
        {"/empty", ""}, {"/page", "<html>"}, {"/huge", SolidPicture(0xFF0000FF, {8192, 2048})}};
    for (const auto& [path, body] : answers) {
        server.Get(path,
                   [body](const httplib::Request&, httplib::Response& response) { response.set_content(body, "image/png"); });
        PictureOwner owner;
        CPicDownloadMgr pictures(&owner);
        pictures.Download(FromUtf8(server.Url(path)));
        EXPECT_TRUE(Standin::PumpUntil([&] { return !owner.states.empty(); }));
        EXPECT_THAT(owner.states, ElementsAre(PicDownloadState::Failed)) << path;
    }
}

TEST_F(RequestTest, AFailedPictureIsFetchedWhenTheNetworkReturns) {
    PictureOwner owner;
    CPicDownloadMgr pictures(&owner);
    Standin::SetOnline(false);
    // Offline, the failure is returned at once and the owner is told too. Nobody calls Download
    // again: the second state comes from the manager's own retry when the network is back.
    EXPECT_EQ(pictures.Download(FromUtf8(server.Url("/photo"))), PicDownloadState::Failed);
    Standin::SetOnline(true);
    EXPECT_TRUE(Standin::PumpUntil([&] { return owner.states.size() == 2; }));
    EXPECT_EQ(owner.states.back(), PicDownloadState::Done);
}

TEST_F(RequestTest, UnionInformationComesFromThePluginOrAsXml) {
    using Type = Union::UnionInfoField::Type;
    const std::vector<Union::UnionInfoField> fields{
        {"count", Type::Number}, {"tags", Type::TextList}, {"parts", Type::JoinedTexts}, {"none", Type::Number}};
    server.Get("/union", [](const httplib::Request&, httplib::Response& response) {
        // Of the three results, the one with an empty id is dropped and the one with retcode 5 is
        // kept, which leaves two. The empty tag is skipped, "x+y" is split at the plus sign, and
        // the number that is not there becomes 0.
        response.set_content(
            "<r><errorno>0</errorno>"
            "<results><id>a</id><retcode>0</retcode><fields><count>7</count>"
            "<tags>甲</tags><tags/><tags>b</tags><parts>x+y</parts></fields></results>"
            "<results><id/></results><results><id>b</id><retcode>5</retcode></results></r>",
            "text/xml");
    });
    std::vector<Union::UnionInfo> answers;
    Union::CUnionInfoDownloader downloader([&](const Union::UnionInfo& nodes) { answers.push_back(nodes); });

    // Replaced by the next call before it can answer, so its failure does not reach the callback.
    EXPECT_TRUE(downloader.DownloadUnionInfo({}, FromUtf8(server.Url("/missing")), fields));
    EXPECT_TRUE(downloader.DownloadUnionInfo({}, FromUtf8(server.Url("/union")), fields));
    EXPECT_TRUE(Standin::PumpUntil([&] { return !answers.empty(); }));
    ASSERT_EQ(answers.back().size(), 2u) << "only the latest download counts";
    const Union::UnionInfoNode& node = *answers.back()[0];
    EXPECT_EQ(node.numbers, (std::map<std::string, int>{{"count", 7}, {"none", 0}}));
    EXPECT_THAT(node.textLists.at("tags"), ElementsAre(L"甲", L"b"));
    EXPECT_THAT(node.textLists.at("parts"), ElementsAre(L"x", L"y"));
    EXPECT_EQ(answers.back()[1]->retcode, 5);

    Standin::SetUnionInfo({.id = L"board", .texts = {{"pic", L"url"}}});
    // With an id and no address, the answer comes from the plugin instead of the server.
    EXPECT_TRUE(downloader.DownloadUnionInfo({L"board"}, L"", fields));
    Standin::PumpMessages();
    EXPECT_EQ(answers.back()[0]->texts.at("pic"), L"url");
    answers.clear();
    Standin::TakeRecords(L"DestroyLQUnionExtraDataFillUnionInfoRequest");
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(downloader.DownloadUnionInfo({L"board"}, L"", fields));
    // Counted before messages are pumped: both requests are already destroyed by then, and the
    // pump below still brings one answer.
    EXPECT_EQ(Standin::TakeRecords(L"DestroyLQUnionExtraDataFillUnionInfoRequest").size(), 2u);
    Standin::PumpMessages();
    EXPECT_EQ(answers.size(), 1u) << "a request that has ended does not answer";

    const auto repeat = [](const char* text) {
        std::string all;
        for (int i = 0; i < 300'000; ++i) all += text;
        return all;
    };
    // Elements opened 300,000 deep and left unclosed, which must not exhaust the stack. In four of
    // the texts a closing tag sits inside a value, a CDATA section or an unfinished declaration,
    // so a plain count of tags would take them for balanced.
    const std::string nested[] = {repeat("<a>"), repeat("<a b='</a>'>"), repeat("<a><![CDATA[</a>]]>"), repeat("<a><!b </a>"),
                                  repeat("<a><?xml </a>")};
    for (const std::string& broken : {std::string(), std::string("<r>"), std::string("<r><errorno>3</errorno></r>")})
        EXPECT_TRUE(Union::ParseUnionInfo(broken, fields).empty());
    for (const std::string& broken : nested) EXPECT_TRUE(Union::ParseUnionInfo(broken, fields).empty());

    // One result is 43 characters long, so the cut keeps exactly 200 of them side by side: many
    // siblings are fine where deep nesting is not. The id "<b>" is in CDATA and must not open an
    // element.
    const std::string wide = "<?xml version='1.0'?><r><errorno>0</errorno>" +
                             repeat("<results><id><![CDATA[<b>]]></id></results>").substr(0, 43 * 200) + "</r>";
    EXPECT_EQ(Union::ParseUnionInfo(wide, fields).size(), 200u);
}

}  // namespace
