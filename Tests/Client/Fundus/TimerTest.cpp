/*
 * Runs timers on a frozen clock that the tests move by hand, and compares the ids in the order in
 * which they ticked. Owner both holds the timers and receives their ticks, so a tick can change or
 * destroy what called it.
 */
#include "Client/Fundus/Timer.h"

#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

struct Owner {
    HRESULT OnTimer(UINT id) {
        log += std::to_string(id) + " ";
        if (onTimer) onTimer(id);
        return S_OK;
    }
    // Belongs to the fixture, so it can still be read after the Owner is gone.
    std::string& log;
    std::function<void(UINT id)> onTimer{};
    CQKTimerCallbackPtr<Owner> timers{this};
};

class Timer : public testing::Test {
protected:
    Timer() { Standin::FreezeClock(); }
    std::string log;
    std::unique_ptr<Owner> owner = std::make_unique<Owner>(log);
};

TEST_F(Timer, TimeoutsComeOnceAndIntervalsUntilErased) {
    EXPECT_EQ(owner->timers.SetTimeout(1, 0), 1u);
    EXPECT_EQ(log, "") << "never inside the starting call";
    owner->timers.SetInterval(2, 10);
    owner->timers.SetInterval(3, 5);
    owner->timers.SetTimeout(3, 15);  // replaces the interval
    Standin::AdvanceClock(30);
    // Timer 1 is due at 0, timer 2 at 10, 20 and 30, and the replaced timer 3 once at 15.
    EXPECT_EQ(log, "1 2 3 2 2 ");
    owner->timers.Erase(2);
    owner->timers.SetInterval(4, 10);
    owner->timers.SetInterval(5, 10);
    // Id 0 erases all timers, here 4 and 5.
    owner->timers.Erase(0);
    Standin::AdvanceClock(30);
    EXPECT_EQ(log, "1 2 3 2 2 ");
}

TEST_F(Timer, ATickMayStartEraseAndEndItsOwner) {
    owner->onTimer = [&](UINT id) {
        if (id == 1) owner->timers.SetTimeout(1, 10);
        if (id == 2) owner->timers.Erase(1);
        if (id == 3) owner.reset();
    };
    owner->timers.SetTimeout(1, 10);
    owner->timers.SetTimeout(2, 25);
    owner->timers.SetInterval(3, 50);
    owner->timers.SetInterval(4, 55);
    Standin::AdvanceClock(200);
    // Timer 1 ticks at 10 and 20; its third tick, due at 30, is erased by timer 2 at 25. Timer 3
    // ends the owner at 50, before timer 4 is due at 55.
    EXPECT_EQ(log, "1 1 2 3 ");
    EXPECT_EQ(owner, nullptr);
}

}  // namespace
