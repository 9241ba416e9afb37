#include "Src/InternalInclude/Helpers/OutgoingCall.h"

#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

#include <utility>
#include <vector>

namespace {

thread_local int g_running = 0;

// What still waits when the process ends stays: the libraries that its end would call may be gone.
auto& Waiting() {
    static auto& objects = *new std::vector<std::shared_ptr<void>>;
    return objects;
}
thread_local bool g_hasWaiting = false;

}  // namespace

OutgoingCall::OutgoingCall() {
    ++g_running;
}

OutgoingCall::~OutgoingCall() {
    if (--g_running > 0 || !g_hasWaiting) return;
    zv_async::PostTask([module = HoldModule()] {
        if (IsRunning()) return;  // in a modal loop, whose end asks again
        g_hasWaiting = false;
        std::exchange(Waiting(), {});
    });
}

bool OutgoingCall::IsRunning() {
    return g_running > 0;
}

void OutgoingCall::ReleaseWhenOver(std::shared_ptr<void> object) {
    if (!IsRunning()) return;
    Waiting().push_back(std::move(object));
    g_hasWaiting = true;
}
