/*
 * Post queues a task and starts another detached thread while fewer than the limit exist; Work
 * empties the queue and releases m_lock only while it runs and destroys a task.
 */
#include "Client/WorkerPool.h"

#include "Windows/Messages.h"

WorkerPool::~WorkerPool() {
    std::unique_lock guard(m_lock);
    m_tasks.clear();
    m_idle.wait(guard, [this] { return m_workers == 0; });
}

void WorkerPool::Post(std::function<void()> task) {
    const std::lock_guard guard(m_lock);
    m_tasks.push_back(std::move(task));
    if (m_workers == m_mostWorkers) return;
    ++m_workers;
    StartThread([this] { Work(); }).detach();
}

void WorkerPool::Work() {
    std::unique_lock guard(m_lock);
    while (!m_tasks.empty()) {
        std::function<void()> task = std::move(m_tasks.front());
        m_tasks.pop_front();
        guard.unlock();
        task();
        // Destroys what the task captured before the lock is taken again, so that a destructor
        // there may call Post.
        task = nullptr;
        guard.lock();
    }
    --m_workers;
    m_idle.notify_all();
}
