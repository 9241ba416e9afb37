// Files, events, named memory and memory blocks share one table of handles. A number is never used twice, so a dead handle
// is known as such. Any thread may use a handle; who works on an object keeps it until the call ends.
#pragma once

#include "Windows/Types.h"

#include <memory>

struct HandleObject {
    virtual ~HandleObject() = default;
};

HANDLE AddHandle(std::shared_ptr<HandleObject> object);
std::shared_ptr<HandleObject> FindHandleObject(HANDLE handle);

// Null when the handle is dead or stands for something else.
template <class T>
std::shared_ptr<T> FindHandle(HANDLE handle) {
    return std::dynamic_pointer_cast<T>(FindHandleObject(handle));
}
