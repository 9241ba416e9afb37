// Requests for the same thing race: a slow one gets a second beside it, and the first good reply wins. When all have failed
// they are tried again after a wait. Each race has a key.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/DanmuDataMgr/DanmuServer.h"

#include <map>

class DanmuRaces {
public:
    using DescribeKey = std::function<CString(int key)>;

    // Name and description are for the log. The first wait is a second, and each further one that many times as long.
    DanmuRaces(const wchar_t* name, DescribeKey describe, int waitGrowth)
        : m_name(name), m_describe(std::move(describe)), m_waitGrowth(waitGrowth) {}
    ~DanmuRaces() { Reset(); }

    // A segment that has not arrived when its race ends is idle again.
    void Add(int key, DanmuServer::Task task, std::shared_ptr<DanmuSegmentInfo> segment = nullptr);
    void PlanSecond(int key, std::function<void(int waitedMs)> send);
    void Win(int key, Horse horse);
    void Lose(int key, Horse horse, std::function<void()> retry);

    // Ends all races, drops all that is planned, and begins with the shortest wait again.
    void Reset();

private:
    friend class CQKTimerCallback<DanmuRaces>;

    struct Race {
        std::vector<DanmuServer::Task> tasks;
        DanmuSegments segments;
        size_t failures = 0;
        UINT secondTimer = 0;
    };

    void End(int key);
    UINT After(int ms, std::function<void()> work);
    void OnTimer(UINT id);

    const wchar_t* const m_name;
    const DescribeKey m_describe;
    const int m_waitGrowth;
    int64_t m_waitSeconds = 1;
    std::map<int, Race> m_races;
    std::map<UINT, std::function<void()>> m_planned;  // by timer
    UINT m_lastTimer = 0;
    CQKTimerCallbackPtr<DanmuRaces> m_timers{this};
};
