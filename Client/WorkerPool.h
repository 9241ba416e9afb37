// Runs tasks in the order of their arrival. Threads start when there is work and end when there is none.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>

class WorkerPool {
public:
    explicit WorkerPool(int mostWorkers) : m_mostWorkers(mostWorkers) {}
    ~WorkerPool();  // the program ends: what has not begun is dropped

    void Post(std::function<void()> task);  // any thread

private:
    void Work();

    const int m_mostWorkers;
    std::mutex m_lock;
    std::condition_variable m_idle;
    std::deque<std::function<void()>> m_tasks;
    int m_workers = 0;
};
