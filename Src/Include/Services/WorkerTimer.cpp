#include "Src/Include/Services/WorkerTimer.h"

#include "Client/Mercato/Tips.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

void WorkerTimer::Repeat(UINT ms, std::function<void()> action) {
    Stop();
    if (!business::IsWorkThreadTimerEnable()) return m_timer.Repeat(ms, std::move(action));
    m_worker.Start(ms, [tick = m_run.Guard(std::move(action))] { zv_async::PostTask(tick); });
}

void WorkerTimer::Stop() {
    m_timer.Stop();
    m_worker.Stop();
    m_run.Renew();  // a tick may be on its way
}
