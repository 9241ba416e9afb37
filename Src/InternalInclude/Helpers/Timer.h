// One timer of an object that has no window. It calls on the user-interface thread and ends with its owner.
#pragma once

#include "Client/Fundus/Timer.h"

#include <functional>

namespace Helpers {

class Timer {
public:
    // Both replace what was started before. The action may restart, stop or end the timer.
    void Start(UINT ms, std::function<void()> action) {
        m_action = std::move(action);
        m_repeats = false;
        m_timer.SetTimeout(kId, ms);
    }
    void Repeat(UINT ms, std::function<void()> action) {
        m_action = std::move(action);
        m_repeats = true;
        m_timer.SetInterval(kId, ms);
    }
    void Stop() {
        if (std::exchange(m_action, nullptr)) m_timer.Erase(kId);
    }
    bool IsRunning() const { return m_action != nullptr; }

private:
    friend class CQKTimerCallback<Timer>;
    static constexpr UINT kId = 1;

    void OnTimer(UINT) { (m_repeats ? m_action : std::exchange(m_action, nullptr))(); }

    std::function<void()> m_action;
    bool m_repeats = false;
    CQKTimerCallbackPtr<Timer> m_timer{this};
};

}  // namespace Helpers
