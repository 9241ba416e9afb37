// Every request of the module over HTTP: its end comes on the thread that the caller wants, and is reported and logged.
#pragma once

#include "Client/LQ/Http.h"

#include <atomic>

namespace UtilLQ::Network {

// Where a completion runs: at once on the request library's thread, or later on the user-interface thread or
// the ordered worker.
enum class CompletionThread { Library, Main, Worker };

// A request that was begun.
class LQUrlTaskVisitor {
public:
    LQUrlTaskVisitor() = default;
    LQUrlTaskVisitor(std::shared_ptr<LQ::ITask> task, std::shared_ptr<std::atomic<bool>> cancelled)
        : m_task(std::move(task)), m_cancelled(std::move(cancelled)) {}

    int GetTaskId() const { return m_task ? m_task->GetId() : 0; }  // 0: nothing was started, and no completion comes
    LQ::TaskStatus GetStatus() const { return m_task ? m_task->GetStatus() : LQ::TaskStatus::Waiting; }
    // The completion comes no more, unless it is running on another thread right now.
    void Cancel();

private:
    std::shared_ptr<LQ::ITask> m_task;
    std::shared_ptr<std::atomic<bool>> m_cancelled;
};

// The two texts go into the report of the request.
LQUrlTaskVisitor BeginRequest(LQ::Request request, CompletionThread thread, std::function<void(const LQ::Response&)> completion,
                              const std::string& reportText1 = {}, const std::string& reportText2 = {});

// The switch that every request carries. It is read once for the process.
bool IsHttpDnsEnabled();

// The address for the log: without its query, which may hold tickets of the user.
std::string GetLoggedUrl(const std::string& url);

}  // namespace UtilLQ::Network
