#include "Windows/Messages.h"

#include "Windows/Desktop.h"
#include "Windows/MessageQueue.h"
#include "Windows/Standin.h"

#include <chrono>
#include <condition_variable>
#include <future>
#include <map>
#include <stdexcept>
#include <unordered_set>

#include <unistd.h>

namespace {

using namespace std::chrono;

constexpr uint64_t kNever = UINT64_MAX;
constexpr uint32_t kEndless = UINT32_MAX;
constexpr seconds kPatience{10};
constexpr uint64_t kLongestLoop = 600'000;  // milliseconds that a loop may move a frozen clock

// A posted message, a task or a timer.
struct Entry {
    HWND window{};
    UINT period{};  // milliseconds between two ticks; 0: no timer
    UINT_PTR timerId{};
    std::function<void()> run{};
};

// Entries are handled by due time, those of the same time in the order of their arrival.
struct Place {
    uint64_t due, arrival;
    auto operator<=>(const Place&) const = default;
};

// A thread other than the user-interface thread that waits on the clock.
struct Waiter {
    uint64_t deadline;
    bool woken = false;
};

// The running message loops, the innermost last.
struct Loop {
    explicit Loop(bool isModal) : modal(isModal) { all.push_back(this); }
    ~Loop() { all.pop_back(); }
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;

    const bool modal;
    bool ended = false;
    int result = 0;
    static inline std::vector<Loop*> all;
};

uint64_t TicksOfMachine() {
    return static_cast<uint64_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

int64_t UnixTimeOfMachine() {
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// The clock and all that waits for it. The mutex guards every member.
class Schedule {
public:
    std::mutex mutex;
    std::condition_variable loopSignal, workerSignal;

    std::map<Place, Entry> entries;
    std::unordered_set<HWND> windows;
    UINT_PTR lastTimerId = 0;
    Standin::LoopHost host;
    bool hostWaits = false;

    bool frozen = false;
    uint64_t frozenTicks = 0;
    uint64_t lead = 0;     // of the running clock over the machine's, since it was moved by hand
    int64_t dateLead = 0;  // over the machine's date, or over the ticks of a stopped clock

    std::vector<Waiter*> waiters;
    int busyWorkers = 0;  // known threads that neither wait nor have ended

    uint64_t Now() const { return frozen ? frozenTicks : TicksOfMachine() + lead; }

    // Milliseconds since 1970. The ticks stand still while the machine sleeps, its date does not.
    int64_t Date() const { return dateLead + DateBase(); }
    void SetDate(int64_t date) { dateLead = date - DateBase(); }

    void Add(uint64_t due, Entry entry) {
        entries.emplace(Place{due, ++m_arrivals}, std::move(entry));
        WakeLoop();
    }

    void WakeLoop() {
        loopSignal.notify_all();
        if (hostWaits && host.wake) host.wake();
    }

    uint64_t NextEntry() const { return entries.empty() ? kNever : entries.begin()->first.due; }

    uint64_t NextDeadline() const {
        uint64_t next = kNever;
        for (const Waiter* waiter : waiters) next = std::min(next, waiter->deadline);
        return next;
    }
    uint64_t NextEvent() const { return std::min(NextEntry(), NextDeadline()); }

    void MoveClock(uint64_t ticks) {
        frozenTicks = std::max(frozenTicks, ticks);
        WakeWaiters(frozenTicks);
    }

    // Wakes those whose deadline lies up to this time.
    void WakeWaiters(uint64_t until) {
        std::erase_if(waiters, [&](Waiter* waiter) {
            waiter->woken = waiter->deadline <= until;
            busyWorkers += waiter->woken;
            return waiter->woken;
        });
        workerSignal.notify_all();
        loopSignal.notify_all();
    }

    // Sleeps until the signal or that time.
    void Sleep(std::condition_variable& signal, std::unique_lock<std::mutex>& lock, uint64_t until) {
        if (frozen || until == kNever)
            signal.wait(lock);
        else
            signal.wait_until(lock, steady_clock::time_point(milliseconds(until - lead)));
    }

    // Waits may end early; the caller looks again.
    void WaitAsWorker(std::unique_lock<std::mutex>& lock, uint64_t deadline) {
        Waiter waiter{deadline};
        waiters.push_back(&waiter);
        --busyWorkers;
        loopSignal.notify_all();
        while (!waiter.woken) {
            Sleep(workerSignal, lock, deadline);
            if (!frozen && Now() >= deadline) WakeWaiters(Now());
        }
    }

    // While the user-interface thread waits, nobody else moves a frozen clock.
    void WaitAsUserInterface(std::unique_lock<std::mutex>& lock, uint64_t deadline) {
        const uint64_t next = std::min(deadline, NextDeadline());
        if (frozen && busyWorkers == 0 && next != kNever)
            MoveClock(next);
        else
            Sleep(loopSignal, lock, deadline);
    }

private:
    int64_t DateBase() const { return frozen ? static_cast<int64_t>(frozenTicks) : UnixTimeOfMachine(); }

    uint64_t m_arrivals = 0;
};

// Never destroyed: threads may outlive the statics.
Schedule& TheSchedule() {
    static Schedule& schedule = *new Schedule;
    return schedule;
}

// Counts a thread as busy from its first wait, or from its start, until it ends.
class Presence {
public:
    void Begin(bool alreadyCounted) {
        if (m_begun) return;
        m_begun = true;
        if (alreadyCounted) return;
        const std::lock_guard lock(TheSchedule().mutex);
        ++TheSchedule().busyWorkers;
    }
    ~Presence() {
        if (!m_begun) return;
        Schedule& schedule = TheSchedule();
        const std::lock_guard lock(schedule.mutex);
        --schedule.busyWorkers;
        schedule.loopSignal.notify_all();
    }

private:
    bool m_begun = false;
};
thread_local Presence presence;

// The sender gets its answer when the message has been handled or dropped.
struct Reply {
    std::promise<LRESULT> promise;
    LRESULT result = 0;
    ~Reply() { promise.set_value(result); }
};

bool PostToWindow(HWND window, std::function<void()> run) {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    if (!schedule.windows.contains(window)) return false;
    schedule.Add(schedule.Now(), {.window = window, .run = std::move(run)});
    return true;
}

// Takes the entries out that the condition names; they end after the lock, since they may own anything.
template <class Condition>
size_t DropEntries(std::unique_lock<std::mutex>& lock, Condition condition) {
    std::vector<std::map<Place, Entry>::node_type> dropped;
    auto& entries = TheSchedule().entries;
    for (auto entry = entries.begin(); entry != entries.end();) {
        const auto next = std::next(entry);
        if (condition(entry->second)) dropped.push_back(entries.extract(entry));
        entry = next;
    }
    lock.unlock();
    return dropped.size();
}

// Handles the first entry that was due at `time`. A timer is set anew before its tick, which may end it.
bool HandleNext(uint64_t time) {
    Schedule& schedule = TheSchedule();
    std::unique_lock lock(schedule.mutex);
    if (schedule.NextEntry() > time) return false;
    const auto node = schedule.entries.extract(schedule.entries.begin());
    const Entry& entry = node.mapped();
    if (entry.period) schedule.Add(std::max(node.key().due + entry.period, schedule.Now()), entry);
    lock.unlock();
    entry.run();
    return true;
}

// Nothing is due: sleeps, or moves a frozen clock on. Only a test's mistake lets a loop wait for ever, so it is told.
void WaitForWork(uint64_t loopStart) {
    Schedule& schedule = TheSchedule();
    std::unique_lock lock(schedule.mutex);
    const uint64_t now = schedule.Now(), next = schedule.NextEntry();
    if (schedule.frozen) {
        if (next <= now) return;
        if (schedule.busyWorkers > 0) return schedule.loopSignal.wait(lock);
        if (schedule.NextEvent() == kNever || now - loopStart > kLongestLoop)
            throw std::logic_error("Nobody ends the message loop");
        schedule.MoveClock(schedule.NextEvent());
    } else if (schedule.host.wait) {
        const auto wait = schedule.host.wait;
        const uint64_t time = next - std::min(next, now);
        const bool outerWaits = std::exchange(schedule.hostWaits, true);
        lock.unlock();
        wait(static_cast<uint32_t>(std::min<uint64_t>(time, kEndless)));
        lock.lock();
        schedule.hostWaits = outerWaits;
    } else if (next > now) {
        schedule.Sleep(schedule.loopSignal, lock, next);
    }
}

int RunLoop(bool modal) {
    Loop loop(modal);
    const uint64_t start = GetTickCount64();
    while (!loop.ended) {
        // New work waits for the next round, so that a busy program still shows itself.
        const uint64_t time = GetTickCount64();
        for (bool more = true; more && !loop.ended;) more = HandleNext(time);
        if (!loop.ended) WaitForWork(start);
    }
    return loop.result;
}

// Handles messages until nothing is due and all known threads wait or have ended.
void Settle() {
    Schedule& schedule = TheSchedule();
    for (;;) {
        Standin::PumpMessages();
        std::unique_lock lock(schedule.mutex);
        const auto isDue = [&] { return schedule.NextEntry() <= schedule.Now(); };
        if (!isDue() && schedule.busyWorkers == 0) return;
        if (!schedule.loopSignal.wait_for(lock, kPatience, [&] { return isDue() || schedule.busyWorkers == 0; }))
            throw std::runtime_error("A thread neither waits on the clock nor ends");
    }
}

}  // namespace

bool IsUserInterfaceThread() {
    thread_local const bool isFirstThread = gettid() == getpid();
    return isFirstThread;
}

void OpenWindowQueue(HWND window) {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    schedule.windows.insert(window);
}

void CloseWindowQueue(HWND window) {
    std::unique_lock lock(TheSchedule().mutex);
    TheSchedule().windows.erase(window);
    DropEntries(lock, [&](const Entry& entry) { return entry.window == window; });
}

bool IsInModalLoop() {
    return !Loop::all.empty() && Loop::all.back()->modal;
}

BOOL IsWindow(HWND window) {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    return schedule.windows.contains(window);
}

UINT RegisterWindowMessageW(const wchar_t* name) {
    if (!name || !*name) return 0;
    static std::mutex mutex;
    static std::map<std::wstring, UINT> ids;
    const std::lock_guard lock(mutex);
    return ids.try_emplace(name, 0xC000 + static_cast<UINT>(ids.size())).first->second;
}

BOOL PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return PostToWindow(window, [=] { CallWindow(window, message, wParam, lParam); });
}

LRESULT SendMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (IsUserInterfaceThread()) return CallWindow(window, message, wParam, lParam);
    auto reply = std::make_shared<Reply>();
    std::future<LRESULT> result = reply->promise.get_future();
    PostToWindow(window, [=] { reply->result = CallWindow(window, message, wParam, lParam); });
    reply.reset();
    return result.get();
}

UINT_PTR SetTimer(HWND window, UINT_PTR id, UINT ms, std::function<void(UINT_PTR id)> tick) {
    if (window ? !IsWindow(window) : !tick) return 0;
    if (window) KillTimer(window, id);
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    if (!window) id = ++schedule.lastTimerId;
    Entry entry{.window = window, .period = std::max(ms, 1u), .timerId = id};
    if (tick)
        entry.run = [tick = std::move(tick), id] { tick(id); };
    else
        entry.run = [=] { CallWindow(window, WM_TIMER, id, 0); };
    schedule.Add(schedule.Now() + ms, std::move(entry));
    return std::max<UINT_PTR>(id, 1);
}

BOOL KillTimer(HWND window, UINT_PTR id) {
    std::unique_lock lock(TheSchedule().mutex);
    return DropEntries(lock, [&](const Entry& entry) { return entry.period && entry.window == window && entry.timerId == id; }) >
           0;
}

std::thread StartThread(std::function<void()> work) {
    {
        const std::lock_guard lock(TheSchedule().mutex);
        ++TheSchedule().busyWorkers;
    }
    return std::thread([work = std::move(work)] {
        presence.Begin(true);
        work();
    });
}

uint64_t GetTickCount64() {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    return schedule.Now();
}

DWORD GetTickCount() {
    return static_cast<DWORD>(GetTickCount64());
}

int64_t GetUnixTimeMs() {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    return schedule.Date();
}

namespace Standin {

int RunMessageLoop() {
    return RunLoop(false);
}
int RunModalLoop() {
    return RunLoop(true);
}

void QuitMessageLoop(int result) {
    if (Loop::all.empty()) return;
    Loop::all.back()->ended = true;
    Loop::all.back()->result = result;
}

size_t PumpMessages() {
    const uint64_t time = GetTickCount64();
    size_t count = 0;
    while (HandleNext(time)) ++count;
    return count;
}

void PostTask(std::function<void()> task) {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    schedule.Add(schedule.Now(), {.run = std::move(task)});
}

void SetLoopHost(LoopHost host) {
    const std::lock_guard lock(TheSchedule().mutex);
    TheSchedule().host = std::move(host);
}

void FreezeClock() {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    if (schedule.frozen) return;
    const int64_t date = schedule.Date();
    schedule.frozenTicks = schedule.Now();
    schedule.frozen = true;
    schedule.SetDate(date);
    schedule.WakeWaiters(kNever);
}

void ReleaseClock() {
    Schedule& schedule = TheSchedule();
    const std::lock_guard lock(schedule.mutex);
    const int64_t date = schedule.Date();
    schedule.lead = schedule.Now() - TicksOfMachine();
    schedule.frozen = false;
    schedule.SetDate(date);
    schedule.WakeWaiters(kNever);
}

void SetUnixTimeMs(int64_t time) {
    const std::lock_guard lock(TheSchedule().mutex);
    TheSchedule().SetDate(time);
}

std::vector<uint32_t> GetTimerPeriods() {
    const std::lock_guard lock(TheSchedule().mutex);
    std::vector<uint32_t> periods;
    for (const auto& [place, entry] : TheSchedule().entries)
        if (entry.period) periods.push_back(entry.period);
    std::ranges::sort(periods);
    return periods;
}

void AdvanceClock(uint32_t ms) {
    FreezeClock();
    Schedule& schedule = TheSchedule();
    const uint64_t end = GetTickCount64() + ms;
    for (;;) {
        Settle();
        const std::lock_guard lock(schedule.mutex);
        const uint64_t next = schedule.NextEvent();
        schedule.MoveClock(std::min(next, end));
        if (next > end) return;
    }
}

bool PumpUntil(const std::function<bool()>& condition) {
    const auto end = steady_clock::now() + kPatience;
    while (!condition()) {
        if (steady_clock::now() > end) return false;
        if (PumpMessages() > 0) continue;
        std::unique_lock lock(TheSchedule().mutex);
        TheSchedule().loopSignal.wait_for(lock, milliseconds(1));
    }
    return true;
}

bool WaitOnClock(std::unique_lock<std::mutex>& lock, uint32_t ms, const std::function<bool()>& ready) {
    Schedule& schedule = TheSchedule();
    if (!IsUserInterfaceThread()) presence.Begin(false);
    const uint64_t deadline = ms == kEndless ? kNever : GetTickCount64() + ms;
    while (!ready()) {
        std::unique_lock clock(schedule.mutex);
        if (schedule.Now() >= deadline) return false;
        lock.unlock();  // only now, so that no signal is missed
        if (IsUserInterfaceThread())
            schedule.WaitAsUserInterface(clock, deadline);
        else
            schedule.WaitAsWorker(clock, deadline);
        clock.unlock();
        lock.lock();
    }
    return true;
}

void WakeClockWaiters() {
    const std::lock_guard lock(TheSchedule().mutex);
    TheSchedule().WakeWaiters(kNever);
}

}  // namespace Standin
