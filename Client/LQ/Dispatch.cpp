/*
 * Passes tasks to the user-interface queue or to a pool of one worker, which keeps their order.
 */
#include "Client/LQ/Dispatch.h"

#include "Client/WorkerPool.h"
#include "Windows/Standin.h"

void LQ_MainThread_Dispatch(std::function<void()> task) {
    Standin::PostTask(std::move(task));
}

void LQ_WorkThread_Dispatch(std::function<void()> task, int) {
    static WorkerPool worker(1);
    worker.Post(std::move(task));
}
