/*
 * Checks the order in which timers, posted messages, tasks and worker threads get their turn. In
 * the Messages tests the clock stands still until AdvanceClock, a wait or a message loop moves it,
 * so the expected logs can be exact. Handlers write to the log, and workers reach it only by way
 * of messages and tasks. The Clock tests go without the fixture and cover wake-ups, the date and
 * calendar conversion.
 */
#include "Tests/Windows/NativeWindows.h"
#include "Windows/Messages.h"

namespace {

class Messages : public NativeWindows {
protected:
    void Log(const std::string& entry) { log += (log.empty() ? "" : " ") + entry; }
    std::string log;
};

TEST_F(Messages, TimersTasksAndMessagesShareOneOrder) {
    const HWND window = Make({});
    On(window, WM_COMMAND, [&](WPARAM number) { Log("message" + std::to_string(number)); });
    On(window, WM_TIMER, [&](WPARAM id) { Log("timer" + std::to_string(id)); });
    SetTimer(window, 7, 30);
    const UINT_PTR tick = SetTimer(nullptr, 0, 20, [&](UINT_PTR) {
        Log("tick");
        PostMessageW(window, WM_COMMAND, 2, 0);
        Standin::PostTask([&] { Log("task"); });
    });
    PostMessageW(window, WM_COMMAND, 1, 0);
    EXPECT_EQ(log, "") << "a posted message comes later";

    // At 20 the tick posts message2 and the task, which run before timer7 at 30; at 40 the tick
    // comes again. The next timer7 would be due at 60.
    Standin::AdvanceClock(45);
    EXPECT_EQ(log, "message1 tick message2 task timer7 tick message2 task");
    EXPECT_TRUE(KillTimer(nullptr, tick));
}

TEST_F(Messages, NoTickFollowsAKilledTimer) {
    const HWND window = Make({});
    // Timers 1 and 2 are both due at 10. The tick of 1 comes first and kills 2, whose tick must
    // then be dropped.
    On(window, WM_TIMER, [&](WPARAM id) {
        Log(std::to_string(id));
        KillTimer(window, 1);
        KillTimer(window, 2);  // due at the same time
    });
    SetTimer(window, 1, 10);
    SetTimer(window, 2, 10);
    SetTimer(window, 3, 100);
    // Setting 3 again replaces the wait of 100, so it ticks at 15 and 30 before the clock stops at
    // 35.
    SetTimer(window, 3, 15);  // anew
    UINT_PTR own = SetTimer(nullptr, 0, 10, [&](UINT_PTR id) {
        EXPECT_EQ(id, own);
        // The function goes on after killing its own timer, so it must stay alive until it
        // returns.
        EXPECT_TRUE(KillTimer(nullptr, id));
        EXPECT_FALSE(KillTimer(nullptr, id));
        Log("own");
    });
    Standin::AdvanceClock(35);
    EXPECT_EQ(log, "1 own 3 3");
    DestroyWindow(window);
    Standin::AdvanceClock(100);
    EXPECT_EQ(log, "1 own 3 3");
    EXPECT_EQ(SetTimer(window, 1, 10), 0u);
    EXPECT_EQ(SetTimer(nullptr, 1, 10), 0u);
}

TEST_F(Messages, WorkersWaitByTheClockAndReachWindows) {
    const HWND window = Make({});
    Handle(window, WM_COMMAND, [&](WPARAM number, LPARAM) {
        EXPECT_TRUE(IsUserInterfaceThread());
        Log(std::to_string(number));
        return static_cast<LRESULT>(number * 2);
    });
    std::mutex mutex;
    bool stop = false;
    std::thread worker = StartThread([&] {
        std::unique_lock lock(mutex);
        // A false result means that 100 ms went by. The worker sends at 100 and 200 and waits for
        // 300 when the clock halts at 250.
        for (WPARAM i = 1; !Standin::WaitOnClock(lock, 100, [&] { return stop; }); ++i) {
            // Sent with the mutex held, so the test may not hold it while the clock moves, or both
            // sides would wait for each other.
            EXPECT_EQ(SendMessageW(window, WM_COMMAND, i, 0), static_cast<LRESULT>(i * 2));
            PostMessageW(window, WM_COMMAND, i * 10, 0);
        }
        Standin::PostTask([&] { Log("end"); });
    });
    Standin::AdvanceClock(250);
    EXPECT_EQ(log, "1 10 2 20");
    {
        const std::lock_guard lock(mutex);
        stop = true;
    }
    Standin::WakeClockWaiters();
    // Moves no time but lets the woken worker post its last task, and runs it.
    Standin::AdvanceClock(0);
    EXPECT_EQ(log, "1 10 2 20 end");
    worker.join();
}

TEST_F(Messages, ASenderGoesOnWhenTheWindowEnds) {
    // Many times, since either side may come first.
    for (int i = 0; i < 50; ++i) {
        const HWND window = Make({});
        On(window, WM_COMMAND, [&](WPARAM) { ADD_FAILURE() << "nobody handles messages meanwhile"; });
        std::atomic<bool> sends = false;
        std::thread worker([&] {
            EXPECT_TRUE(IsWindow(window));
            // Set just before sending, so the window may end before the message arrives or while
            // the sender waits; either way the answer must be 0.
            sends = true;
            EXPECT_EQ(SendMessageW(window, WM_COMMAND, 0, 0), 0);
            EXPECT_FALSE(IsWindow(window));
            EXPECT_FALSE(PostMessageW(window, WM_COMMAND, 0, 0));
        });
        while (!sends) std::this_thread::yield();
        DestroyWindow(window);
        worker.join();
    }
}

TEST_F(Messages, WaitingOnTheUserInterfaceThreadMovesAStoppedClock) {
    std::mutex mutex;
    bool done = false;
    std::thread worker = StartThread([&] {
        std::unique_lock lock(mutex);
        Standin::WaitOnClock(lock, 300, [] { return false; });
        done = true;
        lock.unlock();
        Standin::WakeClockWaiters();
    });
    const uint64_t start = GetTickCount64();
    std::unique_lock lock(mutex);
    // The wait gives up the mutex, so the worker can take it. It ends at 200 without a result; the
    // second wait begins there and ends at 300, when the worker sets done, not at 400.
    EXPECT_FALSE(Standin::WaitOnClock(lock, 200, [&] { return done; }));
    EXPECT_EQ(GetTickCount64() - start, 200u);
    EXPECT_TRUE(Standin::WaitOnClock(lock, 200, [&] { return done; }));
    EXPECT_EQ(GetTickCount64() - start, 300u);
    lock.unlock();
    worker.join();
}

TEST_F(Messages, ModalLoopsRunInsideHandlersAndKeepTheFilterOut) {
    const HWND window = Make({.style = WS_POPUP | WS_VISIBLE});
    std::string keys;
    On(window, WM_KEYDOWN, [&](WPARAM key) { keys += static_cast<char>(key); });
    On(window, WM_CHAR, [&](WPARAM character) { keys += static_cast<char>(character); });
    Standin::SetMessageFilter([](HWND, UINT message, WPARAM key, LPARAM) { return message == WM_KEYDOWN && key == 'A'; });
    const auto press = [](int key, const wchar_t* text) {
        Standin::SendKey(WM_KEYDOWN, key);
        Standin::SendText(text);
        Standin::SendKey(WM_KEYUP, key);
    };
    press('A', L"a");
    press('B', L"b");
    EXPECT_EQ(keys, "Bb") << "no text follows a key that was taken";

    int result = 0;
    Standin::PostTask([&] {
        SetTimer(nullptr, 0, 500, [&](UINT_PTR id) {
            KillTimer(nullptr, id);
            press('A', L"a");
            // Ends the inner loop only; the 6 that follows ends the outer one.
            Standin::QuitMessageLoop(5);
        });
        result = Standin::RunModalLoop();
        Standin::QuitMessageLoop(6);
    });
    EXPECT_EQ(Standin::RunMessageLoop(), 6);
    EXPECT_EQ(result, 5);
    EXPECT_EQ(keys, "BbAa");

    EXPECT_THROW(Standin::RunMessageLoop(), std::logic_error) << "nothing could ever end it";
    // A repeating timer keeps the loop busy, but no handler is there that could quit, which must
    // be noticed too.
    SetTimer(window, 1, 1000);
    EXPECT_THROW(Standin::RunMessageLoop(), std::logic_error) << "the timer does not";
}

TEST(Clock, TheRunningClockWakesLoopsAndWorkers) {
    std::thread worker = StartThread([] {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        EXPECT_FALSE(Standin::WaitOnClock(lock, 3, [] { return false; }));
        Standin::PostTask([] { Standin::QuitMessageLoop(1); });
    });
    EXPECT_EQ(Standin::RunMessageLoop(), 1);
    worker.join();

    const UINT_PTR timer = SetTimer(nullptr, 0, 3, [](UINT_PTR) { Standin::QuitMessageLoop(2); });
    EXPECT_EQ(Standin::RunMessageLoop(), 2);
    KillTimer(nullptr, timer);
}

TEST(Clock, TheDateGoesOnWhenTheClockStopsOrRuns) {
    constexpr int64_t kDate = 1'700'000'000'000;
    Standin::SetUnixTimeMs(kDate);
    Standin::FreezeClock();
    const int64_t frozen = GetUnixTimeMs();
    EXPECT_NEAR(frozen, kDate, 5000);
    Standin::AdvanceClock(60'000);
    EXPECT_EQ(GetUnixTimeMs(), frozen + 60'000);
    Standin::ReleaseClock();
    // The date goes on from the advanced value, so the added minute is not lost.
    EXPECT_NEAR(GetUnixTimeMs(), frozen + 60'000, 5000);
}

TEST(Clock, CalendarTimesGoThereAndBack) {
    // The third field is the day of the week, 4 for Thursday, the fourth the day of the month. The
    // ticks below count steps of 100 ns since 1601.
    const SYSTEMTIME times[] = {{1601, 1, 1, 1, 0, 0, 0, 0}, {1970, 1, 4, 1, 0, 0, 0, 0}, {2024, 2, 4, 29, 23, 59, 58, 999}};
    const uint64_t ticks[] = {0, 116444736000000000, 133537247989990000};
    for (size_t i = 0; i < std::size(times); ++i) {
        FILETIME file;
        ASSERT_TRUE(SystemTimeToFileTime(&times[i], &file));
        EXPECT_EQ(uint64_t{file.dwHighDateTime} << 32 | file.dwLowDateTime, ticks[i]);
        SYSTEMTIME back;
        ASSERT_TRUE(FileTimeToSystemTime(&file, &back));
        // Compares the weekday too, which FileTimeToSystemTime has to work out from the date.
        EXPECT_EQ(std::memcmp(&back, &times[i], sizeof back), 0) << i;
    }
    // 29 February 2023 must be refused, not carried on into March.
    const SYSTEMTIME noLeapDay{2023, 2, 0, 29, 0, 0, 0, 0};
    FILETIME file;
    EXPECT_FALSE(SystemTimeToFileTime(&noLeapDay, &file));
}

}  // namespace
