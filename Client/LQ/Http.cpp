/*
 * Runs HTTP requests on one thread that drives a libcurl multi handle. StartRequest checks the
 * address and queues a transfer; the thread opens it, lets libcurl feed its header and body
 * callbacks, and then either tries again or ends it. Callers and the thread share only the guarded
 * queue and the atomic status of each task. That status decides between cancelling and finishing,
 * so the finished callback runs at most once, on the library's thread.
 */
#include "Client/LQ/Http.h"

#include "Client/LQ/Servers.h"

#include <curl/curl.h>
#include <strings.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <climits>
#include <csignal>
#include <cstring>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

namespace LQ {
namespace {

using Clock = std::chrono::steady_clock;

// Makes a deleter without state out of a C cleanup function, for unique_ptr.
template <auto Free>
struct FreeWith {
    void operator()(auto* object) const { Free(object); }
};

constexpr int kNoContent = 204, kPartialContent = 206;
constexpr const char* kProtocols = "http,https";

bool IsHttpAddress(const std::string& url) {
    const std::unique_ptr<CURLU, FreeWith<curl_url_cleanup>> parsed(curl_url());
    char* scheme = nullptr;
    // Without flags the parser guesses no scheme, so "example.com/a" is refused.
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return false;
    curl_url_get(parsed.get(), CURLUPART_SCHEME, &scheme, 0);
    const std::unique_ptr<char, FreeWith<curl_free>> text(scheme);
    return text && (text.get() == std::string_view("http") || text.get() == std::string_view("https"));
}

constexpr size_t kMostHeaderBytes = 256 << 10;  // with those of redirections and those behind the body

// Compares only the beginning and ignores case: "range: bytes=5-" matches "Range:".
bool HasHeader(const std::vector<std::string>& lines, std::string_view start) {
    return std::ranges::any_of(
        lines, [&](const std::string& line) { return strncasecmp(line.c_str(), start.data(), start.size()) == 0; });
}

// Unpacks a gzip body. libcurl can do that too, but takes one that breaks off for a whole one.
class Unpacker {
public:
    // The sum is 15 + 32 = 47, which makes zlib accept either a gzip or a zlib header.
    Unpacker() { inflateInit2(&m_stream, MAX_WBITS + kDetectHeader); }
    ~Unpacker() { inflateEnd(&m_stream); }
    Unpacker(const Unpacker&) = delete;
    Unpacker& operator=(const Unpacker&) = delete;

    // False when the data is broken or `take` refuses a piece.
    bool Unpack(const char* data, size_t size, const std::function<bool(const char* piece, size_t size)>& take) {
        m_stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data));
        m_stream.avail_in = static_cast<uInt>(size);
        char piece[16 << 10];
        // Goes on while input is left or a full piece hints at more output inside zlib. Input that
        // unpacks to 40 KB leaves in pieces of 16, 16 and 8 KB.
        do {
            if (m_isWhole) inflateReset(&m_stream);  // one packed part may follow another
            m_stream.next_out = reinterpret_cast<Bytef*>(piece);
            m_stream.avail_out = sizeof piece;
            const int result = inflate(&m_stream, Z_NO_FLUSH);
            m_isWhole = result == Z_STREAM_END;
            // Z_BUF_ERROR only means that no progress was possible, as when the last output
            // exactly filled a piece; the next input carries on from there.
            if (result != Z_OK && result != Z_BUF_ERROR && !m_isWhole) return false;
            if (!take(piece, sizeof piece - m_stream.avail_out)) return false;
        } while (m_stream.avail_in > 0 || (m_stream.avail_out == 0 && !m_isWhole));
        return true;
    }
    bool IsWhole() const { return m_isWhole; }

private:
    static constexpr int kDetectHeader = 32;
    z_stream m_stream{};
    bool m_isWhole = true;  // as a body without anything in it is
};

// Declared ahead because Cancel needs the library, which is defined after Transfer.
void WakeLibraryThread();

// One request, from the queue to its callback. The thread calls Open once, then Judge and
// StartAgain after each attempt, and last End, or Drop when it was cancelled.
class Transfer final : public ITask {
public:
    Transfer(int id, Request request, std::function<void(const Response&)> finished)
        : m_request(std::move(request)), m_finished(std::move(finished)), m_response{.taskId = id} {}

    int GetId() const override { return m_response.taskId; }
    TaskStatus GetStatus() const override { return m_status; }
    void Cancel() override {
        TaskStatus status = m_status;
        // A failed exchange reloads the status, so the loop ends either with Cancelled stored or
        // with Finished seen. A finished task stays finished.
        while (status != TaskStatus::Finished && !m_status.compare_exchange_weak(status, TaskStatus::Cancelled)) {
        }
        // The thread may be asleep in its poll; waking it drops the transfer now and not at the
        // next traffic.
        WakeLibraryThread();
    }

    // The rest runs on the library's thread.

    CURL* Open() {
        TaskStatus waiting = TaskStatus::Waiting;
        // Fails if the task was cancelled while queued, and the status stays Cancelled. Run calls
        // DropCancelled right after opening, so such a task is dropped before any transfer work.
        m_status.compare_exchange_strong(waiting, TaskStatus::Running);
        m_handle.reset(curl_easy_init());
        for (const std::string& line : m_request.headers) {
            // A line break would begin another header.
            if (line.find_first_of("\r\n") == line.npos) m_headers.reset(curl_slist_append(m_headers.release(), line.c_str()));
        }
        Set(CURLOPT_URL, m_request.url.c_str());
        Set(CURLOPT_HTTPHEADER, m_headers.get());
        Set(CURLOPT_PROTOCOLS_STR, kProtocols);
        // Redirections need the limit too, because IsHttpAddress sees only the first address.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, kProtocols);
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 10L);
        Set(CURLOPT_ACCEPT_ENCODING, "gzip");
        // libcurl asks for gzip but hands the body over still packed, so that Unpacker can tell
        // whether it came whole.
        Set(CURLOPT_HTTP_CONTENT_DECODING, 0L);
        // Keeps libcurl from using signals for its time-outs, which would not suit a program with
        // several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        // This limits the length as sent; TakeBody holds the unpacked bytes to the same number.
        Set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(m_request.mostBytes));
        Set(CURLOPT_WRITEFUNCTION, &OnBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        if (!m_request.body.empty()) {
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_request.body.size()));
            // libcurl does not copy these bytes, so m_request must keep the body as long as the
            // handle is in use. The size is given apart, so zero bytes may occur in it.
            Set(CURLOPT_POSTFIELDS, m_request.body.data());
        }
        LimitTime();
        return Handle();
    }

    CURL* Handle() const { return m_handle.get(); }

    // libcurl sees no fault where a server hangs up inside its header, or inside a packed body of unknown length.
    CURLcode Judge(CURLcode result) const {
        // Without an unpacker the end of the header is enough, since libcurl itself notices a body
        // shorter than its announced length.
        const bool isWhole = m_headerEnded && (!m_unpacker || m_unpacker->IsWhole());
        return result == CURLE_OK && !isWhole ? CURLE_PARTIAL_FILE : result;
    }

    // A broken connection gets a second try, a slow attempt more while there is time, unless the server may already have acted.
    bool StartAgain(CURLcode result) {
        const bool broken = result == CURLE_PARTIAL_FILE || result == CURLE_RECV_ERROR || result == CURLE_GOT_NOTHING;
        // The exchange answers false on the first break and true afterwards, so only one break is
        // forgiven. Time-outs are not counted; the deadline bounds them. A refusal by our own
        // callbacks is neither, and ends the request.
        const bool again = broken ? !std::exchange(m_wasBroken, true) : result == CURLE_OPERATION_TIMEDOUT && !m_isLastAttempt;
        if (!again || !m_request.body.empty()) return false;
        // The next attempt sends the body from its first byte, so what arrived before must go. Old
        // headers and the unpacker are cleared by TakeHeader at the next status line.
        m_received = 0;
        m_headerEnded = false;
        m_response.body.clear();
        if (m_request.bodySink) m_request.bodySink->Restart();
        LimitTime();
        return true;
    }

    void End(CURLcode result) {
        m_response.status = GetHttpStatus();
        // An error set by a callback comes first: libcurl knows it only as a failed write, which
        // ErrorOf would turn into Connection.
        if (m_response.error == Error::None) m_response.error = ErrorOf(result);
        if (m_response.error == Error::None && !HasSucceeded()) m_response.error = Error::Status;
        // The sink is finished only when everything before went well.
        if (m_response.error == Error::None && m_request.bodySink && !m_request.bodySink->Finish()) {
            m_response.error = Error::Storage;
        }
        TaskStatus running = TaskStatus::Running;
        // Fails if Cancel came first; then the callback is not run.
        const bool told = m_status.compare_exchange_strong(running, TaskStatus::Finished);
        // Taken out before Drop clears it. The sink is thus let go before the callback runs.
        const auto finished = std::move(m_finished);
        Drop();
        if (told) finished(m_response);
    }

    // Lets go of what the caller gave, who may keep the task much longer.
    void Drop() {
        m_request.bodySink.reset();
        m_finished = nullptr;
    }

private:
    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(Handle(), option, value);
    }

    void LimitTime() {
        const long left = std::chrono::duration_cast<std::chrono::milliseconds>(m_deadline - Clock::now()).count();
        // With 10000 ms in all and 4000 per attempt, slow attempts get 4000, 4000 and the
        // remaining 2000, and the third is the last. Without an attempt limit the first one gets
        // all the time.
        m_isLastAttempt = m_request.attemptTimeoutMs <= 0 || left <= m_request.attemptTimeoutMs;
        // At least 1, because libcurl reads 0 as no limit.
        Set(CURLOPT_TIMEOUT_MS, m_isLastAttempt ? std::max(1L, left) : long{m_request.attemptTimeoutMs});
    }

    int GetHttpStatus() const {
        long status = 0;
        curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
        return static_cast<int>(status);
    }
    bool HasSucceeded() const {
        const int status = GetHttpStatus();
        // A partial answer is a success only if the request asked for a range; otherwise a piece
        // would pass for the whole.
        return status == kPartialContent ? HasHeader(m_request.headers, "Range:") : status / 100 == 2;
    }

    static Error ErrorOf(CURLcode result) {
        switch (result) {
            case CURLE_OK: return Error::None;
            case CURLE_OPERATION_TIMEDOUT: return Error::TimeOut;
#if LIBCURL_VERSION_NUM >= 0x080600  // it then limits the header, too
            case CURLE_TOO_LARGE:
#endif
            case CURLE_FILESIZE_EXCEEDED: return Error::TooLarge;
            default: return Error::Connection;
        }
    }

    // For both, any other answer than the size ends the transfer.
    static size_t OnBody(const char* data, size_t, size_t size, Transfer* self) {
        const auto take = [self](const char* piece, size_t count) { return self->TakeBody(piece, count); };
        // An empty piece must bypass the unpacker, which would begin a new part and no longer
        // count as whole.
        const bool taken = size == 0 || (self->m_unpacker ? self->m_unpacker->Unpack(data, size, take) : take(data, size));
        return taken ? size : size + 1;
    }
    static size_t OnHeader(const char* data, size_t, size_t size, Transfer* self) {
        return self->TakeHeader({data, size}) ? size : size + 1;
    }

    bool TakeBody(const char* data, size_t size) {
        m_received += static_cast<int64_t>(size);
        // Exactly mostBytes still passes; one byte more ends the transfer.
        if (m_received > m_request.mostBytes) {
            m_response.error = Error::TooLarge;
        } else if (!m_request.bodySink || !HasSucceeded()) {
            // The body of a failed status comes here even when there is a sink, so the sink gets
            // only the content of a success.
            m_response.body.append(data, size);
        } else if (size > 0 && !m_request.bodySink->Write(data, size)) {
            m_response.error = Error::Storage;
        }
        return m_response.error == Error::None;
    }

    bool TakeHeader(std::string_view line) {
        // The count is not reset, so it also runs on through further attempts.
        m_headerBytes += line.size();
        if (m_headerBytes > kMostHeaderBytes) {
            m_response.error = Error::TooLarge;
            return false;
        }
        while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
        if (line.starts_with("HTTP/")) {  // each answer of a redirected request begins with its status line
            m_response.headers.clear();
            m_headerEnded = false;
            m_unpacker.reset();
        } else if (!line.empty()) {
            m_response.headers.emplace_back(line);
        } else if (!std::exchange(m_headerEnded, true) && IsPacked()) {
            // Only the first empty line after a status line gets here, so a later one cannot
            // replace an unpacker already in use.
            m_unpacker.emplace();
        }
        return true;
    }

    bool IsPacked() const {
        curl_header* encoding = nullptr;
        // The -1 picks the last answer of a redirected request, the one whose body is delivered.
        if (curl_easy_header(Handle(), "Content-Encoding", 0, CURLH_HEADER, -1, &encoding) != CURLHE_OK) return false;
        return GetHttpStatus() != kNoContent && (strcasestr(encoding->value, "gzip") || strcasestr(encoding->value, "deflate"));
    }

    Request m_request;
    std::function<void(const Response&)> m_finished;
    Response m_response;
    std::atomic<TaskStatus> m_status{TaskStatus::Waiting};
    // Reads m_request, which must therefore be declared earlier. The clock starts at construction,
    // so waiting in the queue counts, and all attempts share this deadline.
    Clock::time_point m_deadline = Clock::now() + std::chrono::milliseconds(m_request.timeoutMs);
    int64_t m_received = 0;
    size_t m_headerBytes = 0;
    std::optional<Unpacker> m_unpacker;
    bool m_headerEnded = false, m_wasBroken = false, m_isLastAttempt = false;
    std::unique_ptr<curl_slist, FreeWith<curl_slist_free_all>> m_headers;
    // Declared after the header list and the request, so it is destroyed before the data it points
    // to.
    std::unique_ptr<CURL, FreeWith<curl_easy_cleanup>> m_handle;
};

// Owns the thread and the multi handle. Other threads only queue, wake or set the stop flag;
// everything else touches libcurl on the thread itself.
class Library {
public:
    Library() : m_thread([this] { Run(); }) {}
    ~Library() {
        m_stopping = true;
        // The poll may sleep without end, so the join would hang without this.
        Wake();
        m_thread.join();
    }

    void Start(std::shared_ptr<Transfer> transfer) {
        {
            const std::lock_guard guard(m_lock);
            m_started.push_back(std::move(transfer));
        }
        Wake();
    }
    void Wake() { curl_multi_wakeup(m_connections.get()); }

private:
    void Run() {
        // A server that hangs up must not end the program.
        sigset_t hangUp;
        sigemptyset(&hangUp);
        sigaddset(&hangUp, SIGPIPE);
        // Blocks the signal for this thread alone; a write to a closed connection then fails with
        // an error.
        pthread_sigmask(SIG_BLOCK, &hangUp, nullptr);
        while (!m_stopping) {
            TakeStarted();
            DropCancelled();
            int running = 0;
            curl_multi_perform(m_connections.get(), &running);
            int waiting = 0;
            while (const CURLMsg* message = curl_multi_info_read(m_connections.get(), &waiting)) {
                // Both values are passed by copy, because the message is no longer valid once End
                // removes the handle.
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            }
            // Sleeps until traffic, a libcurl time-out or Wake. A wake that comes before the poll
            // is not lost: the poll then returns at once.
            curl_multi_poll(m_connections.get(), nullptr, 0, INT_MAX, nullptr);
        }
        // Handles must leave the multi handle before they are cleaned up. The callbacks of these
        // transfers are not run.
        for (const auto& transfer : m_running) curl_multi_remove_handle(m_connections.get(), transfer->Handle());
    }

    void TakeStarted() {
        std::vector<std::shared_ptr<Transfer>> started;
        {
            const std::lock_guard guard(m_lock);
            // Swapping keeps the lock short; the transfers are opened after it is released.
            started.swap(m_started);
        }
        for (auto& transfer : started) {
            curl_multi_add_handle(m_connections.get(), transfer->Open());
            m_running.push_back(std::move(transfer));
        }
    }

    void DropCancelled() {
        std::erase_if(m_running, [&](const auto& transfer) {
            if (transfer->GetStatus() != TaskStatus::Cancelled) return false;
            curl_multi_remove_handle(m_connections.get(), transfer->Handle());
            // Frees the sink and the callback even if the caller still holds the task.
            transfer->Drop();
            return true;
        });
    }

    void End(CURL* handle, CURLcode result) {
        const auto found =
            std::find_if(m_running.begin(), m_running.end(), [&](const auto& transfer) { return transfer->Handle() == handle; });
        // This copy keeps the transfer alive after the list has dropped it.
        const std::shared_ptr<Transfer> transfer = *found;
        curl_multi_remove_handle(m_connections.get(), handle);
        result = transfer->Judge(result);
        if (transfer->StartAgain(result)) {
            // Taking the handle out and adding it again is what makes libcurl start it anew, with
            // the new time limit.
            curl_multi_add_handle(m_connections.get(), handle);
            return;
        }
        // Leaves the list before the callback runs. A request started from the callback is merely
        // queued, so it cannot disturb the list.
        m_running.erase(found);
        transfer->End(result);
    }

    std::unique_ptr<CURLM, FreeWith<curl_multi_cleanup>> m_connections{curl_multi_init()};
    std::mutex m_lock;
    std::vector<std::shared_ptr<Transfer>> m_started;  // guarded
    std::vector<std::shared_ptr<Transfer>> m_running;
    std::atomic<bool> m_stopping{false};
    // Declared last, so that the members the thread uses exist before it starts.
    std::thread m_thread;
};

Library& TheLibrary() {
    static Library library;
    return library;
}

void WakeLibraryThread() {
    TheLibrary().Wake();
}

}  // namespace

// Answers null for an address that is not http or https, and then the callback is never run.
// Otherwise the caller shares the task with the library, and either may let go first.
std::shared_ptr<ITask> StartRequest(Request request, std::function<void(const Response&)> finished) {
    if (!IsHttpAddress(request.url)) return nullptr;
    static std::atomic<int> lastId{0};
    const int id = ++lastId;
    // The request and callback are not moved here, since a null answer means the transfer below
    // still needs them.
    if (auto task = Standin::StartInProcess(id, request, finished)) return task;
    const auto transfer = std::make_shared<Transfer>(id, std::move(request), std::move(finished));
    TheLibrary().Start(transfer);
    return transfer;
}

}  // namespace LQ
