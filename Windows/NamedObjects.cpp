// Named memory and events.
#include "Windows/Handles.h"
#include "Windows/Process.h"
#include "Windows/Standin.h"

namespace {

struct NamedMemory : HandleObject {
    explicit NamedMemory(size_t size) : bytes(size) {}
    std::vector<std::byte> bytes;
};

struct Event : HandleObject {
    Event(bool manualReset, bool isSignalled) : manualReset(manualReset), isSignalled(isSignalled) {}
    // This one is fixed at creation and may be read without the mutex; isSignalled may not.
    const bool manualReset;
    std::mutex mutex;
    bool isSignalled;
};

// Objects with a name are found as long as somebody has them open. `fresh` is used when there is none.
template <class T>
HANDLE OpenNamed(const wchar_t* name, std::shared_ptr<T> fresh = nullptr) {
    // Each type has its own lock and table, so an event and a memory block can bear the same name.
    // The table is not destroyed at exit.
    static std::mutex mutex;
    static auto& objects = *new std::map<std::wstring, std::weak_ptr<T>>;
    std::shared_ptr<T> object = std::move(fresh);
    if (name && *name) {
        const std::lock_guard lock(mutex);
        // An object that is still open wins over the fresh one, which is dropped: creating memory
        // again under its name with another size gives the first block at its first size. An
        // expired entry is simply overwritten. Objects without a name skip the table.
        std::weak_ptr<T>& known = objects[name];
        if (const std::shared_ptr<T> open = known.lock())
            object = open;
        else
            known = object;
    }
    return object ? AddHandle(object) : nullptr;
}

}  // namespace

HANDLE CreateFileMappingW(HANDLE, void*, DWORD, DWORD sizeHigh, DWORD sizeLow, const wchar_t* name) {
    // The two halves make one 64-bit size: high 1 and low 0 mean 4 GiB. A total of zero creates
    // nothing.
    const size_t size = size_t{sizeHigh} << 32 | sizeLow;
    return size ? OpenNamed(name, std::make_shared<NamedMemory>(size)) : nullptr;
}

HANDLE OpenFileMappingW(DWORD, BOOL, const wchar_t* name) {
    return OpenNamed<NamedMemory>(name);
}

void* MapViewOfFile(HANDLE mapping, DWORD, DWORD, DWORD, size_t) {
    const auto memory = FindHandle<NamedMemory>(mapping);
    // The view is the block itself, whatever offset and length were asked. The pointer does not
    // keep the memory alive; that is up to the open handles.
    return memory ? memory->bytes.data() : nullptr;
}

BOOL UnmapViewOfFile(const void* address) {
    return address != nullptr;
}

HANDLE CreateEventW(void*, BOOL manualReset, BOOL signalled, const wchar_t* name) {
    return OpenNamed(name, std::make_shared<Event>(manualReset, signalled));
}

HANDLE OpenEventW(DWORD, BOOL, const wchar_t* name) {
    return OpenNamed<Event>(name);
}

BOOL SetEvent(HANDLE handle) {
    const auto event = FindHandle<Event>(handle);
    if (!event) return FALSE;
    {
        const std::lock_guard lock(event->mutex);
        event->isSignalled = true;
    }
    // The event's lock is released first, so that a woken waiter can take it at once.
    Standin::WakeClockWaiters();
    return TRUE;
}

DWORD WaitForSingleObject(HANDLE handle, DWORD ms) {
    const auto event = FindHandle<Event>(handle);
    if (!event) return WAIT_FAILED;
    std::unique_lock lock(event->mutex);
    if (!Standin::WaitOnClock(lock, ms, [&] { return event->isSignalled; })) return WAIT_TIMEOUT;
    // A manual-reset event stays signalled for everyone. Any other is used up by the wait that it
    // ends, so one SetEvent lets one waiter through.
    event->isSignalled = event->manualReset;
    return WAIT_OBJECT_0;
}
