#include "Src/InternalInclude/Helpers/Tasks.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/TaskRunner.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"

namespace {

bool Post(std::function<void()> task, TaskThread thread) {
    // Asked from several threads, so it is made once for all.
    static const CComPtr<ITaskRunner> runner = CreateSibling<ITaskRunner>();
    return runner && SUCCEEDED(runner->PostTask(HoldingModule(std::move(task)), thread));
}

}  // namespace

bool zv_async::PostTask(std::function<void()> task) {
    return Post(std::move(task), TaskThread::UserInterface);
}
bool zv_async::PostWorkerTask(std::function<void()> task) {
    return Post(std::move(task), TaskThread::Worker);
}
