#include "Client/LQ/WorkThread.h"

#include "Client/WorkerPool.h"

void LQ_WorkThread_Dispatch(std::function<void()> task) {
    static WorkerPool worker(1);
    worker.Post(std::move(task));
}
