// A timer whose time runs on a worker when the client asks for that. Either way it calls on the user-interface thread.
#pragma once

#include "Src/Include/Services/IntervalWorker.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/InternalInclude/Helpers/Timer.h"

class WorkerTimer {
public:
    // Replaces what was started before. The action may restart, stop or end the timer.
    void Repeat(UINT ms, std::function<void()> action);
    void Stop();

private:
    Helpers::Timer m_timer;
    CIntervalWorker m_worker;
    AliveToken m_run;
};
