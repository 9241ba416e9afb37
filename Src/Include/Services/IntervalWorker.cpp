#include "Src/Include/Services/IntervalWorker.h"

#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

void CIntervalWorker::Start(uint32_t ms, std::function<void()> work) {
    if (m_stop) return;
    m_stop.reset(CreateEventW(nullptr, TRUE, FALSE), CloseHandle);
    StartThread(HoldingModule([ms, work = std::move(work), stop = m_stop] {
        while (WaitForSingleObject(stop.get(), ms) == WAIT_TIMEOUT) work();
    })).detach();
}

void CIntervalWorker::Stop() {
    if (m_stop) SetEvent(m_stop.get());
    m_stop = nullptr;
}
