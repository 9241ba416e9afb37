#include "Client/Larder/TaskRunner.h"

#include "Client/SharedObject.h"
#include "Windows/Messages.h"

#include <condition_variable>
#include <deque>
#include <mutex>

namespace {

// Threads start when there is work and end when there is none.
class TaskRunner final : public IUnknownImpl<ITaskRunner> {
public:
    // The program ends: what has not begun is dropped.
    ~TaskRunner() override {
        std::unique_lock guard(m_lock);
        m_tasks.clear();
        m_idle.wait(guard, [this] { return m_workers == 0; });
    }

    HRESULT PostTask(std::function<void()> task, TaskThread thread) override {
        if (!task) return E_INVALIDARG;
        if (thread == TaskThread::UserInterface) {
            Standin::PostTask(std::move(task));
            return S_OK;
        }
        constexpr int kMostWorkers = 4;
        const std::lock_guard guard(m_lock);
        m_tasks.push_back(std::move(task));
        if (m_workers == kMostWorkers) return S_OK;
        ++m_workers;
        StartThread([this] { Work(); }).detach();
        return S_OK;
    }

private:
    void Work() {
        std::unique_lock guard(m_lock);
        while (!m_tasks.empty()) {
            std::function<void()> task = std::move(m_tasks.front());
            m_tasks.pop_front();
            guard.unlock();
            task();
            task = nullptr;
            guard.lock();
        }
        --m_workers;
        m_idle.notify_all();
    }

    std::mutex m_lock;
    std::condition_variable m_idle;
    std::deque<std::function<void()>> m_tasks;
    int m_workers = 0;
};

const bool registered =
    (Standin::RegisterModule(ITaskRunner::Library, {}, {{ITaskRunner::ClassId, GiveSharedObject<TaskRunner>}}), true);

}  // namespace
