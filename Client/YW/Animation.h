// Moves and fades of elements and windows.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Interfaces.h"

#include <memory>

// One animation of its owner, which ends it by its own end. Starting sets the first value at once and ends, untold, the
// animation that ran before. A step takes 20 ms; a count below 0 counts without its sign. `onEnd` comes once after the last
// step, never inside the starting call and not for a destroyed element; it may start anew or end the owner.
class CYWAnimation {
public:
    using OnEnd = std::function<void()>;
    static constexpr int kDefaultSteps = 10;

    // Layout units: on the screen for a window, else in the parent.
    void Move(IYWElement* element, POINT from, POINT to, int steps = kDefaultSteps, OnEnd onEnd = {});
    void MoveAndSize(IYWElement* element, const RECT& from, const RECT& to, int steps = kDefaultSteps, OnEnd onEnd = {});
    // Opacities from 0 to 255.
    void Fade(IYWElement* element, int from, int to, int steps = kDefaultSteps, OnEnd onEnd = {});

    void Stop();  // where it is, without `onEnd`
    bool IsRunning() const { return m_run != nullptr; }

private:
    friend class CQKTimerCallback<CYWAnimation>;
    using SetProgress = std::function<HRESULT(IYWElement& element, double progress)>;
    struct Run;

    void Start(IYWElement* element, int steps, SetProgress set, OnEnd onEnd);
    void OnTimer(UINT id);

    std::shared_ptr<Run> m_run;
    CQKTimerCallbackPtr<CYWAnimation> m_timers{this};
};
