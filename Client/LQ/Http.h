// The client's request library: HTTP and HTTPS, many requests at a time over connections that stay open.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace LQ {

// Takes a body in pieces as it arrives. Called on the library's thread, one call at a time.
struct IUrlStreamReader {
    virtual ~IUrlStreamReader() = default;
    // False: the piece could not be kept, and the request ends.
    virtual bool Write(const void* data, size_t size) = 0;
    // The connection broke and the body starts again.
    virtual void Restart() = 0;
    // All has arrived. False: it could not be kept.
    virtual bool Finish() = 0;
};

struct Request {
    std::string url{};
    std::vector<std::string> headers{};  // "Name: value"
    std::string body{};                  // makes it a POST
    std::shared_ptr<IUrlStreamReader> bodySink{};
    int timeoutMs = 30'000;        // for the whole request
    int attemptTimeoutMs = 0;      // an attempt that takes longer gives way to the next; 0: no limit of its own
    int64_t mostBytes = 32 << 20;  // a longer answer is refused
    bool httpDns = false;          // host names may go to the client's own resolver; the system's serves here
    int mode = 0;                  // 2 for the download of a poster; here it changes nothing
};

enum class Error { None, Connection, TimeOut, Status, TooLarge, Storage };

struct Response {
    int taskId = 0;
    Error error = Error::None;
    int status = 0;                      // of HTTP; 0 when no answer came
    std::vector<std::string> headers{};  // "Name: value"
    std::string body{};                  // unpacked; empty when a sink took it
};

enum class TaskStatus { Waiting, Running, Finished, Cancelled };

struct ITask {
    virtual ~ITask() = default;
    virtual int GetId() const = 0;  // from 1
    virtual TaskStatus GetStatus() const = 0;
    // Any thread. The end is no longer told, unless that has already begun.
    virtual void Cancel() = 0;
};

// `finished` comes once, on the library's thread. Null when the address is neither http nor https.
std::shared_ptr<ITask> StartRequest(Request request, std::function<void(const Response& response)> finished);

}  // namespace LQ
