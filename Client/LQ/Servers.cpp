#include "Client/LQ/Servers.h"

#include "Client/Replies.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

namespace Standin {
namespace {

using LQ::Error;
using LQ::TaskStatus;

struct Servers {
    std::mutex lock;
    std::map<std::string, Server, std::greater<>> byAddress;  // a longer beginning stands before its own beginning
};

Servers& TheServers() {
    static Servers servers;
    return servers;
}

Server FindServer(const std::string& url) {
    const std::lock_guard guard(TheServers().lock);
    for (const auto& [start, server] : TheServers().byAddress)
        if (url.starts_with(start)) return server;
    return nullptr;
}

Error Deliver(const LQ::Request& request, const ServerAnswer& answer, LQ::Response& response) {
    if (answer.delayMs > request.timeoutMs) return Error::TimeOut;
    if (answer.status == 0) return Error::Connection;
    response.status = answer.status;
    if (std::ssize(answer.body) > request.mostBytes) return Error::TooLarge;
    const bool succeeded = answer.status / 100 == 2;
    if (succeeded && request.bodySink) {
        const bool kept = request.bodySink->Write(answer.body.data(), answer.body.size()) && request.bodySink->Finish();
        return kept ? Error::None : Error::Storage;
    }
    response.body = answer.body;
    return succeeded ? Error::None : Error::Status;
}

struct Task final : LQ::ITask {
    explicit Task(int taskId) : id(taskId) {}
    int GetId() const override { return id; }
    TaskStatus GetStatus() const override { return status; }
    void Cancel() override { End(TaskStatus::Cancelled); }

    // False when it had ended before.
    bool End(TaskStatus end) {
        TaskStatus running = TaskStatus::Running;
        return status.compare_exchange_strong(running, end);
    }

    const int id;
    std::atomic<TaskStatus> status{TaskStatus::Running};
};

}  // namespace

void Serve(const std::string& addressStart, Server server) {
    const std::lock_guard guard(TheServers().lock);
    TheServers().byAddress[addressStart] = std::move(server);
}

std::shared_ptr<LQ::ITask> StartInProcess(int taskId, const LQ::Request& request,
                                          const std::function<void(const LQ::Response&)>& finished) {
    const Server server = FindServer(request.url);
    if (!server) return nullptr;
    const auto task = std::make_shared<Task>(taskId);
    Reply(request.url.substr(0, request.url.find('?')), [=](bool succeeds) {
        const ServerAnswer answer = succeeds ? server(request) : ServerAnswer{.status = 0};
        SetTimer(nullptr, 0, static_cast<UINT>(std::min(answer.delayMs, request.timeoutMs)), [=](UINT_PTR timer) {
            KillTimer(nullptr, timer);
            if (!task->End(TaskStatus::Finished)) return;
            LQ::Response response{.taskId = taskId};
            response.error = Deliver(request, answer, response);
            finished(response);
        });
    });
    return task;
}

}  // namespace Standin
