// Calls a function again and again on a thread of its own.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

class CIntervalWorker {
public:
    CIntervalWorker() = default;
    CIntervalWorker(const CIntervalWorker&) = delete;
    CIntervalWorker& operator=(const CIntervalWorker&) = delete;
    ~CIntervalWorker() { Stop(); }

    // The first call comes after one interval. While it runs, another Start changes nothing.
    void Start(uint32_t ms, std::function<void()> work);
    // Does not wait: a call in progress ends by itself, and no other follows.
    void Stop();

private:
    std::shared_ptr<void> m_stop;  // the event that ends the present run
};
