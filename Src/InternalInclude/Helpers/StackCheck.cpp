#include "Src/InternalInclude/Helpers/StackCheck.h"

#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

#include <algorithm>
#include <array>

namespace {

constexpr UINT kLookMs = 20;

std::weak_ptr<void> g_pending;

const void* FindImage(const void* code) {
    void* image = nullptr;
    return RtlPcToFileHeader(const_cast<void*>(code), &image);
}

}  // namespace

bool IsModuleOnStack() {
    std::array<void*, 4096> callers;
    const auto end = callers.begin() + CaptureStackBackTrace(0, callers.size(), callers.data(), nullptr);
    const void* const own = FindImage(reinterpret_cast<void*>(&IsModuleOnStack));
    const auto isOwn = [=](const void* caller) { return FindImage(caller) == own; };
    const auto asking = std::find_if(callers.begin(), end, isOwn), others = std::find_if_not(asking, end, isOwn);
    return std::any_of(others, end, isOwn);
}

void ReleaseOffStack(std::shared_ptr<void> object) {
    if (!IsModuleOnStack()) return;
    g_pending = object;
    SetTimer(nullptr, 0, kLookMs, HoldingModule([object = std::move(object)](UINT_PTR timer) {
                 if (!IsModuleOnStack()) KillTimer(nullptr, timer);
             }));
}

bool IsReleasePending() {
    return !g_pending.expired();
}
