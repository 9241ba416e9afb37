#include "Client/Larder/TaskRunner.h"

#include "Client/SharedObject.h"
#include "Client/WorkerPool.h"

namespace {

class TaskRunner final : public IUnknownImpl<ITaskRunner> {
public:
    HRESULT PostTask(std::function<void()> task, TaskThread thread) override {
        if (!task) return E_INVALIDARG;
        if (thread == TaskThread::UserInterface)
            Standin::PostTask(std::move(task));
        else
            m_workers.Post(std::move(task));
        return S_OK;
    }

private:
    WorkerPool m_workers{4};
};

const bool registered =
    (Standin::RegisterModule(ITaskRunner::Library, {}, {{ITaskRunner::ClassId, GiveSharedObject<TaskRunner>}}), true);

}  // namespace
