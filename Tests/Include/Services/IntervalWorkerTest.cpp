/*
 * Drives a worker that calls a function at a fixed interval, on a frozen clock so that the counts
 * are exact. The added values tell which start made a call.
 */
#include "Src/Include/Services/IntervalWorker.h"
#include "Src/Orvion/Module.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

class IntervalWorkerTest : public testing::Test {
protected:
    IntervalWorkerTest() { Standin::FreezeClock(); }
    std::function<void()> Add(int value) {
        return [this, value] { total += value; };
    }
    std::atomic<int> total = 0;
    CIntervalWorker worker;
};

TEST_F(IntervalWorkerTest, CallsAfterEachIntervalUntilStopped) {
    worker.Start(100, Add(1));
    worker.Start(1, Add(1000));
    Standin::AdvanceClock(99);
    EXPECT_EQ(total, 0);
    // 99 + 201 makes 300, three intervals of 100. Had the second Start taken effect, thousands
    // would show up.
    Standin::AdvanceClock(201);
    EXPECT_EQ(total, 3);
    EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
    worker.Stop();
    worker.Stop();
    Standin::AdvanceClock(1000);
    EXPECT_EQ(total, 3);
    EXPECT_EQ(DllCanUnloadNow(), S_OK);
}

TEST_F(IntervalWorkerTest, AStartRightAfterStopBeginsANewRun) {
    worker.Start(100, Add(1));
    Standin::AdvanceClock(50);
    worker.Stop();
    worker.Start(100, Add(10));
    Standin::AdvanceClock(100);
    // The first run's call was due at 100, and would have made this 11.
    EXPECT_EQ(total, 10);
}

}  // namespace
