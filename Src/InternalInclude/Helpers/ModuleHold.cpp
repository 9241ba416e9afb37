#include "Src/InternalInclude/Helpers/ModuleHold.h"

#include <atomic>
#include <vector>

namespace {

std::atomic<int> g_holds;
std::vector<std::function<void()>> g_atUnload;

}  // namespace

std::shared_ptr<void> HoldModule() {
    ++g_holds;
    return {&g_holds, [](void*) { --g_holds; }};
}

bool IsModuleHeld() {
    return g_holds > 0;
}

void AtUnload(std::function<void()> withdraw) {
    g_atUnload.push_back(std::move(withdraw));
}

void WithdrawForUnload() {
    for (const auto& withdraw : std::exchange(g_atUnload, {})) withdraw();
}
