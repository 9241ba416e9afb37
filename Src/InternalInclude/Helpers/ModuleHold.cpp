#include "Src/InternalInclude/Helpers/ModuleHold.h"

#include <atomic>

namespace {

std::atomic<int> g_holds;

}  // namespace

std::shared_ptr<void> HoldModule() {
    ++g_holds;
    return {&g_holds, [](void*) { --g_holds; }};
}

bool IsModuleHeld() {
    return g_holds > 0;
}
