/*
 * Hands out numbers for shared objects and finds the objects again, with the map and counter used
 * under one lock. The table holds one reference and a lookup copies another.
 */
#include "Windows/Handles.h"

#include "Windows/Files.h"

#include <map>
#include <mutex>

namespace {

struct HandleTable {
    std::mutex mutex;
    std::map<HANDLE, std::shared_ptr<HandleObject>> objects;
    uintptr_t last = 0;
};

// Never destroyed, because objects that end with the process still close their handles.
HandleTable& Table() {
    static HandleTable& table = *new HandleTable;
    return table;
}

}  // namespace

HANDLE AddHandle(std::shared_ptr<HandleObject> object) {
    HandleTable& table = Table();
    const std::lock_guard lock(table.mutex);
    // Adding before use makes the first handle 4 and the next 8, so counting does not begin with
    // null.
    const HANDLE handle = reinterpret_cast<HANDLE>(table.last += 4);
    table.objects.emplace(handle, std::move(object));
    return handle;
}

std::shared_ptr<HandleObject> FindHandleObject(HANDLE handle) {
    HandleTable& table = Table();
    const std::lock_guard lock(table.mutex);
    const auto found = table.objects.find(handle);
    return found == table.objects.end() ? nullptr : found->second;
}

BOOL CloseHandle(HANDLE handle) {
    HandleTable& table = Table();
    // An object's destructor may close handles itself, and one thread cannot lock this mutex
    // twice.
    std::shared_ptr<HandleObject> closed;  // ends after the lock
    const std::lock_guard lock(table.mutex);
    const auto found = table.objects.find(handle);
    if (found == table.objects.end()) return FALSE;
    closed = std::move(found->second);
    table.objects.erase(found);
    return TRUE;
}
